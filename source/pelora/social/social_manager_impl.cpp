/*
 * Takes the answers of the social platforms, keeps users and friend lists, and runs the waiting
 * callbacks. One mutex guards what is kept; it is released before a callback runs, so the callback
 * may call back into this class without a deadlock. Friend lists can arrive before the user they
 * belong to, so they are also held aside until keepUser learns whether the account has changed.
 * Pointers given out stay valid because replaced users and stored records are not freed.
 */
#include "source/pelora/social/social_manager_impl.h"

#include <algorithm>

#include "source/pelora/core/log.h"

namespace pelora::social {
namespace {

bool hasFriends(SocialType type) { return type == SocialType::facebook; }
bool isSuccess(const SocialResult& result) { return result.getRetCode() == SocialRetCode::success; }

}  // namespace

SocialManagerImpl* SocialManagerImpl::getInstance() {
  static auto* const instance = new SocialManagerImpl;
  return instance;
}

void SocialManagerImpl::onLoginFinish(SocialType, const ResultMap& map) {
  SocialLoginResult result;
  result.parse(map);
  loginCallback.call(result.getRetCode(), result.getReason());
}

void SocialManagerImpl::onUpdateUserInfoFinish(SocialType type, const ResultMap& map) {
  const auto user = std::make_shared<SocialUserInfo>();
  user->parse(map);
  // Kept before the callback runs, so that getUserInfo called from it already sees this answer.
  // The callback gets this answer's code even if an earlier user stays the kept one.
  keepUser(type, user);
  updateUserInfoCallback.callOnce(user->getRetCode(), user->getReason());
}

void SocialManagerImpl::keepUser(SocialType type, std::shared_ptr<SocialUserInfo> user) {
  const std::lock_guard lock(mutex_);
  // Lists held aside are used up by each user answer of this type, even when the account turns out
  // to be the same.
  FriendLists newLists = hasFriends(type) ? std::exchange(listsOfNextUser_, {}) : FriendLists();
  const auto [kept, isFirst] = userInfos_.try_emplace(type, user);
  // With "A" kept, a success for "B" replaces it, while a failure, an empty id or "A" again
  // changes nothing. If the first answer failed without an id, the first success with an id counts
  // as another account.
  const bool isOtherAccount = !isFirst && isSuccess(*user) && !user->getAccountId().empty() &&
                              user->getAccountId() != kept->second->getAccountId();
  if (!isOtherAccount) return;
  // Callers may still hold a raw pointer from getUserInfo, so the former user is moved aside, not
  // released.
  formerUsers_.push_back(std::exchange(kept->second, std::move(user)));
  // Lists that have not come for the new account become unset here, so the old account's friends
  // vanish and the next delivery fills them.
  if (hasFriends(type)) lists_ = std::move(newLists);
}

void SocialManagerImpl::onUpdateFriendInfoFinish(SocialType type, const ResultMap& map) {
  if (!hasFriends(type)) return;
  const std::lock_guard lock(mutex_);
  // The shown list is filled only when unset; the one held aside takes each newer delivery.
  if (!lists_.friends) lists_.friends = map;
  listsOfNextUser_.friends = map;
}

void SocialManagerImpl::onUpdateInviteFriendInfoFinish(SocialType type, const ResultMap& map) {
  if (!hasFriends(type)) return;
  // Each value is a name with the picture's address right after it.
  InvitableFriends friends;
  for (const auto& [id, value] : map) {
    // Without "https", find gives npos, which min cuts to the length: "Bob" becomes the name "Bob"
    // and an empty address. In "Bobhttps..." the split falls at 3.
    const size_t address = std::min(value.find("https"), value.size());
    friends[id] = {value.substr(0, address), value.substr(address)};
  }
  const std::lock_guard lock(mutex_);
  if (!lists_.invitable) lists_.invitable = friends;
  listsOfNextUser_.invitable = friends;
}

void SocialManagerImpl::onAskFinish(SocialRetCode code, const std::string& reason) {
  askCallback.call(code, reason);
}

void SocialManagerImpl::onLoginStatusChanged(SocialType type, int status) {
  logWithTag(socialLogTag, "onLoginStatusChanged");
  // getUserInfo releases the mutex before it returns, so the listener runs unlocked. Without a
  // successful user only the listener hears the status.
  if (SocialUserInfo* user = getUserInfo(type)) user->setLoginStatus(status);
  loginListener.call(type, status);
}

SocialUserInfo* SocialManagerImpl::getUserInfo(SocialType type) const {
  const std::lock_guard lock(mutex_);
  const auto user = userInfos_.find(type);
  return user != userInfos_.end() && isSuccess(*user->second) ? user->second.get() : nullptr;
}

SocialManagerImpl::Friends SocialManagerImpl::getFriendListIds(SocialType type) const {
  const std::lock_guard lock(mutex_);
  return hasFriends(type) && lists_.friends ? *lists_.friends : Friends();
}

SocialManagerImpl::InvitableFriends SocialManagerImpl::getInviteFriendListIds(SocialType type) const {
  const std::lock_guard lock(mutex_);
  return hasFriends(type) && lists_.invitable ? *lists_.invitable : InvitableFriends();
}

template <class Record>
Record* SocialManagerImpl::recordOf(const ResultMap& answer, std::list<Answer<Record>>& known) {
  const std::lock_guard lock(mutex_);
  // Compares whole maps, so only an answer with the same keys and values shares a record.
  const auto same = std::find_if(known.begin(), known.end(), [&](auto& old) { return old.map == answer; });
  if (same != known.end()) return &same->record;
  // A list does not move its elements when it grows, so record pointers returned earlier stay
  // valid.
  Answer<Record>& added = known.emplace_back();
  added.map = answer;
  added.record.parse(answer);
  return &added.record;
}

SocialUserInfo* SocialManagerImpl::userInfoOf(const ResultMap& answer) {
  return recordOf(answer, userAnswers_);
}
SocialLoginResult* SocialManagerImpl::loginResultOf(const ResultMap& answer) {
  return recordOf(answer, loginAnswers_);
}

}  // namespace pelora::social
