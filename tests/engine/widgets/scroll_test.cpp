/*
 * Checks how lists and tables lay out, scroll, and answer touches, mostly by exact positions. The
 * content is an inner node whose y runs from the view's height minus its own height, at the upper
 * end, up to 0 at the lower end, so most expected numbers follow from row count, row height and
 * view height. A list holds its rows itself, while a table asks a source for cells as they come
 * into view. ListTest and TableTest put one of each into the scene.
 */
#include <algorithm>

#include "engine/widgets/button.h"
#include "engine/widgets/list_view.h"
#include "engine/widgets/table_view.h"
#include "tests/engine/widgets/recording_painter.h"
#include "tests/engine/widgets/widget_fixture.h"

namespace engine {
namespace {

class ListTest : public WidgetTest {
 protected:
  ListTest() {
    list = ListView::create({100, 562});
    list->setAnchor({0, 0});
    scene->addChild(list.get());
  }
  Panel* addRow(float height = 106) {
    Panel* row = Panel::create({100, height});
    list->append(row);
    return row;
  }
  // The top of a row as seen in the list's view. Reading the inner y must be a statement of its
  // own: within one expression the box might be read before the layout.
  float topOf(Node* row) {
    const float y = list->inner()->y();  // lays out first
    return row->box().top() + y;
  }

  Held<ListView> list;
};

TEST_F(ListTest, RowsHangFromTheTopAndHiddenOnesOfNoSizeTakeNoRoom) {
  for (int i = 0; i < 6; ++i) addRow();
  // Six rows of 106 are 636, which is 74 more than the view's 562. A hidden row keeps its room
  // until its size is zero too; the other five need 530 and fit.
  EXPECT_EQ(list->inner()->y(), -74);
  Node* gone = list->row(2);
  gone->setVisible(false);
  EXPECT_EQ(list->inner()->y(), -74);
  gone->setSize({0, 0});
  EXPECT_EQ(list->inner()->y(), 0);
  EXPECT_EQ(list->innerSize().height, 562);
  EXPECT_EQ(topOf(list->row(0)), 562);
  EXPECT_EQ(topOf(list->row(3)), 562 - 2 * 106);

  list->inner()->setPosition(0, -74);  // there is nothing to scroll any more
  EXPECT_EQ(list->inner()->y(), 0);
}

TEST_F(ListTest, DrawsOnlyTheRowsNearItsView) {
  for (int i = 0; i < 200; ++i) addRow()->setGroundColor({});
  // Counts the boxes that were drawn and those that reach into the view. 562 / 106 is 5.3, so six
  // rows show at the three positions tried below.
  const auto drawnAndInView = [this] {
    RecordingPainter painter;
    list->visit(painter, {}, 1);
    const auto isInView = [](const Rect& row) { return row.top() > 0 && row.y < 562; };
    return std::pair{painter.quads.size(), std::ranges::count_if(painter.quads, isInView)};
  };
  for (const float percent : {0.f, 50.f, 100.f}) {
    list->jumpToPercent(percent);
    EXPECT_LE(drawnAndInView().first, 10u) << percent;
    EXPECT_EQ(drawnAndInView().second, 6) << percent;
  }

  // The list stands at its lower end, where the inner y is 0, so 100 inside it is also 100 in the
  // view. By its place row 0 would be far above.
  list->row(0)->setY(100);
  EXPECT_EQ(drawnAndInView().second, 7) << "a row shows where it was moved to";
  list->row(0)->removeFromParent();
  EXPECT_EQ(drawnAndInView().second, 6);
}

TEST_F(ListTest, AJumpCountsRowsThatWereAddedJustBefore) {
  // 20 rows are 2120 high, which leaves 2120 - 562 = 1558 to scroll: -1558 at 0 percent, -779 at
  // 50 and 0 at 100.
  for (int i = 0; i < 20; ++i) addRow();
  list->jumpToPercent(50);
  EXPECT_EQ(list->inner()->y(), -779);
  list->jumpToPercent(100);
  EXPECT_EQ(list->inner()->y(), 0);
  list->jumpToPercent(0);
  EXPECT_EQ(list->inner()->y(), -1558);

  // What shows stays where it is when rows come at the end.
  list->inner()->setPosition(0, -1500);
  const float top = topOf(list->row(1));
  // The content grows by 106 at its lower end, so the inner y has to fall from -1500 to -1606 for
  // the others to stay.
  addRow();
  EXPECT_EQ(topOf(list->row(1)), top);
}

TEST_F(ListTest, RowsKeepTheirOrderAndMoveOnlyWithTheirPlace) {
  list->setGap(4);
  Node* a = addRow(50);
  Node* c = addRow(50);
  Node* b = Panel::create({100, 50});
  b->setName("b");
  list->insert(b, 1);
  Node* d = addRow(50);
  EXPECT_EQ(list->rows(), (std::vector<Held<Node>>{a, b, c, d}));
  EXPECT_EQ(list->rowByName("b"), b);
  EXPECT_EQ(list->row(4), nullptr);
  frame();
  // Three rows lie above d, each taking 50 and the gap of 4.
  EXPECT_EQ(topOf(d), 562 - 3 * 54);

  c->setX(33);  // moved by code or an action
  frame();
  EXPECT_EQ(c->x(), 33);
  // An ordinary layout leaves a row alone while its place is the same. A forced one puts it back
  // to the middle, 100 / 2.
  list->forceLayout();
  EXPECT_EQ(c->x(), 50);
  list->removeRow(0);
  frame();
  EXPECT_EQ(topOf(c), 562 - 54);
}

TEST_F(ListTest, ADragOnARowsButtonScrollsAndOneOutsideTheViewHitsNothing) {
  std::string clicks;
  for (int i = 0; i < 20; ++i) {
    Panel* row = addRow();
    row->setTouchEnabled(true);
    row->setClickHandler([&clicks, i](Widget*) { clicks += std::to_string(i) + " "; });
  }
  frame();
  tap({50, 500});
  EXPECT_EQ(clicks, "0 ");
  touch(TouchPhase::began, {50, 500});
  // Row 0 spans 562 down to 456, so the finger is still on it, and the distance alone prevents the
  // click.
  touch(TouchPhase::ended, {50, 480});  // too far for a click, though nothing told of the way
  EXPECT_EQ(clicks, "0 ");
  touch(TouchPhase::began, {50, 300});
  touch(TouchPhase::moved, {50, 310});
  EXPECT_EQ(list->inner()->y(), -1558);  // not yet a drag
  touch(TouchPhase::moved, {50, 400});
  // The first 10 are not made up for: the drag counts from 310, which gives 90.
  EXPECT_EQ(list->inner()->y(), -1558 + 90);
  touch(TouchPhase::ended, {50, 400});
  EXPECT_EQ(clicks, "0 ");
  const float released = list->inner()->y();
  frame(60);
  EXPECT_GT(list->inner()->y(), released);  // it glides on
  EXPECT_EQ(list->inner()->runningActions(), 0);

  list->jumpToPercent(50);
  // The view ends at 562, so this point lies above it.
  tap({50, 570});  // a row lies there, cut off
  EXPECT_EQ(clicks, "0 ");

  list->jumpToPercent(0);
  list->setTouchEnabled(false);  // switched off it does not scroll either
  // Both ends lie in row 0. With the list switched off nothing takes the touch from the row, and
  // it counts as a click.
  swipe({50, 550}, {50, 470});
  EXPECT_EQ(list->inner()->y(), -1558);
  EXPECT_EQ(clicks, "0 0 ");
}

TEST_F(ListTest, ARowMayTakeTheListAwayWhileItEnters) {
  list->removeFromParent();
  addRow()->setEnterCallback([this] { list->removeFromParent(); });
  scene->addChild(list.get());
  // The callback uses this member, so it is let go only after the list has entered.
  list = nullptr;
  frame();  // nobody may ask it for its layout any more
}

TEST_F(ListTest, AHorizontalListRunsToTheLeftAndSnaps) {
  list->setDirection(ScrollView::Direction::horizontal);
  for (int i = 0; i < 5; ++i) list->append(Panel::create({60, 562}));
  // Five rows of 60 are 300 wide in a view of 100, so x stays between -200 and 0.
  EXPECT_EQ(list->innerSize(), (Size{300, 562}));
  EXPECT_EQ(list->inner()->x(), 0);
  list->inner()->setPosition(-500, 0);
  EXPECT_EQ(list->inner()->x(), -200);
  list->jumpToPercent(0);
  list->setMagnetic(true);
  touch(TouchPhase::began, {90, 300});
  touch(TouchPhase::moved, {20, 300});
  // Resting takes the speed out of the drag, so no glide follows. The finger went 70 to the left,
  // and the nearest row edge is at -60.
  frame(60);  // the finger rests
  touch(TouchPhase::ended, {20, 300});
  frame(60);
  EXPECT_EQ(list->inner()->x(), -60);
}

// Counts the cells it has to create, as opposed to those the table hands back, and expects never
// to be asked for a row beyond the count.
class Rows : public TableSource {
 public:
  int cellCount(TableView*) override { return counted(), count; }
  Size cellSize(TableView*, int) override { return {100, 83}; }
  TableCell* cellAt(TableView* table, int index) override {
    EXPECT_LT(index, count);
    TableCell* cell = table->spareCell();
    if (!cell) {
      cell = TableCell::create();
      ++made;
    }
    return cell;
  }
  void cellTouched(TableView*, TableCell* cell) override { touched = cell->index(); }

  std::function<void()> counted = [] {};
  int count = 20;
  int made = 0;
  int touched = -1;
};

class TableTest : public WidgetTest {
 protected:
  TableTest() : table(TableView::create(&rows, {100, 690})) { scene->addChild(table.get()); }
  // Declared before the table, which gets its address on creation and may ask it at once.
  Rows rows;
  Held<TableView> table;
};

TEST_F(TableTest, OpensAtTheUpperEndWithTheLastRowOrTheFirst) {
  // 20 rows of 83 are 1660, less the view's 690 is 970. Unless filled from the top, row 0 lies at
  // the bottom and row 19 at the upper end.
  EXPECT_EQ(table->offset().y, -970);
  EXPECT_EQ(table->cell(19)->box().top() + table->offset().y, 690);
  EXPECT_EQ(table->cell(0), nullptr);
  tap({50, 689});
  EXPECT_EQ(rows.touched, 19);

  table->setFilledFromTop(true);
  table->reload();
  tap({50, 689});
  EXPECT_EQ(rows.touched, 0);

  table->reload();
  table->setOffset({0, -500});
  frame();
  EXPECT_EQ(table->offset().y, -500);

  rows.count = 2;
  table->reload();
  // Two rows fill just 166 and hang from the top, from 690 down to 524. The tap at 100 meets no
  // row, so touched stays 0, and 600 is below 607, in the second one.
  EXPECT_EQ(table->offset().y, 690 - 2 * 83);
  tap({50, 100});
  EXPECT_EQ(rows.touched, 0);
  tap({50, 600});
  EXPECT_EQ(rows.touched, 1);
}

// The finger drags by a button in the uppermost row, which is soon out of sight.
TEST_F(TableTest, ADragGoesOnWhenItsRowHasLeftTheView) {
  int clicks = 0;
  Button* button = Button::create();
  button->stretch({100, 83});
  button->setPosition(50, 41);
  button->setClickHandler([&](Widget*) { ++clicks; });
  table->cell(19)->addChild(button);
  touch(TouchPhase::began, {50, 650});
  // The finger rises by 400 in all, so the offset goes from -970 to -570 and row 19 lies above the
  // view. Its button stays on stage until the touch ends.
  for (float y = 670; y <= 1050; y += 20) touch(TouchPhase::moved, {50, y});
  EXPECT_EQ(table->offset().y, -570);
  EXPECT_EQ(table->cell(19), nullptr);
  EXPECT_TRUE(button->isOnStage());
  touch(TouchPhase::ended, {50, 1050});
  EXPECT_FALSE(button->isOnStage());
  EXPECT_EQ(clicks, 0);

  touch(TouchPhase::began, {50, 650});
  table->reload();  // while a finger is down
  EXPECT_EQ(table->offset().y, -970);
  // 690 / 83 is 8.3, so nine cells fill the view at the upper end.
  EXPECT_EQ(table->inner()->childCount(), 9);
  touch(TouchPhase::ended, {50, 650});
}

TEST_F(TableTest, ReusesCellsAndAsksForTheCountWithEveryMovement) {
  float seen = 0;
  // Records the offset at the moment of asking, which shows that the table has moved before it
  // asks.
  rows.counted = [&] { seen = table->offset().y; };
  const int made = rows.made;
  for (float y = -970; y <= 0; y += 10) {
    table->setOffset({0, y});
    ASSERT_EQ(seen, y);
  }
  // The view is 8 rows and 26 high, so it touches 9 or 10 rows. Nine were made at the start, and
  // one more is enough.
  EXPECT_LE(rows.made, made + 1);
  EXPECT_NE(table->cell(0), nullptr);
  EXPECT_EQ(table->cell(19), nullptr);

  // The table still has its old layout, but must notice the smaller count on the next movement and
  // ask for no row past it.
  rows.count = 5;  // before anybody reloads
  table->setOffset({0, -100});
  EXPECT_EQ(table->cell(5), nullptr);

  table->setVisible(false);
  tap({50, 300});
  EXPECT_EQ(rows.touched, -1);
}

}  // namespace
}  // namespace engine
