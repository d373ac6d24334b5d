#pragma once

// Whether the server offers a feature, one of Switch, and the player is far enough for it.
bool isFeatureOn(int feature);
