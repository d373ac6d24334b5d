// What the app and its ad networks ask and tell, on any thread. Each method exists under both names
// of its class. An id that no ad has is ignored.

#include <boost/property_tree/exceptions.hpp>

#include "engine/java/environment.h"
#include "source/pelora/ad/ad_manager.h"
#include "source/pelora/ad/ad_manager_impl.h"
#include "source/pelora/core/json_text.h"
#include "source/pelora/core/native_names.h"
#include "source/pelora/statistics/zktj.h"

using engine::java::toJava;
using engine::java::toText;
using namespace pelora::ad;

namespace {

ADManagerImpl& manager() { return *ADManagerImpl::getInstance(); }

}  // namespace

// Declares the native, exports it under its second name too, and begins its definition. The
// arguments follow the environment, `env`, and the class.
#define AD_SIGNATURE(Result, method, ...)                                                  \
  extern "C" JNIEXPORT Result JNICALL Java_com_quimbel_core_kinetic_jni_ADNative_##method( \
      [[maybe_unused]] JNIEnv* env, jclass __VA_OPT__(, ) __VA_ARGS__)
// The signature is written twice: once as a declaration, which the second name needs to refer to,
// and once without a semicolon, so a body has to follow each use. The comma before the arguments
// appears only if there are some, so natives without arguments work too.
#define AD_NATIVE(Result, method, ...)                                                                   \
  AD_SIGNATURE(Result, method, __VA_ARGS__);                                                             \
  PELORA_SECOND_NAME(com_quimbel_core_kinetic_jni_ADNative, androidx_appcompat_app_nat_tq_ANat, method); \
  AD_SIGNATURE(Result, method, __VA_ARGS__)

// --- Start and settings ---

AD_NATIVE(void, init) { ADManager::init(); }
// Forced, so ads that are open at this moment are not carried over to the new strategies.
AD_NATIVE(void, updateInitConfig) { manager().checkInitConfig(true); }
AD_NATIVE(void, forceUpdateADCfg) { manager().forceUpdateInThread(); }
// The number goes to setShield; debug_ is read from the packaged configuration in initConfig.
AD_NATIVE(void, setDebug, jint shield) { manager().setShield(shield); }
// A jboolean is an 8-bit number, and whatever is not 0 counts as on.
AD_NATIVE(void, setAutoCheckFlag, jboolean on) { manager().setAutoCheckFlag(on != 0); }
AD_NATIVE(void, setBannerAlignment, jint vertical, jint horizontal) {
  // The braces turn the numbers into enum values without a range check, so a number that no
  // enumerator has is passed on as it is.
  ADManager::setBannerAlignment(BannerVAlignment{vertical}, BannerHAlignment{horizontal});
}
// A null key is answered with null and never reaches the conversion to text.
AD_NATIVE(jstring, nativeGetProperty, jstring key) {
  return key ? toJava(env, manager().getProperty(toText(env, key))) : nullptr;
}

// --- Loading, opening and closing ---

AD_NATIVE(jint, loadAD, jstring position) { return manager().loadAD(toText(env, position)); }
// The digit counts the arguments and keeps the name apart from the native above; openAD5 follows
// the same scheme.
AD_NATIVE(jint, loadAD3, jstring position, jint width, jint height) {
  return manager().loadAD(toText(env, position), width, height);
}
AD_NATIVE(void, loadAllAD) { manager().loadAllAD(); }
// The braces fill AdPlace by position, so the order has to be that of its fields. Swapping two of
// these integers would still compile. A call with kind 0 is more than a question: it prepares the
// ad and can start the gap between full-screen ads.
AD_NATIVE(jstring, getADCache, jstring position, jint width, jint height, jint x, jint y, jint kind) {
  return toJava(env, manager().getCacheStr(toText(env, position), {width, height, x, y}, kind));
}
AD_NATIVE(void, openedBanner) { manager().openedBanner(); }
AD_NATIVE(void, openAD, jstring position) { ADManager::openAd(toText(env, position)); }
AD_NATIVE(void, openAD5, jstring position, jint width, jint height, jint x, jint y) {
  ADManager::openAd(toText(env, position), width, height, x, y, false);
}
AD_NATIVE(void, closeAD, jstring position) { ADManager::closeAd(toText(env, position)); }
// Asks first, so that coming back to the game does not put an ad over one that is still open.
AD_NATIVE(void, nativeGameAwaken) {
  if (manager().isAwakenADSuitable()) manager().awakenGame();
}

// --- Questions ---

AD_NATIVE(jboolean, isADReady, jstring position) { return ADManager::isAdReady(toText(env, position)); }
// Also true for a position that the configuration does not know.
AD_NATIVE(jboolean, isADLimit, jstring position) { return manager().isAdLimit(toText(env, position)); }
// A negative level means that no level rule applies.
AD_NATIVE(jboolean, isAdBeOpenInLevel, jstring position, jint level) {
  return ADManager::isAdBeOpenInLevel(toText(env, position), level);
}
AD_NATIVE(jboolean, isAdOpen, jstring position) { return ADManager::isAdOpen(toText(env, position)); }
AD_NATIVE(jboolean, isAdTypeExist, jstring type) { return ADManager::isAdTypeExist(toText(env, type)); }
AD_NATIVE(jboolean, isAdPositionExist, jstring position) {
  return manager().isAdPositionExist(toText(env, position));
}
AD_NATIVE(jboolean, nativeIsAwakenADSuitable) { return manager().isAwakenADSuitable(); }

AD_NATIVE(jstring, getAdPositionParam, jstring position, jstring key) {
  return toJava(env, ADManager::getAdPositionParam(toText(env, position), toText(env, key)));
}
// Answers "default" rather than an empty text if the id is unknown or the ad has no position.
AD_NATIVE(jstring, nativeGetPositionName, jint id) { return toJava(env, manager().getPositionName(id)); }
AD_NATIVE(jstring, nativegetPositionType, jstring position) {
  return toJava(env, manager().getPositionType(toText(env, position)));
}
AD_NATIVE(jstring, getStrategyName, jstring position) {
  return toJava(env, manager().getStrategyName(toText(env, position)));
}
AD_NATIVE(jstring, getAPICode, jstring position) {
  return toJava(env, manager().getAPICode(toText(env, position)));
}

// Gives 0 as long as no configuration is in force.
AD_NATIVE(jint, getVideoLimitOpenNum) { return ADManager::getVideoLimitOpenNum(); }
AD_NATIVE(jint, getClickLimitNum) { return manager().getClickLimitNum(); }
AD_NATIVE(jint, getBannerUpdateTime) { return manager().getBannerUpdateTime(); }
AD_NATIVE(jint, getIconUpdateTime) { return manager().getIconUpdateTime(); }

// --- What the networks report ---

AD_NATIVE(void, nativeSetSourceItemStatus, jint id, jint status) {
  // Here and in the next natives, `ad` shares ownership for the length of the call, so a new
  // configuration on another thread cannot destroy it midway. The status number is not checked
  // against the enumerators.
  if (const auto ad = manager().getADCacheByID(id)) ad->setStatus(AdStatus{status});
}
AD_NATIVE(void, nativeLockStatusChange, jint id, jint lockStatus) {
  if (const auto ad = manager().getADCacheByID(id)) ad->setLockStatus(lockStatus);
}
AD_NATIVE(void, nativeOnAdClicked, jint id) {
  if (const auto ad = manager().getADCacheByID(id)) ad->onClicked();
}
AD_NATIVE(void, nativeOpenResult, jint id, jint result) {
  if (const auto ad = manager().getADCacheByID(id)) ad->openResult(result);
}
// Unlike its neighbours, this one does not test the ad: for an unknown id addGameCoin is called
// with a null pointer and has to cope with it.
AD_NATIVE(void, nativeAddGameCoin, jint id, jint value1, jint value2, jstring text) {
  manager().addGameCoin(manager().getADCacheByID(id), value1, value2, toText(env, text));
}

// The parse error is caught here because a C++ exception must not run on into the Java virtual
// machine.
AD_NATIVE(void, nativeEventChanged, jstring json) {
  if (!json) return;
  try {
    pelora::ZKTJ::getInstance()->adStatusReport(pelora::jsonToMap(toText(env, json)));
  } catch (const boost::property_tree::ptree_error&) {
    // An event that is no JSON is dropped.
  }
}

// Java may call these; they mean nothing here.
AD_NATIVE(void, nativeADTJ) {}
// The empty body is still needed: Java throws an UnsatisfiedLinkError when it calls a native that
// has no implementation.
AD_NATIVE(void, nativeSetSourceItemManualCheckStatus) {}
