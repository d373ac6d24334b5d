#include <algorithm>

#include "framework/game_tj.h"
#include "logic/record_arrived.h"
#include "logic/replies/common.h"
#include "logic/screen_hooks.h"
#include "logic/social_account.h"
#include "logic/stay.h"
#include "logic/uploads.h"
#include "net/proto_base.h"

// The reply to the login decides who the player is from now on. It chooses between the account that it
// brings, the player on this device, and the guest that he was before a social login (deviceRecord), and
// hands its choice to Logic::nt_userDate.

namespace replies {
namespace {

bool isSocialLogin(const Logic& logic) { return logic.getlogintype() == 1; }

// A time that can't be true would stop every clock that counts from it.
void takeTimes(Logic& logic, LoginRsp& reply) {
  constexpr uint64_t kLatest = uint64_t{1} << 32;
  constexpr uint64_t kYear = 31536000;
  PlayerInfo& account = reply.player;
  if (account.getloginTime() > kLatest) account.setloginTime(0);
  const uint64_t now = account.getloginTime();
  if (reply.lastlogintime > std::min(kLatest, now + kYear)) reply.lastlogintime = now;
  account.setLastLoginTime(reply.lastlogintime);

  logic.player.setloginTime(now);
  logic.player.setLastLoginTime(reply.lastlogintime);
  logic.setAutotime(static_cast<int64_t>(now));
  logic.setShopresetTime(static_cast<int64_t>(reply.shopresttime));
  logic.setResettime(static_cast<int64_t>(reply.resettime));
}

// A device that had no account goes on in the one that its first login makes: that is the same player. That
// login's reply may have been lost, so it is enough that nobody has played there.
void takeFirstAccount(PlayerInfo& player, const PlayerInfo& account) {
  const bool isUntouched = account.getToplv() == 0 && account.getFxtoplv() <= 1 && account.getGold() == 0 &&
                           account.getDiamond() == 0 && account.getFruit() == 0 &&
                           account.toolList.list.empty();
  if (player.getId().empty() && (isNewAccount(account) || isUntouched)) player.setId(account.getId());
  if (player.getId() == account.getId() && player.getCreateDay().empty())
    player.setCreateDay(account.getCreateDay());
}

// As after it was set back to a copy, or began anew. Stars that it has not confirmed yet don't tell: another
// phone may have brought it newer goods.
void bringBackWhatServerLost(Logic& logic, const PlayerInfo& account) {
  if (account.getStar() < confirmedStars(logic)) forgetConfirmedGoods();
  if (account.getStar() < logic.player.getStar()) submitResultsAgain(logic);
  if (account.getFxtoplv() < logic.player.getFxtoplv()) submitSideMapsAgain(logic);
}

// A running game, or a bound player who starts it again, has all he needs but the session.
bool needsOnlySession(Logic& logic) {
  return logic.getIsLogin() || (!isSocialLogin(logic) && logic.platformUser().getUid().empty() &&
                                logic.isBindedWx() && !logic.passList.records.empty());
}

void adoptSession(Logic& logic, const LoginRsp& reply) {
  logic.player.setId(reply.player.getId());
  if (logic.player.getBindreward() == 0) logic.player.setBindreward(reply.player.getBindreward());
  logic.player.setSessionkey(reply.sessionkey);
  ProtoBase::id = reply.player.getId();
  ProtoBase::sessionkey = reply.sessionkey;
  logic.nt_getSignInfo(false);
  GameTJ::login(logic.player.getId());
  followLogin(logic);
}

// The first half of a social login: the device's guest is only noted, to be compared with the social
// account and cleared after it.
void noteGuest(Logic& logic, const LoginRsp& reply) {
  const PlayerInfo& account = reply.player;
  const PlayerInfo& player = logic.player;
  PlayerInfo& guest = logic.deviceRecord();
  if (player.getToplv() < account.getToplv() || logic.isBindedWx()) {
    guest = account;
  } else {
    guest = player;
    if (player.getId().empty()) guest.setId(account.getId());
  }
  guest.setLastLoginTime(reply.lastlogintime);
  guest.setSessionkey(reply.sessionkey);
}

// A plain login as a guest: whoever is further leads, and no money is lost.
void continueAsGuest(Logic& logic, const LoginRsp& reply) {
  const PlayerInfo& account = reply.player;
  const PlayerInfo& player = logic.player;
  PlayerInfo& guest = logic.deviceRecord();
  if (player.getId() == account.getId()) {
    guest = player.getToplv() < account.getToplv() ? account : player;
  } else if (player.getToplv() <= account.getToplv() || logic.isBindedWx()) {
    guest = account;
  } else {
    guest = player;
    guest.setId(account.getId());
    guest.setName(account.getName());
    guest.setCreateDay(account.getCreateDay());
  }
  guest.setSessionkey(reply.sessionkey);
  guest.setLastLoginTime(reply.lastlogintime);
  guest.setDiamond(std::max(player.getDiamond(), account.getDiamond()));
  guest.setFruit(std::max(player.getFruit(), account.getFruit()));
  guest.setGold(std::max(player.getGold(), account.getGold()));
  logic.nt_userDate(guest);
}

// These two tell whether the login is complete; if not, a second login or the player's choice follows.

bool takeGuestAccount(Logic& logic, const LoginRsp& reply) {
  if (logic.deviceRecord().getId() == reply.player.getId()) {
    logic.deviceRecord().setSessionkey(reply.sessionkey);
    if (isSocialLogin(logic)) return false;
    logic.nt_userDate(reply.player);
  } else if (isSocialLogin(logic)) {
    noteGuest(logic, reply);
    return logic.getIsNewWx();
  } else {
    continueAsGuest(logic, reply);
  }
  return true;
}

bool takeSocialAccount(Logic& logic, const LoginRsp& reply) {
  const PlayerInfo& account = reply.player;
  const PlayerInfo& guest = logic.deviceRecord();
  PlayerInfo& social = logic.serverRecord();
  const bool isOther = account.getId() != guest.getId() && !isSameAccount(account, guest);
  const bool isChoice = isOther && account.getToplv() >= 1 && guest.getToplv() >= 1;
  social = account;
  if (isChoice) {
    screenHooks().showMergeUserTip();
    logic.stop_trylogin();
  } else {
    social.setGold(std::max(account.getGold(), guest.getGold()));
    logic.nt_userDate(isOther && account.getToplv() < guest.getToplv() ? guest : social);
  }
  if (!social.getWxHead().empty()) logic.nt_download_head(social.getId(), social.getWxHead());
  return !isChoice;
}

Ending login(Logic& logic, LoginRsp& reply) {
  takeTimes(logic, reply);
  const PlayerInfo& account = reply.player;
  takeFirstAccount(logic.player, account);
  bringBackWhatServerLost(logic, account);

  if (needsOnlySession(logic)) {
    adoptSession(logic, reply);
    return kQuiet;
  }
  if (!(account.getWxId().empty() ? takeGuestAccount(logic, reply) : takeSocialAccount(logic, reply)))
    return kQuiet;

  if (logic.getShopresettime() != logic.getShopresetTime()) {
    logic.setShopresettime(0);  // new offers are due
    logic.savetime();
  }
  return kDone;
}

constexpr Handler kGood[] = {{Command::login, with<login>}};

}  // namespace

Family ofLogin() { return {kGood, {}}; }

}  // namespace replies
