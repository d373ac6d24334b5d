#pragma once

// The commands of the game server. A request and its reply carry the same number, and once Logic has
// applied a reply it raises that number as an event (framework/logic_evt.h). The event's value is 0 unless
// a line says "Value"; the result is the reply's own, 0 for success. A request that failed raises no such
// event.
//
// The requests are in net/requests/, the replies in net/replies/.
namespace Command {
enum : int {
  // --- Account ---

  // The lowest number; no request has it.
  none = 1000,
  // Opens the session and brings the player's record.
  login = 1001,
  // The server's clock.
  serverTime = 1101,
  // Whether a social account has a player already. Value: the result, -1 when the request failed.
  socialAccountState = 1019,
  // Ties the player to a social account.
  bindSocialAccount = 1020,
  // The diamonds for having done so.
  bindReward = 1048,
  // Gives the player another name. Value: the result.
  rename = 1047,
  // Wipes the player's data on the server.
  cleanUserData = 1064,
  // Leaves a telephone number for an activity's prize.
  bindPhone = 1109,
  // Whether one was left.
  phoneState = 1110,
  // Has the server send a notification to another player.
  push = 1097,

  // --- What the server sets ---

  // The features that are on (switches.h).
  switches = 1070,
  // Where the main screen's buttons stand.
  mainButtons = 1102,
  // The notices to show.
  notices = 1103,
  // The gift windows that replace the built-in ones.
  giftWindows = 1079,
  // The offers for a player who is out of moves.
  reviveOffers = 1085,
  // What is shared, and how often.
  shareSettings = 1111,

  // --- Progress ---

  // Uploads goods, tree and level results.
  submitData = 1018,
  // Downloads the level results. Value: the result.
  getData = 1023,
  // Uploads one level's stars and score.
  levelPassed = 1026,
  // A level's ranking. Value: the result.
  levelRank = 1049,
  // The national or the channel's ranking by stars.
  starRank = 1077,

  // --- Signing in ---

  // The plain daily sign-in.
  sign = 1002,
  // Uploads a step in the sign-in calendars.
  submitSignIn = 1099,
  // The state of the calendars.
  signInState = 1100,
  // The reward for logging in day after day; only a reply.
  loginReward = 1090,

  // --- Shops ---

  // The fruit shop's goods, also to renew them.
  fruitShop = 1046,
  // The turntable's prizes. Value: the result.
  turntable = 1050,
  // The decorations of a player's tree.
  skins = 1054,
  // Notes a decoration as bought.
  buySkin = 1055,
  // Notes a decoration as worn.
  useSkin = 1056,
  // A list of gifts; only a reply.
  gifts = 1065,
  // No request has it.
  giftTaken = 1066,
  // Uploads the ledger of paid items.
  submitPaidItems = 1071,
  // The player's payments.
  payments = 1078,

  // --- Friends ---

  // The player's friends.
  friendList = 1003,
  // Players who are proposed as friends.
  proposedFriends = 1004,
  // Asks a player to be a friend. Value: the result, 3 for a full list.
  addFriend = 1005,
  // Ends friendships. Value: the result.
  deleteFriends = 1006,
  // Another player's friends.
  friendsOfOther = 1061,
  // Uploads the friends on the social platform.
  socialFriends = 1112,
  // Asks friends for lives.
  askForLives = 1009,
  // Sends lives to a friend.
  sendLives = 1030,
  // Tells whose shared link brought this player.
  bindInviter = 1067,
  // The players who came by this player's link.
  invitedFriends = 1068,
  // Takes the reward for them.
  inviteReward = 1069,

  // --- Mail ---

  // The messages from friends.
  mailList = 1007,
  // Accepts or declines one.
  answerMail = 1008,
  // The same for several of one type.
  answerMails = 1028,
  // Marks messages that need no answer as handled.
  dropMails = 1029,
  // The system's posts and rewards.
  systemMail = 1113,
  // Takes such a reward.
  takeMailReward = 1114,

  // --- The tree house ---

  // Offers a friend a seat. Value: the result.
  inviteToTreeHouse = 1010,
  // Only a reply: the request goes out as removeFromTreeHouse. Value: the result.
  cancelTreeHouseInvitation = 1011,
  // Frees a seat. Value: the result.
  removeFromTreeHouse = 1012,
  // Only a reply.
  callTreeFriend = 1013,
  // What a seated friend has earned.
  treeFriendReport = 1014,
  // Only a reply.
  helpFriend = 1015,
  // Only a reply.
  visitTree = 1016,
  // The state of the tree's upgrade and seats.
  treeState = 1025,
  // Only a reply.
  treeUp = 1017,
  // Asks friends to help with the next tree level.
  askForTreeHelp = 1091,

  // --- Fruit ---

  // The fruit record of the own or a friend's tree.
  fruitInfo = 1051,
  // Harvests the own tree. Value: the result.
  harvest = 1053,
  // Tells that the harvest was credited.
  confirmHarvest = 1072,
  // Makes it rain. Value: the result.
  rain = 1060,
  // Grabs fruit from a friend's tree. A refusal raises Event::grabRefused instead.
  grabFruit = 1052,
  // A page of those who grabbed from a tree.
  grabRecords = 1059,
  // Who grabbed most.
  grabRank = 1063,
  // When the friends' trees can be grabbed from. Value: the result.
  friendsTreeTimes = 1062,
  // The bare amount of fruit on a tree.
  treeFruit = 1027,
  // Tells of an amount taken from a tree.
  takeTreeFruit = 1024,
  // A page of a message board.
  boardPage = 1057,
  // Leaves a message there.
  writeOnBoard = 1058,

  // --- Team tasks ---

  // The team tasks and the player's state in them.
  teamTasks = 1031,
  // Founds a team.
  createTeam = 1032,
  // The teams that can be joined.
  openTeams = 1033,
  // Joins one. Value: the result.
  joinTeam = 1034,
  // Starts the team's task.
  startTeamTask = 1035,
  // No request has it.
  teamUnused = 1036,
  // The invitation to a team that waits for the player.
  teamInvitation = 1037,
  // Accepts or declines it.
  answerTeamInvitation = 1043,
  // Which friends are in a team.
  friendsTeamStates = 1038,
  // The members' ranking. Value: the result.
  teamRank = 1039,
  // Uploads the result of a team level. Value: the result, or 3.
  submitTeamProgress = 1040,
  // Takes the task's reward. Value: the result.
  takeTeamReward = 1041,
  // What happened in the team. Value: the result.
  teamMessages = 1042,
  // Leaves the team.
  quitTeam = 1044,
  // Removes a member.
  kickFromTeam = 1045,

  // --- Daily and timed tasks, and the profile's medals ---

  // Uploads the day's tasks.
  submitDailyTasks = 1080,
  // Downloads them.
  dailyTasks = 1081,
  // Uploads the progress in the timed task.
  submitTimedTask = 1082,
  // Downloads it.
  timedTask = 1083,
  // What the timed task is.
  timedTaskConfig = 1084,
  // Uploads the profile's medals.
  submitMedals = 1088,
  // Downloads them.
  medals = 1089,

  // --- The juice event ("Activity" in the requests' names) ---

  // Uploads the event's record.
  submitJuiceData = 1073,
  // Downloads it.
  juiceData = 1074,
  // One of the event's rankings.
  juiceRank = 1075,
  // Tells that the reward for the last ranking was taken.
  takeJuiceReward = 1076,
  // Uploads the event's medal.
  submitJuiceMedal = 1086,
  // Downloads it.
  juiceMedal = 1087,

  // --- The side line ("Fx") ---

  // Uploads lives and chests.
  submitSideLineData = 1092,
  // Downloads them. Also raised when an item adds a life.
  sideLineData = 1093,
  // Uploads one level's score.
  submitSideLevel = 1094,
  // Uploads several.
  submitSideLevels = 1098,
  // Downloads all.
  sideLevels = 1095,
  // A level's ranking. Value: the result.
  sideLevelRank = 1096,

  // --- The server's activity ("Action", "Hd") ---

  // What the activity is, and when.
  activityConfig = 1104,
  // Downloads the player's record.
  activityData = 1105,
  // Uploads it.
  submitActivityData = 1106,
  // Uploads a level's score.
  submitActivityScore = 1107,
  // A cycle's ranking.
  activityRank = 1108,

  // --- Numbers without a request or a reply, which Logic passes on as events ---

  unusedFirst = 1021,
  unusedSecond = 1022,

  // --- In the place of a reply's command: the session is over, and the game returns to the title ---

  // Ignored while the player is not logged in.
  sessionNotLoggedIn = 200001,
  sessionEnded = 200002,
  sessionErrorThird = 200003,
  sessionErrorLast = 200004,
  // The highest number of a message that is meant for Logic.
  last = 200005,
};
}  // namespace Command
