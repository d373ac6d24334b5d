/*
 * Lets a developer type a level id, or pick one from a stored history, and starts that level.
 * updateListUI() rebuilds both history_ and the visible rows from the settings, so a change to
 * history_ must be saved before the list is updated. The start button and a tap on a row both end
 * in startLevel(), which picks the table to search by the first character of the id. A level of
 * the activity first asks the server for data and opens only through activityProcess(); other
 * levels are pushed at once.
 */
#include "Classes/scene/developer/test_level_layer.h"

#include <algorithm>

#include "Classes/config/all_activity_info.h"
#include "Classes/config/all_level_info.h"
#include "Classes/config/config_fu_xian.h"
#include "Classes/scene/common/edit_box.h"
#include "Classes/scene/play/game_scene.h"
#include "engine/files/key_value_store.h"
#include "engine/widgets/list_view.h"
#include "framework/csv_parser.h"
#include "framework/numbers.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

namespace {

constexpr const char* kHistoryKey = "TESTLEVEL_HISTORY";

void pushLevel(const BaseLevelInfo* level) {
  SceneManager::getInstance()->pushScene(GameScene::createScene(level, std::vector<int>{}, nullptr),
                                         kSceneLevel);
}

// A level of the server's activity needs the player's record of it.
void enterActivityLevel(const BaseLevelInfo* level) {
  // Set before the requests go out, so that this line can't overwrite a state that comes with an
  // answer.
  logic().setActivitySumbit(SubmitState::waiting);
  // An id of 0 means that no activity configuration is loaded yet, so that is requested first;
  // otherwise the rank and the player's data are.
  if (logic().action.config.getID() != 0) {
    logic().nt_HdRankGetToDay();
    logic().nt_HdDataGet();
  } else {
    logic().nt_HdActivityConfig();
  }
  // Runs later than this function, so it holds the level by pointer; the level must stay in its
  // table until then.
  const auto enter = [level] {
    logic().dispatchEventDelay(Event::stopRainSound, 0);
    logic().dispatchEventDelay(Event::stopCrownSound, 0);
    pushLevel(level);
  };
  logic().activityProcess(logic().activityWaitPage(nullptr), enter, SubmitState::activity);
}

// The first character tells the kind of level: 5 is the activity's, 4 the side line's.
void startLevel(const std::string& text) {
  // For example, "1010001" matches neither branch and is pushed straight from AllLevelInfo, while
  // an id such as "4010001" also sets the current level numbers first. An id that its table
  // doesn't know does nothing.
  const int id = leadingInt(text);
  if (text.starts_with('5')) {
    if (const BaseLevelInfo* level = AllActivityInfo::getInstance()->getLevelInfoById(id))
      enterActivityLevel(level);
    return;
  }
  const BaseLevelInfo* level = AllLevelInfo::getInstance()->getBaseLevelInfoById(id);
  if (!level) return;
  if (text.starts_with('4')) {
    logic().setCurrentLevel(ConfigFuXian::getInstance()->getLvNumByID(id));
    logic().setFxLevelInner(ConfigFuXian::getInstance()->getLvInnerNumByID(id));
  }
  pushLevel(level);
}

}  // namespace

bool TestLevelLayer::init() {
  if (!BaseDialog::init()) return false;
  ui_ = loadContent("ui/fruits_test");
  updateListUI();
  ui_.onClick("Button_close", [this] { closeLayer(); });
  ui_.onClick("Button_start", [this] { onClickStart(); });
  input_ = EditBox::replace(ui_.find<engine::TextField>("TextField_level"), {.extra = {0, 20}, .z = 100});
  return true;
}

void TestLevelLayer::updateListUI() {
  const auto entries = CSVParser::getStringArrayByString(engine::settings().text(kHistoryKey), ',');
  history_.assign(entries.begin(), entries.end());

  auto* list = ui_.find<engine::ListView>("ListView_History");
  list->removeAllRows();
  for (const std::string& entry : history_) {
    const Ui row = Ui::load("ui/fruits_test_cell");
    row.setText("Label_Level", entry);
    // Each handler keeps its own copy of the text, as history_ may change while the row is still
    // shown.
    row.onClick("Label_Level", [entry] { startLevel(entry); });
    row.onClick("Button_delete", [this, entry] { onClickDeleteItem(entry); });
    list->append(row.root());
  }
}

void TestLevelLayer::saveHistory() const {
  engine::settings().setText(kHistoryKey,
                             "{" + Logic::gen_ids_sharp({history_.begin(), history_.end()}) + "}");
  engine::settings().save();
}

void TestLevelLayer::onClickStart() {
  const std::string text = input_->text();
  if (text.empty() || text == "input") return;
  // A level that is already listed keeps its place; only a new one goes to the front.
  if (std::ranges::count(history_, text) == 0) history_.push_front(text);
  saveHistory();
  startLevel(text);
}

void TestLevelLayer::onClickDeleteItem(const std::string& entry) {
  // The entry belongs to the tapped row, so it is used before updateListUI() removes that row.
  std::erase(history_, entry);
  saveHistory();
  updateListUI();
}
