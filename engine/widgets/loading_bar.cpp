/*
 * Holds a percentage and draws that share of one picture, by cutting a plain picture or narrowing
 * a nine-slice one.
 */
#include "engine/widgets/loading_bar.h"

#include <algorithm>
#include <cmath>

namespace engine {

LoadingBar* LoadingBar::create(const std::string& file) {
  LoadingBar* bar = createWith<LoadingBar>();
  if (bar) bar->load(file);
  return bar;
}

bool LoadingBar::load(const std::string& file) {
  if (!look_.load(file)) return false;
  if (!look_.isNineSlice()) setSize(look_.pictureSize());
  return true;
}

void LoadingBar::setPercent(float percent) {
  // NaN is caught first because std::clamp would let it through.
  percent_ = std::isnan(percent) ? 0 : std::clamp(percent, 0.0f, 100.0f);
}

void LoadingBar::draw(Painter& painter, const Transform& toWorld, float opacity) {
  const float share = percent_ / 100;
  if (!look_.isNineSlice()) {
    look_.draw(painter, toWorld, opacity, {0, 0, size().width, size().height}, color(), share);
  } else if (share > 0) {
    // At 25 percent a bar 200 wide is drawn 50 wide. Zero is tested above, as no share is passed
    // on for Look to check.
    look_.draw(painter, toWorld, opacity, {0, 0, size().width * share, size().height}, color());
  }
}

void LoadingBar::copyFrom(const Widget& other) {
  Widget::copyFrom(other);
  const auto& bar = static_cast<const LoadingBar&>(other);
  look_ = bar.look_;
  percent_ = bar.percent_;
}

}  // namespace engine
