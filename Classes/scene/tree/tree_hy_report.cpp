/*
 * Shows the rate, the time and two amounts for the seat in pos_, and can ask for the friend to be
 * removed from it. The close button is connected before the lookups, so it works even when the
 * seat or the friend isn't found.
 */
#include "Classes/scene/tree/tree_hy_report.h"

#include "Classes/scene/common/time_left.h"
#include "engine/widgets/loading_bar.h"
#include "logic/logic.h"

void TreeHyReport::initUI() {
  Logic& logic = *Logic::getInstance();
  const Ui ui = Ui::load("ui/treereport", this);
  ui.onClick("close", [this] { removeFromParent(); });
  if (pos_ < 0 || pos_ >= std::ssize(logic.treeState.seats)) return;
  const TreeState& seat = logic.treeState.seats[static_cast<size_t>(pos_)];
  optid_ = seat.getId();
  const PlayerInfo* sitter = logic.friends.getPlayerInfo(optid_);
  if (!sitter) return;

  setTxtName(ui.text("name"), sitter->getName(), optid_, 5);
  showHead(ui.image("head"), optid_, static_cast<unsigned>(sitter->getIdHash()), 96);
  ui.setText("rate", engine::fillText("%d%%", {seat.getRate()}));
  const TimeLeft time(seat.getTime());
  ui.setText("time", engine::fillText("%02dT:%02dh:%02dm", {time.days, time.hours, time.minutes}));

  // The larger amount plus 100 makes a full bar, so neither bar fills up: 300 and 100 give 75 and
  // 25 percent. The 0 keeps the divisor at 100 or more, and 64 bits keep the product from
  // overflowing.
  const int64_t full = int64_t{std::max({seat.getGeta(), seat.getGetb(), 0})} + 100;
  for (const auto& [number, amount] : {std::pair{"1", seat.getGeta()}, {"2", seat.getGetb()}}) {
    ui.find<engine::LoadingBar>(std::string("bar") + number)
        ->setPercent(static_cast<float>(int64_t{amount} * 100 / full));
    ui.setText(std::string("bartxt") + number, amount);
  }

  ui.onClick("refuse", [this] {
    // The listener is in place before the request goes out, and the panel closes on the event, not
    // on the tap.
    onEvent(Command::removeFromTreeHouse, [this](int) { removeFromParent(); });
    Logic::getInstance()->nt_treehydel(pos_, optid_);
  });
}
