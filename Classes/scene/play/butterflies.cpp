/*
 * Lets butterflies off the board and later sends them out to strike. release() and releaseFrom()
 * create the skeletons and put them into mButterflyCrashes; doButterflyCrash() locks the board,
 * takes that whole list and gives each butterfly a target. mFlying counts those under way, and the
 * last to arrive frees the board.
 */
#include "Classes/scene/play/butterflies.h"

#include <numbers>

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/pieces/butterfly.h"
#include "Classes/game/pieces/flowers.h"
#include "Classes/game/random_index.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/effect_skeletons.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/splash/board_timings.h"
#include "engine/base/log.h"
#include "engine/draw/particles.h"
#include "engine/skeleton/skeleton.h"
#include "framework/particle_factory.h"
#include "framework/views/actions.h"

using namespace engine;

namespace {

constexpr char kSkeleton[] = "spine/hudie_export/hudie";  // hu die: butterfly
constexpr float kDegrees = 57.29578f;

// One stays in the middle, two go 10 to the left and right, and more stand on a circle of radius
// 10. Index 1 of 4 is a quarter turn from the start.
Vec2 placeInSwarm(int index, int count) {
  if (count == 1) return {};
  if (count == 2) return {index == 0 ? -10.f : 10.f, 0};
  const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(index) / static_cast<float>(count);
  log(fillText("---angle%f", {angle * kDegrees}));
  return Vec2{0, 10}.rotated({}, angle);
}

// Downwards in a loop over the top, upwards in a bow; near an edge of the window, on the other side.
BezierCurve flutter(Vec2 from, Vec2 to) {
  const float distance = from.distanceTo(to);
  const float radians = std::atan2(to.y - from.y, to.x - from.x);
  const float angle = radians * kDegrees;
  const bool atRightEdge = windowSize().width - to.x < 200;
  const auto loop = [&](float side) {
    // With side 1 the first control point lies 70 left of the start and 200 above it, the second
    // 320 right and 310 above (-70 + 390, 200 + 110). Side -1 mirrors both.
    const Vec2 first = from + Vec2{-70 * side, 200};
    return BezierCurve{to, first, first + Vec2{390 * side, 110}};
  };
  const auto bow = [&](float firstRise, float secondRise, bool flipped) {
    // The bow is laid out as if the flight ran to the right, then turned about the start. For a
    // distance of 400 and rises of 0.3 and 0.5, the points are (50, 120) and (100, 320) before the
    // turn.
    const float reach = flipped ? -distance : distance;
    const Vec2 first = from + Vec2{50, firstRise * reach};
    const Vec2 second = first + Vec2{50, secondRise * reach};
    return BezierCurve{to, first.rotated(from, radians), second.rotated(from, radians)};
  };
  if (angle >= -90 && angle < 0) return loop(angle == -90 && atRightEdge ? -1 : 1);
  if (angle > -180 && angle < -90) return loop(-1);
  if (angle >= 0 && angle <= 90) return bow(0.3f, 0.5f, to.x < 300 && angle > 85);
  return bow(-0.2f, -0.4f, angle < 120 && atRightEdge);
}

}  // namespace

void Butterflies::release(const GameTile& tile) {
  Skeleton* butterfly = createSkeleton(kSkeleton, mLevel.convertTileToLayerPos(tile.getPos()));
  butterfly->setScale(mLevel.board().scale());
  butterfly->play(0, "bian", false);  // it wakes
  butterfly->run(sequence(
      {wait(0.15f), call([butterfly] { butterfly->queue(2, "fly", true); }), moveBy(0.2f, {0, 10})}));
  mLevel.addChild(butterfly, LevelZ::effects);
  audio_eliminate_ele(tile.getNormalType());
  mButterflyCrashes.emplace_back(butterfly);
}

void Butterflies::releaseFrom(const Flowers& flower) {
  for (int i = 0; i < flower.getNum(); ++i) {
    Skeleton* butterfly = createSkeleton(kSkeleton, mLevel.convertTileToLayerPos(flower.getPos()));
    butterfly->play(0, "fly", true);
    butterfly->setScale(0.01f);
    butterfly->run(moveBy(0.2f, placeInSwarm(i, flower.getNum())));
    butterfly->run(scaleTo(0.2f, mLevel.board().scale()));
    mLevel.addChild(butterfly, LevelZ::effects);
    mButterflyCrashes.emplace_back(butterfly);
  }
}

void Butterflies::doButterflyCrash() {
  mLevel.board().lock();
  // The member is emptied first, so butterflies released during the flight wait for the next
  // swarm.
  std::vector<Held<Node>> swarm = std::exchange(mButterflyCrashes, {});
  const Tiles targets = Butterfly::getButterflyDests(&mLevel.board(), static_cast<int>(swarm.size()));
  // There may be fewer targets than butterflies; random ones are taken away until the rest can
  // have one each.
  while (swarm.size() > targets.size()) {
    const auto surplus = swarm.begin() + static_cast<std::ptrdiff_t>(randomIndexByRemainder(swarm.size()));
    (*surplus)->removeFromParent();
    swarm.erase(surplus);
  }
  for (size_t i = 0; i < swarm.size(); ++i) fly(*swarm[i], targets[i]);
  // With none under way, no arrival would free the board.
  if (mFlying == 0) freeBoard();
}

void Butterflies::fly(Node& butterfly, Held<GameTile> target) {
  ++mFlying;
  butterfly.addChild(CParticleFactory::create("spine/hudie_export/hdtw.plist")->createParticle(), 99);
  const Vec2 from = butterfly.position(), to = mLevel.convertTileToLayerPos(target->getPos());
  // A flight takes a second for each 400 of distance, but at least one: 600 takes 1.5 s, 200 takes
  // 1 s. The callback holds the target, which keeps the tile alive until then.
  butterfly.run(sequence({QMBezierTo::create(std::max(from.distanceTo(to) / 400, 1.f), flutter(from, to)),
                          call([this, target, to] { arrive(*target, to); }), removeSelf()}));
}

// The board itself passes over a target that another blast has taken meanwhile.
void Butterflies::arrive(GameTile& target, Vec2 position) {
  playEffect(mLevel.effectLayer(), 22, "spine/hudie_export/zhtx", "zhtx2", position);
  if (auto* piece = dynamic_cast<GameObject*>(&target))
    mLevel.board().crashFromTop(piece, DURATION_CRASH, CrashKind::effect, "", "");
  else
    mLevel.board().crashElem(&target, DURATION_CRASH, CrashKind::effect, "");
  // Counted down after the hit, so that the board is not freed before the last target is struck.
  if (--mFlying == 0) freeBoard();
}

void Butterflies::freeBoard() {
  mLevel.board().touchChess();
  mLevel.board().unlock();
}
