/*
 * Fills the login and user records from the string maps that Java sends.
 */
#include "source/pelora/social/social_records.h"

namespace pelora::social {

bool SocialLoginResult::parse(const ResultMap& map) {
  const bool isWhole = SocialResult::parse(map);
  // Read even when the base part is incomplete, and without effect on the returned value.
  parseItem(map, "loginType", loginType_);
  return isWhole;
}

bool SocialUserInfo::parse(const ResultMap& map) {
  // Stops at the first missing part, so values_ and loginStatus_ are set only by a whole answer.
  if (!SocialResult::parse(map) || !parseItem(map, "openid", accountId_) ||
      !parseItem(map, "nickname", userName_)) {
    return false;
  }
  parseItem(map, "accesstoken", accessToken_);
  parseItem(map, "country", country_);
  parseItem(map, "province", province_);
  parseItem(map, "city", city_);
  parseItem(map, "headimgUrl", headImgUrl_);
  parseItem(map, "sex", sex_);
  values_.insert(map.begin(), map.end());
  loginStatus_ = loggedIn;
  return true;
}

std::string SocialUserInfo::getValue(const std::string& key) const {
  std::string value;
  parseItem(values_, key, value);
  return value;
}

}  // namespace pelora::social
