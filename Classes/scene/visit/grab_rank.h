#pragma once

namespace engine {
class ListView;
}

// Appends a row for each who grabbed from the player's tree, the greediest first. The ranking ends at the
// first who is neither the player nor a friend.
void fillGrabRank(engine::ListView& list);
