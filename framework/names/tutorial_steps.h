#pragma once

// The steps of assets/ftue/ftue.xml that the code asks for. The others only follow these.
namespace TutorialStep {
enum : int {
  // --- On the main screen ---

  // The very first step. When it ends, the map glides from the crown down to the first level.
  welcome = 1001,
  // Starts on the way back from level 8. Up to `harvest`, the server's fruit record is ignored.
  harvestFirst = 1091,
  // The player shakes the crown and gets all its fruit. The main screen's buttons rest.
  harvest = 1095,
  // Starts on the way back from level 11. Up to rainLast the cloud works on a ripe crown too.
  rainFirst = 1114,
  // The player touches the cloud. The main screen's buttons rest.
  rain = 1116,
  rainLast = 1119,
  // Counts as one of the rain's steps.
  rainExtra = 11110,

  // --- Before a level: the boosters that can be chosen ---

  startBoosterOfLevel11 = 1111,
  startBoosterOfLevel18 = 1181,
  startBoosterOfLevel24 = 1241,

  // --- In a level; see also ofLevel() below ---

  // In level 1.
  firstCustomerLeft = 200103,
  afterMoveInLevel4 = 200404,
  afterMoveInLevel9 = 200902,
  // Level 8 teaches it.
  hammer = 200801,
  // Level 14.
  crossBomb = 201401,
  // Level 17.
  shuffle = 201701,
  // Level 23.
  magicWand = 202301,
  // At the start of a level of the server's activity.
  activityLevel = 500101,

  // --- On other screens ---

  sideLineMap = 4001,
  activityScreen = 5001,
};

// The first step at the start of a level of the main line, and of the side line.
constexpr int ofLevel(int level) { return 200001 + 100 * level; }
constexpr int ofSideLevel(int level) { return 400001 + 100 * level; }
}  // namespace TutorialStep
