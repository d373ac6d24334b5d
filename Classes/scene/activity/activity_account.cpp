/*
 * Builds the result screen of a level and hands out its reward. init turns score, place and show
 * type into the visible parts, lets offerReward draw the reward, and leaves one of three buttons
 * to press: claim, share or confirm. The drawn items lie behind reward_, a pointer that
 * onClickReward also gives to the share's callback, so the grant does not need the dialog to be
 * open. Once a reward is claimed, the confirm button takes the place of the claim button and leads
 * on to a new ActivityScene.
 */
#include "Classes/scene/activity/activity_account.h"

#include "Classes/scene/activity/activity_parts.h"
#include "Classes/scene/activity/activity_scene.h"
#include "framework/common_util.h"
#include "framework/names/share_kinds.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"

namespace {

using ShowType = ActivityAccount::ShowType;

constexpr int kRewardShown = 1, kRewardSecret = 2;
// showScores shows or hides these together, and closeUpPanel moves them together, so a best value
// added to the screen belongs in this list too.
constexpr const char* kBestValues[] = {"wz_lszgf", "sz_lszgf", "wz_lszgpm", "sz_;szgpm"};

const ActionConfig& config() { return logic().action.config; }
bool isNewBest(ShowType type) { return type == ShowType::betterScore || type == ShowType::betterPlace; }
// Type 1 grants at a click. With other types the player has to share first, unless sharing is off;
// then the click is enough as well.
bool claimsByShare() { return config().getRevicewardtype() != 1 && logic().is_share(); }
void moveUp(engine::Node* node, float way) { node->setY(node->y() + way); }

ItemList drawReward() {
  // The two lists run in parallel and may differ in length, so the index is checked against both.
  // A negative index would turn into a huge size_t and be caught here too. Each call may draw
  // another option, which is why the result is kept in reward_.
  const size_t option = config().getRewardIdxOfRandom();
  if (option >= config().endRewardType.size() || option >= config().endRewardNum.size()) return {};
  return pairItems(config().endRewardType[option], config().endRewardNum[option]);
}

}  // namespace

bool ActivityAccount::init(int score, ShowType type) {
  if (!BaseDialog::init()) return false;
  ui_ = loadContent("activity/ui/bfsgz_js");
  ui_.onClick("close", [this] { onClickOK(); });
  ui_.onClick("btn_qd", [this] { onClickOK(); });
  ui_.onClick("btn_xyyx", [this] { onClickShare(); });
  ui_.onClick("btn_lqbfx", [this] { onClickReward(); });
  ui_.show("title_pmcy", type == ShowType::betterPlace);
  ui_.show("title_fsts", type == ShowType::betterScore);
  ui_.show("title_tzjs", !isNewBest(type));

  const ActionRankData* ranking = logic().getHdRank(logic().getHd_Id());
  const int place = ranking ? ranking->getMyRankLevel() : 0;
  // A score below the player's best gets no hint, and the cheer takes the hint's place.
  const std::string hint = score >= logic().getHd_HightScore() ? bracketHint(config(), ranking, score) : "";
  ui_.show("txt_1", !hint.empty());
  ui_.setText("txt_1", hint);
  ui_.show("cheer", hint.empty());
  ui_.show("first", type == ShowType::firstScore);
  showScores(score, place, type);

  const bool hasEntered = type == ShowType::firstScore && place >= 1 && place <= config().getRankNum();
  const bool offersShare = (isNewBest(type) || hasEntered) && logic().is_share();
  const bool hasReward = offerReward();
  // Exactly one of the three buttons is shown: a reward goes before sharing, and the plain confirm
  // button is left when there is neither.
  ui_.show("btn_lqbfx", hasReward);
  ui_.show("btn_qd", !hasReward && !offersShare);
  ui_.show("btn_xyyx", !hasReward && offersShare);
  ui_.show("di", hasReward || type != ShowType::firstScore);
  if (!hasReward && type != ShowType::firstScore) closeUpPanel();
  return true;
}

std::string ActivityAccount::bracketHint(const ActionConfig& config, const ActionRankData* ranking,
                                         int score) {
  const int place = ranking ? ranking->getMyRankLevel() : 0;
  const int bracket = config.getRankcontentIdxByRank(place);
  if (bracket < 1) return "";
  const std::string text =
      CommonUtil::getInstance()->getString(engine::fillText("act_rank_text_js_%d", {bracket}));
  if (text.find('d') == std::string::npos) return text;  // it has no "%d"

  // The goal is the last place of the bracket before: from bracket 3 it is the end of
  // rankContent[1], from bracket 2 that of rankContent[0]. Bracket 1 has none before it and uses
  // rankContent[0] as well.
  const std::vector<int>& better = config.rankContent[std::max(bracket - 2, 0)];
  const ActionRankItem* last = ranking && !better.empty() ? ranking->getDataByRank(better.back()) : nullptr;
  // There is no gap to name when that place is empty, is held by the player himself, or has a
  // lower score than this one.
  if (!last || last->getId() == logic().player.getId() || last->getScore() < score) return "";
  // With 500 points at that place and a score of 480 the text says 20. On equal scores the
  // difference is 0, but it still takes one more point, hence the minimum of 1.
  return engine::fillText(text, {std::max(last->getScore() - score, 1)});
}

void ActivityAccount::showScores(int score, int place, ShowType type) {
  const int best = logic().getHd_HightScore(), bestPlace = logic().getHd_HightRank();
  ui_.show("lszg", isNewBest(type));
  ui_.setText("df", score);
  ui_.setText("sz_dqpm", place);
  // Without a place, or with a score below the best, the place and its caption go, and the score
  // moves down 18 towards the gap.
  if (place == 0 || score < best) {
    ui_.hide("sz_dqpm");
    ui_.hide("wz_dqpm");
    moveUp(ui_.find("df"), -18);
  }
  for (const char* name : kBestValues) ui_.show(name, type != ShowType::firstScore);
  ui_.setText("sz_lszgf", best);
  ui_.setText("sz_;szgpm", bestPlace);
  ui_.show("img_wsb", bestPlace == 0);
  // Has to follow the loop above, which shows this number again whenever the score is not a first
  // one.
  if (bestPlace == 0) ui_.hide("sz_;szgpm");
}

bool ActivityAccount::offerReward() {
  const int model = config().getEndRewardModel();
  // Other models leave the list empty, and init then falls back to the share or confirm button.
  if (model == kRewardShown || model == kRewardSecret) *reward_ = drawReward();
  // The panel has room for two items. A longer list is still granted in full by onClickReward, and
  // a secret one shows none of its items beforehand.
  const size_t shown = model == kRewardShown ? std::min<size_t>(reward_->size(), 2) : 0;
  ui_.show("smjl", model == kRewardSecret && !reward_->empty());
  ui_.show("jl", shown == 1);
  ui_.show("jl_2", shown == 2);
  for (size_t i = 0; i < shown; ++i) {
    const std::string number = std::to_string(i);
    activity::showItem(ui_.part(shown == 1 ? "jl" : "jl_2"), "Image_" + number, "numb_" + number,
                       (*reward_)[i]);
  }
  ui_.show("lqjl", !claimsByShare());
  ui_.show("lqbfxwz", claimsByShare());
  return !reward_->empty();
}

// Without a reward the best values move into its panel.
void ActivityAccount::closeUpPanel() {
  moveUp(ui_.find("di"), 12);
  for (const char* name : kBestValues) moveUp(ui_.find(name), -70);
}

void ActivityAccount::onClickOK() {
  closeLayer();
  SceneManager::getInstance()->replaceScene(ActivityScene::createScene(), kSceneActivity);
}

void ActivityAccount::onClickShare() {
  logic().nt_wxshare("levelcomplete", ShareKind::juiceEvent, nullptr, false);
  logic().up_click("share_act", "levelcomplete");
}

void ActivityAccount::onClickReward() {
  // Wrapped in whileOpen because it touches the dialog's buttons, and a share may be answered
  // after the dialog has closed.
  const auto offerWayOut = whileOpen([this] {
    ui_.hide("btn_lqbfx");
    ui_.show("btn_qd");
  });
  const auto getReward = [reward = reward_, offerWayOut] {
    offerWayOut();
    // The list is emptied before anything is granted, so a second call, such as a repeated answer
    // to the share, finds nothing left to give.
    const ItemList items = std::exchange(*reward, {});
    showItems(items);
    grantItems(logic(), items);
  };
  if (!claimsByShare()) return getReward();
  const auto shared = [getReward] {
    logic().up_click("share_act", "getreward");
    getReward();
  };
  logic().nt_wxshare("levelcomplete", ShareKind::juiceEvent, shared, true);
}
