/*
 * Draws the chests and handles taps on them. A chest out of reach opens a bubble with its
 * contents; one in reach is claimed through claims::send(), and the goods are shown in onPaid(),
 * once the scene passes on the paid event. Whether a chest is in reach or taken is worked out anew
 * from topMap() and fxBase each time.
 */
#include "Classes/scene/side_line/side_chests.h"

#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/common/reward_tab.h"
#include "Classes/scene/play/pictures.h"
#include "Classes/scene/side_line/side_progress.h"
#include "engine/stage/actions.h"
#include "framework/csv_parser.h"
#include "logic/claims.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr int kChests = 3;
constexpr int kMapsPerChest = 5;
constexpr char kReportTimer[] = "fuxianscene_tjchest";

// topMap() is the next map, not the last passed: chest 1 needs 6, which means that map 5 is done.
bool isReachable(int chest) { return kMapsPerChest * chest < side_line::topMap(); }
// A true answer counts as taken here, whatever the call's name suggests.
bool isTaken(int chest) { return logic().fxBase.giftCanGet(chest); }

ItemList rewardsOf(int chest) {
  const CSVParser table("config/ConfigExtraBonus.csv");
  return pairItems(CSVParser::getIntArrayByString(table.cell(chest, 2), ','),
                   CSVParser::getIntArrayByString(table.cell(chest, 3), ','));
}

}  // namespace

SideChests::SideChests(const Ui& map, BringIntoSight bringIntoSight)
    : map_(map), bringIntoSight_(std::move(bringIntoSight)) {
  for (int chest = 1; chest <= kChests; ++chest)
    button(chest)->setClickHandler([this, chest](Widget*) { onClickBonus(chest); });
  initBonus();
}

Button* SideChests::button(int chest) const {
  return map_.button(fillText("Button_Bonus%d", {kMapsPerChest * chest}));
}

void SideChests::initBonus() {
  for (int chest = 1; chest <= kChests; ++chest) {
    Button* box = button(chest);
    // Takes away the blinking picture of an earlier call; otherwise they would pile up with each
    // redraw.
    box->removeAllChildren();
    if (isTaken(chest)) {
      box->load(Button::State::normal, "ui/fuxian/baozang_open.png");
      box->setEnabled(false);
    } else if (isReachable(chest)) {
      addPicture(*box, "ui/fuxian/baozang01.png", middleOf(*box))
          ->run(repeatForEver(sequence({fadeOut(1), fadeIn(1)})));
    }
  }
}

void SideChests::onClickBonus(int chest) {
  // Taps within 3 seconds of the first are reported as one.
  if (!map_.root()->isScheduled(kReportTimer))
    map_.root()->scheduleOnce(kReportTimer, 3, [] { logic().up_click("tap_extra", "chest"); });

  if (!isReachable(chest)) return initBonusContent(chest, rewardsOf(chest));
  // Until the record's flag is set this tap only asks for the data, and the player has to tap
  // again.
  if (!logic().fxBase.getFlag()) return logic().nt_FxDataGet();
  if (isTaken(chest)) return;
  const auto submit = [chest](claims::Done done) {
    // The chest is marked in a copy, so fxBase isn't changed by a claim that may yet fail.
    FxBaseInfo changed = logic().fxBase;
    changed.giftGet(chest);
    logic().nt_FxDataSubmit(true, changed.chests, std::move(done));
  };
  const Claim claim{.kind = Claim::sideLineChest, .id = std::to_string(chest), .goods = rewardsOf(chest)};
  if (!claims::send(logic(), claim, submit)) EvtLayer::showtip("net_busy");
}

void SideChests::onPaid(int chest) {
  initBonus();
  showItems(rewardsOf(chest));
}

void SideChests::initBonusContent(int chest, const ItemList& rewards) {
  const Held<Node> tab =
      makeRewardTab(rewards, fillText(EvtLayer::getzhstr("fuxian_baoxiang_tip"), {kMapsPerChest * chest}));
  const Vec2 place = button(chest)->position();
  // The top of the bubble is what must be in sight. The callback holds the tab, which has to
  // outlive the scroll.
  bringIntoSight_(place.y + tab->size().height,
                  [this, place, tab] { showRewardTab(*map_.root(), place, tab.get()); });
}

void SideChests::hideContents() { hideRewardTab(*map_.root()); }
