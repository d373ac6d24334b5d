#pragma once

#include <functional>
#include <vector>

#include "source/pelora/social/social_records.h"

namespace pelora::social {

// Logs the player in with a social account and asks its platform about him and his friends. The
// forms without a type use the default one. Callbacks run on the Java thread that brings the
// answer, and each request replaces the callback of the last one of its kind.
class SocialManager {
 public:
  using Callback = std::function<void(SocialRetCode, std::string reason)>;
  using LoginListener = std::function<void(SocialType, int status)>;
  using Friends = std::unordered_map<std::string, std::string>;  // by id
  // By id: the name and the address of the picture
  using InvitableFriends = std::unordered_map<std::string, std::pair<std::string, std::string>>;

  static void provideService();  // fills its operations of sdkServices()
  static void init();
  static void setDefaultSocialAgent(SocialType type);
  static bool isSupportSocialAgent(SocialType type);

  // The callback stays and hears every later login too.
  static void login(const Callback& callback);
  static void login(SocialType type, const Callback& callback);
  static void login(SocialType type, const ResultMap& params, const Callback& callback);  // reads "type"
  static void logout();
  static void logout(SocialType type);
  static bool isLogined(SocialType type);
  static void setLoginListener(const LoginListener& listener);

  // The callback is answered once.
  static void updateUserInfo(const Callback& callback);
  static void updateUserInfo(SocialType type, const Callback& callback, UpdateInfoType what);
  static void setUserInfo(SocialType type, const ResultMap& user);  // tells the platform
  static void commitUserInfo();                                     // no effect
  static void commitUserInfo(SocialType type);

  // Never null; look at the record's code. It stays valid for good.
  static SocialLoginResult* getLoginResult();
  static SocialLoginResult* getLoginResult(SocialType type);
  static SocialUserInfo* getUserInfo();
  static SocialUserInfo* getUserInfo(SocialType type);

  // Only SocialType::facebook has friends and pictures by id.
  static Friends getFriendListIds(SocialType type);
  static InvitableFriends getInviteFriendListIds(SocialType type);
  static std::string getHeadimgUrlByOpenId(SocialType type, const std::string& openId);
  static void askPeopleForSomething(QSFBSDKGameRequestActionType action,
                                    const std::vector<std::string>& receiverIds, const std::string& title,
                                    const std::string& message, SocialType type, const Callback& callback);

  // The platform's own app
  static void openApplication();
  static void openApplication(SocialType type);
  static void launchMiniProgram(SocialType type, const std::string& id, const std::string& path);
  static void launchPage(SocialType type, const std::string& first, const std::string& second);
};

}  // namespace pelora::social
