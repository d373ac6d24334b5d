/*
 * Plays through the settings page and the page that announces a new version, and checks what stays
 * on the device, what the server receives and what the phone is asked to do. The small helpers
 * open and close the settings and type a name. Changes made there take effect at different
 * moments: the music stops at once, while the notice switch and the name wait until the page
 * closes. Answers of the phone and of the update server must be set before the page or check that
 * reads them.
 */
#include "Classes/scene/entry/setting_scene.h"
#include "Classes/scene/entry/update_page_layer.h"
#include "engine/sound/sound.h"
#include "engine/widgets/text_field.h"
#include "host/server/sdk/sdk_server.h"
#include "source/pelora/core/update.h"
#include "tests/Classes/scene/entry/roads.h"

namespace {

using namespace roads;
using testing::Contains;
using testing::HasSubstr;
using testing::SizeIs;

void openSettings(Player& player) {
  main_screen::tapInSideMenu(player, ButtonId::settings);
  player.waitFor<SettingScene>();
}

void closeSettings(Player& player) {
  player.tap("close");
  player.waitUntilGone<SettingScene>();
}

// The cast is not checked, so the node of this name has to be a TextField.
engine::TextField& nameBox(Player& player) {
  return *static_cast<engine::TextField*>(player.node("nameinput_box"));
}

// The old name is cleared first, so that the box holds only what is typed here.
void typeName(Player& player, const std::string& name) {
  player.tap("btn_bi");
  nameBox(player).setText("");
  player.type(name);
}

TEST(Settings, KeepTheSwitchesAndTheNameOverARestart) {
  Story story;
  story.play({.passed = 3}, [](Player& player) {
    main_screen::enter(player);
    openSettings(player);
    player.picture("settings");
    player.tap("ck_music");
    EXPECT_FALSE(engine::sound::isMusicPlaying());
    // Tapped twice, the effects are on again, and the restart below shows that this is kept as
    // well as a switch that is off.
    player.tap("ck_effect");
    player.tap("ck_effect");
    player.tap("ck_tz");
    EXPECT_TRUE(logic().isNoticeOn()) << "only on closing";
    typeName(player, "Ann Lee the Very Great");
    player.picture("settings_changed");
    closeSettings(player);

    // Blanks are dropped before the name is cut: "AnnLeetheVeryGreat" becomes 12 letters in
    // English and 9 in Chinese.
    const std::string name = player.isEnglish() ? "AnnLeetheVer" : "AnnLeethe";
    EXPECT_EQ(logic().player.getName(), name);
    ASSERT_THAT(player.server().arrivals(Command::rename), SizeIs(1));
    EXPECT_EQ(player.server().arrivals(Command::rename)[0].body.text("name"), name);
  });
  story.play([](Player& player) {
    EXPECT_THAT(logic().player.getName(), testing::StartsWith("AnnLee"));
    // This name exceeds the limit but was not typed here. Closing the page untouched must not
    // shorten it and send it as a renaming.
    logic().player.setName("A long name from a social account");
    player.open(SettingScene::create());
    EXPECT_TRUE(player.sees("ck_music/off") && player.sees("ck_tz/off"));
    EXPECT_FALSE(player.sees("ck_effect/off"));
    closeSettings(player);
    EXPECT_THAT(player.server().arrivals(Command::rename), SizeIs(0));
  });
}

TEST(Settings, GiveTheOldNameBackWhenTheServerRefusesTheNew) {
  play({.passed = 3}, [](Player& player) {
    main_screen::enter(player);
    const std::string name = logic().player.getName();
    openSettings(player);
    typeName(player, "  ");
    // closeSettings would wait for the page to go, whereas this test waits for the tip that
    // reports the refusal.
    player.tap("close");
    player.waitForTip("rename_limited_keyword");
    EXPECT_EQ(logic().player.getName(), name);
  });
}

TEST(Settings, CopyTheIdAndShowThePages) {
  play([](Player& player) {
    player.open(SettingScene::create());
    EXPECT_EQ(player.sees("btn_gywm"), !player.isEnglish());
    // In English the first button is hidden, and the next one takes its place.
    const engine::Node* first = player.scene()->findByName("btn_gywm");
    EXPECT_EQ(player.node("btn_yszc")->position() == first->position(), player.isEnglish());
    player.tap("btn_yszc");
    // The first letter is left out because the comparison is case-sensitive and the name may be
    // written either way.
    EXPECT_THAT(phone::calls(), Contains(HasSubstr("rotocol")));
    closeSettings(player);

    phone::answer("PayManagerNative.getMarketType", "7");
    player.open(SettingScene::create(), 0);
    player.tap("btn_gywm");
    EXPECT_NE(player.text("bbh"), "");
    player.picture("about");
    player.tap("close");
    EXPECT_FALSE(player.sees("bbh"));

    player.tap("btn_copy");
    player.waitForTip("set_copy_tip");
    EXPECT_THAT(phone::calls("setStringToPasterBoard"), Contains(HasSubstr(logic().player.getId())));
  });
}

TEST(NewVersion, CanBeClosedUnlessItIsAMust) {
  play({.passed = 3}, [](Player& player) {
    const auto announce = [&player](int flag) {
      // In these raw strings \n remains a backslash and an n, which JSON reads as a line break. A
      // real line break inside a JSON string would be invalid.
      const char* tips = player.isEnglish()
                             ? R"(Twelve new levels\nA new look for your tree\nFewer bugs in the orchard)"
                             : R"(新增十二个关卡\n果树有了新装扮\n修复了一些问题)";
      player.sdkServer().answer("/upac/v1",
                                engine::fillText(R"({"response": {"version": "9", "flag": "%d", "tips": "%s",
          "downurl": "http://localhost/new"}})",
                                                 {flag, tips}));
      pelora::Update::check();
      player.frame(2);
    };
    // With flag 2 the page has a close button; with flag 1 it has none and stays even after the
    // download was opened.
    announce(2);
    main_screen::enter(player);
    player.tap(ButtonId::update);
    player.waitFor<UpdatePageLayer>();
    player.picture("new_version");
    player.tap("btn_go");
    EXPECT_THAT(phone::calls("openInnerUrl"), testing::ElementsAre(HasSubstr("http://localhost/new")));
    player.tap("btn_guanbi");
    player.waitUntilGone<UpdatePageLayer>();

    announce(1);
    player.open(UpdatePageLayer::create());
    player.tap("btn_go");
    player.wait(0.5f);
    EXPECT_TRUE(player.sees("btn_go") && !player.sees("btn_guanbi"));
  });
}

}  // namespace
