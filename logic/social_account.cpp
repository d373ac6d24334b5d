#include "logic/social_account.h"

#include "framework/names/items.h"
#include "logic/claims.h"
#include "logic/logic.h"
#include "net/proto_base.h"
#include "net/requests/account_requests.h"

namespace {

// Asks in the guest's name.
void clearGuestOnServer(Logic& logic) {
  const PlayerInfo& guest = logic.deviceRecord();
  const PlayerInfo& social = logic.serverRecord();
  if (guest.getId().empty() || guest.getSessionkey().empty()) return;
  ProtoBase::id = guest.getId();
  ProtoBase::wxid.clear();
  ProtoBase::sessionkey = (guest.getId() == social.getId() ? social : guest).getSessionkey();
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
  player.setBindreward(social.getBindreward());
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

bool guestLeadsOnSideLine(Logic& logic) {
  return logic.deviceRecord().getFxtoplv() > logic.serverRecord().getFxtoplv();
}

void moveToSocialAccount(Logic& logic) {
  if (!logic.serverRecord().getId().empty()) {
    clearGuestOnServer(logic);
    becomeSocialAccount(logic);
  }
  if (guestLeadsOnSideLine(logic)) {
    logic.nt_FxMorePassSubmit(true);
    logic.nt_FxDataSubmit(false);
  }
  fetchSocialData(logic);
}

// While a claim is noted the login's record decides, not another request.
void claimBindReward(Logic& logic) {
  if (logic.player.getBindreward() != 0 || claims::isNoted(logic, Claim::binding)) return;
  claims::send(logic, {.kind = Claim::binding, .goods = {{Item::diamond, kBindReward}}},
               [](claims::Done done) { WxLoginReq().send(std::move(done), false); });
}

std::string forLog(const std::string& socialId) {
  constexpr size_t kShown = 3;
  if (socialId.empty()) return "";
  return "..." + (socialId.size() > 2 * kShown ? socialId.substr(socialId.size() - kShown) : "");
}
