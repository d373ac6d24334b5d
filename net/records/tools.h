#pragma once

#include <memory>
#include <string>
#include <vector>

#include "net/serialization.h"

struct Tool {
  int id = 0;
  int num = 0;
  int time = 0;  // of a timed tool: the second from which it counts
};

// The items that a player holds. Every piece of a timed tool (ids 24 to 28) is an entry of its
// own and is worth nothing a day after its time; all other ids have one entry with a count.
//
// As text: "id#num#time,id#num#time", without the used-up entries.
class Tools : public Serialization {
 public:
  static constexpr int kTimedToolLife = 86400;
  static bool isTimed(int id) { return id >= 24 && id <= 28; }

  bool encode(std::string& text) override;
  // Takes any text: a part without two fields is skipped, a missing time is 0.
  bool parse(const std::string& text) override;

  // Adds tools, or takes some away when delta is negative, never more than there are. Of the timed
  // ones it takes from the entry with this time, or from the oldest when the time is 0. Returns
  // what the entry holds now; 1 for added timed tools and 0 when nothing changed.
  int addTool(int id, int delta, int time);
  // Of timed tools it counts one entry only, as addTool() takes from one.
  int getToolNumb(int id) const;
  const Tool* getToolCfg(int index) const;  // null outside the list
  int getToolKinds() const { return static_cast<int>(list.size()); }
  // Drops what is used up or out of time, and sorts the rest by id.
  void delNumbzero();

  // Copies of the record share their entries.
  std::vector<std::shared_ptr<Tool>> list;
};
