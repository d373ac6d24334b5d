#include "source/pelora/track/track_manager.h"

#include "source/pelora/core/java_bridge.h"
#include "source/pelora/core/native_names.h"

namespace pelora::track {
namespace {

using Text = TrackManager::Text;

constinit JavaBridge bridge("com/quimbel/track/TrackManagerNative", "");

constexpr JavaMethod payMethod{"pay", "(DDI)V"};
constexpr JavaMethod payItemMethod{"pay", "(D" JAVA_TEXT "IDI)V"};
constexpr JavaMethod eventMethod{"event", "(" JAVA_TEXT JAVA_TEXT ")V"};
constexpr JavaMethod eventMapMethod{"event", "(" JAVA_TEXT JAVA_MAP ")V"};

void adEvent(Text name, Text sid, Text position, Text adType, Text sourceType, Text openType, Text last,
             Text lastKey = "param") {
  TrackManager::event(name, {{"ad_sid", sid},
                             {"ad_pos", position},
                             {"ad_type", adType},
                             {"adsource_type", sourceType},
                             {"open_type", openType},
                             {lastKey, last}});
}

}  // namespace

void TrackManager::init() { bridge.connect(); }

void TrackManager::pay(double money, double coins, int source, const char*) {
  bridge.call(payMethod, {money, coins, source});
}
void TrackManager::pay(double money, const char* item, int count, double price, int source, const char*) {
  bridge.call(payItemMethod, {money, item, count, price, source});
}

void TrackManager::event(Text name, const char* value) { bridge.call(eventMethod, {name, value}); }
void TrackManager::event(Text name, const Attributes& attributes) {
  bridge.call(eventMapMethod, {name, attributes});
}

void TrackManager::adLoad(Text sid, Text position, Text adType, Text sourceType, Text openType, Text param) {
  adEvent("rupo_load_ad", sid, position, adType, sourceType, openType, param);
}
void TrackManager::adLoaded(Text sid, Text position, Text adType, Text sourceType, Text openType,
                            Text param) {
  adEvent("rupo_loaded_ad", sid, position, adType, sourceType, openType, param);
}
void TrackManager::adLoadFail(Text sid, Text position, Text adType, Text sourceType, Text openType,
                              Text error) {
  adEvent("rupo_load_fail", sid, position, adType, sourceType, openType, error, "err");
}
void TrackManager::adShow(Text sid, Text position, Text adType, Text sourceType, Text openType, Text param) {
  adEvent("rupo_ad", sid, position, adType, sourceType, openType, param);
}
void TrackManager::adSelfShow(Text sid, Text position, Text adType, Text sourceType, Text openType,
                              Text param) {
  adEvent("rupo_self_ad", sid, position, adType, sourceType, openType, param);
}
void TrackManager::adClicked(Text sid, Text position, Text adType, Text sourceType, Text openType,
                             Text param) {
  adEvent("rupo_clicked_ad", sid, position, adType, sourceType, openType, param);
}

void TrackManager::strategyLoad(Text strategy, Text adType) {
  event("ad_" + adType + "_mediation_load", Attributes{{"ad_strategy", strategy}});
}
void TrackManager::strategyLoaded(Text strategy, Text adType) {
  event("ad_" + adType + "_mediation_loaded", Attributes{{"ad_strategy", strategy}});
}
void TrackManager::strategyLoadFail(Text strategy, Text adType, Text error) {
  event("ad_" + adType + "_mediation_loadfail", Attributes{{"ad_strategy", strategy}, {"err", error}});
}

}  // namespace pelora::track

extern "C" JNIEXPORT void JNICALL Java_com_quimbel_track_TrackManagerNative_init(JNIEnv*, jclass) {
  pelora::track::TrackManager::init();
}
PELORA_SECOND_NAME(com_quimbel_track_TrackManagerNative, androidx_appcompat_app_nat_tqn_TMNat, init);
