#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/value.h"

// The texts of the running edition, the player's sound switches, and two helpers that read texts.
// Engine thread only, but for split().
class CommonUtil {
 public:
  static CommonUtil* getInstance();
  CommonUtil();

  // Loads the texts again, when the edition may have changed.
  void reLoadStr();
  // The text under a key, from the main table or else from that of the activities; "" when
  // neither has it.
  std::string getString(const std::string& key) const;

  // Both switches are on until the player turns them off; a change is saved at once.
  bool isMusicOn() const { return isMusicOn_; }
  bool isAudioOn() const { return isAudioOn_; }
  void setMusicOnOff(bool on);
  void setAudioOnOff(bool on);

  // Appends the pieces of a text between any of the delimiters, never an empty one.
  static void split(std::string_view text, std::string_view delimiters, std::vector<std::string>& out);

  // The lines of a file that are not empty, each cut at 128 bytes. What follows the last line end
  // is no line.
  static std::vector<std::string> getFilenameListFromTxt(const std::string& path);

 private:
  engine::ValueMap texts_;
  engine::ValueMap activityTexts_;
  bool isMusicOn_;
  bool isAudioOn_;
};
