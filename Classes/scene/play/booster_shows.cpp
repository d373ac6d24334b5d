/*
 * Plays the show of a booster and lets it act on the board. showBooster records the target once
 * and hands it to the show of its tool, where a skeleton flies from the booster's button to that
 * point and strikes there. The crushing happens in callbacks along the animation, not at the call.
 * Each show ends by unlocking the board, so the board is expected to be held when one begins.
 */
#include "Classes/scene/play/booster_shows.h"

#include <numbers>

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/effect_skeletons.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"
#include "Classes/splash/board_timings.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "framework/names/items.h"

using namespace engine;

namespace {

constexpr float kFlightSpeed = 900;

struct Target {
  Held<GameTile> tile;
  // Cell and point are read when the show starts, so the flight goes to where the tile stood then.
  Cell cell;
  Vec2 point;
};

Skeleton* addAtButton(Node& parent, int tool, const char* files, const char* animation, bool loops) {
  Skeleton* skeleton = createSkeleton(files, boosterPlace(tool));
  skeleton->play(0, animation, loops);
  parent.addChild(skeleton, LevelZ::flights);
  return skeleton;
}

Action* flightOf(const Node& booster, Vec2 to) {
  // The speed is constant: a way of 450 takes half a second.
  return moveTo(booster.position().distanceTo(to) / kFlightSpeed, to);
}

// It flies there, swings, strikes 0.2 s into the swing and is gone.
void swingAt(Skeleton* booster, Vec2 point, const char* animation, std::function<void()> strike) {
  booster->run(sequence({flightOf(*booster, point), call([=] { booster->play(0, animation, false); }),
                         wait(0.2f), call(std::move(strike)), removeSelf()}));
}

void unlockAfter(BaseGameLayer& level, const char* timerKey, float seconds) {
  // The timer belongs to the level because the booster's skeleton may be gone before the time is
  // up.
  level.scheduleOnce(timerKey, seconds, [&level] { level.board().unlock(); });
}

void showHammer(BaseGameLayer& level, const Target& target) {  // chui zi
  Skeleton* hammer = addAtButton(level, Item::hammer, kBoosterSkeleton, "chuizi_start", true);
  swingAt(hammer, target.point, "chuizi", [&level, target] {
    level.board().touchChess();
    audio_use_tool(Item::hammer);
    level.board().crashElem(target.tile.get(), DURATION_CRASH, CrashKind::effect, "");
    unlockAfter(level, "useTool", DURATION_CRASH);
  });
}

void showCrossBomb(BaseGameLayer& level, const Target& target) {  // zha dan
  const Held<Skeleton> bomb =
      addAtButton(level.effectLayer(), Item::crossBomb, "spine/daoju_export/zdxiao", "zadan_start", true);
  // The cross is worked out at the blast from the cell, so it hits whatever lies there by then.
  const auto detonate = [&level, cell = target.cell] {
    level.board().touchChess();
    for (const auto& tile : level.board().getElemOfCross(cell))
      level.board().crashElem(tile.get(), DURATION_CRASH, CrashKind::effect, "");
    unlockAfter(level, "useTool_zadan", DURATION_CRASH);
    audio_use_tool(Item::crossBomb);
  };
  // A plain pointer is enough, since this runs as an action of the bomb itself.
  const auto ignite = [&level, bomb = bomb.get(), detonate] {
    bomb->play(0, "zadan", false);
    bomb->queue(0, "zhadan", false);
    bomb->setEndListener([bomb](int track) {
      // The listener also hears the end of the first animation, and only the second may remove the
      // bomb. The short wait moves the removal out of the listener's own call.
      if (bomb->currentAnimation(track) == "zhadan") bomb->run(sequence({wait(0.01f), removeSelf()}));
    });
    level.run(sequence({wait(0.25f), call(detonate)}));  // however short the bomb's animations are
  };
  bomb->run(sequence({flightOf(*bomb, target.point), call(ignite)}));
}

// It reaches out from the wand, and is drawn into the fruit.
void addBeam(BaseGameLayer& level, Vec2 from, Vec2 to) {
  Sprite* beam = addPicture(level, "spine/daoju_export/xian.png", from, LevelZ::flights);
  beam->setAnchor({0, 0.5f});
  // Starts with no width at the wand's end, so that growing makes it reach outwards.
  beam->setScale(0, 1);
  // The angle is negated for the node's direction of turning: a fruit straight above gives 90
  // degrees and a rotation of -90.
  beam->setRotation(-std::atan2(to.y - from.y, to.x - from.x) * 180 / std::numbers::pi_v<float>);
  const auto holdByFarEnd = [beam, to] {
    // At full length the far end lies on the fruit, so changing anchor and position together does
    // not move the beam. It then shrinks towards the fruit instead of back to the wand.
    beam->setAnchor({1, 0.5f});
    beam->setPosition(to);
  };
  // The scale is the distance in picture widths: 300 with a picture 60 wide gives 5. The lower
  // limit of 1 avoids a division by zero.
  beam->run(sequence({scaleTo(0.23f, from.distanceTo(to) / std::max(beam->size().width, 1.f), 1),
                      call(holdByFarEnd), scaleTo(0.2f, 0, 1), removeSelf()}));
}

// The sparkle does not remove itself; whoever adds it must see to that.
Skeleton* addSparkle(BaseGameLayer& level, const char* files, const char* animation, Vec2 point) {
  Skeleton* sparkle = createSkeleton(files, point);
  sparkle->play(0, animation, false);
  level.addChild(sparkle, LevelZ::flights);
  return sparkle;
}

void enchantColour(BaseGameLayer& level, const Target& target, Node& halo) {
  constexpr float kSparkleSeconds = 0.65f;
  halo.run(sequence({wait(kSparkleSeconds), removeSelf()}));
  // The fruits are looked up anew, 0.3 s after the beams were sent out.
  for (const Held<GameObject>& fruit : level.board().getCrashObjectsOfType(target.tile->getTileType())) {
    // The target already has the halo, so it gets no second sparkle, but it is crushed with the
    // others.
    if (fruit.get() != target.tile.get())
      addSparkle(level, kBoosterSkeleton, kWandSparkle, level.convertTileToLayerPos(fruit->getPos()))
          ->run(sequence({wait(kSparkleSeconds), removeSelf()}));
    // Run by the level and with a copy of the fruit's handle, as the loop is long over when the
    // crush comes.
    level.run(sequence({wait(kSparkleSeconds), call([&level, fruit] {
                          level.board().crashFromTop(fruit.get(), DURATION_CRASH, CrashKind::effect, "", "");
                        })}));
  }
  // Comes 0.2 s before the fruits are crushed.
  level.scheduleOnce("useToolTouchChess", 0.45f, [&level] { level.board().touchChess(); });
  unlockAfter(level, "useTool", DURATION_CRASH + 0.55f);
}

void showMagicWand(BaseGameLayer& level, const Target& target) {
  Skeleton* wand = addAtButton(level, Item::magicWand, kBoosterSkeleton, "mofabang_start", false);
  swingAt(wand, target.point, "mofabang3", [&level, target] {
    audio_use_tool(Item::magicWand);
    const Held<Node> halo = addSparkle(level, "spine/jiaohuan_Export/jiaohuan", "jiaohuan", target.point);
    for (const auto& fruit : level.board().getCrashObjectsOfType(target.tile->getTileType()))
      if (fruit->getPos() != target.cell)
        addBeam(level, target.point, level.convertTileToLayerPos(fruit->getPos()));
    // The beams arrive after 0.23 s, so the sparkles start just after that, and the crush follows
    // 0.95 s after the strike.
    level.scheduleOnce("mofabang", 0.3f, [&level, target, halo] { enchantColour(level, target, *halo); });
  });
}

}  // namespace

void showBooster(BaseGameLayer& level, int tool, GameTile* tile) {
  // The tile must not be null. For a tool with no show below nothing happens, and the board is not
  // unlocked either.
  const Target target{tile, tile->getPos(), level.convertTileToLayerPos(tile->getPos())};
  if (tool == Item::hammer) showHammer(level, target);
  if (tool == Item::crossBomb) showCrossBomb(level, target);
  if (tool == Item::magicWand) showMagicWand(level, target);
}

void showThreeMoves(BaseGameLayer& level) {
  Skeleton* token = createSkeleton(kBoosterSkeleton, boosterPlace(Item::threeMoves));
  // The moves are added and the board unlocked in the callback, not at the call. No tile is
  // needed, as the token plays at its own button.
  playOnce(token, "shouzhi", [&level] {
    level.addSteps(3);
    level.updateStep();
    level.board().unlock();
  });
  level.addChild(token, LevelZ::topPanel + 1);
}
