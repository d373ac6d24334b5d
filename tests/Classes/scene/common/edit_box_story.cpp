/*
 * Pastes 600 digits into a text box of three dialogs and checks that each box keeps exactly its
 * own limit, also when one more character is typed.
 */
#include "Classes/scene/common/edit_box.h"

#include "Classes/scene/activity/activity_over_layer.h"
#include "Classes/scene/friends/hy_add_scene.h"
#include "Classes/scene/shop/dhm_scene.h"
#include "tests/story/story.h"

namespace {

// A text that outgrows its box is told in the log, which fails the story.
TEST(EditBox, TakesNoMoreThanItsLimitOfALongPaste) {
  struct Case {
    EvtLayer* (*open)();
    const char* box;
    size_t limit;
  };
  // The lambdas capture nothing, so they turn into plain function pointers and the table can be
  // constexpr.
  static constexpr Case kCases[] = {
      {[]() -> EvtLayer* { return HyAddScene::create(HyAddScene::kById); }, "input_0_box", 20},
      {[]() -> EvtLayer* { return ActivityOverLayer::create(ActivityOverLayer::Kind::phone, 0); },
       "input_0_box", 20},
      {[]() -> EvtLayer* { return DhmScene::create(); }, "txt_dhm_box", 64},
  };
  play([](Player& player) {
    for (const auto& [open, box, limit] : kCases) {
      EvtLayer* dialog = player.open(open());
      player.tap(box);
      player.type(std::string(600, '8'));
      player.type("1");
      EXPECT_EQ(player.text(box), std::string(limit, '8')) << box;
      // Two of the dialogs name their box alike, so the old one must go before the next tap looks
      // for it.
      dialog->removeFromParent();
    }
  });
}

}  // namespace
