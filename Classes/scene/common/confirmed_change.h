#pragma once

#include <functional>

namespace engine {
class Node;
}

// A change that counts only once the server has it: sends, lets the player wait behind the busy page, and
// applies it when the awaited SubmitState has come. Without an answer the page gives up and nothing is
// applied. The page lies on the screen, and goes with it; without one, on the running scene.
void confirmChange(int awaitedState, const std::function<void()>& send, const std::function<void()>& apply,
                   engine::Node* screen = nullptr);
