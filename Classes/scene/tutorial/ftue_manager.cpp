/*
 * Keeps the steps of the tutorial and decides which of them is due. Steps are read from XML into
 * steps_, where each knows its sequence (rootId) and its neighbours, and progress_ holds the last
 * finished step of each sequence. showFTUE() makes a due step the current one and has the delegate
 * draw it; finishFTUE() records it, calls back and goes on to the next. While a step is current,
 * canHandle() agrees only to the ids that belong to it.
 */
#include "Classes/scene/tutorial/ftue_manager.h"

#include <tinyxml2.h>

#include <algorithm>
#include <set>
#include <span>

#include "Classes/audio/audio.h"
#include "Classes/scene/tutorial/tutorial_hooks.h"
#include "engine/files/file_source.h"
#include "engine/files/key_value_store.h"
#include "engine/stage/scene.h"
#include "framework/names/child_tags.h"
#include "framework/qm_user_default.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

namespace {

// In the saved settings 0 means that the sequence is over, whereas in progress_ it means that no
// step is finished yet. A key that was never saved is read as -1 by isComplete(), so it doesn't
// pass for complete.
constexpr int kComplete = 0;

std::string keyOf(int rootId) { return "FTUE_KEY_" + std::to_string(rootId); }

bool isComplete(int rootId) {
  return QMUserDefault::getInstance()->getIntegerForKey(keyOf(rootId), -1) == kComplete;
}

void saveProgress(int rootId, int value) {
  QMUserDefault::getInstance()->setIntegerForKey(keyOf(rootId), value);
  QMUserDefault::getInstance()->save();
}

// Cuts a list at its first 0: {5, 6, 0, 0} gives 5 and 6. The span points into the caller's list
// and must not outlive it.
std::span<const int> upToZero(std::initializer_list<int> ids) {
  return {ids.begin(), std::ranges::find(ids, 0)};
}

}  // namespace

FTUEManager::FTUEManager() { load({"ftue/ftue.xml", "activity/ftue/ftue.xml"}); }

void FTUEManager::load(std::initializer_list<std::string> files) {
  // The old steps go first, because readSteps() only adds.
  clearFTUEData();
  for (const std::string& file : files) readSteps(file);
  restart();
}

void FTUEManager::restart() {
  current_ = nullptr;
  callback_ = nullptr;
  stillInFTUE_ = false;
  for (const auto& [id, step] : steps_)
    setCurrentGroupIndex(QMUserDefault::getInstance()->getIntegerForKey(keyOf(step.rootId), 0), step.rootId,
                         false);
}

void FTUEManager::readSteps(const std::string& file) {
  const std::string text = engine::files().read(file).value_or("");
  tinyxml2::XMLDocument document;
  // A file that is absent or can't be parsed adds no steps, and the others are still read.
  if (document.Parse(text.data(), text.size()) != tinyxml2::XML_SUCCESS || !document.RootElement()) return;

  for (auto* root = document.RootElement()->FirstChildElement("root"); root;
       root = root->NextSiblingElement()) {
    int previousId = 0;
    for (auto* element = root->FirstChildElement("ftueData"); element;) {
      auto* next = element->NextSiblingElement("ftueData");
      // The neighbours follow from the order in the file: of 11, 12 and 13, step 12 gets 11 before
      // it and 13 after it. A 0 marks either end.
      const FTUEData step{.id = element->IntAttribute("id"),
                          .rootId = root->IntAttribute("id"),
                          .previousId = previousId,
                          .nextId = next ? next->IntAttribute("id") : 0,
                          .group = element->IntAttribute("group")};
      // emplace() keeps what is there, so if an id occurs twice the first one read stays.
      steps_.emplace(step.id, step);
      previousId = step.id;
      element = next;
    }
  }
}

void FTUEManager::setCurrentGroupIndex(int value, int rootId, bool direct) {
  if (!direct) {
    if (value == 0) value = engine::settings().integer(keyOf(rootId));  // where older versions saved it
    // A saved step is kept only if its group is negative; a missing attribute reads as 0 and
    // doesn't count as such. With 12 saved and group 0 the sequence starts over from its first
    // step; with group -1 the step after 12 is due.
    if (const FTUEData* step = getFTUEData(value); step && step->group >= 0) value = 0;
  }
  progress_[rootId] = value;
}

const FTUEData* FTUEManager::getFTUEData(int id) const {
  const auto found = steps_.find(id);
  return found == steps_.end() ? nullptr : &found->second;
}

int FTUEManager::progressOf(int rootId) const {
  const auto found = progress_.find(rootId);
  return found == progress_.end() ? 0 : found->second;
}

bool FTUEManager::willDoFTUE(std::initializer_list<int> ids) const {
  return std::ranges::any_of(upToZero(ids), [this](int id) { return willDoFTUEInside(id); });
}

bool FTUEManager::willDoFTUEInside(int id) const {
  const FTUEData* step = getFTUEData(id);
  if (!step || isComplete(step->rootId)) return false;
  const int last = progressOf(step->rootId);
  // The first step of a sequence is due only while nothing in it is finished; a later one only
  // right after the step before it.
  if (step->previousId == 0) return last == 0;
  const FTUEData* previous = getFTUEData(step->previousId);
  if (!previous) return false;
  if (previous->rootId == step->rootId) return last == previous->id;
  return last == 0 && isFTUEFinished(previous->id);  // an id that an earlier sequence has too
}

bool FTUEManager::isFTUEFinished(int id) const {
  const FTUEData* step = getFTUEData(id);
  const int last = step ? progressOf(step->rootId) : 0;
  if (last == 0) return false;
  for (; step; step = step->previousId == 0 ? nullptr : getFTUEData(step->previousId))
    if (step->id == last) return true;
  return false;
}

bool FTUEManager::canHandle(std::initializer_list<int> ids) const {
  // Between steps everything is allowed, unless a finished step has asked to hold on.
  if (!current_) return !stillInFTUE_;
  return std::ranges::any_of(upToZero(ids), [this](int id) { return isDoingFTUE(id); });
}

void FTUEManager::setStillInFTUE(bool holdsOn) {
  if (!current_) stillInFTUE_ = holdsOn;
}

bool FTUEManager::showFTUE(int id, Callback callback) {
  if (!willDoFTUE(id)) return false;
  callback_ = std::move(callback);
  stillInFTUE_ = false;
  // Points into steps_, so it must be dropped whenever they are cleared. It is set before the
  // delegate is called, which can thus already ask for the current step.
  current_ = getFTUEData(id);
  if (delegate_) delegate_->showFTUEUI(current_);
  return true;
}

bool FTUEManager::showFTUE(const Callback& callback, std::initializer_list<int> ids) {
  // Stops at the first id that is due, so one call shows one step at most.
  return std::ranges::any_of(upToZero(ids), [&](int id) { return showFTUE(id, callback); });
}

void FTUEManager::finishFTUE(bool skipRest) {
  if (!current_) {
    // The delegate is told even without a current step, with null in its place.
    if (delegate_) delegate_->finishFTUEUI(nullptr);
    return;
  }
  const int id = current_->id;
  if (id == TutorialStep::welcome) {
    const engine::Scene* scene = SceneManager::getInstance()->getRunningScene();
    if (engine::Node* layer = scene ? scene->childByTag(ChildTag::sceneLayer) : nullptr)
      tutorialHooks().afterWelcome(*layer);
  }
  finishFTUE(id, false, skipRest);
}

void FTUEManager::finishFTUE(int id, bool stillInFTUE, bool skipRest) {
  if (!isDoingFTUE(id)) return;
  // A copy, because current_ is set to null below while the callback and the choice of the next
  // step still need the data.
  const FTUEData step = *current_;
  progress_[step.rootId] = id;
  if (delegate_) delegate_->finishFTUEUI(&step);

  const bool wasComplete = isComplete(step.rootId);
  // A sequence that is already complete keeps its 0; saving the id would make it due again.
  if (!wasComplete) saveProgress(step.rootId, id);

  current_ = nullptr;
  stillInFTUE_ = stillInFTUE;
  // The member is emptied before the call, so a callback that shows another step can leave its own
  // there without losing it.
  if (const Callback callback = std::exchange(callback_, nullptr)) callback(&step);

  // After 12 of 11, 12 and 13 the saved value is 12 and step 13 is shown. After 13, or when the
  // rest is skipped, the sequence is saved as complete.
  if (!skipRest && !wasComplete && step.nextId >= 1) {
    Logic::getInstance()->up_click("guide2", std::to_string(id));
    showFTUE(step.nextId);
  } else {
    Logic::getInstance()->up_click("guide", std::to_string(step.rootId));
    saveProgress(step.rootId, kComplete);
  }
}

// Marks every loaded sequence as complete, so none of its steps is due any more; it doesn't make
// the tutorial start over. The set saves each sequence once, however many steps it has.
void FTUEManager::resetAllLocalProgress() {
  std::set<int> sequences;
  for (const auto& [id, step] : steps_) sequences.insert(step.rootId);
  for (const int rootId : sequences) saveProgress(rootId, kComplete);
}

void FTUEManager::clearFTUEData() {
  current_ = nullptr;
  steps_.clear();
}

void FTUEManager::playAudio(int code) {
  // Six digits are split into one, three and two: 123456 plays 1, 234, 56. Codes of any other
  // length are ignored.
  if (code >= 100000 && code <= 999999) audio_ftue(code / 100000, code % 100000 / 100, code % 100);
}
