#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <string>

// The throttle of one sound file: a cascade that crushes many pieces in one frame must not stack copies of
// the same sound. It goes by engine::wallMillis(), and goes on counting while effects are switched off.
class Audio_Ext {
 public:
  // A play must come more than so many milliseconds after the last one.
  int64_t getMinSubTime() const { return minSubTime; }
  void setMinSubTime(int64_t millis) { minSubTime = millis; }
  // Within 900 ms of a play, only so many may follow it.
  int getSecondCount() const { return secondCount; }
  void setSecondCount(int count) { secondCount = count; }

  int playEffect(const std::string& path, bool loop);  // the id of the play; -1 when it is refused
  void stopEffect();                                   // the plays that it remembers
  int getEffectId() const;                             // -1 unless it remembers exactly one

 private:
  struct Play {
    int64_t time;
    int effectId;
  };

  int64_t minSubTime = 120;
  int secondCount = 3;
  int64_t lastPlayTime = 0;
  std::deque<Play> plays;  // the oldest first
};

// Plays effects, each file through a throttle of its own. Engine thread only.
class AudioExtManager {
 public:
  static AudioExtManager* getInstance();

  int playEffect(const std::string& path, bool loop);
  void stopEffect(const std::string& path);
  void stopAllEffect();

 private:
  std::map<std::string, Audio_Ext> throttles;  // by path
};
