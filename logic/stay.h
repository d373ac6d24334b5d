#pragma once

class Logic;

// A stay in the game lasts from one title to the next; the process may live through several.

// What must not reach into the next stay ends here. Logic::backToTitle calls it. Open orders, noted claims,
// clocks and results that were not sent go on.
void endStay(Logic& logic);

// After each login, also one that only brings a session: sends what the server may have missed, and asks for
// what the device lacks.
void followLogin(Logic& logic);

// Goods, results, side-line maps and skins that it may not have.
void submitWhatServerLacks(Logic& logic);
