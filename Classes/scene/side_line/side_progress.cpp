/*
 * Answers what the player has reached on the side line, from the config and the player's saved top
 * map, and moves that on after a win. The medals follow from the number of maps passed alone.
 */
#include "Classes/scene/side_line/side_progress.h"

#include "Classes/config/all_level_info.h"
#include "Classes/config/config_fu_xian.h"
#include "engine/base/text_format.h"
#include "framework/numbers.h"
#include "logic/logic.h"
#include "net/requests/event_requests.h"

namespace side_line {

int mapCount() { return static_cast<int>(ConfigFuXian::getInstance()->getLvMaps().size()); }

int topMap() { return Logic::getInstance()->player.getFxtoplv(); }

const BaseLevelInfo* levelOf(int map, int stage) {
  const std::vector<int> ids = ConfigFuXian::getInstance()->getLvMapsByLevel(map);
  if (stage < 1 || stage > std::ssize(ids)) return nullptr;
  return AllLevelInfo::getInstance()->getBaseLevelInfoById(ids[static_cast<size_t>(stage - 1)]);
}

void passMap(int map) {
  const int top = topMap();
  if (map < top) return;
  Logic& logic = *Logic::getInstance();
  // With 16 maps, passing the last sets 17, and it never goes higher. The map just passed is the
  // old top, which the medal check uses.
  logic.player.setFxtoplv(std::min(mapCount(), top) + 1);
  if (std::ranges::count(kMapsForMedal, top) > 0) logic.setFxMedalLevel(medalFor(top));
  logic.saveplayer();
}

FxSubmitReq submissionOf(int lives) {
  FxBaseInfo& record = Logic::getInstance()->fxBase;
  FxSubmitReq request;
  request.life = lives;
  request.sharelife = record.getShareLife();
  request.videolife = record.getVideoLife();
  request.diamondlife = record.getDiamondLife();
  request.giftget = joinNumbers(record.chests, '#');
  record.setDataChange(true);
  return request;
}

int medalFor(int mapsPassed) {
  // Counts the thresholds up to that number: 4 gives 1, 5 gives 2.
  return static_cast<int>(std::ranges::upper_bound(kMapsForMedal, mapsPassed) - kMapsForMedal);
}

int medalWonAt(int map) {
  const int medal = medalFor(map);
  // Map 5 gives 2 and map 6 gives 0. From map 15 on it is the last medal every time.
  return medal == kMedals || medal > medalFor(map - 1) ? medal : 0;
}

std::string medalPicture(int medal, bool isEarned) {
  return engine::fillText(isEarned ? "ui/fuxian/fxhzc%d.png" : "ui/fuxian/fxhzc%d1.png", {medal});
}

}  // namespace side_line
