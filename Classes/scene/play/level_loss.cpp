// When the moves have run out: the offer of more, and the loss.

#include "Classes/audio/audio.h"
#include "Classes/scene/common/base_dialog.h"
#include "Classes/scene/play/base_game_layer.h"
#include "Classes/scene/play/boosters.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/level_screens.h"
#include "Classes/scene/play/pictures.h"
#include "engine/stage/actions.h"
#include "logic/logic.h"

using namespace engine;
using level_screens::ActivityNews;
using level_screens::State;

namespace {

// The count is of revives already taken: with a limit of 2, the calls with 0 and 1 pass and the
// one with 2 fails.
bool activityAllowsRevive(int revivesTaken) {
  constexpr int kWithoutRevives = 2;
  const ActionConfig& activity = logic().action.config;
  return revivesTaken < activity.getReviceNum() && activity.getReviceModel() != kWithoutRevives;
}

// A score still counts in the hour after its period.
bool isActivityPeriodOver() {
  const ActionConfig& activity = logic().action.config;
  const int64_t days = int64_t{logic().getHd_Id()} * activity.getRewardCycle();
  // Period n ends n cycles after the beginning, so id 3 with a cycle of 7 days ends after 21 days,
  // plus the hour. The id is widened first so that the products are made in 64 bits.
  return logic().getAutotime() > activity.getTimeBegin() + days * 86400 + 3600;
}

// Keeps and sends a score that is the player's best of the period.
ActivityNews submitActivityScore(int score) {
  // The old score and place have to be read before the new score is stored and the ranking sorted
  // again, or there would be nothing to compare with.
  const int oldBest = logic().getHd_HightScore();
  if (score <= oldBest || isActivityPeriodOver()) return ActivityNews::none;

  ActionRankData* ranking = logic().getHdRank(logic().getHd_Id());
  const int oldPlace = ranking ? ranking->getMyRankLevel() : 0;
  logic().setHd_HightScore(score);
  if (ranking) ranking->reSort();
  const int place = ranking ? ranking->getMyRankLevel() : 0;
  // Place 0 stands for no place, and a smaller number is better: from 0 to 12 and from 12 to 9 are
  // rises, from 12 to 12 is not.
  const bool hasRisen = oldPlace == 0 ? place > 0 : place < oldPlace;
  if (hasRisen && (logic().getHd_HightRank() == 0 || logic().getHd_HightRank() > place))
    logic().setHd_HightRank(place);
  logic().nt_HdPassUp(logic().getHd_Id(), score);

  // A first score is told as such even when it has also brought a place.
  if (oldBest < 1) return ActivityNews::firstScore;
  return hasRisen ? ActivityNews::betterRank : ActivityNews::betterScore;
}

}  // namespace

// An activity that allows no further revive skips the offer and goes on to the last crushes.
// Otherwise the board is frozen and the offer follows after 0.7 s.
void BaseGameLayer::showStepZero() {
  if (logic().getSceneJion() == SCENE_JION_ACTIVITY && !activityAllowsRevive(mAllFailCounts)) {
    mGameState = GameState::lastCrushes;
    thaw();
    return updateStep();
  }
  freeze();
  run(sequence({wait(0.7f), call([this] { offerMoreMoves(); })}));
}

// A piece that was still in the air may have won the level by now.
void BaseGameLayer::offerMoreMoves() {
  if (isWon(mGameState)) return showGameWinLayer();
  const SCENE_JION family = logic().getSceneJion();
  const bool inJuiceEvent = family == SCENE_JION_JUICE_EVENT;
  if (inJuiceEvent && logic().getActionResurrection() < 1)
    return level_screens::openJuiceResult(level_screens::JuiceEnd::outOfMoves);
  const State state = inJuiceEvent                     ? State::juiceOutOfMoves
                      : family == SCENE_JION_SIDE_LINE ? State::sideOutOfMoves
                                                       : State::outOfMoves;
  // The goal can be reached although the state doesn't say so yet; that counts as a win, and no
  // moves are offered.
  if (state == State::outOfMoves && getLeftValue() == 0) return showGameWinLayer();

  BaseDialog* offer = level_screens::stateDialog(*this, state);
  // Without a dialog nobody could answer, and the level would stay frozen, so it counts as
  // declined.
  if (!offer) return showGameFailedLayer();
  addChild(offer, LevelZ::dialog);
  if (state != State::outOfMoves) return;
  offer->setCloseFunc([this](bool) { mBoosters->flushGoodsNum(); });
  voice_addstep();
}

// The use is reported at once, but the moves are added and the board thawed only when the picture
// reaches the counter, 0.6 s later.
void BaseGameLayer::addStepGoonGame(int steps, ContinueKind kind) {
  // The number alone tells a video from the rest, so no other way of going on may give three
  // moves.
  const bool forVideo = steps == 3;
  // This counts revives of every kind and is what the activity's limit is checked against;
  // mFailCounts has only those for a video.
  ++mAllFailCounts;
  if (forVideo) ++mFailCounts;

  const auto resume = [this, steps] {
    addSteps(steps);
    mGameState = GameState::playing;
    thaw();
    updateStep();
    // If nothing is left to collect, the win begins right after the moves have been added.
    if (getLeftValue() <= 0) showPassAnimation();
  };
  addPicture(*this, forVideo ? "ui/tlbc/TB_jia3bu.png" : "ui/tlbc/TB_jia5bu.png", {139, 404}, LevelZ::banner)
      ->run(sequence({moveTo(0.6f, kMovesDisplay), call(resume), removeSelf()}));

  if (forVideo) {
    logic().up_use_tool(Item::videoMoves, 1, "three video steps");
    mVideo = true;
  } else if (kind == ContinueKind::voucher) {
    logic().up_use_tool(Item::freeMoves, 1, "free five steps");
  } else {
    if (kind == ContinueKind::bought) logic().up_use_tool(Item::fiveMoves, 1, "five steps");
    recordUse(Item::fiveMoves);
  }
}

void BaseGameLayer::showGameFailedLayer() {
  const SCENE_JION family = logic().getSceneJion();
  if (family == SCENE_JION_ACTIVITY) return showActivityResult();

  const State state = family == SCENE_JION_SIDE_LINE ? State::sideLost : State::lost;
  if (BaseDialog* dialog = level_screens::stateDialog(*this, state)) addChild(dialog, LevelZ::dialog);
  freeze();
  audio_stop_bg();
  audio_gamefail();
  voice_retry();
  mGameState = GameState::playing;
  // A loss ends the run of first passes that winLevel counts up. Activity levels have returned
  // above and leave it alone.
  logic().setNewPassCounts(0);
}

void BaseGameLayer::showActivityResult() {
  if (mGameState ==
      GameState::offerDue) {  // declined: the special pieces go off, and then it comes back here
    return scheduleOnce("crashAllEffect", 0.8f, [this] {
      mGameState = GameState::lastCrushes;
      thaw();
    });
  }
  // Reached on the second call after a declined offer, so the score sent includes what the last
  // crushes brought.
  freeze();
  const ActivityNews news = submitActivityScore(mScore);
  if (Node* result = level_screens::activityResult(mScore, news)) addChild(result, LevelZ::dialog);
}
