#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/scene/common/ui.h"
#include "engine/stage/scene.h"

namespace host {
class TestServer;
class SdkServer;
}  // namespace host
class StoryRun;

// The one who holds the phone. What can't be done fails the test, says what was on the screen, and ends
// the run. So does every warning or error in the log: a missing node, picture, skeleton, animation,
// sound or text, or a text that leaves its box.
//
// A name means a node that shows in the running scene, the topmost if there are several; "row/icon" is
// an "icon" below a "row".
class Player {
 public:
  explicit Player(StoryRun& run) : run_(run) {}

  // --- Time. After each frame the player waits for what server, SDK and Java side are working on.
  void frame(int count = 1);
  void wait(float seconds);
  void letPass(int seconds);  // in long frames: for minutes, hours and days
  void waitUntil(const std::string& what, const std::function<bool()>& holds, float atMost = 10);
  void leaveFor(int seconds);  // the app goes to the background and comes back

  // --- Screens, by their class
  template <class Screen>
  Screen* showing() {  // the topmost; null when none shows
    return static_cast<Screen*>(topmost(&is<Screen>));
  }
  template <class Screen>
  Screen* waitFor(float atMost = 10) {  // until it shows and has popped in
    waitUntil(
        nameOf(typeid(Screen)) + " shows", [this] { return showing<Screen>() != nullptr; }, atMost);
    const engine::Held<Screen> screen = showing<Screen>();
    waitUntilOpened(*screen);
    if (!screen->isOnStage()) fail(nameOf(typeid(Screen)) + " went away at once");
    return screen.get();
  }
  template <class Screen>
  void waitUntilGone(float atMost = 10) {
    waitUntil(
        nameOf(typeid(Screen)) + " is gone", [this] { return !showing<Screen>(); }, atMost);
  }
  // Puts a screen on the running scene, as its opener would, and waits until it has popped in.
  template <class Screen>
  Screen* open(Screen* screen, int z = 1) {
    add(screen, z);
    return screen;
  }
  engine::Scene* scene();

  // --- Nodes
  bool sees(const std::string& name) { return !all(name).empty(); }
  engine::Node* node(const std::string& name);              // waits up to 5 s for it
  std::vector<engine::Node*> all(const std::string& name);  // in the order of drawing
  std::string text(const std::string& name);
  bool reads(const std::string& words);  // somewhere on the screen, as a part of any text
  void waitToRead(const std::string& words, float atMost = 5);
  void waitForTip(const std::string& key);  // the text of this key shows

  // --- Fingers and keys, through the real dispatch. A tap waits up to 5 s for its node to come to rest, and
  // fails when that is hidden, off the screen, disabled or covered.
  void tap(const std::string& name) { tap(node(name)); }
  void tap(engine::Node* target);
  void tapAt(engine::Vec2 point);  // at once, whatever is there
  void drag(engine::Vec2 from, engine::Vec2 to, float seconds = 0.25f);
  void press(engine::Vec2 point);
  void moveTo(engine::Vec2 point);
  void lift();
  void scrollTo(engine::Node* row);    // drags its list until it is in sight
  void type(const std::string& text);  // into the field that has the keyboard
  void pressBack();
  static engine::Vec2 middleOf(const engine::Node* node);

  // Fails on a text whose pattern was not filled, and writes the screen as a picture for the contact sheets
  // when those are being made. Take one of every screen and of each of its faces.
  void picture(const std::string& name);

  // --- The world around the game; the Java side is in phone.h, other players in tests/host/server/rival.h
  host::TestServer& server();
  host::SdkServer& sdkServer();
  bool isEnglish() const;
  void expectLog(const std::string& part);  // from now on, warnings and errors that hold this are meant
  bool hasLogged(const std::string& part);  // at any level, in this run
  [[noreturn]] void kill();                 // ends the run as a crash would: nothing more is saved
  [[noreturn]] void fail(const std::string& what);

 private:
  template <class Screen>
  static bool is(const engine::Node& node) {
    return dynamic_cast<const Screen*>(&node) != nullptr;
  }
  static std::string nameOf(const std::type_info& type);
  engine::Node* topmost(bool (*matches)(const engine::Node&));
  void add(engine::Node* screen, int z);
  void waitUntilOpened(const engine::Node& screen);
  void waitUntilAtRest(const engine::Node& target);
  void step(float seconds);

  StoryRun& run_;
  engine::Vec2 finger_;
};
