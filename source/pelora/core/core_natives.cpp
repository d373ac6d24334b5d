// The methods that the app's Java side calls in the core, on any thread. Each exists under both
// names of its class.

#include <jni.h>

#include "engine/java/environment.h"
#include "source/pelora/core/core_flags.h"
#include "source/pelora/core/core_manager.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/native_names.h"
#include "source/pelora/core/sdk_services.h"

using engine::java::toJava;
using pelora::CoreManager;
using pelora::JniHelper;
using pelora::sdkServices;

#define CORE_NATIVE(Result, method) \
  extern "C" JNIEXPORT Result JNICALL Java_com_quimbel_core_kinetic_jni_CoreNative_##method
#define ALSO_CONAT(method) \
  PELORA_SECOND_NAME(com_quimbel_core_kinetic_jni_CoreNative, androidx_appcompat_app_nat_tq_CoNat, method)

namespace {

// The services that the Java side starts; the launch starts them too, in an order of its own.
// Before each step, and at the end, the first name of the class logs how far it has come.
void startServices(bool isLogged) {
  const auto& services = sdkServices();
  int step = 0;
  const auto logStep = [&] {
    if (isLogged) pelora::log("Java_com_quimbel_core_kinetic_jni_CoreNative_init%d", ++step);
  };
  logStep();
  CoreManager::init();
  logStep();
  services.initSocialLogin();
  logStep();
  services.initShare();
  logStep();
  services.initStatisticsBridge();
  logStep();
  services.initPush(true);
  logStep();
  services.crossPromotion.init();
  logStep();
  services.payment.init();
  logStep();
  services.ads.init();
  logStep();
}

}  // namespace

CORE_NATIVE(void, init)(JNIEnv*, jobject) { startServices(true); }
extern "C" JNIEXPORT void JNICALL Java_androidx_appcompat_app_nat_tq_CoNat_init(JNIEnv*, jobject) {
  startServices(false);
}

CORE_NATIVE(void, nativeRewardFunc)(JNIEnv* env, jobject, jstring text) {
  CoreManager::giveReward(JniHelper::jstring2string(env, text));
}
ALSO_CONAT(nativeRewardFunc);

CORE_NATIVE(void, nativeJumpFunc)(JNIEnv* env, jobject, jstring text) {
  CoreManager::jumpTo(JniHelper::jstring2string(env, text));
}
ALSO_CONAT(nativeJumpFunc);

CORE_NATIVE(void, nativeSetGameName)(JNIEnv* env, jobject, jstring name) {
  CoreManager::setGameName(JniHelper::jstring2string(env, name));
}
ALSO_CONAT(nativeSetGameName);

CORE_NATIVE(void, setGameName)(JNIEnv*, jobject, jstring name) {
  CoreManager::setGameName(JniHelper::jstring2string(name));
}
ALSO_CONAT(setGameName);

CORE_NATIVE(void, nativeSetActive)(JNIEnv*, jobject, jint state) { CoreManager::setActive(state); }
ALSO_CONAT(nativeSetActive);

CORE_NATIVE(void, gameExit)(JNIEnv*, jobject) { CoreManager::gameExit(); }
ALSO_CONAT(gameExit);

CORE_NATIVE(void, setADFlag)(JNIEnv*, jobject, jboolean on) {
  pelora::adFlag = on;
  if (on) sdkServices().ads.startLoading();
}
ALSO_CONAT(setADFlag);

CORE_NATIVE(void, setAPPFlag)(JNIEnv*, jobject, jboolean on) { pelora::appFlag = on; }
ALSO_CONAT(setAPPFlag);

CORE_NATIVE(void, updateMMData)(JNIEnv*, jobject) { sdkServices().channel.updateNetData(); }
ALSO_CONAT(updateMMData);

CORE_NATIVE(void, nativeUpdateMMChl)(JNIEnv*, jobject) { sdkServices().channel.updateNetData(); }
ALSO_CONAT(nativeUpdateMMChl);

CORE_NATIVE(void, forceUpdateMMData)(JNIEnv*, jobject) { sdkServices().channel.forceUpdate(); }
ALSO_CONAT(forceUpdateMMData);

CORE_NATIVE(void, nativeInitNetMMC)(JNIEnv*, jobject) { sdkServices().channel.initNet(); }
ALSO_CONAT(nativeInitNetMMC);

CORE_NATIVE(jstring, nativeGetMMChl)(JNIEnv* env, jobject) {
  return toJava(env, sdkServices().channel.configText());
}
ALSO_CONAT(nativeGetMMChl);

CORE_NATIVE(jstring, nativeGetADCfg)(JNIEnv* env, jobject) {
  return toJava(env, sdkServices().ads.configText());
}
ALSO_CONAT(nativeGetADCfg);

CORE_NATIVE(jstring, nativeGetXYXCfg)(JNIEnv* env, jobject) {
  return toJava(env, sdkServices().crossPromotion.configText());
}
ALSO_CONAT(nativeGetXYXCfg);

CORE_NATIVE(void, nativeUpdateADCfg)(JNIEnv*, jobject) { sdkServices().ads.startLoading(); }
ALSO_CONAT(nativeUpdateADCfg);

CORE_NATIVE(void, nativeUpdateXYXCfg)(JNIEnv*, jobject) {
  sdkServices().crossPromotion.downloadRemoteConfig();
}
ALSO_CONAT(nativeUpdateXYXCfg);

CORE_NATIVE(void, exposure)(JNIEnv* env, jobject, jstring url, jstring path) {
  sdkServices().crossPromotion.exposure(JniHelper::jstring2string(env, url),
                                        JniHelper::jstring2string(env, path));
}
ALSO_CONAT(exposure);

extern "C" JNIEXPORT void JNICALL Java_com_quimbel_core_kinetic_jni_PayNative_init(JNIEnv*, jobject) {
  sdkServices().payment.init();
}
PELORA_SECOND_NAME(com_quimbel_core_kinetic_jni_PayNative, androidx_appcompat_app_nat_tq_PNat, init);

extern "C" JNIEXPORT void JNICALL Java_com_quimbel_core_kinetic_jni_PayNative_orderPay(JNIEnv* env, jobject,
                                                                                       jint id, jint price,
                                                                                       jint payType,
                                                                                       jstring userData) {
  sdkServices().payment.orderPay(id, price, payType, JniHelper::jstring2string(env, userData));
}
PELORA_SECOND_NAME(com_quimbel_core_kinetic_jni_PayNative, androidx_appcompat_app_nat_tq_PNat, orderPay);

// Null when the configuration has no value of that name.
extern "C" JNIEXPORT jstring JNICALL
Java_com_quimbel_core_kinetic_jni_MmChnlManager_nativeGetValue(JNIEnv* env, jobject, jstring key) {
  if (!key) return nullptr;
  const auto value = sdkServices().channel.value(JniHelper::jstring2string(env, key));
  return value ? toJava(env, *value) : nullptr;
}
PELORA_SECOND_NAME(com_quimbel_core_kinetic_jni_MmChnlManager, androidx_appcompat_app_nat_tq_MCMang,
                   nativeGetValue);
