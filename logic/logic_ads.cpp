/*
 * Decides whether an ad may show at a position, opens it and hands out what watching it earns.
 * isAd applies the level rules and then asks isAdReady, or isVedioAdReady for videos. showVedioAd
 * counts the video and goes on to showAd, whose callback resumes the music and, if the ad was
 * shown, gives the reward and sends the event. The counts in the user settings link the two sides:
 * showVedioAd raises them and isVedioAdReady compares them with the limit.
 */
#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "framework/names/ad_positions.h"
#include "framework/numbers.h"
#include "framework/qm_user_default.h"
#include "logic/logic.h"
#include "logic/screen_hooks.h"
#include "source/pelora/ad/ad_manager.h"
#include "source/pelora/core/sdk_services.h"

namespace {

// Videos for a reward have "mfzs" in the name of their position.
void tellWatched(Logic& logic, const std::string& position) {
  // The known positions are compared before the search for "mfzs", so each of them sends its own
  // event and not the general one. A position that fits nothing sends none.
  constexpr int kDiamonds = 10;
  if (position == AdPosition::homeVideo) {
    logic.addPendingDiamonds(kDiamonds);
    logic.dispatchEventDelay(Event::diamondVideoWatched, 0, kDiamonds, "");
  } else if (position == AdPosition::juiceLifeVideo) {
    logic.dispatchEventDelay(Event::juiceLifeVideoWatched, 0);
  } else if (position == AdPosition::activityLifeVideo) {
    logic.dispatchEventDelay(Event::activityLifeVideoWatched, 0);
  } else if (position == AdPosition::signInVideo) {
    logic.dispatchEventDelay(Event::signInVideoWatched, 0);
  } else if (position.find("mfzs") != position.npos) {
    logic.dispatchEventDelay(Event::videoWatched, 0, 0, position);
  }
}

// Before the login nobody knows whether the player has paid; only the ad at the start can't wait for that.
bool mayHavePaid(Logic& logic, const std::string& position) {
  if (logic.getRechagePrice() > 0) return true;
  // An unknown payer counts as one who has paid, so the ad is held back until the login is
  // complete.
  return position != AdPosition::splash && (logic.player.getId().empty() || !logic.getIsLogin());
}

}  // namespace

// --- Whether one may show ---

bool Logic::isAdReady(const std::string& position, bool anyPlayer) {
  // With anyPlayer the price doesn't matter, and payers get the ad too.
  if (!anyPlayer && getRechagePrice() > 0) return false;
  return pelora::sdkServices().ads.isReady(position);
}

int Logic::getVideoLimitNum(const std::string& position) const {
  const std::string limit = pelora::sdkServices().ads.positionParameter(position, "VideoLimitNum");
  // -1 stands for a missing parameter; isVedioAdReady takes it, like 0, as no limit.
  return limit.empty() ? -1 : leadingInt(limit);
}

bool Logic::isVedioAdReady(const std::string& position) const {
  const auto& ads = pelora::sdkServices().ads;
  if (ads.videosLeft() == 0) return false;
  const int limit = getVideoLimitNum(position);
  // The position's name is itself the key of its counter. With a limit of 5, a count of 4 still
  // allows a video and 5 doesn't.
  const int seen = QMUserDefault::getInstance()->getIntegerForKey(position);
  return (limit <= 0 || seen < limit) && ads.isReady(position);
}

bool Logic::isAd(const std::string& position, int level, int isVideo) {
  // A negative level skips the level rules.
  if (level >= 0) {
    const auto parameter = [&](const char* name) {
      return pelora::sdkServices().ads.positionParameter(position, name);
    };
    const std::string start = parameter("startLevel");
    const std::string interval = parameter("intervalLevel");
    const int last = leadingInt(parameter("endLevel"));
    engine::log(engine::fillText("-----isAd--------%s,%s,%s,%d", {position, start, interval, level}));
    // With start 10, interval 5 and end 30, the ad comes at 10, 15, 20, 25 and 30, but not at 12
    // or 35. An interval of 0 allows each level from the start on, and an end of 0 sets no upper
    // bound. If start or interval is missing, only the end counts.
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

// --- Showing one ---

void Logic::showAd(const std::string& position, const std::string& param, bool noAdForPayers,
                   std::function<void()> reward) {
  // On this return and the next the ad isn't opened, so the reward isn't called either.
  if (noAdForPayers && mayHavePaid(*this, position)) return;
  if (position == AdPosition::wakeUp && checkRestart()) return;
  engine::log(engine::fillText("---------showAd--------------- name = %s", {position}));
  // Position and param are captured as copies because the callback may run after the caller's
  // strings are gone. The Logic is captured as a pointer and must still exist then.
  const auto onClosed = [this, position, param, reward = std::move(reward)](pelora::ad::ADCache*,
                                                                            int result) {
    // Stands before the test of the result, since showVedioAd has paused the music and it must
    // come back even if no ad was shown.
    screenHooks().pauseMusic(false);
    engine::log(engine::fillText("---------showAd--------------- result = %d", {result}));
    if (result != pelora::ad::OpenResult::shown) return;
    // The reward is optional; an empty function would throw when called.
    if (reward) reward();
    tellWatched(*this, position);
    up_click("ad_" + position, param);
  };
  pelora::ad::ADManager::openAd(position, onClosed);
}

void Logic::showVedioAd(const std::string& position, const std::string& param, std::function<void()> reward) {
  screenHooks().pauseMusic(true);
  QMUserDefault& settings = *QMUserDefault::getInstance();
  videoCount = sumWithin(videoCount, 1);
  settings.setIntegerForKey("VEDIOCOUNTS", videoCount);
  settings.setIntegerForKey(position, sumWithin(settings.getIntegerForKey(position), 1));
  // The counts are saved before the ad opens, so they hold even if the app ends during the video.
  settings.save();
  // Passes false so that payers can watch for the reward too.
  showAd(position, param, false, std::move(reward));
}

void Logic::showAd(int kind) {
  constexpr int kDiamondVideo = 3;
  if (kind == kDiamondVideo) return showVedioAd(AdPosition::homeVideo, "0");
  // isAdReady has already ruled out payers here, so showAd needn't ask again.
  if (isAdReady(AdPosition::pause, false)) showAd(AdPosition::pause, "0", false);
}
