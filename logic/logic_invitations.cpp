/*
 * Connects the player's friends on the social platform, the invitations sent to them and the
 * rewards for both sides. Platform answers arrive in nt_socialUpdateCallback, which submits the
 * friend list, rebuilds socialFriends and then raises an event. An inviter's id waits in
 * _bindUserId until setBindUserId finds the player ready and lets nt_bindshare send it. Diamonds
 * for the invited player and for the inviter's tiers go through claims::send together with the
 * request that earns them.
 */
#include <algorithm>
#include <numeric>
#include <utility>

#include "Classes/config/config_param.h"
#include "engine/base/log.h"
#include "engine/base/post.h"
#include "engine/base/text_format.h"
#include "framework/names/items.h"
#include "framework/names/share_kinds.h"
#include "framework/numbers.h"
#include "logic/claims.h"
#include "logic/invite_ladder.h"
#include "logic/logic.h"
#include "logic/screen_hooks.h"
#include "logic/social_account.h"
#include "logic/tips.h"
#include "net/file_names.h"
#include "net/requests/friend_requests.h"
#include "source/pelora/share/share_manager.h"
#include "source/pelora/social/social_manager.h"

namespace {

using engine::fillText;
using pelora::social::SocialManager;
using pelora::social::SocialRetCode;
using pelora::social::UpdateInfoType;

// Only this platform tells of friends.
constexpr auto kPlatform = pelora::social::SocialType::facebook;

bool isOnPlatform() { return Logic::defaultSocialType() == static_cast<int>(kPlatform); }
bool hasPlatformUser() { return SocialManager::getUserInfo(kPlatform) != nullptr; }

void askPlatform(Logic& logic, UpdateInfoType what) {
  const auto socialUpdateFn = [&logic](SocialRetCode code, const std::string& reason) {
    logic.nt_socialUpdateCallback(code, reason);
  };
  SocialManager::updateUserInfo(kPlatform, socialUpdateFn, what);
}

// The platform gives such a friend a new id each time; only the end of his picture's address stays the same.
std::string lastingKey(const std::string& url) {
  // The marks are tried in this order, and the key runs from the mark to the end:
  // "a.jpg?oh=12&__gda__=34" gives "__gda__=34". An address with neither mark is its own key. In
  // each case the key is a piece of the address, which platformIdsOf relies on.
  for (const char* mark : {"__gda__", "?oh="})
    if (const size_t start = url.find(mark); start != url.npos) return url.substr(start);
  return url;
}

// Rebuilds the whole map, so friends that the platform no longer lists disappear. Those without a
// picture address have no key and are left out; of two with the same key, emplace keeps the first.
void takeInvitableFriends(Logic& logic) {
  logic.socialFriends.clear();
  for (const auto& [id, nameAndUrl] : SocialManager::getInviteFriendListIds(kPlatform)) {
    const std::string key = lastingKey(nameAndUrl.second);
    if (key.empty()) continue;
    logic.nt_download_head(plainFileNameFor(key), nameAndUrl.second);
    logic.socialFriends.emplace(key, nameAndUrl);
  }
}

// Looks the keys up in the platform's present list, because an id kept from earlier may no longer
// hold. A key that matches no address is skipped, so the result can be shorter than the input.
std::vector<std::string> platformIdsOf(const Logic::Ids& keys) {
  const SocialManager::InvitableFriends invitable = SocialManager::getInviteFriendListIds(kPlatform);
  std::vector<std::string> ids;
  for (const std::string& key : keys) {
    const auto found = std::ranges::find_if(
        invitable, [&key](const auto& entry) { return entry.second.second.find(key) != std::string::npos; });
    if (found != invitable.end()) ids.push_back(found->first);
  }
  return ids;
}

}  // namespace

// --- The ladder ---

ShareRewardState* invitedPlayer(const Logic& logic, const std::string& id) {
  // The pointer still belongs to the list of invited friends, so use it only while that entry
  // exists. An unknown id gives null.
  const auto& invited = logic.inviteFriends.friends;
  const auto found = std::ranges::find(invited, id, [](const auto& each) { return each->getUid(); });
  return found == invited.end() ? nullptr : found->get();
}

// Picks the tiers that are claimed now and not yet marked as taken. With rewards 10, 20, 30,
// claimed 1, 1, 0 and states 1, 0, 0, only 20 is left. The shortest of the three lists sets the
// limit, so none is read past its end.
std::vector<int> rewardsOfTiers(const ShareRewardState& invited, const std::vector<int>& claimed) {
  const std::vector<int>& rewards = ConfigParam::getInstance()->getInviteRewards();
  std::vector<int> fresh;
  for (size_t tier = 0; tier < std::min({rewards.size(), claimed.size(), invited.states.size()}); ++tier)
    if (claimed[tier] == 1 && invited.states[tier] != 1) fresh.push_back(rewards[tier]);
  return fresh;
}

// --- Friends on the social platform ---

void Logic::nt_UpdateSocialInviteInfo() {
  if (isOnPlatform() && hasPlatformUser()) askPlatform(*this, UpdateInfoType::invitableFriends);
}

void Logic::nt_UpdateSocialFriendInfo() {
  if (!isOnPlatform() || !hasPlatformUser()) return;
  // With no friends known yet the platform is asked first; its answer submits the list through
  // nt_socialUpdateCallback.
  if (SocialManager::getFriendListIds(kPlatform).empty()) return askPlatform(*this, UpdateInfoType::user);
  nt_SubmitSocialFriendList();
}

void Logic::nt_SubmitSocialFriendList() {
  engine::log(" nt_SubmitSocialFriendList   ----- ");
  if (!isOnPlatform()) return;
  engine::log(" nt_SubmitSocialFriendList   ----- 1111");
  if (!hasPlatformUser()) return;
  engine::log(" nt_SubmitSocialFriendList   ----- 22");
  const SocialManager::Friends known = SocialManager::getFriendListIds(kPlatform);
  engine::log(fillText(" nt_SubmitSocialFriendList   -----  listSize = %d ", {known.size()}));
  SocialFriendListReq request;
  for (const auto& [id, value] : known) {
    engine::log(fillText("nt_SubmitSocialFriendList -------------- openid = %s ", {forLog(id)}));
    request.ids.push_back(id);
  }
  if (!request.ids.empty()) request.send(false);
}

void Logic::nt_socialUpdateCallback(SocialRetCode code, const std::string&) {
  engine::log(" nt_socialUpdateCallback   ----- ");
  // The work is posted instead of done inside the platform's callback. The user is checked again
  // when it runs, as he may be gone by then; the event still reports 0 if the platform answered
  // with success.
  engine::post([this, isGood = code == SocialRetCode::success] {
    if (isGood && hasPlatformUser()) {
      nt_SubmitSocialFriendList();
      takeInvitableFriends(*this);
    }
    dispatchEvent(Event::socialFriendsLoaded, isGood ? 0 : -1);
  });
}

void Logic::nt_SocialInvite(const Ids& keys, std::function<void(int)> done) {
  engine::log(" nt_SocialInvite   ----- ");
  if (!isOnPlatform()) return;
  // There is room for one waiting callback: a second invitation before the answer replaces the
  // first one's.
  socialInviteFn = std::move(done);
  const auto answered = [this](SocialRetCode code, const std::string&) {
    engine::post([this, code] {
      // The member is emptied before the call, so the callback runs once and may itself start
      // another invitation.
      if (const auto tell = std::exchange(socialInviteFn, nullptr))
        tell(code == SocialRetCode::success ? 0 : -1);
    });
  };
  SocialManager::askPeopleForSomething(pelora::social::QSFBSDKGameRequestActionType::none,
                                       platformIdsOf(keys), getsharecontent(ShareKind::invitation), "",
                                       kPlatform, answered);
}

void Logic::nt_wxyq() {
  pelora::share::ShareInfo info;
  info.shareTo("2");
  const auto inviteResultFn = [this](pelora::share::ShareRetCode code, const std::string& reason) {
    nt_callback_wxyq(code, reason);
  };
  pelora::share::ShareManager::share(info, inviteResultFn);
  engine::log("nt_wxyq--------------");
}

// --- Players who came by a shared link ---

void Logic::setBindUserId(const std::string& inviter) {
  if (!inviter.empty()) _bindUserId = inviter;
  // Before the game is set up the id is only remembered. A later call with an empty string keeps
  // it and tries again.
  if (!isInit()) return;
  Logic& logic = *getInstance();
  if (logic.player.getId().empty() || _bindUserId.empty() || (!inviter.empty() && !logic.getIsLogin()))
    return;
  // Only who was no friend of the inviter is rewarded.
  if (logic.getUpdatefriend()) return logic.nt_friendlist([](int) { setBindUserId(""); });
  logic.nt_bindshare();
  _bindUserId.clear();
}

// Returns 1 when a request goes out, -1 without an inviter, -2 when the inviter is the player
// himself, and -3 when he is both a known friend and among those this player invited.
int Logic::nt_bindshare() {
  if (_bindUserId.empty()) {
    showTipInGame(*this, "yqhy_error2");
    return -1;
  }
  if (_bindUserId == player.getId()) {
    showTipInGame(*this, "yqhy_error1");
    return -2;
  }
  const bool wasInvited = std::ranges::any_of(
      inviteFriends.friends, [](const auto& invited) { return invited->getUid() == _bindUserId; });
  if (const PlayerInfo* known = getHyById(_bindUserId); known && wasInvited) {
    screenHooks().showtip(textWithName("yqhy_error3", known->getName()));
    return -3;
  }
  // The id is read from _bindUserId when this runs, not when it is created, so it must not be
  // cleared earlier.
  const auto bind = [](Done done) {
    ShareReqBind request;
    request.optid = _bindUserId;
    request.send(std::move(done), false);
  };
  // Someone who is already a friend is bound without a claim, and so without diamonds.
  if (friends.has(_bindUserId)) return bind({}), 1;
  claims::send(*this,
               {.kind = Claim::invitee,
                .id = _bindUserId,
                .goods = {{Item::diamond, ConfigParam::getInstance()->getInviteeReward()}}},
               bind);
  return 1;
}

void Logic::nt_sharebindlist() { ShareReqBindList().send(false); }

void Logic::nt_bindsharereward(const std::string& state, const std::string& friendId) {
  const auto take = [state, friendId](Done done) {
    ShareReqBindReward request;
    request.state = state;
    request.optid = friendId;
    request.send(std::move(done), false);
  };
  const ShareRewardState* invited = invitedPlayer(*this, friendId);
  if (!invited) return;
  const std::vector<int> tiers = splitNumbers(state, "#");
  const std::vector<int> rewards = rewardsOfTiers(*invited, tiers);
  if (rewards.empty()) return;  // all of them were taken
  // The level is the number of ones in the state less one: "1#1#0" gives 1. It cannot fall below
  // 0, because a reward in the list needs at least one claimed tier. The goods count only the
  // fresh tiers, while the request carries the state unchanged.
  claims::send(*this,
               {.kind = Claim::invitedFriend,
                .id = friendId,
                .level = static_cast<int>(std::ranges::count(tiers, 1)) - 1,
                .goods = {{Item::diamond, std::accumulate(rewards.begin(), rewards.end(), 0)}}},
               take);
}
