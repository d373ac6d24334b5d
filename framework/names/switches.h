#pragma once

// The features that the server switches on and off (Command::switches), for ButtonControlRsp::isOpen().
namespace Switch {
enum : int {
  // Also needs level 13.
  decorations = 1,
  // Also needs level 25.
  visitFriends = 3,
  // With its bullet comments.
  messageBoard = 4,
  // Writing one's own words on a board, not only the ready phrases.
  boardFreeText = 5,
  // The board's tab with those who grabbed fruit.
  boardGrabsTab = 6,
  // The board's tab with their ranking.
  boardRankTab = 7,
  // Also needs level 25.
  grabFruit = 8,
  fruitShop = 9,
  // Invitations on the main screen (ShareKind::inviteButton).
  inviteButton = 12,
  // The ladder of rewards for invitations (ShareKind::invitation).
  inviteRewards = 13,
  // All other kinds of share.
  shareRewards = 14,
  // The shop's hint that a purchase removes the ads.
  removeAdsHint = 15,
  juiceEvent = 16,
  reviewDialog = 17,
  // The daily and the timed tasks.
  tasks = 19,
  // With the counter of juice.
  juiceTwistMachine = 20,
  juiceExchange = 21,
  // The "free" mark on the main screen's shop button.
  shopFreeHint = 22,
  // The rewards for logging in day after day.
  loginRewards = 23,
  sideLine = 24,
  // The server's activity; never in the English edition.
  activity = 26,
  // Any sharing at all.
  sharing = 27,
};
}  // namespace Switch

// The names by which the server places the buttons (Command::mainButtons); their nodes bear them too.
namespace ButtonId {
// On the main screen
inline constexpr char tasks[] = "101";
inline constexpr char signIn[] = "102";
inline constexpr char invite[] = "103";
inline constexpr char loginRewards[] = "104";
inline constexpr char leftGift1[] = "105";
inline constexpr char rightGift1[] = "106";
inline constexpr char leftGift2[] = "107";
inline constexpr char rightGift2[] = "108";
inline constexpr char update[] = "109";
inline constexpr char freeDiamonds[] = "110";
inline constexpr char shop[] = "111";
inline constexpr char juiceEvent[] = "112";
inline constexpr char sideLine[] = "113";
inline constexpr char decorations[] = "114";
inline constexpr char activity[] = "115";
inline constexpr char notice[] = "116";
// In its side menu
inline constexpr char mail[] = "201";
inline constexpr char friends[] = "202";
inline constexpr char settings[] = "203";
inline constexpr char fruitShop[] = "204";
inline constexpr char turntable[] = "205";
inline constexpr char bag[] = "206";
inline constexpr char moreGames[] = "207";
inline constexpr char giftCode[] = "208";
inline constexpr char community[] = "209";
inline constexpr char messageBoard[] = "210";
inline constexpr char ranking[] = "211";
inline constexpr char visitFriends[] = "212";
}  // namespace ButtonId
