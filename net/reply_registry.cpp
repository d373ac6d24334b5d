/*
 * Turns a server reply into the object of the class that belongs to its command. A constant table
 * pairs command numbers with instances of one function template, each of which creates its class
 * and lets it read the document. parseProto() picks the row and hands the result on as a
 * ModelBase, so the caller has to know from the command which class it holds. A separate check
 * tells the numbers of session errors from the rest.
 */
#include "net/reply_registry.h"

#include <rapidjson/document.h>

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

// Each instance makes another class but has the same signature, which is what lets all of them
// stand in one table. Reply needs a default constructor and has to derive from ModelBase, or the
// return of record does not compile.
template <class Reply>
engine::Held<ModelBase> parse(rapidjson::Document& reply) {
  // The new object goes straight into its holder, so the early return below needs no delete.
  const auto record = engine::Held<Reply>::adopt(new Reply);
  // This is the object's own member, not the free parseProto() further down. When it reports
  // failure, the half-filled object is dropped and the caller gets null instead of a record with
  // some values missing.
  if (!record->parseProto(reply)) return nullptr;
  return record;
}

// One row of the table. Plain function pointers keep the rows constant expressions, so the table
// can be constexpr and needs no set-up at run time. A new reply takes a row here and the include
// of its header. Two commands may share a class, as friendList and proposedFriends do with
// FriendsList; the class alone then does not tell which of them was answered.
struct Parser {
  int cmd;
  // The document is not const because the parsejson() functions take their JSON value by mutable
  // reference.
  engine::Held<ModelBase> (*parse)(rapidjson::Document& reply);
};

// By the command that the reply names, which need not be that of the request: the server answers the
// request to take back an invitation to the tree house like the one to remove a friend there.
constexpr Parser kParsers[] = {
    {Command::login, parse<LoginRsp>},
    {Command::sign, parse<SignRsp>},
    {Command::friendList, parse<FriendsList>},
    {Command::proposedFriends, parse<FriendsList>},
    {Command::addFriend, parse<AddFriendRsp>},
    {Command::deleteFriends, parse<DelFriendRsp>},
    {Command::mailList, parse<MsgList>},
    {Command::answerMail, parse<MsgHandleRsp>},
    {Command::askForLives, parse<EnegyHelpRsp>},
    {Command::inviteToTreeHouse, parse<TreeFriendAddRsp>},
    {Command::cancelTreeHouseInvitation, parse<TreeFriendAddCancelRsp>},
    {Command::removeFromTreeHouse, parse<TreeFriendDelRsp>},
    {Command::callTreeFriend, parse<TreeFriendCallRsp>},
    {Command::treeFriendReport, parse<TreeFriendReportRsp>},
    {Command::helpFriend, parse<HelpFriendRsp>},
    {Command::visitTree, parse<VisitTreeRsp>},
    {Command::treeUp, parse<TreeUpRsp>},
    {Command::submitData, parse<SubmitDataRsp>},
    {Command::socialAccountState, parse<WxDateRsp>},
    {Command::bindSocialAccount, parse<WxDataRsp>},
    {Command::getData, parse<GetDataRsp>},
    {Command::takeTreeFruit, parse<TreeFruitGrabRsp>},
    {Command::treeState, parse<TreeStateRsp>},
    {Command::levelPassed, parse<PassUpRsp>},
    {Command::treeFruit, parse<TreeFruitRsp>},
    {Command::answerMails, parse<MtMsgHandleRsp>},
    {Command::dropMails, parse<BackMsgHandleRsp>},
    {Command::sendLives, parse<SendEnegyRsp>},
    {Command::teamTasks, parse<TaskListRsp>},
    {Command::createTeam, parse<NewTaskRsp>},
    {Command::openTeams, parse<GroupListRsp>},
    {Command::joinTeam, parse<JoinGroupRsp>},
    {Command::startTeamTask, parse<TaskStartRsp>},
    {Command::teamInvitation, parse<GetGroupYqMsgRsp>},
    {Command::friendsTeamStates, parse<TaskHyStateRsp>},
    {Command::teamRank, parse<TaskRankRsp>},
    {Command::submitTeamProgress, parse<TaskSubmitRsp>},
    {Command::takeTeamReward, parse<TaskRewardRsp>},
    {Command::teamMessages, parse<TaskGroupMsgList>},
    {Command::answerTeamInvitation, parse<GroupYqMsgRspRsp>},
    {Command::quitTeam, parse<TaskGroupQuitRsp>},
    {Command::kickFromTeam, parse<TaskGroupKickRsp>},
    {Command::fruitShop, parse<ResetShopRsp>},
    {Command::rename, parse<RenameRsp>},
    {Command::bindReward, parse<BindWxSuccRsp>},
    {Command::levelRank, parse<LvRankRsp>},
    {Command::turntable, parse<DzpRsp>},
    {Command::fruitInfo, parse<FruitInfo>},
    {Command::grabFruit, parse<FruitGrabRsp>},
    {Command::harvest, parse<FruitShouRsp>},
    {Command::skins, parse<SkinInfo>},
    {Command::buySkin, parse<SkinBuyRsp>},
    {Command::useSkin, parse<SkinUseRsp>},
    {Command::boardPage, parse<LybGetRsp>},
    {Command::writeOnBoard, parse<LybSendRsp>},
    {Command::grabRecords, parse<GrabRecordRsp>},
    {Command::rain, parse<RainRsp>},
    {Command::friendsOfOther, parse<FriendsListOther>},
    {Command::friendsTreeTimes, parse<TreeTimeRsp>},
    {Command::grabRank, parse<GrabRankRsp>},
    {Command::cleanUserData, parse<CleanUserDataRsp>},
    {Command::gifts, parse<GiftsList>},
    {Command::bindInviter, parse<ShareBindRsp>},
    {Command::invitedFriends, parse<ShareBindListRsp>},
    {Command::inviteReward, parse<ShareBindRewardRsp>},
    {Command::switches, parse<ButtonControlRsp>},
    {Command::submitPaidItems, parse<FeeToolRsp>},
    {Command::confirmHarvest, parse<ShouFruitSureRsp>},
    {Command::submitJuiceData, parse<ActivitySubmitRsp>},
    {Command::juiceData, parse<ActivityGetRsp>},
    {Command::juiceRank, parse<ActivityRankRsp>},
    {Command::takeJuiceReward, parse<ActivityTrueRsp>},
    {Command::starRank, parse<RankList>},
    {Command::payments, parse<ChargeRsp>},
    {Command::giftWindows, parse<ConfigRsp>},
    {Command::submitDailyTasks, parse<TaskDailyGetRsp>},
    {Command::dailyTasks, parse<TaskDaily>},
    {Command::submitTimedTask, parse<TaskTimeGetRsp>},
    {Command::timedTask, parse<TaskTime>},
    {Command::timedTaskConfig, parse<TaskTimeConfigRsp>},
    {Command::reviveOffers, parse<CfgReviveRsp>},
    {Command::submitJuiceMedal, parse<ActivityMedalGetRsp>},
    {Command::juiceMedal, parse<ActivityMedalRsp>},
    {Command::medals, parse<GameMedal>},
    {Command::loginReward, parse<LoginAwardContinueRsp>},
    {Command::askForTreeHelp, parse<TreeupHelpRsp>},
    {Command::submitSideLineData, parse<FxInfoSubmit>},
    {Command::sideLineData, parse<FxInfoGet>},
    {Command::submitSideLevel, parse<FxLvSubmitRsp>},
    {Command::sideLevels, parse<FxLvData>},
    {Command::sideLevelRank, parse<FxRank>},
    {Command::submitSideLevels, parse<FxMoreLvSubmitRsp>},
    {Command::submitSignIn, parse<SignReqResult>},
    {Command::signInState, parse<SignRspInfo>},
    {Command::serverTime, parse<TimeRsp>},
    {Command::mainButtons, parse<ButtonStateRsp>},
    {Command::notices, parse<PostRsp>},
    {Command::activityConfig, parse<ActionRsp>},
    {Command::activityData, parse<ActionData>},
    {Command::submitActivityData, parse<ActionInfoSubmitRsp>},
    {Command::activityRank, parse<ActionRankData>},
    {Command::bindPhone, parse<TellSubmitRsp>},
    {Command::phoneState, parse<TellGetRsp>},
    {Command::shareSettings, parse<ShareRsp>},
    {Command::socialFriends, parse<SocialFriendRsp>},
    {Command::systemMail, parse<XtPost>},
    {Command::takeMailReward, parse<MsgRewardSubmitRsp>},
};

}  // namespace

// The number must come from the reply, not from the request. Null has two meanings here: the
// command has no row, or its class could not read the reply. A caller that must tell them apart
// cannot do so from the result.
engine::Held<ModelBase> parseProto(int cmd, rapidjson::Document& reply) {
  // The first match wins, so a second row for the same command would never be reached. As long as
  // the commands differ, the order of the rows does not matter.
  for (const Parser& parser : kParsers)
    if (parser.cmd == cmd) return parser.parse(reply);
  return nullptr;
}

// Both ends belong to the range, so the test relies on how the Command values are numbered: a new
// session error has to lie between the two, and any other command placed there would count as an
// error as well. parseProto() does not ask this, so the caller has to, if it wants to tell an
// ended session from a reply that could not be read.
bool isSessionError(int cmd) {
  return cmd >= Command::sessionNotLoggedIn && cmd <= Command::sessionErrorLast;
}
