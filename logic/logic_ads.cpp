#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "framework/numbers.h"
#include "framework/qm_user_default.h"
#include "logic/logic.h"
#include "source/pelora/core/sdk_services.h"

bool Logic::isAdReady(const std::string& position, bool anyPlayer) {
  if (!anyPlayer && getRechagePrice() > 0) return false;
  return pelora::sdkServices().ads.isReady(position);
}

int Logic::getVideoLimitNum(const std::string& position) const {
  const std::string limit = pelora::sdkServices().ads.positionParameter(position, "VideoLimitNum");
  return limit.empty() ? -1 : leadingInt(limit);
}

bool Logic::isVedioAdReady(const std::string& position) const {
  const auto& ads = pelora::sdkServices().ads;
  if (ads.videosLeft() == 0) return false;
  const int limit = getVideoLimitNum(position);
  const int seen = QMUserDefault::getInstance()->getIntegerForKey(position);
  return (limit <= 0 || seen < limit) && ads.isReady(position);
}

bool Logic::isAd(const std::string& position, int level, int isVideo) {
  if (level >= 0) {
    const auto parameter = [&](const char* name) {
      return pelora::sdkServices().ads.positionParameter(position, name);
    };
    const std::string start = parameter("startLevel");
    const std::string interval = parameter("intervalLevel");
    const int last = leadingInt(parameter("endLevel"));
    engine::log(engine::fillText("-----isAd--------%s,%s,%s,%d", {position, start, interval, level}));
    if (!start.empty() && !interval.empty()) {
      const int first = leadingInt(start);
      const int step = leadingInt(interval);
      if (level < first || (last != 0 && level > last)) return false;
      if (step != 0 && (level - first) % step != 0) return false;
    } else if (last >= 1 && level > last) {
      return false;
    }
  }
  return isVideo == 0 ? isAdReady(position, false) : isVedioAdReady(position);
}
