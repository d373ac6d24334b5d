#pragma once

#include <cstdint>
#include <string>
#include <vector>

// One thing that happened at a tree: somebody grabbed fruit or left a message.
struct ZfDynamicSignalInfo {
  enum Type : int { grab = 1, message = 2 };

  int type = 0;
  std::string id, name, wxhead;  // of the player who did it
  uint64_t time = 0;
  std::string text;  // the line that is shown
};

// What happened lately at the tree that is being visited.
class ZfDynamicInfo {
 public:
  // Add the newest page of the tree's message board and of its grab records, each once a visit.
  void getDataFromLyb();
  void getDataFromJl();
  // What just happened, for the screen to add.
  static ZfDynamicSignalInfo getSigalFromLyb(const std::string& name, const std::string& text, uint64_t time);
  static ZfDynamicSignalInfo getSigalFromJl(const std::string& name, int numb, uint64_t time);
  void sort();  // newest first
  void clearData() { entries.clear(); }

  // Fruit grabbed this week: by the player from the visited friend, and the other way round.
  static int getGrabNum();
  static int getGrabNumToMe();

  std::vector<ZfDynamicSignalInfo> entries;

 private:
  bool has(ZfDynamicSignalInfo::Type type) const;
};
