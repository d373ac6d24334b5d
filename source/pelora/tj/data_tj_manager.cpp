#include "source/pelora/tj/data_tj_manager.h"

#include <atomic>

#include "engine/java/environment.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/log.h"

namespace pelora::tj {

namespace {

#define TEXT "Ljava/lang/String;"
#define MAP "Ljava/util/HashMap;"

// Everything the bridge class offers. The log tells at the start which methods a build lacks.
struct Method {
  const char* name;
  const char* signature;
  const char* logName;  // null: not logged
};
constexpr Method profileSignInMethod{"profileSignIn", "(" TEXT TEXT ")V", "jmethodID_profileSignIn"};
constexpr Method profileSignOffMethod{"profileSignOff", "()V", "jmethodID_profileSignOff"};
constexpr Method setPlayerLevelMethod{"setPlayerLevel", "(I)V", nullptr};
constexpr Method payMethod{"pay", "(DDI)V", "jmethodID_pay"};
constexpr Method payItemMethod{"pay", "(D" TEXT "IDI)V", "jmethodID_payAndBuy"};
constexpr Method buyMethod{"buy", "(" TEXT "ID)V", nullptr};
constexpr Method useMethod{"use", "(" TEXT "ID)V", nullptr};
constexpr Method bonusMethod{"bonus", "(DI)V", "jmethodID_bonusCoin"};
constexpr Method bonusItemMethod{"bonus", "(" TEXT "IDI)V", "jmethodID_bonusProp"};
constexpr Method startLevelMethod{"startLevel", "(" TEXT ")V", "jmethodID_startLevel"};
constexpr Method finishLevelMethod{"finishLevel", "(" TEXT TEXT ")V", "jmethodID_finishLevel"};
constexpr Method failLevelMethod{"failLevel", "(" TEXT TEXT ")V", "jmethodID_failLevel"};
constexpr Method eventMethod{"event", "(" TEXT TEXT ")V", "jmethodID_eventNum"};
constexpr Method eventMapMethod{"event", "(" TEXT MAP ")V", "jmethodID_eventNumAttributes"};
constexpr Method eventValueMethod{"eventValue", "(" TEXT MAP "I)V", "jmethodID_eventNumAttributesDuration"};
constexpr Method firstLaunchMethod{"setFirstLaunchEvent", "(" MAP ")V", nullptr};
constexpr Method pageStartMethod{"onPageStart", "(" TEXT ")V", nullptr};
constexpr Method pageEndMethod{"onPageEnd", "(" TEXT ")V", nullptr};

constexpr const Method* loggedMethods[] = {
    &profileSignInMethod, &profileSignOffMethod, &payMethod,        &payItemMethod,
    &bonusMethod,         &bonusItemMethod,      &startLevelMethod, &finishLevelMethod,
    &failLevelMethod,     &eventMethod,          &eventMapMethod,   &eventValueMethod,
};

// A global reference to the bridge class; null before the start and in a build without it.
std::atomic<jclass> bridge;

jmethodID find(JNIEnv* env, jclass where, const Method& method) {
  const jmethodID id = env->GetStaticMethodID(where, method.name, method.signature);
  return engine::java::clearException(env) ? nullptr : id;
}

// Each argument in the form that Java takes.
jdouble toJava(JNIEnv*, double number) { return number; }
jint toJava(JNIEnv*, int number) { return number; }
jstring toJava(JNIEnv* env, const char* text) { return text ? engine::java::toJava(env, text) : nullptr; }
jobject toJava(JNIEnv* env, const DataTJManager::Attributes& map) {
  const jclass hashMap = env->FindClass("java/util/HashMap");
  return engine::java::clearException(env) ? nullptr : engine::java::toJava(env, hashMap, map);
}

template <class... Arguments>
void call(const Method& method, const Arguments&... arguments) {
  JNIEnv* env = bridge ? JniHelper::getEnv() : nullptr;
  if (!env) return;
  const engine::java::LocalFrame frame(env);
  const jmethodID id = find(env, bridge, method);
  if (!id) return;
  env->CallStaticVoidMethod(bridge, id, toJava(env, arguments)...);
  engine::java::clearException(env);
}

}  // namespace

void DataTJManager::init() {
  JNIEnv* env = JniHelper::getEnv();
  if (!env || bridge) return;
  const engine::java::LocalFrame frame(env);
  const jclass found = JniHelper::envfindClass(env, "com/quimbel/tj/TJManagerNative");
  if (!found) return;
  for (const Method* method : loggedMethods) {
    logWithTag("TJLog", "%s = %p", method->logName, static_cast<void*>(find(env, found, *method)));
  }
  bridge = static_cast<jclass>(env->NewGlobalRef(found));
}

void DataTJManager::profileSignIn(const char* profileId, const char* provider) {
  call(profileSignInMethod, profileId ? profileId : "", provider ? provider : "");
}
void DataTJManager::profileSignOff() { call(profileSignOffMethod); }
void DataTJManager::setUserLevel(int level) { call(setPlayerLevelMethod, level); }

void DataTJManager::pay(double money, double coins, int source, const char*) {
  call(payMethod, money, coins, source);
}
void DataTJManager::pay(double money, const char* item, int count, double price, int source, const char*) {
  call(payItemMethod, money, item, count, price, source);
}
void DataTJManager::buy(const char* item, int count, double price) { call(buyMethod, item, count, price); }
void DataTJManager::use(const char* item, int count, double price) { call(useMethod, item, count, price); }
void DataTJManager::bonus(double coins, int source) { call(bonusMethod, coins, source); }
void DataTJManager::bonus(const char* item, int count, double price, int source) {
  call(bonusItemMethod, item, count, price, source);
}

void DataTJManager::startLevel(const char* level) { call(startLevelMethod, level); }
void DataTJManager::finishLevel(const char* level, const char* reason) {
  call(finishLevelMethod, level, reason);
}
void DataTJManager::failLevel(const char* level, const char* reason) { call(failLevelMethod, level, reason); }

void DataTJManager::event(const char* id, const char* label) { call(eventMethod, id, label); }
void DataTJManager::event(const char* id, const Attributes& attributes) {
  call(eventMapMethod, id, attributes);
}
void DataTJManager::event(const char* id, const Attributes& attributes, int value) {
  call(eventValueMethod, id, attributes, value);
}
void DataTJManager::setFirstLaunchEvent(const Attributes& attributes) { call(firstLaunchMethod, attributes); }
void DataTJManager::onPageStart(const char* page) { call(pageStartMethod, page); }
void DataTJManager::onPageEnd(const char* page) { call(pageEndMethod, page); }

}  // namespace pelora::tj
