/*
 * Checks how fruit is dealt over the slots of a crown, how large each slot's fruit is drawn and
 * how a unit finds its slot.
 */
#include "Classes/scene/tree/crown_slots.h"

#include <gtest/gtest.h>

#include <climits>

TEST(CrownSlots, DealsInTurnAndSizesFruitByItsShare) {
  CrownSlots slots;
  slots.deal(50, 360);
  // There are 18 slots: 50 units give each of them two, and the first 14 one more.
  EXPECT_EQ(slots.count(13), 3);
  EXPECT_EQ(slots.count(14), 2);
  EXPECT_FLOAT_EQ(slots.scale(0), (0.4f + 0.6f * 3 / 21) * 0.64f);
  EXPECT_EQ(slots.slotOfUnit(2), 0);
  EXPECT_EQ(slots.slotOfUnit(3), 1);
  EXPECT_EQ(slots.slotOfUnit(49), 17);

  slots.empty(0);
  EXPECT_EQ(slots.scale(0), 0);
  EXPECT_EQ(slots.slotOfUnit(0), 1);
}

TEST(CrownSlots, TakesNoMoreThanItHasRoomFor) {
  CrownSlots slots;
  slots.deal(INT_MAX, 17);
  // A capacity of 17 still leaves room for one unit in each slot. A negative amount deals nothing.
  EXPECT_EQ(slots.total(), 18);
  EXPECT_FLOAT_EQ(slots.scale(6), 1);
  slots.deal(-5, 17);
  EXPECT_EQ(slots.total(), 0);
}
