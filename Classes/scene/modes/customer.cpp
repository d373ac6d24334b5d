// The customer's animal: which one it is, its moods, its coming and going.

#include "Classes/scene/modes/customer.h"

#include <algorithm>

#include "Classes/audio/audio.h"
#include "Classes/config/element_catalogue.h"
#include "Classes/config/level_info.h"
#include "Classes/game/type_names.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/modes/order_bubble.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/base/text_format.h"
#include "engine/stage/actions.h"
#include "framework/names/tutorial_steps.h"
#include "logic/logic.h"

using namespace engine;

namespace {

// By kind, which is also the number of its voice.
constexpr const char* kAnimals[] = {"bear_ani", "rabbit_ani", "leopard_ani", "monkey_ani", "dog_ani"};
// An index into kAnimals, so it must follow any change to the order of that array.
constexpr int kRabbit = 1;
constexpr int kHippoVoice = 7;
constexpr int kFewMoves = 4;

// The modes that have an animal of their own.
struct Regular {
  // A null animal leaves the skeleton to initAnimation(), and a null wants leaves the target to
  // the name given to init().
  LevelModeType mode;
  const char* key;
  const char* animal;
  const char* wants;
  const char* bubble;
  Vec2 bubblePlace;
};
constexpr char kBubble[] = "ui/gq/zxm_ts_jsxq00.png";
constexpr char kThoughtBubble[] = "ui/gq/zxm_ts_jsxq03.png";
constexpr Regular kAtCounter{LevelModeType::order, "1", nullptr, nullptr, kBubble, {70, 140}};
constexpr Regular kRegulars[] = {
    {LevelModeType::mud, "2", "Hippo_ani", "surface_02_01", kThoughtBubble, {140, 150}},
    {LevelModeType::iceCandy, "3", "penguin1_ani", "images/hide_1x1.png", kThoughtBubble, {70, 140}},
    {LevelModeType::chestnut, "4", "squirrel_ani", kChestnut, kBubble, {120, 160}},
};

// Any mode without an entry gets kAtCounter, not just the order mode. The reference is to static
// data and stays valid.
const Regular& regularOf(LevelModeType mode) {
  const auto* found = std::ranges::find(kRegulars, mode, &Regular::mode);
  return found != std::end(kRegulars) ? *found : kAtCounter;
}

// With kinds 0 and 2 excluded the list is 1, 3, 4, and a share of 0.5 gives index 1, which is kind
// 3. If all are excluded the answer is kind 0, so an exclusion is not a guarantee.
int drawKind(const std::vector<int>& excluded) {
  std::vector<int> kinds;
  for (int kind = 0; kind < std::ssize(kAnimals); ++kind)
    if (std::ranges::count(excluded, kind) == 0) kinds.push_back(kind);
  return kinds.empty() ? 0 : kinds[static_cast<size_t>(randShare() * static_cast<double>(kinds.size()))];
}

float iconScale(LevelModeType mode, const std::string& type) {
  if (mode == LevelModeType::mud || mode == LevelModeType::iceCandy) return 0.6f;
  return kBoardScale * (type == "top_02_01" ? 0.9f : type == kWaterMark ? 0.8f : 1);
}

void playHippoSound(Customer::Act act) {
  if (act == Customer::impatient) audio_hippo(1);
  if (act == Customer::receive) audio_hippo(2);
  if (act == Customer::cheer) audio_hippo(3);
}

}  // namespace

Customer::Customer() = default;
Customer::~Customer() = default;

Customer* Customer::create(const BaseLevelInfo* level, const std::string& name, BaseGameLayer* layer) {
  return createWith<Customer>(level, name, layer);
}

bool Customer::init(const BaseLevelInfo* level, const std::string& name, BaseGameLayer* playLayer) {
  layer = playLayer;
  mode = level->getLevelModeType();
  const Regular& regular = regularOf(mode);
  initGuest(*level, regular.key);
  setName("customer");
  targetType = TileType(regular.wants ? regular.wants : getFruitTypeByName(name));
  // A patient penguin gets the other skeleton and no bubble, and updateStep() never lets it grow
  // impatient.
  isPatient = mode == LevelModeType::iceCandy && name.empty();
  if (regular.animal) {
    addSkeleton(std::string("spine/animal/") + (isPatient ? "penguin2_ani" : regular.animal), 0);
    setAnimation(idle, whole, true);
  }
  if (!isPatient && !targetType.name().empty()) addBubble();
  return true;
}

// Needs mode and targetType, so init() calls it last. The place is kept because removeOneEle()
// later aims its pieces at it.
void Customer::addBubble() {
  Sprite* icon = layer->getSpriteByType(targetType.name());
  if (icon) icon->setScale(iconScale(mode, targetType.name()));
  bubblePlace = regularOf(mode).bubblePlace;
  if (mode == LevelModeType::order || mode == LevelModeType::iceCandy)
    bubblePlace.y -= Logic::getInstance()->getBangHeight2();
  bubble = OrderBubble::create(regularOf(mode).bubble, icon);
  bubble->setPosition(bubblePlace);
  addChild(bubble.get(), 1);
}

void Customer::initAnimation(const std::vector<int>& excludedKinds, int kind) {
  // An animal that already has its skeleton, from init() or an earlier call, keeps it. A kind
  // outside the array is replaced by a draw, and only that draw heeds the exclusions.
  if (skeleton) return;
  skeletonType = kind >= 0 && kind < std::ssize(kAnimals) ? kind : drawKind(excludedKinds);
  // Its ears would cover the bubble of its neighbour.
  if (skeletonType == kRabbit) run(sequence({wait(0.15f), call([this] { setZ(-35); })}));
  addSkeleton(std::string("spine/animal/") + kAnimals[skeletonType], 0);
  setAnimation(idle, whole, true);
}

// --- Animations

// A part that the skeleton lacks is played as the whole, and a whole that it lacks from its start.
Customer::Clip Customer::clipOf(Act act, Part part) const {
  // The track number carries both act and part: impatient as a whole is track 3, and its start,
  // loop and end are 30, 31 and 32. plays() and onAnimationEnd() take the number apart again, so
  // the two forms must stay in step.
  constexpr const char* kParts[] = {"start", "loop", "end"};
  const Clip all{fillText("action_%d", {act}), act};
  const Part some = std::max(part, start);
  const Clip split{all.name + "_" + kParts[some], act * 10 + some};
  if (part != whole && skeleton->hasAnimation(split.name)) return split;
  return skeleton->hasAnimation(all.name) || !skeleton->hasAnimation(split.name) ? all : split;
}

// animName and animState must always describe what is on the skeleton: the moods are chosen by
// them, and addAnimation() sets its blend from animName.
void Customer::play(const Clip& clip, bool loops) {
  animName = clip.name;
  animState = clip.track;
  skeleton->clearTracks();
  skeleton->play(clip.track, clip.name, loops);
}

void Customer::setAnimation(Act act, Part part, bool loops) {
  if (!skeleton) return;
  if (mode == LevelModeType::mud) playHippoSound(act);
  play(clipOf(act, part), loops);
}

void Customer::addAnimation(Act act, Part part, bool loops) {
  if (!skeleton) return;
  // A clip in parts passes through here for its loop as well, and the sound should not come again
  // with that.
  if (mode == LevelModeType::mud && (act == receive || part == start)) playHippoSound(act);
  const Clip clip = clipOf(act, part);
  skeleton->setMix(animName, clip.name, 0.1f);
  play(clip, loops);
}

// A step count of -1 stands for none known yet and does not worry the animal.
void Customer::rest() { addAnimation(steps == -1 || steps > kFewMoves ? idle : worried, whole, true); }

// Drives the chain of animations: the track that has ended decides what follows. Once the level is
// won, the end of anything but the whole cheer leads to cheering.
void Customer::onAnimationEnd(int track, int) {
  if (track != cheer && winFlag) return playWin(false);
  const bool isPenguin = mode == LevelModeType::iceCandy;
  switch (track) {
    case arrive:
      rest();
      // The order opens only now, so pieces sent during the arrival are counted without a flight.
      return openOrder();
    case worried:
      if (steps > kFewMoves) rest();
      return;
    case receive:
      if (!isPenguin) return rest();
      return vanish([this] {
        removeFromParent();
        if (stage != Stage::waiting && removeAllFunc) removeAllFunc(homePos);
      });
    case leave:
      // For a penguin this clip is its brief gladness from playWin(true), so it settles down
      // again. Any other guest walks off if exitFlag is set, and cheers on if not.
      if (isPenguin) return rest();
      if (!exitFlag) return playWin(false);
      addAnimation(walkOff, whole, false);
      return setZ(-50);
    case cheer:
      if (isPenguin && count >= 1) rest();
      return;
    case walkOff:
      return vanish([this] { callRemove(); });
    case impatient * 10 + end:
      return addAnimation(receive, whole, false);
    default:
      // Goes from the start of an act to its loop: track 30 has the remainder 0, so act 3
      // continues on track 31.
      if (track > 10 && track % 10 == start) addAnimation(static_cast<Act>(track / 10), loop, true);
  }
}

void Customer::updateStep(int stepsLeft) {
  if (count < 1 || !skeleton || hitFlag) return;
  steps = stepsLeft;
  // Moves that were gained start the patience anew. For a patient penguin lastSteps follows steps,
  // so the difference below stays 0.
  if (steps > lastSteps || isPatient) lastSteps = steps;
  if (!bubbleShown) return;

  // In an order level with lastSteps at 20, the guest is still calm at 15 moves left and turns
  // impatient at 14.
  const int patience = mode == LevelModeType::order ? 5 : 3;  // in moves without a piece
  if (steps < 1) {
    setAnimation(outOfMoves, start, true);
  } else if (steps <= kFewMoves) {
    // An arrival must run to its end, because that end opens the order; thanks are not cut short
    // either.
    if (!plays(arrive) && !plays(worried) && !plays(receive)) setAnimation(worried, start, true);
  } else if (lastSteps - steps <= patience) {
    // Only a bad mood is replaced, so that a call on each move does not break off other clips.
    if (plays(impatient) || plays(worried) || plays(outOfMoves)) setAnimation(idle, whole, true);
  } else if (!plays(impatient) && !plays(receive)) {
    setAnimation(impatient, start, true);
  }
}

void Customer::playWin(bool briefly) {
  setVisible(true);
  if (mode != LevelModeType::iceCandy || !briefly) return setAnimation(cheer, whole, true);
  // An arrival is left alone here too, since the order opens at its end.
  if (!plays(arrive)) setAnimation(leave);
}

// --- The order

void Customer::setCounts(int n) {
  // A total of 0 means that no order stands, so the next number is a new order and not a fall.
  // After setCounts(5), setCounts(3) is a fall: it plays the thanks and shows 3 of an order of 5.
  const bool hasFallen = totalCount != 0 && n < totalCount;
  if (hasFallen) lastSteps = steps;
  if (hasFallen && n == 0) {
    if (bubble) bubble->tickOff();
    exitStage();
  } else if (hasFallen && mode != LevelModeType::iceCandy) {
    setAnimation(receive);
  }
  // Sets the shown count as well, ahead of pieces still in flight; their arrival then finds
  // shownCount equal to count and takes nothing off.
  totalCount = shownCount = count = n;
  orderedCount = std::max(orderedCount, n);
  showCount();
}

void Customer::showCount() {
  if (bubble) bubble->showCount(countText(shownCount, orderedCount));
}

void Customer::openOrder() {
  // Set before the checks, because updateStep() waits for it even where there is no bubble to
  // open.
  bubbleShown = true;
  if (feet || !bubble || stage == Stage::served || shownCount < 1) return;
  // From here on pieces fly. As feet is then set, a second call returns early and the bubble pops
  // in once.
  feet = position() - Vec2{0, 75};
  bubble->popIn();
}

// --- Coming and going

void Customer::startMove(Vec2 place, float delay, std::function<void()> beforeArrival) {
  // The entrance runs on every path, at its end or alongside the walk. The hippo walks only
  // without beforeArrival, and then the delay is not used; on a window 640 wide it goes 420 to the
  // left in 2.2 seconds.
  Action* entrance = call([this] { enterStage(); });
  if (mode != LevelModeType::mud) {
    homePos = place;
    setX(place.x);
  }
  if (beforeArrival)
    run(sequence({wait(delay), call(std::move(beforeArrival)), entrance}));
  else if (mode == LevelModeType::mud)
    run(together({moveBy(2.2f, {-windowSize().width / 2 - 100, 0}), entrance}));
  else
    run(sequence({wait(delay), entrance}));
}

void Customer::enterStage() {
  stage = Stage::arrived;
  setVisible(true);
  setAnimation(arrive);
  if (mode == LevelModeType::order) audio_guest_state(0);
  // The order may have been filled while the guest was still waiting; removeOneCall() leaves the
  // exit to this line then.
  if (count == 0) run(sequence({wait(0.3f), call([this] { exitStage(); })}));
}

void Customer::exitStage() {
  stage = Stage::served;
  // Without feet, later pieces are counted at once and do not fly to a closed bubble; the served
  // stage keeps openOrder() from setting it again.
  feet.reset();
  if (bubble) bubble->close();
  if (mode == LevelModeType::order) {
    setAnimation(leave);
    voice_customer(skeletonType);
    FTUEManager& tutorial = *FTUEManager::getInstance();
    if (layer->isCanFTUE(1, false, LevelClassify::mainLine) && !tutorial.isDoingFTUE())
      tutorial.showFTUE(TutorialStep::firstCustomerLeft);
  } else if (mode == LevelModeType::mud) {
    // Only the start is asked for; onAnimationEnd() carries a cheer that has parts on into its
    // loop.
    setAnimation(cheer, start);
    voice_customer(kHippoVoice);
  } else {
    setAnimation(cheer, whole, true);
  }
  audio_guest_state(2);
}
