#pragma once

#include <functional>
#include <string>

namespace engine {
class Scene;
}

// What the central logic asks of the screens and of the sound around them. It knows none of them:
// each puts its function here when it starts, and until then the call does nothing. Engine thread only.
struct ScreenHooks {
  std::function<void(int mode)> audio_bg_enable = [](int) {};     // the music: 0 and less is off
  std::function<void(bool on)> audio_sound_enable = [](bool) {};  // the effects
  std::function<void(bool show)> pageLoading = [](bool) {};       // the busy page
  // A short note on the running screen: a text, or the key of one.
  std::function<void(const std::string& text)> showtip = [](const std::string&) {};
  // The indicator over the screen while a reply is awaited; the function is for when the player closes it.
  std::function<void(std::function<void()> waitFunction)> startIndicator = [](const auto&) {};
  std::function<void()> cancelIndicator = [] {};
  std::function<void()> initPopupWindows = [] {};  // the saved files are loaded, the player is known
  std::function<void()> initSkins = [] {};         // the same; puts on what the player wears
  // A new title scene; null while there is none to go back to.
  std::function<engine::Scene*(bool fromResume)> createTitleScene = [](bool) { return nullptr; };
};

inline ScreenHooks& screenHooks() {
  static ScreenHooks hooks;
  return hooks;
}
