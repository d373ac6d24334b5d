// The back key on the main screen, and the end of the game.
#include "Classes/audio/audio.h"
#include "Classes/scene/common/tip_box.h"
#include "Classes/scene/hub/main_scene.h"
#include "Classes/scene/hub/map_buttons.h"
#include "Classes/scene/preload.h"
#include "engine/app/application.h"
#include "framework/call_helper.h"
#include "framework/game_tj.h"
#include "framework/names/ad_positions.h"
#include "framework/names/child_tags.h"
#include "logic/logic.h"
#include "source/pelora/ad/ad_manager.h"
#include "source/pelora/core/core_manager.h"
#include "source/pelora/pay/pay_manager.h"
#include "xyxmenu/plaque_layer.h"

using pelora::pay::PayManager;

namespace {

// The exit dialog's z in the scene. holdsDialog also uses it as a limit: a real dialog with a
// higher z, say 21, would cover the question, so the back key is ignored while one is there.
constexpr int kExitZ = 20;

// One that the exit dialog would lie under counts too.
bool holdsDialog(const engine::Node& node) {
  // Looks at direct children alone. A tag within the main dialogs' range or a PlaqueLayer counts
  // whatever its z is.
  return std::ranges::any_of(node.children(), [](const auto& child) {
    return (child->tag() >= ChildTag::firstMainDialog && child->tag() <= ChildTag::lastMainDialog) ||
           dynamic_cast<const PlaqueLayer*>(child.get()) || (child->z() > kExitZ && isRealDialog(*child));
  });
}

void androidTjGameExist() {
  constexpr int kManyLives = 5;
  const PlayerInfo& player = Logic::getInstance()->player;
  using Attributes = std::unordered_map<std::string, std::string>;
  // With five or more lives an extra event goes out, named after the player's top level, such as
  // level_12. Its data stays "5" even for seven lives; the exact number follows in the event
  // below.
  if (player.getEnegy() >= kManyLives)
    GameTJ::event(engine::fillText("level_%d", {player.getToplv()}), Attributes{{"level_data", "5"}});
  GameTJ::event("exit_energy_hold", Attributes{{"count", std::to_string(player.getEnegy())}});
}

}  // namespace

void MainScene::onKeyReleased(int code) {
  // Dialogs are added to this layer as well as to its parent, so both are searched. An exit dialog
  // that is already open is meant to stop a second one in the same way.
  if (code != engine::kKeyBack || isInTutorial() || holdsDialog(*this) || holdsDialog(*parent()) ||
      isGuarded(*parent()))
    return;
  // Where the payment side brings its own exit page, it gets exitGame as its callback before that
  // page opens, and the dialog below isn't built.
  if (PayManager::isExitGame()) {
    PayManager::setOnGameExit(exitGame);
    return PayManager::openExitGame();
  }
  Logic& logic = *Logic::getInstance();
  const Ui dialog = Ui::load("ui/tk_tcyx");  // tui chu you xi: leave the game
  if (logic.isAdReady(AdPosition::exitGame, false)) logic.showAd(AdPosition::exitGame, "0", true);
  dialog.onClick("btn_tcyx", exitGame);
  dialog.onClick("but_jxyx", [dialog] { dialog.root()->removeFromParent(); });
  addToScene(dialog.root(), kExitZ, ChildTag::exitDialog);
}

void MainScene::exitGame() {
  audio_stop_bg();
  pelora::ad::ADManager::closeAd(AdPosition::exitGame);
  Preloader::getInstance()->purgeAll();
  // Reads the player's level and lives from Logic, so it has to come before the engine quits and
  // the process ends.
  androidTjGameExist();
  pelora::CoreManager::gameExit();
  engine::quit();
  CallHelper::killSelf();
}
