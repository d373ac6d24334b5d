/*
 * Pins the ids of three notifications to fixed numbers, so a change in how they are computed shows
 * up here.
 */
#include "source/pelora/core/notification_ids.h"

#include <gtest/gtest.h>

namespace pelora {
namespace {

TEST(NotificationIds, AreTheSameInEveryBuild) {
  EXPECT_EQ(registerNotificationId("", 7, 1, {}), -942936030);
  EXPECT_EQ(registerNotificationId("energy", 1700000000, 1, {}), 453445644);
  EXPECT_EQ(registerNotificationId("果实成熟了", 1700000000, 1, {}), -575300693);
  clearNotificationIds();
}

}  // namespace
}  // namespace pelora
