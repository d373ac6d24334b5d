/*
 * Picks up to five comments for a board and sends each across the screen as a bubble, dealing them
 * in turn to three lanes. A lane remembers where its next bubble starts, so the bubbles of one
 * lane queue behind each other off screen. The longest travel time decides when the layer removes
 * itself.
 */
#include "Classes/scene/visit/dm_layer.h"

#include <array>
#include <cstdlib>

#include "Classes/scene/visit/quick_messages.h"
#include "engine/stage/actions.h"
#include "logic/logic.h"

namespace {

constexpr size_t kMost = 5;

struct Lane {
  float y;
  // Drawn once per lane, from 50 to 89 units a second. Bubbles in a lane share it and so can't
  // catch up with each other.
  float speed = static_cast<float>(std::rand() % 40 + 50);
  float nextX = 640;
};

// On the first visit of a day, the owner of an empty board greets with ready-made words.
std::vector<LybItem> commentsOf(const std::string& ownerId) {
  const Logic& logic = *Logic::getInstance();
  if (ownerId == logic.player.getId()) return logic.lybGet.getTalkA();
  if (logic.isTodayDmShow(ownerId) || !logic.hyLybGet.entries.empty()) return logic.hyLybGet.getTalkB();

  auto texts = readQuickMessages(QuickFamily::ownBoard);
  std::vector<LybItem> greetings(kMost);
  for (LybItem& greeting : greetings) {
    greeting.id = ownerId;
    // extract() takes the text out of the map, so no greeting comes twice. Of 15 texts at most
    // five are drawn, so the map never runs empty.
    greeting.info = texts.extract(std::next(texts.begin(), std::rand() % std::ssize(texts))).mapped();
  }
  return greetings;
}

// Gives the seconds until it has left the screen.
float sendAcross(engine::Node& layer, const LybItem& comment, Lane& lane) {
  const Ui ui = Ui::load("ui/danmu", &layer);
  EvtLayer::showHead(ui.image("pic"), comment.id, static_cast<unsigned>(genIdHash(comment.id)), 50);
  ui.setText("txt", comment.info);
  const float width = ui.find("txt")->size().width;
  engine::Node* bubble = ui.find("frame_danmu");
  bubble->setSize({width + 100, bubble->size().height});

  // The left edge ends at -(width + 200). A first bubble with 200 of text travels 640 + 200 + 200
  // = 1040, which takes 20.8 seconds at speed 50.
  const float way = lane.nextX + width + 200;
  ui.root()->setAnchor({0, 0.5f});
  ui.root()->setPosition(lane.nextX, lane.y);
  ui.root()->run(engine::moveBy(way / lane.speed, {-way, 0}));
  lane.nextX = std::floor(lane.nextX + width + 300);
  return way / lane.speed;
}

}  // namespace

bool DmLayer::init(const std::string& ownerId) {
  if (!EvtLayer::init()) return false;
  std::array lanes{Lane{896}, Lane{776}, Lane{656}};
  const std::vector<LybItem> comments = commentsOf(ownerId);
  float longest = 0;
  for (size_t i = 0; i < std::min(comments.size(), kMost); ++i)
    longest = std::max(longest, sendAcross(*this, comments[i], lanes[i % lanes.size()]));
  run(engine::sequence({engine::wait(std::floor(longest)), engine::removeSelf()}));
  return true;
}

void DmLayer::initEvt() {
  // This merely hides it; the sequence started in init() still does the removing.
  onEvent(Event::grabSucceeded, [this](int) { setVisible(false); });
}
