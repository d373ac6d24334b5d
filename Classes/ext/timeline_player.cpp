/*
 * Keeps each loaded UI scene by file and hands out copies of its timeline to run on other nodes.
 * createAction loads a file that isn't kept yet, lends the target the number of the named child,
 * and starts the copy at frame 0.
 */
#include "Classes/ext/timeline_player.h"

#include <algorithm>
#include <utility>

#include "engine/widgets/action_number.h"

namespace {

void removeFirstPositionTrack(engine::Timeline& timeline) {
  const auto& tracks = timeline.tracks();
  const auto found = std::ranges::find(tracks, engine::TrackKind::position, &engine::Track::kind);
  if (found != tracks.end()) timeline.removeTrack(static_cast<size_t>(found - tracks.begin()));
}

// Tracks find their nodes by number. A target that has one keeps it.
void lendActionNumber(const engine::Node* owner, engine::Node& target) {
  // The owner is null when the scene has no child of that name; the target then gets no number.
  if (!owner || target.component<engine::ActionNumber>()) return;
  if (const auto* number = owner->component<engine::ActionNumber>())
    engine::ActionNumber::lend(target, number->number, number->custom);
}

}  // namespace

TimelinePlayer* TimelinePlayer::getInstance() {
  // Never destroyed: its nodes must not end after the stage.
  static auto* instance = new TimelinePlayer;
  return instance;
}

void TimelinePlayer::addTimeline(const std::string& sceneFile, bool dropPositionTrack) {
  // The first load decides about the position track. createAction loads with it, so a caller who
  // wants it dropped must call addTimeline before.
  if (scenes_.contains(sceneFile)) return;
  engine::UiScene scene = engine::loadUiScene(sceneFile);
  // An incomplete scene isn't kept, so the next call reads the file again.
  if (!scene.root || !scene.timeline) return;
  if (dropPositionTrack) removeFirstPositionTrack(*scene.timeline);
  scenes_.emplace(sceneFile, std::move(scene));
}

engine::Timeline* TimelinePlayer::createAction(engine::Node* target, const std::string& sceneFile,
                                               const std::string& childName, bool loop) {
  addTimeline(sceneFile, false);
  const auto found = scenes_.find(sceneFile);
  if (found == scenes_.end()) return engine::Timeline::create();

  const engine::UiScene& scene = found->second;
  lendActionNumber(scene.root->childByName(childName), *target);
  // Each target plays its own copy, so several can run at once and the kept timeline stays
  // unplayed.
  auto* timeline = static_cast<engine::Timeline*>(scene.timeline->copy());
  timeline->play(0, loop);
  return timeline;
}

void TimelinePlayer::playWithNode(engine::Node* target, const std::string& sceneFile,
                                  const std::string& childName, bool loop) {
  target->run(createAction(target, sceneFile, childName, loop));
}
