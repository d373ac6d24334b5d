/*
 * Puts up the passing messages: tips in the middle of the screen and task banners that slide in
 * from the top. Each kind is added under a fixed node name, and a node of that name that is still
 * there makes a new message drop out; nothing is queued. The name goes when the message removes
 * itself, and that lets the next one through.
 */
#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/common/text_limit.h"
#include "Classes/scene/common/tip_box.h"
#include "engine/stage/actions.h"
#include "engine/stage/stage.h"
#include "framework/common_util.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

namespace {

constexpr const char* kTipName = "tipbox";
constexpr const char* kBannerName = "tasktip";
constexpr int kOverDialogs = 1002;
constexpr size_t kLongestTip = 102400;
constexpr size_t kLongestHeadline = 512;

engine::Node* runningScene() { return SceneManager::getInstance()->getRunningScene(); }
// Differs from the other one until the end of the frame in which the scene changes.
engine::Node* sceneOnStage() { return engine::Stage::get().scenes.onStage(); }

// False for a null node as well; addTip() then does nothing with the null parent, so callers need
// no check of their own.
bool hasTip(const engine::Node* node) { return node && node->childByName(kTipName); }

void addTip(engine::Node* parent, int z, const std::string& text, int kind) {
  if (parent) parent->addChild(TipBox::create(text, kind), z, kTipName);
}

// Gives the banner to be filled in; none while another one shows.
std::optional<Ui> slideBannerIn() {
  using namespace engine;
  Node* scene = sceneOnStage();
  if (!scene || scene->childByName(kBannerName)) return std::nullopt;
  // The holder carries the name and is what gets removed at the end, and the banner below it goes
  // with it.
  Node* holder = Node::create();
  scene->addChild(holder, kOverDialogs, kBannerName);

  constexpr float kWay = 100;
  const Ui ui = Ui::load("ui/renwu_cell_4", holder);
  ui.root()->setAnchor({0.5f, 1});
  // The anchor is the upper edge, which starts 100 points above the window and comes to rest level
  // with its top.
  ui.root()->setPosition(windowSize().width / 2, windowSize().height + kWay);
  ui.root()->run(sequence({moveBy(0.3f, {0, -kWay}), wait(3), moveBy(0.3f, {0, kWay}),
                           call([holder] { holder->removeFromParent(); })}));
  return ui;
}

}  // namespace

// Text for which there is no string comes back unchanged, so callers may pass either a key or
// finished words.
std::string EvtLayer::translated(const std::string& keyOrText) {
  const std::string text = CommonUtil::getInstance()->getString(keyOrText);
  return text.empty() ? keyOrText : text;
}

void EvtLayer::showtipBox(const std::string& key, int mode) {
  if (!hasTip(runningScene()))
    addTip(runningScene(), kOverDialogs, translated(limitedTo(kLongestTip, key)), mode);
}

void EvtLayer::showtip2(const std::string& text) {
  if (!hasTip(sceneOnStage())) addTip(runningScene(), 0, text, TipBox::kNormal);
}

void EvtLayer::showtip3(const std::string& text, engine::Node* layer) {
  if (!hasTip(layer)) addTip(layer, 1000, text, TipBox::kShort);
}

void EvtLayer::showDailyTaskTip(const std::string& detail, int kind) {
  const std::optional<Ui> banner = slideBannerIn();
  if (!banner) return;
  banner->setText("txt2", getzhstr(Logic::getStringByInt("task_tip%d", kind)));
  banner->setText("txt2_0", detail);
}

void EvtLayer::showLimitTaskTip(int step) {
  const std::optional<Ui> banner = slideBannerIn();
  if (!banner) return;
  const std::string& task = Logic::getInstance()->taskTimeConfig.info.getTitle();
  // The limit applies to the finished line, title and step included, and cuts between characters
  // so that no broken one is left at the end.
  banner->setText("txt2", limitedTo(kLongestHeadline, engine::fillText(getzhstr("task_tip4"), {task, step})));
  // Half of the 640 design width, as this banner shows only the one line.
  banner->find("txt2")->setX(320);
  banner->hide("txt2_0");
}
