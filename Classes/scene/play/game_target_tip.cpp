/*
 * Moves the goal panel of a level through a timed chain: in from above, a bounce, a rest of 1.5
 * seconds, and out at the bottom. startMove sets the chain going once init has filled the panel,
 * and touchState decides whether a touch may cut it short.
 */
#include "Classes/scene/play/game_target_tip.h"

#include "engine/base/text_format.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr float kAbove = 543, kResting = -77, kBounced = -147, kBelow = -837;

Vec2 atHeight(float y) { return {windowSize().width / 2 - 320, y}; }

}  // namespace

GameTargetTip* GameTargetTip::create(LevelModeType mode, int count) {
  return createWith<GameTargetTip>(mode, count);
}

bool GameTargetTip::init(LevelModeType mode, int count) {
  if (!BaseDialog::init()) return false;
  setCountsAsOpen(false);
  setTouchesWhileHidden(true);
  setTouchDefault(true);
  content()->stopAllActions();
  content()->setScale(1);

  const Ui ui = loadContent("ui/yd");
  ui.root()->setOpacity(0);
  for (int each = 1; each <= static_cast<int>(LevelModeType::bossForward); ++each)
    ui.show(fillText("img_%d", {each}), each == static_cast<int>(mode));
  ui.setText("txt_1", fillText(getzhstr(fillText("game_target_tip%d", {mode})), {count}));
  return true;
}

void GameTargetTip::startMove() {
  content()->setPosition(atHeight(kAbove));
  content()->run(sequence({
      ease::in(moveTo(0.25f, atHeight(kResting)), 3),
      ease::out(moveTo(7 / 30.f, atHeight(kBounced)), 2),
      moveTo(0.2f, atHeight(kResting)),
      call([this] { touchState = TouchState::holding; }),
      wait(1.5f),
      call([this] { startLeaving(); }),
      ease::in(moveTo(13 / 30.f, atHeight(kBelow)), 3),
      call([this] { removeFromParent(); }),
  }));
}

void GameTargetTip::startLeaving() {
  touchState = TouchState::leaving;
  // Emptied before it is called, so it runs once at most, even if the call leads back here.
  if (const auto once = std::exchange(downCall, nullptr)) once();
}

bool GameTargetTip::onTouchBegan(const Touch&) {
  if (touchState != TouchState::holding) return true;
  startLeaving();
  // The old chain has to stop first, or it would call startLeaving again and move the panel
  // against the new action.
  content()->stopAllActions();
  content()->run(sequence({moveTo(0.28f, atHeight(kBelow)), call([this] { removeFromParent(); })}));
  return true;
}
