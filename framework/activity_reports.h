#pragma once

#include <functional>
#include <string>

// What the app's activity tells the game. The start-up says who listens; all are called on the
// engine thread, in a frame after the report came in. The community is the players' own, in a panel
// that the phone draws over the game.
struct ActivityReports {
  std::function<void()> communityShown;
  std::function<void()> communityHidden;
  std::function<void()> communityTipShown;
  std::function<void()> communityTipHidden;
  std::function<void(const std::string& items)> communityReward;  // due when the panel closes
  std::function<void(const std::string& playerId)> boundUserId;   // whose share link brought the player
  std::function<void()> aliChannel;                               // the build belongs to that channel
};

ActivityReports& activityReports();
