#pragma once

#include <functional>
#include <string>
#include <vector>

#include "tests/ledger/ledger.h"
#include "tests/story/player.h"

// Something that a player does, or that happens to him.
struct Deed {
  const char* name;               // in a life, before its argument
  int weight;                     // how often it is drawn, beside the others
  const char* request = nullptr;  // that brings its reward, by its name in troubles.h
  std::vector<const char*> arguments{};
  std::function<void(Player&, Ledger&, const std::string& argument)> act;
  bool isClaim = false;   // of a reward. Who did not get it taps once more
  bool needsHome = true;  // he comes home to do it; all else happens wherever he is
  bool endsRun = false;   // of the game
};

// At the beginning of a life; it does nothing later.
inline constexpr const char* kNewcomer = "a newcomer";

const std::vector<Deed>& deeds();
const Deed& deedOf(const std::string& text);  // throws std::invalid_argument
std::string argumentOf(const std::string& text);
int secondsOf(const std::string& time);  // "5 h"; 0 for what is no time
