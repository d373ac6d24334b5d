/*
 * Reads the replies about sharing: reward states, invited friends, and the pictures, texts and
 * gift codes to use. A friend arrives as JSON or as a compact local text, and both ways end in
 * parseStates(), which derives the numbers from the state text. The lists of friends are emptied
 * before reading, so nothing old survives a reply without data.
 */
#include "net/replies/share_replies.h"

#include <rapidjson/document.h>

#include <algorithm>

#include "engine/base/text_format.h"
#include "framework/common_util.h"
#include "framework/numbers.h"
#include "net/entries.h"

READS_ITS_FIELDS(ShareBindRsp)

bool ShareBindRewardRsp::parsejson(JsonValue& value) {
  fields::readJson(*this, value);
  states = splitNumbers(state, "#");
  return true;
}

// --- ShareRewardState, ShareBindListRsp ---

bool ShareRewardState::parsejson(JsonValue& value) {
  fields::readJson(*this, value);
  parseStates();
  return true;
}

bool ShareRewardState::encode(std::string& text) {
  text = engine::fillText("%s~%s~%s~%d",
                          {uid, headurl.empty() ? "0" : headurl, state.empty() ? "0#0" : state, maxlevel});
  return true;
}

bool ShareRewardState::parse(const std::string& text) {
  std::vector<std::string> pieces;
  CommonUtil::split(text, "~", pieces);
  // Checked before the first assignment, so a text that is too short leaves the friend unchanged.
  if (pieces.size() < 4) return false;
  uid = pieces[0];
  headurl = pieces[1];
  state = pieces[2];
  maxlevel = leadingInt(pieces[3]);
  parseStates();
  return true;
}

void ShareRewardState::parseStates() {
  constexpr size_t kRewards = 4;
  states = splitNumbers(state, "#");
  // Only ever lengthens: "1#0" becomes 1, 0, 0, 0, while a fifth number would stay.
  states.resize(std::max(states.size(), kRewards));
}

bool ShareBindListRsp::parsejson(JsonValue& value) {
  friends.clear();
  JsonValue data;
  if (getJsonArray(value, "data", data)) fields::readArray(friends, data);
  return true;
}

bool ShareBindListRsp::encodelocal(std::string& text) {
  text = encodeEach(friends, ',');
  return true;
}

bool ShareBindListRsp::parselocal(const std::string& text) {
  friends.clear();
  parseEach(friends, text, ",");
  return true;
}

// --- ShareRsp, GiftsList ---

bool ShareRsp::parsejson(JsonValue& value) {
  getJsonValue(value, TAG_result, result);
  // Such a reply has no lists, so it counts as read before they are asked for. With 0, both lists
  // must be there.
  if (result != 0) return true;
  fields::readJson(*this, value);
  JsonValue pictureList, textList;
  if (!getJsonArray(value, "pic_url", pictureList) || !getJsonArray(value, "text", textList)) return false;
  const auto append = [](const JsonValue& list, std::vector<std::string>& out) {
    for (const JsonValue& element : list.GetArray())
      if (element.IsString() && element.GetString()[0] != 0) out.emplace_back(element.GetString());
  };
  append(pictureList, pictures);
  append(textList, texts);
  return true;
}

bool GiftsList::parsejson(JsonValue& value) {
  JsonValue info;
  if (!getJsonArray(value, "info", info) || info.Empty()) return false;
  // Each gift adds one entry, whether or not its "kaid" can be read.
  for (const JsonValue& gift : info.GetArray()) getJsonValue(gift, "kaid", codes.emplace_back());
  return true;
}
