#pragma once

#include <functional>
#include <string>

// Runs a function in a copy of this process, which must have no other threads, and waits for it. Gives ""
// when no test failed there, else how it ended.
std::string runInChild(const std::function<void()>& function);

// Ends such a copy at once, without destructors: other threads may be at work.
[[noreturn]] void leaveChild();
