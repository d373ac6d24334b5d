#pragma once

#include <map>
#include <string>

// The game's small settings, flags and counters. They live in memory: call save() to make changes
// last. Every value is a text, whatever it was set as; read as an int it is the number it starts
// with, read as a bool it is false for "", "0" and "false" only. Engine thread only.
class QMUserDefault {
 public:
  // Made and loaded on first use, never destroyed.
  static QMUserDefault* getInstance();
  // Forgets it without saving, so that the next use loads it again (tests, another data folder).
  static void forget();

  // Loads what was saved. False when that can't be read: then nothing changes, and the next save
  // replaces it.
  bool init();
  // Loads from, and saves under, another name from now on.
  bool setFileName(const std::string& name);
  void save() const;

  void setStringForKey(const std::string& key, std::string value);
  void setIntegerForKey(const std::string& key, int value);
  void setBoolForKey(const std::string& key, bool value);

  // The last argument is what an absent key gives.
  std::string getStringForKey(const std::string& key, const std::string& otherwise = {}) const;
  int getIntegerForKey(const std::string& key, int otherwise = 0) const;
  bool getBoolForKey(const std::string& key, bool otherwise = false) const;

 private:
  const std::string* find(const std::string& key) const;

  std::map<std::string, std::string> entries_;
  std::string storageKey_ = "defaultEncryptData";

  static QMUserDefault* m_instance;
};
