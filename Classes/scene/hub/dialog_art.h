#pragma once

namespace engine {
class Node;
}

// Loads the large pictures of the dialogs that players open most, so that these open without a hitch: one a
// frame, from two seconds after the main screen has come on stage.
void loadDialogArt(engine::Node& mainScreen);
