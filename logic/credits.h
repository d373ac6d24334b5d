#pragma once

class Logic;

// What a level, a video or a harvest has brought and the main screen has yet to show. Until it is credited it
// waits in Logic (StageFruit, TmpDiamondAdd, StageEnegy); only the save file counts it at once.

void creditFruit(Logic& logic);
void creditDiamonds(Logic& logic);
void creditLives(Logic& logic);
void creditAll(Logic& logic);  // where no main screen will
