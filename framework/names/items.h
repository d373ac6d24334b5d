#pragma once

// The items, by their ids in assets/config/ConfigTool.csv, in saves and on the wire. Their amounts, prices
// and pictures are in that table.
namespace Item {
enum : int {
  // --- Energy ---

  // No item of the table: stands for plain energy when a reward flies to its counter.
  energyFlight = 0,
  // Kept in the bag, as are the next two.
  smallEnergyDrink = 1,
  energyDrink = 2,
  largeEnergyDrink = 3,
  // Credited at once.
  energy = 29,
  // Kept in the bag; starts the time when used.
  unlimitedEnergyCard = 13,
  // This and the next four start their time at once.
  unlimitedEnergy1h = 14,
  unlimitedEnergy2h = 15,
  unlimitedEnergy6h = 16,
  unlimitedEnergy12h = 17,
  unlimitedEnergy24h = 18,

  // --- Boosters in a level ---

  hammer = 4,
  shuffle = 5,
  crossBomb = 6,
  magicWand = 7,
  threeMoves = 8,

  // --- The same five, in the same order, to be used within a day ---

  timedHammer = 24,
  timedShuffle = 25,
  timedCrossBomb = 26,
  timedMagicWand = 27,
  timedThreeMoves = 28,

  // --- Boosters chosen before a level ---

  startMoves = 19,
  startSpecialFruit = 20,
  startRainbowFruit = 21,

  // --- Moves for a player who has run out ---

  fiveMoves = 9,
  // Three, for a video.
  videoMoves = 22,
  // Five, for nothing.
  freeMoves = 23,
  // Five, the first time.
  firstRescue = 51,

  // --- Packs of fruit ---

  fruitBasket = 10,
  fruitCrate = 11,
  fruitCart = 12,

  // --- Marks: held to remember that something happened, and never shown ---

  // The player has reviewed the game.
  reviewMark = 52,
  // The first purchase was doubled.
  firstPurchaseMark = 53,
  // The novice gift was bought.
  noviceGiftMark = 54,

  // --- Currencies ---

  gold = 101,
  diamond = 102,
  fruit = 103,

  // --- Events ---

  // One more try in the juice event.
  juiceLife = 201,
  // One more try on the side line.
  sideLineLife = 202,
  // No item of the table: stands for the event's juice in a reward popup.
  juice = 301,
};

// Such an item is used at once, and its picture tells the hours.
constexpr bool isUnlimitedEnergy(int id) { return id >= unlimitedEnergy1h && id <= unlimitedEnergy24h; }
}  // namespace Item
