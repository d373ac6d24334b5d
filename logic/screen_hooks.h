#pragma once

#include <functional>
#include <string>
#include <vector>

class CfgWindowItem;
class ConfigRsp;
namespace engine {
class Node;
class Scene;
}  // namespace engine

// What the central logic asks of the screens and of the sound around them. It knows none of them:
// each puts its function here when it starts, and until then the call does nothing. Engine thread only.
struct ScreenHooks {
  // --- Sound
  std::function<void(int mode)> audio_bg_enable = [](int) {};     // the music: 0 and less is off
  std::function<void(bool on)> audio_sound_enable = [](bool) {};  // the effects
  std::function<void(bool paused)> pauseMusic = [](bool) {};      // while a video runs
  std::function<void(int kind)> audio_enegy = [](int) {};

  // --- Notes on the running screen. A tip is a finished text or the key of one, never a format.
  std::function<void(const std::string& text)> showtip = [](const std::string&) {};
  std::function<void(const std::string& text)> showtipShortTime = [](const std::string&) {};
  std::function<void(const std::string& detail, int kind)> showDailyTaskTip = [](const std::string&, int) {};
  std::function<void(int target)> showLimitTaskTip = [](int) {};
  // The popup that shows what was granted: one item, or several with their counts.
  std::function<void(int item, int count)> showReward = [](int, int) {};
  std::function<void(const std::vector<int>& items, const std::vector<int>& counts)> showRewards =
      [](const auto&, const auto&) {};

  // --- The busy page
  std::function<void(bool show)> pageLoading = [](bool) {};
  // While a reply is awaited; the function is for when the player closes it.
  std::function<void(std::function<void()> waitFunction)> startIndicator = [](const auto&) {};
  std::function<void()> cancelIndicator = [] {};
  // The one page itself, made if need be, for the waits that put it on a screen and run it themselves.
  std::function<engine::Node*()> busyPage = [] { return nullptr; };
  std::function<void()> blockWhileBusyPageHidden = [] {};  // until it is taken away
  std::function<void()> resumeBusyPageSpine = [] {};
  std::function<void(bool visible)> showBusyPageCloseButton = [](bool) {};

  // --- The tutorial
  std::function<bool()> isInTutorial = [] { return false; };  // any step runs
  std::function<bool(int step)> isDoingFTUE = [](int) { return false; };
  std::function<void()> finishFTUE = [] {};   // the running step, as FTUEManager::finishFTUE(false)
  std::function<void()> restartFTUE = [] {};  // no step runs, as after a start of the game

  // --- Gift windows
  std::function<void()> initPopupWindows = [] {};  // the saved files are loaded, the player is known
  // Takes the server's windows, and gives the list of those whose files may still be missing, or null.
  std::function<const ConfigRsp*(ConfigRsp* fromServer)> setPopupWindows = [](ConfigRsp*) { return nullptr; };
  std::function<const CfgWindowItem*(int id)> popupWindow = [](int) { return nullptr; };  // null for none

  // --- The player
  std::function<void()> initSkins = [] {};  // as initPopupWindows; puts on what the player wears
  // His downloaded picture is about to be deleted: nothing may show it from memory any more.
  std::function<void(const std::string& playerId)> forgetHeadPicture = [](const std::string&) {};
  // Two accounts have progress, Logic::serverRecord() and deviceRecord(): the player must choose.
  std::function<void()> showMergeUserTip = [] {};
  // The player whose link he came by is a friend now.
  std::function<void(const std::string& id, const std::string& name)> showBindSuccessTips =
      [](const std::string&, const std::string&) {};
  // The title shows, and the login that it may have begun is void.
  std::function<void()> logInAgain = [] {};
  // A new title scene; null while there is none to go back to.
  std::function<engine::Scene*(bool fromResume)> createTitleScene = [](bool) { return nullptr; };
};

inline ScreenHooks& screenHooks() {
  static ScreenHooks hooks;
  return hooks;
}
