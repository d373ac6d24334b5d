/*
 * Shows whether a free video can be watched now, and starts it. The display is refreshed through
 * update(), so the countdown runs on and the button appears while the dialog is open.
 */
#include "Classes/scene/offers/tip_ad.h"

#include "framework/names/ad_positions.h"
#include "logic/logic.h"

bool TipAd::init() {
  if (!BaseDialog::init()) return false;
  setTouchEnabled(true);
  ui_ = loadContent("ui/mrzs");
  ui_.onClick("close", [this] { closeLayer(); });
  ui_.onClick("btn_hq3", [this] { watchVideo(); });
  updataUI();
  scheduleUpdate(0, 1);
  return true;
}

void TipAd::updataUI() {
  int seconds = 0, count = 0, limit = 0;
  const bool isOffered = Logic::getInstance()->getXgSt(seconds, count, limit);
  // Not offered has two causes: if the count equals the limit, msg_1 shows; otherwise it is a
  // pause, and 125 seconds fill msg_2 with 2 and 5.
  const bool pauses = !isOffered && count != limit;
  ui_.show("btn_hq3", isOffered);
  ui_.show("msg_1", !isOffered && !pauses);
  ui_.show("msg_2", pauses);
  ui_.show("msg_3", pauses);
  ui_.show("msg_4", isOffered);
  ui_.fill("msg_2", {seconds / 60, seconds % 60});
  ui_.fill("msg_3", {count, limit});
  ui_.fill("msg_4", {count, limit});
}

void TipAd::watchVideo() {
  Logic& logic = *Logic::getInstance();
  // Without a video the dialog stays open and nothing is recorded.
  if (!logic.isAdReady(AdPosition::homeVideo, false)) return showtip("ad_not_ready");
  logic.showAd(3);  // the main screen hears of its end, and pays
  logic.recXgSt();
  logic.savetime();
  logic.up_click("pigeon_gift", "2");
  removeFromParent();
}
