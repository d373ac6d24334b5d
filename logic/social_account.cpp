/*
 * Moves a device from its guest to a social account, step by step, with the static fields of
 * ProtoBase deciding in whose name a request is made. The guest's last requests are queued first,
 * then the player takes over the account's identity, and after that side line progress is
 * submitted and the social data fetched. Without an account to move to, the guest keeps his
 * identity and only the later steps run. The other functions mark results for another upload,
 * compare the two records and claim the reward for binding.
 */
#include "logic/social_account.h"

#include <algorithm>

#include "framework/names/items.h"
#include "logic/claims.h"
#include "logic/logic.h"
#include "net/proto_base.h"
#include "net/requests/account_requests.h"

namespace {

// Chests, lives and maps that may not be on this device. Each is submitted again once it is there, and by
// then the player is his social account.
void fetchSideLineOfGuest(Logic& logic) {
  // The account id is captured now and compared when the answer arrives. If the player is somebody
  // else by then, nothing is submitted, so the guest's progress cannot land on a third player.
  const auto asAccount = [&logic, account = logic.serverRecord().getId()](auto submit) {
    return [&logic, account, submit](int) {
      if (logic.player.getId() == account) submit();
    };
  };
  logic.nt_FxPassGet(asAccount([&logic] {
    // The maps are marked as unsent before the submission starts, otherwise it could pass over
    // those marked as sent.
    submitSideMapsAgain(logic);
    logic.nt_FxMorePassSubmit(true);
  }));
  logic.nt_FxDataGet(asAccount([&logic] { logic.nt_FxDataSubmit(false); }));
}

// Asks in the guest's name.
void leaveGuest(Logic& logic) {
  const PlayerInfo& guest = logic.deviceRecord();
  const PlayerInfo& social = logic.serverRecord();
  // Without an id and a session key nothing can be asked in the guest's name, and the sender stays
  // as it was.
  if (guest.getId().empty() || guest.getSessionkey().empty()) return;
  ProtoBase::id = guest.getId();
  ProtoBase::wxid.clear();
  ProtoBase::sessionkey = (guest.getId() == social.getId() ? social : guest).getSessionkey();
  // The guest's side line is asked for before nt_cleandata makes the server forget him. With the
  // guest at level 12 and another player's account at 9 it is fetched; at equal levels it is not.
  if (guestLeadsOnSideLine(logic) && movesToAnotherPlayer(logic)) fetchSideLineOfGuest(logic);
  logic.nt_cleandata();
}

void becomeSocialAccount(Logic& logic) {
  const PlayerInfo& social = logic.serverRecord();
  PlayerInfo& player = logic.player;
  player.setId(social.getId());
  player.setWxId(social.getWxId());
  player.setWxHead(social.getWxHead());
  if (!social.getName().empty()) player.setName(social.getName());
  player.setSessionkey(social.getSessionkey());
  // The larger value is kept, so a reward noted under either identity is not claimed a second
  // time.
  player.setBindreward(std::max(player.getBindreward(), social.getBindreward()));
  player.setCreateDay(social.getCreateDay());
  // This comes last because it copies the identity from the player, which is complete only now.
  sendAs(player);
}

// Tree, friends, mail and shop
void fetchSocialData(Logic& logic) {
  logic.nt_fruitinfo(logic.player.getId());
  logic.nt_friendlist();
  logic.nt_sharebindlist();
  logic.nt_autofriendlist({}, true);
  logic.nt_msglist();
  logic.nt_resetshop_if(1);
}

}  // namespace

void sendAs(const PlayerInfo& player) {
  ProtoBase::id = player.getId();
  ProtoBase::wxid = player.getWxId();
  ProtoBase::wxname = player.getName();
  ProtoBase::wxhead = player.getWxHead();
  ProtoBase::sessionkey = player.getSessionkey();
}

void submitResultsAgain(Logic& logic) {
  if (logic.passList.records.empty()) return;
  for (const auto& [lv, rec] : logic.passList.records) rec->setisUp(PassRec::toBeSent);
  logic.__savefile(SaveKind::passList);
}

void submitSideMapsAgain(Logic& logic) {
  for (auto& [map, result] : logic.fxLvData.levels) result.submited = FxLvScore::toBeSent;
  logic.saveFxlvdata();
}

bool isSameAccount(const PlayerInfo& player, const PlayerInfo& other) {
  // Two empty ids do not count as equal, or two guests without an account would pass for the same
  // person.
  return !player.getWxId().empty() && player.getWxId() == other.getWxId();
}

bool movesToAnotherPlayer(Logic& logic) {
  const PlayerInfo& guest = logic.deviceRecord();
  const PlayerInfo& social = logic.serverRecord();
  return !social.getId().empty() && guest.getId() != social.getId() && !isSameAccount(guest, social);
}

bool guestLeadsOnSideLine(Logic& logic) {
  return logic.deviceRecord().getFxtoplv() > logic.serverRecord().getFxtoplv();
}

void moveToSocialAccount(Logic& logic) {
  if (!logic.serverRecord().getId().empty()) {
    // The order matters: leaveGuest sets the guest as the sender, and becomeSocialAccount then
    // puts the social account in his place for what follows.
    leaveGuest(logic);
    becomeSocialAccount(logic);
  }
  if (guestLeadsOnSideLine(logic)) {
    logic.nt_FxMorePassSubmit(true);
    if (logic.fxBase.getFlag()) logic.nt_FxDataSubmit(false);
  }
  fetchSocialData(logic);
}

// While a claim is noted the login's record decides, not another request.
void claimBindReward(Logic& logic) {
  // A value other than 0 means that the reward has been had, and a noted claim is not sent again.
  if (logic.player.getBindreward() != 0 || claims::isNoted(logic, Claim::binding)) return;
  claims::send(logic, {.kind = Claim::binding, .goods = {{Item::diamond, kBindReward}}},
               [](claims::Done done) { WxLoginReq().send(std::move(done), false); });
}

std::string forLog(const std::string& socialId) {
  constexpr size_t kShown = 3;
  if (socialId.empty()) return "";
  // An id of eight characters such as "abcdefgh" gives "...fgh". One of six or fewer gives just
  // "...", since three characters would be half of it or more.
  return "..." + (socialId.size() > 2 * kShown ? socialId.substr(socialId.size() - kShown) : "");
}
