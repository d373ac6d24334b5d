#pragma once

#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <optional>

#include "source/pelora/core/stored_callback.h"
#include "source/pelora/social/social_manager.h"

namespace pelora::social {

inline constexpr const char* socialLogTag = "SocialLog";

// What the social platforms have answered, and who waits for their answers. Any thread; the
// callbacks run on the thread of the handler.
class SocialManagerImpl {
 public:
  using Friends = SocialManager::Friends;
  using InvitableFriends = SocialManager::InvitableFriends;

  static SocialManagerImpl* getInstance();  // never destroyed

  std::atomic<SocialType> defaultSocialAgent = SocialType::weChat;
  StoredCallback<SocialType, int> loginListener;
  StoredCallback<SocialRetCode, std::string> askCallback;
  StoredCallback<SocialRetCode, std::string> loginCallback;
  StoredCallback<SocialRetCode, std::string> updateUserInfoCallback;

  // The first user of a type and the first lists of his friends are kept, until a successful
  // answer names another account.
  void onLoginFinish(SocialType type, const ResultMap& map);
  void onUpdateUserInfoFinish(SocialType type, const ResultMap& map);
  void onUpdateFriendInfoFinish(SocialType type, const ResultMap& map);
  void onUpdateInviteFriendInfoFinish(SocialType type, const ResultMap& map);
  void onAskFinish(SocialRetCode code, const std::string& reason);
  void onLoginStatusChanged(SocialType type, int status);

  SocialUserInfo* getUserInfo(SocialType type) const;  // null unless the kept answer is a success
  Friends getFriendListIds(SocialType type) const;
  InvitableFriends getInviteFriendListIds(SocialType type) const;

  // Records of what Java says when it is asked directly. Like the kept users they are never
  // freed, since another thread may still read them; an answer that was given before is not
  // stored again.
  SocialUserInfo* userInfoOf(const ResultMap& answer);
  SocialLoginResult* loginResultOf(const ResultMap& answer);

 private:
  struct FriendLists {
    std::optional<Friends> friends;
    std::optional<InvitableFriends> invitable;
  };
  template <class Record>
  struct Answer {
    ResultMap map;
    Record record;
  };
  template <class Record>
  Record* recordOf(const ResultMap& answer, std::list<Answer<Record>>& known);
  void keepUser(SocialType type, std::shared_ptr<SocialUserInfo> user);

  mutable std::mutex mutex_;  // for all below
  std::map<SocialType, std::shared_ptr<SocialUserInfo>> userInfos_;
  std::list<std::shared_ptr<SocialUserInfo>> formerUsers_;
  FriendLists lists_;
  FriendLists listsOfNextUser_;  // a refresh brings the lists before it tells whose they are
  std::list<Answer<SocialUserInfo>> userAnswers_;
  std::list<Answer<SocialLoginResult>> loginAnswers_;
};

}  // namespace pelora::social
