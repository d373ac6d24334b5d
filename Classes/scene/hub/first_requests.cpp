#include "Classes/scene/hub/first_requests.h"

#include "Classes/scene/visit/quick_messages.h"
#include "engine/stage/node.h"
#include "logic/logic.h"
#include "net/proto_base.h"

namespace {

// Not every login raises an event, so this looks each second. The timer is Logic's: the player may be in a
// level.
void onceInSession(const char* key, void (*ask)(Logic&)) {
  Logic& logic = *Logic::getInstance();
  const auto tryNow = [&logic, key, ask](float) {
    if (!ProtoBase::mayBeSent()) return;
    logic.timerNode->unschedule(key);
    ask(logic);
  };
  logic.timerNode->schedule(key, engine::TimerPlan::every(1), tryNow);
  tryNow(0);
}

}  // namespace

void askForTreeAndFriends() {
  onceInSession("ask_for_tree_and_friends", [](Logic& logic) {
    logic.nt_HdActivityConfig();
    logic.nt_getActivityMedal();  // before the juice event's record, which a timer asks for
    logic.nt_fruitinfo("");
    logic.nt_buttoncontrol();
    logic.nt_getPostInfo();
    logic.nt_lybget(0, logic.player.getId(), 1, false);
    logic.nt_grabrecord(logic.player.getId(), 1);
    logic.nt_friends_treetime();
    logic.nt_friendlist_ifneed();
    logic.nt_msglist();
    logic.nt_XtPost();
  });
}

void askForOffers() {
  onceInSession("ask_for_offers", [](Logic& logic) {
    logic.nt_autofriendlist({}, true);
    logic.nt_chargelist();
    logic.nt_config();
    logic.nt_configrevive();
    logic.nt_dzp();
    logic.nt_main_button();
    if (!Logic::isEn() || !logic.isBindedWx()) return;
    logic.nt_UpdateSocialFriendInfo();
    logic.nt_UpdateSocialInviteInfo();
  });
}

void loadLybQuick() {
  Logic::getInstance()->textMapA.replace(readQuickMessages(QuickFamily::ownBoard));
  Logic::getInstance()->textMapB.replace(readQuickMessages(QuickFamily::friendsBoard));
}
