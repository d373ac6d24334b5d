#pragma once

// Raises the player's tree by one level, if it may rise, and tells whether it did. The caller takes the
// price, if there is one, and then raises Event::treeUpgraded.
bool upgradeTree();

// What happens when the player wants the tree's next level: with enough stars the main screen is told to
// upgrade it, else TreeupTip shows the other ways, unless it is open already.
enum class UpgradeOffer { now, queued };  // queued: among the main screen's popups
void offerTreeUpgrade(UpgradeOffer how);
