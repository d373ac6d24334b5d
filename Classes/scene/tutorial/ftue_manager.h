#pragma once

#include <functional>
#include <initializer_list>
#include <map>
#include <string>

#include "framework/names/tutorial_steps.h"
#include "framework/singleton.h"

// A step of the tutorial (FTUE: first-time user experience). Steps follow each other in sequences.
struct FTUEData {
  int id = 0;
  int rootId = 0;      // its sequence
  int previousId = 0;  // 0 for the first of a sequence
  int nextId = 0;      // 0 for the last
  int group = 0;       // below 0: a restart after this step goes on with the next, else with the first
};

// Who draws the steps.
class FTUEUIDalegate {
 public:
  virtual ~FTUEUIDalegate() = default;
  virtual bool showFTUEUI(const FTUEData* step) = 0;
  virtual bool finishFTUEUI(const FTUEData* step) = 0;  // the step may be null
};

// Knows the tutorial's steps (assets/ftue/README.md), how far each sequence has come, and which step runs.
// A screen starts a sequence with showFTUE(); what a step teaches ends it with finishFTUE(), which starts
// the next. It draws nothing itself. Engine thread only.
//
// Progress is kept twice. The saved value says "never again" (0) or which step ended last. The one in
// memory decides which step is next, and after a restart it may be set back to the sequence's start.
class FTUEManager : public CSingleton<FTUEManager> {
 public:
  using Callback = std::function<void(const FTUEData* finished)>;

  FTUEManager();  // loads the game's own files
  // Reads the steps anew, and restores the progress. A file that can't be read adds none.
  void load(std::initializer_list<std::string> files);
  void restart();  // no step runs, and the progress is as a start of the game would restore it
  void setDelegate(FTUEUIDalegate* delegate) { delegate_ = delegate; }

  // --- Questions. In a list, a 0 ends it.
  bool willDoFTUE(int id) const { return willDoFTUE({id}); }  // would the step start now?
  bool willDoFTUE(std::initializer_list<int> ids) const;      // would any?
  bool isDoingFTUE() const { return current_ != nullptr; }
  bool isDoingFTUE(int id) const { return current_ && current_->id == id; }
  const FTUEData* currentStep() const { return current_; }
  const FTUEData* getFTUEData(int id) const;  // null for an unknown step
  // Whether one of these steps runs; when none at all runs, whether the tutorial has let go of the player.
  bool canHandle(std::initializer_list<int> ids) const;
  void setStillInFTUE(bool holdsOn);  // only between steps

  // --- Steps. Starting one does not ask whether another runs. The callback comes when this step ends.
  bool showFTUE(int id, Callback callback = {});
  bool showFTUE(const Callback& callback, std::initializer_list<int> ids);  // the first that would start
  // Ends the running step; without one it only takes away an overlay that was left behind.
  void finishFTUE(bool skipRest);
  void finishFTUE(int id, bool stillInFTUE, bool skipRest);  // ignored unless this step runs

  // --- Progress
  // Sets the last finished step of a sequence: as it is, or as a start of the game would take it.
  void setCurrentGroupIndex(int value, int rootId, bool direct);
  void resetAllLocalProgress();  // saves every sequence as complete
  void clearFTUEData();          // forgets all steps

  static void playAudio(int code);  // six digits: one for the kind, three for the step, two for the part

 private:
  void readSteps(const std::string& file);
  bool willDoFTUEInside(int id) const;
  bool isFTUEFinished(int id) const;
  int progressOf(int rootId) const;

  std::map<int, FTUEData> steps_;
  std::map<int, int> progress_;  // sequence -> its last finished step
  const FTUEData* current_ = nullptr;
  bool stillInFTUE_ = false;
  Callback callback_;
  FTUEUIDalegate* delegate_ = nullptr;
};
