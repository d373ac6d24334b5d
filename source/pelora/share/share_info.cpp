/*
 * Keeps the numbers of platform and share type as decimal text in the string map that goes to
 * Java, and reads them back.
 */
#include "source/pelora/share/share_info.h"

#include "source/pelora/core/text.h"

namespace pelora::share {

void ShareInfo::platForm(SharePlatform platform) {
  params_["platform"] = intToString(static_cast<int>(platform));
}
void ShareInfo::shareType(ShareType type) { params_["shareType"] = intToString(static_cast<int>(type)); }

// The number is not checked against the enumerators: "7" comes back as SharePlatform 7.
SharePlatform ShareInfo::getSharePlatform() { return SharePlatform{stringToInt(params_["platform"])}; }
ShareType ShareInfo::getShareType() { return ShareType{stringToInt(params_["shareType"])}; }

// Since shareTo starts as "1", setValue("shareTo", "2") leaves "1"; shareTo("2") overwrites it.
void ShareInfo::setValue(const std::string& key, const std::string& value) { params_.emplace(key, value); }

std::string ShareInfo::getValue(const std::string& key) const {
  const auto param = params_.find(key);
  return param == params_.end() ? "" : param->second;
}

}  // namespace pelora::share
