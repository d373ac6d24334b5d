#pragma once

#include <map>
#include <string>
#include <vector>

#include "net/records/branch_list.h"
#include "net/records/fee_tool.h"
#include "net/records/friends_sts.h"
#include "net/records/func_time_rec.h"
#include "net/records/hy_zf_info.h"
#include "net/records/ly_num_info.h"
#include "net/records/page_open_rec.h"
#include "net/records/pass_list_rec.h"
#include "net/records/player_info.h"
#include "net/records/push_rec.h"
#include "net/records/stage_reward.h"
#include "net/records/time_rec.h"
#include "net/records/tree_up_info.h"
#include "net/records/zf_dynamic_info.h"
#include "net/replies/account_replies.h"
#include "net/replies/action_replies.h"
#include "net/replies/activity_replies.h"
#include "net/replies/board_replies.h"
#include "net/replies/friends_list.h"
#include "net/replies/mail_replies.h"
#include "net/replies/medal_replies.h"
#include "net/replies/post_rsp.h"
#include "net/replies/rank_replies.h"
#include "net/replies/share_replies.h"
#include "net/replies/shop_replies.h"
#include "net/replies/side_line_replies.h"
#include "net/replies/skin_info.h"
#include "net/replies/task_replies.h"
#include "net/replies/team_task_replies.h"
#include "net/replies/tree_replies.h"
#include "net/replies/xt_post.h"

// What the game knows between two calls to the server: the player's own records, and the last
// replies that the screens read. Replies are copied in on the engine thread; those with a file
// (logic/logic_save.cpp) are there again after a restart.
struct LogicRecords {
  // The player
  PlayerInfo player;
  PlayerInfo players[2];  // the server's and the device's record, compared at login
  PassListRec passList;
  StageReward stageReward;
  PushRec pushRec;
  FuncTimeRec funcTime;
  TimeRec timeRec;
  PageOpenRec pageOpen;
  SignRspInfo signInfo;

  // What the server has switched on, and where the main screen's buttons stand
  ButtonControlRsp buttonControl;
  ButtonStateRsp buttonState;

  // Friends, mail and sharing
  FriendsList friends;
  FriendsList autoFriends;                               // proposed by the server
  std::map<std::string, FriendsListOther> friendsOther;  // of other players
  FriendsSts friendsSts;
  MsgList msgList;
  MsgHandleRsp msgHandle;
  PostRsp post;
  XtPost xtPost;
  std::vector<XtReward> xtRewards;
  ShareBindListRsp inviteFriends;
  ShareBindRewardRsp shareBindReward;
  ShareRsp shareConfig;

  // The tree, and the friend being visited ("hy", hao you)
  FruitInfo fruitInfo;
  TreeUpInfo treeUpInfo;
  BranchList branchList;
  TreeStateRsp treeState;
  TreeFriendReportRsp treeReports[4];
  TreeTimeRsp treeTime;
  FruitGrabRsp fruitGrab;
  RainRsp rain;
  LybGetRsp lybGet;
  std::map<int, LybGetRsp> lybPages;
  LyNumInfo lyNum;
  GrabRankRsp grabRank;
  GrabRecordRsp grabRecord;
  std::map<int, GrabRecordRsp> grabRecordPages;

  PlayerInfo hyPlayer;
  FruitInfo hyFruitInfo;
  HySkinInfo hySkinInfo;
  LybGetRsp hyLybGet;
  std::map<int, LybGetRsp> hyLybPages;
  GrabRankRsp hyGrabRank;
  GrabRecordRsp hyGrabRecord;
  std::map<int, GrabRecordRsp> hyGrabRecordPages;
  ZfDynamicInfo zfDynamic;
  HyZfInfo hyZfInfo;  // all that were visited

  // Shop, payment and skins
  ResetShopRsp fruitShop;
  DzpRsp turntable;
  ChargeRsp chargeInfo;
  FeeTool feeTool;
  FeeTool feeToolTemp;  // what the server was told last, until it confirms
  SkinInfo skinInfo;

  // Ranks, those of single levels by level
  RankList rankList;
  RankList rankSpList;  // of the sales channel
  std::map<int, LvRankRsp> lvRanks;
  std::map<int, LvRankRsp> lvRanksGlobe;

  // Tasks: of the player's team, of the day, and the one that runs for a time
  TaskListRsp taskList;
  GroupListRsp groupList;
  GetGroupYqMsgRsp groupInvites;
  TaskRankRsp taskRank;
  TaskGroupMsgList taskGroupMsgs;
  TaskDaily taskDaily;
  TaskTime taskTime;
  TaskTimeConfigRsp taskTimeConfig;

  // The juice event, its medals, and the activity that the server configures
  ActionInfo actionInfo;
  ActivityRankList activityRanks;
  ActivityMedalRsp activityMedal;
  GameMedal gameMedal;
  ActionRsp action;
  ActionData actionData;
  std::map<int, ActionRankData> actionRanks;  // by period
  std::map<int, int64_t> actionRanksAsked;    // when each was asked for last, as engine::uptimeMillis()

  // Side-line levels (fu xian)
  FxBaseInfo fxBase;
  FxLvData fxLvData;
  std::map<int, FxRank> fxRanks;   // among friends, by level
  std::map<int, FxRank> fxRanksB;  // in the country
};
