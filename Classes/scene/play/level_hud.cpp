/*
 * Draws the state of a level and animates its changes, with moves, score and stars passed in by
 * the caller. The constructor builds the top panel and, where stars can be earned, the bar, whose
 * stars are found later by tag. The step label changes between a normal, a warning and an enlarged
 * look, so beginCounting, showCountedSteps and endCounting belong together in that order. Banners
 * share one tag, and a new one replaces the last.
 */
#include "Classes/scene/play/level_hud.h"

#include "Classes/audio/audio.h"
#include "Classes/config/level_info.h"
#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/play/effect_skeletons.h"
#include "Classes/scene/play/level_layout.h"
#include "Classes/scene/play/pictures.h"
#include "engine/base/random.h"
#include "engine/draw/nine_slice.h"
#include "engine/draw/progress_node.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "engine/stage/stage.h"
#include "framework/views/zk_button.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr int kPanelTag = 33;
constexpr int kStepCaptionTag = 111;
constexpr int kEmptyStarTag = 10;  // and the next two
constexpr int kFullStarTag = 20;
constexpr int kBannerTag = 8899;

constexpr int kFewSteps = 4;
constexpr Size kStepDigit{22, 30};
constexpr Vec2 kBarPlace{85, 95};
constexpr float kStarX[] = {60, 98, 132};
constexpr float kStarPercent[] = {0, 35, 68, 100};  // of the bar, by the stars reached

struct Praise {
  int groups;
  const char* animation;
  int sound;
};
// Unbelievable, perfect, good
constexpr Praise kPraises[] = {{8, "zxm_ts_bukesiyi", 5}, {6, "zxm_ts_wm", 4}, {4, "zxm_ts_zan", 1}};

std::string panelOf(const BaseLevelInfo& level) {
  const LevelModeType mode = level.getLevelModeType();
  // Boss levels and modes outside the range have no panel picture of their own and borrow the one
  // for orders.
  const bool hasOwn =
      mode >= LevelModeType::order && mode <= LevelModeType::bossForward && mode != LevelModeType::boss;
  const bool onSideLine = level.getClassify() == LevelClassify::sideLine;
  return fillText(onSideLine ? "ui/fuxian/fx_bsk_%02d.png" : "ui/gq/zx_bsk_%02d.png",
                  {hasOwn ? mode : LevelModeType::order});
}

// Each stretch between two stars is filled in proportion to the score. With ranks {1000, 3000,
// 6000}, a score of 2000 and one star, the share is 0.5 between 35 and 68 percent, so the bar
// stands at 51.5.
float barPercent(const std::vector<int>& ranks, int score, int stars) {
  const auto reached = static_cast<size_t>(stars);
  // With the last star reached there is no next rank to measure against, so the bar stays at that
  // star's mark.
  if (reached >= std::min(ranks.size(), std::size(kStarX))) return kStarPercent[reached];
  const int from = reached > 0 ? ranks[reached - 1] : 0;
  // The lower limit of 1 avoids a division by zero when two ranks are equal.
  const float share =
      static_cast<float>(score - from) / static_cast<float>(std::max(ranks[reached] - from, 1));
  return std::lerp(kStarPercent[reached], kStarPercent[reached + 1], share);
}

Action* throb(float pause) {
  return repeatForEver(sequence({wait(pause), scaleTo(0.2f, 0.9f), scaleTo(0.4f, 1.1f), scaleTo(0.2f, 1)}));
}

}  // namespace

LevelHud::LevelHud(Node& layer, const BaseLevelInfo& level, std::function<void()> pause)
    : mLayer(layer), mLevel(level) {
  if (ZkButton* button = ZkButton::create("ui/gq/game_pause.png")) {
    button->setSelectedType(ButtonStyle::darkened);
    button->setTarget([pause = std::move(pause)](Node*) { pause(); });
    button->setPosition(44, 36);
    layer.addChild(button, LevelZ::buttons, "pause");
  }

  mTopPanel = addPicture(layer, panelOf(level), {83, windowSize().height - 67}, LevelZ::topPanel, kPanelTag);
  mStepCaption = addPicture(*mTopPanel, "ui/gq/zxm_dk_bu.png", {84, 39}, 1, kStepCaptionTag);
  mStepLabel = addDigits(*mTopPanel, {"fonts/zxm_dk_sz.png", kStepDigit, '0'}, level.getStep(), {84, 65});
  mStepLabel->setName("moves");
  useNormalStepLook();

  // Without stars there is no bar: the score moves to the bar's place in larger digits, and
  // mScoreBar stays null.
  const bool earnsStars = level.getClassify() != LevelClassify::sideLine;
  mScoreLabel = addDigits(*mTopPanel, kSmallDigits, 0, earnsStars ? Vec2{85, 118.5f} : kBarPlace);
  mScoreLabel->setScale(earnsStars ? 0.6f : 0.72f);
  mScoreLabel->setName("score");
  if (earnsStars) addScoreBar();
}

void LevelHud::addScoreBar() {
  addPicture(*mTopPanel, "ui/gq/zxm_ts_xxjzt01.png", kBarPlace)->setName("progress_bg");
  mScoreBar = ProgressNode::create(Sprite::create("ui/gq/zxm_ts_xxjzt02.png"));
  if (!mScoreBar) return;
  mScoreBar->setMidpoint({0, 0.5f});
  mScoreBar->setPosition(kBarPlace);
  mTopPanel->addChild(mScoreBar, 0, "progress");
  for (int index = 0; const float x : kStarX) {
    addPicture(*mTopPanel, "ui/gq/zxm_ts_xx02.png", {x, kBarPlace.y}, 10, kEmptyStarTag + index);
    // Lies over the empty star and stays hidden until getStarAction has landed a flying star on
    // it.
    addPicture(*mTopPanel, "ui/gq/zxm_ts_xx01.png", {x, kBarPlace.y}, 10, kFullStarTag + index)
        ->setVisible(false);
    ++index;
  }
}

void LevelHud::addLevelName() {
  Logic& logic = *Logic::getInstance();
  const LevelClassify kind = mLevel.getClassify();
  const bool isStage = kind == LevelClassify::juiceEvent || kind == LevelClassify::teamTask;
  const char* key = kind == LevelClassify::sideLine ? "fuxian_levelnum"
                    : isStage                       ? "activity_levelnum"
                                                    : "levelnum";
  Label* name = Label::create(
      fillText(EvtLayer::getzhstr(key), {logic.getCurrentLevel(), logic.getFxLevelInner()}), "黑体", 20);
  name->setOutline({92, 54, 16}, 2);
  name->setAnchor({1, 0.5f});
  name->setPosition((logic.getBangHeight() > 0 ? Vec2{615, 1085} : Vec2{620, 1110}) + screenMargin() * 2);
  name->setVisible(kind != LevelClassify::activity);
  mLayer.addChild(name, LevelZ::levelLabel, "level_name");
  if (NineSlice* plate = NineSlice::create("ui/gq/name_plate.png", {0, 0, 60, 36}, {20, 16, 20, 4})) {
    // The plate follows the width of the text, so it is made after the label: a name 100 wide gets
    // a plate of 128, with 14 to spare on either side.
    plate->setSize({name->size().width + 28, 36});
    plate->setPosition(middleOf(*name) - Vec2{0, 2});
    name->addChild(plate, -1);
  }
}

// --- Moves

void LevelHud::useStepLook(const char* variant) {
  mStepLabel->setStrip(fillText("fonts/zxm_dk_sz%s.png", {variant}), kStepDigit, '0');
  mStepCaption->setPicture(fillText("ui/gq/zxm_dk_bu%s.png", {variant}));
}

void LevelHud::useNormalStepLook() {
  const LevelModeType mode = mLevel.getLevelModeType();
  useStepLook(mode == LevelModeType::mud || mode == LevelModeType::iceCandy ? "03" : "");
}

void LevelHud::showSteps(int steps) { mStepLabel->setText(std::to_string(steps)); }

void LevelHud::warnOfSteps(int steps) {
  // Starts afresh from normal size, so that warnings after several moves don't leave several
  // throbs running on one label.
  mStepLabel->stopAllActions();
  mStepLabel->setScale(1);
  mStepLabel->run(throb(0));
  // Changed only at exactly four. The look then stays for 3, 2 and 1, until showCountedSteps gets
  // more than four.
  if (steps == kFewSteps) useStepLook("01");
}

void LevelHud::beginCounting() {
  // The endless throb would otherwise work against the enlargement, as both set the scale.
  mStepLabel->stopAllActions();
  mStepLabel->run(scaleTo(0.2f, 1.4f));
}

void LevelHud::showCountedSteps(int steps) {
  showSteps(steps);
  if (steps > kFewSteps) useNormalStepLook();
}

// If there are still few moves, the label throbs again after a pause; the throb scales to fixed
// sizes, so it also ends the enlargement.
void LevelHud::endCounting(int steps) { mStepLabel->run(steps > kFewSteps ? scaleTo(0.2f, 1) : throb(0.4f)); }

// --- Score

void LevelHud::showScore(int score, int stars) {
  mScoreLabel->setText(std::to_string(score));
  if (mScoreBar) mScoreBar->setPercent(barPercent(mLevel.getRank(), score, stars));
}

void LevelHud::showStar(int index) {
  // Indexes start at 0. A panel without stars has no such child, and nothing happens.
  if (Node* star = mTopPanel->childByTag(kFullStarTag + index)) getStarAction(*star);
}

// A large star lights up over the board, swings to its place on the bar and lands there.
void LevelHud::getStarAction(Node& star) {
  constexpr int kRising = 1, kFlying = 2, kLanding = 3;
  // Gives a random offset, to either side and downwards. A share of 0.75 means 25 to the right,
  // one of 0.25 means 25 to the left.
  const auto swing = [](float depth) {
    const auto aside = static_cast<float>(2 * randShare() - 1) * 50;
    return Vec2{aside, -depth * static_cast<float>(randShare())};
  };
  const Vec2 first = star.position() + swing(99);
  const BezierCurve curve{star.position(), first, first + swing(165)};

  Skeleton* flyer = createSkeleton("spine/xxxexport/xxx", star.position() + Vec2{250, -330});
  // Clears the looping flight animation and undoes the shrinking to 0.3, so the landing plays
  // alone and at full size.
  const auto land = [flyer] {
    flyer->clearTracks();
    flyer->setScale(1);
    flyer->play(kLanding, "end", false);
  };
  // The track tells which phase is over. Rising leads to the flight, landing uncovers the full
  // star; the flight's own loops match neither branch, since its end is set by the movement. The
  // star is held by reference and has to outlive the flyer.
  flyer->setCompleteListener([flyer, &star, curve, land](int track, int) {
    if (track == kRising) {
      flyer->play(kFlying, "stand", true);
      flyer->run(sequence({together({bezierTo(0.7f, curve), scaleTo(0.69f, 0.3f)}), call(land)}));
    } else if (track == kLanding) {
      star.setVisible(true);
      // Hidden at once but removed a little later, so the skeleton isn't destroyed inside its own
      // listener.
      flyer->run(sequence({hide(), wait(0.01f), removeSelf()}));
    }
  });
  flyer->play(kRising, "start", false);
  mTopPanel->addChild(flyer, star.z());
}

// --- Banners

void LevelHud::showBanner(const char* animation) {
  mLayer.removeChildByTag(kBannerTag);
  const Vec2 place{windowSize().width / 2, fromTop(680)};
  if (Node* banner = playEffect(mLayer, LevelZ::banner, "spine/tishiyu_export/zxm", animation, place, 0.01f))
    banner->setTag(kBannerTag);
}

void LevelHud::praise(int groups) {
  // The table runs from the highest bound down, so the first match is the best one: 7 groups miss
  // the bound of 8 and earn the praise for 6, while 3 earn none.
  const auto earned =
      std::ranges::find_if(kPraises, [groups](const Praise& p) { return groups >= p.groups; });
  if (earned == std::end(kPraises)) return;
  showBanner(earned->animation);
  audio_combo(earned->sound);
}

void LevelHud::showPassBanner() {
  showBanner("zxm_ts_wmtg");
  keepBannerPace(Stage::get().timeScale());
}

// Offsets the stage's time scale: at a scale of 2 the banner runs at speed 0.5 and so keeps its
// usual pace. It has to be called again whenever the scale changes, and the scale must not be
// zero.
void LevelHud::keepBannerPace(float timeScale) {
  if (auto* banner = dynamic_cast<Skeleton*>(mLayer.childByTag(kBannerTag))) banner->setSpeed(1 / timeScale);
}
