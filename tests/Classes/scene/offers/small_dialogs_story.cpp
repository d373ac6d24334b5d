/*
 * Taps through two small dialogs, opening a fresh one for each case and waiting until it has gone.
 */
#include "Classes/scene/offers/tip_rmb_box.h"
#include "Classes/scene/offers/tool_explain.h"
#include "tests/story/story.h"

namespace {

TEST(TipRmbBox, AnswersItsOpenerOnceOrClosesQuietly) {
  play([](Player& player) {
    std::vector<bool> answers;
    for (const char* button : {"but_dkwx", "btn_quxiao"}) {
      player.open(TipRmbBox::create(1, 0, [&](bool confirmed) { answers.push_back(confirmed); }));
      player.picture("tip_rmb_box");
      // The place is measured while the button still exists. The second tap lands on the same spot
      // while the dialog may still be closing, and it must not add another answer.
      const engine::Vec2 place = Player::middleOf(player.node(button));
      player.tap(button);
      player.tapAt(place);
      player.waitUntilGone<TipRmbBox>();
    }
    EXPECT_THAT(answers, testing::ElementsAre(true, false));

    // Without a callback the same button must still close the dialog.
    player.open(TipRmbBox::create(1, 3, nullptr));
    player.tap("but_dkwx");
    player.waitUntilGone<TipRmbBox>();
  });
}

TEST(ToolExplain, ShowsFourBoostersAndCloses) {
  play([](Player& player) {
    player.open(ToolExplain::create());
    player.picture("tool_explain");
    player.tap("tool4/Image_10");
    EXPECT_TRUE(player.hasLogged("play video clicked"));
    player.tap("btn_guanbi");
    player.waitUntilGone<ToolExplain>();
  });
}

}  // namespace
