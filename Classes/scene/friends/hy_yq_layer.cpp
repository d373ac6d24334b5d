/*
 * Builds a scene of twenty places in a row, first the invited friends and then empty pots that
 * offer an invitation, and scrolls it sideways. The columns are placed once in init(), on layers
 * that must exist before they are filled. A claim goes out through claim(); when Event::claimPaid
 * comes back, flushItem() finds the friend's column in columns_ and takes the paid signs away. The
 * touch methods feed scroll_, and updatePos() turns its offset into the positions of the layers.
 */
#include "Classes/scene/friends/hy_yq_layer.h"

#include "Classes/config/config_param.h"
#include "Classes/ext/skeleton_animation_ex.h"
#include "Classes/scene/common/loading_layer.h"
#include "Classes/scene/friends/rank_row.h"
#include "Classes/scene/friends/rule_mess_layer.h"
#include "engine/base/log.h"
#include "engine/skeleton/skeleton.h"
#include "engine/stage/actions.h"
#include "engine/stage/scene.h"
#include "framework/names/child_tags.h"
#include "framework/names/share_kinds.h"
#include "framework/qm_user_default.h"
#include "framework/scene_manager.h"
#include "logic/claims.h"
#include "logic/invite_ladder.h"
#include "logic/logic.h"

using namespace engine;

namespace {

constexpr int kColumns = 20;
constexpr float kColumnStep = 254, kColumnY = 178;
constexpr float kNozzleY = 710;
constexpr int kNozzleZ = 5;
constexpr float kHeadHeights[] = {286, 369, 500, 589};  // by tier
constexpr int kTiers = std::size(kHeadHeights);
constexpr float kTileWidth = 640;  // of all pictures that are repeated
constexpr const char* kRulesShownKey = "SHOW_RULE";

// A list shorter than the tiers reads as 0, which for states means not claimed yet.
int valueAt(const std::vector<int>& values, int tier) {
  return tier < std::ssize(values) ? values[static_cast<size_t>(tier)] : 0;
}
int threshold(int tier) { return valueAt(ConfigParam::getInstance()->getInviteLvs(), tier); }
// He stands at that level once he has passed the one before.
bool hasReached(const ShareRewardState& invited, int tier) {
  return invited.getMaxlevel() >= threshold(tier) - 1;
}
std::string signOf(int tier) { return fillText("arrow_%d", {tier + 1}); }

void invite(const char* button) {
  logic().up_click("tap_invitereward", button);
  logic().nt_wxshare(button, ShareKind::invitation, {}, false);
}

void claim(const std::string& friendId, int topTier) {
  std::string tiers;
  // One flag per tier, all set up to the top one, the claimed ones included: topTier 2 gives
  // 1#1#1#0#.
  for (int tier = 0; tier < kTiers; ++tier) tiers += tier <= topTier ? "1#" : "0#";
  logic().up_click("tap_invitereward", "getreward");
  logic().up_click("tap_invitereward", std::to_string(topTier + 1));
  logic().nt_bindsharereward(tiers, friendId);
}

Skeleton* createLooping(const std::string& name) {
  const std::string file = "spine/" + name + "_export/" + name;
  Skeleton* skeleton = SkeletonAnimationEx::getInstance()->create(file + ".json", file + ".atlas", 1);
  skeleton->play(0, "stand", true);
  return skeleton;
}

// Side by side along an edge of the window, the first one left of it.
enum class Edge { lower, upper };
void addTiles(Node& layer, const char* picture, int count, Edge edge, int z) {
  for (int i = 0; i < count; ++i) {
    Image* tile = Image::create(picture);
    // Anchored at the right, tile i covers 640 * (i - 1) to 640 * i. Tile 0 thus lies from -640 to
    // 0 and fills the gap when the layer is pulled to the right.
    tile->setAnchor({1, edge == Edge::upper ? 1.f : 0.f});
    tile->setPosition(kTileWidth * static_cast<float>(i), edge == Edge::upper ? windowSize().height : 0);
    layer.addChild(tile, z);
  }
}

void showFriend(const Ui& column, const ShareRewardState& invited, const PlayerInfo& person) {
  for (const char* ofEmptyPot : {"photo_0", "btn_green"}) column.hide(ofEmptyPot);
  const Ui badge = column.part("photo_1");
  badge.root()->setVisible(true);
  rank_row::showPlayer(badge, person.getId(), person.getName(), "pic", 76);
  badge.fill("num", {std::max(person.getToplv(), 1)});

  Skeleton* mist = createLooping("penwu");
  mist->setPosition(column.root()->size().width / 2, kNozzleY);
  mist->setOpacity(204);
  column.root()->addChild(mist, kNozzleZ + 1);

  // Ends as the highest tier reached, claimed or not, and stays 0 if none is; the flower and the
  // height of the head follow it, so even then both have a value.
  int topTier = 0;
  for (int tier = 0; tier < kTiers; ++tier) {
    const bool isClaimed = valueAt(invited.getStates(), tier) != 0;
    // Unreached tiers keep their sign too, but only a reached and unclaimed one swings and brings
    // up the button.
    column.show(signOf(tier), !isClaimed);
    if (!hasReached(invited, tier)) continue;
    topTier = tier;
    if (isClaimed) continue;
    column.show("btn_blue");
    column.find(signOf(tier))
        ->run(repeatForEver(sequence({moveBy(0.2f, {-6, 0}), moveBy(0.2f, {6, 0}), wait(1.5f)})));
  }
  column.show(fillText("flower_%d", {topTier + 1}));
  badge.root()->setY(kHeadHeights[topTier]);
  // One button takes all tiers up to topTier; it carries a copy of the id for the later tap.
  column.onClick("btn_blue", [id = person.getId(), topTier] { claim(id, topTier); });
}

Ui createEmptyColumn() {
  const Ui column = Ui::load("ui/yqhy_cell_1");
  Image* nozzle = Image::create("ui/yqhy/yqhy_pipe1.png");
  nozzle->setPosition(column.root()->size().width / 2, kNozzleY);
  column.root()->addChild(nozzle, kNozzleZ);
  column.onClick("btn_green", [] { invite("invitefriend"); });
  for (int tier = 0; tier < kTiers; ++tier) {
    const Ui sign = column.part(signOf(tier));
    sign.fill("num", {threshold(tier)});
    sign.setText("txt_sl", fillText("/%d", {valueAt(ConfigParam::getInstance()->getInviteRewards(), tier)}));
  }
  return column;
}

void hideRewards(const Ui& column) {
  for (const char* part : {"btn_blue", "pic_ruler"}) column.hide(part);
  for (int tier = 0; tier < kTiers; ++tier) column.hide(signOf(tier));
}

}  // namespace

Scene* HyYqLayer::createScene() {
  Scene* scene = Scene::create();
  scene->addChild(create(), 0, ChildTag::sceneLayer);
  return scene;
}

bool HyYqLayer::init() {
  if (!EvtLayer::init()) return false;
  scroll_ = LadderScroll(-7 * windowSize().width);
  addChild(bottom_ = Node::create(), 0);
  addChild(middle_ = Node::create(), 1);
  addChild(top_ = Node::create(), 2);
  initButtons();
  initTopLayer();
  initMiddleLayer();
  initBottomLayer();
  setTouchEnabled(true);

  scheduleOnce("cancelIndicator", 0.01f, &LoadingLayer::cancelIndicator);
  // For the next visit: the ladder that shows stays as it is.
  schedule("hyyq_nt_sharebindlist", {.interval = 25, .runs = 6, .delay = 0.1f},
           [](float) { logic().nt_sharebindlist(); });
  scheduleOnce("showrule", 0.3f, [this] {
    QMUserDefault& settings = *QMUserDefault::getInstance();
    // The mark is stored before the rules open, so they come up by themselves once only; btn_tip
    // still opens them.
    if (settings.getIntegerForKey(kRulesShownKey) != 0) return;
    settings.setIntegerForKey(kRulesShownKey, 1);
    settings.save();
    showRules();
  });
  return true;
}

void HyYqLayer::initEvt() {
  addEvtListener(Event::claimPaid, 0, "", [this](int, int, int kind, const std::string& id) {
    if (kind == Claim::invitedFriend) flushItem(id);
    return 0;
  });
}

void HyYqLayer::initButtons() {
  const Ui ui = Ui::load("ui/yqhy");
  addChild(ui.root(), 3);
  ui.onClick("btn_tip", [this] { showRules(); });
  ui.onClick("btn_close", [] {
    SceneManager& scenes = *SceneManager::getInstance();
    // The tag is checked so that another tap, after this scene has gone, does not pop the one that
    // follows.
    if (scenes.getRunningSceneTag() == kSceneInvitation) scenes.popScene();
  });
  ui.onClick("btn_yqqq", [] { invite("playtogether"); });
  ui.find("btn_yqqq")->run(getNormalBtnAction(1));

  // With 17 friends 3 places are free; at 20 or more the button and its text are hidden.
  const int free = kColumns - static_cast<int>(logic().inviteFriends.friends.size());
  ui.fill("txt", {free});
  for (const char* part : {"txt", "btn_yqqq"}) ui.show(part, free > 0);
}

void HyYqLayer::showRules() { addChild(RuleMessLayer::create(RuleMessLayer::kInvitations), 10); }

void HyYqLayer::initTopLayer() {
  constexpr int kCount = 14;
  addTiles(*top_, "ui/yqhy/yqhy_cirrus_bottom.png", kCount, Edge::lower, 0);
  addTiles(*top_, "ui/yqhy/yqhy_cirrus_top.png", kCount, Edge::upper, 0);
  for (int i = 0; i < kCount; ++i) {
    Skeleton* motes = createLooping("fenwei");
    motes->setPosition(kTileWidth * static_cast<float>(i - 1), 0);
    top_->addChild(motes);
  }
}

void HyYqLayer::initBottomLayer() { addTiles(*bottom_, "ui/yqhy/yqhy_bg.jpg", 6, Edge::lower, 0); }

void HyYqLayer::initMiddleLayer() {
  addTiles(*middle_, "ui/yqhy/yqhy_table.png", 10, Edge::lower, 0);
  addTiles(*middle_, "ui/yqhy/yqhy_pipe.png", 10, Edge::upper, 2);

  const auto& invited = logic().inviteFriends.friends;
  const bool paysRewards = logic().getShareControlFlag(ShareKind::invitation);
  float x = 0;
  for (size_t place = 0; place < kColumns; ++place) {
    const std::string id = place < invited.size() ? invited[place]->getUid() : "";
    const PlayerInfo* person = logic().getHyById(id);
    if (!id.empty() && !person) {
      log(" error ------------------  no this friend playerinfo ");
      // The place is skipped before x moves on, so the next column closes the gap.
      continue;
    }
    const Ui column = createEmptyColumn();
    // flushItem() needs the column later, so the friends' columns are kept by id; empty ones are
    // not.
    if (person) showFriend(columns_[id] = column, *invited[place], *person);
    // Has to follow showFriend(), which shows the signs and the button that this hides.
    if (!paysRewards) hideRewards(column);
    column.root()->setPosition(x, kColumnY);
    // At z 1 the columns stand in front of the table at 0 and behind the pipe at 2.
    middle_->addChild(column.root(), 1, "column" + id);
    x += kColumnStep;
  }
}

void HyYqLayer::flushItem(const std::string& friendId) {
  const auto column = columns_.find(friendId);
  // The states are read anew, so the claim has to be recorded in Logic before the event goes out.
  // Flower, head and the signs still to be earned stay as they are.
  const ShareRewardState* invited = invitedPlayer(logic(), friendId);
  if (column == columns_.end() || !invited) return;
  column->second.hide("btn_blue");
  for (int tier = 0; tier < kTiers; ++tier)
    if (valueAt(invited->getStates(), tier) == 1) column->second.hide(signOf(tier));
}

// --- Scrolling

bool HyYqLayer::onTouchBegan(const Touch& touch) {
  // Stops the run-out of the last swipe, which would pull against the finger.
  unschedule("updatePos");
  scroll_.grab();
  lastTouchX_ = touch.start.x;
  return true;
}

void HyYqLayer::onTouchMoved(const Touch& touch) {
  const float x = touch.pointIn(*this).x;
  // Only the step since the last point counts: from 300 to 280 is a drag of -20.
  scroll_.drag(x - std::exchange(lastTouchX_, x));
  updatePos();
}

void HyYqLayer::onTouchEnded(const Touch&) {
  scroll_.letGo();
  schedule("updatePos", TimerPlan::every(LadderScroll::kTick), [this](float) {
    if (!scroll_.tick()) unschedule("updatePos");
    // Done after the last tick as well, so that the layers take the final offset.
    updatePos();
  });
}

void HyYqLayer::updatePos() {
  // Different rates give depth, and hence the different tile counts: for an offset of -1000 the
  // upper layer moves by -1500, the middle by -1000 and the lower by -500.
  top_->setX(1.5f * scroll_.offset());
  middle_->setX(scroll_.offset());
  bottom_->setX(0.5f * scroll_.offset());
}
