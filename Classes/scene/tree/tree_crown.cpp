/*
 * Hangs animated fruit on the tree's skeleton and makes it swing, fall and vanish as the harvest
 * goes on. Nodes named after the branch bones carry the fruit and are turned with those bones in
 * each update(). setFruit() deals the units to the slots, and from these come the size of each
 * fruit and what is left to fall. A tap on ripe fruit sends the request and waits in
 * awaitServer(); after a yes the base class calls subFruit() until the slots are empty.
 */
#include "Classes/scene/tree/tree_crown.h"

#include <cstdlib>

#include "Classes/audio/audio.h"
#include "Classes/game/skeletons.h"
#include "Classes/scene/common/ui.h"
#include "Classes/scene/skins/skins.h"
#include "engine/widgets/ui_file.h"
#include "framework/action_tween_ext.h"
#include "logic/logic.h"

namespace {

constexpr int kBranches = 23;
constexpr int kWiggle = 9908;

}  // namespace

bool TreeCrown::init() {
  if (!Crown::init()) return false;
  for (int i = 1; i <= kBranches; ++i) {
    const std::string name = "shu" + std::to_string(i);
    const engine::BonePose* bone = tree_->bone(name);
    // Not every skeleton needs all the branches; hangFruit() then skips the fruit of a missing
    // one.
    if (!bone) continue;
    Node* branch = branches_[name] = Node::create();
    branch->setPosition(bone->position);
    tree_->addChild(branch, 2, name);
  }
  hangFruit();
  return true;
}

void TreeCrown::update(float seconds) {
  Crown::update(seconds);
  // The sign changes because bone and node count their angles in opposite directions.
  for (const auto& [name, branch] : branches_) branch->setRotation(-tree_->bone(name)->rotation);
}

// Sparkling fruit takes the place of the skeleton's own.
void TreeCrown::hangFruit() {
  for (int slot = 0; slot < CrownSlots::kCount; ++slot) {
    engine::BonePose* bone = tree_->bone(fruitBone(slot));
    const auto branch = branches_.find(tree_->boneParent(fruitBone(slot)));
    if (!bone || branch == branches_.end()) continue;
    // Hides the skeleton's own fruit, which would show behind the new one.
    bone->scale = {0, 0};

    Hanging& hanging = hanging_[static_cast<size_t>(slot)];
    // setSkin() comes here again, and the fruit of the former skin would stay beneath the new.
    if (hanging.fruit) hanging.fruit->removeFromParent();
    engine::Skeleton* fruit = createSkeleton(Skins::getInstance()->get_fruit_lizi(), {});
    fruit->play(0, "loop", true);
    fruit->setSpeed(0.8f + 0.07f * static_cast<float>(slot % 7));  // not all in step
    // A bone at 90 degrees gives a fruit that rests at 0; the swing is added to this angle.
    hanging = {fruit, 90 - bone->rotation};
    fruit->setPosition(bone->position);
    fruit->setRotation(hanging.rotation);
    branch->second->addChild(fruit, 2, "guozi_lizi_" + std::to_string(slot + 1));
    showSlot(slot);
  }
}

void TreeCrown::showSlot(int slot) {
  Node* fruit = hanging_[static_cast<size_t>(slot)].fruit;
  if (fruit) fruit->setScale(slots_.scale(slot));
}

void TreeCrown::setSkin() {
  tree_->setSkin(Skins::getInstance()->get_treeskin());
  hangFruit();
}

void TreeCrown::setFruit(int units) {
  const Logic& logic = *Logic::getInstance();
  slots_.deal(units, logic.player.getTreeFruitMax());
  for (int slot = 0; slot < CrownSlots::kCount; ++slot) showSlot(slot);
  // The tag keeps a later call from starting a second swing beside the first.
  if (logic.fruitInfo.isGrab() && !actionByTag(kWiggle)) startFullAnima();
}

// One fruit after the other swings, from the time that the crown is first ripe.
void TreeCrown::startFullAnima() {
  const auto swing = [this](float from, float to) {
    return ActionTweenExt::create(0.1f, "swing", from, to, [this](float angle, const std::string&) {
      // Looked up at each step, since hangFruit() may have replaced the fruit during the swing. A
      // slot without fruit just lets its turn pass.
      const Hanging& hanging = hanging_[wiggling_];
      if (hanging.fruit) hanging.fruit->setRotation(hanging.rotation + angle);
    });
  };
  // Chosen once per round, before the four swings, so that the same fruit returns to rest after
  // 0.4 seconds.
  const auto choose =
      engine::call([this] { wiggling_ = static_cast<size_t>(std::rand()) % hanging_.size(); });
  run(engine::repeatForEver(
          engine::sequence({choose, swing(0, 20), swing(20, 0), swing(0, -20), swing(-20, 0)})),
      kWiggle);
}

void TreeCrown::onTap() {
  if (isShaking()) return;
  if (preview_) return startRotate();
  Logic& logic = *Logic::getInstance();
  logic.nt_fruitinfo_if();
  if (logic.fruitInfo.isGrab()) {
    logic.nt_fruitshou();
    return awaitServer(10);
  }
  startRotate();
  if (logic.fruitInfo.cangrab == 0) tellTimeLeft(logic.fruitInfo.time);
}

void TreeCrown::startRotate() {
  // The base class would return without a word, and the event would go out again for a shake that
  // is already on.
  if (isShaking()) return;
  Crown::startRotate();
  Logic::getInstance()->dispatchEvent(Event::crownShaken, 0);
}

void TreeCrown::stopRotate() {
  // The sound stops at once, while the shaking still runs to its end.
  stopShakeSound();
  Crown::stopRotate();
}

void TreeCrown::subFruit() {
  // falling_ stays on until the shake ends, so calls still come after the last fruit. The
  // remainder below would then divide by zero.
  if (!holdsFruit()) return;
  // Picks a unit rather than a slot, so a slot with 3 units is three times as likely as one with
  // 1.
  const int slot = slots_.slotOfUnit(std::rand() % slots_.total());
  // Must come before empty(), as it reads the slot's count and scale.
  fall_down(slot);
  slots_.empty(slot);
  showSlot(slot);
  if (!holdsFruit()) scheduleOnce("silence", 1, [this] { stopGrabSound(); });
}

void TreeCrown::fall_down(int slot) {
  if (!hanging_[static_cast<size_t>(slot)].fruit || !parent()) return;
  Node* holder = Node::create();
  holder->setPosition(fruitPlaceIn(*parent(), slot) + kTakeOff);
  holder->setScale(slots_.scale(slot) * 1.2f);
  // Clears the holder away after the fall, also when no animation could be loaded into it.
  holder->run(engine::sequence({engine::wait(8.517f), engine::removeSelf()}));
  // A child of the crown's parent, so the falling fruit doesn't depend on the branch it hung from.
  parent()->addChild(holder, 10000);

  // The remainder plus 1 picks one of the numbers 1 to 3 for the file name.
  const std::string file = engine::fillText(Skins::getInstance()->get_fruit_anim(), {std::rand() % 3 + 1});
  if (const engine::UiScene fall = engine::loadUiScene(file); fall.root) {
    Ui(fall.root.get()).setText("font", slots_.count(slot));
    fall.root->setPosition(0, 0);
    holder->addChild(fall.root.get());
    fall.timeline->playSection("anim", false);
    fall.root->run(fall.timeline.get());
  }
  grabSound_ = audio_treegrab();
}

void TreeCrown::stopGrabSound() {
  if (const int sound = std::exchange(grabSound_, 0); sound > 0) audio_stop(sound);
}

void TreeCrown::stopVideo() {
  stopGrabSound();
  stopShakeSound();
}
