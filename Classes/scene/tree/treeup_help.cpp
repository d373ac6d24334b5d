/*
 * Lets the player pick friends to ask for help with the tree, by giving FriendPicker its texts,
 * its filter and its sending step.
 */
#include "Classes/scene/tree/treeup_help.h"

#include "logic/logic.h"

bool TreeupHelp::init() {
  return FriendPicker::init({.command = Command::askForTreeHelp,
                             .title = "treeup_help_title",
                             .allAsked = "treeup_all_hy_send",
                             .sent = "treeup_send_succ",
                             .hiddenNote = "Image_9"});
}

// A friend whose help is already among the messages is not asked again.
bool TreeupHelp::mayAsk(const std::string& id) const {
  const Logic& logic = *Logic::getInstance();
  return logic.issendtreeup(id) && std::ranges::none_of(logic.msgList.messages, [&id](const auto& message) {
           return message->getType() == Msg::treeHelpGiven && message->getOptid() == id;
         });
}

void TreeupHelp::ask(const std::vector<std::string>& ids) { Logic::getInstance()->nt_treeuphelp(ids); }
