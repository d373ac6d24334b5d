/*
 * Holds a player's skins and keeps two records of what is worn in step: the status of each skin,
 * and activeIds by type. init() builds the list from the skin table, parsejson() lays received
 * skins over it, and combine() merges another record in. The first and the last end in check(), as
 * does parselocal(), because the steps before it may leave the two records at odds; a bare
 * parsejson() does not call it.
 */
#include "net/replies/skin_info.h"

#include <rapidjson/document.h>

#include <algorithm>

#include "Classes/config/config_skin.h"
#include "framework/names/events.h"
#include "logic/logic.h"

READS_ITS_FIELDS(SkinItem)
WRITES_ITS_FIELDS(SkinItem)

namespace {

// The place in the display order belongs to the table, not to whoever sends a skin.
void overwrite(SkinItem& item, const SkinItem& newer) {
  // Assigning the whole skin would replace showidx too, and a skin read from JSON brings none, as
  // that field is unmapped.
  const int showidx = item.showidx;
  item = newer;
  item.showidx = showidx;
}

}  // namespace

void SkinInfo::init() {
  items.clear();
  activeIds.clear();
  for (const CfgSkinInfo& row : ConfigSkin::getInstance()->records()) {
    SkinItem& item = items.emplace_back();
    item.type = row.getType();
    item.id = row.getId();
    item.condition = row.getCondition();
    item.value = row.getValue();
    item.showidx = row.getShowidx();
    // Only owned at first; check() below then puts on the first owned skin of each type.
    if (item.condition == CfgSkinInfo::byDefault) item.status = SkinItem::owned;
  }
  check();
}

void SkinInfo::check() {
  constexpr int kLastType = 5;
  // Takes everything off first, so that activeIds alone decides what is worn. If two skins of type
  // 2 are marked worn and activeIds has 7 for it, only 7 stays on. Ids without a skin in the list
  // are passed over.
  for (SkinItem& item : items)
    if (item.isActive()) item.status = SkinItem::owned;
  for (const auto& [type, id] : activeIds)
    if (SkinItem* item = getSkinItem(type, id)) item->status = SkinItem::worn;
  for (int type = 1; type <= kLastType; ++type) {
    const auto isOf = [type](int status) {
      return [type, status](const SkinItem& item) { return item.type == type && item.status == status; };
    };
    // Types with nothing worn get their first owned skin in list order, noted in activeIds too. A
    // type with only locked skins stays bare.
    if (std::ranges::any_of(items, isOf(SkinItem::worn))) continue;
    const auto first = std::ranges::find_if(items, isOf(SkinItem::owned));
    if (first == items.end()) continue;
    first->status = SkinItem::worn;
    activeIds[type] = first->id;
  }
}

bool SkinInfo::parsejson(JsonValue& value) {
  if (!value.IsObject()) return false;
  getJsonValue(value, "optid", optid);
  JsonValue info;
  std::vector<SkinItem> read;
  if (getJsonArray(value, "info", info)) fields::readArray(read, info);
  // Noted before the loop, which itself fills an empty record. Asked inside, it would turn false
  // after the first skin and the rest would be dropped.
  const bool isNew = items.empty();
  for (SkinItem& item : read) {
    if (const CfgSkinInfo* row = ConfigSkin::getInstance()->getSkinInfo(item.type, item.id)) {
      // The table's condition and value replace those received. A skin that the table lacks keeps
      // its own.
      item.condition = row->getCondition();
      item.value = row->getValue();
    }
    if (item.isLock() && item.condition == CfgSkinInfo::byDefault) item.status = SkinItem::owned;
    if (SkinItem* known = getSkinItem(item.type, item.id))
      overwrite(*known, item);
    else if (isNew)
      items.push_back(item);
    else
      continue;
    // Reached only by skins that were stored. If several of a type are marked worn, the last one
    // read wins.
    if (item.isActive()) activeIds[item.type] = item.id;
  }
  return true;
}

bool SkinInfo::encodejson(JsonAllocator& allocator, JsonValue& object) {
  if (items.empty()) return true;
  object.AddMember("optid", JsonValue(optid.c_str(), allocator), allocator);
  JsonValue info(rapidjson::kArrayType);
  for (SkinItem& item : items) fields::writeElement(item, allocator, info);
  object.AddMember("info", info, allocator);
  return true;
}

bool SkinInfo::parselocal(const std::string& text) {
  if (!parseAs("SkinInfo::parselocal", text)) return false;
  check();
  return true;
}

// The pointer leads into items, so it must not be kept across init() or anything else that adds or
// removes skins.
SkinItem* SkinInfo::getSkinItem(int type, int id) {
  const auto found =
      std::ranges::find_if(items, [=](const SkinItem& item) { return item.type == type && item.id == id; });
  return found == items.end() ? nullptr : &*found;
}

SkinItem* SkinInfo::getSkinItemByIdx(int type, int showidx) {
  const auto found = std::ranges::find_if(
      items, [=](const SkinItem& item) { return item.type == type && item.showidx == showidx; });
  return found == items.end() ? nullptr : &*found;
}

void SkinInfo::unlockByLevel(int level) {
  for (SkinItem& item : items)
    if (item.isLock() && item.condition == CfgSkinInfo::byLevel && level >= item.value)
      item.status = SkinItem::owned;
}

int SkinInfo::getActive(int type) const {
  // activeIds comes first; the statuses are asked only when it has no entry for the type.
  if (const auto found = activeIds.find(type); found != activeIds.end()) return found->second;
  for (const SkinItem& item : items)
    if (item.type == type && item.isActive()) return item.id;
  return 1;
}

void SkinInfo::setActive(int type, int id) {
  // Noted even if the list has no such skin. The one worn before falls back to owned, and locked
  // ones stay locked.
  activeIds[type] = id;
  for (SkinItem& item : items) {
    if (item.type != type) continue;
    if (item.id == id)
      item.status = SkinItem::worn;
    else if (item.isActive())
      item.status = SkinItem::owned;
  }
}

void SkinInfo::combine(const SkinInfo& other, int flag) {
  for (const SkinItem& newer : other.items) {
    for (SkinItem& item : items) {
      // Statuses only rise here, by the order locked 0, owned 1, worn 2. A locked skin that the
      // other record wears becomes owned with flag 0, while another flag copies the whole skin
      // except its showidx.
      if (item.type != newer.type || item.id != newer.id || item.status >= newer.status) continue;
      if (flag != 0)
        overwrite(item, newer);
      else if (item.isLock())
        item.status = SkinItem::owned;
    }
  }
  // Replaces the whole map, so types that the other record lacks lose their entry. check() has to
  // follow, since it brings the statuses in line with the new map.
  activeIds = other.activeIds;
  if (flag == 0) Logic::getInstance()->dispatchEventDelay(Event::skinsMerged, 0);
  check();
}

bool SkinBuyRsp::parsejson(JsonValue& value) {
  JsonValue* record = findMember(value, "info");
  if (record) info.parsejson(*record);
  // Only the presence of "info" decides; how well the record could be read does not.
  return record != nullptr;
}
