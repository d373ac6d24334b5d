#include "source/pelora/tj/data_tj_manager.h"

#include "source/pelora/core/java_bridge.h"

namespace pelora::tj {

namespace {

constinit JavaBridge bridge("com/quimbel/tj/TJManagerNative", "TJLog");

constexpr JavaMethod profileSignInMethod{"profileSignIn", "(" JAVA_TEXT JAVA_TEXT ")V",
                                         "jmethodID_profileSignIn"};
constexpr JavaMethod profileSignOffMethod{"profileSignOff", "()V", "jmethodID_profileSignOff"};
constexpr JavaMethod setPlayerLevelMethod{"setPlayerLevel", "(I)V"};
constexpr JavaMethod payMethod{"pay", "(DDI)V", "jmethodID_pay"};
constexpr JavaMethod payItemMethod{"pay", "(D" JAVA_TEXT "IDI)V", "jmethodID_payAndBuy"};
constexpr JavaMethod buyMethod{"buy", "(" JAVA_TEXT "ID)V"};
constexpr JavaMethod useMethod{"use", "(" JAVA_TEXT "ID)V"};
constexpr JavaMethod bonusMethod{"bonus", "(DI)V", "jmethodID_bonusCoin"};
constexpr JavaMethod bonusItemMethod{"bonus", "(" JAVA_TEXT "IDI)V", "jmethodID_bonusProp"};
constexpr JavaMethod startLevelMethod{"startLevel", "(" JAVA_TEXT ")V", "jmethodID_startLevel"};
constexpr JavaMethod finishLevelMethod{"finishLevel", "(" JAVA_TEXT JAVA_TEXT ")V", "jmethodID_finishLevel"};
constexpr JavaMethod failLevelMethod{"failLevel", "(" JAVA_TEXT JAVA_TEXT ")V", "jmethodID_failLevel"};
constexpr JavaMethod eventMethod{"event", "(" JAVA_TEXT JAVA_TEXT ")V", "jmethodID_eventNum"};
constexpr JavaMethod eventMapMethod{"event", "(" JAVA_TEXT JAVA_MAP ")V", "jmethodID_eventNumAttributes"};
constexpr JavaMethod eventValueMethod{"eventValue", "(" JAVA_TEXT JAVA_MAP "I)V",
                                      "jmethodID_eventNumAttributesDuration"};
constexpr JavaMethod firstLaunchMethod{"setFirstLaunchEvent", "(" JAVA_MAP ")V"};
constexpr JavaMethod pageStartMethod{"onPageStart", "(" JAVA_TEXT ")V"};
constexpr JavaMethod pageEndMethod{"onPageEnd", "(" JAVA_TEXT ")V"};

}  // namespace

void DataTJManager::init() {
  if (!bridge.connect()) return;
  bridge.log({&profileSignInMethod, &profileSignOffMethod, &payMethod, &payItemMethod, &bonusMethod,
              &bonusItemMethod, &startLevelMethod, &finishLevelMethod, &failLevelMethod, &eventMethod,
              &eventMapMethod, &eventValueMethod});
}

void DataTJManager::profileSignIn(const char* profileId, const char* provider) {
  bridge.call(profileSignInMethod, {profileId ? profileId : "", provider ? provider : ""});
}
void DataTJManager::profileSignOff() { bridge.call(profileSignOffMethod); }
void DataTJManager::setUserLevel(int level) { bridge.call(setPlayerLevelMethod, {level}); }

void DataTJManager::pay(double money, double coins, int source, const char*) {
  bridge.call(payMethod, {money, coins, source});
}
void DataTJManager::pay(double money, const char* item, int count, double price, int source, const char*) {
  bridge.call(payItemMethod, {money, item, count, price, source});
}
void DataTJManager::buy(const char* item, int count, double price) {
  bridge.call(buyMethod, {item, count, price});
}
void DataTJManager::use(const char* item, int count, double price) {
  bridge.call(useMethod, {item, count, price});
}
void DataTJManager::bonus(double coins, int source) { bridge.call(bonusMethod, {coins, source}); }
void DataTJManager::bonus(const char* item, int count, double price, int source) {
  bridge.call(bonusItemMethod, {item, count, price, source});
}

void DataTJManager::startLevel(const char* level) { bridge.call(startLevelMethod, {level}); }
void DataTJManager::finishLevel(const char* level, const char* reason) {
  bridge.call(finishLevelMethod, {level, reason});
}
void DataTJManager::failLevel(const char* level, const char* reason) {
  bridge.call(failLevelMethod, {level, reason});
}

void DataTJManager::event(const char* id, const char* label) { bridge.call(eventMethod, {id, label}); }
void DataTJManager::event(const char* id, const Attributes& attributes) {
  bridge.call(eventMapMethod, {id, attributes});
}
void DataTJManager::event(const char* id, const Attributes& attributes, int value) {
  bridge.call(eventValueMethod, {id, attributes, value});
}
void DataTJManager::setFirstLaunchEvent(const Attributes& attributes) {
  bridge.call(firstLaunchMethod, {attributes});
}
void DataTJManager::onPageStart(const char* page) { bridge.call(pageStartMethod, {page}); }
void DataTJManager::onPageEnd(const char* page) { bridge.call(pageEndMethod, {page}); }

}  // namespace pelora::tj

// For callers that look the library's symbols up by name.
extern "C" [[gnu::visibility("default")]] void pelora_tj_DataTJManager_init() {
  pelora::tj::DataTJManager::init();
}
