/*
 * Gives the activity's screens shared arithmetic for cycles and rewards, and shared ways to fill
 * in players, rows and items. fillRow builds on showPlayer, and both recognise the player's own
 * entry by its id. The settings and the player are read from Logic on each call, so nothing is
 * kept here between calls.
 */
#include "Classes/scene/activity/activity_parts.h"

#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/common/reward_looks.h"
#include "engine/draw/sprite.h"
#include "engine/draw/texture.h"
#include "logic/logic.h"

namespace activity {

namespace {

const ActionConfig& config() { return Logic::getInstance()->action.config; }
bool isOwn(const ActionRankItem& entry) { return entry.getId() == Logic::getInstance()->player.getId(); }

}  // namespace

int64_t endOfCycle(int cycle) {
  // The reward cycle counts in days: with 1 day, cycle 2 ends 24 * 3600 * 1 * 2 = 172800 seconds
  // after the start. kHour makes the product 64 bits wide.
  return config().getTimeBegin() + 24 * kHour * config().getRewardCycle() * cycle;
}

ItemList rewardOfPlace(int place) {
  return pairItems(config().getRankRewardId(place), config().getRankRewardNum(place));
}

void showPlayer(engine::Image* head, engine::AnyText* name, const ActionRankItem& entry) {
  EvtLayer::showHead(head, entry.getId(), entry.getIdHash(), 80);
  EvtLayer::setTxtName(name, isOwn(entry) ? EvtLayer::getzhstr("hy_myself") : entry.getName(), entry.getId(),
                       5);
}

void fillRow(const Ui& row, const ActionRankItem& entry, int place) {
  row.setPicture("di", isOwn(entry) ? "activity/ui/hd/zj.png" : "activity/ui/hd/row.png");
  row.setText("sz", place);
  showPlayer(row.image("tx"), row.text("name"), entry);
  row.setText("txt_fssz", entry.getScore());
}

void showItem(const Ui& ui, std::string_view icon, std::string_view count, CountedItem item) {
  // Sets the picture and tells whether the item is known; the answer then decides about the count
  // as well.
  const bool isKnown = reward::showIcon(*ui.image(icon), item.id);
  ui.show(icon, isKnown);
  if (count.empty()) return;
  ui.setText(count, engine::fillText("/%d", {item.count}));
  ui.show(count, isKnown);
}

void addBackground(engine::Node& screen, const char* picture) {
  engine::Sprite* ground = engine::Sprite::create(picture);
  if (!ground) return;
  const engine::Size window = windowSize();
  // The larger ratio covers the window both ways. A 640 x 960 picture in a 640 x 1136 window is
  // scaled by 1.18 to about 757 x 1136, and the sides stick out. The anchor at the top centre
  // keeps the upper edge in view, so any excess height is lost at the bottom.
  ground->setScale(std::max(window.width / ground->size().width, window.height / ground->size().height));
  ground->setAnchor({0.5f, 1});
  ground->setPosition(window.width / 2, window.height);
  screen.addChild(ground);
}

void dropUnusedPicturesOften(engine::Node& screen) {
  screen.schedule("tableFlushUpdate", engine::TimerPlan::every(3),
                  [](float) { engine::TextureCache::get().removeUnused(); });
}

}  // namespace activity
