/*
 * Maps each command number to the address its request goes to and to a function that turns the
 * reply into a record. Everything rests on one constant table: the public functions look a command
 * up through rowOf() and differ in what they make of a hit or a miss. A request needs only the
 * address; a reply brings its own command, which picks the parser, and the record comes back as a
 * ModelBase that the receiver must take for the type in that row. Session errors stand apart from
 * the table and are told by their number alone.
 */
#include "net/command_table.h"

#include <rapidjson/document.h>

#include <algorithm>

#include "framework/names/commands.h"
#include "net/replies/account_replies.h"
#include "net/replies/action_replies.h"
#include "net/replies/activity_replies.h"
#include "net/replies/board_replies.h"
#include "net/replies/cfg_revive_rsp.h"
#include "net/replies/config_rsp.h"
#include "net/replies/friends_list.h"
#include "net/replies/mail_replies.h"
#include "net/replies/medal_replies.h"
#include "net/replies/post_rsp.h"
#include "net/replies/rank_replies.h"
#include "net/replies/result_replies.h"
#include "net/replies/share_replies.h"
#include "net/replies/shop_replies.h"
#include "net/replies/side_line_replies.h"
#include "net/replies/skin_info.h"
#include "net/replies/task_replies.h"
#include "net/replies/team_task_replies.h"
#include "net/replies/tree_replies.h"
#include "net/replies/xt_post.h"

namespace {

// Gives one plain function for each reply type, all with the signature of Parser, so that the
// table can hold them side by side. The type is known only in here; outside, the record is a
// ModelBase, which is why Reply must derive from it and be constructible without arguments.
template <class Reply>
engine::Held<ModelBase> parse(rapidjson::Document& reply) {
  // Held from the moment it is made, so that the early return below also lets go of a record that
  // was filled only in part.
  const auto record = engine::Held<Reply>::adopt(new Reply);
  if (!record->parseProto(reply)) return nullptr;
  return record;
}

using Parser = engine::Held<ModelBase> (*)(rapidjson::Document& reply);
// A row with this is not the same as no row: the command stays known and keeps its address, and
// only parseProto() returns null for it. Command::giftTaken, for one, is sent to kEventGift and
// its answer is dropped.
constexpr Parser kUnread = nullptr;  // nobody reads the answer

// The addresses differ only in their path. The "%s" is still in the text that commandUrl()
// returns, so a caller has to fill it before use.
constexpr const char* kUserInfo = "http://%s/userinfo";
constexpr const char* kShareFriend = "http://%s/sharefriend";
constexpr const char* kLevelData = "http://%s/leveldata";
// Wider than its name: the message board, the rain and the friends' tree times go here too, while
// most commands that change the tree itself use kOther.
constexpr const char* kSkinFruit = "http://%s/skinfruit";
// Besides gifts, this one takes payments, paid items, the juice event and the offers to revive.
constexpr const char* kEventGift = "http://%s/eventgift";
// Daily and timed tasks and the medals. The tasks of a team are not among them; their rows use
// kOther.
constexpr const char* kTask = "http://%s/hlstask";
constexpr const char* kActivity = "http://%s/actdata";
// Has two roles: many rows name it, and commandUrl() falls back to it for a command without a row.
// Changing it moves both.
constexpr const char* kOther = "http://%s/hlsdata";

// The parser goes by the command that the reply names, which need not be that of the request: the server
// answers the request to take back an invitation to the tree house like the one to remove a friend there.
constexpr struct Row {
  // The key of the search. Of two rows with the same command only the first would ever be found,
  // so a new row must bring a number that no other has.
  int cmd;
  const char* url;
  // May be null, see kUnread; test it before the call.
  Parser parse;
} kRows[] = {
    {Command::login, kUserInfo, parse<LoginRsp>},
    {Command::sign, kUserInfo, parse<SignRsp>},
    {Command::friendList, kShareFriend, parse<FriendsList>},
    {Command::proposedFriends, kShareFriend, parse<FriendsList>},
    {Command::addFriend, kShareFriend, parse<AddFriendRsp>},
    {Command::deleteFriends, kShareFriend, parse<DelFriendRsp>},
    {Command::mailList, kShareFriend, parse<MsgList>},
    {Command::answerMail, kShareFriend, parse<MsgHandleRsp>},
    {Command::askForLives, kShareFriend, parse<EnegyHelpRsp>},
    {Command::inviteToTreeHouse, kOther, parse<TreeFriendAddRsp>},
    {Command::cancelTreeHouseInvitation, kOther, parse<TreeFriendAddCancelRsp>},
    {Command::removeFromTreeHouse, kOther, parse<TreeFriendDelRsp>},
    {Command::callTreeFriend, kOther, parse<TreeFriendCallRsp>},
    {Command::treeFriendReport, kOther, parse<TreeFriendReportRsp>},
    {Command::helpFriend, kOther, parse<HelpFriendRsp>},
    {Command::visitTree, kOther, parse<VisitTreeRsp>},
    {Command::treeUp, kOther, parse<TreeUpRsp>},
    {Command::submitData, kLevelData, parse<SubmitDataRsp>},
    {Command::socialAccountState, kUserInfo, parse<WxDateRsp>},
    {Command::bindSocialAccount, kUserInfo, parse<WxDataRsp>},
    {Command::getData, kLevelData, parse<GetDataRsp>},
    {Command::takeTreeFruit, kOther, parse<TreeFruitGrabRsp>},
    {Command::treeState, kOther, parse<TreeStateRsp>},
    {Command::levelPassed, kLevelData, parse<PassUpRsp>},
    {Command::treeFruit, kOther, parse<TreeFruitRsp>},
    {Command::answerMails, kShareFriend, parse<MtMsgHandleRsp>},
    {Command::dropMails, kShareFriend, parse<BackMsgHandleRsp>},
    {Command::sendLives, kShareFriend, parse<SendEnegyRsp>},
    {Command::teamTasks, kOther, parse<TaskListRsp>},
    {Command::createTeam, kOther, parse<NewTaskRsp>},
    {Command::openTeams, kOther, parse<GroupListRsp>},
    {Command::joinTeam, kOther, parse<JoinGroupRsp>},
    {Command::startTeamTask, kOther, parse<TaskStartRsp>},
    {Command::teamInvitation, kOther, parse<GetGroupYqMsgRsp>},
    {Command::friendsTeamStates, kOther, parse<TaskHyStateRsp>},
    {Command::teamRank, kOther, parse<TaskRankRsp>},
    {Command::submitTeamProgress, kOther, parse<TaskSubmitRsp>},
    {Command::takeTeamReward, kOther, parse<TaskRewardRsp>},
    {Command::teamMessages, kOther, parse<TaskGroupMsgList>},
    {Command::answerTeamInvitation, kOther, parse<GroupYqMsgRspRsp>},
    {Command::quitTeam, kOther, parse<TaskGroupQuitRsp>},
    {Command::kickFromTeam, kOther, parse<TaskGroupKickRsp>},
    {Command::fruitShop, kUserInfo, parse<ResetShopRsp>},
    {Command::rename, kUserInfo, parse<RenameRsp>},
    {Command::bindReward, kUserInfo, parse<BindWxSuccRsp>},
    {Command::levelRank, kLevelData, parse<LvRankRsp>},
    {Command::turntable, kUserInfo, parse<DzpRsp>},
    {Command::fruitInfo, kSkinFruit, parse<FruitInfo>},
    {Command::grabFruit, kSkinFruit, parse<FruitGrabRsp>},
    {Command::harvest, kSkinFruit, parse<FruitShouRsp>},
    {Command::skins, kSkinFruit, parse<SkinInfo>},
    {Command::buySkin, kSkinFruit, parse<SkinBuyRsp>},
    {Command::useSkin, kSkinFruit, parse<SkinUseRsp>},
    {Command::boardPage, kSkinFruit, parse<LybGetRsp>},
    {Command::writeOnBoard, kSkinFruit, parse<LybSendRsp>},
    {Command::grabRecords, kSkinFruit, parse<GrabRecordRsp>},
    {Command::rain, kSkinFruit, parse<RainRsp>},
    {Command::friendsOfOther, kSkinFruit, parse<FriendsListOther>},
    {Command::friendsTreeTimes, kSkinFruit, parse<TreeTimeRsp>},
    {Command::grabRank, kSkinFruit, parse<GrabRankRsp>},
    {Command::cleanUserData, kUserInfo, parse<CleanUserDataRsp>},
    {Command::gifts, kEventGift, parse<GiftsList>},
    {Command::giftTaken, kEventGift, kUnread},
    {Command::bindInviter, kShareFriend, parse<ShareBindRsp>},
    {Command::invitedFriends, kShareFriend, parse<ShareBindListRsp>},
    {Command::inviteReward, kShareFriend, parse<ShareBindRewardRsp>},
    {Command::switches, kUserInfo, parse<ButtonControlRsp>},
    {Command::submitPaidItems, kEventGift, parse<FeeToolRsp>},
    {Command::confirmHarvest, kSkinFruit, parse<ShouFruitSureRsp>},
    {Command::submitJuiceData, kEventGift, parse<ActivitySubmitRsp>},
    {Command::juiceData, kEventGift, parse<ActivityGetRsp>},
    {Command::juiceRank, kEventGift, parse<ActivityRankRsp>},
    {Command::takeJuiceReward, kEventGift, parse<ActivityTrueRsp>},
    {Command::starRank, kLevelData, parse<RankList>},
    {Command::payments, kEventGift, parse<ChargeRsp>},
    {Command::giftWindows, kEventGift, parse<ConfigRsp>},
    {Command::submitDailyTasks, kTask, parse<TaskDailyGetRsp>},
    {Command::dailyTasks, kTask, parse<TaskDaily>},
    {Command::submitTimedTask, kTask, parse<TaskTimeGetRsp>},
    {Command::timedTask, kTask, parse<TaskTime>},
    {Command::timedTaskConfig, kTask, parse<TaskTimeConfigRsp>},
    {Command::reviveOffers, kEventGift, parse<CfgReviveRsp>},
    {Command::submitJuiceMedal, kTask, parse<ActivityMedalGetRsp>},
    {Command::juiceMedal, kTask, parse<ActivityMedalRsp>},
    {Command::submitMedals, kTask, kUnread},
    {Command::medals, kTask, parse<GameMedal>},
    {Command::loginReward, kUserInfo, parse<LoginAwardContinueRsp>},
    {Command::askForTreeHelp, kShareFriend, parse<TreeupHelpRsp>},
    {Command::submitSideLineData, kLevelData, parse<FxInfoSubmit>},
    {Command::sideLineData, kLevelData, parse<FxInfoGet>},
    {Command::submitSideLevel, kLevelData, parse<FxLvSubmitRsp>},
    {Command::sideLevels, kLevelData, parse<FxLvData>},
    {Command::sideLevelRank, kLevelData, parse<FxRank>},
    {Command::push, kOther, kUnread},
    {Command::submitSideLevels, kOther, parse<FxMoreLvSubmitRsp>},
    {Command::submitSignIn, kUserInfo, parse<SignReqResult>},
    {Command::signInState, kUserInfo, parse<SignRspInfo>},
    {Command::serverTime, kUserInfo, parse<TimeRsp>},
    {Command::mainButtons, kOther, parse<ButtonStateRsp>},
    {Command::notices, kOther, parse<PostRsp>},
    {Command::activityConfig, kActivity, parse<ActionRsp>},
    {Command::activityData, kActivity, parse<ActionData>},
    {Command::submitActivityData, kActivity, parse<ActionInfoSubmitRsp>},
    {Command::submitActivityScore, kActivity, kUnread},
    {Command::activityRank, kActivity, parse<ActionRankData>},
    {Command::bindPhone, kActivity, parse<TellSubmitRsp>},
    {Command::phoneState, kActivity, parse<TellGetRsp>},
    {Command::shareSettings, kActivity, parse<ShareRsp>},
    {Command::socialFriends, kOther, parse<SocialFriendRsp>},
    {Command::systemMail, kOther, parse<XtPost>},
    {Command::takeMailReward, kOther, parse<MsgRewardSubmitRsp>},
};

// Goes through the rows from the top, so their order doesn't matter as long as the commands
// differ. The pointer leads into a constant table that lasts as long as the program, so it can be
// kept, and threads need no lock to search at the same time.
const Row* rowOf(int cmd) {
  const Row* row = std::ranges::find(kRows, cmd, &Row::cmd);
  // A miss yields the end of the table, which is no row and must not be read; callers get null
  // instead.
  return row == std::end(kRows) ? nullptr : row;
}

}  // namespace

// Also true for commands whose answer nobody reads, so a null from parseProto() together with true
// here means an unread answer or a refused one, not a strange command.
bool isKnownCommand(int cmd) { return rowOf(cmd) != nullptr; }

// Never null, even for an unknown command, and the text is a literal that the caller must not
// free.
const char* commandUrl(int cmd) {
  const Row* row = rowOf(cmd);
  return row ? row->url : kOther;
}

// Takes the command from the reply, not from the request that was sent. The document is not const,
// since the record's parser is given it to work on. Each successful call makes a new record, so
// two replies never share one.
engine::Held<ModelBase> parseProto(int cmd, rapidjson::Document& reply) {
  const Row* row = rowOf(cmd);
  // The order of the tests matters: an unknown command has no row to ask for a parser, and a row
  // marked kUnread has no parser to call.
  return row && row->parse ? row->parse(reply) : nullptr;
}

// These numbers come in the place of a command, so ask this before taking a null from parseProto()
// for an unreadable reply.
bool isSessionError(int cmd) {
  // Both ends belong to the range. A new command must not get a number between them, or its
  // replies would pass for the end of the session.
  return cmd >= Command::sessionNotLoggedIn && cmd <= Command::sessionErrorLast;
}
