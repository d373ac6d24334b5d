// Showing hints in turn to a player who has left the board alone.

#include "Classes/audio/audio.h"
#include "Classes/game/game_manage.h"
#include "Classes/game/game_promper.h"
#include "Classes/splash/action_tags.h"
#include "engine/stage/actions.h"

namespace {

constexpr unsigned kHintsInACycle = 5;
constexpr char kHintTimer[] = "DoPrompts";
constexpr float kShrinkSeconds = 0.3f;
constexpr float kShrunkScale = 0.8f;

// Shrinks and grows back, twice.
engine::Action* pulse() {
  engine::Action* shrink = engine::scaleBy(kShrinkSeconds, kShrunkScale);
  return engine::sequence({shrink, shrink->reverse(), shrink->copy(), shrink->reverse()});
}

}  // namespace

void GameManage::startDoPrompts(float interval) {
  if (!prompts.empty()) return;
  prompts = promper->getBestPrompts(kHintsInACycle);
  if (prompts.empty()) return;
  promptCursor = 0;
  switchPrompts();
  schedule(kHintTimer, engine::TimerPlan::every(interval), [this](float) { switchPrompts(); });
}

void GameManage::switchPrompts() {
  if (isLock()) return;
  audio_hint();
  if (prompts.empty()) return;
  shownPrompt = prompts[promptCursor++ % prompts.size()];
  pulsingPaintNodes.clear();
  for (const auto& piece : shownPrompt) {
    if (!isOnBoard(piece.get())) continue;  // its sprite may show another piece by now
    piece->getSprite()->run(pulse(), kHintTag);
    if (engine::Node* paint = piece->paintNode()) {
      pulsingPaintNodes.emplace_back(paint, paint->scale());
      paint->run(pulse(), kHintTag);
    }
  }
}

// No pulse is left to finish: a bump or a crawl that began meanwhile would come back to the shrunk size.
void GameManage::stopDoPrompts() {
  if (prompts.empty()) return;
  unschedule(kHintTimer);
  for (const auto& piece : shownPrompt) {
    if (!isOnBoard(piece.get())) continue;
    piece->getSprite()->stopActionByTag(kHintTag);
    piece->getSprite()->setScale(1);
  }
  for (const auto& [paint, scale] : pulsingPaintNodes) {
    paint->stopActionByTag(kHintTag);
    paint->setScale(scale);
  }
  pulsingPaintNodes.clear();
  shownPrompt.clear();
  prompts.clear();
}
