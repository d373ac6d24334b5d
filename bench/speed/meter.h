#pragma once

#include <functional>
#include <string>
#include <vector>

#include "tests/story/story.h"

// Stories with a stopwatch. Times are milliseconds that the engine thread has spent on the processor. They
// hold all that a frame does up to the finished draw lists, and nothing of the GL driver's work.
namespace speed {

using Times = std::vector<double>;

// As play(), but every frame is drawn, and the log is as quiet as a player's.
void playTimed(const Start& start, const Story::Run& run);

enum class Clock { processor, wall };  // the wall's also counts how long a frame waits, and the driver
double timeOf(const std::function<void()>& work, Clock clock = Clock::processor);  // which runs no frame
// One for each frame that it runs.
Times framesOf(const std::function<void()>& playing, Clock clock = Clock::processor);

double median(Times times);
double slowTenth(Times times);  // what nine of ten stay below
double sum(const Times& times);

// Prints a figure beside its limit, and fails the test when it is above.
void report(const std::string& what, double figure, double limit, const char* unit,
            const std::string& remark = "");

}  // namespace speed
