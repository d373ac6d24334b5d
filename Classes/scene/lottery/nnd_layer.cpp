/*
 * Builds the capsule machine from its screen file, with walls, capsules and skeletons, and steps
 * its physics every frame. The setters keep the goods in sides_ and showGoods() writes them on the
 * capsules. As those lists outlive the nodes, initUI() can rebuild the whole screen after a turn
 * without asking the owner again. The physics shapes must be loaded before initUI(), which takes
 * the machine's frame from them.
 */
#include "Classes/scene/lottery/nnd_layer.h"

#include <numeric>

#include "Classes/ext/skeleton_animation_ex.h"
#include "Classes/scene/lottery/physics_shape_cache.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/draw/sprite.h"
#include "engine/skeleton/skeleton.h"
#include "logic/logic.h"

using namespace engine;

namespace {

void fix(Body* body, Node& node, bool solid) {
  // Without a body the node is simply no obstacle, and building goes on.
  if (!body) return;
  body->dynamic = false;
  body->enabled = solid;
  body->attachTo(node);
}

}  // namespace

// The entries are matched to the fields of Names by position, so both tables must keep that order.
// The last name in the third row is the wall of the opposite side, which becomes solid during a
// turn.
const NndLayer::Names& NndLayer::names(NndType kind) {
  static constexpr Names left{
      "btnleft",          "ballleftpanel",    "cirlleftpanel",   "leftbezierballbeganp",
      "leftbezierballp1", "leftbezierballp2", "reverseleftbtnp", "leftbtnp",
      "pic_1/num",        "rightwall",        "niuniu_zbjing",   "niuniu_zniud",
      "niuniu_zuohui"};
  static constexpr Names right{
      "btnright",          "ballrightpanel",    "cirlrightpanel",   "rightbezierballbeganp",
      "rightbezierballp1", "rightbezierballp2", "reverserightbtnp", "rightbtnp",
      "pic_2/num",         "leftwall",          "niuniu_ybjing",    "niuniu_yniud",
      "niuniu_yhui"};
  return kind == NndType::left ? left : right;
}

bool NndLayer::init() {
  if (!EvtLayer::init()) return false;
  for (Side& side : sides_) {
    side.pictures.assign(kCapsules, "ui/tlbc/TB_bcsg_1.png");
    side.counts.resize(kCapsules);
    std::iota(side.counts.begin(), side.counts.end(), 1);
  }
  PhysicsShapeCache::getInstance()->addShapesWithFile("ui/nndui/nndframe.plist");
  initUI();
  scheduleUpdate();
  return true;
}

// A frame always counts as 1/60 s, so that a slow one lets no capsule through the glass.
void NndLayer::update(float) {
  // Three short steps instead of one: at the blower's 1400 points a second, a capsule moves about
  // 8 points in each.
  world_.step(*ui_.find("machine"), 1 / 180.0f, 3);
  if (isBlowing_) judgeRunBall();
  ui_.setText("frame1_0/num", logic().actionInfo.getJuice());
}

// --- What the owner puts in

void NndLayer::setGoodsImage(std::vector<std::string> pictures, NndType kind) {
  side(kind).pictures = std::move(pictures);
  showGoods(kind);
}

void NndLayer::setGoodsNums(std::vector<int> counts, NndType kind) {
  side(kind).counts = std::move(counts);
  showGoods(kind);
}

void NndLayer::setCostText(std::string text, NndType kind) {
  side(kind).costText = std::move(text);
  showGoods(kind);
}

void NndLayer::showGoods(NndType kind) {
  const Side& goods = side(kind);
  ui_.setText(names(kind).cost, goods.costText);
  for (size_t slot = 0; slot < kCapsules; ++slot) {
    const Ui capsule(goods.capsules[slot]);
    const std::string picture = slot < goods.pictures.size() ? goods.pictures[slot] : "";
    // The sprite is hidden for an empty path and also when the picture can't be set.
    capsule.show("goods", !picture.empty() && capsule.find<Sprite>("goods")->setPicture(picture));
    capsule.setText("numlabel", slot < goods.counts.size() ? fillText("/%d", {goods.counts[slot]}) : "");
  }
}

void NndLayer::createGoodsIndexByPb(const std::vector<int>& weights) {
  if (weights.size() != kCapsules) return;
  const int sum = std::accumulate(weights.begin(), weights.end(), 0);
  if (sum != 100) log("pbsum is not 100!");
  if (sum < 1) return;
  // With weights starting 10, 0, 25, a lot of 10 falls to 0 at once and gives slot 0. A lot of 11
  // leaves 1, passes the zero weight and ends in slot 2. So a weight of 0 is not drawn, and as the
  // lot is at most the sum, the index stays within the list for weights that aren't negative.
  int lot = randomInt(1, sum);
  goodsIndex = 0;
  while ((lot -= weights[goodsIndex]) > 0) ++goodsIndex;
}

// --- Building

void NndLayer::initUI() {
  ui_ = Ui::load("ui/hd_nb1", this);
  ui_.root()->setZ(2);
  initBtnUI();
  initPhyUI();
  pointer_ = addSkeleton("zhizhenp", "zhizhen_start", false);
  pointer_->setSpeed(1000);  // at once to where it rests
  // Needs the loaded screen, and fills fresh capsules from the lists kept in sides_.
  for (NndType kind : kKinds) initSide(kind);
  ui_.setText("frame1_0/num", logic().actionInfo.getJuice());
}

void NndLayer::initBtnUI() {
  ui_.onClick("btnz_guanbi", [this] { btnCloseClick(); });
  for (NndType kind : kKinds) ui_.onClick(names(kind).button, [this, kind] { askForTurn(kind); });
  // Shifts from the place in the screen file. As each rebuild loads the screen anew, the shifts
  // don't add up from turn to turn.
  const auto move = [this](const char* name, Vec2 way) { ui_.find(name)->setPosition(placeOf(name) + way); };
  move("btnz_guanbi", {2 * centringOffset().x, -logic().getBangHeight2()});
  for (const char* name : {"frame1_0", "txt_shuoming"}) move(name, {0, -logic().getBangHeight()});
}

void NndLayer::initPhyUI() {
  const auto addWall = [this](const char* name, bool solid) {
    Node& wall = *ui_.find(name);
    fix(Body::create({Shape::box(wall.size())}), wall, solid);
  };
  fix(PhysicsShapeCache::getInstance()->createBodyWithName("ndj_frame"), *ui_.find("nndimage"), true);
  for (const char* wall :
       {"toppanel", "wallLeft1", "wallLeft2", "wallRight1", "wallRight2", "wallcenter", "holewall"})
    addWall(wall, true);
  // Both start open; pull() makes the far one solid for its turn, and the rebuild opens it again.
  for (const char* wall : {"leftwall", "rightwall"}) addWall(wall, false);
  // In the globe a capsule's shape has only 0.9 of its drawn radius, so the ring is narrowed by
  // the missing tenth, then widened by 4. With a globe 400 wide and capsules 100 wide: 200 - 5 + 4
  // = 199.
  const float radius = widthOf("cirlpanel") / 2 - widthOf("bigballimage") / 2 * (1 - kShareInGlobe) + 4;
  // Not solid yet, since the capsules still have to drop in through it; runBall() closes it.
  fix(Body::create({Shape::ring(radius, 50)}), *ui_.find("cirlpanel"), false);
}

void NndLayer::setSolid(std::string_view name, bool solid) {
  if (Body* body = Body::of(*ui_.find(name))) body->enabled = solid;
}

void NndLayer::initSide(NndType kind) {
  Side& built = side(kind);
  // After a rebuild these still point to capsules of the removed screen.
  built.capsules.clear();
  for (size_t slot = 0; slot < kCapsules; ++slot) {
    // The placeholder, "ballp0" to "ballp9", only lends its position to the capsule.
    Node* placeholder = ui_.part(names(kind).rack).find("ballp" + std::to_string(slot));
    placeholder->setVisible(false);
    Node* capsule = built.capsules.emplace_back(createBall());
    capsule->setPosition(placeholder->position());
    ui_.find("ballpanel")->addChild(capsule);
  }
  built.knob = addSkeleton(names(kind).knobPlace, names(kind).knobRests, true);
  built.button = addSkeleton(names(kind).buttonPlace, "anniu_loop", true);
  showGoods(kind);
}

// The children's names matter: showGoods() and the turn find "goods", "numlabel" and "boli" by
// them. From back to front come shell, goods, glass and count.
Node* NndLayer::createBall() {
  Node* capsule = Node::create();
  capsule->setName("capsule");
  Sprite *goods = Sprite::create(), *glass = Sprite::create();
  if (Sprite* shell = Sprite::create("ui/nndui/shell.png")) capsule->addChild(shell, 0);
  goods->setScale(0.74f);
  capsule->addChild(goods, 1, "goods");
  DigitText* count = DigitText::create("", {"ui/bb/BB_SZ_sz1.png", {}, '/', 11});
  count->setPosition(0, -40);
  capsule->addChild(count, 4, "numlabel");
  capsule->addChild(glass, 3, "boli");
  // Scales the whole capsule until its glass is as wide as "ballimage": 60 for a glass of 120
  // gives 0.5. Without the glass picture the scale stays 1.
  if (glass->setPicture("ui/tlbc/boli.png")) capsule->setScale(widthOf("ballimage") / glass->size().width);

  // Shapes are not scaled, and it has grown by the time that its body counts.
  Body* body = Body::create({Shape::circle(widthOf("bigballimage") / 2, {0, 0, 1})});
  // Off while actions carry the capsule through the tube; judgeToBigBall() turns it on.
  body->enabled = false;
  body->attachTo(*capsule);
  return capsule;
}

Skeleton* NndLayer::createSpineSk() {
  return SkeletonAnimationEx::getInstance()->create("spine/ndj_export/ndj.json", "spine/ndj_export/ndj.atlas",
                                                    1);
}

Skeleton* NndLayer::addSkeleton(const char* placeholder, const char* animation, bool loop) {
  Skeleton* skeleton = createSpineSk();
  skeleton->setPosition(placeOf(placeholder));
  skeleton->play(0, animation, loop);
  ui_.find("spinepanel")->addChild(skeleton);
  return skeleton;
}

void NndLayer::btnCloseClick() {
  logic().touchChange();
  // This layer goes together with its parent, so nothing may use its members after this call.
  if (parent()) parent()->removeFromParent();
}
