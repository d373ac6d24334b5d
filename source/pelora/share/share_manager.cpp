/*
 * Passes share and invite requests to Java as string maps, and takes their answers through two JNI
 * entry points. A request first stores its callback in a process-wide slot, one for shares and one
 * for invitations. The Java call itself returns nothing; the answer arrives separately as a map,
 * from which deliver() takes a code and a reason. inviteEnable needs no slot, because Java answers
 * it with a return value.
 */
#include "source/pelora/share/share_manager.h"

#include "source/pelora/core/java_bridge.h"
#include "source/pelora/core/java_result.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/stored_callback.h"

namespace pelora::share {
namespace {

constexpr const char* logTag = "ShareLog";

constinit JavaBridge bridge("com/libSocial/SocialManagerNative", logTag);

constexpr JavaMethod shareMethod{"share", "(" JAVA_MAP ")V", "jmethodID_share"};
constexpr JavaMethod inviteMethod{"invite", "(" JAVA_MAP ")V", "jmethodID_invite"};
constexpr JavaMethod inviteEnableMethod{"inviteEnable", "(" JAVA_MAP ")Z", "jmethodID_inviteEnable"};

struct Callbacks {
  StoredCallback<ShareRetCode, std::string> share;
  StoredCallback<InviteRetCode, std::string> invite;
};

// Never destroyed: an answer may come while the process ends.
Callbacks& callbacks() {
  static auto& instance = *new Callbacks;
  return instance;
}

// RetCode follows from the slot that is passed, so both kinds of answer share this code. The
// number is converted unchecked: 7 reaches the callback as RetCode 7.
template <class RetCode>
void deliver(jobject map, const StoredCallback<RetCode, std::string>& callback) {
  JavaResult result;
  result.parse(JniHelper::hashMap2Map(map));
  callback.call(RetCode{result.retCode}, result.reason);
}

}  // namespace

void ShareManager::provideService() { sdkServices().initShare = &init; }

void ShareManager::init() {
  if (bridge.connect()) bridge.log({&shareMethod, &inviteMethod, &inviteEnableMethod});
}

// Does not look at the info or ask Java: each platform counts as available.
bool ShareManager::isShareAvailable(const ShareInfo&) {
  logWithTag(logTag, "isShareAvailable");
  return true;
}

void ShareManager::share(const ShareInfo& info, const ShareCallback& callback) {
  // Stored before Java is called, because the answer may come on another thread before the call
  // returns; it would then reach the callback of the former request.
  callbacks().share.set(callback);
  logWithTag(logTag, "shareOnPlatform");
  bridge.call(shareMethod, {info.getParams()});
}

bool ShareManager::inviteEnable(const ShareInfo& info) {
  logWithTag(logTag, "inviteEnable");
  return bridge.call<bool>(inviteEnableMethod, {info.getParams()});
}

void ShareManager::invite(const ShareInfo& info, const InviteCallback& callback) {
  callbacks().invite.set(callback);
  logWithTag(logTag, "invite");
  bridge.call(inviteMethod, {info.getParams()});
}

}  // namespace pelora::share

// The JVM looks this function up by its symbol, which spells out the Java package, class and
// method, so renaming either side breaks the link.
extern "C" JNIEXPORT void JNICALL Java_com_libSocial_SocialManagerNative_nativeOnShareResult(JNIEnv*, jclass,
                                                                                             jobject result) {
  pelora::share::deliver(result, pelora::share::callbacks().share);
}

extern "C" JNIEXPORT void JNICALL
Java_com_libSocial_SocialManagerNative_nativeOnInviteResult(JNIEnv*, jclass, jobject result) {
  pelora::share::deliver(result, pelora::share::callbacks().invite);
}
