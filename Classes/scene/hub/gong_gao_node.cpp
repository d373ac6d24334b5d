/*
 * Runs notices one after another through a clipped band beside a flashing horn. Each row takes the
 * front item out of Logic's queue for its kind, crosses the band and on leaving calls textShow for
 * the next. With the queue empty the node hides and the chain stops, until wake starts it again.
 */
#include "Classes/scene/hub/gong_gao_node.h"

#include "Classes/scene/common/evt_layer.h"
#include "engine/draw/clipping_node.h"
#include "engine/draw/draw_node.h"
#include "engine/stage/actions.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr float kHalfBand = 160;
constexpr float kBandHeight = 39;
constexpr float kStartX = 200;  // a notice ends as far on the other side
constexpr float kPointsASecond = 100;
constexpr Color kWhite{255, 255, 255, 255};
constexpr Color kYellow{255, 255, 0, 255};

}  // namespace

GongGaoNode* GongGaoNode::addTo(Node& screen, int kind) {
  GongGaoNode* marquee = create(kind);
  marquee->setPosition(0.5f * windowSize().width, 0.82f * windowSize().height);
  screen.addChild(marquee);
  return marquee;
}

bool GongGaoNode::init(int kind) {
  noticeKind_ = kind;
  const Ui ui = Ui::load("ui/gonggao", this);
  hornImages_ = {ui.find("level1"), ui.find("level2"), ui.find("level3")};
  DrawNode* band = DrawNode::create();
  band->rectangle({-kHalfBand, 0, 2 * kHalfBand, kBandHeight}, kYellow);
  clipNode_ = ClippingNode::create(band);
  ui.root()->addChild(clipNode_);
  textShow();
  schedule("horn", TimerPlan::every(0.5f), [this](float) { hornFlashing(); });
  return true;
}

void GongGaoNode::wake() {
  // While it is visible a row is still on its way and will fetch the next, so a second start would
  // run two rows over each other.
  if (isVisible()) return;
  setVisible(true);
  textShow();
}

void GongGaoNode::textShow() {
  PostRsp& notices = Logic::getInstance()->post;
  const bool ofPlayers = noticeKind_ == kPlayerNotices;
  const std::vector<PostItem>& items = ofPlayers ? notices.wjItems : notices.xtItems;
  if (items.empty()) return setVisible(false);
  TextNode* row = TextNode::create(items.front());
  // Only after the row is built, because items refers to the queue itself and front would by then
  // be another notice.
  ofPlayers ? notices.removeWjItem() : notices.removeXtItem();

  row->setPosition(kStartX, 19);
  clipNode_->addChild(row);
  // The row starts with its left edge at 200 and ends with its right edge at -200, both outside
  // the band's 160. A text 200 wide goes 600 points in 6 seconds, so long notices run no faster
  // than short ones.
  const float way = 2 * kStartX + static_cast<float>(row->textWidth());
  row->run(sequence({moveBy(way / kPointsASecond, {-way, 0}), removeSelf(), call([this] { textShow(); })}));
}

void GongGaoNode::hornFlashing() {
  // Shows one of the three images at a time and moves on at each half second, back to the first
  // after the third.
  for (const Node* shown = hornImages_[flashIndex_]; Node * image : hornImages_)
    image->setVisible(image == shown);
  flashIndex_ = (flashIndex_ + 1) % static_cast<int>(hornImages_.size());
}

// An item of any other type gives a row without text, which still takes its turn.
bool TextNode::init(const PostItem& item) {
  if (item.type == PostItem::system) {
    const auto channel = [](int value) { return static_cast<uint8_t>(value); };
    append(item.message, {channel(item.colorr), channel(item.colorg), channel(item.colorb), 255}, 0);
  } else if (item.type == PostItem::player) {
    append(EvtLayer::getzhstr("gg_tip1"), kWhite, 0);
    append(item.name, kYellow, 5);
    append(fillText(EvtLayer::getzhstr("gg_tip2"), {item.num}), kWhite, 15);
  }
  return true;
}

// Places each piece after the ones before it: behind a text 60 wide, a gap of 5 puts the name at
// 65. If that is 80 wide, the width becomes 145 and a gap of 15 puts the last piece at 160.
void TextNode::append(const std::string& text, Color color, float gap) {
  Text* label = Text::create(text, "fonts/arial.ttf", 22);
  label->setTextColor(color);
  label->setAnchor({0, 0.5f});
  label->setPosition(width_ + gap, 0);
  addChild(label);
  width_ += gap + label->size().width;
}
