/*
 * Reads the system's mail and sorts it by type into pictures and rewards, which are then found by
 * id or named by their picture file.
 */
#include "net/replies/xt_post.h"

#include <rapidjson/document.h>

#include <algorithm>
#include <atomic>

#include "framework/csv_parser.h"

READS_ITS_FIELDS(XtPostReward)

namespace {

std::string fileNameOf(const std::string& url) {
  // The last piece is the name: "img/a.png" gives "a.png". back() needs the check for an empty
  // list.
  const auto pieces = CSVParser::getStringArrayByString(url, '/');
  return pieces.empty() ? "" : pieces.back();
}

}  // namespace

std::string XtPostInfo::getUrlName() const { return fileNameOf(picUrl); }
std::string XtPostReward::getUrlName() const { return fileNameOf(picUrl); }

bool XtPostInfo::parsejson(JsonValue& value) {
  static std::atomic<int> lastId{0};
  // Counts from 1 across all objects; being atomic, it gives parallel reads different ids.
  id = ++lastId;
  return fields::readJson(*this, value);
}

bool XtPost::parsejson(JsonValue& value) {
  getJsonValue(value, TAG_result, result);
  JsonValue posts;
  if (result != 0 || !getJsonArray(value, "list", posts)) return true;
  for (JsonValue& post : posts.GetArray()) {
    int type = 0;
    // A post without a type stays at 0 and is left out, as is one of an unknown type.
    getJsonValue(post, "type", type);
    if (type == 1 || type == 2) fields::addTo(infos).parsejson(post);
    if (type == 3) fields::addTo(rewards).parsejson(post);
  }
  return true;
}

engine::Held<XtPostReward> XtPost::getRewardById(const std::string& id) const {
  const auto found = std::ranges::find(rewards, id, [](const auto& post) { return post->getId(); });
  return found == rewards.end() ? nullptr : *found;
}
