#pragma once

// The records that Logic::__savefile() writes, each to a file of its own.
namespace SaveKind {
enum : int {
  // "player.dt": name, goods and tree.
  player = 1,
  // "passlist.dt": the results of the main line's levels.
  passList = 2,
  // "friendlist.dt"
  friends = 3,
  // "autofriendlist.dt"
  proposedFriends = 4,
  // "branchlist.dt"
  branches = 5,
  // "time.dt": the clocks of energy, cloud, pigeon and shop.
  time = 6,
  // "functime.dt": when lives were sent to or asked of whom.
  funcTime = 7,
  // "fruitshop.dt"
  fruitShop = 8,
  // "invitefriendlist.dt"
  invitedFriends = 9,
  // "ranklist.dt"
  nationalRank = 10,
  // "taskdaily.dt": written, but never read back.
  dailyTasks = 11,
  // "tasktime.dt"
  timedTask = 12,
  // "gamemedal.dt"
  medals = 13,
  // "chargeinfo.dt"
  payments = 14,
  // "ranksplist.dt"
  channelRank = 15,
  // "gametreeup.dt": the wait and the helpers of the tree's upgrade.
  treeUp = 16,
  // "fxlvdata.dt"
  sideLevels = 17,
  // "lynumdata.dt": the messages written today.
  boardQuota = 18,
};
}  // namespace SaveKind
