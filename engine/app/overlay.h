#pragma once

#include <string>

#include "engine/draw/label.h"

namespace engine {

class Painter;

// What the engine itself shows above the game: a message and the frame statistics.
class Overlay {
 public:
  static Overlay& get();

  void showMessage(const std::string& text, const std::string& title);
  bool hasMessage() const { return static_cast<bool>(message_); }
  void tapMessage();  // closes it, unless it stays
  // After a failed launch a message is all there is.
  void setMessageStays(bool stays) { messageStays_ = stays; }

  void showStatistics(bool show);
  void countFrame(float realSeconds);

  void draw(Painter& painter);
  void clear();

 private:
  Held<Node> message_;
  bool messageStays_ = false;
  Held<Label> statistics_;
  int frames_ = 0;
  float seconds_ = 0;
};

}  // namespace engine
