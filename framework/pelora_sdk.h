#pragma once

#include <string>

// Ads that the phone draws over the game, by the name of their place.
class PeloraSdk {
 public:
  // The rectangle counts in pixels from the upper left corner; fractions are cut off.
  static void openOriginAd(const std::string& name, float width, float height, float x, float y);
  static void closeAd(const std::string& name);
};
