#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/splash/fall_param.h"
#include "host/board/playable_maps.h"

namespace host {

// Chooses the pieces that come in on one board, as type names. It knows no mode, so it counts neither
// chestnuts nor juice.
class Refill {
 public:
  explicit Refill(PlayableMap map) : map_(std::move(map)) {}

  std::vector<std::string> elements() const;  // all that next() can give, without the special fruits
  std::string next() const;                   // by the level's chances
  // A cell with a list of its own goes through it in turn, until its number of pieces is used up.
  std::string nextAt(const FallParam& settings);

 private:
  std::string typeOf(const std::string& element) const;

  PlayableMap map_;
  std::map<Cell, int> given_;
};

}  // namespace host
