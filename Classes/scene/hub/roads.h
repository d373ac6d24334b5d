#pragma once

#include <string>

// The ways to the team tasks and to a friend's tree. Other screens only ask the server or raise an event; the
// main screen, which is always there, hears the answer and changes the scene.
namespace roads {

void followTeamTasks();  // the server has told where the player stands: to his rewards, his team or the list
void leaveTeam();
void showTeamInvitation();

void prepareVisit(const std::string& friendId);  // Event::openVisit follows when his tree is known
void openVisit();                                // as soon as his board and his visitors are known too

}  // namespace roads
