#pragma once

#include <string>

// Scrambled values in the engine's store of settings, each under a key of its own and written to
// the disk at once. Every value is kept as text and can be read as another type: a text without a
// number is 0, and a stored text that is empty reads like an absent one.
class UserEncryptDefault {
 public:
  static void setStringForKey(const std::string& key, const std::string& value);
  static void setIntegerForKey(const std::string& key, int value);
  static void setBoolForKey(const std::string& key, bool value);
  static void setFloatForKey(const std::string& key, float value);
  static void setDoubleForKey(const std::string& key, double value);  // six decimals

  static std::string getStringForKey(const std::string& key, const std::string& otherwise = {});
  static int getIntegerForKey(const std::string& key, int otherwise = 0);
  static bool getBoolForKey(const std::string& key, bool otherwise = false);  // true for 1 only
  static float getFloatForKey(const std::string& key, float otherwise = 0);
  static double getDoubleForKey(const std::string& key, double otherwise = 0);  // single precision
};
