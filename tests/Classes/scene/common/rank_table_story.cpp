/*
 * Checks when a rank table shows the player's own row as a pin at the top or bottom edge of its
 * list. The table is given two loaded rows as pins and switches them by itself as it scrolls;
 * faceOf reduces what can be seen of a pin to one of three states, which each case compares after
 * a frame.
 */
#include "Classes/scene/common/rank_table.h"

#include "tests/story/story.h"

namespace {

enum class Pin { away, plain, onPaper };

Pin faceOf(const engine::Node& pin) {
  // The paper is a visible child with a negative z, which draws it behind the row's own content.
  const auto isPaper = [](const auto& child) { return child->z() < 0 && child->isVisible(); };
  if (!pin.isVisible()) return Pin::away;
  return std::ranges::any_of(pin.children(), isPaper) ? Pin::onPaper : Pin::plain;
}

TEST(RankTable, TheOwnRowIsPinnedOnPaperOnlyOnceItHasLeftItsPlace) {
  play({.edition = Edition::english}, [](Player& player) {
    constexpr engine::Size kRow{542, 83};
    constexpr float kView = 4 * kRow.height;
    constexpr char kRowFile[] = "ui/fx_phb_cell";
    RankTable* table = RankTable::create({kRow.width, kView}, kRow, kRowFile, [](const Ui&, int) {});
    engine::Node *above = Ui::load(kRowFile, player.scene()).root(),
                 *below = Ui::load(kRowFile, player.scene()).root();
    table->setPins({.atTop = above, .atBottom = below, .upper = kView - kRow.height});
    player.scene()->addChild(table);

    // Four rows of 83 fit the view. Place 4 sits right at the lower edge, so its pin is plain,
    // while place 5 lies below and gets paper. Ten rows scroll by 6 * 83 at most, where place 10
    // reaches the edge; one unit less and it is on paper again. Place 0 stands for no own row.
    const struct {
      int rows, ownPlace;
      float scrolled;
      Pin above, below;
    } cases[] = {
        {10, 1, 0, Pin::plain, Pin::away},
        {10, 1, 1, Pin::onPaper, Pin::away},
        {10, 3, 0, Pin::away, Pin::away},
        {10, 4, 0, Pin::away, Pin::plain},
        {10, 5, 0, Pin::away, Pin::onPaper},
        {10, 10, 6 * 83, Pin::away, Pin::plain},
        {10, 10, 6 * 83 - 1, Pin::away, Pin::onPaper},
        {10, 5, 5 * 83, Pin::onPaper, Pin::away},
        {1, 1, 0, Pin::plain, Pin::away},
        {10, 0, 0, Pin::away, Pin::away},
    };
    for (const auto& each : cases) {
      table->reload(each.rows, each.ownPlace);
      // Added to the offset that reload leaves at the top of the list, so each case starts from
      // there and not from where the last one stopped.
      table->view().setOffset(table->view().offset() + engine::Vec2{0, each.scrolled});
      player.frame();
      EXPECT_EQ(faceOf(*above), each.above) << each.ownPlace << " after " << each.scrolled;
      EXPECT_EQ(faceOf(*below), each.below) << each.ownPlace << " after " << each.scrolled;
    }
  });
}

}  // namespace
