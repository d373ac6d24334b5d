#include "engine/base/log.h"
#include "framework/numbers.h"
#include "logic/logic.h"
#include "net/requests/event_requests.h"

// --- Lives and chests ---

void Logic::nt_FxDataGet() {
  setFuxianSumbitState(FuXianSubmitType::waiting);
  FxGetReq().send(false);
}

void Logic::nt_FxDataSubmit(bool showWaiting) { nt_FxDataSubmit(showWaiting, fxBase.chests); }

void Logic::nt_FxDataSubmit(bool showWaiting, const std::vector<int>& chests) {
  FxSubmitReq request;
  request.life = fxBase.getLife();
  request.sharelife = fxBase.getShareLife();
  request.videolife = fxBase.getVideoLife();
  request.diamondlife = fxBase.getDiamondLife();
  request.giftget = joinNumbers(chests, '#');
  request.send(showWaiting);
}

// --- Results ---

void Logic::nt_FxPassGet() {
  FxLvGetReq().send(false);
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
  for (auto& [lv, level] : fxLvData.levels) {
    if (level.submited == FxLvScore::confirmed && !all) continue;
    request.scores[lv] = level.score;
    level.submited = FxLvScore::onItsWay;
  }
  if (!request.scores.empty()) request.send(false);
}
