#pragma once

#include <functional>

#include "logic/claims.h"

namespace engine {
class Node;
}

// A change that counts only once the server has it: sends, lets the player wait behind the busy page, and
// applies it when the awaited SubmitState has come. Without an answer the page gives up, and what the game
// had before holds: it is submitted again. The page lies on the screen, and goes with it; without one, on the
// running scene.
void confirmChange(int awaitedState, const std::function<void()>& send, const std::function<void()>& apply,
                   engine::Node* screen = nullptr);

// The same for a reward that the server gives once (logic/claims.h). Its goods are granted, and its record
// marked, whatever becomes of the page; "apply" is for the screen alone. The request takes the callback:
//
//   confirmChange({.kind = Claim::systemMail, .id = id, .goods = items},
//                 [id](claims::Done done) { logic().nt_XtRewardGet(id, std::move(done)); },
//                 [items] { showItems(items); });
void confirmChange(const Claim& claim, const std::function<void(claims::Done)>& request,
                   const std::function<void()>& apply, engine::Node* screen = nullptr);
