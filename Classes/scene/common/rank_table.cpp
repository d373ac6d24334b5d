/*
 * Draws a long ranking through a TableView that asks it for cells, and keeps up to two copies of
 * the player's row outside of it. reload() stores the count and the player's place before the view
 * asks for rows, then fills the pins. Scrolling, reloading and a change of visibility all end in
 * showPins(), which works out from the view's offset which pin is due.
 */
#include "Classes/scene/common/rank_table.h"

#include "engine/draw/nine_slice.h"

using namespace engine;

void putOnPaper(Node& row, Vec2 towardsList) {
  constexpr float kReach = 12, kShadow = 18;
  NineSlice* paper = NineSlice::create("ui/kit/pinned.png", {20, 10, 24, 20});
  if (!paper) return;
  const bool isBeside = towardsList.x != 0;
  const auto [width, height] = row.size();
  const float longer = kReach + kShadow;
  // Beside the list the paper is turned by a quarter, so width and height change places. A row of
  // 600 x 80 with its list below gets paper of 600 x 110, shifted down by 15, which sticks out 30
  // on that side.
  paper->setSize(isBeside ? Size{height, width + longer} : Size{width, height + longer});
  paper->setRotation(isBeside            ? -90 * towardsList.x
                     : towardsList.y > 0 ? 180.f
                                         : 0.f);  // its shadow is below
  paper->setPosition(Vec2{width, height} / 2 + towardsList * (longer / 2));
  row.addChild(paper, -1, "paper");
}

RankTable* RankTable::create(Size view, Size row, std::string rowFile, FillRow fill) {
  RankTable* table = createWith<RankTable>();
  table->rowSize_ = row;
  table->rowFile_ = std::move(rowFile);
  table->fill_ = std::move(fill);
  table->view_ = TableView::create(table, view);
  table->view_->setAnchor({0, 0});
  table->addChild(table->view_);
  return table;
}

void RankTable::setPins(const Pins& pins) {
  pins_ = pins;
  if (pins.atTop) putOnPaper(*pins.atTop, {0, -1});
  if (pins.atBottom) putOnPaper(*pins.atBottom, {0, 1});
}

void RankTable::reload(int count, int ownPlace) {
  count_ = count;
  ownPlace_ = ownPlace <= count ? ownPlace : 0;
  view_->reload();
  for (Node* pin : {pins_.atTop, pins_.atBottom})
    if (pin && ownPlace_ > 0) fill_(Ui(pin), ownPlace_);
  showPins();
}

void RankTable::setVisible(bool visible) {
  Node::setVisible(visible);
  showPins();
}

// The view asks whenever it has moved.
int RankTable::cellCount(TableView*) {
  // view_ is still null while TableView::create() runs, and showPins() needs it.
  if (view_) showPins();
  return count_;
}

TableCell* RankTable::cellAt(TableView* table, int index) {
  TableCell* cell = table->spareCell();
  if (!cell) {
    cell = TableCell::create();
    Ui::load(rowFile_, cell).root()->setName("cell");
  }
  // Index 0 is the lowest row: of 50 rows it gets place 50, and index 49 gets place 1.
  fill_(Ui(cell), count_ - index);
  return cell;
}

void RankTable::showPins() {
  const bool isListed = isVisible() && ownPlace_ > 0;
  // The lower side of the player's row within the view. With 50 rows of 80, place 48 and an offset
  // of -100 it is -100 + 80 * 2 = 60.
  const float ownRow = view_->offset().y + rowSize_.height * static_cast<float>(count_ - ownPlace_);
  // A pin that stands where the row itself would needs no paper, which would cover the next row.
  const auto show = [isListed](Node* pin, float beyond) {
    if (!pin) return;
    pin->setVisible(isListed && beyond >= 0);
    Ui(pin).show("paper", beyond >= 0.5f);
  };
  show(pins_.atTop, ownRow - pins_.upper);
  show(pins_.atBottom, pins_.lower - ownRow);
}
