/*
 * Sends drops of juice from the board to the cups and animates the hedgehog that drinks them.
 * launch() builds a drop with its splash; when the splash ends, the drop leaps to its cup, and
 * only on landing does it reach countArrival(). One number, the kind of the fruit, picks the
 * drop's skin, the colour of its spray and the clip for drinking, so these three must keep the
 * same order.
 */
#include "Classes/scene/modes/customer_fruit_juice.h"

#include <algorithm>
#include <cmath>

#include "Classes/audio/audio.h"
#include "Classes/config/element_catalogue.h"
#include "Classes/game/skeletons.h"
#include "Classes/scene/play/level_layout.h"
#include "engine/draw/particles.h"
#include "framework/particle_factory.h"
#include "framework/views/actions.h"

using namespace engine;

namespace {

constexpr int kDrink = 100;  // and the kind of the fruit
// The index is the kind less 1, so kind 3 gives "bule". The words are parts of particle file names
// and must be spelt as the files are.
constexpr const char* kColours[] = {"red", "green", "bule", "yellow", "purple", "orange"};

Action* leap(Vec2 from, Vec2 cup, float scale, std::function<void()> landed) {
  constexpr float kGravity = 4000;
  const float top = std::max(cup.y + 130, from.y);
  GhostMoveAction* arc = GhostMoveAction::createWithTop(kGravity, top, from, cup);
  // The shrinking needs a duration of its own: the time to rise to the top plus the time to fall
  // to the cup, each from h = g * t * t / 2. From y 300 to a cup at 500 the top is 630, which
  // gives 0.41 s + 0.25 s = 0.66 s. A start more than 130 above the cup is itself the top, and the
  // rise takes no time.
  const float seconds = std::sqrt(2 * (top - from.y) / kGravity) + std::sqrt(2 * (top - cup.y) / kGravity);
  return sequence({wait(0.15f),
                   together({sequence({arc, call(std::move(landed))}), scaleTo(seconds, scale * 0.475f)}),
                   removeSelf()});
}

}  // namespace

CustomerFruitJuice* CustomerFruitJuice::create(const BaseLevelInfo* level,
                                               const std::vector<std::string>& elements) {
  return createWith<CustomerFruitJuice>(level, elements);
}

bool CustomerFruitJuice::init(const BaseLevelInfo* level, const std::vector<std::string>& elements) {
  static constexpr Clip kClips[] = {
      {received, "collect_1", 30},
      {received, "collect_2", 30},
      {received, "collect_3", 40},
      {arrive, "standby_1"},
      {idle, "standby_1"},
      {fidget, "standby_2"},
      {win, "win_start", 40, 205, "win_loop"},
      {win, "win_start2", 60, 206, "win_loop2"},
      {lose, "lose"},
      {kDrink + 1, "finish_red"},
      {kDrink + 2, "finish_green"},
      {kDrink + 3, "finish_bule"},
      {kDrink + 4, "finish_yellow"},
      {kDrink + 5, "finish_purple"},
      {kDrink + 6, "finish_orange"},
  };
  initKind(*level, {"6", "spine/animal/hedgehog", kClips});
  for (const std::string& element : elements) targets.push_back({TileType(getFruitTypeByName(element))});
  return true;
}

void CustomerFruitJuice::drunkJuice(const std::string& type) {
  setAnimation(kDrink + TileType(type).kindNumber(), true);
}

bool CustomerFruitJuice::launch(const std::string& type, Vec2 from, Vec2 target, int extra) {
  const int kind = TileType(type).kindNumber();
  const char* skin = skinOfFruit(kind);
  // This must come before kColours is read: a kind without a skin, such as 0, would index outside
  // the array.
  if (!skin) return false;

  constexpr int kSplash = 101, kFlight = 201;
  Skeleton* drop = createSkeleton("spine/tsys/gzgk", from);
  drop->setSkin(skin);
  drop->setScale(kBoardScale);
  drop->play(kSplash, extra != 0 ? "start1" : "start2", false);
  Particles* spray =
      CParticleFactory::create(std::string("particle/fruitJuice/") + kColours[kind - 1] + ".plist")
          ->createParticle();
  spray->setPosition(drop->size().width / 2, 5);
  spray->setVisible(false);
  drop->addChild(spray, 0, "lizi");  // particles
  // The hold keeps the hedgehog alive until the drop has landed, since the callbacks run on the
  // drop. leap() begins with a wait of 0.15 s, so the spray, shown after 0.2 s, appears just after
  // the drop has left.
  drop->setEndListener([self = Held(this), drop, spray, type, from, target](int) {
    drop->play(kFlight, "zidan", true);  // bullet
    spray->run(sequence({wait(0.2f), show()}));
    drop->run(leap(from, target, drop->scale(), [self, type] { self->countArrival(type); }));
  });
  audio_fruit_to_juice();
  addFlyer(drop, from);
  return true;
}
