/*
 * Saves branches as packed integers, three of 4 bytes each, which makes the 12 of kTextSize by
 * which a list's text is cut up again.
 */
#include "net/records/branch_list.h"

#include "net/packed_integers.h"

bool Branch::encode(std::string& text) {
  text = packIntegers({lv, isOpen, lastTime});
  return true;
}

// The order must match encode().
bool Branch::parse(const std::string& text) { return unpackIntegers(text, {&lv, &isOpen, &lastTime}); }

bool BranchList::encode(std::string& text) {
  text = packByLevel(branches);
  return true;
}

bool BranchList::parse(const std::string& text) { return unpackByLevel(text, branches); }
