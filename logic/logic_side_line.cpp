/*
 * Exchanges side-line chests, lives and level results with the server. Lives and chests go up as
 * one whole record, while results carry a state for each level, so that a batch holds only those
 * not yet confirmed unless all are wanted.
 */
#include "engine/base/log.h"
#include "framework/numbers.h"
#include "logic/logic.h"
#include "net/requests/event_requests.h"

// --- Lives and chests ---

void Logic::nt_FxDataGet(Done done) {
  setFuxianSumbitState(FuXianSubmitType::waiting);
  if (fxBase.getDataChange()) nt_FxDataSubmit(false);  // else the server's record would undo what it lacks
  FxGetReq().send(std::move(done), false);
}

void Logic::nt_FxDataSubmit(bool showWaiting) { nt_FxDataSubmit(showWaiting, fxBase.chests); }

void Logic::nt_FxDataSubmit(bool showWaiting, const std::vector<int>& chests, Done done) {
  if (fxBase.getFlag()) fxBase.setDataChange(true);  // until the server has confirmed it
  FxSubmitReq request;
  request.life = fxBase.getLife();
  request.sharelife = fxBase.getShareLife();
  request.videolife = fxBase.getVideoLife();
  request.diamondlife = fxBase.getDiamondLife();
  request.giftget = joinNumbers(chests, '#');
  request.send(std::move(done), showWaiting);
}

// --- Results ---

void Logic::nt_FxPassGet(Done done) {
  FxLvGetReq().send(std::move(done), false);
  engine::log("Fxlog text:nt_FxPassGet!");
}

void Logic::nt_FxPassSubmit(int lv, int score) {
  FxLvSubmitReq request;
  request.lv = lv;
  request.score = score;
  request.send(false);
}

void Logic::nt_FxMorePassSubmit(bool all) {
  FxMoreLvSubmitReq request;
  // Bound by reference, so the new state lands in fxLvData itself. Only confirmed levels are
  // skipped: one still on its way goes again in the next batch, and a lost answer costs no result.
  for (auto& [lv, level] : fxLvData.levels) {
    if (level.submited == FxLvScore::confirmed && !all) continue;
    request.scores[lv] = level.score;
    level.submited = FxLvScore::onItsWay;
  }
  // With every level confirmed and `all` false there is nothing to send.
  if (!request.scores.empty()) request.send(false);
}
