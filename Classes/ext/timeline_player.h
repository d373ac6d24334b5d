#pragma once

#include <map>
#include <string>

#include "engine/stage/node.h"
#include "engine/widgets/timeline.h"
#include "engine/widgets/ui_file.h"

// Plays the movements that a UI file has for one of its nodes on any other node, and reads each file only
// once. Engine thread only.
class TimelinePlayer {
 public:
  static TimelinePlayer* getInstance();

  // Reads a file ahead of time. Without its first position track a movement plays wherever its node stands.
  void addTimeline(const std::string& sceneFile, bool dropPositionTrack);
  // For the caller to run on the target. Never null: without a readable file it is over at once.
  engine::Timeline* createAction(engine::Node* target, const std::string& sceneFile,
                                 const std::string& childName, bool loop);
  void playWithNode(engine::Node* target, const std::string& sceneFile, const std::string& childName,
                    bool loop);

 private:
  std::map<std::string, engine::UiScene> scenes_;  // by file
};
