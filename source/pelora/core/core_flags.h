#pragma once

#include <atomic>

namespace pelora {

// Switches that the Java side sets. While ads are off, their configuration is not refreshed; the
// app switch decides how soon a failed request for the channel configuration is tried again.
inline std::atomic<bool> adFlag = true;
inline std::atomic<bool> appFlag = false;

}  // namespace pelora
