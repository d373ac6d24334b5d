#pragma once

#include <string>

class EvtLayer;
namespace engine {
class Scene;
}

// The screens of other features that the main screen opens by itself; the others go through jumpToScene().
// They have no parent yet, and are null when they can't be made.
namespace hub_screens {

EvtLayer* monthlySignIn(bool quietly);
EvtLayer* loginRewards();
EvtLayer* bindAccount();
EvtLayer* newVersion();
EvtLayer* visitIntroduction();
EvtLayer* skinsIntroduction();
EvtLayer* addFruit();
EvtLayer* addEnergy();
EvtLayer* treeUpgraded();
EvtLayer* treeHouseInvitation(const std::string& messageId, const std::string& friendId);
EvtLayer* bulletComments(const std::string& playerId);
EvtLayer* taskBook();

enum class TeamNews { invitation = 0, rewards = 2 };
EvtLayer* teamPopup(TeamNews news);
engine::Scene* teamTasks();
engine::Scene* teamGroup();
engine::Scene* visit();

void showPushRewards();  // on the running scene, if any wait

}  // namespace hub_screens
