/*
 * Dresses named nodes of a dialog's Ui, builds the mode's animal and the cut-out level picture,
 * and opens the offers for missing diamonds, lives or fruit. No state is kept here: each call
 * works from its arguments and from the window and the running scene as they are at that time. A
 * Ui passed in must therefore hold the node names that the function looks up.
 */
#include "Classes/scene/level_dialogs/dialog_parts.h"

#include "Classes/config/level_info.h"
#include "Classes/game/skeletons.h"
#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/common/router_screens.h"
#include "Classes/scene/lives/enegy_tip.h"
#include "Classes/scene/shop/add_fruit.h"
#include "engine/draw/clipping_node.h"
#include "engine/draw/draw_node.h"
#include "engine/files/file_source.h"
#include "engine/stage/actions.h"
#include "engine/stage/stage.h"
#include "engine/widgets/loading_bar.h"
#include "framework/launch_switches.h"
#include "framework/names/ad_positions.h"
#include "framework/pelora_sdk.h"
#include "framework/scene_manager.h"

using namespace engine;

namespace {

struct Host {
  LevelModeType mode;
  const char* files;
  float scale;
};
// createModeHost() falls back on the first entry, so the one for order has to stay on top.
constexpr Host kHosts[] = {
    {LevelModeType::order, "spine/start_action/three_export/three", 5.0f / 3},  // also for any other mode
    {LevelModeType::mud, "spine/start_action/Hippo_export/Hippo", 5.0f / 3},
    {LevelModeType::iceCandy, "spine/start_action/penguin_export/penguin", 5.0f / 3},
    {LevelModeType::chestnut, "spine/start_action/squirrel_export/squirrel", 5.0f / 3},
    {LevelModeType::boss, "spine/start_action/orangutan_export/orangutan", 5.0f / 3},
    {LevelModeType::juice, "spine/fuxian_export/cwch", 1},
    {LevelModeType::popsicles, "spine/fuxian_export/hbch", 1},
    {LevelModeType::ladybug, "spine/fuxian_export/dxch", 1},
    {LevelModeType::path, "spine/fuxian_export/klch", 1},
    {LevelModeType::bossForward, "spine/fuxian_export/csch", 1}};

// How a stage's mark looks: its badge, the strip that its digits are cut from, and whether the
// tick shows.
struct StageLook {
  const char* badge;
  const char* digits;
  bool isTicked;
};
constexpr StageLook kCleared{"ui/fxgk/fx_cgdi.png", "ui/fxgk/txt_sz2.png", true};
constexpr StageLook kCurrent{"ui/fxgk/fx_cgsb.png", "ui/fxgk/txt_sz.png", false};
constexpr StageLook kLater{"ui/fxgk/fx_cghs.png", "ui/fxgk/txt_sz3.png", false};

Ui dressStage(const Ui& marks, int stage, const StageLook& look) {
  Image* badge = marks.image(fillText("Image_tg%d", {stage}));
  badge->load(look.badge);
  const Ui mark(badge);
  // The cells of 35 x 47 start at '/', which stands right before '0' in ASCII, so the strip can
  // show a text such as "12/3".
  mark.find<DigitText>("txt_sz")->setStrip({look.digits, {35, 47}, '/'});
  mark.show("img_yl", look.isTicked);
  return mark;
}

}  // namespace

void pulse(Node* button) { button->run(EvtLayer::getNormalBtnAction(button->scale())); }

Skeleton* addSkeleton(Node& parent, const std::string& files, Vec2 place, int z) {
  Skeleton* skeleton = createSkeleton(files, place);
  parent.addChild(skeleton, z);
  return skeleton;
}

bool hasMapFile(const BaseLevelInfo& level) {
  // The test for an empty list has to come first, as front() must not be called on one.
  return !level.mapPathVec.empty() && files().exists(level.mapPathVec.front());
}

void showLevelTitle(const Ui& ui, int number, const std::string& joint) {
  const bool isEnglish = LaunchSwitches::isEn();
  ui.show("biaoti_sz", !isEnglish);
  ui.fill("biaoti_sz", {number});
  // 7 picks the label that ends in 1, 42 the one in 2, and anything from 100 up the one in 3. The
  // loop hides the other two, and all three outside the English edition.
  const int digits = number < 10 ? 1 : number < 100 ? 2 : 3;
  for (int count = 1; count <= 3; ++count) {
    const std::string ending = joint + std::to_string(count);
    ui.show("biaoti_di" + ending, isEnglish && count == digits);
    ui.show("biaoti_sz" + ending, isEnglish && count == digits);
    if (count == digits) ui.setText("biaoti_sz" + ending, number);
  }
}

Skeleton* createModeHost(LevelModeType mode, int track) {
  const Host* host = std::ranges::find(kHosts, mode, &Host::mode);
  if (host == std::end(kHosts)) host = kHosts;
  Skeleton* skeleton = createSkeleton(host->files, {});
  skeleton->setName("host");
  skeleton->setScale(host->scale);
  skeleton->play(track, "stand", true);
  return skeleton;
}

DrawNode* replaceLevelPicture(const Ui& ui, Node* shown) {
  Node* picture = ui.find("img_guankatu");
  // Hidden even if there is nothing to put in its place; in that case no stencil is made and the
  // caller gets null.
  picture->setVisible(false);
  if (!shown || !picture->parent()) return nullptr;
  DrawNode* stencil = DrawNode::create();
  ClippingNode* clip = ClippingNode::create(stencil);
  // Inverted, so an empty stencil leaves the node whole, and each shape drawn into it cuts a hole.
  clip->setInverted(true);
  clip->setPosition(picture->box().x, picture->box().y);
  // Counted from the clip's corner: in a picture of 300 x 200 the node stands at 150, 100.
  shown->setPosition(picture->size().width / 2, picture->size().height / 2);
  clip->addChild(shown);
  picture->parent()->addChild(clip, 100);
  return stencil;
}

void showStageMarks(const Ui& marks, int map, int current) {
  for (int stage = 1; stage <= kStagesOfASideMap; ++stage) {
    // With a current stage of 2, the first is cleared, the second current and the third later. A
    // current stage of 4 shows all three as cleared.
    const StageLook& look = stage < current ? kCleared : stage == current ? kCurrent : kLater;
    dressStage(marks, stage, look).setText("txt_sz", fillText("%d/%d", {map, stage}));
  }
}

void clearStageMark(const Ui& marks, int stage) { dressStage(marks, stage, kCleared); }

void showStageProgress(const Ui& marks, float percent) {
  marks.find<LoadingBar>("ProgressBar")->setPercent(percent);
}

LifeFlight lifeFlightTo(const Node& button, Vec2 offset) {
  // The end is in world coordinates, so the flying life needs a parent whose own space agrees with
  // them.
  const Vec2 end = button.parent()->worldPoint(button.position()) + offset;
  const float seconds = end.y > 400 ? 1.0f : 1.4f;
  // Chance bends the path but leaves both its end and its duration alone: the last point lies at
  // an x from 15 to 115 and up to 200 below the end.
  const auto right = static_cast<float>(100 * randShare()), down = static_cast<float>(200 * randShare());
  return {bezierTo(seconds, {end, kLifeCounter, {15 + right, end.y - down}}), seconds};
}

void openNativeAd(Size size, float top) {
  const Size window = windowSize(), frame = Stage::get().frameSize();
  // From the window's units to those of the frame: with a window 640 wide on a frame of 1080, the
  // factor across is 1.6875. An ad 400 wide then becomes 675 wide and starts 202.5 from the left.
  const float across = frame.width / window.width, down = frame.height / window.height;
  PeloraSdk::openOriginAd(AdPosition::levelReadyNative, size.width * across, size.height * down,
                          (window.width - size.width) / 2 * across, top * across);
}

void closeNativeAd() { PeloraSdk::closeAd(AdPosition::levelReadyNative); }

std::function<void()> inThisScene(std::function<void()> next) {
  const auto runningScene = [] { return SceneManager::getInstance()->getRunningScene(); };
  // The scene is noted when the callback is wrapped and compared when it is called, so the
  // wrapping has to happen while the dialog's scene is running.
  return [runningScene, scene = runningScene(), next = std::move(next)] {
    if (runningScene() == scene) next();
  };
}

void openDiamondShop(std::function<void()> afterwards, int tag) {
  // The shop may not be registered, or its function may give none. Then nothing opens, and
  // "afterwards" is not called.
  Node* shop = routerScreens().shop ? routerScreens().shop() : nullptr;
  if (!shop) return;
  if (afterwards) shop->setExitCallback(std::move(afterwards));
  EvtLayer::addToScene(shop, 6, tag);
}

void openLivesDialog() { EvtLayer::addToScene(EnegyTip::create(), 0, 0); }

void openFruitDialog(int needed) { EvtLayer::addToScene(AddFruit::create(needed), 0, 0); }
