/*
 * Builds the icons, amounts and bag that rewards are shown with, and the actions that move them.
 * An amount for a flight is made by createAmount(), turned transparent by the caller, put in place
 * by placeAmount() and then run with amountRises(); these agree on the scale to which it grows.
 */
#include "Classes/scene/common/reward_looks.h"

#include "Classes/config/config_tool.h"
#include "Classes/scene/common/ui.h"
#include "engine/base/text_format.h"
#include "engine/draw/sprite.h"
#include "engine/stage/actions.h"
#include "engine/widgets/image.h"
#include "engine/widgets/text.h"
#include "framework/names/items.h"

namespace reward {

using namespace engine;

namespace {

constexpr float kRisenScale = 1.5f;  // of an amount

void markIfTimed(Node& icon, int id) {
  constexpr char kName[] = "limit";
  // An image of a screen file can be given one item after another, so the badge of the last one
  // goes first.
  icon.removeChildByName(kName);
  if (id < Item::timedHammer || id > Item::timedThreeMoves) return;
  if (Sprite* badge = Sprite::create("ui/limit.png")) {
    badge->setPosition(icon.size().width / 2, icon.size().height - 15);
    icon.addChild(badge, 0, kName);
  }
}

}  // namespace

Sprite* createIcon(int id, const std::string& picture) {
  Sprite* icon = Sprite::create(picture);
  if (icon) markIfTimed(*icon, id);
  return icon;
}

bool showIcon(Image& view, int id) {
  const CfgToolInfo* item = ConfigTool::getInstance()->getToolInfoById(id);
  if (!item) return false;
  // The badge is placed by the icon's size, so the picture has to be loaded before it.
  view.load(item->getPath());
  markIfTimed(view, id);
  return true;
}

// Both strips have their sign in the place of "/", the character before "0".
DigitText* addCount(Node& icon, int count) {
  DigitText* label = DigitText::create(fillText("/%d", {count}), {"ui/bb/BB_SZ_sz1.png", {}, '/', 11});
  label->setAnchor({1, 0.5f});
  label->setPosition(icon.size().width, label->size().height / 2);
  icon.addChild(label, 1, "count");
  return label;
}

DigitText* createAmount(int count) {
  DigitText* label = DigitText::create(fillText("/%d", {count}), {"ui/bb/BB_SZ_+_9.png", {32, 44}, '/'});
  label->setName("amount");
  return label;
}

void placeAmount(DigitText& amount, Vec2 place) {
  constexpr float kMargin = 8;
  // Half the width after growing, plus the margin. An amount 100 wide needs 100 * 1.5 / 2 + 8 =
  // 83, so a place at x 32 moves to 83. Twice this must fit into the window, or std::clamp() gets
  // its limits in the wrong order.
  const float nearest = amount.size().width * kRisenScale / 2 + kMargin;
  amount.setPosition(std::clamp(place.x, nearest, windowSize().width - nearest), place.y);
}

Action* amountRises() {
  return together({fadeIn(0.1f), scaleTo(0.1f, kRisenScale), ease::in(moveBy(0.1f, {0, 100}), 0.3f)});
}

bool isCountedAtTheTop(int id) { return id == Item::diamond || id == Item::fruit || id == kMedal; }

void showBag(Node& layer, Vec2 place, float untilSwell, float stay, Action* last) {
  Sprite* bag = Sprite::create("ui/zhu/TY_beibao.png");
  if (!bag) bag = Sprite::create();  // the last action must come all the same
  bag->setOpacity(0);
  bag->setPosition(place);
  layer.addChild(bag, kFlightZ, "bag");
  // Runs beside the sequence below, so the fade does not put off the swelling.
  bag->run(ease::in(fadeIn(0.5f), 0.3f));
  bag->run(sequence({wait(untilSwell), scaleTo(0.2f, 1.5f), wait(stay), ease::out(scaleTo(0.3f, 0), 0.3f),
                     removeSelf(), last}));
}

}  // namespace reward
