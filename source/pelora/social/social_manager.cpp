/*
 * Forwards login, profile, friend and app requests to a Java class, and reads results from the
 * state that SocialManagerImpl holds. A request with a callback stores it there before calling
 * Java; the answer comes in separately through the native handlers and runs it. Queries such as
 * isLogined return Java's value directly, while answers that are maps become records owned by
 * SocialManagerImpl. Friend lists come only from what was delivered earlier, without a Java call.
 * init connects the bridge and then runs Java's own init.
 */
#include "source/pelora/social/social_manager.h"

#include "source/pelora/core/java_bridge.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/social/social_manager_impl.h"

namespace pelora::social {
namespace {

// constinit makes the compiler prove that no code runs to set this up, so it can be used even
// while other files' globals are being initialized.
constinit JavaBridge bridge("com/quimbel/social/SocialManagerNative", socialLogTag);

// One word names both the constant and the Java method: METHOD(logout, "(I)V") defines
// logoutMethod for Java's logout, which takes an int and returns nothing. The word must therefore
// match the Java spelling exactly.
#define METHOD(name, signature) \
  constexpr JavaMethod name##Method { #name, signature, "jmethodID_SocialManagerNative_" #name }
METHOD(init, "()V");
METHOD(isSupportSocialAgent, "(I)Z");
METHOD(openApplication, "(I)V");
METHOD(login, "(I)V");
METHOD(logout, "(I)V");
METHOD(isLogined, "(I)Z");
METHOD(updateUserInfo, "(II)V");
METHOD(getLoginResult, "(I)" JAVA_MAP);
METHOD(getUserInfo, "(I)" JAVA_MAP);
METHOD(setUserInfo, "(I" JAVA_MAP ")V");
// The type comes last here, after the action, the array of receivers and two texts; in the other
// signatures that take a type it comes first. The argument list in askPeopleForSomething has to
// keep this order.
METHOD(askPeopleForSomething, "(I[" JAVA_TEXT JAVA_TEXT JAVA_TEXT "I)V");
METHOD(launchMiniProgram, "(I" JAVA_TEXT JAVA_TEXT ")V");
METHOD(launchPage, "(I" JAVA_TEXT JAVA_TEXT ")V");
#undef METHOD
// Written out because the macro would define loginMethod a second time: Java overloads login, and
// only the signature tells the two apart.
constexpr JavaMethod loginWithKindMethod{"login", "(II)V", "jmethodID_SocialManagerNative_login_type_2"};

SocialManagerImpl& state() { return *SocialManagerImpl::getInstance(); }
// Read anew at each call, so a changed default applies from the next request on, and one already
// sent keeps its type.
SocialType usualType() { return state().defaultSocialAgent; }
int number(SocialType type) { return static_cast<int>(type); }

// A call that can be made is logged, by its method's name unless a text is given.
template <class Result = void>
Result call(const JavaMethod& method, std::initializer_list<JavaArgument> arguments,
            std::string logText = "") {
  // Without the method the caller gets an empty Result: false for a bool, no map for ask(),
  // nothing for void.
  if (!bridge.has(method)) return Result();
  logWithTag(socialLogTag, "%s", logText.empty() ? method.name : logText.c_str());
  return bridge.call<Result>(method, arguments);
}

// No map from Java becomes an empty one, so the getters below still get a record to return.
ResultMap ask(const JavaMethod& method, SocialType type) {
  return call<std::optional<TextMap>>(method, {number(type)}).value_or(ResultMap());
}

}  // namespace

void SocialManager::provideService() {
  sdkServices().initSocialLogin = &init;
  // The service takes a plain int, so a lambda converts it; a number outside the enumerators is
  // passed on to Java as it is.
  sdkServices().supportsSocialLogin = [](int type) { return isSupportSocialAgent(SocialType{type}); };
}

void SocialManager::init() {
  if (!bridge.connect()) return;
  bridge.logClass("jclass_SocialManagerNative");
  bridge.log({&initMethod});
  // Java's init runs before the remaining methods are logged, and only once the bridge is
  // connected.
  bridge.call(initMethod);
  bridge.log({&isSupportSocialAgentMethod, &openApplicationMethod, &loginMethod, &loginWithKindMethod,
              &logoutMethod, &isLoginedMethod, &updateUserInfoMethod, &getLoginResultMethod,
              &getUserInfoMethod, &setUserInfoMethod, &askPeopleForSomethingMethod, &launchMiniProgramMethod,
              &launchPageMethod});
}

void SocialManager::setDefaultSocialAgent(SocialType type) { state().defaultSocialAgent = type; }

bool SocialManager::isSupportSocialAgent(SocialType type) {
  return call<bool>(isSupportSocialAgentMethod, {number(type)});
}

void SocialManager::login(const Callback& callback) { login(usualType(), callback); }

void SocialManager::login(SocialType type, const Callback& callback) {
  // Set before the Java call, since the answer may arrive on another thread before that call
  // returns. The other requests with a callback keep the same order.
  state().loginCallback.set(callback);
  logWithTag(socialLogTag, "SocialManagerImplAndroid::login  socialType = %d", number(type));
  call(loginMethod, {number(type)});
}

void SocialManager::login(SocialType type, const ResultMap& params, const Callback& callback) {
  state().loginCallback.set(callback);
  // Starts at 0 so that a defined number goes to Java even if parseItem writes nothing.
  int kind = 0;
  parseItem(params, "type", kind);
  logWithTag(socialLogTag, "SocialManagerImplAndroid::login %d", kind);
  call(loginWithKindMethod, {number(type), kind}, "login_type_2");
}

void SocialManager::logout() { logout(usualType()); }
void SocialManager::logout(SocialType type) { call(logoutMethod, {number(type)}); }

bool SocialManager::isLogined(SocialType type) {
  return call<bool>(isLoginedMethod, {number(type)}, "SocialManagerImplAndroid::isLogined=");
}

void SocialManager::setLoginListener(const LoginListener& listener) { state().loginListener.set(listener); }

void SocialManager::updateUserInfo(const Callback& callback) {
  updateUserInfo(usualType(), callback, UpdateInfoType::user);
}

void SocialManager::updateUserInfo(SocialType type, const Callback& callback, UpdateInfoType what) {
  state().updateUserInfoCallback.set(callback);
  const int kind = static_cast<int>(what);
  call(updateUserInfoMethod, {number(type), kind}, "updateUserInfo  type = " + std::to_string(kind));
}

void SocialManager::setUserInfo(SocialType type, const ResultMap& user) {
  call(setUserInfoMethod, {number(type), user});
}

void SocialManager::commitUserInfo() {}
void SocialManager::commitUserInfo(SocialType) {}

SocialLoginResult* SocialManager::getLoginResult() { return getLoginResult(usualType()); }
// Asks Java on each call. An answer equal to an earlier one yields the same record, so repeated
// calls do not pile up records.
SocialLoginResult* SocialManager::getLoginResult(SocialType type) {
  return state().loginResultOf(ask(getLoginResultMethod, type));
}

SocialUserInfo* SocialManager::getUserInfo() { return getUserInfo(usualType()); }
SocialUserInfo* SocialManager::getUserInfo(SocialType type) {
  // A kept user is returned without asking Java. The record made from a direct answer does not
  // become the kept user, so until a successful one is kept, each call asks Java again.
  SocialUserInfo* kept = state().getUserInfo(type);
  return kept ? kept : state().userInfoOf(ask(getUserInfoMethod, type));
}

SocialManager::Friends SocialManager::getFriendListIds(SocialType type) {
  return state().getFriendListIds(type);
}

SocialManager::InvitableFriends SocialManager::getInviteFriendListIds(SocialType type) {
  return state().getInviteFriendListIds(type);
}

std::string SocialManager::getHeadimgUrlByOpenId(SocialType type, const std::string& openId) {
  const std::string& server = sdkSettings().socialPictureServer;
  // The address is only put together here, nothing is fetched: openId "42" gives the server
  // followed by "/42/picture?type=large". Another type, or no configured server, gives an empty
  // string.
  if (type != SocialType::facebook || server.empty()) return "";
  return server + "/" + openId + "/picture?type=large";
}

void SocialManager::askPeopleForSomething(QSFBSDKGameRequestActionType action,
                                          const std::vector<std::string>& receiverIds,
                                          const std::string& title, const std::string& message,
                                          SocialType type, const Callback& callback) {
  state().askCallback.set(callback);
  call(askPeopleForSomethingMethod, {static_cast<int>(action), receiverIds, title, message, number(type)});
}

void SocialManager::openApplication() { openApplication(usualType()); }
void SocialManager::openApplication(SocialType type) { call(openApplicationMethod, {number(type)}); }

void SocialManager::launchMiniProgram(SocialType type, const std::string& id, const std::string& path) {
  call(launchMiniProgramMethod, {number(type), id, path});
}

void SocialManager::launchPage(SocialType type, const std::string& first, const std::string& second) {
  call(launchPageMethod, {number(type), first, second});
}

}  // namespace pelora::social
