#include "logic/social_account.h"

#include "logic/logic.h"
#include "net/proto_base.h"

void sendAs(const PlayerInfo& player) {
  ProtoBase::id = player.getId();
  ProtoBase::wxid = player.getWxId();
  ProtoBase::wxname = player.getName();
  ProtoBase::wxhead = player.getWxHead();
  ProtoBase::sessionkey = player.getSessionkey();
}

void clearGuestOnServer(Logic& logic) {
  const PlayerInfo& guest = logic.deviceRecord();
  const PlayerInfo& social = logic.serverRecord();
  ProtoBase::id = guest.getId();
  ProtoBase::wxid.clear();
  ProtoBase::sessionkey = (guest.getId() == social.getId() ? social : guest).getSessionkey();
  logic.nt_cleandata();
}

void sendAsSocialAccount(Logic& logic) {
  const PlayerInfo& social = logic.serverRecord();
  ProtoBase::id = social.getId();
  ProtoBase::wxid = social.getWxId();
  ProtoBase::sessionkey = social.getSessionkey();
}

void fetchSocialData(Logic& logic) {
  logic.nt_fruitinfo(logic.player.getId());
  logic.nt_friendlist();
  logic.nt_sharebindlist();
  logic.nt_autofriendlist({}, true);
  logic.nt_msglist();
  logic.nt_resetshop_if(1);
}

void submitSideLine(Logic& logic) {
  logic.nt_FxMorePassSubmit(true);
  logic.nt_FxDataSubmit(false);
}

std::string forLog(const std::string& socialId) {
  constexpr size_t kShown = 3;
  if (socialId.empty()) return "";
  return "..." + (socialId.size() > 2 * kShown ? socialId.substr(socialId.size() - kShown) : "");
}
