#pragma once

#include <optional>
#include <string>

#include "engine/stage/node.h"

namespace engine {

// A video on the stage. The engine decodes none: the Java side plays it in a view above the game,
// which this node keeps over its own box for as long as it is on stage.
class VideoPlayer : public Node {
 public:
  static VideoPlayer* create();
  ~VideoPlayer() override;

  // These three count from the next play() on.
  void setFile(std::string file) { file_ = std::move(file); }
  void setLooping(bool loops) { loops_ = loops; }
  void setFrameEnabled(bool hasFrame) { hasFrame_ = hasFrame; }  // a border, as the platform draws it
  const std::string& file() const { return file_; }
  bool isLooping() const { return loops_; }
  bool isFrameEnabled() const { return hasFrame_; }

  void play();  // from its beginning; off stage, once it has entered
  bool isPlaying() const { return plays_; }

  void onEnter() override;
  void onExit() override;
  void update(float seconds) override;

 private:
  void openView();
  void closeView();

  std::string file_;
  bool loops_ = false;
  bool hasFrame_ = false;
  bool plays_ = false;
  int view_ = 0;               // the number by which Java knows it; 0: there is none
  std::optional<Rect> shown_;  // what Java was last told, in the window's pixels; empty: hidden
};

}  // namespace engine
