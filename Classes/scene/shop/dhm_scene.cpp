/*
 * Takes a typed code and hands it to Logic for redeeming, or runs one of the developer inputs.
 * redeem() tests the forms in a fixed order, and what matches none of them goes to nt_dhm(). The
 * outcome does not return to redeem(): it comes as Event::giftCodeRedeemed, with the goods waiting
 * in Logic's dhmRewards for showRedeemed(). The layout is fitted once, in init(), after the lines
 * that do not apply are removed.
 */
#include "Classes/scene/shop/dhm_scene.h"

#include <algorithm>

#include "Classes/build_settings.h"
#include "Classes/config/level_groups.h"
#include "Classes/scene/common/app_info_layer.h"
#include "Classes/scene/common/edit_box.h"
#include "Classes/scene/common/loading_layer.h"
#include "Classes/scene/common/official_account_panel.h"
#include "engine/base/value.h"
#include "framework/call_helper.h"
#include "framework/common_util.h"
#include "framework/numbers.h"
#include "logic/grants.h"
#include "logic/logic.h"

namespace {

constexpr std::string_view kLevelMarker = "LV";
constexpr std::string_view kTestHookMarker = "QZ,";
constexpr int kGivenScore = 10000;

// A level with a record gains 100 points; one without gets a new record with kGivenScore. The
// stars are replaced in both cases, even by fewer.
void passLevel(int level, int stars) {
  engine::Held<PassRec>& result = logic().passList.records[level];
  if (result) {
    result->setScore(result->getScore() + 100);
  } else {
    result = engine::Held<PassRec>::adopt(new PassRec);
    result->setLv(level);
    result->setScore(kGivenScore);
  }
  result->setStar(stars);
}

void runLevelCommand(const std::string& text) {
  std::vector<std::string> numbers;
  CommonUtil::split(text, kLevelMarker, numbers);
  // The text begins with the marker, so the piece before it is empty and would shift the numbers;
  // LV3L20V2 leaves 3, 20 and 2.
  std::erase(numbers, "");
  if (numbers.size() >= 3) {
    const int end = std::min(leadingInt(numbers[1]), kStagesOfTreeLevel * logic().getLvLimit());
    const int stars = std::clamp(leadingInt(numbers[2]), 0, 3);
    for (int level = std::max(leadingInt(numbers[0]), 1); level < end; ++level)
      numbers.size() > 3 ? logic().nt_FxPassSubmit(level, kGivenScore) : passLevel(level, stars);
  }
  logic().nt_submitdata(true, true);
}

// The paper ends below its last line, and the dialog is as much shorter.
void closeGap(const Ui& ui) {
  constexpr float kMargin = 18;
  engine::Node *paper = ui.find("where"), *frame = ui.find("frame");
  // Starts at the full height and shrinks to the space below the lowest visible line: a line
  // ending at 60 leaves a gap of 42.
  float gap = paper->size().height;
  for (const auto& line : paper->children())
    if (line->isVisible()) gap = std::min(gap, line->box().y - kMargin);
  for (const auto& line : paper->children()) line->setY(line->y() - gap);
  // Compares with the paper's old position, so this must run before the paper itself is moved.
  for (const auto& node : frame->children())
    if (node->y() > paper->y()) node->setY(node->y() - gap);
  paper->setY(paper->y() - gap / 2);
  for (engine::Node* shorter : {paper, frame})
    shorter->setSize({shorter->size().width, shorter->size().height - gap});
}

void showRedeemed() {
  ItemList items;
  // Taking the rewards out of Logic keeps a later event from showing them again.
  for (const auto& [id, count] : std::exchange(logic().dhmRewards, {})) items.push_back({id, count});
  showItems(items);
}

}  // namespace

bool DhmScene::init() {
  if (!BaseDialog::init()) return false;
  takesLevelCommands_ = valueAt(Logic::getMapSize(), "debugupdate").asBool();
  const Ui ui = loadContent("ui/dhm");
  codeBox_ =
      EditBox::replace(ui.find<engine::TextField>("txt_dhm"), {.extra = {0, 20}, .limit = 64, .z = 100});
  ui.onClick("close", [this] { closeLayer(); });
  ui.onClick("btn_dh", [this] { redeem(codeBox_->text()); });
  ui.onClick("btn_msgz", [this] { showOfficialAccountPanel(*content()); });
  ui.show("btn_msgz", Logic::wxopenEnable());
  if (!Logic::is_gzh()) {
    ui.setText("txt1", getzhstr("dhm_vivo"));
    for (const char* name : {"txt2", "txt3"}) ui.find(name)->removeFromParent();
  }
  closeGap(ui);
  return true;
}

void DhmScene::initEvt() {
  onEvent(Event::giftCodeRedeemed, [](int) { showRedeemed(); });
}

void DhmScene::redeem(const std::string& text) {
  if (text.empty()) return;
  // Without the debug setting, a text that starts with LV goes on to the other tests and can be an
  // ordinary code.
  if (takesLevelCommands_ && text.starts_with(kLevelMarker)) {
    runLevelCommand(text);
  } else if (text == buildSetting("GAME_DIAGNOSTIC_CODE")) {
    addChild(AppInfoLayer::create(std::to_string(logic().getLvLimit())), 10);
  } else if (text.find(kTestHookMarker) != text.npos) {
    if (text.size() > kTestHookMarker.size()) CallHelper::testApp(text.substr(kTestHookMarker.size()));
  } else {
    logic().nt_dhm(text);
    LoadingLayer::startIndicator();
  }
}
