/*
 * Keeps track of which progress the server has confirmed. For results the mark sits in each pass
 * record; for goods the last confirmed text is stored in the settings and compared with one built
 * from the player as he is now. An Upload moves both marks forward, and the queries read them.
 */
#include "logic/uploads.h"

#include <algorithm>

#include "engine/base/text_format.h"
#include "framework/qm_user_default.h"
#include "logic/logic.h"

namespace {

constexpr const char* kConfirmedGoods = "confirmed_goods";

std::string goodsOf(const PlayerInfo& player) {
  std::string items;
  Tools(player.toolList).encode(items);
  return engine::fillText("%s;%d;%d;%d;%d;%s", {player.getId(), player.getDiamond(), player.getFruit(),
                                                player.getTreeLv(), player.getStarreward(), items});
}

}  // namespace

// A result that has become better since is still to be told.
void Upload::operator()(int) const {
  Logic& logic = *Logic::getInstance();
  // The player may have changed since the request; its answer says nothing about the present one.
  if (logic.player.getId() != playerId) return;
  // Sent with 2 stars and now at 3, a record fails 3 <= 2 and keeps its state, so it still counts
  // as unconfirmed.
  for (const auto& [lv, sent] : results)
    if (PassRec* known = logic.passList.findPassrec(lv);
        known && known->getStar() <= sent.star && known->getScore() <= sent.score)
      known->setisUp(PassRec::accepted);
  if (!results.empty()) logic.__savefile(SaveKind::passList);

  QMUserDefault& settings = *QMUserDefault::getInstance();
  if (goods.empty() || settings.getStringForKey(kConfirmedGoods) == goods) return;
  settings.setStringForKey(kConfirmedGoods, goods);
  settings.save();
}

std::string goodsOf(const Logic& logic) { return goodsOf(logic.player); }

bool hasUnconfirmedGoods(const Logic& logic) {
  const std::string goods = goodsOf(logic);
  // A player whose text equals that of a fresh PlayerInfo, id included, has nothing to tell yet.
  return goods != goodsOf(PlayerInfo()) &&
         goods != QMUserDefault::getInstance()->getStringForKey(kConfirmedGoods);
}

bool hasUnconfirmedResults(const Logic& logic) {
  return std::ranges::any_of(logic.passList.records,
                             [](const auto& each) { return each.second->getisUp() != PassRec::accepted; });
}

int confirmedStars(const Logic& logic) {
  int sum = 0;
  for (const auto& [lv, rec] : logic.passList.records)
    if (rec->getisUp() == PassRec::accepted) sum += rec->getStar();
  return sum;
}

void forgetConfirmedGoods() {
  QMUserDefault::getInstance()->setStringForKey(kConfirmedGoods, "");
  QMUserDefault::getInstance()->save();
}

// Only the count is compared: 10 records at a top level of 12 give 10 < 12, so something is
// lacking.
bool lacksResults(const Logic& logic) { return std::ssize(logic.passList.records) < logic.player.getToplv(); }
