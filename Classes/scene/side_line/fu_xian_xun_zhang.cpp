/*
 * Draws the medals as earned or not, and a bar from the best one to the next, all from topMap() at
 * the time of opening.
 */
#include "Classes/scene/side_line/fu_xian_xun_zhang.h"

#include <algorithm>

#include "Classes/scene/side_line/side_progress.h"
#include "engine/widgets/loading_bar.h"

using namespace side_line;

bool FuXianXunZhang::init() {
  if (!BaseDialog::init()) return false;
  const Ui ui = loadContent("ui/fx_wdxz");
  ui.onClick("btn_go", [this] { closeLayer(); });

  const int passed = std::max(topMap() - 1, 0), best = medalFor(passed);
  for (int medal = 1; medal <= kMedals; ++medal) {
    ui.setPicture(engine::fillText("xz%d", {medal}), medalPicture(medal, medal <= best));
    ui.fill(engine::fillText("need%d", {medal}), {kMapsForMedal[medal - 1]});
  }

  // With 7 maps passed the best medal is 2 and the next needs 10, so the bar shows 7/10. With all
  // four earned, next stays the last and the bar stays full at 15/15.
  const int next = std::min(best + 1, kMedals);
  const int needed = kMapsForMedal[next - 1], counted = std::min(passed, needed);
  ui.setPicture("xz_left", next == 1 ? medalPicture(1, false) : medalPicture(next - 1));
  ui.setPicture("xz_right", medalPicture(next));
  ui.find<engine::LoadingBar>("jdt_frame/bra")->setPercent(100.0f * counted / needed);
  ui.setText("jdt_frame/num", engine::fillText("%d/%d", {counted, needed}));
  return true;
}
