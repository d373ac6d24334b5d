/*
 * Exchanges the progress of two events with the server, from the records actionInfo and fxBase.
 * Each submission carries the record's current values, not the differences since the last one.
 */
#include "logic/logic.h"
#include "net/requests/event_requests.h"

bool Logic::nt_subtmitActivity() {
  // Between two event days the old values must not be sent as the new day's. False means held
  // back; true also covers having nothing new to send.
  if (getHdNewday()) return false;
  if (!actionInfo.getDataChange()) return true;
  ActivitySubmitReq request;
  request.juice = actionInfo.getJuice();
  request.life = actionInfo.getLife();
  request.diamondbuy = actionInfo.getDiamondTime();
  request.guozibuy = actionInfo.getFruitTime();
  request.sharebuy = actionInfo.getShareTime();
  request.videobuy = actionInfo.getVideoTime();
  request.totaljuice = actionInfo.getTotalJuice();
  request.rewardlevel = actionInfo.getRewardLevel();
  request.joinbuy = actionInfo.getJoinBuy();
  request.send(false);
  return true;
}

void Logic::nt_FxDataGet() {
  // Set before sending, so that it cannot overwrite what the answer sets.
  setFuxianSumbitState(FuXianSubmitType::waiting);
  FxGetReq().send(false);
}

void Logic::nt_FxDataSubmit(bool showWaiting) {
  FxSubmitReq request;
  request.life = fxBase.getLife();
  request.sharelife = fxBase.getShareLife();
  request.videolife = fxBase.getVideoLife();
  request.diamondlife = fxBase.getDiamondLife();
  for (const int chest : fxBase.chests) {
    // Chests 1, 3 and 4 become "1#3#4"; no chests leave the text empty.
    if (!request.giftget.empty()) request.giftget += '#';
    request.giftget += std::to_string(chest);
  }
  request.send(showWaiting);
}
