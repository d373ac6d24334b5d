#pragma once

#include <string>

namespace engine {

// Has the system bring a file to the disk, or all files of a folder, on a thread of its own. A renamed file
// has its new name on the disk long before its bytes: a power cut in between would leave it empty. Any
// thread.
void syncSoon(const std::string& path);

// Off, it does nothing: for tests that fork, which must not have another thread at that moment.
void setSyncing(bool on);

}  // namespace engine
