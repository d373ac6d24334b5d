/*
 * Shows received goods as icons and then sends them flying to their counters, slots or the bag.
 * init() lays the icons out, arms a touch and a two-second timer, and puts the popup on the scene;
 * both ways lead to doAction(), which works only once. addIcon() leaves a record in icons_ that
 * doAction() later reads to start each flight. The screen is handed back when the backdrop has
 * faded, while flights may still be under way; the popup removes itself later.
 */
#include "Classes/scene/common/common_reward_layer.h"

#include <algorithm>

#include "Classes/config/config_tool.h"
#include "Classes/ext/skeleton_animation_ex.h"
#include "Classes/scene/common/reward_looks.h"
#include "Classes/scene/common/tip_box.h"
#include "engine/draw/sprite.h"
#include "engine/stage/actions.h"
#include "engine/stage/stage.h"
#include "framework/launch_switches.h"
#include "framework/names/items.h"
#include "framework/scene_manager.h"

using namespace engine;

namespace {

constexpr int kTitleTag = 123;
constexpr int kIconTag = 1;  // in a holder
constexpr int kGlowTag = 2;
constexpr int kHeapOfDiamonds = 10;  // from so many on

// The places of the icons, by their number. Icons beyond the eighth share the last place.
constexpr size_t kMostPlaces = 8;
using Layout = Vec2[kMostPlaces][kMostPlaces];
// Row n is for n + 1 icons, and its unused places stay at zero. The first place of a row is the
// middle one, which is why init() moves the diamonds to the front of the list.
constexpr Layout kDiamondLayout = {
    {{320, 540}},
    {{250, 550}, {460, 550}},
    {{320, 540}, {220, 680}, {420, 680}},
    {{320, 540}, {180, 680}, {320, 710}, {460, 680}},
    {{320, 530}, {150, 615}, {250, 685}, {390, 685}, {490, 615}},
    {{320, 530}, {120, 600}, {200, 690}, {320, 730}, {440, 690}, {530, 600}},
    {{320, 540}, {85, 580}, {160, 670}, {265, 710}, {375, 710}, {480, 670}, {555, 580}},
    {{320, 520}, {80, 520}, {130, 630}, {220, 700}, {320, 740}, {420, 700}, {510, 630}, {560, 520}},
};
constexpr Layout kPlainLayout = {
    {{320, 550}},
    {{245, 550}, {395, 550}},
    {{320, 630}, {220, 500}, {420, 500}},
    {{130, 530}, {250, 600}, {390, 600}, {510, 530}},
    {{165, 650}, {320, 680}, {475, 650}, {250, 520}, {390, 520}},
    {{130, 620}, {250, 700}, {390, 700}, {510, 620}, {245, 530}, {380, 530}},
    {{130, 620}, {250, 700}, {390, 700}, {510, 620}, {320, 510}, {450, 510}, {190, 510}},
    {{100, 590}, {200, 660}, {320, 685}, {440, 660}, {540, 590}, {320, 510}, {440, 510}, {200, 510}},
};

// The count picks the row and the index the place in it, both capped: the tenth of twelve icons
// gets row 7, place 7. A count of 0 would wrap around below zero, so init() turns empty lists away
// first.
Vec2 placeIn(const Layout& layout, size_t index, size_t count) {
  return layout[std::min(count, kMostPlaces) - 1][std::min(index, kMostPlaces - 1)] + centringOffset() +
         Vec2{0, 100};
}

const CfgToolInfo* rowOf(int id) { return ConfigTool::getInstance()->getToolInfoById(id); }
bool isHeap(int id, int count) { return id == Item::diamond && count >= kHeapOfDiamonds; }

// "" for what is not shown.
std::string pictureOf(int id, int count) {
  // Lives are asked for first, as they need no row in the item table.
  if (id == reward::kLives) return reward::kLivesPicture;
  if (!rowOf(id) || count < 1) return "";
  if (id != Item::diamond) return rowOf(id)->getPath();
  return isHeap(id, count) ? "ui/zksc/TB_ZUANSHI_3.png" : "ui/tlbc/TB_zhuangshi.png";
}

// A booster's last digit tells its slot in the bar of a level, which spreads out on a wide window.
std::optional<Vec2> boosterSlotOf(int id) {
  // With no centring offset, an id ending in 5 gets slot 3 and x = 150 + 3 * 100 = 450; an offset
  // of 50 widens the step to 120 and gives 510. A negative id has a negative remainder, so it must
  // be caught before the lookup.
  constexpr int kSlotByDigit[] = {-1, -1, -1, -1, 0, 3, 1, 2, 4, 0};
  const int slot = id < 0 ? -1 : kSlotByDigit[id % 10];
  if (slot < 0) return std::nullopt;
  return Vec2{150 + slot * (100 + 2 * centringOffset().x / 5), 50};
}

// A shop that was opened from a high screen stands above the popup's usual place.
int zAboveDialogs() {
  // The result is never below 1000; a dialog at 1200 raises it to 1200.
  int z = 1000;
  if (const engine::Scene* scene = SceneManager::getInstance()->getRunningScene())
    for (const engine::Held<engine::Node>& child : scene->children())
      if (isRealDialog(*child)) z = std::max(z, child->z());
  return z;
}

// The popup is gone before more could start, and the count may be the server's.
int diamondsInStream(int count) { return std::min(count / 1000 * 3 + count % 100 / 10 + 5, 64); }

// Takes null, because an icon may have no count label: see the unlimited energy in addIcon().
void fadeAway(Node* node, float delay, float seconds) {
  if (node) node->run(sequence({wait(delay), fadeOut(seconds), removeSelf()}));
}

}  // namespace

CommonRewardLayer* CommonRewardLayer::create(std::vector<int> ids, std::vector<int> counts, int kind) {
  return createWith<CommonRewardLayer>(std::move(ids), std::move(counts), kind);
}

CommonRewardLayer* CommonRewardLayer::create(int id, int count) {
  return createWith<CommonRewardLayer>(id, count);
}

bool CommonRewardLayer::init(int id, int count) { return init({id}, {count}, kDiamondsIfAny); }

bool CommonRewardLayer::init(std::vector<int> ids, std::vector<int> counts, int kind) {
  // The shorter list decides: three ids with two counts leave two icons. If either list is empty,
  // creation fails.
  ids.resize(std::min(ids.size(), counts.size()));
  if (ids.empty() || !BaseDialog::init()) return false;
  // Must be set before addToScene() below brings the popup on stage.
  setCountsAsOpen(false);

  const auto diamonds = std::ranges::find(ids, Item::diamond);
  const bool hasDiamonds = diamonds != ids.end();
  const bool aroundDiamonds = kind == kAroundDiamonds || (kind == kDiamondsIfAny && hasDiamonds);
  // Ids and counts are swapped alike, so that each id keeps its count. With kAroundDiamonds but no
  // diamonds in the list, the diamond layout is used and the order stays.
  if (aroundDiamonds && hasDiamonds) {
    std::swap(counts.front(), counts[diamonds - ids.begin()]);
    std::swap(ids.front(), *diamonds);
  }
  // The icons pop in one after the other: the third starts after 0.15 + 2 * 0.2 = 0.55 s. One that
  // can't be shown still uses up its place and its turn.
  for (size_t i = 0; i < ids.size(); ++i)
    addIcon(ids[i], counts[i], placeIn(aroundDiamonds ? kDiamondLayout : kPlainLayout, i, ids.size()),
            0.15f + 0.2f * i);

  if (Sprite* title = LaunchSwitches::isEn() ? nullptr : Sprite::create("ui/gxhd.png")) {
    title->setPosition(Vec2{320, 500} + centringOffset());
    addChild(title, 1, kTitleTag);
  }
  scheduleOnce(fillText("schedule_action_%d", {randomInt(0, 999)}), 2, [this] { doAction(); });
  // The popup is on the scene before create() returns, so a caller must not add it again. Tag 0
  // lets several popups stand there at once.
  addToScene(this, zAboveDialogs(), 0);
  addListener(this, true);
  return true;
}

// Icon and glow hang on one holder, so that moving the holder moves both. When an id comes twice,
// try_emplace() keeps the first holder; the second icon is shown but not recorded for a flight.
void CommonRewardLayer::addIcon(int id, int count, Vec2 place, float delay) {
  const std::string picture = pictureOf(id, count);
  Sprite* icon = picture.empty() ? nullptr : reward::createIcon(id, picture);
  if (!icon) return;
  Node* holder = Node::create();
  holder->setPosition(place);
  addChild(holder, 0, fillText("item%d", {id}));
  icons_.try_emplace(id, Icon{holder, count});

  if (!Item::isUnlimitedEnergy(id) || count > 1) reward::addCount(*icon, count);
  // Scale 0 hides the icon until its turn. It then swells wide, stretches tall and settles at 1;
  // the glow fades in as the first swell ends, 0.25 s after the start.
  icon->setScale(0);
  icon->run(sequence({wait(delay), scaleTo(0.25f, 1.3f, 0.8f), scaleTo(0.15f, 0.8f, 1.3f),
                      scaleTo(0.15f, 1.1f, 0.9f), scaleTo(0.1f, 1)}));
  holder->addChild(icon, 1, kIconTag);

  Skeleton* glow = SkeletonAnimationEx::getInstance()->create("spine/djgx_export/djgx.json",
                                                              "spine/djgx_export/djgx.atlas", 1);
  glow->play(0, isHeap(id, count) ? "zs" : "ty", true);
  glow->setOpacity(0);
  glow->run(sequence({wait(delay + 0.25f), fadeIn(0.3f)}));
  holder->addChild(glow, 0, kGlowTag);
}

Vec2 CommonRewardLayer::getVecById(int id) {
  // Counters at the top move up with a window taller than 1136: at a height of 1386 they lie 250
  // higher.
  const Vec2 raised{0, windowSize().height - 1136};
  if (id == reward::kLives) return epos::lives + raised;
  if (!rowOf(id)) return epos::lives;

  const std::string& type = rowOf(id)->getType();
  if (type == "lives") return epos::lives + raised;
  if (type == "fruits") return epos::fruit + raised;
  if (type == "diamonds") return epos::diamonds + raised;
  if (type == "juice") return epos::juice + raised;
  if (type == "event") return epos::eventLives;
  if (type == "extra") return epos::sideLineLives;
  if (type == "decorations") return epos::decorations;
  const bool inLevel = SceneManager::getInstance()->getRunningSceneTag() == kSceneLevel;
  // Only in a level do boosters have slots. Without one the item goes to the bag, and doAction()
  // compares with exactly this point to learn whether the bag must appear.
  return inLevel ? boosterSlotOf(id).value_or(epos::bag) : epos::bag;
}

bool CommonRewardLayer::onTouchBegan(const Touch&) {
  doAction();
  return true;
}

void CommonRewardLayer::doAction() {
  // The timer still fires after a tap, and more taps may follow; the flag lets just the first call
  // through.
  if (std::exchange(collecting_, true)) return;
  removeChildByTag(kTitleTag);

  float delay = 0.15f;
  bool needsBag = false;
  // The map is sorted by id, so the icons leave in that order and not in the order in which they
  // are laid out.
  for (const auto& [id, icon] : icons_) {
    const Vec2 target = getVecById(id);
    needsBag |= target == epos::bag;
    flyAway(id, icon, target, delay);
    delay += 0.15f;
  }
  // Not by closeLayer(), which would swallow a tap when the player has long had the screen back.
  const auto leaveIn = [this](float seconds) { run(sequence({wait(seconds), removeSelf()})); };
  // After three icons the delay is 0.6 s. With a bag, its callback starts the last 0.28 s of the
  // popup; without one, 2.5 s are counted from now.
  if (needsBag) {
    reward::showBag(*this, epos::bag, 0.55f, delay + 0.3f, call([leaveIn] { leaveIn(0.28f); }));
  } else {
    leaveIn(2.5f);
  }

  if (Node* black = backdrop()) {
    // The callback hears true 0.7 s after collecting began, and only then does the popup give up
    // its touches.
    black->run(sequence({wait(0.2f), fadeTo(0.5f, 0), call([this] {
                           const Held<CommonRewardLayer> alive = this;  // the callback may remove it
                           callCloseFunc(true);
                           removeListener();
                         })}));
  }
}

void CommonRewardLayer::flyAway(int id, const Icon& icon, Vec2 target, float delay) {
  constexpr float kFlight = 0.6f;
  Node& holder = *icon.holder;
  const Vec2 start = holder.position();
  // The curve bends through the midpoint of the way, shifted at random so that flights differ.
  const BezierCurve path{target, start, (start + target) / 2 + Vec2{randomSigned(), randomSigned()} * 150};

  // The amount stays invisible until the goods land; for the first icon that is after 0.15 + 0.6 =
  // 0.75 s. It is a child of the popup, because the holder is removed at the landing.
  if (!Item::isUnlimitedEnergy(id)) {
    DigitText* amount = reward::createAmount(icon.count);
    amount->setOpacity(0);
    reward::placeAmount(*amount, target + (reward::isCountedAtTheTop(id) ? Vec2{50, -110} : Vec2{0, 20}));
    amount->run(sequence({wait(delay + kFlight), reward::amountRises(), wait(0.5f), removeSelf()}));
    addChild(amount, reward::kFlightZ);
  }
  // The icon is there for every recorded holder, but its label may be missing.
  fadeAway(holder.childByTag(kIconTag)->childByName("count"), delay, 0.1f);

  if (!isHeap(id, icon.count)) {
    fadeAway(holder.childByTag(kGlowTag), delay, 0.1f);
    holder.run(sequence({wait(delay), bezierTo(kFlight, path), removeSelf()}));
    return;
  }
  // Small diamonds take the place of a heap, one every 0.1 s along the same curve. Ten diamonds
  // make a stream of 6, the last landing 1.1 s after the first sets off.
  for (int i = 0; i < diamondsInStream(icon.count); ++i) {
    Sprite* diamond = Sprite::create(reward::kSmallDiamondPicture);
    if (!diamond) break;
    diamond->setPosition(start);
    diamond->run(sequence({wait(delay + 0.1f * i), bezierTo(kFlight, path), removeSelf()}));
    addChild(diamond, 0, "diamond");
  }
  holder.run(sequence({wait(delay), removeSelf()}));  // and its glow with it
}
