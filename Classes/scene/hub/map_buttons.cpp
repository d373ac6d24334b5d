/*
 * Asks the tutorial whether the main screen's buttons may act and ends its running step, and
 * passes taps on to the statistics under one common event name.
 */
#include "Classes/scene/hub/map_buttons.h"

#include "Classes/scene/tutorial/ftue_manager.h"
#include "logic/logic.h"

bool isBtnCanTouch() {
  const FTUEManager& tutorial = *FTUEManager::getInstance();
  return !tutorial.isDoingFTUE(TutorialStep::harvest) && !tutorial.isDoingFTUE(TutorialStep::rain);
}

void reportMapTap(const char* label) { Logic::getInstance()->up_click("tap_map", label); }

bool isInTutorial() { return FTUEManager::getInstance()->isDoingFTUE(); }

void finishTutorialStep() {
  if (isInTutorial()) FTUEManager::getInstance()->finishFTUE(false);
}
