/*
 * Builds a bubble from a screen file by cloning its one icon and one count for each known item,
 * then stretches the ground around them. showRewardTab() adds it under a fixed name, by which
 * hideRewardTab() finds it, so a parent shows one at a time.
 */
#include "Classes/scene/common/reward_tab.h"

#include "Classes/config/config_tool.h"
#include "Classes/scene/common/ui.h"
#include "engine/stage/actions.h"

using namespace engine;

namespace {

constexpr char kName[] = "ItemTab";
constexpr float kRowHeight = 70;
constexpr float kWidthPerDigit = 38;  // a count has only the right half
constexpr Size kRoomForCaption{40, 50};

}  // namespace

Node* makeRewardTab(const ItemList& items, const std::string& caption) {
  const Ui tab = Ui::load("ui/yqq_tab");
  Node* ground = tab.find("ImgBg");
  // Held keeps both patterns alive once they are taken off the ground; the rows are clones of
  // them.
  const Held<Widget> icon = tab.widget("ItemIcon"), count = tab.widget("AtlasLabelCount");
  ground->removeChild(icon.get());
  ground->removeChild(count.get());

  const Size extra = caption.empty() ? Size{} : kRoomForCaption;
  float width = ground->size().width + extra.width;
  // Half of the width is for the digits, so each counts in full: 1000 needs 38 * (4 + 2) = 228.
  for (const CountedItem& item : items)
    width = std::max(width, kWidthPerDigit * static_cast<float>(std::to_string(item.count).size() + 2));
  const float middle = width / 2;
  float y = 0;
  for (const CountedItem& item : items) {
    const CfgToolInfo* info = ConfigTool::getInstance()->getToolInfoById(item.id);
    if (!info) continue;
    // Rows stack upwards, so the first item is the lowest. An unknown item takes no row.
    y += kRowHeight;
    auto* picture = static_cast<Image*>(icon->clone());
    picture->load(info->getPath());
    picture->setPosition(middle, y);
    ground->addChild(picture);
    auto* number = static_cast<AnyText*>(count->clone());
    number->setText(fillText("/%d", {item.count}));
    number->setPosition(middle + 5, y);
    ground->addChild(number);
  }
  tab.setText("caption", caption);
  tab.find("caption")->setPosition(middle, y + 55);
  tab.find("tail")->setX(middle);
  // The ground of the screen file already has room for one row. Three items end at y 210 and add
  // 140; with none, the maximum keeps the -70 from shrinking it.
  ground->setSize({2 * middle, ground->size().height + std::max(y - kRowHeight, 0.0f) + extra.height});

  Node* root = tab.root();
  // The root stands on its lower middle, so that it pops up from the place it points at.
  root->setAnchor({0.5f, 0});
  root->setSize({root->size().width, ground->parent()->y() + ground->size().height});
  return root;
}

void showRewardTab(Node& parent, Vec2 place, Node* tab) {
  hideRewardTab(parent);
  tab->setPosition(place + Vec2{0, 20});
  tab->run(sequence({scaleTo(0.15f, 1.2f), scaleTo(0.1f, 1), wait(2), removeSelf()}));
  parent.addChild(tab, 100, kName);
}

void hideRewardTab(Node& parent) { parent.removeChildByName(kName); }
