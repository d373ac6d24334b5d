/*
 * Fills a dialog with the old and new figures of the tree's level, read from two neighbouring rows
 * of the tree table. The player leaves by the plain button or by watching a video, and both ways
 * end in finish(). That closes the dialog and then sends treeUpgradeDialogClosed, on which the
 * tree layer goes on to open the current stage.
 */
#include "Classes/scene/tree/tree_grade_succ_layer.h"

#include "Classes/config/config_tree.h"
#include "Classes/game/skeletons.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/stage/actions.h"
#include "framework/names/ad_positions.h"
#include "framework/names/items.h"
#include "logic/logic.h"

namespace {

// Asked while the dialog is built and again at the tap, as the answer may have changed in between.
bool offersVideo() { return logic().isAd(AdPosition::addFruitVideo, -1, true); }

// Ties a node of the layout to a column of the table. The pointer to member lets one loop read the
// same column from both rows.
struct Figure {
  const char* node;
  int CfgTreeinfo::*value;
};
constexpr Figure kFigures[] = {
    {"zdgs", &CfgTreeinfo::fruitLimit}, {"scsd", &CfgTreeinfo::product}, {"hyst", &CfgTreeinfo::helpLimit}};

}  // namespace

bool TreeGradeSuccLayer::init() {
  const int level = logic().player.getTreeLv();
  const CfgTreeinfo* before = ConfigTree::getInstance()->getTreeinfo(level - 1);
  const CfgTreeinfo* now = ConfigTree::getInstance()->getTreeinfo(level);
  // Both rows are needed for the comparison, so level 1 needs a row 0 as well.
  if (!before || !now || !BaseDialog::init()) return false;

  const Ui ui = loadContent("ui/dssjcg");
  decorate(ui);
  engine::Node* badge = ui.find("libao_0/Image_8");
  // Makes room for the digits of the level: 9 moves the badge 20 to the right, 42 leaves it, and
  // 100 moves it 20 to the left.
  badge->setX(badge->x() + (level < 10 ? 20.f : level < 100 ? 0.f : -20.f));
  ui.setText("txt_js", level);
  ui.setText("mess1", logic().isEn() ? before->getTipEn() : before->getTip());
  for (const auto& [node, value] : kFigures) {
    ui.part(node).setText("txt_gs1", before->*value);
    ui.part(node).setText("txt_gs2", now->*value);
  }

  ui.onClick("btn_get", [this] { finish(); });
  ui.onClick("btn_mfzs", [this] { watchVideo(); });
  if (!offersVideo()) {
    ui.hide("btn_mfzs");
    ui.find("btn_get")->setX(320);
  }
  return true;
}

void TreeGradeSuccLayer::decorate(const Ui& ui) {
  auto* rays = engine::Image::create("ui/hdgq/bjg.png");
  rays->setPosition(centringOffset() + engine::Vec2{320, 850});
  rays->run(engine::repeatForEver(engine::rotateBy(1, 60)));
  ui.root()->addChild(rays, -1);

  engine::Skeleton* cheer = createSkeleton("spine/dssj_export/sjcd", {});
  cheer->setPosition(centringOffset() + engine::Vec2{320, 650});
  cheer->play(0, "win", true);
  content()->addChild(cheer, 1);
}

void TreeGradeSuccLayer::watchVideo() {
  if (!offersVideo()) return;
  // Granting the reward uses nothing of this dialog. Only the closing does, so that alone goes
  // through whileOpen().
  const auto onWatched = [finish = whileOpen([this] { finish(); })] {
    CommonRewardLayer::create({Item::fruitCart}, {1}, CommonRewardLayer::kAroundDiamonds);
    logic().addtool(Item::fruitCart, 1, false, 0);
    logic().up_bonus_tool(Item::fruitCart, 1, 1, "");
    finish();
  };
  logic().showAd(AdPosition::addFruitVideo, "0", false, onWatched);
}

void TreeGradeSuccLayer::finish() {
  if (FTUEManager::getInstance()->isDoingFTUE()) FTUEManager::getInstance()->finishFTUE(false);
  closeLayer();
  logic().dispatchEventDelay(Event::treeUpgradeDialogClosed, 0);
}
