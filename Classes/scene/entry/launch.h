#pragma once

// The bookkeeping of a launch: reports it, starts the stopwatch for its length, and keeps the time of the
// very first one ("register_times").
void noteLaunch();
