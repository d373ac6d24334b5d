#include <algorithm>

#include "engine/base/log.h"
#include "framework/game_tj.h"
#include "framework/game_zone.h"
#include "framework/qm_user_default.h"
#include "logic/logic.h"
#include "logic/social_account.h"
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

bool isAnotherAccount(const PlayerInfo& player, const PlayerInfo& record) {
  return record.getCreateDay() != player.getCreateDay() ||
         (!record.getId().empty() && record.getId() != player.getId());
}

void leaveLastAccount(Logic& logic, const PlayerInfo& record, bool isAnother) {
  PlayerInfo& player = logic.player;
  if (player.getId().empty()) NetHead::getInstanse()->remove(record.getId());
  if (player.getName().empty()) player.setName(record.getName().empty() ? record.getId() : record.getName());
  logic.setOldName(player.getName());

  if (isAnother) {
    endUnlimitedEnergy(logic);
    logic.setNewPassCounts(0);
  } else {
    player.setStarreward(std::max(player.getStarreward(), record.getStarreward()));
  }
  const std::string socialId = logic.serverRecord().getId();
  if (!record.getId().empty() && !socialId.empty() && record.getId() != socialId) endUnlimitedEnergy(logic);
}

void takeIdentity(Logic& logic, const PlayerInfo& record) {
  PlayerInfo& player = logic.player;
  const auto firstKnown = [&](std::string PlayerInfo::*field) {
    if (const std::string& social = logic.serverRecord().*field; !social.empty()) return social;
    return (record.*field).empty() ? player.*field : record.*field;
  };
  player.setId(firstKnown(&PlayerInfo::id));
  player.setName(firstKnown(&PlayerInfo::name));
  player.setWxId(firstKnown(&PlayerInfo::wxid));
  player.setWxHead(firstKnown(&PlayerInfo::head));

  player.setloginTime(record.getloginTime());
  player.setSessionkey(record.getSessionkey());
  player.setLastLoginTime(record.getLastLoginTime());
  player.setFxtoplv(record.getFxtoplv());
  player.setTreeage(record.getTreeage());
  if (player.getBindreward() == 0) player.setBindreward(record.getBindreward());

  pelora::push::PushManager::addAlias(player.getId(), 1);
  pelora::push::PushManager::addTag({player.getId(), pelora::SysConfig::getInstance()->getPrjId()});
}

bool isAheadOfDevice(const Logic& logic, const PlayerInfo& record) {
  const int own = logic.player.getToplv();
  return own < record.getToplv() || logic.passList.records.empty() ||
         (own == record.getToplv() && !record.getWxId().empty());
}

void takeProgress(Logic& logic, const PlayerInfo& record) {
  constexpr int kLevelsOfTree = 12;
  engine::log("Logic::nt_userDate--------------------- reset ");
  PlayerInfo& player = logic.player;
  player.setToplv(record.getToplv());
  player.setStar(record.getStar());
  player.setTreelength(record.getTreelength());
  player.setDiamond(record.getDiamond());
  player.setFruit(record.getFruit());
  player.setStarreward(record.getStarreward());
  player.setTools(record.getTools());
  player.toolList = record.toolList;
  const int treeOfLevel = (std::max(record.getToplv(), 1) - 1) / kLevelsOfTree + 1;
  player.setTreeLv(std::min(std::max(record.getTreeLv(), treeOfLevel), logic.getLvLimit()));
  logic.setStartReward(record.getToplv());
  logic.setNeesSynData(true);
}

// This account may know none of them.
void submitResultsAgain(Logic& logic) {
  if (logic.passList.records.empty()) return;
  for (const auto& [lv, rec] : logic.passList.records) rec->setisUp(PassRec::toBeSent);
  logic.__savefile(SaveKind::passList);
}

// "2019-03-05 08:00:00" in UTC+8, as the server writes the day of an account's creation.
std::string serverMoment(uint64_t seconds) { return game_zone::format(seconds, "%Y-%m-%d %H:%M:%S"); }

// An account that was made by this very login, or the first one on this device.
void reportRegistration(const PlayerInfo& account) {
  QMUserDefault& settings = *QMUserDefault::getInstance();
  if (serverMoment(account.getloginTime()) != account.getCreateDay() &&
      settings.getIntegerForKey("register") != 0)
    return;
  settings.setIntegerForKey("register", 1);
  settings.save();
  engine::log("new register succ");
  GameTJ::event("register", account.getId());
}

void fetchOwnData(Logic& logic) {
  const PlayerInfo& player = logic.player;
  if (!player.getWxHead().empty()) logic.nt_download_head(player.getId(), player.getWxHead());
  logic.skinInfo.unlockByLevel(player.getToplv());
  logic.nt_skininfo(player.getId());
  logic.nt_friends_treetime();
  logic.nt_getDailyTask();
  logic.nt_getTimeTask();
}

bool guestLeadsOnSideLine(Logic& logic) {
  return logic.deviceRecord().getFxtoplv() > logic.serverRecord().getFxtoplv();
}

void forgetSideLine(Logic& logic) {
  logic.fxBase = {};
  logic.fxLvData = {};
}

void changeSideLine(Logic& logic) {
  if (!guestLeadsOnSideLine(logic)) {
    logic.savefile("fxlvdata.dt", "", false);
    forgetSideLine(logic);
    logic.nt_FxDataGet();
    logic.nt_FxPassGet();
  }
  logic.fxRanks.clear();
  logic.fxRanksB.clear();
}

void adoptSocialAccount(Logic& logic) {
  const PlayerInfo& social = logic.serverRecord();
  const PlayerInfo& guest = logic.deviceRecord();
  PlayerInfo& player = logic.player;
  // Without an account to move to, the device's own is all that the player has.
  if (!social.getId().empty()) {
    if (!guest.getId().empty() && !guest.getSessionkey().empty()) clearGuestOnServer(logic);
    player.setId(social.getId());
    player.setWxId(social.getWxId());
    player.setWxHead(social.getWxHead());
    if (!social.getName().empty()) player.setName(social.getName());
    sendAsSocialAccount(logic);
    // The server has just lost the guest's levels: they must not wait on this device for the next upload.
    if (player.getToplv() > social.getToplv() && !logic.getNeesSynData()) logic.nt_submitdata(true, true);
  }
  logic.nt_sumbitZbInfo();
  if (guestLeadsOnSideLine(logic)) submitSideLine(logic);
  logic.setIsLogin(true);
  fetchSocialData(logic);
}

}  // namespace

void Logic::nt_userDate(PlayerInfo record) {
  const PlayerInfo& social = serverRecord();
  const PlayerInfo& account = social.getId().empty() ? record : social;  // as the statistics know it

  const bool isAnother = isAnotherAccount(player, record);
  leaveLastAccount(*this, record, isAnother);
  takeIdentity(*this, record);
  const bool takesProgress = isAheadOfDevice(*this, record);
  if (takesProgress) takeProgress(*this, record);
  player.setGold(std::max(player.getGold(), record.getGold()));
  submitResultsAgain(*this);

  sendAs(player);
  setAutotime(static_cast<int64_t>(player.getloginTime()));
  saveplayer();
  reportRegistration(account);

  fetchOwnData(*this);
  if (isAnother) changeSideLine(*this);
  player.setFxtoplv(std::max(player.getFxtoplv(), social.getFxtoplv()));
  if (takesProgress) nt_getdata();
  if (!record.getWxId().empty() || (!takesProgress && !social.getWxId().empty())) adoptSocialAccount(*this);

  signInfo = {};
  nt_getSignInfo(false);
  nt_main_button();
  nt_dzp();
  pelora::pay::PayManager::reportUserGameInfo(player.getId(), player.getName(), player.getToplv(), "", "", "",
                                              0, 0, "");
  GameTJ::login(account.getId());
  bindwx_reward();
  setBindUserId("");
  dispatchEventDelay(Event::goodsChanged, 0);
  setIsLogin(true);
}

void Logic::cleanLocalInfo() {
  player.clearPlayerDataExcEnegy();
  stageReward.states.clear();
  passList.records.clear();
  friends = {};
  autoFriends = {};
  branchList.branches.clear();
  lvRanks.clear();
  msgList.messages.clear();
  fruitShop.entries.clear();

  for (const char* file :
       {"player.dt", "passlist.dt", "friendlist.dt", "branchlist.dt", "time.dt", "functime.dt",
        "fruitshop.dt", "invitefriendlist.dt", "autofriendlist.dt", "fxlvdata.dt", "skininfo.dt"})
    savefile(file, "", false);

  forgetSideLine(*this);
  skinInfo = {};
  skinInfo.init();
  deviceRecord() = {};
  serverRecord() = {};
  signInfo = {};
  platformUser() = {};
  sendAs({});
}
