/*
 * Sets the social record against the device's by getToplv() and lets the player go on with the
 * higher one or decline. While the question is open the loading page's time-out is stopped, and
 * each answer has to settle what becomes of that page: merge() starts the wait again or enters the
 * game, decline() mostly removes it. Both buttons work on copies of the records taken in init(),
 * so a change to Logic's records in the meantime doesn't alter the answer.
 */
#include "Classes/scene/entry/merge_user_tip.h"

#include "Classes/scene/entry/load_data_scene.h"
#include "Classes/scene/hub/main_scene.h"
#include "engine/stage/scene.h"
#include "framework/names/items.h"
#include "framework/scene_manager.h"
#include "logic/logic.h"
#include "logic/record_arrived.h"
#include "logic/social_account.h"

namespace {

constexpr int kMergeTipTag = 9897;

void showAccount(const Ui& card, const PlayerInfo& account) {
  EvtLayer::setTxtName(card.text("name"), account.getName(), "", 5);
  card.setText("num", account.getToplv());
}

// Both ends count, so the items meant must have consecutive numbers: from 3 to 5 it adds up 3, 4
// and 5. With first above last the result is 0.
long long countItems(const PlayerInfo& account, int first, int last) {
  long long count = 0;
  for (int item = first; item <= last; ++item) count += account.toolList.getToolNumb(item);
  return count;
}

// Works only with a loading page in the running scene, since that page carries the player into the
// game; without one nothing is sent.
void merge(const PlayerInfo& higher) {
  LoadDataScene* loading = LoadDataScene::find();
  if (!loading) return;
  if (MainScene* main = MainScene::find()) main->deinitEvt();  // it shows the player of before
  Logic& logic = *Logic::getInstance();
  logic.nt_userDate(higher);
  // When data is still to come the 40 s begin anew, as init() had stopped them. Otherwise there is
  // nothing to wait for.
  logic.getNeesSynData() ? loading->startTimeOut() : loading->gotoMain();
}

void decline(const PlayerInfo& kept) {
  Logic& logic = *Logic::getInstance();
  PlayerInfo& player = logic.player;
  const bool isPlaying = SceneManager::getInstance()->getRunningSceneTag() >= kSceneMain;
  // This may empty the very record that kept was taken from, which is why the handler passes in
  // its own copy.
  logic.serverRecord() = {};  // or the next results would move him there
  // A running game whose player still awaits a record can't simply carry on, so the kept account
  // takes the way of merge().
  if (isPlaying && awaitsRecord(player)) return merge(kept);
  if (isPlaying) logic.setIsLogin(true);
  if (LoadDataScene* loading = LoadDataScene::find()) loading->removeFromParent();

  // A blank player with a name would be taken for the one whom the next login is to bring.
  if (!awaitsRecord(player)) {
    player.setId(kept.getId());
    player.setWxId(kept.getWxId());
    player.setName(kept.getName());
    player.setWxHead(kept.getWxHead());
    player.setSessionkey(kept.getSessionkey());
  }
  sendAs(player);
}

}  // namespace

void MergeUserTip::show() {
  const engine::Scene* scene = SceneManager::getInstance()->getRunningScene();
  if (scene && !scene->childByTag(kMergeTipTag)) addToScene(create(), 100, kMergeTipTag);
}

void MergeUserTip::withdraw() {
  if (engine::Scene* scene = SceneManager::getInstance()->getRunningScene())
    scene->removeChildByTag(kMergeTipTag);
}

bool MergeUserTip::init() {
  if (!BaseDialog::init()) return false;
  if (LoadDataScene* loading = LoadDataScene::find()) loading->stopTimeOut();
  const Ui ui = loadContent("ui/zhhb");

  const PlayerInfo& social = Logic::getInstance()->serverRecord();
  const PlayerInfo& local = Logic::getInstance()->deviceRecord();
  // A tie goes to the social account: 20 against 20 gives false, 21 on the device against 20 gives
  // true.
  const bool localLeads = local.getToplv() > social.getToplv();
  const PlayerInfo& higher = localLeads ? local : social;
  const PlayerInfo& lower = localLeads ? social : local;
  ui.onClick("btn_qd", [this, higher] {
    merge(higher);
    closeLayer();
  });
  // Looks for the record without a social id. If the device has 30 and no such id against 20,
  // higher is kept; if the social account leads with 40, lower is, which is the device's again.
  ui.onClick("btn_qx", [this, kept = higher.getWxId().empty() ? higher : lower] {
    decline(kept);
    closeLayer();
  });

  showHead(ui.image("p_wx"), social.getId(), genIdHash(social.getId()), 80);
  showHead(ui.image("p_yk"), local.getHead(), genIdHash(local.getId()), 66);
  showAccount(ui.part("weixin"), social);
  showAccount(ui.part("youke"), local);
  ui.show("weixin/leads", !localLeads);
  ui.show("youke/leads", localLeads);
  ui.setText("f_1/num", higher.getDiamond());
  ui.setText("f_2/num", countItems(higher, Item::hammer, Item::fiveMoves));
  ui.setText("f_3/num", countItems(higher, Item::smallEnergyDrink, Item::largeEnergyDrink));
  ui.fill("Label_77", {social.getId()});
  return true;
}
