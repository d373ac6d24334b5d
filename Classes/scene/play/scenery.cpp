/*
 * Builds what is seen around the board of a level. The mode is looked up in a table: a mode with a
 * row gets a counter, put together from several pictures and its ornaments, and any other mode
 * gets one background scaled to cover the window. All pictures become children of the level node,
 * and their z decides which lies over which.
 */
#include "Classes/scene/play/scenery.h"

#include <algorithm>

#include "Classes/scene/common/ui.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"
#include "engine/base/text_format.h"

using namespace engine;

namespace {

constexpr int kFront = 17;
constexpr int kCounterTag = 44;

// The numbers in the names of its pictures.
struct Counter {
  LevelModeType mode;
  const char* landscape;
  const char* counter;
  const char* shelf;
};
// A mode belongs to the main line's look by having a row here; addScenery asks nothing else.
constexpr Counter kCounters[] = {
    {LevelModeType::order, "01", "", ""},        {LevelModeType::chestnut, "02", "02", "02"},
    {LevelModeType::iceCandy, "03", "03", "03"}, {LevelModeType::mud, "04", "04", "04"},
    {LevelModeType::boss, "05", "05", ""},
};

// What stands on a counter.
struct Ornament {
  LevelModeType mode;
  const char* picture;
  Vec2 place;
  int z = kFront;
};
constexpr Ornament kOrnaments[] = {
    {LevelModeType::order, "ui/gq/zxm_zs_xrz.png", {596, 852}},
    {LevelModeType::mud, "ui/gq/zxm_zs_myl.png", {600, 856}},
    {LevelModeType::mud, "ui/gq/zxm_zs_xz.png", {48, 830}},
    {LevelModeType::boss, "ui/gq/zxm_zs_xj02.png", {598, 832}, kFront + 1},
    {LevelModeType::boss, "ui/gq/zxm_zs_xj01.png", {46, 814}, kFront + 1},
};

void addCounter(Node& level, const Counter& row) {
  // The anchor decides how a picture meets its height y: with 1 it hangs down from there, with 0
  // it stands on it, and with 0.5 it is centred.
  const auto add = [&level](const char* stem, const char* number, float y, float anchorY, int z) {
    Node* picture =
        addPicture(level, fillText("ui/gq/zxm_%s%s.png", {stem, number}), {windowSize().width / 2, y}, z);
    picture->setAnchor({0.5f, anchorY});
    return picture;
  };
  add("bj_czbj", row.landscape, fromTop(820), 1, -10)->setScale(1.1111112f);
  add("bj_qj", row.landscape, 0, 0, -10);
  add("bj_jsbj", row.landscape, fromTop(1136), 1, -50);
  add("dk_zz", row.counter, fromTop(806), 0.5f, kFront)->setTag(kCounterTag);
  add("dk_sj", row.shelf, 0, 0, kFront);
  // A mode may have several ornaments or none, so the whole table is gone through. Their places
  // are measured from the top, and sideways from the screen margin.
  for (const Ornament& ornament : kOrnaments)
    if (ornament.mode == row.mode)
      addPicture(level, ornament.picture, {screenMargin().x + ornament.place.x, fromTop(ornament.place.y)},
                 ornament.z);
}

void addBackground(Node& level, LevelModeType mode) {
  const Size window = windowSize();
  // Juice has its picture centred in the window. The others hang from the top edge, so what is too
  // high is lost at the bottom alone.
  const float anchorY = mode == LevelModeType::juice ? 0.5f : 1;
  Sprite* picture = addPicture(level, fillText("ui/fuxian/fx_game_bg_%02d.png", {mode}),
                               {window.width / 2, window.height * anchorY}, -50);
  picture->setAnchor({0.5f, anchorY});
  // The larger ratio leaves no gap: a picture of 640 by 960 in a window of 640 by 1136 grows by
  // 1.183, and about 59 are cut off at each side. Without a texture there is no size to divide by.
  if (picture->texture())
    picture->setScale(std::max(window.width / picture->size().width, window.height / picture->size().height));
}

}  // namespace

void addScenery(Node& level, LevelModeType mode) {
  const auto* row = std::ranges::find(kCounters, mode, &Counter::mode);
  row != std::end(kCounters) ? addCounter(level, *row) : addBackground(level, mode);
}
