/*
 * Passes the question on to the button control of Logic.
 */
#include "Classes/scene/common/feature_switch.h"

#include "logic/logic.h"

bool isFeatureOn(int feature) { return Logic::getInstance()->buttonControl.isOpen(feature); }
