// GameStateLayer after a win: the koala cheers, the stars come in, and the rewards and rankings show.

#include "Classes/audio/audio.h"
#include "Classes/scene/level_dialogs/dialog_parts.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "Classes/scene/level_dialogs/lv_rank_layer.h"
#include "Classes/scene/level_dialogs/rank_dock.h"
#include "Classes/scene/play/base_game_layer.h"
#include "engine/draw/clipping_node.h"
#include "engine/draw/draw_node.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "framework/names/ad_positions.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr int kStars = 3;
constexpr float kSecondsPerStar = 0.4f;
constexpr float kUntilStarLands = 0.2f;
constexpr Vec2 kLightOrigin{0, 1136};              // the masks count from here
constexpr Rect kBelowTitle{-50, -1100, 750, 600};  // neither light nor koala shows there

// Opacity must cascade at every level of the tree. RankDock fades the direct children of a node,
// and deeper ones would otherwise stay fully visible.
void cascadeOpacity(Node& node) {
  node.setCascadesOpacity(true);
  for (const Held<Node>& child : node.children()) cascadeOpacity(*child);
}

}  // namespace

void GameStateLayer::buildWin() {
  load("ui/yxjm_js");
  showLevelTitle(ui_.part("dfguan"), levelNumber());
  // Creates lightStencil_, which setWinAtt() later hands to the RankDock, so buildWin() must run
  // first.
  addLightAndKoala();
  addStars();
  // The ad waits until the last star has landed: 1.4 s for three stars, 0.2 s for none.
  scheduleOnce("showWinAd", static_cast<float>(gameLayer_->getStars()) * kSecondsPerStar + kUntilStarLands,
               [this] { showAdIfDue(AdPosition::levelWon, levelNumber()); });
  checkLivesAfter(2);
}

void GameStateLayer::addLightAndKoala() {
  lightStencil_ = DrawNode::create();
  lightStencil_->rectangle(kBelowTitle, {});
  ClippingNode* clip = ClippingNode::create(lightStencil_);
  // Inverted, the clip hides what lies inside the stencil's rectangles and shows the rest.
  clip->setInverted(true);
  clip->setPosition(kLightOrigin);
  ui_.find("page")->addChild(clip, 1);

  const auto moveIntoClip = [this, clip](const char* name) {
    // Held keeps the node alive between leaving its old parent and joining the clip.
    const Held<Node> node = ui_.find(name);
    node->removeFromParent(false);
    // The clip sits at kLightOrigin, so subtracting it keeps the node in place: a y of 900 becomes
    // -236.
    node->setPosition(node->position() - kLightOrigin);
    clip->addChild(node.get(), 0);
    return node.get();
  };
  moveIntoClip("yuan_di");
  Node* light = moveIntoClip("guangtx");
  light->run(repeatForEver(rotateBy(2.5f, 180)));

  // The timer belongs to the clip, the node it draws into, and so can't outlive it.
  clip->scheduleOnce("koala", 0.13f, [clip, place = light->position() - Vec2{0, 15}] {
    Skeleton* koala = addSkeleton(*clip, "spine/npc_export/NPC", place, 2);
    koala->play(0, "chuxian", false);
    koala->setCompleteListener([koala](int track, int) {
      // The looping cheer on track 1 also reports each completion, so the track is checked to
      // start it only after the entrance.
      if (track == 0) koala->play(1, "win", true);
    });
  });
}

void GameStateLayer::addStars() {
  const auto add = [this] { return addSkeleton(*ui_.find("page"), "spine/jiesuan/jiesuan", {318, 900}, 10); };
  add()->play(0, "di", false);
  // Each star gets its own skeleton, hidden until its turn. Star 2 appears after 0.8 s and sounds
  // at 1.0 s, when it lands. The numbers in the timer names keep the timers apart.
  for (int number = 1; number <= std::min(gameLayer_->getStars(), kStars); ++number) {
    Skeleton* star = add();
    star->setVisible(false);
    star->play(0, "jiesuan4", false);
    const float due = static_cast<float>(number) * kSecondsPerStar;
    scheduleOnce(fillText("star%d_audio", {number}), due + kUntilStarLands, [number] { audio_star(number); });
    scheduleOnce(fillText("star%d", {number - 1}), due, [star, number] {
      star->play(0, fillText("jiesuan%d", {number}), false);
      star->setVisible(true);
    });
  }
}

void GameStateLayer::setWinAtt(int score, int stars, int fruit, int energy) {
  // The layout's stars start lit, and those not earned get the other picture: with 1 star, numbers
  // 2 and 3. A negative count is treated as 0.
  for (int unlit = std::max(stars, 0) + 1; unlit <= kStars; ++unlit)
    ui_.setPicture(fillText("star%d", {unlit}), "ui/yxjm/TU_XINGXING_2.png");
  ui_.setText("dfguan/df_di/df_sz", score);

  const bool hasBonus = fruit != 0 && Logic::isAliPrivilege();
  ui_.show("js_di/Panel", !hasBonus);
  ui_.show("js_di/Panel1", hasBonus);
  const Ui rewards = ui_.part(hasBonus ? "js_di/Panel1" : "js_di/Panel");
  rewards.setText("sz", fillText("/%d", {fruit}));
  rewards.setText("sz2", fillText("/%d", {energy}));
  // The bonus is 5 percent of the fruit, rounded down: 50 gives 2.
  if (hasBonus)
    rewards.setText("sz3", fillText("/%d", {static_cast<int>(static_cast<float>(fruit) * 0.05f)}));
  // Needed before the dock is made, because its slide fades the children of tb_xs.
  cascadeOpacity(*ui_.find("tb_xs"));

  // Levels of teams and activities share their numbers with those of the main line.
  const int rankedScore = gameLayer_->isMainLine() ? score : LvRankLayer::kNoScore;
  ranks_ = std::make_unique<RankDock>(
      ui_,
      RankDock::Slide{.boardRise = 310,
                      .parts = {{"zjyidong", 300}, {"btn", 300}, {"dfguan", 200}, {"tb_xs", 230}},
                      .frameShrinks = 300,
                      .stencil = lightStencil_,
                      .mask = {-50, -650, 750, 650},
                      .baseMask = kBelowTitle,
                      .fades = "tb_xs",
                      .bouncesUpOnly = true},
      [level = levelNumber(), rankedScore](int kind) {
        // The dock calls this at once for the friends and again when the national tab is first
        // chosen, long after this method has returned, so level and score are held by value.
        return LvRankLayer::create(level, rankedScore, kind);
      });
}
