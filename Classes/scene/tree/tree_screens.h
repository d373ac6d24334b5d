#pragma once

#include <string>

class BaseDialog;
class PlayerInfo;
namespace engine {
class Node;
}

// The screens of other features that the trees open. What is made may be null.
namespace treeScreens {

// The dialog before a level, on the main screen's scene.
void openLevel(int level, float delay, int tag);
BaseDialog* loginCalendar();
BaseDialog* monthlySignIn();
engine::Node* decorationsIntroduction(int nextLevel);
engine::Node* diamondShop();
engine::Node* moreFruit(int needed);
engine::Node* addFriends();
engine::Node* friends();

// The bubble of a head. Without a record it is one on the player's own tree.
engine::Node* headDetail(const std::string& id, PlayerInfo* record);
void dismissHeadDetail(engine::Node& bubble);

}  // namespace treeScreens
