#pragma once

#include <cstdint>
#include <string>

// How the current level was entered; reported with the level's statistics.
enum SCENE_JION : int {
  SCENE_JION_NONE = 0,
  SCENE_JION_MAIN = 1,  // the main line, and team tasks
  SCENE_JION_JUICE_EVENT = 2,
  SCENE_JION_SIDE_LINE = 3,
  SCENE_JION_ACTIVITY = 4,
};

// What the server has confirmed last, getActivitySumbit(). Whoever wants to wait for one of them
// (Logic::activityProcess) starts from `waiting`.
namespace SubmitState {
enum : int { waiting = 0, tasks = 2, juiceEvent = 3, activity = 4, mailReward = 5 };
}

// The clocks, counters and flags of Logic that any screen may read and set. STATE(type, Name,
// initial) makes the pair getName() and setName().
class LogicState {
 public:
  // Whether the side-line results that were handed in have arrived at the server.
  enum class FuXianSubmitType : int { waiting = 0, confirmed = 1 };

#define STATE(type, Name, initial)                       \
 public:                                                 \
  type get##Name() const { return state##Name##_; }      \
  void set##Name(type value) { state##Name##_ = value; } \
                                                         \
 private:                                                \
  type state##Name##_ = initial;

  // Session
  STATE(bool, IsLogin, false)      // logged in at the game server
  STATE(int, logintype, 0)         // 1: with a social account; 0: as a guest
  STATE(bool, IsNewWx, false)      // the social account was bound for the first time
  STATE(bool, NeesSynData, false)  // this login waits for the results that the server keeps
  STATE(std::string, OldName, {})  // the player's name before a rename
  STATE(bool, NewVersion, true)    // a newer version was announced
  STATE(bool, Updatefriend, true)  // the friend list must be fetched again before use
  STATE(bool, isHome, false)       // the main screen is showing
  STATE(bool, Touch, false)        // touches are accepted
  STATE(int, LogLvMode, 0)         // how the tree screens show their level nodes

  // Clocks, in seconds of wall time
  STATE(int64_t, Autotime, 0)       // now, estimated: the login time plus the seconds counted since
  STATE(int64_t, Resettime, 0)      // the next daily reset
  STATE(int64_t, Shopresettime, 0)  // the next reset of the fruit shop
  STATE(int64_t, ShopresetTime, 0)  // kept for the shop screens, apart from the one above
  STATE(uint64_t, Unlimittime, 0)   // end of unlimited energy; 0 for none

  // Clocks of the ticks: StartDt grows by the seconds of each tick, the others are uptimes in ms
  STATE(uint64_t, StartDt, 0)
  STATE(uint64_t, PreDt, 0)
  STATE(uint64_t, CurrDt, 0)
  STATE(uint64_t, PlayDt, 0)  // seconds played in all

  // Energy: a life comes back every EnegyDtMax seconds, a stored one every ZdEnegyDtMax
  STATE(int, EnegyMax, 0)
  STATE(int, EnegyCost, 0)     // lives that a level costs
  STATE(int, EnegyResetDt, 0)  // seconds a life, as configured
  STATE(unsigned, EnegyDt, 0)
  STATE(unsigned, EnegyDtMax, 0)
  STATE(unsigned, EnegyUpdateDt, 0)  // for display; all bits set while lives are full
  STATE(unsigned, ZdEnegyDt, 0)
  STATE(unsigned, ZdEnegyDtMax, 1500)

  // The tree: fruit grows every fruitDtMax seconds
  STATE(bool, IsFruit, false)  // the own tree's fruit has arrived from the server
  STATE(unsigned, fruitDt, 0)
  STATE(unsigned, fruitDtMax, 6)
  STATE(float, fruitlt, 0)   // fraction of a fruit carried to the next step
  STATE(int, Reqfruitdt, 0)  // seconds until the fruit may be asked for again
  STATE(unsigned, branchDt, 0)
  STATE(unsigned, branchDtMax, 600)
  STATE(int, LvLimit, 0)  // highest tree level to be reached

  // Clouds, rain and lightning over the tree
  STATE(int, cloudDt, 0)
  STATE(unsigned, cloudDtMax, 0)
  STATE(int, cloudSt, 0)
  STATE(uint64_t, rainDt, 0)
  STATE(unsigned, rainDtMax, 0)
  STATE(unsigned, lightaccDt, 0)  // how much lightning speeds the rain up
  STATE(int, RainAcc, 0)

  // The pigeon's gifts (xin ge): day of the year, second of that day for the next one, taken
  STATE(int, Xgday, 0)
  STATE(int, Xgsec, 0)
  STATE(int, Xgcount, 0)

  // What must be saved: time.dt and player.dt at the end of this tick, player.dt in the next frame
  STATE(bool, issavetime, false)
  STATE(bool, issaveplayer, false)
  STATE(bool, NeedSavePlayer, false)

  // Levels
  STATE(int, CurrentLevel, 1)  // being played or prepared
  STATE(SCENE_JION, SceneJion, SCENE_JION_NONE)
  STATE(int, NewPassCounts, 0)  // won in a row
  STATE(int, FailLv, 0)         // level of the last failure
  STATE(int, Taskrst1, 0)       // results for the tasks, set when a level ends
  STATE(int, Taskrst2, 0)
  STATE(int, Taskrst3, 0)
  // Won, and credited by the main screen when it has shown them. A new reward adds to these.
  STATE(int, StageFruit, 0)
  STATE(int, StageEnegy, 0)
  STATE(int, TmpDiamondAdd, 0)

  // Which pages have arrived
  STATE(bool, GrabGet, false)    // of those who grabbed from the own tree
  STATE(bool, HyMessage, false)  // of the visited friend's board (hao you)
  STATE(bool, HyGrab, false)     // of those who grabbed from his tree

  // The server's activity (huo dong)
  STATE(int, Hd_Id, 0)            // current period
  STATE(bool, Hd_GetData, false)  // its data were fetched
  STATE(int, Hd_HightScore, 0)
  STATE(int, Hd_HightRank, 0)
  STATE(int64_t, Hd_RankUpTime, 0)  // when the period's ranking was last asked for
  STATE(bool, Tellphone, false)

  // The juice event
  STATE(bool, HdNewday, true)              // a new day of the event began
  STATE(int, HdAddLife, 0)                 // lives to add when the event's record arrives
  STATE(int, JuiceCounts, 0)               // juice of the current level
  STATE(int, ActionResurrection, 0)        // revivals left in the current level
  STATE(int64_t, LastActivityRankTime, 0)  // Autotime of the last rank request; 0 asks again

  STATE(int, ActivitySumbit, SubmitState::waiting)

  // Side-line levels (fu xian)
  STATE(int, FxLevelInner, 1)  // chosen inside the side-line map
  STATE(int, FxAddLife, 0)     // lives to add when the side-line record arrives
  STATE(FuXianSubmitType, FuxianSumbitState, FuXianSubmitType::waiting)

#undef STATE
};
