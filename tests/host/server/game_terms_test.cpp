// The game's own requests go in, and its own parsers read what comes out.

#include <rapidjson/document.h>

#include "net/command_table.h"
#include "net/net.h"
#include "net/replies/account_replies.h"
#include "net/replies/action_replies.h"
#include "net/replies/friends_list.h"
#include "net/replies/shop_replies.h"
#include "net/replies/team_task_replies.h"
#include "net/replies/xt_post.h"
#include "net/requests/account_requests.h"
#include "net/requests/event_requests.h"
#include "net/requests/friend_requests.h"
#include "net/requests/progress_requests.h"
#include "net/requests/task_requests.h"
#include "net/requests/tree_requests.h"
#include "source/pelora/core/encoding.h"
#include "tests/host/server/server_fixture.h"
#include "tests/net/inbox.h"

namespace {

// Builds requests with the game's own classes, posts them to the test server and reads the replies
// with the game's own parser, so that both sides must agree on names and formats. The identity
// lives in static members of ProtoBase, which the constructor fills from a real login and the
// destructor clears for the tests that follow. ask is for replies that must parse into a certain
// type, send for those that are refused or have no parser. Bob is the second player, whose
// letters, team and tree the requests need.
class ServerInTheGamesTerms : public ServerFixture {
 protected:
  ServerInTheGamesTerms() {
    ProtoBase::lsn = "phone";
    const auto login = ask<LoginRsp>(Login());
    ProtoBase::id = login->player.getId();
    ProtoBase::sessionkey = login->sessionkey;
    bob.befriend(ProtoBase::id);
  }
  ~ServerInTheGamesTerms() override { ProtoBase::id = ProtoBase::sessionkey = ProtoBase::lsn = ""; }

  // Past the game's queue, so that Logic does not act on the reply.
  host::ServerReply send(ProtoBase& request) {
    // A set, so a command that is sent repeatedly counts once in the total at the end.
    sent.insert(request.getCmd());
    return bob.post(pelora::base64Encode(request.toString()));
  }
  template <class Reply = ModelBase>
  engine::Held<Reply> ask(ProtoBase&& request) {
    const host::ServerReply reply = send(request);
    rapidjson::Document document;
    // The parser looks for the reply inside a body member, so the bare body is wrapped first.
    document.Parse((R"({"body":)" + reply.body.json() + '}').c_str());
    const engine::Held<ModelBase> record = reply.error == 0 ? parseProto(reply.command, document) : nullptr;
    // Null both when there is no record and when it is of another type, so one check covers a
    // refusal, a missing parser and a wrong reply.
    Reply* wanted = dynamic_cast<Reply*>(record.get());
    if (!wanted)
      throw std::runtime_error(std::to_string(request.getCmd()) + ": error " + std::to_string(reply.error) +
                               ", " + reply.body.json());
    // The returned Held is made while record still holds the reply, so the object outlives this
    // function.
    return wanted;
  }

  // A request with one member set.
  template <class Request, class Value, class Given>
  static Request with(Value Request::*member, Given value, Request request = {}) {
    // Value and Given are separate types so that a literal such as "hello" can be assigned to a
    // string member. Calls can be nested to set several members.
    request.*member = value;
    return request;
  }
  template <class... Requests>
  void askAll() {
    (ask(Requests()), ...);
  }
  template <class... Requests>
  void askAllAboutBob() {
    (ask(with(&Requests::optid, bob.id())), ...);
  }
  std::string firstLetter() {
    MsgListReq request;
    return send(request).body.text("0/msgid");
  }

  Rival bob{server, "Bob", {.levels = 40}};
  std::set<int> sent;
};

TEST_F(ServerInTheGamesTerms, AnswersEveryRequest) {
  // The list is sent in the order written. RainReq stands twice because the second reply differs:
  // rain that comes at once gets result 1, and that must parse as well.
  askAll<TimeReq, Sign, SignReq, SignInfoRsp, WxDataReq, RenameReq, ButtonControlReq, MainButtonReq, PostReq,
         ActivitySubmitReq, ActivityGetReq, ActivityRankReq, ActivityRewardReq, ActivityMedalReq,
         ActivityMedalGetReq, FxGetReq, FxLvGetReq, FxRankReq, FxMoreLvSubmitReq, ActionReq, ActionInfoReq,
         ActionInfoSubmitReq, ActionRankInfo, TellBindReq, TellGetReq, FriendsListReq, AutoFriendsListReq,
         DelFriendReq, SocialFriendListReq, MsgListReq, BackMsgHandleReq, MsgXtggReq, MsgRewardGetReq,
         ShareReqBindList, ShareGetReq, SubmitDataReq, GetDataReq, LvRankReq, RankListReq, ResetShopReq,
         DzpReq, SkinInfoBuyReq, SkinInfoUseReq, FeeToolReq, ChargeReq, ConfigReq, ConfigReviveReq,
         TaskListReq, GroupListReq, GetGroupYqMsgReq, TaskHyStateReq, TaskRewardReq, TaskDailyReq,
         TaskDailyGetReq, TaskTimeReq, TaskTimeGetReq, TaskTimeConfigReq, GameMedalGetReq, TreeStateReq,
         TreeFruitGrabReq, FruitShouReq, ShouFruitSureReq, RainReq, RainReq>();
  askAllAboutBob<FriendsListOtherReq, AddFriendReq, EnegyHelpReq, SendEnegyReq, ShareReqBind, SkinInfoReq,
                 TreeFriendAddReq, TreeFriendReportReq, TreeFruitReq, TreeFriendDelReq, TreeupHelpReq,
                 TreeTimeReq, FruitInfoReq, FruitGrabReq, GrabRecordReq, GrabRankReq, LybGetReq>();
  ask(with(&PassUpReq::lv, 1));
  // Sent after FxGetReq in the list above, since a side line record that was never fetched is
  // refused.
  ask(with(&FxSubmitReq::diamondlife, 1));
  ask(with(&FxLvSubmitReq::lv, 1));
  ask(with(&LybSendReq::text, "hello", with(&LybSendReq::optid, bob.id())));
  // An answered letter is gone, so each of the two requests that answer one needs a new plea from
  // Bob.
  bob.askForLives(ProtoBase::id);
  ask(with(&MsgHandleReq::msgid, firstLetter()));
  bob.askForLives(ProtoBase::id);
  ask(with(&MtMsgHandleReq::msgid, firstLetter()));
  // Cat needs levels behind her, as a reward claimed before the invited player has reached a tier
  // is refused.
  Rival invited(server, "Cat", {.levels = 40});
  invited.comeByLinkOf(ProtoBase::id);
  ask(with(&ShareReqBindReward::state, "1#", with(&ShareReqBindReward::optid, invited.id())));

  // Bob's invitation supplies the msgid for the reply below. Ann leaves his team again before she
  // founds one of her own for the same task.
  const std::string bobs = bob.foundTeam(1, "Bob's", ProtoBase::id);
  ask(with(&GroupYqMsgRspReq::msgid, ask<GetGroupYqMsgRsp>(GetGroupYqMsgReq())->msgid));
  ask(with(&JoinGroupReq::gid, bobs));
  ask(with(&TaskGroupQuitReq::gid, bobs));
  const std::string own = ask<NewTaskRsp>(with(&NewTaskReq::taskid, 1))->group.id;
  ask(with(&TaskStartReq::gid, own));
  ask(with(&TaskSubmitReq::taskid, 1));
  ask(with(&TaskRankReq::gid, own));
  ask(with(&TaskGroupMsgListReq::gid, own));
  // Names nobody to remove, so a refusal is expected. It goes through send because ask would
  // throw.
  auto kick = with(&TaskGroupKickReq::gid, own);
  EXPECT_THAT(send(kick), IsRefused());

  // The game has no parser for these.
  GameMedalSubmitReq medals;
  PushData push;
  ActionPassSubmitReq score;
  // ask would throw here for want of a record, so only the error is checked.
  for (ProtoBase* request : std::initializer_list<ProtoBase*>{&medals, &push, &score})
    EXPECT_EQ(send(*request).error, 0);

  ask(CleanUserDataReq());
  ask(with(&WxBindReq::optwxid, "ann"));
  ask(WxLoginReq());
  EXPECT_EQ(sent.size(), 103U);
}

// Parsers skip a value of the wrong kind without a word.
TEST_F(ServerInTheGamesTerms, GivesRecordsThatAreWhole) {
  const auto friends = ask<FriendsList>(FriendsListReq());
  ASSERT_TRUE(friends->has(bob.id()));
  EXPECT_EQ(friends->get(bob.id())->getName(), "Bob");
  // This date is a Monday, in keeping with kMondayNoon.
  EXPECT_EQ(friends->get(bob.id())->getCreateDayDate(), "20200914");

  const std::string team = bob.foundTeam(1, "Bob's");
  EXPECT_TRUE(ask<GroupListRsp>(with(&GroupListReq::taskid, 1))->groups.contains(team));
  // Ann joins after the team has been found in the list; only then does her task list show a
  // running task, with its three stages at 0 and Bob as leader.
  ask(with(&JoinGroupReq::gid, team));
  const auto tasks = ask<TaskListRsp>(TaskListReq());
  EXPECT_TRUE(tasks->isIngValid());
  EXPECT_EQ(tasks->ing.pstage, "0#0#0");
  EXPECT_EQ(tasks->group.leader, bob.id());

  const auto prizes = ask<DzpRsp>(DzpReq());
  ASSERT_EQ(prizes->entries.size(), 8U);
  EXPECT_EQ(prizes->entries.back().id, 8);
  EXPECT_FALSE(ask<ResetShopRsp>(ResetShopReq())->entries.empty());
  EXPECT_FALSE(ask<XtPost>(MsgXtggReq())->rewards.at(0)->rewardCounts.empty());

  // Only the switch named here goes off; 27 shows that the others stay on.
  server.setOperatorData(R"({"switchesOff": [9]})");
  const auto switches = ask<ButtonControlRsp>(ButtonControlReq());
  EXPECT_EQ(switches->getNum(9), 0);
  EXPECT_EQ(switches->getNum(27), 1);

  const auto activity = ask<ActionRsp>(ActionReq());
  const ActionConfig& config = activity->config;
  EXPECT_LE(config.getTimeBegin(), kMondayNoon);
  EXPECT_EQ(config.getHdTime(), 7);
  EXPECT_EQ(config.levelContent.size(), 7U);
  EXPECT_THAT(config.lifeGetPrice, testing::SizeIs(4));
  EXPECT_THAT(config.getRankRewardId(1), testing::Contains(501));
  // The ids and the amounts are parallel lists, so their lengths must match.
  EXPECT_EQ(config.getRankRewardNum(1).size(), config.getRankRewardId(1).size());
  // The list must not be empty, or the check that 501 is missing would pass for no reason.
  EXPECT_THAT(config.getRankRewardId(2),
              testing::AllOf(testing::Not(IsEmpty()), testing::Not(testing::Contains(501))));
  EXPECT_NE(ask<ActionData>(ActionInfoReq())->liftgetToStr(), "");
}

// Through the game's own transport, with a ledger as after weeks without a network.
TEST_F(ServerInTheGamesTerms, MakesTheTroubleThatATestAsksFor) {
  using Trouble = host::TestServer::Trouble;
  Inbox inbox;
  int entries = 0;
  const auto sendLedger = [&] {
    FeeToolReq request;
    // The counter runs on through all cases, so no entry repeats and the server cannot drop one as
    // a duplicate.
    for (int i = 0; i < 500; ++i) request.fees += "600#1#101#entry" + std::to_string(++entries) + "#1#1,";
    request.send(false);
  };
  const struct {
    Trouble trouble;
    int code;
    // The number of payments stored so far, not per case. The first two troubles store nothing,
    // replyLost stores entries 1001 to 1500 although the game sees a failure, and held adds 1501
    // to 2000, which makes 1000.
    size_t payments;
  } cases[] = {{Trouble::refused, 500, 0},
               {Trouble::unreachable, -400, 0},
               {Trouble::replyLost, -400, 500},
               {Trouble::held, 0, 1000}};
  for (const auto& expected : cases) {
    // Leaves only this case's message to be found at index 0.
    inbox.messages.clear();
    server.cause(expected.trouble, Command::submitPaidItems, 1);
    sendLedger();
    if (expected.trouble == Trouble::held) {
      // Waits until the request has arrived at the server; mending earlier would leave nothing to
      // hold.
      ASSERT_TRUE(runUntil([this] { return server.heldRequests() == 1; }));
      server.mend();
    }
    ASSERT_TRUE(inbox.waitFor(1));
    EXPECT_EQ(inbox.messages[0].code, expected.code);
    // Goes past the game's queue, so it shows what the server stored whatever the game was told.
    EXPECT_EQ(ask<ChargeRsp>(ChargeReq())->entries.size(), expected.payments);
  }
  // One arrival per case: even the unreachable one is counted, and the game has sent none a second
  // time.
  EXPECT_EQ(server.arrivals(Command::submitPaidItems).size(), 4U);
  // Net is a single shared instance, so what it keeps of these requests must not reach the next
  // test.
  Net::getInstanse()->forget();
}

}  // namespace
