/*
 * Sets the inviter's reward aside as pending diamonds, then credits it through creditDiamonds().
 * Both the tap and cleanUp() call that function, so it must leave nothing pending that a second
 * call could credit again.
 */
#include "Classes/scene/friends/bind_success_tips.h"

#include "Classes/config/config_param.h"
#include "Classes/scene/tutorial/ftue_manager.h"
#include "engine/stage/scene.h"
#include "framework/names/items.h"
#include "framework/scene_manager.h"
#include "logic/credits.h"
#include "logic/logic.h"

namespace {

constexpr const char* kName = "bindtipbox";

int reward() { return ConfigParam::getInstance()->getInviteeReward(); }

}  // namespace

void BindSuccessTips::showTips(const std::string& id, const std::string& name) {
  engine::Scene* scene = SceneManager::getInstance()->getRunningScene();
  if (scene && scene->childByName(kName)) return;
  // Comes after the check for an open dialog, so a repeated call can't add the reward twice while
  // one shows.
  logic().addPendingDiamonds(reward());
  if (scene) return scene->addChild(engine::createWith<BindSuccessTips>(id, name), 121, kName);
  // No dialog will come to credit the diamonds, so that is done at once, and the bonus is reported
  // here.
  creditDiamonds(logic());
  logic().up_bonus_tool(Item::diamond, reward(), 9, "");
}

bool BindSuccessTips::init(const std::string& id, const std::string& name) {
  if (FTUEManager::getInstance()->isDoingFTUE()) setMaskAlpha(255);
  if (!BaseDialog::init()) return false;
  const Ui ui = loadContent("ui/yqhy_cg");
  ui.fill("txt", {name});
  ui.setText("sz/txt_jg", engine::fillText("/%d", {reward()}));
  showHead(ui.image("photo/pic"), id, static_cast<unsigned>(genIdHash(id)), 113);
  ui.find("btn_get")->run(getNormalBtnAction(1));
  ui.onClick("btn_get", [this] {
    creditDiamonds(logic());
    closeLayer();
  });
  return true;
}

void BindSuccessTips::cleanUp() {
  BaseDialog::cleanUp();
  creditDiamonds(logic());
}
