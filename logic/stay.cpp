/*
 * Ends one stay and catches up with the server in the next. The first function strips the
 * account's state from Logic and then starts the first requests again; the others run once a login
 * has given a session, and send before they fetch.
 */
#include "logic/stay.h"

#include "framework/names/ad_positions.h"
#include "framework/pelora_sdk.h"
#include "logic/activity_score.h"
#include "logic/credits.h"
#include "logic/logic.h"
#include "logic/screen_hooks.h"
#include "logic/social_account.h"
#include "logic/uploads.h"
#include "net/net.h"

void endStay(Logic& logic) {
  if (!logic.timerNode) return;  // the game has not begun
  creditAll(logic);
  screenHooks().restartFTUE();
  PeloraSdk::closeAd(AdPosition::levelReadyNative);

  logic.stop_trylogin();
  logic.setlogintype(0);
  logic.platformUser() = {};
  logic.deviceRecord() = {};
  logic.serverRecord() = {};
  // The key is emptied before sendAs() gets the player, so the ended session is not handed on with
  // him.
  logic.player.setSessionkey("");
  sendAs(logic.player);
  ProtoBase::id.clear();  // from now on only a login is sent
  logic.scheduleFirstRequests();
}

void submitWhatServerLacks(Logic& logic) {
  if (hasUnconfirmedGoods(logic) || hasUnconfirmedResults(logic)) logic.nt_submitdata(true, false);
  logic.nt_FxMorePassSubmit(false);
  logic.nt_sumbitZbInfo();
}

void followLogin(Logic& logic) {
  submitWhatServerLacks(logic);
  submitScoreAgain(logic);
  logic.bindwx_reward();
  // A getData request that is still awaited is not doubled.
  if (lacksResults(logic) && !Net::getInstanse()->awaits(Command::getData)) logic.nt_getdata();
}
