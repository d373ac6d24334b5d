#pragma once

#include <string>
#include <vector>

#include "net/model_base.h"

// The notices that run over the main screen.
struct PostItem : public Serialization {
  enum Type : int { player = 1, system = 2 };

  FIELDS_OF(PostItem)
  VALUE(int, type, key("type"))
  // Of a player: who won how much
  VALUE(std::string, name, key("name"))
  VALUE(int, num, key("num"))
  // Of the system
  VALUE(std::string, message, key("message"))
  VALUE(int, showtime, key("showtime"))  // how many more times it is shown
  VALUE(int, colorr, key("colorr"))
  VALUE(int, colorg, key("colorg"))
  VALUE(int, colorb, key("colorb"))
  bool parsejson(JsonValue& value) override;
};

class PostRsp : public ModelBase {
 public:
  bool parsejson(JsonValue& value) override;

  // Merges a newer reply: its system notices replace the old ones, its players' notices are added.
  void addData(const PostRsp& newer);
  void addXtItems(const std::vector<PostItem>& items) { xtItems = items; }
  void addItem(const std::string& name, int num);
  void addItem(const std::string& message, int showtime, int colorr, int colorg, int colorb);
  // Both are called whenever the first notice of their list is shown.
  void removeWjItem();
  void removeXtItem();  // counts it down and removes it after the last time

  int result = -1;
  std::vector<PostItem> xtItems;  // of the system (xi tong)
  std::vector<PostItem> wjItems;  // of players (wan jia)
};
