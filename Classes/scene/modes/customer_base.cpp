/*
 * Keeps the counts of an animal with several targets and plays its animations. A piece is counted
 * twice: removeOneEle() takes it off "ready" and launches it, and countArrival() takes it off
 * "left" when it lands, then updates the label and the animal. Animations are events looked up in
 * the clips of the kind; accepts() decides whether one may replace what plays, and
 * onAnimationEnd() picks the next. The targets must be filled before setCounts(), which makes
 * counts only for targets that exist.
 */
#include "Classes/scene/modes/customer_base.h"

#include <algorithm>
#include <cstdlib>

#include "Classes/audio/audio.h"
#include "engine/draw/label.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr int kLastPlainEvent = 49;

}  // namespace

void CustomerBase::initKind(const BaseLevelInfo& level, const Kind& kind) {
  initGuest(level, kind.key);
  setName("customer");
  // The clips must be set before the first setAnimation(), which finds nothing to play without
  // them. They are a view, so the array of the kind has to outlive this animal.
  clips = kind.clips;
  addSkeleton(kind.skeleton, 1);
  setAnimation(idle, true);
}

// --- Counts

void CustomerBase::setCounts(const std::vector<int>& ordered) {
  counts.clear();
  // The shorter list decides: three targets and two numbers leave the third target without counts,
  // and it then reads as -1.
  for (size_t i = 0; i < std::min(targets.size(), ordered.size()); ++i) {
    counts.push_back({ordered[i], ordered[i], ordered[i]});
    showCount(i);
  }
}

void CustomerBase::showCount(size_t index) {
  if (Label* label = targets[index].label)
    label->setText(countText(counts[index].left, counts[index].ordered));
}

std::vector<TileType> CustomerBase::getTargetTypes() const {
  std::vector<TileType> types;
  for (const Target& target : targets) types.push_back(target.type);
  return types;
}

int CustomerBase::getTargetIdxByType(const std::string& type) const {
  for (int i = 0; const Target& target : targets) {
    // Compares only the beginning, so a target of category "surface" and kind "02" takes
    // "surface_02_01" and "surface_02_02" alike. The first match wins.
    if (type.starts_with(target.type.category() + "_" + target.type.kind())) return i;
    ++i;
  }
  return -1;
}

int CustomerBase::countOf(const std::string& type, int Counts::*which) const {
  const int index = getTargetIdxByType(type);
  return index >= 0 && index < std::ssize(counts) ? counts[static_cast<size_t>(index)].*which : -1;
}

int CustomerBase::getTargetCountsByType(const std::string& type) const {
  return countOf(type, &Counts::ordered);
}
int CustomerBase::getReadyCountsByType(const std::string& type) const {
  return countOf(type, &Counts::ready);
}
int CustomerBase::getCountsByType(const std::string& type) const { return countOf(type, &Counts::left); }

int CustomerBase::getTotalLeftCounts() const {
  int total = 0;
  for (const Counts& each : counts) total += each.left;
  return total;
}

bool CustomerBase::isCompleteOrder() const {
  // Looks at what is still to be sent, so it is true while the last pieces are in the air, and
  // also when there are no counts.
  return std::ranges::all_of(counts, [](const Counts& each) { return each.ready < 1; });
}

// --- A piece's way

bool CustomerBase::removeOneEle(Vec2 from, const std::string& type, Vec2 target, int extra) {
  const int index = getTargetIdxByType(type);
  if (index < 0 || index >= std::ssize(counts)) return false;
  // Counted before the launch, because a type without a picture arrives at once and countArrival()
  // needs "ready" to be below "left" by then.
  const bool isFilled = countSent(index);
  const Node* icon = targets[static_cast<size_t>(index)].icon;
  // The origin stands for no target, so a piece can't be sent to exactly that point while there is
  // an icon.
  if (target == Vec2{} && icon) target = icon->parent()->worldPoint(icon->position());
  if (!launch(type, from, target, extra)) countArrival(type);
  return isFilled;
}

bool CustomerBase::countSent(int index) {
  if (index >= std::ssize(counts)) return false;
  int& ready = counts[static_cast<size_t>(index)].ready;
  // Stops at 0, so a piece beyond the order still gives true. The index must not be negative.
  ready = std::max(ready - 1, 0);
  if (ready == 0) reportOrderFilled();
  notePieceSent();
  return ready == 0;
}

void CustomerBase::addFlyer(Node* flyer, Vec2 from) {
  flyer->setName("flyingPiece");
  flyer->setPosition(from);
  parent()->addChild(flyer, 21);
}

void CustomerBase::countArrival(const std::string& type) {
  const int index = getTargetIdxByType(type);
  if (index < 0 || index >= std::ssize(counts)) return;
  Counts& each = counts[static_cast<size_t>(index)];
  // Takes off only pieces that were sent. With 3 ordered and 2 sent, ready is 1, and arrivals
  // bring left to 2 and 1 but no lower. After a new setCounts() pieces of the old order no longer
  // count.
  if (each.ready < each.left) --each.left;
  showCount(static_cast<size_t>(index));
  removeOneCall(index, type);
}

void CustomerBase::removeOneCall(int index, const std::string& type) {
  const bool isFilled = counts[static_cast<size_t>(index)].left < 1;
  if (isFilled && downFunCall) downFunCall();
  setAnimation(received, true);
  if (collectFunc) collectFunc(type);
  if (!isFilled) {
    hitFlag = false;
    audio_guest_state(1);
  } else if (isCompleteOrder() && stage == Stage::arrived) {
    stage = Stage::served;
  }
}

// --- Animations

bool CustomerBase::accepts(int event) const {
  // Above 50 only another such event may interrupt. Plain events have to wait until
  // onAnimationEnd() puts animState back to idle.
  if (event <= kLastPlainEvent && animState > kLastPlainEvent + 1) return false;
  if (event == received && animState == lose) return false;
  // Idle may start over; any other event is not restarted while it plays.
  return event == idle || event != animState;
}

void CustomerBase::setAnimation(int event, bool loops) {
  int shares = 0;
  for (const Clip& clip : clips)
    if (clip.event == event) shares += clip.share;
  if (shares == 0 || !accepts(event)) return;

  // With shares of 1 and 3 the draw is 0 to 3: 0 picks the first clip, 1 to 3 the second. Clips of
  // other events take nothing off the draw.
  int draw = shares > 1 ? std::rand() % shares : 0;
  const Clip& clip = *std::ranges::find_if(
      clips, [&](const Clip& each) { return each.event == event && (draw -= each.share) < 0; });
  animState = clip.track >= 0 ? clip.track : event;
  skeleton->clearTracks();
  // A clip with a follow-up plays once, so that its end can start the loop.
  skeleton->play(animState, clip.animation, loops && !clip.thenLoops);
}

void CustomerBase::onAnimationEnd(int track, int passes) {
  // Finds only clips that name a track of their own, so a clip with thenLoops needs one.
  const auto clip = std::ranges::find(clips, track, &Clip::track);
  if (clip != clips.end() && clip->thenLoops) {
    animState = clip->event;
    skeleton->play(clip->event, clip->thenLoops, true);
  } else if (track > lose) {  // an event of the kind's own
    // Set by hand first, or accepts() would refuse idle after an event above 50.
    animState = idle;
    setAnimation(idle, true);
  }
  if (track != win && winFlag) return playWin();

  if (track == arrive) bubbleShown = true;
  if (track == received || track == arrive || track == fidget) setAnimation(idle, true);
  // The limit of 3 to 7 passes is drawn anew at each end: after 3 passes the chance is one in
  // five, after 7 it is certain.
  if (track == idle && passes >= std::rand() % 5 + 3) setAnimation(fidget, false);
}

void CustomerBase::startMove(float delay) {
  run(sequence({wait(delay), call([this] {
                  stage = Stage::arrived;
                  setVisible(true);
                  setAnimation(arrive, false);
                })}));
}

void CustomerBase::updateStep(int stepsLeft) {
  if (isCompleteOrder() || hitFlag) return;
  // Noted even before the arrival has ended, though the mood changes only after it.
  steps = stepsLeft;
  if (!bubbleShown) return;
  if (steps < 1)
    setAnimation(lose, false);
  else if (animState == lose)
    setAnimation(idle, true);
}

void CustomerBase::playWin() {
  setVisible(true);
  run(sequence({wait(0.2f), call([this] { setAnimation(win, true); })}));
}
