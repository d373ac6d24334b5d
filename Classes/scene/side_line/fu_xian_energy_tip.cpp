/*
 * Gives the player one more life in either of two orders. A share or a video adds the life at once
 * through grantingLife(), and the server is told afterwards. A purchase first submits the raised
 * number to the server, and payForLife() takes the diamonds and adds the life only when the reply
 * is in. hasNewLife_ ties both to the dialog: it lets the server's answer close it, or ends the
 * wait behind a purchase.
 */
#include "Classes/scene/side_line/fu_xian_energy_tip.h"

#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/play/level_screens.h"
#include "Classes/scene/side_line/side_progress.h"
#include "framework/names/ad_positions.h"
#include "framework/names/share_kinds.h"
#include "logic/after_reply.h"
#include "logic/busy_waits.h"
#include "logic/logic.h"
#include "net/net.h"
#include "net/requests/event_requests.h"

namespace {

constexpr int kUsualPrice = 50;
constexpr float kBuyToMiddle = 138;

FxBaseInfo& record() { return logic().fxBase; }

// A configured price below 1 counts as none, and 50 is used.
int price() { return record().getDiamondPrice() >= 1 ? record().getDiamondPrice() : kUsualPrice; }
void addLife() {
  record().setLife(record().getLife() + 1);
  record().setDataChange(true);
}
void report(const char* way) { logic().up_click("extra_extrachance", way); }

// The server has one life more for the player. By now he may have spent his diamonds, or be somebody else.
bool payForLife(const std::string& playerId, int price) {
  // If the player has changed or the record's flag is down, nothing is paid, added or submitted.
  if (logic().player.getId() != playerId || !record().getFlag()) return false;
  const bool canPay = logic().player.getDiamond() >= price;
  if (canPay) {
    logic().player.addDiamond(-price);
    report("diamond");
    addLife();
  }
  logic().nt_FxDataSubmit(false);  // for one without the life may have followed, or has to
  return canPay;
}

}  // namespace

bool FuXianEnergyTip::init() {
  if (!BaseDialog::init()) return false;
  ui_ = loadContent("ui/fx_hdcgcs");
  ui_.onClick("btn_guanbi", [this] { closeLayer(); });
  ui_.onClick("btn_fz", [this] { onClickShare(); });
  ui_.onClick("btn_hq", [this] { onClickBuy(); });
  ui_.onClick("btn_video", [this] { onClickVideo(); });
  for (const char* button : {"btn_fz", "btn_hq", "btn_video"}) pulse(ui_.find(button));
  // Taken before the first resetButtons(), which moves the button and reckons from this value each
  // time, so repeated calls don't make it drift.
  buyBesideOther_ = ui_.find("btn_hq")->x();
  ui_.setText("num_zs", price());
  resetButtons();
  return true;
}

void FuXianEnergyTip::resetButtons() {
  const bool hasVideo = record().getVideoLife() > 0 && logic().isVedioAdReady(AdPosition::sideLineLifeVideo);
  // At most one of the two free ways is shown, and the video comes first. With neither, the buy
  // button moves 138 to the left.
  const bool hasShare = !hasVideo && record().getShareLife() > 0 && logic().is_share();
  ui_.show("btn_video", hasVideo);
  ui_.show("btn_fz", hasShare);
  ui_.find("btn_hq")->setX(buyBesideOther_ - (hasVideo || hasShare ? 0 : kBuyToMiddle));
}

// The life is the player's whatever has become of the dialog. What waits for it goes with the dialog.
std::function<void(bool)> FuXianEnergyTip::grantingLife() {
  // isTaken is set through the reference only if the dialog is still open and has an afterLife.
  // Otherwise it stays false, and the submission is made below.
  const auto handOver = whileOpen([this](bool& isTaken) {
    resetButtons();
    hasNewLife_ = true;
    isTaken = afterLife != nullptr;
    if (afterLife) afterLife();
  });
  return [handOver](bool showsWaiting) {
    // The life is added before the handover, so that afterLife already finds it in the record.
    addLife();
    bool isTaken = false;
    handOver(isTaken);
    if (!isTaken) logic().nt_FxDataSubmit(showsWaiting);
  };
}

void FuXianEnergyTip::onClickShare() {
  const auto onShared = [grantLife = grantingLife()] {
    report("share");
    if (!Logic::ifHaveNet()) return;
    // The count must go down before grantLife(), which refreshes the buttons from it. Without a
    // network this point isn't reached, and the share isn't used up.
    record().setShareLife(record().getShareLife() - 1);
    grantLife(true);
  };
  logic().nt_wxshare("fx_getlife", ShareKind::sideLineLife, onShared, false);
}

void FuXianEnergyTip::onClickBuy() {
  if (!Logic::ifHaveNet()) return showtip("activity_enter");
  if (logic().player.getDiamond() < price()) {
    if (Node* shop = level_screens::itemShop({})) addToScene(shop, 33344, 0);
    return;
  }
  // The last purchase may still succeed.
  const bool isBuying = Net::getInstanse()->awaits(Command::submitSideLineData);
  if (isBuying || !record().getFlag()) return showtipShortTime("net_busy");
  // Cleared so that only this purchase can end the wait below, not a life won earlier in the same
  // dialog.
  hasNewLife_ = false;
  // Player and price are fixed at the tap, since both may differ when the reply comes. Only tell
  // depends on the open dialog; the payment goes through without it.
  const auto pay = [playerId = logic().player.getId(), price = price(),
                    tell = whileOpen([this] { hasNewLife_ = true; })] {
    if (payForLife(playerId, price)) tell();
  };
  engine::Node* page = logic().activityWaitPage(this);
  // The submission runs ahead of the record: with 2 lives it says 3, while the record keeps 2
  // until the payment.
  side_line::submissionOf(record().getLife() + 1).send(finishingWith(pay, {}), false);
  const auto goOn = [this] {
    if (afterLife) afterLife();
    removeFromParent();
  };
  waitBehind(
      page, [this] { return hasNewLife_; }, goOn);
}

void FuXianEnergyTip::onClickVideo() {
  if (!logic().isVedioAdReady(AdPosition::sideLineLifeVideo)) return showtip("ad_not_ready");
  report("ad");
  logic().showVedioAd(AdPosition::sideLineLifeVideo, "0", [grantLife = grantingLife()] {
    record().setVideoLife(record().getVideoLife() - 1);
    grantLife(false);
  });
  // Asks again whether a video is ready, now that one has been started.
  resetButtons();
}

void FuXianEnergyTip::initEvt() {
  onEvent(Command::submitSideLineData, [this](int) {
    const bool isBuying = childByName("waitlayer") != nullptr;  // that has an end of its own
    if (isBuying || !hasNewLife_) return;
    if (isOpen() && afterLife) afterLife();
    closeLayer();
  });
}
