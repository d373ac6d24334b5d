#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "Classes/splash/fall_param.h"

class BaseLevelInfo;

// The queue of a cell for which the map says what comes in there.
struct CreateObjParam {
  // The next piece as a type name; "" when the queue has none.
  std::string getObjName(int fallNum);

  std::vector<std::string> fallCubes;  // the level's elements, for the colour of a special fruit
  std::vector<float> fallProbs;
  std::vector<std::string> cellCubes;  // the cell's own
  std::vector<float> cellProbs;
  // "contain" draws by chance for ever, "containQueue" so many times. "loopQueue" goes through the list for
  // ever, "listQueue" for so many pieces.
  std::string fallType;
  int counter = 0;          // draws that are left, or the place in the list
  int chestnutNo = 0;       // which chestnuts come back here
  int chestnutsToDrop = 0;  // they come before all else
};

// Chooses the pieces that come in during one level, as type names.
class Refill {
 public:
  Refill() = default;
  // With a limit, juice stops coming once so many of its draws were made.
  explicit Refill(const BaseLevelInfo& level, std::optional<int> juiceLimit = std::nullopt);

  std::vector<std::string> fallTypes() const;      // for the board
  std::string next();                              // by the level's chances; "" only when it has no elements
  CreateObjParam& queueAt(const FallParam& cell);  // made at the first call for its cell
  std::map<Cell, CreateObjParam>& queues() { return mCreateParams; }

 private:
  std::string drawElement();

  std::vector<std::string> mElements;
  std::vector<float> mChances;
  std::optional<int> mJuiceLimit;
  int mJuiceCreated = 0;
  std::map<Cell, CreateObjParam> mCreateParams;
};
