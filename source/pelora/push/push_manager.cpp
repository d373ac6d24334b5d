/*
 * Carries calls from the game to a Java class, and texts from Java to the game. Outward, tags,
 * aliases and the badge number go through one bridge, which init() connects. Inward, the two
 * native functions hand their text to receive(), which logs it and passes it on to be split and
 * posted to the action callback. The extra callback is served by dealWithCustomExtra(), which the
 * native functions don't call.
 */
#include "source/pelora/push/push_manager.h"

#include "source/pelora/core/java_bridge.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/stored_callback.h"
#include "source/pelora/push/custom_text.h"

namespace pelora::push {
namespace {

constexpr const char* logTag = "PushLog";

// Initialized at compile time, so it is ready before any constructor or native call that runs
// while the library loads.
constinit JavaBridge bridge("com/libPH/PHManagetNative", logTag);

// JNI looks a method up by name and signature together, so both must match the Java class exactly:
// "(I)V" takes an int and returns nothing.
constexpr JavaMethod setNumberMethod{"setDisplayNotificationNumber", "(I)V"};
constexpr JavaMethod addTagMethod{"addTag", "(" JAVA_MAP ")V"};
constexpr JavaMethod removeTagMethod{"removeTag", "(" JAVA_MAP ")V"};
constexpr JavaMethod resetTagMethod{"resetTag", "()V"};
constexpr JavaMethod addAliasMethod{"addAlias", "(" JAVA_TEXT "I)V"};

struct Callbacks {
  StoredCallback<PushManager::Values> action;
  StoredCallback<PushManager::Values> extra;
};

// Never destroyed: a message may come while the process ends.
Callbacks& callbacks() {
  static auto& instance = *new Callbacks;
  return instance;
}

// Java takes a set as a map from each tag to itself.
void sendTags(const JavaMethod& method, const std::set<std::string>& tags) {
  TextMap map;
  for (const std::string& tag : tags) map.emplace(tag, tag);
  // An empty set makes no call to Java, so addTag({}) and removeTag({}) change nothing.
  if (!map.empty()) bridge.call(method, {map});
}

// The name of the native function serves the log alone; it doesn't influence where the text goes.
void receive(const char* native, JNIEnv* env, jstring data) {
  const std::string text = JniHelper::jstring2string(env, data);
  logWithTag(logTag, " %s  strData =  %s ", native, text.c_str());
  PushManager::dealWithCustomAction(text);
}

}  // namespace

void PushManager::provideService() { sdkServices().initPush = &init; }

void PushManager::init(bool) {
  // Without a Java environment the bridge stays unconnected. The flag has no effect.
  if (!JniHelper::getEnv()) return;
  bridge.connect();
  bridge.logClass("jmethodID_setNotificationNum");
}

void PushManager::addTag(const std::set<std::string>& tags) { sendTags(addTagMethod, tags); }
void PushManager::removeTag(const std::set<std::string>& tags) { sendTags(removeTagMethod, tags); }
void PushManager::resetTag() { bridge.call(resetTagMethod); }
void PushManager::addAlias(const std::string& alias, int type) { bridge.call(addAliasMethod, {alias, type}); }
void PushManager::setDisplayNotificationNumber(int number) { bridge.call(setNumberMethod, {number}); }

void PushManager::setCustomActionCallback(const Callback& callback) { callbacks().action.set(callback); }
void PushManager::setCustomExtraCallback(const Callback& callback) { callbacks().extra.set(callback); }
// The text is split on the caller's thread, before the post, so the callback receives a finished
// map.
void PushManager::dealWithCustomAction(const std::string& text) { callbacks().action.post(string2Map(text)); }
void PushManager::dealWithCustomExtra(const std::string& text) { callbacks().extra.post(string2Map(text)); }

std::map<std::string, std::string> PushManager::getPushInfomations() { return {}; }

}  // namespace pelora::push

// Java finds this function by its exported name, which spells out package, class and method;
// renaming either side alone breaks the call.
extern "C" JNIEXPORT void JNICALL Java_com_libPH_PHManagetNative_nativeSetCustomerAction(JNIEnv* env, jclass,
                                                                                         jstring data) {
  pelora::push::receive("nativeSetCustomerAction", env, data);
}

extern "C" JNIEXPORT void JNICALL Java_com_libPH_PHManagetNative_nativeSetCustomerExtra(JNIEnv* env, jclass,
                                                                                        jstring data) {
  pelora::push::receive("nativeSetCustomerExtra", env, data);
}
