/*
 * Holds recipes for making dialogs, one row for each face, grouped by whether they are made on the
 * main screen, in a main level or in a side level. A row carries a callable, and nothing is built
 * until show calls it, so a recipe reads the player, the friends and the configuration as they are
 * at that moment. Rows about a friend take the first of starOrder, so they need a player with
 * friends, as fillWorld prepares. A caller then shows a dialog and uses closeAllBut with an
 * earlier snapshot of the scene's children to clear the scene for the next one.
 */
#include "tests/story/dialog_table.h"

#include "Classes/scene/activity/activity_account.h"
#include "Classes/scene/activity/activity_get_life.h"
#include "Classes/scene/activity/activity_over_layer.h"
#include "Classes/scene/activity/activity_rank_layer.h"
#include "Classes/scene/common/action_touch_layer.h"
#include "Classes/scene/common/common_reward_layer.h"
#include "Classes/scene/common/popup_window_layer.h"
#include "Classes/scene/common/pw_manager.h"
#include "Classes/scene/common/tip_box.h"
#include "Classes/scene/developer/test_level_layer.h"
#include "Classes/scene/entry/bind_wx_layer.h"
#include "Classes/scene/entry/merge_user_tip.h"
#include "Classes/scene/entry/setting_scene.h"
#include "Classes/scene/entry/update_page_layer.h"
#include "Classes/scene/friends/add_wxhy_succ_tip.h"
#include "Classes/scene/friends/bind_success_tips.h"
#include "Classes/scene/friends/head_detail.h"
#include "Classes/scene/friends/hy_add_scene.h"
#include "Classes/scene/friends/hy_del_scene.h"
#include "Classes/scene/friends/hy_rank.h"
#include "Classes/scene/friends/hy_scene.h"
#include "Classes/scene/friends/hy_yq_layer.h"
#include "Classes/scene/friends/rule_mess_layer.h"
#include "Classes/scene/friends/share_layer.h"
#include "Classes/scene/hub/m_comment_layer.h"
#include "Classes/scene/juice_event/action_exchange.h"
#include "Classes/scene/juice_event/action_get_life.h"
#include "Classes/scene/juice_event/action_medal.h"
#include "Classes/scene/juice_event/action_over_layer.h"
#include "Classes/scene/juice_event/action_rank_layer.h"
#include "Classes/scene/juice_event/action_ready_layer.h"
#include "Classes/scene/level_dialogs/box_gift_reward.h"
#include "Classes/scene/level_dialogs/game_add_tool.h"
#include "Classes/scene/level_dialogs/game_ready_layer.h"
#include "Classes/scene/level_dialogs/game_state_layer.h"
#include "Classes/scene/lives/enegy_help.h"
#include "Classes/scene/lives/enegy_tip.h"
#include "Classes/scene/lottery/nnd_layer.h"
#include "Classes/scene/lottery/turn_table_layer.h"
#include "Classes/scene/lottery/turn_table_reward_tip.h"
#include "Classes/scene/mail/msg_scene.h"
#include "Classes/scene/mail/ph_award_layer.h"
#include "Classes/scene/offers/tip_ad.h"
#include "Classes/scene/offers/tip_rmb_box.h"
#include "Classes/scene/offers/tool_explain.h"
#include "Classes/scene/play/game_target_tip.h"
#include "Classes/scene/shop/add_fruit.h"
#include "Classes/scene/shop/bag_item_detail.h"
#include "Classes/scene/shop/bag_scene.h"
#include "Classes/scene/shop/charge_record_layer.h"
#include "Classes/scene/shop/choose_recharge_layer.h"
#include "Classes/scene/shop/dhm_scene.h"
#include "Classes/scene/shop/fruit_shop.h"
#include "Classes/scene/shop/gift_pack_dialogs.h"
#include "Classes/scene/shop/shop_item_dialog.h"
#include "Classes/scene/shop/shop_layer.h"
#include "Classes/scene/side_line/fu_xian_about.h"
#include "Classes/scene/side_line/fu_xian_energy_tip.h"
#include "Classes/scene/side_line/fu_xian_game_win_layer.h"
#include "Classes/scene/side_line/fu_xian_next_map.h"
#include "Classes/scene/side_line/fu_xian_play_layer.h"
#include "Classes/scene/side_line/fu_xian_xun_zhang.h"
#include "Classes/scene/side_line/fx_rank_layer.h"
#include "Classes/scene/sign_in/continue_login_layer.h"
#include "Classes/scene/sign_in/login_award_layer.h"
#include "Classes/scene/sign_in/login_award_month_layer.h"
#include "Classes/scene/skins/skins_layer.h"
#include "Classes/scene/skins/zb_layer.h"
#include "Classes/scene/tasks/game_task.h"
#include "Classes/scene/tasks/group_pop_msg.h"
#include "Classes/scene/tree/tree_grade_succ_layer.h"
#include "Classes/scene/tree/tree_hy_detail.h"
#include "Classes/scene/tree/tree_info_layer.h"
#include "Classes/scene/tree/treeup_help.h"
#include "Classes/scene/tree/treeup_star.h"
#include "Classes/scene/tree/treeup_tip.h"
#include "Classes/scene/tree/treeyq.h"
#include "Classes/scene/tree/treeyq_tip.h"
#include "Classes/scene/visit/composer.h"
#include "Classes/scene/visit/lyb_scene.h"
#include "Classes/scene/visit/visit_grab_succ.h"
#include "Classes/scene/visit/zao_fang_layer.h"
#include "framework/names/items.h"
#include "framework/names/share_kinds.h"
#include "logic/logic.h"
#include "tests/host/server/rival.h"
#include "tests/story/levels.h"

namespace dialog_table {
namespace {

using engine::createWith;
using level_screens::State;

// Key for PWManager::getCfgById in the PopupWindowLayer row, which hands the configuration found
// under it to the layer as a raw pointer.
constexpr int kStarterPack = 10001;

// Looked up at each call instead of being kept, since the id belongs to whichever player is loaded
// when a row is used.
std::string ownId() { return Logic::getInstance()->player.getId(); }
// Needs at least one entry in starOrder, so the rows that use it can be made only after the
// friends have been loaded.
std::string friendId() { return Logic::getInstance()->friends.starOrder.at(0); }

// AddWxhySuccTip::create takes no arguments, so the people it is about have to be prepared in the
// shared friend data first. Each entry of playerMap gets its own map key as wx id, which keeps the
// ids distinct, and is marked as a new friend. The marks are not taken back here.
engine::Node* greetAllFriends() {
  for (const auto& [id, person] : Logic::getInstance()->friends.playerMap) {
    person->setWxId(id);
    person->setIsNewFriend(1);
  }
  return AddWxhySuccTip::create();
}

// The layer is made empty and gets its content afterwards: a single reward, given as a pair of
// texts, the id of the hammer and the amount 2.
engine::Node* pushReward() {
  PHAwardLayer* layer = PHAwardLayer::create();
  layer->addReward({{std::to_string(Item::hammer), "2"}});
  return layer;
}

// Creation takes no friend here, so the id is set in a second step. It has to come before initUI,
// so that the interface is built with the id already in place.
engine::Node* seatOffer() {
  TreeyqTip* tip = TreeyqTip::create();
  tip->setOptid(friendId());
  tip->initUI();
  return tip;
}

// Calls nt_friendlist anew each time this row is made, before the layer exists, and so does not
// rest on the call in fillWorld alone.
engine::Node* seatInvitations() {
  Logic::getInstance()->nt_friendlist();
  return Treeyq::create();
}

}  // namespace

// A row names a static create directly when that can be called without arguments; otherwise a
// lambda or one of the helpers above supplies them. A class with several faces has a row for each,
// told apart by the text after the comma, while the name still begins with that of the class. The
// ids of the player and the friend are fetched inside the callables, so building this list needs
// no loaded player.
std::vector<Dialog> ofMainScreen() {
  std::vector<Dialog> dialogs = {
      {"ActionExchange", ActionExchange::create},
      {"ActionGetLife", ActionGetLife::create},
      {"ActionMedal", ActionMedal::create},
      {"ActionRankLayer", ActionRankLayer::create},
      {"ActionReadyLayer", [] { return ActionReadyLayer::create(1, 0, 0); }},
      {"ActionTouchLayer", [] { return ActionTouchLayer::create({}); }},
      {"ActivityAccount", [] { return ActivityAccount::create(8000, ActivityAccount::ShowType::noBest); }},
      {"ActivityGetLife", ActivityGetLife::create},
      {"ActivityOverLayer, phone",
       [] { return ActivityOverLayer::create(ActivityOverLayer::Kind::phone, 0); }},
      {"ActivityOverLayer, rewards",
       [] { return ActivityOverLayer::create(ActivityOverLayer::Kind::rewards, 0); }},
      {"ActivityOverLayer, rules",
       [] { return ActivityOverLayer::create(ActivityOverLayer::Kind::rules, 0); }},
      {"ActivityRankLayer", ActivityRankLayer::create},
      {"AddFruit", [] { return AddFruit::create(2500); }},
      {"AddWxhySuccTip", greetAllFriends},
      {"BagItemDetail",
       [] {
         return BagItemDetail::create({.itemId = Item::hammer, .detailPos = {300, 500}});
       }},
      {"BagScene", BagScene::create},
      {"BindSuccessTips", [] { return createWith<BindSuccessTips>(friendId(), "Robin"); }},
      {"BindWxLayer", BindWxLayer::create},
      {"BoxGiftReward", BoxGiftReward::create},
      {"ChargeRecordLayer", ChargeRecordLayer::create},
      {"ChooseRechargeLayer", [] { return ChooseRechargeLayer::create(1, true); }},
      {"CommonRewardLayer",
       [] {
         return CommonRewardLayer::create({4, 102, 103, 201, 301}, {123, 1250, 124, 1, 5}, 0);
       }},
      {"Composer, quick",
       [] { return Composer::create(Composer::Kind::quick, QuickFamily::ownBoard, ownId(), {}); }},
      {"Composer, typed",
       [] { return Composer::create(Composer::Kind::typed, QuickFamily::ownBoard, ownId(), {}); }},
      {"ContinueLoginLayer", ContinueLoginLayer::create},
      {"DhmScene", DhmScene::create},
      {"EnegyHelp", EnegyHelp::create},
      {"EnegyTip", EnegyTip::create},
      {"FruitShop", FruitShop::create},
      {"FuXianAbout", [] { return FuXianAbout::create(FuXianAbout::AboutType::map); }},
      {"FuXianEnergyTip", FuXianEnergyTip::create},
      {"FuXianPlayLayer", [] { return FuXianPlayLayer::create(1); }},
      {"FuXianXunZhang", FuXianXunZhang::create},
      {"FxRankLayer", FxRankLayer::create},
      {"GameReadyLayer", [] { return GameReadyLayer::create(12, 0, 0); }},
      {"GameTask", GameTask::create},
      {"GroupPopMsg, invitation", [] { return GroupPopMsg::create(GroupPopMsg::kInvitation); }},
      {"GroupPopMsg, reward", [] { return GroupPopMsg::create(GroupPopMsg::kReward); }},
      {"HeadDetail", [] { return HeadDetail::create(friendId()); }},
      {"HyAddScene", [] { return HyAddScene::create(HyAddScene::kProposed); }},
      {"HyDelScene", HyDelScene::create},
      {"HyRank", HyRank::create},
      {"HyScene", HyScene::create},
      {"HyYqLayer", HyYqLayer::create},
      {"LoginAwardLayer", [] { return createWith<LoginAwardLayer>(false); }},
      {"LoginAwardMonthLayer", [] { return LoginAwardMonthLayer::create(false); }},
      {"LybScene", [] { return LybScene::create(ownId()); }},
      {"MCommentLayer", MCommentLayer::create},
      {"MergeUserTip", MergeUserTip::create},
      {"MsgScene", MsgScene::create},
      {"NndLayer", NndLayer::create},
      {"NoviceGift", NoviceGift::create},
      {"PHAwardLayer", pushReward},
      {"PopupWindowLayer",
       [] { return PopupWindowLayer::create(PWManager::getInstance()->getCfgById(kStarterPack).get()); }},
      {"PreferentialGiftLayer", PreferentialGiftLayer::create},
      {"RuleMessLayer", [] { return RuleMessLayer::create(RuleMessLayer::kInvitations); }},
      {"SettingScene", SettingScene::create},
      {"ShareLayer", [] { return ShareLayer::create(ShareKind::firstIceLevel, 1, 0); }},
      {"ShopItemDialog", [] { return ShopItemDialog::createForItem(Item::hammer); }},
      {"ShopLayer, diamonds", [] { return ShopLayer::create(ShopLayer::kDiamondPage); }},
      {"ShopLayer, goods", [] { return ShopLayer::create(ShopLayer::kGoodsPage); }},
      {"SkinsLayer", SkinsLayer::create},
      {"TestLevelLayer", TestLevelLayer::create},
      {"TimeLimitGiftLayer", TimeLimitGiftLayer::create},
      {"TipAd", TipAd::create},
      {"TipBox", [] { return TipBox::create(EvtLayer::getzhstr("ad_not_ready"), TipBox::kNormal); }},
      {"TipRmbBox", [] { return TipRmbBox::create(1, 0, nullptr); }},
      {"ToolExplain", ToolExplain::create},
      {"TreeGradeSuccLayer", TreeGradeSuccLayer::create},
      {"TreeHyDetail",
       [] {
         return TreeHyDetail::create(friendId(), 1, {300, 600});
       }},
      {"TreeInfoLayer", TreeInfoLayer::create},
      {"TreeupHelp", TreeupHelp::create},
      {"TreeupStar", TreeupStar::create},
      {"TreeupTip", TreeupTip::create},
      {"Treeyq", seatInvitations},
      {"TreeyqTip", seatOffer},
      {"TurnTableLayer", TurnTableLayer::create},
      {"TurnTableRewardTip", [] { return createWith<TurnTableRewardTip>(Item::hammer, 2); }},
      {"UpdatePageLayer", UpdatePageLayer::create},
      {"VisitGrabSucc", VisitGrabSucc::create},
      {"ZaoFangLayer", [] { return ZaoFangLayer::create(25); }},
      {"ZbLayer", [] { return ZbLayer::create(13); }},
  };
  // Adds a row for each number from kResult to kChannelReward, both included, so a page placed
  // between the two constants gets its row without a change here. The number goes into the name to
  // keep the rows apart. The lambda must capture page by value, because the loop variable is gone
  // by the time the row is used.
  for (int page = ActionOverLayer::kResult; page <= ActionOverLayer::kChannelReward; ++page)
    dialogs.push_back(
        {"ActionOverLayer, page " + std::to_string(page), [=] { return ActionOverLayer::create(page, 0); }});

  return dialogs;
}

// The rows for GameStateLayer keep the raw level pointer, so they may be used only while that
// level exists. GameAddTool and GameTargetTip are made from constants and do not touch the
// pointer.
std::vector<Dialog> ofMainLevel(BaseGameLayer* level) {
  // Two lambdas are nested here: calling inState makes no dialog but gives back the callable for a
  // row, and only that one calls stateDialog. Both capture by value, so a row keeps its own copy
  // of the state and the pointer after this function has returned.
  const auto inState = [level](State state) {
    return [=] { return level_screens::stateDialog(*level, state); };
  };
  return {
      {"GameAddTool", [] { return GameAddTool::create(Item::hammer, GameAddTool::kForDiamonds); }},
      {"GameTargetTip", [] { return GameTargetTip::create(LevelModeType::order, 4); }},
      {"GameStateLayer, paused", inState(State::paused)},
      {"GameStateLayer, out of moves", inState(State::outOfMoves)},
      {"GameStateLayer, lost", inState(State::lost)},
      {"GameStateLayer, won", [=] { return level_screens::winDialog(*level, 30, 1); }},
  };
}

// All three rows capture the level pointer, so the list has to be used up before the level is
// closed.
std::vector<Dialog> ofSideLevel(BaseGameLayer* level) {
  return {
      {"GameStateLayer, side line lost", [=] { return level_screens::stateDialog(*level, State::sideLost); }},
      {"FuXianNextMap", [=] { return FuXianNextMap::create(level); }},
      {"FuXianGameWinLayer", [=] { return FuXianGameWinLayer::create(level); }},
  };
}

// A const at namespace scope would be private to this file; the extern declaration in the header
// is what lets the stories use it, so that include has to stay.
const Start kStart = {.passed = 48, .diamonds = 500, .fruit = 5000, .neighbours = true};

// Room is left for one friend more, or the dialog that adds one would not open. All are in every ranking,
// and ten have written. The bag is full.
void fillWorld(Player& player) {
  Logic& logic = *Logic::getInstance();
  // Counting starts at 1 and stops below the limit: a limit of 20 makes 19 rivals, Robin 1 to
  // Robin 19.
  for (int i = 1; i < logic.get_hy_limit(0); ++i) {
    // The figures depend on i, so no two rivals are given the same ones: Robin 3 has the score
    // 10003 and passes 30 to collectJuice, 300 to scoreInActivity and 3000 to passSideLineMap.
    host::Rival rival(player.server(), "Robin " + std::to_string(i), {.levels = 13, .score = 10000 + i});
    rival.befriend(logic.player.getId());
    rival.collectJuice(10 * i);
    rival.scoreInActivity(100 * i);
    rival.passSideLineMap(1, 1000 * i);
    // Rivals after the tenth are friends with results like the others, but send no life and write
    // nothing. This test has to stay below the calls that fill the rankings, or those would end at
    // ten people too. With a limit of 10 there would be just nine writers.
    if (i > 10) continue;
    rival.sendLife(logic.player.getId());
    rival.writeOnBoard(logic.player.getId(), "What a fine tree you have");
  }
  // Walks through the plain numbers between the two constants, so each id in that range has to be
  // one that addtool can take. An item whose id lies outside the range is not added.
  for (int item = Item::smallEnergyDrink; item <= Item::unlimitedEnergyCard; ++item)
    logic.addtool(item, 3, true, 0);
  // The rivals have acted on the server, so these calls must follow the loop: data fetched before
  // it would lack the new friends, messages and results.
  logic.nt_friendlist();
  logic.nt_msglist();
  logic.nt_HdActivityConfig();
  logic.nt_getActivity();
  logic.nt_HdDataGet();
  logic.nt_FxDataGet();
  // Lets the run go on for half a second, so that answers to the calls above can come in before a
  // dialog reads the data.
  player.wait(0.5f);
}

// The dialog is made here and not when the table is built, so its recipe meets the present state
// of the game. A recipe that yields null is reported under the name of its row, which is why names
// must also tell the faces of one class apart.
void show(Player& player, const Dialog& dialog) {
  engine::Node* node = dialog.make();
  if (!node) player.fail(dialog.name + " was not made");
  EvtLayer::addToScene(node, 1, 0);
}

// Compares the present children with the snapshot instead of removing one known node, so anything
// else that a dialog has brought onto the scene goes with it. The snapshot must therefore be taken
// before show; a child missing from it is removed, whatever it is.
void closeAllBut(Player& player, const std::vector<engine::Held<engine::Node>>& before) {
  for (const engine::Held<engine::Node>& child : player.scene()->children()) {
    if (std::ranges::find(before, child) != before.end()) continue;
    // Cleared before the removal, so that taking the child away does not set off what was meant to
    // follow when the dialog is closed in play.
    child->setExitCallback(nullptr);
    child->removeFromParent();
  }
  // One frame passes without the removed children before the caller goes on.
  player.frame();
}

}  // namespace dialog_table
