#pragma once

// The events on the central logic's bus (framework/logic_evt.h) that are no replies; those are in
// commands.h. An event has a value, a parameter and a text. Where its line says nothing of them they are 0,
// 0 and empty.
namespace Event {
enum : int {
  // --- The player's goods and progress ---

  // The player's diamonds, gold, fruit or other goods changed.
  goodsChanged = 200009,
  // An item in the bag was used or ran out.
  bagChanged = 200023,
  // An item was bought for diamonds in the dialog for a single item.
  itemBought = 200033,
  // Goods were granted outside the screens that show them, as by a push reward.
  goodsGranted = 200123,
  // A flying reward reached its place; the main screen credits it now. Parameter: the item, 0 for energy.
  rewardArrived = 200038,
  // The time of unlimited energy is over.
  unlimitedEnergyEnded = 200040,
  // A level was passed or a star reward was fetched.
  starRewardsChanged = 200032,
  // A won level changed the player's number of stars.
  starCountChanged = 200036,
  // The diamonds for binding a social account wait to be shown. Parameter: their number.
  bindRewardGranted = 200022,
  // The pigeon's gift was taken.
  pigeonGiftTaken = 200058,
  // The rewards of a gift code were granted and can be shown.
  giftCodeRedeemed = 200059,
  // The bonuses of a local notification were granted and can be shown.
  notificationBonusGranted = 200060,
  // The novice gift was paid for.
  noviceGiftPaid = 200087,
  // A gift window that has a button on the main screen has no use left. Value: the window's id.
  giftWindowUsedUp = 200109,

  // --- Rewarded videos that were watched to the end ---

  // Free diamonds wait to be shown. Parameter: their number.
  diamondVideoWatched = 200047,
  // At any position without an event of its own. Text: the position (ad_positions.h).
  videoWatched = 200048,
  // For a life in the juice event.
  juiceLifeVideoWatched = 200049,
  // For making up a missed day of the sign-in calendar.
  signInVideoWatched = 200050,
  // For a life in the server's activity.
  activityLifeVideoWatched = 200138,

  // --- The own tree ---

  // The fruit on the tree grew, or changed by rain, a harvest or the tutorial.
  treeFruitChanged = 200010,
  // The crown holds all the fruit it can.
  treeFull = 200011,
  // The tree's fruit record came from the server, or the tutorial filled the crown.
  treeFruitRefreshed = 200071,
  // The request for a tree's fruit record failed.
  treeFruitRequestFailed = 200081,
  // The crown started shaking for a harvest.
  crownShaken = 200067,
  // The server refused the harvest or did not answer: the crown stops and a tip says so.
  harvestFailed = 200076,
  // The crown is to stop shaking, without a tip.
  stopCrown = 200077,
  // The rain cloud can be used again.
  cloudReady = 200015,
  // The cloud was touched while the crown can still be harvested.
  rainNotNeeded = 200016,
  // It began to rain.
  rainStarted = 200017,
  // A flash during the rain.
  lightning = 200021,
  // The rain is over, or the server refused it.
  rainEnded = 200018,
  // The level at which the tree can be upgraded is reached.
  treeUpgradeAvailable = 200012,
  // The stars suffice: the main screen is to upgrade the tree now.
  upgradeTreeWithStars = 200114,
  // The tree has levelled up.
  treeUpgraded = 200039,
  // The dialog that celebrates an upgrade closed: the map goes on to the current level.
  treeUpgradeDialogClosed = 200127,
  // A friend took or left a seat in the tree house.
  treeHouseSeatsChanged = 200007,
  // The mail just received holds an invitation to a tree house. Text: the message's id.
  treeHouseInvitation = 200008,

  // --- The map on the main screen ---

  // The player came back from a level of the main line. Parameter: the next level, 0 for none.
  backFromLevel = 200014,
  // The map is to scroll to the stage to which the player has moved. Parameter: the stage.
  showStage = 200037,
  // A row of the star reward panel was tapped. Parameter: its tree level.
  starRewardRowTapped = 200031,
  // A player's head on a tree map was tapped. Parameter: its stage.
  headTapped = 200052,
  // The bubbles of the heads are to close: the map has scrolled.
  closeHeadBubbles = 200116,
  // The dialog of a chest on the map closed.
  stageRewardClosed = 200061,
  // The task book sends the player to the crown.
  scrollToCrown = 200104,
  // The task book sends the player to the rain cloud.
  scrollToCloud = 200105,
  // A tab of the bottom menu other than the current one was tapped. Parameter: its id.
  bottomTabTapped = 200029,
  // The main screen is being left. Always followed by stopCrownSound.
  stopRainSound = 200019,
  // The main screen is being left.
  stopCrownSound = 200020,
  // The main screen is to refresh its red dots. Nothing raises it.
  refreshMainTips = 200046,

  // --- Decorations ---

  // The decorations on show changed. Parameter: 0 all, 1 crown, 2 house, 3 trunk.
  skinChanged = 200062,
  // The player's decorations were merged with the server's copy.
  skinsMerged = 200088,
  // The decorations screen is about to show.
  skinScreenOpened = 200063,
  // The decorations screen has gone.
  skinScreenClosed = 200064,
  // The decorations screen has slid in: the main screen shows its diamond counter.
  showDiamondMenu = 200065,
  // The decorations screen slides out.
  hideDiamondMenu = 200066,
  // The tab of the crown's decorations was chosen: the map scrolls there.
  skinCrownTabChosen = 200078,
  // The same for the house.
  skinHouseTabChosen = 200079,
  // The same for the trunk.
  skinTrunkTabChosen = 200080,

  // --- Friends, mail and the message board ---

  // Lives were sent to a friend. Text: the friend's id.
  livesSent = 200030,
  // The dialog in which friends were asked for lives closed.
  friendsAskedForLives = 200057,
  // The dialog for deleting friends closed; the list may have changed.
  friendsDeleted = 200128,
  // A friend request was refused because one of the two lists is full.
  friendListFull = 200131,
  // The friends on the social platform were read. Value: 0, or -1 on failure.
  socialFriendsLoaded = 200140,
  // System posts with rewards came, or a reward was claimed.
  systemMailChanged = 200141,
  // A reward that the server gives once was paid (logic/claims.h). Value: by what. Param: its kind. Text: its
  // id.
  claimPaid = 200142,
  // The own message board has new entries.
  boardHasNews = 200122,
  // The message board has no unread entry left.
  boardRead = 200124,
  // The first page of the own tree's visitors has new entries.
  visitRecordsHaveNews = 200125,

  // --- Visiting a friend's tree ---

  // A friend was chosen for a visit. Text: the friend's id.
  visitAsked = 200082,
  // The visited friend's decorations are known.
  friendSkinsReady = 200073,
  // The visited friend's fruit record is known.
  friendTreeReady = 200072,
  // The main screen is to open the visit.
  openVisit = 200083,
  // The request to grab fruit went out.
  grabSent = 200129,
  // The fruit of the grab starts to fall.
  grabSucceeded = 200069,
  // A grab ended without fruit. Parameter: the server's reason, 2 grabbed already, 3 grabbed bare.
  grabRefused = 200075,
  // The friend's crown has stopped shaking.
  friendCrownShakeEnded = 200130,
  // Follows friendCrownShakeEnded when the shake belonged to a grab.
  grabShakeEnded = 200074,
  // The grab is to be added to the friend's feed.
  grabRecorded = 200118,
  // The overlay that shows the grabbed fruit closed.
  grabOverlayClosed = 200126,
  // The player left a friend's tree.
  backFromVisit = 200115,

  // --- Rankings ---

  // The friends' star ranking is to be built. Nothing raises it.
  friendsRankReady = 200101,
  // The national star ranking came.
  nationalRankReady = 200102,
  // The channel's star ranking came.
  channelRankReady = 200103,
  // A level's ranking among friends came.
  levelFriendsRankReady = 200112,
  // A level's national ranking came.
  levelNationalRankReady = 200113,

  // --- Tasks and signing in ---

  // A new day brought a new list of tasks.
  dailyTasksRenewed = 200106,
  // The reward of a daily or timed task can be claimed.
  taskClaimable = 200110,
  // The last such reward was claimed.
  noTaskClaimable = 200111,
  // A level of a team task ended; Logic holds its three results.
  teamLevelEnded = 200024,
  // The main screen is to open the sign-in calendar quietly. Nothing raises it.
  openSignIn = 200054,
  // Today was signed in the calendar. Value: 0, or -1 when a sign-in request failed.
  signedIn = 200055,
  // Today's reward for logging in day after day was taken.
  loginRewardTaken = 200056,

  // --- The juice event ---

  // The event's record came from the server.
  juiceDataReady = 200097,
  // An item added a life.
  juiceLifeAdded = 200100,
  // A level ended. Parameter: 0 out of moves, -1 the player quit.
  juiceLevelEnded = 200089,
  // Juice was granted, so the rankings are out of date.
  juiceGranted = 200093,
  // The ranking among friends came.
  juiceFriendsRankReady = 200090,
  // The national ranking came.
  juiceNationalRankReady = 200091,
  // The channel's ranking came.
  juiceChannelRankReady = 200092,
  // The ranking panel is to slide up. Nothing raises it.
  juiceRankMoveUp = 200094,
  // The ranking panel is to slide down. Nothing raises it.
  juiceRankMoveDown = 200095,
  // The close button is to rest for half a second. Nothing raises it.
  juiceCloseBlocked = 200096,

  // --- The side line ---

  // The side line's record came from the server.
  sideLineDataReady = 200098,
  // Submitting the record failed. Value: -1.
  sideLineSubmitFailed = 200121,
  // A level's ranking among friends came.
  sideLineFriendsRankReady = 200119,
  // A level's national ranking came.
  sideLineNationalRankReady = 200120,

  // --- The server's activity ---

  // The player's record of the activity came.
  activityDataReady = 200134,
  // The main screen is to refresh the activity's button. Nothing raises it.
  activityChanged = 200135,
  // A life was spent to start a level.
  activityLifeSpent = 200099,
  // A cycle's ranking came.
  activityRankReady = 200136,
  // A cycle's reward was taken.
  activityRewardTaken = 200137,

  // --- The SDK and the device ---

  // The player has logged in with a social account.
  socialLoginSucceeded = 200034,
  // The download of a player's picture ended, well or not. Text: the player's id.
  headDownloaded = 200035,
  // The download of another file ended, well or not. Text: its name.
  fileDownloaded = 200108,
  // The channel's configuration changed.
  channelChanged = 200051,
  // The SDK reports a reward. Text: the SDK's.
  sdkRewardGiven = 200132,
  // The SDK asks for a screen. Text: a key of EvtLayer::jumpToScene().
  sdkJumpAsked = 200133,
  // The SDK's web notice can be shown.
  noticePreloaded = 200139,
  // The community's reward was granted. Text: its list of items.
  communityRewardGranted = 200041,
  // The community's panel opened.
  communityShown = 200042,
  // The community's panel closed.
  communityHidden = 200043,
  // The community has news.
  communityTipShown = 200044,
  // The community's news were seen.
  communityTipHidden = 200045,
  // The dialog that asks for a review is to close. Nothing raises it.
  closeReviewDialog = 200086,

  // --- Listened for, but never raised and without effect ---

  unusedStarPanel = 200006,
  unusedTreeMap = 200013,
};
}  // namespace Event
