// The game's requests against the real game server.

#include "host/server/game_server.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Classes/config/config_param.h"
#include "Classes/config/config_tree.h"
#include "net/net.h"
#include "net/net_settings.h"
#include "net/replies/account_replies.h"
#include "net/replies/activity_replies.h"
#include "net/replies/board_replies.h"
#include "net/replies/friends_list.h"
#include "net/replies/mail_replies.h"
#include "net/replies/rank_replies.h"
#include "net/replies/result_replies.h"
#include "net/replies/shop_replies.h"
#include "net/replies/side_line_replies.h"
#include "net/replies/skin_info.h"
#include "net/replies/tree_replies.h"
#include "net/requests/account_requests.h"
#include "net/requests/event_requests.h"
#include "net/requests/friend_requests.h"
#include "net/requests/progress_requests.h"
#include "net/requests/task_requests.h"
#include "net/requests/tree_requests.h"
#include "tests/framework/data_folder.h"
#include "tests/logic/running_logic.h"
#include "tests/net/inbox.h"

namespace {

// Plays the game's side against a GameServer in the same process. ask() sends a request and waits
// for its reply, and login() and playAs() choose who sends it by setting the global id and session
// key. The server's clock is now_, so a test lets days pass by adding to it.
class GameServerTest : public testing::Test {
 protected:
  GameServerTest() {
    // Both sides need the same salt; the server gets its own in start().
    netSettings().salt = "123456789";
    start();
  }
  // Net, the settings and the ProtoBase values are global and would otherwise reach the next test.
  ~GameServerTest() override {
    Net::getInstanse()->forget();
    netSettings() = {};
    ProtoBase::id = ProtoBase::sessionkey = ProtoBase::lsn = "";
  }

  void start() {
    // Called again within a test, this is a restart. The old server must be gone before the new
    // one opens the same data file, and the settings follow because the port may be another.
    server_.reset();
    server_ = std::make_unique<host::GameServer>(host::ServerOptions{
        .salt = "123456789", .dataFile = dataFile_, .now = [this] { return now_.load(); }});
    netSettings().server = {"127.0.0.1", server_->port()};
  }

  // Sends a request and gives the reply's record; null when there is none.
  template <class Reply>
  engine::Held<Reply> ask(ProtoBase&& request) {
    // Without this, messages[0] could be the reply to an earlier request. cmd_ and code_ are set
    // even if no record comes back, so that a test can look at why it was refused.
    inbox_.messages.clear();
    request.send(false);
    EXPECT_TRUE(inbox_.waitFor(1));
    if (inbox_.messages.empty()) return nullptr;
    cmd_ = inbox_.messages[0].what;
    code_ = inbox_.messages[0].code;
    // Also null when the reply holds a record of another class.
    return dynamic_cast<Reply*>(inbox_.messages[0].obj.get());
  }
  // Makes a request about the given player, who need not be the one sending it: that one is
  // ProtoBase::id.
  template <class Request>
  static Request about(const std::string& player) {
    Request request;
    request.optid = player;
    return request;
  }

  // Logs this device in; gives the player.
  std::string login(const std::string& device) {
    // The server knows a device by this value, so the same name gives the same player again.
    ProtoBase::lsn = device;
    const auto reply = ask<LoginRsp>(Login());
    if (!reply) return "";
    ProtoBase::id = reply->player.getId();
    // Kept by device, so that playAs() can return to the session without another login.
    ProtoBase::sessionkey = sessions_[device] = reply->sessionkey;
    return ProtoBase::id;
  }
  // The device must have logged in since the last start(). One that never did gets an empty key
  // here, and a restarted server no longer accepts the old keys.
  void playAs(const std::string& device, const std::string& id) {
    ProtoBase::id = id;
    ProtoBase::sessionkey = sessions_[device];
  }

  // Comes as the command of the reply, not as its error code.
  static constexpr int kSessionEnded = 200002;

  DataFolder folder_;
  const std::string dataFile_ = engine::files().writableFolder() + "players.json";
  // Seconds since 1970: 13 September 2020, 12:26:40 UTC. Atomic because the server may read it
  // from a thread of its own.
  std::atomic<int64_t> now_{1'600'000'000};
  // Declared after now_ and dataFile_ and so destroyed before them, since its clock function reads
  // now_.
  std::unique_ptr<host::GameServer> server_;
  std::map<std::string, std::string> sessions_;
  Inbox inbox_;
  int cmd_ = 0;
  int code_ = 0;
};

TEST_F(GameServerTest, KnowsAPlayerAgainAndKeepsWhatHeSubmits) {
  const std::string id = login("phone");
  SubmitDataReq data;
  data.setGold(500);
  data.setTreespeed(2);
  data.setPassrec("1#3#900,2#2#700");
  ASSERT_TRUE(ask<SubmitDataRsp>(std::move(data)));
  SkinInfoUseReq skin;
  skin.type = 1;
  // Here optid is the skin and not a player; getActive(1) must give this 4 back after the restart.
  skin.optid = 4;
  ASSERT_TRUE(ask<SkinUseRsp>(std::move(skin)));

  start();  // what it knows is in its file, but nobody is logged in
  // Sent with the session key from before the restart.
  ask<GetDataRsp>(GetDataReq());
  EXPECT_EQ(cmd_, kSessionEnded);

  // One day later, so the login below is the second day in a row and contsign becomes 2.
  now_ += 86400;
  ProtoBase::sessionkey.clear();
  const auto again = ask<LoginRsp>(Login());
  ASSERT_TRUE(again);
  EXPECT_EQ(again->player.getId(), id);
  EXPECT_EQ(again->player.getGold(), 500);
  // The sum of the middle numbers in passrec: 3 of "1#3#900" and 2 of "2#2#700".
  EXPECT_EQ(again->player.getStar(), 5);
  EXPECT_EQ(again->player.getCreateDayDate(), "20200913");
  // The time of the login before this one, not of this one.
  EXPECT_EQ(again->lastlogintime, 1'600'000'000U);
  EXPECT_EQ(again->contsign, 2);
  EXPECT_GT(again->resettime, 1'600'086'400U);
  ProtoBase::sessionkey = again->sessionkey;
  EXPECT_EQ(ask<GetDataRsp>(GetDataReq())->passrec, "1#3#900,2#2#700");
  EXPECT_EQ(ask<SkinInfo>(about<SkinInfoReq>(id))->getActive(1), 4);
}

TEST_F(GameServerTest, TurnsStrangersAway) {
  login("phone");
  ProtoBase::sessionkey = "guessed";
  ask<MsgList>(MsgListReq());
  EXPECT_EQ(cmd_, kSessionEnded);
  // Only the game's salt changes. The refusal then has no record and the code -400, as when no
  // server answers, while a wrong session key gets a reply of its own.
  netSettings().salt = "987654321";
  EXPECT_FALSE(ask<TimeRsp>(TimeReq()));
  EXPECT_EQ(code_, -400);
}

TEST_F(GameServerTest, MakesFriendsWhoGrabEachOthersFruit) {
  // The second login leaves Bob as the sender of the next requests.
  const std::string ann = login("a"), bob = login("b");
  ASSERT_NE(ann, bob);
  EXPECT_TRUE(ask<FriendsList>(AutoFriendsListReq())->has(ann));
  // This makes no friendship yet: Ann gets a message, and only her answer with its msgid puts Bob
  // on her list.
  EXPECT_EQ(ask<AddFriendRsp>(about<AddFriendReq>(ann))->result, 0);

  playAs("a", ann);
  const auto mail = ask<MsgList>(MsgListReq());
  ASSERT_EQ(mail->messages.size(), 1U);
  EXPECT_EQ(mail->messages[0]->getId(), bob);
  MsgHandleReq yes;
  yes.setmsgid(mail->messages[0]->getMsgid());
  EXPECT_EQ(ask<MsgHandleRsp>(std::move(yes))->type, 1);
  EXPECT_TRUE(ask<FriendsList>(FriendsListReq())->has(bob));
  // Nobody can grab from his own tree.
  EXPECT_FALSE(ask<FruitInfo>(about<FruitInfoReq>(ann))->isGrab());

  playAs("b", bob);
  // Two days are enough to fill Ann's tree, which the harvest at the end relies on.
  now_ += 2 * 86400;
  EXPECT_TRUE(ask<FruitInfo>(about<FruitInfoReq>(ann))->isGrab());
  const int grabbed = ask<FruitGrabRsp>(about<FruitGrabReq>(ann))->numb;
  EXPECT_GT(grabbed, 0);
  // A second grab from the same tree is refused with code 2 and without a record.
  EXPECT_FALSE(ask<FruitGrabRsp>(about<FruitGrabReq>(ann)));
  EXPECT_EQ(code_, 2);
  LybSendReq note;
  note.optid = ann;
  note.text = "谢谢";
  ask<LybSendRsp>(std::move(note));

  playAs("a", ann);
  EXPECT_EQ(ask<GrabRecordRsp>(about<GrabRecordReq>(ann))->entries.at(0).numb, grabbed);
  EXPECT_EQ(ask<LybGetRsp>(about<LybGetReq>(ann))->entries.at(0).info, "谢谢");
  const auto harvest = ask<FruitShouRsp>(FruitShouReq());
  // The tree was full, so Ann gets its limit less what Bob took, and nothing is left on it.
  EXPECT_EQ(harvest->numb, harvest->info.max - grabbed);
  EXPECT_EQ(harvest->info.numb, 0);
}

// The game counts on between two replies, by its own tables.
TEST_F(GameServerTest, GrowsTheSameTreesAsTheGame) {
  const std::string id = login("phone");
  const auto tree = [&] { return ask<FruitInfo>(about<FruitInfoReq>(id)); };
  ConfigParam settings;
  // The game's own tables give the expected values, so a change to them needs no change here.
  settings.loadData();
  EXPECT_EQ(tree()->raintime, 0);
  const auto rain = ask<RainRsp>(RainReq());
  EXPECT_EQ(rain->time, settings.getRaininterval());
  EXPECT_GT(rain->numb, 0);
  // The clock stands still in this test, so the tree holds just what the rain brought, and the
  // whole wait until the next rain is still ahead.
  EXPECT_EQ(tree()->numb, rain->numb);
  EXPECT_EQ(tree()->raintime, settings.getCloudinterval());

  ConfigTree levels;
  levels.loadData();
  for (const auto& [lv, level] : levels.records()) {
    SubmitDataReq data;
    // Submitting the level alone must change both the limit and the speed of the tree.
    data.setTreeLv(lv);
    ask<SubmitDataRsp>(std::move(data));
    EXPECT_EQ(tree()->max, level.getFruitelimit()) << "level " << lv;
    EXPECT_EQ(tree()->speed, level.getProduct()) << "level " << lv;
  }
}

TEST_F(GameServerTest, GivesTheRankingThatIsAskedFor) {
  login("a");
  login("b");
  const struct {
    int num;
    const char* channel;
    int type;
    // No friends were made, so the first ranking holds one player and the other two hold both.
    size_t players;
  } cases[] = {{0, "", 1, 1}, {99, "", 2, 2}, {0, "a.store", 3, 2}};
  for (const auto& expected : cases) {
    ActivityRankReq request;
    request.num = expected.num;
    request.pckname = expected.channel;
    const auto reply = ask<ActivityRankRsp>(std::move(request));
    ASSERT_TRUE(reply);
    EXPECT_EQ(reply->type, expected.type);
    const ActivityRankList& list = reply->list;
    // Adding up all three lists also shows players who are in a list that was not asked for.
    EXPECT_EQ(list.friends.size() + list.country.size() + list.channel.size(), expected.players);
  }
  for (const char* channel : {"", "a.store"}) {
    RankListReq request;
    request.num = 99;
    request.pckname = channel;
    const auto reply = ask<RankList>(std::move(request));
    // These types are numbered differently from those above: 1 without a channel and 2 with one.
    EXPECT_EQ(reply->getType(), *channel ? 2 : 1);
    EXPECT_EQ(reply->entries.size(), 2U);
  }
}

// Also when the game was open at midnight and has told its old state since.
TEST_F(GameServerTest, GivesSideLineLivesEveryDay) {
  login("phone");
  const int lives = ask<FxInfoGet>(FxGetReq())->info.getLife();
  EXPECT_GT(lives, 0);
  now_ += 86400;
  // Sent after the day has changed but before the new lives were fetched; what it tells must not
  // replace them.
  ask<FxInfoSubmit>(FxSubmitReq());
  EXPECT_EQ(ask<FxInfoGet>(FxGetReq())->info.getLife(), lives);
}

TEST_F(GameServerTest, BeginsTheJuiceEventAnewEveryWeek) {
  login("phone");
  // Midnight at UTC+8, which is 16:00 UTC on Sunday, 13 September 2020. The event's week begins
  // here.
  now_ = 1'600'012'800;  // Monday
  const int lives = ask<ActivityGetRsp>(ActivityGetReq())->info.getLife();
  EXPECT_GT(lives, 0);
  ActivitySubmitReq state;
  state.totaljuice = 700;
  ask<ActivitySubmitRsp>(std::move(state));
  now_ += 6 * 86400;  // Sunday
  auto event = ask<ActivityGetRsp>(ActivityGetReq());
  EXPECT_EQ(event->info.getTotalJuice(), 700);
  EXPECT_EQ(event->info.getLife(), lives);
  // Six of the seven days are over, which leaves 7 * 86400 - 6 * 86400 = 86400 seconds.
  EXPECT_EQ(event->info.getTime(), 86400);
  now_ += 86400;
  event = ask<ActivityGetRsp>(ActivityGetReq());
  // In the new week the old total moves to the last week's and counting begins at 0.
  EXPECT_EQ(event->info.getTotalJuice(), 0);
  EXPECT_EQ(event->info.getLastTotalJuice(), 700);
}

// Every command that the server answers gives a record that the game can read.
TEST_F(GameServerTest, AnswersInTheGamesTerms) {
  const std::string id = login("phone");
  const auto check = [&](ProtoBase&& request) {
    // ModelBase accepts a record of any class. The request can still be used after std::move,
    // because ask() only takes a reference and moves nothing out of it.
    EXPECT_TRUE(ask<ModelBase>(std::move(request))) << request.getCmd();
    EXPECT_EQ(code_, 0) << request.getCmd();
  };
  check(TimeReq());
  check(Sign());
  check(SignReq());
  check(SignInfoRsp());
  check(WxDataReq());
  check(WxLoginReq());
  check(ButtonControlReq());
  check(TaskDailyReq());
  check(TaskDailyGetReq());
  check(TaskTimeReq());
  check(TaskTimeGetReq());
  check(ActivitySubmitReq());
  check(ActivityGetReq());
  check(ActivityRankReq());
  check(ActivityRewardReq());
  check(ActivityMedalReq());
  check(ActivityMedalGetReq());
  check(GameMedalGetReq());
  check(FxSubmitReq());
  check(FxGetReq());
  check(FxLvSubmitReq());
  check(FxLvGetReq());
  check(PostReq());
  check(ShareGetReq());
  check(about<FriendsListOtherReq>(id));
  check(about<TreeTimeReq>(id));
  check(about<GrabRankReq>(id));
  check(RainReq());
  check(PassUpReq());
  check(LvRankReq());
  check(RankListReq());
  check(EnegyHelpReq());
  check(SendEnegyReq());
  check(TreeupHelpReq());
  check(MtMsgHandleReq());
  check(BackMsgHandleReq());
  check(DelFriendReq());
  check(CleanUserDataReq());
}

TEST_F(GameServerTest, AnswersTheRunningGame) {
  RunningLogic logic;
  // The game must know the player and the session before it starts, as its requests use them.
  logic->player.setId(login("phone"));
  logic->player.setSessionkey(ProtoBase::sessionkey);
  logic.start();
  logic->setIsLogin(true);
  // Drops the replies from the login, so that only the running game's are checked below.
  inbox_.messages.clear();

  RunningLogic::pass(310);
  logic->rainstart();
  logic->nt_grabfruit(1);
  logic->nt_passup(1, 3, 900);
  logic->nt_submitdata(true, true);
  logic->nt_getActivityMedal();
  logic->nt_getActivityRankAll();
  logic->nt_FxDataSubmit(false);
  logic->actionInfo.addJuice(1);
  logic->setHdNewday(false);
  logic->nt_subtmitActivity();
  // Sent last as a marker: when the newest message is its reply, 1007, those to the requests
  // before it should be in.
  MsgListReq().send(false);
  ASSERT_TRUE(runUntil([this] { return !inbox_.messages.empty() && inbox_.messages.back().what == 1007; }));

  std::set<int> answered;
  for (const Message& message : inbox_.messages) {
    // Only the first reply to each command is checked; a repeated request may rightly be refused.
    if (!answered.insert(message.what).second) continue;
    EXPECT_EQ(message.code, 0) << message.what;
    EXPECT_TRUE(message.obj) << message.what;
  }
  EXPECT_TRUE(answered.contains(1084));  // the timers ran
}

}  // namespace
