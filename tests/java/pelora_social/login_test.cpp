/*
 * Tests logins, friend lists and requests of the social manager against a Java side whose answers
 * wait until they are asked for. The fixture gathers results in one string: a test makes its
 * request with note(), and heard() then releases the answers and returns what they said.
 */
#include "source/pelora/social/social_manager.h"
#include "tests/java/services.h"

namespace {

using namespace pelora::social;
using testing::ElementsAre;
using testing::Key;

class SocialLogin : public ServiceTest {
 protected:
  SocialLogin() {
    SocialManager::init();
    // Drops the calls that init() caused, so that a test sees its own.
    takeCalls();
  }
  // A listener may hold references to locals of its test, as the one for the logout does, and must
  // not outlive them.
  ~SocialLogin() override { SocialManager::setLoginListener(nullptr); }

  // The answers are released first; then the text is taken and emptied, so the next call returns
  // just what is new.
  std::string heard() { return answerAll(), std::exchange(*heard_, ""); }
  // The manager keeps it beyond the test.
  SocialManager::Callback note() const {
    return [heard = heard_](SocialRetCode code, std::string reason) {
      *heard += std::to_string(static_cast<int>(code)) + " " + reason;
    };
  }

 private:
  // Shared with the callbacks that note() makes: one that outlives the fixture still writes to a
  // living string.
  std::shared_ptr<std::string> heard_ = std::make_shared<std::string>();
};

TEST_F(SocialLogin, EndsInOneOfThreeCodes) {
  EXPECT_TRUE(SocialManager::isSupportSocialAgent(SocialType::facebook));
  EXPECT_FALSE(SocialManager::isSupportSocialAgent(SocialType{5}));
  SocialManager::logout();
  for (const auto& [how, result] :
       {std::pair{"FAILURE", "0 failed"}, {"CANCEL", "2 cancelled"}, {"SUCCESS", "1 ok"}}) {
    // Holds in the third round too, after a cancelled login. The success comes last because the
    // checks after the loop need the user logged in.
    EXPECT_EQ(SocialManager::getLoginResult()->getRetCode(), SocialRetCode::failure);
    answer("answer.LOGIN", how);
    SocialManager::login(note());
    EXPECT_EQ(heard(), result);
  }
  EXPECT_TRUE(SocialManager::isLogined(SocialType::weChat));
  EXPECT_EQ(SocialManager::getLoginResult()->getLoginType(), 1);
  EXPECT_NE(SocialManager::getUserInfo()->getAccountId(), "");
}

TEST_F(SocialLogin, FriendsAreThereWhenTheUserIsToldAndALogoutReachesHisRecord) {
  constexpr SocialType type = SocialType::facebook;
  answer("social.friends", "ann");
  bool hadFriends = false;
  // The list is asked for inside the callback, which shows that it is filled before the user is
  // told, not merely some time later.
  SocialManager::updateUserInfo(
      type,
      [&](SocialRetCode, std::string) { hadFriends = !SocialManager::getInviteFriendListIds(type).empty(); },
      UpdateInfoType::invitableFriends);
  answerAll();
  EXPECT_TRUE(hadFriends);
  EXPECT_THAT(SocialManager::getFriendListIds(type), ElementsAre(Key("ann")));

  int status = -1;
  SocialManager::setLoginListener([&](SocialType, int now) { status = now; });
  // Held by reference across the logout, so the last check reads the record that was handed out
  // before it.
  const SocialUserInfo& user = *SocialManager::getUserInfo(type);
  EXPECT_EQ(user.getLoginStatus(), SocialUserInfo::loggedIn);
  SocialManager::logout(type);
  answerAll();
  EXPECT_EQ(status, 0);
  EXPECT_EQ(user.getLoginStatus(), 0);
}

TEST_F(SocialLogin, RequestsReachJavaWithTheirArguments) {
  answer("answer.LOGIN", "NONE");
  constexpr SocialType type{4};
  SocialManager::login(type, {{"type", "2"}}, nullptr);
  // Without a "type" entry the login goes out with 0, where the one above sends its 2.
  SocialManager::login(type, ResultMap(), nullptr);
  SocialManager::setUserInfo(type, {{"k", "v"}});
  SocialManager::openApplication();
  SocialManager::launchMiniProgram(type, "id", "path");
  SocialManager::launchPage(type, "a", "b");
  // The logins above have no callback, so the single "1 ok" at the end belongs to this request.
  SocialManager::askPeopleForSomething({}, {"x", "y"}, "title", "message", type, note());
  EXPECT_THAT(callsOf("SocialManagerNative"),
              ElementsAre("login(4, 2)", "login(4, 0)", "setUserInfo(4, {k=v})", "openApplication(1)",
                          R"(launchMiniProgram(4, "id", "path"))", R"(launchPage(4, "a", "b"))",
                          R"(askPeopleForSomething(0, [x, y], "title", "message", 4))"));
  EXPECT_EQ(heard(), "1 ok");
}

}  // namespace
