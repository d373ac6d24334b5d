#pragma once

// The occasions of a share, for Logic::nt_wxshare() and getShareControlFlag(). The kind picks the text. The
// first share of a kind earns a reward, unless its line says otherwise.
namespace ShareKind {
enum : int {
  // Never rewarded; also what a kind becomes once it was.
  plain = 0,
  wonWithLastMove = 1,
  // A level whose number is a multiple of 12.
  wonHardLevel = 2,
  fiveWinsInRow = 3,
  tenWinsInRow = 4,
  // Among the friends, in a level.
  reachedTopFive = 5,
  reachedFirstPlace = 6,
  grabbedFruit = 7,
  // This and the next four: the first win of certain levels of that mode.
  firstOrderLevel = 20,
  firstMudLevel = 21,
  firstIceLevel = 22,
  firstChestnutLevel = 23,
  firstBossLevel = 24,

  // --- Never rewarded ---

  // Goes to a chat, and runs no completion.
  invitation = 10,
  // The screen itself gives something for it: energy, fruit, moves, a gift.
  forGoods = 11,
  dailyTask = 12,
  medal = 13,
  sideLineLife = 14,
  sideLineBoast = 15,
  juiceEvent = 30,
  // No share: asks whether the main screen offers invitations.
  inviteButton = 100,
};
}  // namespace ShareKind

// From where the invitation's link is shared, for Logic::nt_wxshare_url(). Only the statistics differ.
namespace ShareLink {
enum : int {
  inviteFriends = 1,
  ownId = 2,
  settings = 3,
  friendsMail = 4,
  energyMail = 5,
};
}  // namespace ShareLink
