/*
 * Logs each request to open or close an ad and passes it to the Java bridge. The name is what ties
 * a closeAd() to its openOriginAd().
 */
#include "framework/pelora_sdk.h"

#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "source/pelora/core/java_call.h"

namespace {

constexpr const char* kBridge = "com/quimbel/game/AndroidBridge";

}  // namespace

void PeloraSdk::openOriginAd(const std::string& name, float width, float height, float x, float y) {
  engine::log(engine::fillText("PeloraSdk::openOriginAd,name=%s,width=%1f,height=%1f,x=%1f,y=%1f",
                               {name, width, height, x, y}));
  // The casts cut toward zero: 99.9 becomes 99. The log has the values from before the cut.
  const int w = static_cast<int>(width), h = static_cast<int>(height);
  const int left = static_cast<int>(x), top = static_cast<int>(y);
  // This place alone sends a sixth argument, so openAd is called with two different argument
  // lists.
  if (name == "mini_video") {
    pelora::callJava(kBridge, "openAd", {name, w, h, left, top, 1});
  } else {
    pelora::callJava(kBridge, "openAd", {name, w, h, left, top});
  }
}

void PeloraSdk::closeAd(const std::string& name) {
  engine::log(engine::fillText("PeloraSdk::closeAd,name=%s", {name}));
  pelora::callJava(kBridge, "closeAd", {name});
}
