/*
 * Keeps one entry per friend, filled by two kinds of reply in either order, and tells when an
 * entry is due again.
 */
#include "net/records/hy_zf_info.h"

#include "logic/logic.h"

namespace {

int64_t nextUpdate() {
  constexpr int kInterval = 600;
  return Logic::getInstance()->getAutotime() + kInterval;
}

}  // namespace

void HyZfInfo::addFruitInfo(const FruitInfo& info) {
  const auto [found, isNew] = infos.try_emplace(info.optid);
  HyFruitInfo& tree = found->second;
  tree.fruit = info;
  // A fruit reply sets the due time only for a new entry; a skin reply moves it each time.
  if (!isNew) return;
  tree.id = info.optid;
  tree.updateTime = nextUpdate();
}

void HyZfInfo::addSkinInfo(const SkinInfo& info) {
  HyFruitInfo& tree = infos[info.optid];
  tree.id = info.optid;
  tree.skin = info;
  tree.updateTime = nextUpdate();
}

bool HyZfInfo::ifCanUpdate(const std::string& id) const {
  const auto found = infos.find(id);
  return found == infos.end() || Logic::getInstance()->getAutotime() >= found->second.updateTime;
}
