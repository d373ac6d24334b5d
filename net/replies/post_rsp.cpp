/*
 * Sorts the notices of a reply into two queues, one for the system and one for players. Newer
 * replies are merged into them, and notices leave from the front as they are shown.
 */
#include "net/replies/post_rsp.h"

#include <rapidjson/document.h>

READS_ITS_FIELDS(PostItem)

bool PostRsp::parsejson(JsonValue& value) {
  getJsonValue(value, TAG_result, result);
  // Returning before the lists are cleared keeps the notices already held when the reply reports a
  // failure.
  if (result != 0) return true;
  xtItems.clear();
  wjItems.clear();
  JsonValue data;
  std::vector<PostItem> items;
  if (getJsonArray(value, "data", data)) fields::readArray(items, data);
  // An item of another type lands in neither list.
  for (const PostItem& item : items) {
    if (item.type == PostItem::system)
      addItem(item.message, item.showtime, item.colorr, item.colorg, item.colorb);
    if (item.type == PostItem::player) addItem(item.name, item.num);
  }
  return true;
}

void PostRsp::addData(const PostRsp& newer) {
  addXtItems(newer.xtItems);
  // Appending lets the players' notices that already wait run first.
  wjItems.insert(wjItems.end(), newer.wjItems.begin(), newer.wjItems.end());
}

void PostRsp::addItem(const std::string& name, int num) {
  PostItem& item = wjItems.emplace_back();
  item.type = PostItem::player;
  item.name = name;
  item.num = num;
}

void PostRsp::addItem(const std::string& message, int showtime, int colorr, int colorg, int colorb) {
  PostItem& item = xtItems.emplace_back();
  item.type = PostItem::system;
  item.message = message;
  item.showtime = showtime;
  item.colorr = colorr;
  item.colorg = colorg;
  item.colorb = colorb;
}

void PostRsp::removeWjItem() {
  if (!wjItems.empty()) wjItems.erase(wjItems.begin());
}

void PostRsp::removeXtItem() {
  if (xtItems.empty()) return;
  // A showtime of 3 goes to 2, then 1, and the third call removes the notice. One that starts at 0
  // goes at the first call.
  if (xtItems.front().showtime > 1)
    xtItems.front().showtime -= 1;
  else
    xtItems.erase(xtItems.begin());
}
