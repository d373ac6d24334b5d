/*
 * Turns the shared friend picker into the dialog that asks for lives: init() supplies its command
 * and texts, and the overrides decide who may be asked and send the request. ask() sets asked_,
 * which onExit() reads afterwards.
 */
#include "Classes/scene/lives/enegy_help.h"

#include "Classes/scene/tree/tree_screens.h"
#include "logic/logic.h"

bool EnegyHelp::init() {
  return FriendPicker::init({.command = Command::askForLives,
                             .title = "picker_lives_title",
                             .allAsked = "enegy_all_hy_send",
                             .sent = "enegy_send_succ",
                             .hiddenNote = "Image_9_0"});
}

void EnegyHelp::onExit() {
  FriendPicker::onExit();
  // Leaving without having asked sends no event.
  if (asked_) Logic::getInstance()->dispatchEventDelay(Event::friendsAskedForLives, 0);
}

bool EnegyHelp::mayAsk(const std::string& id) const { return Logic::getInstance()->isreqenegy(id); }

void EnegyHelp::ask(const std::vector<std::string>& ids) {
  Logic::getInstance()->nt_enegyhelp(ids);
  asked_ = true;
  Logic::getInstance()->dailyTaskCout(static_cast<int>(ids.size()), 10, "");
}

void askForLivesOrAddFriends(int z) {
  // An empty friend map leads to the dialog for adding friends instead.
  const bool hasFriends = !Logic::getInstance()->friends.playerMap.empty();
  EvtLayer::addToScene(hasFriends ? EnegyHelp::create() : treeScreens::addFriends(), z, 0);
}
