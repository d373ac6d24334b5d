#pragma once

#include <functional>

namespace pelora {

using Task = std::function<void()>;

// Tells how work reaches the main thread, which is the thread that calls this. The launch does
// so once, before anything else of the SDK runs. An empty dispatcher takes it back.
void setMainThreadDispatcher(std::function<void(Task)> dispatcher);

// Runs the task on the main thread: at once when this is the main thread or when there is no
// dispatcher yet, else later, after this call has returned.
void runOnMainThread(const Task& task);

}  // namespace pelora
