// How the social platforms answer, on any thread. Each method exists under both names of its class.

#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/native_names.h"
#include "source/pelora/social/social_manager_impl.h"

using pelora::JniHelper;
using namespace pelora::social;

namespace {

// The handlers below share this one instance, which the first call creates, whichever thread it
// comes from.
SocialManagerImpl& manager() { return *SocialManagerImpl::getInstance(); }

// The Java map is a local reference that ends with the native call, so its content is turned into
// a C++ map here. The type number is converted unchecked, and an unlisted one is handled as a type
// of its own.
void onLoginResult(jint type, jobject result) {
  manager().onLoginFinish(SocialType{type}, JniHelper::hashMap2Map(result));
}
void onUserInfo(jint type, jobject user) {
  manager().onUpdateUserInfoFinish(SocialType{type}, JniHelper::hashMap2Map(user));
}
void onLoginStatus(jint type, jint status) { manager().onLoginStatusChanged(SocialType{type}, status); }

}  // namespace

// These three log the name under which they were called, so each name has a function of its own.
#define LOGGED_NATIVE(symbol, Value, handler)                                         \
  extern "C" JNIEXPORT void JNICALL symbol(JNIEnv*, jclass, jint type, Value value) { \
    pelora::logWithTag(socialLogTag, #symbol);                                        \
    handler(type, value);                                                             \
  }
// The ## joins each class prefix with the method, giving two symbols per line. The JVM finds them
// by this spelling, so both prefixes must follow the Java package and class names.
#define LOGGED_NATIVES(method, Value, handler)                                        \
  LOGGED_NATIVE(Java_com_quimbel_social_SocialManagerNative_##method, Value, handler) \
  LOGGED_NATIVE(Java_androidx_appcompat_app_nat_tqn_SMNat_##method, Value, handler)

// Value must agree with the Java declaration: C linkage keeps parameter types out of the symbol,
// so a mismatch would still link.
LOGGED_NATIVES(nativeOnLoginResult, jobject, onLoginResult)
LOGGED_NATIVES(nativeOnUpdateUserInfoFinish, jobject, onUserInfo)
LOGGED_NATIVES(nativeOnLoginStatusChanged, jint, onLoginStatus)

#define SOCIAL_NATIVE(method) \
  extern "C" JNIEXPORT void JNICALL Java_com_quimbel_social_SocialManagerNative_##method
#define ALSO_SMNAT(method) \
  PELORA_SECOND_NAME(com_quimbel_social_SocialManagerNative, androidx_appcompat_app_nat_tqn_SMNat, method)

SOCIAL_NATIVE(nativeOnUpdateFriendInfoFinish)(JNIEnv*, jclass, jint type, jobject friends) {
  // The handler drops lists of a type other than facebook.
  manager().onUpdateFriendInfoFinish(SocialType{type}, JniHelper::hashMap2Map(friends));
}
// No name is logged here, so one body can serve both class names.
ALSO_SMNAT(nativeOnUpdateFriendInfoFinish);

SOCIAL_NATIVE(nativeOnUpdateInviteFriendInfoFinish)(JNIEnv*, jclass, jint type, jobject friends) {
  manager().onUpdateInviteFriendInfoFinish(SocialType{type}, JniHelper::hashMap2Map(friends));
}
ALSO_SMNAT(nativeOnUpdateInviteFriendInfoFinish);

SOCIAL_NATIVE(nativeOnAskResult)(JNIEnv*, jclass, jobject map) {
  // This answer carries no type, and only its code and reason are needed, so the plain base record
  // is enough.
  SocialResult result;
  result.parse(JniHelper::hashMap2Map(map));
  manager().onAskFinish(result.getRetCode(), result.getReason());
}
ALSO_SMNAT(nativeOnAskResult);
