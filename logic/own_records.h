#pragma once

class Logic;

// The player's own records in the juice event, the activity and the side line hold plain values. The game
// submits them whole, and takes the server's at the next visit. A change that has to be confirmed goes out as
// a changed copy; what was not confirmed has not happened.

// Such a wait ended without an answer, which may still come, or be lost after the server has acted: the
// record goes out again without the change, behind that request. The state is the awaited SubmitState; one of
// no record does nothing.
void submitOwnRecord(Logic& logic, int awaitedState);

// Does that when it ends without a confirmation. To be held by what waits, and gone with it.
class AwaitedChange {
 public:
  AwaitedChange(Logic& logic, int awaitedState) : logic_(logic), awaitedState_(awaitedState) {}
  ~AwaitedChange() {
    if (!isConfirmed_) submitOwnRecord(logic_, awaitedState_);
  }
  AwaitedChange(const AwaitedChange&) = delete;
  AwaitedChange& operator=(const AwaitedChange&) = delete;

  void confirm() { isConfirmed_ = true; }

 private:
  Logic& logic_;
  int awaitedState_;
  bool isConfirmed_ = false;
};

// All three, as far as the server has not confirmed their changes: the last chance before a logout.
void submitChangedRecords(Logic& logic);

// A new stay begins without the lives that wait for their event's record (Logic::getHdAddLife, getFxAddLife):
// they come with the next one that the same player gets.
void keepWaitingLives(Logic& logic);

// For another player, who has a record of his own.
void forgetActivity(Logic& logic);
