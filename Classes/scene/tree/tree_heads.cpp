/*
 * Keeps one head for each player id in heads_, with the owner's also in owner_, and sets them
 * beside the stage markers. Each head carries its stage and its index in the stack there. stack()
 * deals out the indexes and place() turns them into positions, so after a change of stages or
 * players stack() must come before place(). The action tags let a walk be noticed and a shift be
 * stopped without touching other actions.
 */
#include "Classes/scene/tree/tree_heads.h"

#include <algorithm>

#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/tree/head_btn.h"
#include "Classes/scene/tree/stage_markers.h"
#include "Classes/scene/tree/tree_screens.h"
#include "engine/stage/actions.h"
#include "net/replies/friends_list.h"

namespace {

constexpr engine::Vec2 kHeadOffset{-8, 75};  // from the stage's marker
constexpr float kOwnerScale = 1.4f;
constexpr float kFriendScale = 1.3f;
// Comes to 112, so when a stack spreads, the head with index 2 rises 224 above its usual place.
constexpr float kSpread = 80 * kOwnerScale;
constexpr int kBubbleTag = 100;
constexpr const char* kLabel = "you";

// Tags of actions
constexpr int kWalk = 1;
constexpr int kRest = 2;
constexpr int kShift = 3;

engine::Sprite* pictureOf(const std::string& id) {
  return EvtLayer::genHeadSprite(id, static_cast<unsigned>(genIdHash(id)), HeadBtn::kPictureSize);
}

// A walking head is left alone, as two moves would pull it different ways. An older shift is
// stopped first for the same reason, even when the head turns out to be in place already.
void shift(HeadBtn& head, engine::Vec2 to) {
  if (head.actionByTag(kWalk)) return;
  head.stopActionByTag(kShift);
  if (head.position() != to) head.run(engine::moveTo(0.2f, to), kShift);
}

void showLabel(HeadBtn& head, bool visible) {
  if (engine::Node* label = head.childByName(kLabel)) label->setVisible(visible);
}

}  // namespace

bool TreeHeads::init(const StageMarkers* markers) {
  markers_ = markers;
  return true;
}

// Overwrites the entry for this id without removing an earlier head, so the id must be free.
// addFriends() checks that.
HeadBtn* TreeHeads::addHead(const std::string& id, bool isOwner, int stage) {
  HeadBtn* added = HeadBtn::create(pictureOf(id), isOwner, id);
  if (!added) return nullptr;
  added->setStage(stage);
  added->setScale(isOwner ? kOwnerScale : kFriendScale);
  addChild(added, isOwner ? 10 : 0, "head_" + id);
  return heads_[id] = added;
}

void TreeHeads::addOwner(const std::string& id, int stage, const std::string& label) {
  owner_ = addHead(id, true, stage);
  if (!owner_) return;
  owner_->startBobbing();
  auto* text = engine::Text::create(label, "", 36);
  text->setOutline({107, 52, 10, 255}, 3);
  text->setAnchor({0.5f, 0});
  text->setPosition(owner_->size().width / 2, owner_->size().height + 10);
  owner_->addChild(text, 0, kLabel);
}

const std::string& TreeHeads::ownerId() const {
  // The method returns a reference, so the empty id needs storage that outlives the call.
  static const std::string nobody;
  return owner_ ? owner_->getId() : nobody;
}

void TreeHeads::renameOwner(const std::string& id) {
  if (!owner_) return;
  // The old entry must go before the search for a twin. When the id hasn't changed, head(id) would
  // otherwise find the owner himself and remove him from the tree.
  heads_.erase(owner_->getId());
  if (HeadBtn* twin = head(id)) twin->removeFromParent();  // the account that he has taken over was a friend
  owner_->setId(id);
  owner_->setName("head_" + id);
  heads_[id] = owner_;
  refresh(id);
}

void TreeHeads::addFriends(const FriendsList& friends) {
  // Someone who already has a head, the owner included, keeps it with the stage stored on it.
  for (const auto& [id, record] : friends.playerMap)
    if (!id.empty() && !heads_.contains(id)) addHead(id, false, record->getToplv());
  stack();
}

void TreeHeads::keepOnly(const FriendsList& friends) {
  std::erase_if(heads_, [&](const auto& entry) {
    // The node is removed here, while the entry still holds its pointer; erase_if then drops the
    // entry.
    const bool hasLeft = entry.second != owner_ && !friends.has(entry.first);
    if (hasLeft) entry.second->removeFromParent();
    return hasLeft;
  });
  stack();
}

void TreeHeads::showAll(bool visible) {
  for (const auto& [id, each] : heads_) each->setVisible(visible);
}

HeadBtn* TreeHeads::head(const std::string& id) const {
  const auto found = heads_.find(id);
  return found == heads_.end() ? nullptr : found->second;
}

void TreeHeads::setOwnerStage(int stage) {
  if (owner_) owner_->setStage(stage);
}

// The owner is dealt with first and so has index 0 at his stage; friends follow in the order of
// their ids. Stages are 20 apart in drawing order, with the index subtracted: stage 3 gives 99960
// and 99959 for its first two heads, stage 4 starts at 99940. The clamp bounds the product.
void TreeHeads::stack() {
  std::map<int, int> headsAt;
  const auto putBehind = [&headsAt](HeadBtn& each) {
    each.setIdx(headsAt[each.getStage()]++);
    each.setDrawingOrder(100020 - 20 * std::clamp(each.getStage(), 0, 100'000) - each.getIdx());
  };
  if (owner_) putBehind(*owner_);
  for (const auto& [id, each] : heads_)
    if (each != owner_) putBehind(*each);
}

std::optional<engine::Vec2> TreeHeads::placeOf(const HeadBtn& each) const {
  const FruitBtn* marker = markers_->fruit(each.getStage());
  if (!marker) return std::nullopt;
  return marker->position() + kHeadOffset + engine::Vec2{0, each.getIdxPosy()};
}

void TreeHeads::place(HeadBtn& each) {
  const auto point = placeOf(each);
  each.setVisible(point.has_value());
  // A shift still under way would drag the head off the position set next. A walking head isn't
  // moved, since its path already ends at a place of its own.
  each.stopActionByTag(kShift);
  if (point && !each.actionByTag(kWalk)) each.setPosition(*point);
}

void TreeHeads::place() {
  for (const auto& [id, each] : heads_) place(*each);
}

void TreeHeads::refresh(const std::string& id) {
  HeadBtn* found = head(id);
  if (!found) return;
  found->initHead(pictureOf(id));
  // The owner gets only his picture. Placing him here could put him at a stage set by
  // setOwnerStage() before walkOwner() takes him there.
  if (found != owner_) place(*found);
}

void TreeHeads::stopOwner() {
  if (!owner_) return;
  // Must precede place(), which doesn't move a head with a walk in progress. It also drops a
  // pending rest, so the callback given to walkOwner() isn't called.
  owner_->stopAllActions();
  owner_->stopBobbing();
  refresh(owner_->getId());
  place(*owner_);
}

void TreeHeads::walkOwner(float delay, std::function<void()> rested) {
  using namespace engine;
  const auto target = owner_ ? placeOf(*owner_) : std::nullopt;
  // Without an owner or a marker nothing starts, and the callback is never called.
  if (!target) return;
  constexpr float kJump = 1;
  // Lies 4 to the right of the target and 100 above it. It serves twice in the curve, which makes
  // the path an arc.
  const Vec2 peak = *target + Vec2{-kHeadOffset.x / 2, 100};
  owner_->stopAllActions();
  owner_->stopBobbing();
  owner_->run(sequence({wait(delay), bezierTo(kJump, {*target, peak, peak})}), kWalk);
  // Runs beside the walk and is timed to outlast it: with a delay of 0.5 the jump lasts from 0.5
  // to 1.5 seconds, and the callback comes at 3.
  owner_->run(sequence({wait(delay + kJump + 1.5f), call([this, rested = std::move(rested)] {
                          owner_->startBobbing();
                          if (rested) rested();
                        })}),
              kRest);
}

void TreeHeads::showBubbles(int stage, const std::function<engine::Node*(const std::string&)>& makeBubble) {
  for (const auto& [id, each] : heads_) {
    const auto point = placeOf(*each);
    if (each->getStage() != stage || !point) continue;
    // A bubble here means that the stage is open already, so the call ends instead of adding a
    // second set.
    if (each->childByTag(kBubbleTag)) return;
    shift(*each, *point + engine::Vec2{0, kSpread * static_cast<float>(each->getIdx())});
    engine::Node* bubble = makeBubble(id);
    // The head has been shifted by now, so the spacing stays even when one of them gets no bubble.
    if (!bubble) continue;
    showLabel(*each, false);
    bubble->setPosition(each == owner_ ? 40 : 20, 24);
    each->addChild(bubble, -1, kBubbleTag);
  }
}

void TreeHeads::hideBubbles() {
  // The open stage isn't remembered, so every head is visited. One that stands in its place gets
  // no new move.
  for (const auto& [id, each] : heads_) {
    const auto point = placeOf(*each);
    if (!point) continue;
    shift(*each, *point);
    if (engine::Node* bubble = each->childByTag(kBubbleTag)) {
      treeScreens::dismissHeadDetail(*bubble);
      showLabel(*each, true);
    }
  }
}
