#pragma once

#include <memory>
#include <string>
#include <vector>

#include "tests/story/story.h"

// One run of the game inside a story, from the start of Java to the end of the process: what the desktop
// program does around the library, with clocks that move only with the frames.
//
// The environment says how stories are played:
//   STORY_LOOK      zh, en, zh-tall or en-tall: edition and window (640 × 1136, or 640 × 1386); default zh
//   STORY_PICTURES  the folder for pictures; without one nothing is drawn
//   STORY_LOG       set: the game's whole log is printed
class StoryRun {
 public:
  StoryRun(const Start& start, const std::string& storyFolder, const std::string& dataFolder);
  ~StoryRun();

  // For who wants to time the stage's frames: it is handed each of them, and must run it.
  static inline std::function<void(const std::function<void()>& frame)> aroundFrame;

  bool launch();
  void frame(float seconds);
  void setBackground(bool background);
  void letTimePass(int milliseconds);  // without a frame
  void end();                          // as when the window is closed

  void savePicture(const std::string& name);
  std::vector<std::string> takeComplaints();  // warnings and errors that nobody expects
  void expectLog(const std::string& part);
  bool hasLogged(const std::string& part);

  host::TestServer* server();
  host::SdkServer* sdkServer();
  bool isEnglish() const;

 private:
  struct State;
  std::unique_ptr<State> state_;
};

// Ends a run whose failure was reported.
struct RunEnds {};
