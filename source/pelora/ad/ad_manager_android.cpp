// The ad engine on Android, where the Java side talks to the ad networks.

#include <strings.h>

#include "source/pelora/ad/ad_log.h"
#include "source/pelora/ad/ad_manager_impl.h"
#include "source/pelora/channel/mm_chnl_manager.h"
#include "source/pelora/core/java_bridge.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/text.h"

namespace pelora::ad {
namespace {

// Constant initialisation sets this up before any code runs, so no other static object can meet it
// half made. The Java class itself is connected later, in connectPlatform().
constinit JavaBridge bridge("com/quimbel/ad/common/ADManagerNative", adLogTag);

namespace java {
constexpr JavaMethod init{"init", "()V", "jmethodID_ADManagerNative_init"};
constexpr JavaMethod loadAdSource{"loadAdSource", "(" JAVA_TEXT ")I",
                                  "jmethodID_ADManagerNative_loadAdSource"};
constexpr JavaMethod loadAd{"loadAd", "(" JAVA_TEXT ")V", "jmethodID_ADManagerNative_loadAD"};
constexpr JavaMethod openAd{"openAd", "(" JAVA_TEXT ")V", "jmethodID_ADManagerNative_openAD"};
constexpr JavaMethod closeAd{"closeAd", "(" JAVA_TEXT ")V", "jmethodID_ADManagerNative_closeAD"};
constexpr JavaMethod discardAd{"discardAd", "(" JAVA_TEXT ")V", "jmethodID_ADManagerNative_discardAD"};
constexpr JavaMethod checkAd{"checkAd", "(" JAVA_TEXT ")V", "jmethodID_ADManagerNative_checkAD"};
constexpr JavaMethod getScreenSize{"getScreenSize", "()" JAVA_MAP, "jmethodID_ADManagerNative_getScreenSize"};
// Only looked up, for the log
constexpr JavaMethod setProperty{"setProperty", "(" JAVA_TEXT JAVA_TEXT ")V",
                                 "jmethodID_ADManagerNative_setProperty"};
constexpr JavaMethod openResult{"openResult", "(" JAVA_TEXT "I)V", "jmethodID_ADManagerNative_openResult"};
constexpr JavaMethod onLoadEnd{"onLoadEnd", "(I" JAVA_TEXT ")V", "jmethodID_ADNative_onLoadend"};
constexpr JavaMethod setMsgColor{"setMsgColor", "(I)V", "jmethodID_ADManagerNative_setMsgColor"};
constexpr JavaMethod getPauseTime{"getPauseTime", "(I)I", "jmethodID_ADManagerNative_getPauseTime"};
}  // namespace java

// The maker's own network is also told where its server is.
std::string describe(const ADSource& source) {
  // The name is compared without regard to case, and other networks get the plain text without the
  // two extra values.
  if (strcasecmp(source.name.c_str(), ownSourceName) != 0) return source.toString();
  const std::string& server = sdkSettings().adApiServer;
  const MMChnl& channel = *MMChnlManager::getInstance()->getMMChnl();
  // The channel's own "api" wins. Otherwise the path is appended to the configured server: "S"
  // gives "S/a/adb.jsp". An empty server stays empty and does not become a bare path.
  return source.toString(channel.getValue("api").value_or(server.empty() ? "" : server + "/a/adb.jsp"),
                         channel.getValue("apiDomain").value_or(""));
}

// Hands ads to Java as text. Loading, opening and closing go out only while the ad has the
// matching status, so the caller must set that first; discarding and checking go out in any
// status.
class ADManagerImplAndroid final : public ADManagerImpl {
 public:
  using ADManagerImpl::ADManagerImpl;

  int64_t getElapsedRealtime() const override { return SysConfig::getInstance()->getElapsedRealtime(); }

  ScreenSize getScreenSize() override {
    // This size stands when Java returns no map.
    ScreenSize size{640, 1136};
    if (auto sides = bridge.call<std::optional<TextMap>>(java::getScreenSize)) {
      stringToValue((*sides)["width"], size.width);
      stringToValue((*sides)["height"], size.height);
    }
    return size;
  }

  bool loadAdSourceOnPlatform(ADSource* source) override {
    const std::string text = describe(*source);
    // maskAppKeys() works on its own copy, so the log gets the masked text and Java the full one.
    AD_LOG("loadAdSourceOnPlatform   string_data = %s ", maskAppKeys(text).c_str());
    return bridge.call<int>(java::loadAdSource, {text}) != 0;
  }

  void loadAdOnPlatform(ADCache* cache) override {
    // An ad that has left `loading` by now is dropped without a word to Java.
    if (cache->getStatus() != AdStatus::loading) return;
    AD_LOG("ADManagerImplAndroid  loadAdOnPlatform    cache = %s", cache->toLogString().c_str());
    bridge.call(java::loadAd, {cache->toString()});
  }

  void openAdOnPlatform(ADCache* cache) override {
    // Read once, so that the log and the test below see the same value. It is logged before the
    // test, so a refused opening also leaves a trace.
    const AdStatus status = cache->getStatus();
    AD_LOG("openAdOnPlatform ---  status = %d    id = %d    sid = %s", static_cast<int>(status),
           cache->getId(), cache->placement ? cache->placement->sid.c_str() : "");
    if (status != AdStatus::opening) return;
    AD_LOG("openAdOnPlatform  cache = %s ", cache->toLogString().c_str());
    bridge.call(java::openAd, {cache->toString()});
  }

  void closeAdOnPlatform(ADCache* cache) override {
    if (cache->getStatus() != AdStatus::closing) return;
    AD_LOG("closeAdOnPlatform ---  closeAD   ");
    bridge.call(java::closeAd, {cache->toString()});
  }

  void discardAdOnPlatform(ADCache* cache) override {
    AD_LOG("discardAdOnPlatform  ---  id = %d  ", cache->getId());
    bridge.call(java::discardAd, {cache->toString()});
  }

  void checkAdOnPlatform(ADCache* cache) override {
    AD_LOG("checkPlatformAD");
    bridge.call(java::checkAd, {cache->toString()});
  }

 private:
  // Runs once, as init() lets only its first call through. On false, init() skips initConfig() and
  // no configuration is set up.
  bool connectPlatform() override {
    if (!bridge.connect()) return false;
    bridge.logClass("jclass_ADManagerNative");
    bridge.log({&java::init});
    // Java's own init comes before the return, and so before initConfig() can hand it any source.
    bridge.call(java::init);
    bridge.log({&java::setProperty, &java::loadAdSource, &java::loadAd, &java::openAd, &java::closeAd,
                &java::discardAd, &java::checkAd, &java::getScreenSize, &java::openResult, &java::onLoadEnd,
                &java::setMsgColor, &java::getPauseTime});
    return true;
  }
};

}  // namespace

ADManagerImpl* ADManagerImpl::getInstance() {
  // The local static is made once even when threads race for it. It is a pointer that is not
  // deleted, because the timer's thread may still use the engine while the process ends.
  static auto* const instance = new ADManagerImplAndroid(*ADData::getInstance());
  return instance;
}

}  // namespace pelora::ad
