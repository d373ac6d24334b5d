/*
 * Fills the reward rows and maps a running count of days onto the first fourteen of them.
 */
#include "Classes/config/config_login.h"

void LoginRewardInfo::init(const table::Cells& cells) { fields::readRow(*this, cells); }

const LoginRewardInfo* ConfigLogin::getLoginRewardInfo(int index) const {
  constexpr int kWeek = 7;
  if (index < 0 || days_.size() < 2 * kWeek) return nullptr;
  // Index 16 gives 7 + 16 % 7 = 9, the third day of the second week.
  return &days_[index < kWeek ? index : kWeek + index % kWeek];
}
