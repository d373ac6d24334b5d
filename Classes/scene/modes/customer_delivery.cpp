// A piece's way from the board to a customer.

#include <algorithm>

#include "Classes/audio/audio.h"
#include "Classes/config/element_catalogue.h"
#include "Classes/game/game_manage.h"
#include "Classes/scene/modes/customer.h"
#include "Classes/scene/modes/flying_pieces.h"
#include "Classes/scene/modes/order_bubble.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/piece_flight.h"
#include "engine/files/file_source.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr int kPenguinVoice = 6;
constexpr int kSquirrelVoice = 8;

bool mentions(const std::string& name, const char* part) { return name.find(part) != std::string::npos; }

// Null for a file that does not exist; the callers treat that as a piece without a picture.
Sprite* spriteOfFile(const std::string& file) {
  return files().exists(file) ? Sprite::create(file) : nullptr;
}

// A piece as it leaves the board. Some wait for what the board shows of their crush.
struct Departure {
  Node* piece = nullptr;  // null without a picture
  float wait = 0.15f;
};

// The frosted picture of a candy melts away, and the clear one comes out of it.
Departure thawCandy(std::string file, Node& stage, Vec2 from, float rotation) {
  if (Sprite* frosted = spriteOfFile(file)) {
    frosted->setPosition(from);
    frosted->setRotation(rotation);
    frosted->run(sequence({together({scaleTo(0.15f, 1.2f), fadeOut(0.15f)}), removeSelf()}));
    stage.addChild(frosted, LevelZ::flights + 1);
  }
  // Drops the first underscore of the whole path to get the name of the clear picture:
  // "ice_hide.png" becomes "icehide.png".
  if (mentions(file, "_hide")) file.erase(file.find('_'), 1);
  Sprite* candy = spriteOfFile(file);
  if (!candy) return {};
  candy->setRotation(rotation);
  candy->setOpacity(30);
  candy->run(together({fadeIn(0.6f), scaleTo(0.45f, 1.2f)}));
  // The wait equals the fade, so the candy is fully visible when it leaves.
  return {candy, 0.6f};
}

Departure fadingIn(Node* piece, float delay) {
  if (!piece) return {};
  piece->setOpacity(0);
  // The fade starts 0.1 seconds before the piece leaves and ends 0.05 after, so the delay must not
  // be below 0.1.
  piece->run(sequence({wait(delay - 0.1f), fadeIn(0.15f)}));
  return {piece, delay};
}

Departure departureOf(const std::string& name, const GameManage& board) {
  if (name == "obstacle_04_01") return fadingIn(spriteOfFile(kEggPicture), 0.35f);
  if (name == "obstacle_16_00") return {spriteOfFile(special_pineApple_name)};
  if (mentions(name, "surfacecollect")) return {createWaterBalloon(), 0.45f};
  // The name may be a type or a picture file, and the type is tried first.
  Sprite* piece = board.createSpriteByType(name);
  if (!piece) piece = spriteOfFile(name);
  return mentions(name, "surface_02") ? fadingIn(piece, 0.42f) : Departure{piece};
}

}  // namespace

bool Customer::removeOneEle(Vec2 from, const std::string& type) {
  Logic& logic = *Logic::getInstance();
  if (mode == LevelModeType::iceCandy) logic.dailyTaskCout(1, 1, "popsicles");
  // Falls when the piece is sent, while shownCount waits for the arrival. The result therefore
  // tells that enough pieces are on their way, not that they are there.
  count = std::max(count - 1, 0);
  if (count == 0) reportOrderFilled();

  // The order is not open yet, or is already closed: there is nothing to fly to, so the piece
  // arrives at once.
  if (!feet) {
    shownCount = count;
    removeOneCall();
  } else if (bubble->parent()) {
    const std::string& wanted = targetType.name();
    const bool isGroup = wanted == special_postions_typ || wanted == special_ele_typ;
    // For a group the piece that was really collected flies; otherwise it is the one shown in the
    // bubble.
    removeOneIce(isGroup ? type : wanted, position() + bubblePlace - Vec2{0, logic.getBangHeight2()}, from,
                 0);
  }
  notePieceSent();
  return count == 0;
}

void Customer::removeOneIce(std::string name, Vec2 target, Vec2 from, float rotation) {
  const bool isPenguin = mode == LevelModeType::iceCandy;
  // Holds the customer, so that it still exists when the piece lands. A penguin does nothing here,
  // as takeCandy() runs on its own clock.
  const auto arrival = [self = Held(this), isPenguin] {
    if (isPenguin) return;
    // setCounts() may have lowered the shown count already, and then this piece must not be taken
    // off again.
    if (self->shownCount > self->count) --self->shownCount;
    self->removeOneCall();
  };
  const auto [piece, delay] = mentions(name, "hide") ? thawCandy(std::move(name), *parent(), from, rotation)
                                                     : departureOf(name, layer->board());
  // Without a picture the piece still has to count, or the order would never be filled.
  if (!piece) return isPenguin ? takeCandy(0) : arrival();

  // Into a bubble it flies at nearly its size; into a penguin's flippers it shrinks, and rests a moment.
  const float least = mode == LevelModeType::order || mode == LevelModeType::chestnut ? 0.2f : 0;
  const float distance = from.distanceTo(feet.value_or(position() + Vec2{0, 150}));
  // At least as long as least, so that scaleSeconds below can't be negative: a flight of 0.2
  // seconds into a bubble leaves 0 for the scaling.
  const float seconds = std::max(flightSeconds(distance, feet ? 700 : 750), least);
  const Size size = piece->size();
  // Without feet the piece shrinks to fit 40 by 60: one of 80 by 80 gets the smaller of 0.5 and
  // 0.75.
  const PieceFlight flight{.wait = delay,
                           .scale = kBoardScale,
                           .path = bezierTo(seconds, swingingCurve(from, target)),
                           .endScale = feet ? 0.75f : std::min(40 / size.width, 60 / size.height),
                           .scaleSeconds = seconds - least,
                           .turnSeconds = seconds};
  addTrail(*piece);
  piece->setName("flyingPiece");
  piece->setPosition(from);
  piece->setScale(kBoardScale);
  piece->run(sequence({hopAndFly(flight), wait(feet ? 0 : 0.2f), call(arrival), removeSelf()}));
  parent()->addChild(piece, LevelZ::flights);
  // A flight of 1 second after a wait of 0.6 gives 0.35 + 0.6 + 0.3, so the penguin reaches out
  // after 1.25 seconds.
  if (isPenguin) takeCandy(std::max(seconds - 0.65f, 0.0f) + delay + 0.3f);
}

// The penguin reaches for its candy before that is there.
void Customer::takeCandy(float delay) {
  // Cleared at once and not on arrival, so that updateStep() leaves this penguin alone from now
  // on.
  shownCount = count = 0;
  run(sequence({wait(delay), call([this] {
                  if (animState <= walkOff)
                    scheduleOnce("delaypenguin", 0.6f, [] { voice_customer(kPenguinVoice); });
                  thank();
                })}));
}

// One that was woken from its impatience comes to first.
void Customer::thank() {
  // The flag is cleared in either case. Tracks above walkOff belong to acts in parts; for those
  // the end of the impatience plays first, and onAnimationEnd() follows it with the thanks.
  const bool isWoken = std::exchange(hitFlag, false) && animState > walkOff;
  isWoken ? addAnimation(impatient, end, false) : addAnimation(receive, whole, false);
}

void Customer::removeOneCall() {
  if (mode == LevelModeType::chestnut)
    scheduleOnce("delaychestnut", 0.2f, [] { voice_customer(kSquirrelVoice); });
  // Relies on the caller having lowered shownCount already.
  const bool isServed = shownCount < 1;
  if (bubble) isServed ? bubble->tickOff() : bubble->takePiece();
  showCount();
  if (isServed) {
    if (downFunCall) downFunCall();
    // A guest that has not come in yet stays; enterStage() finds the count at 0 and sends it off.
    if (stage == Stage::arrived) exitStage();
  } else if (feet) {
    // Thanks start only from a resting mood, so pieces that land in quick succession don't restart
    // them.
    if (mode != LevelModeType::iceCandy && (plays(idle) || plays(impatient) || plays(worried))) thank();
    audio_guest_state(1);
  }
}
