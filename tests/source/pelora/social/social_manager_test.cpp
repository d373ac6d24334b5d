/*
 * Feeds the answers of social platforms, as plain string maps, into SocialUserInfo and
 * SocialManagerImpl and checks what they keep. The manager holds the first user and friends it
 * hears of until a whole answer names another account; then the new ones take over and the
 * invitable friends go.
 */
#include <gmock/gmock.h>

#include "source/pelora/social/social_manager_impl.h"

namespace {

using namespace pelora::social;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Key;
using testing::Pair;
using testing::UnorderedElementsAre;

constexpr SocialType kWithFriends = SocialType::facebook;

ResultMap user(const std::string& id, const std::string& name = "Robin") {
  return {{"retCode", "1"}, {"reason", ""}, {"openid", id}, {"nickname", name}, {"sex", "2"}, {"level", "9"}};
}

TEST(SocialUser, NeedsCodeReasonIdAndName) {
  // Of these five keys, parse can do without sex alone. A rejected map leaves the object as it
  // was: even level, which was present, reads as empty.
  for (const std::string missing : {"retCode", "reason", "openid", "nickname", "sex"}) {
    ResultMap map = user("a");
    map.erase(missing);
    SocialUserInfo info;
    const bool isWhole = missing == "sex";
    EXPECT_EQ(info.parse(map), isWhole) << missing;
    EXPECT_EQ(info.getLoginStatus(), isWhole ? SocialUserInfo::loggedIn : 0);
    EXPECT_EQ(info.getValue("level"), isWhole ? "9" : "");
  }
}

TEST(SocialManager, TheFirstAnswersStayUntilTheAccountChanges) {
  SocialManagerImpl social;
  // The friends arrive before their user, so the list that comes just ahead of a new account has
  // to end up as its list: x stays for a, y is dropped, z belongs to b.
  const auto refresh = [&](const ResultMap& who, const std::string& theirFriend) {
    social.onUpdateFriendInfoFinish(kWithFriends, {{theirFriend, ""}});
    social.onUpdateUserInfoFinish(kWithFriends, who);
  };
  social.onUpdateUserInfoFinish(kWithFriends, {{"retCode", "0"}, {"reason", "offline"}});
  EXPECT_EQ(social.getUserInfo(kWithFriends), nullptr);

  social.onUpdateInviteFriendInfoFinish(kWithFriends, {{"i", "Ann"}});
  refresh(user("a"), "x");
  const SocialUserInfo* first = social.getUserInfo(kWithFriends);
  refresh(user("a", "Renamed"), "y");
  social.onUpdateUserInfoFinish(kWithFriends,
                                {{"retCode", "2"}, {"reason", ""}, {"openid", "b"}, {"nickname", ""}});
  EXPECT_EQ(social.getUserInfo(kWithFriends)->getUserName(), "Robin");
  EXPECT_THAT(social.getFriendListIds(kWithFriends), ElementsAre(Key("x")));

  refresh(user("b"), "z");
  EXPECT_EQ(social.getUserInfo(kWithFriends)->getAccountId(), "b");
  EXPECT_THAT(social.getFriendListIds(kWithFriends), ElementsAre(Key("z")));
  EXPECT_THAT(social.getInviteFriendListIds(kWithFriends), IsEmpty());
  // A pointer handed out earlier must stay readable, with its old values, after the account has
  // changed.
  EXPECT_EQ(first->getAccountId(), "a");
}

TEST(SocialManager, AnInvitableFriendIsANameAndAnAddress) {
  SocialManagerImpl social;
  social.onUpdateInviteFriendInfoFinish(SocialType::weChat, {{"0", "other platform"}});
  // The value is split where the address begins, and a half that is missing stays empty.
  social.onUpdateInviteFriendInfoFinish(kWithFriends,
                                        {{"1", "Annhttps://h/1"}, {"2", "https://h/2"}, {"3", "Bob"}});
  EXPECT_THAT(social.getInviteFriendListIds(kWithFriends),
              UnorderedElementsAre(Pair("1", Pair("Ann", "https://h/1")), Pair("2", Pair("", "https://h/2")),
                                   Pair("3", Pair("Bob", ""))));
  EXPECT_THAT(social.getInviteFriendListIds(SocialType::weChat), IsEmpty());
}

TEST(SocialManager, TheUserCallbackIsAnsweredOnceAndMayAskAgain) {
  SocialManagerImpl social;
  std::string heard;
  social.updateUserInfoCallback.set([&](SocialRetCode, std::string) {
    heard += "first ";
    // The slot has to be emptied before the call, or this new callback would be lost when the
    // first one returns. The third answer finds none.
    social.updateUserInfoCallback.set([&](SocialRetCode, std::string) { heard += "second "; });
  });
  for (int i = 0; i < 3; ++i) social.onUpdateUserInfoFinish(SocialType::weChat, user("a"));
  EXPECT_EQ(heard, "first second ");
}

}  // namespace
