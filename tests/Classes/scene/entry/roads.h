#pragma once

#include "Classes/scene/entry/fm_scene.h"
#include "Classes/scene/entry/load_data_scene.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "tests/host/server/rival.h"
#include "tests/story/main_screen.h"
#include "tests/story/phone.h"
#include "tests/story/story.h"

// What the stories of the way into the game share.
namespace roads {

inline SceneTag sceneTag() { return SceneManager::getInstance()->getRunningSceneTag(); }

// From the title or the loading page, until a new main screen shows and its first requests are answered.
inline void reachMainScreen(Player& player) {
  player.waitUntil("the loading page shows", [&] { return player.showing<LoadDataScene>(); });
  player.waitUntilGone<LoadDataScene>();
  player.waitFor<MainScene>();
  player.wait(1.5f);
}

// A new installation has other saves on the same phone, which the server knows.
inline constexpr const char* kInstalledAgain = "installed again";
inline void useOnePhone() { phone::answer("Utils.get_lsn", "one-phone"); }

// The device has the result, whatever becomes of its submission.
inline void passSideMap(Player& player, int map, int score) {
  FxLvScore& result = logic().fxLvData.levels[map];
  result.lv = map;
  result.score = score;
  logic().saveFxlvdata();
  logic().player.setFxtoplv(map + 1);
  logic().saveplayer();
  logic().nt_FxPassSubmit(map, score);
  player.frame(30);
}

// The launch of a sales channel's build. These are all Chinese.
inline Start onChannel(const std::string& channel, bool atTitle = true) {
  return {.atTitle = atTitle, .edition = Edition::chinese, .phone = [channel] {
            phone::answer("Utils.getChannel", channel);
            phone::setLoginTypes({1, 3, 5, 6, 7});
          }};
}

inline std::vector<std::string> loginButtons(Player& player) {
  std::vector<std::string> shown;
  for (const char* name : {"btn_wxdl", "img_zs", "btn_ykdl", "btn_zhdl", "btn_dldl", "btn_qqdl"})
    if (player.sees(name)) shown.push_back(name);
  return shown;
}

}  // namespace roads
