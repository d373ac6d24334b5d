#pragma once

#include <map>
#include <string>

#include "net/serialization.h"

// Marks of pages that were opened. As text: a digit for the page and one for its state, for each.
class PageOpenRec : public Serialization {
 public:
  bool encode(std::string& text) override;  // leaves out what does not fit into two digits
  bool parse(const std::string& text) override;

  int getStateById(int id) const;
  void addIdState(int id, int state);  // the first state stays

  std::map<int, int> states;
};
