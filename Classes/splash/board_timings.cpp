/*
 * Fetches the board's durations from a property list and puts them into the shared variables. The
 * plain ones go through a table of keys and addresses, the two that govern falling through setters
 * of GameChessLayer.
 */
#include "Classes/splash/board_timings.h"

#include "Classes/splash/game_chess_layer.h"
#include "engine/base/log.h"
#include "engine/files/file_source.h"
#include "engine/files/property_list.h"

namespace {

constexpr char kTimingsFile[] = "config/GameChess.cfg";
constexpr float kUsualFallUnit = 0.1f;

constexpr struct {
  const char* key;
  float* value;
} kPlainTimings[] = {
    {"DURATION_CRASH", &DURATION_CRASH},
    {"DURATION_TRANSFORM", &DURATION_TRANSFORM},
    {"DURATION_DELAY_RAINBOW", &DURATION_DELAY_RAINBOW},
    {"DURATION_CHANGE_COLOR", &DURATION_CHANGE_COLOR},
    {"DURATION_CONVEY", &DURATION_CONVEY},
    {"DURATION_CONVEY_DELAY", &DURATION_CONVEY_DELAY},
    {"DURATION_TREE", &DURATION_TREE},
    {"DURATION_ACTION_GUOZHIHU", &DURATION_ACTION_GUOZHIHU},
};

engine::ValueMap readTimingsFile() {
  engine::ValueMap timings = engine::readPropertyList(kTimingsFile);
  // An empty list counts as a failed read and gets one more try. If that is empty too, it is
  // returned as it is, and the fallbacks below apply to each key.
  if (timings.empty()) {
    engine::log("read GameChess.cfg from Failed");
    timings = engine::readPropertyList(kTimingsFile);
  } else {
    engine::log("read GameChess.cfg Success");
  }
  engine::log("cfgPath path is:" + engine::files().fullPath(kTimingsFile));
  return timings;
}

}  // namespace

void readBoardTimings() {
  const engine::ValueMap timings = readTimingsFile();
  const auto valueOr = [&timings](const char* key, float otherwise) {
    const auto found = timings.find(key);
    return found == timings.end() ? otherwise : found->second.asFloat();
  };
  for (const auto& [key, value] : kPlainTimings) *value = valueOr(key, *value);
  // Without its key the fall unit goes back to 0.1, not to its present value. A missing
  // acceleration is passed as 0, which the setter ignores.
  GameChessLayer::setDurationFallUnit(valueOr("DURATION_FALL_UNIT", kUsualFallUnit));
  GameChessLayer::setAccerationFall(valueOr("ACCELERATION_FALL", 0));
}
