/*
 * Writes and reads the reward states; stages 1 and 2 in state 1 become "1#1,2#1,".
 */
#include "net/records/stage_reward.h"

#include "engine/base/text_format.h"
#include "framework/numbers.h"
#include "net/entries.h"

bool StageReward::encode(std::string& text) {
  if (states.empty()) text.clear();
  for (const auto& [stage, state] : states) text += engine::fillText("%d#%d,", {stage, state});
  return !states.empty();
}

bool StageReward::parse(const std::string& text) {
  states.clear();
  // The first entry of a stage counts, and entries without a state are skipped.
  for (const auto& fields : splitEntries(text))
    if (fields.size() >= 2) states.emplace(leadingInt(fields[0]), leadingInt(fields[1]));
  return true;
}

// A stage without an entry is in state 0.
int StageReward::isGet(int stage) const {
  const auto found = states.find(stage);
  return found == states.end() ? 0 : found->second;
}
