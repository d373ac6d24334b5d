#include "Classes/scene/side_line/side_chests.h"

#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/common/reward_tab.h"
#include "Classes/scene/play/pictures.h"
#include "Classes/scene/side_line/side_progress.h"
#include "engine/stage/actions.h"
#include "framework/csv_parser.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr int kChests = 3;
constexpr int kMapsPerChest = 5;
constexpr char kReportTimer[] = "fuxianscene_tjchest";

bool isReachable(int chest) { return kMapsPerChest * chest < side_line::topMap(); }
bool isTaken(int chest) { return logic().fxBase.giftCanGet(chest); }

ItemList rewardsOf(int chest) {
  const CSVParser table("config/ConfigExtraBonus.csv");
  return pairItems(CSVParser::getIntArrayByString(table.cell(chest, 2), ','),
                   CSVParser::getIntArrayByString(table.cell(chest, 3), ','));
}

}  // namespace

SideChests::SideChests(const Ui& map) : map_(map) {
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
  if (!map_.root()->isScheduled(kReportTimer))
    map_.root()->scheduleOnce(kReportTimer, 3, [] { logic().up_click("tap_extra", "chest"); });

  if (!isReachable(chest)) return initBonusContent(chest, rewardsOf(chest));
  if (!logic().fxBase.getFlag()) return logic().nt_FxDataGet();
  if (isTaken(chest)) return;
  awaited_ = {chest, rewardsOf(chest)};
  std::vector<int> taken = logic().fxBase.chests;
  taken.resize(std::max(taken.size(), static_cast<size_t>(chest)));
  taken[static_cast<size_t>(chest - 1)] = 1;
  logic().nt_FxDataSubmit(true, taken);
}

void SideChests::onSubmitConfirmed() {
  const std::optional<Claim> claim = std::exchange(awaited_, std::nullopt);
  if (!claim) return;
  logic().fxBase.giftGet(claim->chest);
  logic().saveFxlvdata();
  initBonus();
  grantItems(logic(), claim->rewards, {.isBonus = false});
  showItems(claim->rewards);
}

void SideChests::initBonusContent(int chest, const ItemList& rewards) {
  showRewardTab(*map_.root(), button(chest)->position(), rewards,
                fillText(EvtLayer::getzhstr("fuxian_baoxiang_tip"), {kMapsPerChest * chest}));
}

void SideChests::hideContents() { hideRewardTab(*map_.root()); }
