#include "net/reply_registry.h"

#include <rapidjson/document.h>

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

template <class Reply>
engine::Held<ModelBase> parse(rapidjson::Document& reply) {
  const auto record = engine::Held<Reply>::adopt(new Reply);
  if (!record->parseProto(reply)) return nullptr;
  return record;
}

struct Parser {
  int cmd;
  engine::Held<ModelBase> (*parse)(rapidjson::Document& reply);
};

// By the command that the reply names, which need not be that of the request: the server answers the
// request to take back an invitation to the tree house as 1012, like the one to remove a friend there.
constexpr Parser kParsers[] = {
    {1001, parse<LoginRsp>},
    {1002, parse<SignRsp>},
    {1003, parse<FriendsList>},
    {1004, parse<FriendsList>},
    {1005, parse<AddFriendRsp>},
    {1006, parse<DelFriendRsp>},
    {1007, parse<MsgList>},
    {1008, parse<MsgHandleRsp>},
    {1009, parse<EnegyHelpRsp>},
    {1010, parse<TreeFriendAddRsp>},
    {1011, parse<TreeFriendAddCancelRsp>},
    {1012, parse<TreeFriendDelRsp>},
    {1013, parse<TreeFriendCallRsp>},
    {1014, parse<TreeFriendReportRsp>},
    {1015, parse<HelpFriendRsp>},
    {1016, parse<VisitTreeRsp>},
    {1017, parse<TreeUpRsp>},
    {1018, parse<SubmitDataRsp>},
    {1019, parse<WxDateRsp>},
    {1020, parse<WxDataRsp>},
    {1023, parse<GetDataRsp>},
    {1024, parse<TreeFruitGrabRsp>},
    {1025, parse<TreeStateRsp>},
    {1026, parse<PassUpRsp>},
    {1027, parse<TreeFruitRsp>},
    {1028, parse<MtMsgHandleRsp>},
    {1029, parse<BackMsgHandleRsp>},
    {1030, parse<SendEnegyRsp>},
    {1031, parse<TaskListRsp>},
    {1032, parse<NewTaskRsp>},
    {1033, parse<GroupListRsp>},
    {1034, parse<JoinGroupRsp>},
    {1035, parse<TaskStartRsp>},
    {1037, parse<GetGroupYqMsgRsp>},
    {1038, parse<TaskHyStateRsp>},
    {1039, parse<TaskRankRsp>},
    {1040, parse<TaskSubmitRsp>},
    {1041, parse<TaskRewardRsp>},
    {1042, parse<TaskGroupMsgList>},
    {1043, parse<GroupYqMsgRspRsp>},
    {1044, parse<TaskGroupQuitRsp>},
    {1045, parse<TaskGroupKickRsp>},
    {1046, parse<ResetShopRsp>},
    {1047, parse<RenameRsp>},
    {1048, parse<BindWxSuccRsp>},
    {1049, parse<LvRankRsp>},
    {1050, parse<DzpRsp>},
    {1051, parse<FruitInfo>},
    {1052, parse<FruitGrabRsp>},
    {1053, parse<FruitShouRsp>},
    {1054, parse<SkinInfo>},
    {1055, parse<SkinBuyRsp>},
    {1056, parse<SkinUseRsp>},
    {1057, parse<LybGetRsp>},
    {1058, parse<LybSendRsp>},
    {1059, parse<GrabRecordRsp>},
    {1060, parse<RainRsp>},
    {1061, parse<FriendsListOther>},
    {1062, parse<TreeTimeRsp>},
    {1063, parse<GrabRankRsp>},
    {1064, parse<CleanUserDataRsp>},
    {1065, parse<GiftsList>},
    {1067, parse<ShareBindRsp>},
    {1068, parse<ShareBindListRsp>},
    {1069, parse<ShareBindRewardRsp>},
    {1070, parse<ButtonControlRsp>},
    {1071, parse<FeeToolRsp>},
    {1072, parse<ShouFruitSureRsp>},
    {1073, parse<ActivitySubmitRsp>},
    {1074, parse<ActivityGetRsp>},
    {1075, parse<ActivityRankRsp>},
    {1076, parse<ActivityTrueRsp>},
    {1077, parse<RankList>},
    {1078, parse<ChargeRsp>},
    {1079, parse<ConfigRsp>},
    {1080, parse<TaskDailyGetRsp>},
    {1081, parse<TaskDaily>},
    {1082, parse<TaskTimeGetRsp>},
    {1083, parse<TaskTime>},
    {1084, parse<TaskTimeConfigRsp>},
    {1085, parse<CfgReviveRsp>},
    {1086, parse<ActivityMedalGetRsp>},
    {1087, parse<ActivityMedalRsp>},
    {1089, parse<GameMedal>},
    {1090, parse<LoginAwardContinueRsp>},
    {1091, parse<TreeupHelpRsp>},
    {1092, parse<FxInfoSubmit>},
    {1093, parse<FxInfoGet>},
    {1094, parse<FxLvSubmitRsp>},
    {1095, parse<FxLvData>},
    {1096, parse<FxRank>},
    {1098, parse<FxMoreLvSubmitRsp>},
    {1099, parse<SignReqResult>},
    {1100, parse<SignRspInfo>},
    {1101, parse<TimeRsp>},
    {1102, parse<ButtonStateRsp>},
    {1103, parse<PostRsp>},
    {1104, parse<ActionRsp>},
    {1105, parse<ActionData>},
    {1106, parse<ActionInfoSubmitRsp>},
    {1108, parse<ActionRankData>},
    {1109, parse<TellSubmitRsp>},
    {1110, parse<TellGetRsp>},
    {1111, parse<ShareRsp>},
    {1112, parse<SocialFriendRsp>},
    {1113, parse<XtPost>},
    {1114, parse<MsgRewardSubmitRsp>},
};

}  // namespace

engine::Held<ModelBase> parseProto(int cmd, rapidjson::Document& reply) {
  for (const Parser& parser : kParsers)
    if (parser.cmd == cmd) return parser.parse(reply);
  return nullptr;
}
