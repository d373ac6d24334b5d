#pragma once

#include "engine/stage/node.h"

// The UI files whose node "fruit" shows how a piece lands: the usual way (putong), and as a drop (shuidi).
inline constexpr char kUsualLanding[] = "res/putong.csb";
inline constexpr char kDropLanding[] = "res/shuidi.csb";

// Takes the stretch of a fall from a node and lets it bounce on its bottom edge, where its anchor is for
// that time. The bounce gives way to any other action on the node but a shake, and however it ends, the node
// has its own anchor and scale 1 again. It has no tag, so the board waits for it before it comes to rest.
void playLanding(engine::Node* node, const char* file);
