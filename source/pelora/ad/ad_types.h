#pragma once

#include <functional>
#include <string>

namespace pelora::ad {

class ADCache;

inline constexpr const char* adLogTag = "ADLog";

// What an open callback is told.
namespace OpenResult {
inline constexpr int shown = 0;   // of a reward video: watched to its end
inline constexpr int failed = 1;  // also: closed too early
// Why nothing was opened
inline constexpr int noConfig = 2;
inline constexpr int noPosition = 3;
inline constexpr int limited = 5;
inline constexpr int notDrawn = 6;  // the position's rate
inline constexpr int notReady = 7;
}  // namespace OpenResult

enum class AdPositionListenerEvent { opened, closed, clicked };

// Java gives these numbers their meaning.
enum class BannerVAlignment {};
enum class BannerHAlignment {};

struct ScreenSize {
  float width;
  float height;
};

// The ad that a callback gets is good until it returns.
using OpenCallback = std::function<void(ADCache*, int result)>;
using StatusCallback = std::function<void(ADCache*)>;
using GameCoinCallback = std::function<void(ADCache*, int, int, std::string)>;  // the ad may be null
using PositionListener = std::function<void(AdPositionListenerEvent)>;

}  // namespace pelora::ad
