/*
 * Formats amounts and times for the counters, cutting off what a shortened amount leaves out
 * instead of rounding.
 */
#include "Classes/scene/hub/counter_texts.h"

#include "engine/base/text_format.h"
#include "framework/launch_switches.h"

namespace {

constexpr int kShortenedFrom = 100000;

}  // namespace

std::string fruitTotalText(int fruit) {
  if (fruit < kShortenedFrom) return std::to_string(fruit);
  // 129999 gives 129 thousands, hence "129k" or "12.9w", and 120000 gives "12w" without a decimal.
  const int thousands = fruit / 1000;
  if (LaunchSwitches::isEn()) return engine::fillText("%dk", {thousands});
  if (thousands % 10 == 0) return engine::fillText("%dw", {thousands / 10});
  return engine::fillText("%d.%dw", {thousands / 10, thousands % 10});
}

std::string diamondTotalText(int diamonds) {
  return diamonds < kShortenedFrom ? std::to_string(diamonds) : engine::fillText("%d/", {diamonds / 10000});
}

// 3725 seconds with "/" give "01/02/05". Hours do not wrap at 24.
std::string clockText(int seconds, char separator) {
  const std::string between(1, separator);
  return engine::fillText("%02d%s%02d%s%02d",
                          {seconds / 3600, between, seconds % 3600 / 60, between, seconds % 60});
}
