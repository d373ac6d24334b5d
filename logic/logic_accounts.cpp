/*
 * Hands the device's player over to the record a login brought, and clears the device when he
 * leaves it. nt_userDate first judges two things against the player still in place: whether the
 * record is another account's, and whether its progress replaces the device's. The helpers then
 * rewrite logic.player step by step, so they get both answers as flags and can't work them out
 * again. Once the merged player is saved, the requests for the rest of his data go out.
 * cleanLocalInfo does the reverse and leaves blank records for the next login.
 */
#include <algorithm>

#include "Classes/config/level_groups.h"
#include "engine/base/log.h"
#include "framework/game_tj.h"
#include "framework/qm_user_default.h"
#include "logic/credits.h"
#include "logic/juice_event.h"
#include "logic/logic.h"
#include "logic/own_records.h"
#include "logic/record_arrived.h"
#include "logic/social_account.h"
#include "logic/stay.h"
#include "logic/uploads.h"
#include "net/downloads.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/pay/pay_manager.h"
#include "source/pelora/push/push_manager.h"

// The player on this device takes in the record that a login has chosen (replies/login_reply.cpp). The steps
// stand in their order.

namespace {

// Unlimited energy belongs to who got it; the next player starts with full lives.
void endUnlimitedEnergy(Logic& logic) {
  if (!logic.isUnlimitEnegy()) return;
  logic.setUnlimittime(0);
  logic.player.setEnegy(logic.getEnegyMax());
  logic.savetime();
}

// isSameAccount has the first word. After that a different creation day is enough, or a different
// id; a record without an id is judged by its day alone.
bool isAnotherAccount(const PlayerInfo& player, const PlayerInfo& record) {
  if (isSameAccount(player, record)) return false;
  return record.getCreateDay() != player.getCreateDay() ||
         (!record.getId().empty() && record.getId() != player.getId());
}

// One record counts as a whole: with the higher sum of each, what was spent would come back beside what it
// has bought.
bool isAheadOfDevice(const Logic& logic, const PlayerInfo& record, bool isAnother) {
  // The same account keeps the device's progress if its level is higher, or if levels are equal
  // and goods are still unconfirmed. For another account this line is passed over.
  const int own = logic.player.getToplv(), theirs = record.getToplv();
  if (!isAnother && (own > theirs || (own == theirs && hasUnconfirmedGoods(logic)))) return false;
  // A device without pass records takes any record that gets this far. With some, level 12 here
  // against 10 there stays 12, even for another account; at 12 against 12 the record needs a wx id
  // to win.
  return own < theirs || logic.passList.records.empty() || (own == theirs && !record.getWxId().empty());
}

// Must run before takeIdentity, because it reads the id and name of the player who is leaving.
void leaveLastAccount(Logic& logic, const PlayerInfo& record, bool isAnother) {
  PlayerInfo& player = logic.player;
  if (player.getId().empty()) NetHead::getInstanse()->remove(record.getId());
  // Filled in before setOldName, so that the old name falls back to the record's name, and then to
  // its id.
  if (player.getName().empty()) player.setName(record.getName().empty() ? record.getId() : record.getName());
  logic.setOldName(player.getName());

  if (isAnother) {
    endUnlimitedEnergy(logic);
    logic.setNewPassCounts(0);
  } else {
    // This counts where the device keeps its progress; takeProgress sets the record's own value
    // afterwards.
    player.setStarreward(std::max(player.getStarreward(), record.getStarreward()));
  }
  const std::string socialId = logic.serverRecord().getId();
  if (!record.getId().empty() && !socialId.empty() && record.getId() != socialId) endUnlimitedEnergy(logic);
}

// Each text field comes from the first of social, record and player that has it, so an empty field
// doesn't wipe a known one. With no name in social, "B" in record and "C" on the device, the name
// becomes "B". A caller who wants the record to lead passes a blank social.
void takeIdentity(Logic& logic, const PlayerInfo& record, const PlayerInfo& social, bool isAnother) {
  PlayerInfo& player = logic.player;
  const auto firstKnown = [&](std::string PlayerInfo::*field) {
    if (!(social.*field).empty()) return social.*field;
    return (record.*field).empty() ? player.*field : record.*field;
  };
  player.setId(firstKnown(&PlayerInfo::id));
  player.setName(firstKnown(&PlayerInfo::name));
  player.setWxId(firstKnown(&PlayerInfo::wxid));
  player.setWxHead(firstKnown(&PlayerInfo::head));
  player.setCreateDay(firstKnown(&PlayerInfo::createDay));

  // The session belongs to this login, so it comes from the record even where social supplied the
  // id.
  player.setloginTime(record.getloginTime());
  player.setSessionkey(record.getSessionkey());
  player.setLastLoginTime(record.getLastLoginTime());
  player.setFxtoplv(isAnother ? record.getFxtoplv() : std::max(player.getFxtoplv(), record.getFxtoplv()));
  player.setTreeage(record.getTreeage());
  // For the same account a reward already marked on the device stays marked: 1 here and 0 there
  // gives 1.
  const int isRewarded = (social.getId().empty() ? record : social).getBindreward();
  player.setBindreward(isAnother ? isRewarded : std::max(player.getBindreward(), isRewarded));

  // After setId, since alias and tag are made from the new id.
  pelora::push::PushManager::addAlias(player.getId(), 1);
  pelora::push::PushManager::addTag({player.getId(), pelora::SysConfig::getInstance()->getPrjId()});
}

void takeProgress(Logic& logic, const PlayerInfo& record, bool isAnother) {
  engine::log("Logic::nt_userDate--------------------- reset ");
  PlayerInfo& player = logic.player;
  // Has to stand before setToplv, which would make the two levels equal.
  if (isAnother || player.getToplv() < record.getToplv()) logic.setStartReward(record.getToplv());
  player.setToplv(record.getToplv());
  player.setStar(record.getStar());
  player.setTreelength(record.getTreelength());
  player.setDiamond(record.getDiamond());
  player.setFruit(record.getFruit());
  player.setStarreward(record.getStarreward());
  player.setTools(record.getTools());
  player.toolList = record.toolList;
  // The tree is at least as high as the level implies. If kStagesOfTreeLevel were 20, level 40
  // would give 39 / 20 + 1 = 2 and level 41 would give 3; level 0 is treated as 1. The limit on
  // the next line has the last word.
  const int treeOfLevel = (std::max(record.getToplv(), 1) - 1) / kStagesOfTreeLevel + 1;
  player.setTreeLv(std::min(std::max(record.getTreeLv(), treeOfLevel), logic.getLvLimit()));
  logic.setNeesSynData(true);
}

// An account that was made by this very login, or the first one on this device.
void reportRegistration(const PlayerInfo& account) {
  QMUserDefault& settings = *QMUserDefault::getInstance();
  // A new account is reported whatever the setting says; a known one only while "register" is
  // still 0.
  if (!isNewAccount(account) && settings.getIntegerForKey("register") != 0) return;
  settings.setIntegerForKey("register", 1);
  settings.save();
  engine::log("new register succ");
  GameTJ::event("register", account.getId());
}

// Reads id, head and level from logic.player, so identity and progress must be settled before.
void fetchOwnData(Logic& logic) {
  const PlayerInfo& player = logic.player;
  if (!player.getWxHead().empty()) logic.nt_download_head(player.getId(), player.getWxHead());
  logic.skinInfo.unlockByLevel(player.getToplv());
  logic.nt_skininfo(player.getId());
  logic.nt_friends_treetime();
  logic.nt_getDailyTask();
  logic.nt_getTimeTask();
}

void forgetSideLine(Logic& logic) {
  logic.fxBase = {};
  logic.fxLvData = {};
  logic.setFxAddLife(0);
}

void changeSideLine(Logic& logic) {
  // A leading guest sends his maps and keeps them. Otherwise file and memory are emptied before
  // the requests, so that nothing of the old side line mixes with the replies. The rankings go in
  // both cases.
  if (guestLeadsOnSideLine(logic)) {
    submitSideMapsAgain(logic);
  } else {
    logic.wipefile("fxlvdata.dt");
    forgetSideLine(logic);
    logic.nt_FxDataGet();
    logic.nt_FxPassGet();
  }
  logic.fxRanks.clear();
  logic.fxRanksB.clear();
}

}  // namespace

// The record is a copy, so changing the player can't alter it; social refers to the server record
// itself.
void Logic::nt_userDate(PlayerInfo record) {
  const PlayerInfo& social = serverRecord();
  const PlayerInfo& account = social.getId().empty() ? record : social;  // as the statistics know it

  // Both answers are needed before takeIdentity: with the new id in place, the player would look
  // like the record's own.
  const bool isAnother = isAnotherAccount(player, record);
  const bool takesProgress = isAheadOfDevice(*this, record, isAnother);
  leaveLastAccount(*this, record, isAnother);
  // While a guest's results are still to be fetched, he is the guest; they take him to his social account.
  const bool fetchesAsGuest = takesProgress && record.getWxId().empty();
  takeIdentity(*this, record, fetchesAsGuest ? PlayerInfo() : social, isAnother);
  if (takesProgress) takeProgress(*this, record, isAnother);
  player.setGold(std::max(player.getGold(), record.getGold()));
  recordArrived(*this);
  submitResultsAgain(*this);
  if (!social.getId().empty())  // a guest's maps go with him
    player.setFxtoplv(std::max({player.getFxtoplv(), social.getFxtoplv(), deviceRecord().getFxtoplv()}));

  sendAs(player);
  setAutotime(static_cast<int64_t>(player.getloginTime()));
  // Identity, progress, gold and side level are merged by now, so this is the state that gets
  // stored.
  saveplayer();
  reportRegistration(account);

  fetchOwnData(*this);
  // Who leads as a guest stays the same player, but the side line may be his account's.
  if (isAnother || movesToAnotherPlayer(*this)) changeSideLine(*this);
  if (isAnother) {
    forgetJuiceEvent(*this);
    forgetActivity(*this);
  }
  if (takesProgress) nt_getdata();
  // Moves on if the record has a wx id, or if the device kept its progress and the server's record
  // has one. A guest whose progress was just taken waits for his results.
  if (!record.getWxId().empty() || (!takesProgress && !social.getWxId().empty())) moveToSocialAccount(*this);

  signInfo = {};
  nt_getSignInfo(false);
  nt_main_button();
  nt_dzp();
  pelora::pay::PayManager::reportUserGameInfo(player.getId(), player.getName(), player.getToplv(), "", "", "",
                                              0, 0, "");
  // The statistics get the account's id, which differs from the player's while he still fetches as
  // a guest.
  GameTJ::login(account.getId());
  setBindUserId("");
  dispatchEventDelay(Event::goodsChanged, 0);
  // Until this is set, showAd holds back ads that payers don't get, except the one at the start.
  setIsLogin(true);
  followLogin(*this);
}

void Logic::cleanLocalInfo() {
  notePlayerLeft();
  // Later these three would be the next player's.
  creditAll(*this);
  endUnlimitedEnergy(*this);
  setNewPassCounts(0);
  player.clearPlayerDataExcEnegy();
  stageReward.states.clear();
  passList.records.clear();
  friends = {};
  autoFriends = {};
  branchList.branches.clear();
  lvRanks.clear();
  fxRanks.clear();
  fxRanksB.clear();
  msgList.messages.clear();
  fruitShop.entries.clear();

  // The saved copies go along with the members. As "fxlvdata.dt" is among them, forgetSideLine
  // below has only memory to reset.
  for (const char* file :
       {"player.dt", "passlist.dt", "friendlist.dt", "branchlist.dt", "time.dt", "functime.dt",
        "fruitshop.dt", "invitefriendlist.dt", "autofriendlist.dt", "fxlvdata.dt", "skininfo.dt"})
    wipefile(file);

  forgetSideLine(*this);
  forgetJuiceEvent(*this);
  forgetActivity(*this);
  xtRewards.clear();
  skinInfo = {};
  skinInfo.init();
  deviceRecord() = {};
  // nt_userDate prefers this record's id and name to those of the login, so a leftover could give
  // the next player the last one's identity.
  serverRecord() = {};
  signInfo = {};
  platformUser() = {};
  sendAs({});
}
