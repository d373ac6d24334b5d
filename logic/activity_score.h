#pragma once

class Logic;

// A score in the activity counts once the server has answered (Logic::nt_HdPassUp). Until then it is noted
// for its player in the settings store, and goes out again: after a pause, and with each login, until another
// activity runs. A refusal ends that too, unless the score's own cycle is known to be running.
void submitScoreAgain(Logic& logic);
bool isScoresCycleRunning(const Logic& logic);
void forgetSubmittedScore();
