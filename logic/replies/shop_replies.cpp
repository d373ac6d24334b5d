/*
 * Takes in the replies about shops and payments and the settings that the server controls, and
 * puts them into Logic, the ad manager, the revive configuration or the popup windows. Several
 * replies are kept only under a condition, so that a refusal, an empty list or a late repeat does
 * not replace good data. Replies that name pictures also start their downloads. ofShops hands out
 * the table that ties the functions to their commands, with no failure handlers.
 */
#include <algorithm>

#include "engine/stage/node.h"
#include "logic/config_revive.h"
#include "logic/ledger_batch.h"
#include "logic/replies/common.h"
#include "logic/screen_hooks.h"
#include "logic/share_pictures.h"
#include "net/replies/config_rsp.h"
#include "source/pelora/ad/ad_manager.h"

// The shops, the payments, and what the server sets.

namespace replies {
namespace {

// --- Shops and payments ---

void fruitShop(Logic& logic, const ResetShopRsp& reply) {
  constexpr int kWeek = 604800;  // what is no more than that is a length of time and no date
  logic.fruitShop = reply;
  if (reply.shopresttime >= 1) {
    // A reply of 3600 is not above 604800, so the stored time is set again unchanged; 1700000000
    // is above it and is taken as the new time.
    logic.setShopresettime(reply.shopresttime > kWeek ? reply.shopresttime : logic.getShopresetTime());
    logic.savetime();
  }
  logic.savefruitshop();
}

Ending turntable(Logic& logic, const DzpRsp& reply) {
  if (reply.getResult() == 0) logic.turntable = reply;
  return reply.getResult();
}

// A later submission may be on its way already, with more entries; only those of this one have arrived.
Ending ledgerConfirmed(Logic& logic, Message& message) {
  // The cast and the lookup both give null when the type is not the expected one. The ledger is
  // then left alone, as it is after a refusal, yet the message still ends as done.
  const auto* reply = dynamic_cast<const FeeToolRsp*>(message.obj.get());
  const LedgerBatch* batch = message.callback.target<LedgerBatch>();
  if (reply && reply->getResult() == 0 && batch) {
    logic.feeToolTemp = batch->entries;
    logic.feeTool.subTempData();
  }
  return kDone;
}

void payments(Logic& logic, const ChargeRsp& reply) {
  logic.chargeInfo.entries = reply.entries;
  logic.__savefile(SaveKind::payments);
  // The larger value wins, so a repeated reply adds nothing twice: gold 60 with payments of 100
  // gives 100, and gold 150 stays 150.
  logic.player.setGold(std::max(logic.player.getGold(), logic.getAllChargePrice()));
}

// --- What the server sets ---

void switches(Logic& logic, const ButtonControlRsp& reply) {
  // An empty list keeps the earlier switches and leaves the "controllist" timer scheduled. The
  // video limit below is applied either way.
  if (!reply.switches.empty()) {
    logic.buttonControl = reply;
    logic.timerNode->unschedule("controllist");
  }
  pelora::ad::ADManager::setCustomVideoLimitNum(reply.getVideoLimit());
}

void giftWindows(Logic& logic, ConfigRsp& reply) {
  // The list to download comes from the hook and not from the reply. Until a screen has set the
  // hook it returns null, and nothing is fetched.
  const ConfigRsp* pending = screenHooks().setPopupWindows(&reply);
  if (!pending) return;
  const auto fetch = [&logic](const std::string& name, const std::string& url) {
    if (!name.empty() && !url.empty()) logic.nt_download_file(name, url);
  };
  for (const auto& window : pending->items) {
    fetch(window->getIcon(), window->getIconUrl());
    fetch(window->getPicture(), window->getPictureUrl());
  }
}

void reviveOffers(Logic&, CfgReviveRsp& reply) { ConfigRevive::getInstance()->setNetConfig(&reply); }

// The buttons do not move while the game runs.
Ending mainButtons(Logic& logic, const ButtonStateRsp& reply) {
  // Only a stored list with buttons blocks later replies; after an empty one the next reply is
  // still taken.
  if (!logic.buttonState.buttons.empty()) return kQuiet;
  logic.buttonState = reply;
  return kDone;
}

void notices(Logic& logic, const PostRsp& reply) {
  if (reply.result == 0) logic.post.addData(reply);
}

void shareSettings(Logic& logic, const ShareRsp& reply) {
  if (reply.result != 0) return;
  logic.shareConfig = reply;
  // The file name is derived from the address alone, so whoever has the address can work out the
  // name again.
  for (const std::string& url : reply.pictures) logic.nt_download_file(sharePictureName(url), url);
}

// ledgerConfirmed stands here without the wrapper because it needs the whole message, whose
// callback carries the submitted batch.
constexpr Handler kGood[] = {
    {Command::fruitShop, with<fruitShop>},       {Command::turntable, with<turntable>},
    {Command::submitPaidItems, ledgerConfirmed}, {Command::payments, with<payments>},
    {Command::switches, with<switches>},         {Command::giftWindows, with<giftWindows>},
    {Command::reviveOffers, with<reviveOffers>}, {Command::mainButtons, with<mainButtons>},
    {Command::notices, with<notices>},           {Command::shareSettings, with<shareSettings>},
};

}  // namespace

Family ofShops() { return {kGood, {}}; }

}  // namespace replies
