#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <optional>
#include <string>

#include "tests/story/player.h"

namespace host {
class TestServer;
}

enum class Edition { chinese, english };

// How one run of the game begins.
struct Start {
  // What the save has at least. Without the tutorial, all its steps count as done.
  int passed = 0;  // levels of the main line, with three stars each; the tree is as tall as they need
  std::optional<int> diamonds{};
  std::optional<int> fruit{};
  bool tutorial = false;

  // Off: the game is launched, a guest is logged in, and an empty meadow stands for the main screen, over
  // which the story opens what it is about. On: the title runs, and nothing above is applied.
  bool atTitle = false;

  std::optional<Edition> edition{};  // without one, the story must hold in both: it is played in each
  std::string device = "first";      // each has its own saves, and all share the server
  bool online = true;                // off: no server answers
  bool neighbours = false;           // the server begins with those that the desktop's has
  std::function<void(host::TestServer&)> server{};  // before the launch: operator data, trouble, rivals
  std::function<void()> phone{};                    // before the launch: what the Java side answers
  unsigned seed = 1;
};

// A test that plays the real game: launch, packages, Java side and local servers, without a window.
//
//   Story story;
//   story.play({.passed = 12}, [](Player& player) { ...; player.tap("btn_buy"); ... });
//   story.away(3600);
//   story.play([](Player& player) { ... });  // a restart: saves and server are as they were left
//
// Each run is a process of its own, so nothing but files survives it: what the function changes of the
// test's variables is lost. Time begins on Wednesday, 4 March 2026, at 10:00 in UTC+8, and moves only
// with the frames.
class Story {
 public:
  using Run = std::function<void(Player&)>;

  Story();
  ~Story();
  Story(const Story&) = delete;
  Story& operator=(const Story&) = delete;

  void play(const Start& start, const Run& run);
  void play(const Run& run) { play({}, run); }
  void away(int seconds);  // between two runs

  // Hands a text from one run to a later one.
  void remember(const std::string& name, const std::string& text) const;
  std::string recall(const std::string& name) const;
  std::string dataFolder(const std::string& device = "first") const;  // ends with "/"

 private:
  [[noreturn]] void runHere(const Start& start, const Run& run) const;

  std::string folder_;
};

// The story of one run.
inline void play(const Start& start, const Story::Run& run) { Story().play(start, run); }
inline void play(const Story::Run& run) { Story().play(run); }
