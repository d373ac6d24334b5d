#pragma once

#include <atomic>
#include <string>
#include <utility>

#include "source/pelora/core/java_result.h"

namespace pelora::social {

// These numbers cross to Java as they are; any other value may come or go too.
enum class SocialType { weChat = 1, facebook = 3 };  // 5, 6 and 7 are accounts of sales channels
enum class SocialRetCode { failure = 0, success = 1, cancel = 2 };
enum class UpdateInfoType { user = 0, invitableFriends = 1 };
enum class QSFBSDKGameRequestActionType { none = 0 };

using pelora::ResultMap;

// What every answer of the platform says. Missing keys leave their fields as they are.
class SocialResult {
 public:
  bool parse(const ResultMap& map) {
    return result_.parse(map);
  }  // true when it has both "retCode" and "reason"

  SocialRetCode getRetCode() const { return static_cast<SocialRetCode>(result_.retCode); }
  void setRetCode(SocialRetCode code) { result_.retCode = static_cast<int>(code); }
  std::string getReason() const { return result_.reason; }
  void setReason(std::string reason) { result_.reason = std::move(reason); }

 private:
  JavaResult result_;
};

class SocialLoginResult : public SocialResult {
 public:
  bool parse(const ResultMap& map);
  int getLoginType() const { return loginType_; }

 private:
  int loginType_ = 0;
};

// The user who is logged in with one kind of account.
class SocialUserInfo : public SocialResult {
 public:
  static constexpr int loggedIn = 2;  // the login status after a whole answer

  bool parse(const ResultMap& map);  // needs "openid" and "nickname" too

  std::string getAccessToken() const { return accessToken_; }
  std::string getAccountId() const { return accountId_; }  // the "openid"
  std::string getUserName() const { return userName_; }
  int getSex() const { return sex_; }
  std::string getCounty() const { return country_; }  // the country
  std::string getProvince() const { return province_; }
  std::string getCity() const { return city_; }
  std::string getHeadImgUrl() const { return headImgUrl_; }
  int getLoginStatus() const { return loginStatus_; }
  void setLoginStatus(int status) { loginStatus_ = status; }
  std::string getValue(const std::string& key) const;  // any key of the answer; "" when it had none

 private:
  std::string accessToken_;
  std::string accountId_;
  std::string userName_;
  std::string country_;
  std::string province_;
  std::string city_;
  std::string headImgUrl_;
  int sex_ = 0;
  std::atomic<int> loginStatus_ = 0;  // Java's threads change it in a record that the game holds
  ResultMap values_;
};

}  // namespace pelora::social
