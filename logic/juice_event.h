#pragma once

class ActionInfo;
class Logic;

// The juice event's state in Logic, beyond what its screens call (logic_juice_event.cpp).

// Its record, with the medals and the rankings.
void askForJuiceEvent(Logic& logic);

// Another player is coming. Nothing is submitted until his record is there.
void forgetJuiceEvent(Logic& logic);

// While a new day begins, its record is about to replace the one that got these lives.
void keepLifeForNewDay(Logic& logic, int lives);

bool owesRankReward(const Logic& logic);       // for the last event
int juiceLevel(int juice);                     // the tiers that so much juice reaches
int livesForDiamonds(const ActionInfo& info);  // still on offer: none without a price
