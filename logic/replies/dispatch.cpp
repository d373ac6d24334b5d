/*
 * Applies one network message to the Logic and then empties it. A session error ends the session;
 * a reply with code 0 and a record goes to succeed(), any other reply to fail(). Both find their
 * handler by command number in the families' tables, and only a good reply goes on to its event
 * and callback.
 */
#include <algorithm>

#include "engine/base/text_format.h"
#include "logic/claims.h"
#include "logic/logic.h"
#include "logic/replies/handlers.h"
#include "logic/screen_hooks.h"
#include "net/command_table.h"
#include "net/net.h"

namespace {

using replies::Family;

constexpr Family (*kFamilies[])() = {replies::ofLogin, replies::ofAccount, replies::ofFriends,
                                     replies::ofTrees, replies::ofTasks,   replies::ofShops,
                                     replies::ofRanks, replies::ofEvents};

// Local messages have higher numbers than any command.
bool isReply(int what) { return what >= Command::none && what < Message::kTaskDone; }

// The families are asked in the order of kFamilies and the first match wins. The pointer stays
// valid after the temporary Family is gone, as the span only views the family's table.
template <class Handler>
const Handler* handlerOf(int command, std::span<const Handler> Family::*kind) {
  for (const auto family : kFamilies) {
    const std::span<const Handler> handlers = family().*kind;
    const auto handler = std::ranges::find(handlers, command, &Handler::command);
    if (handler != handlers.end()) return &*handler;
  }
  return nullptr;
}

void endSession(Logic& logic, int error) {
  if (error == Command::sessionNotLoggedIn) {
    if (!logic.getIsLogin()) return;
    logic.cleanLocalInfo();
  }
  Net::getInstanse()->clean();
  Logic::backToTitle();
  screenHooks().showtip(engine::fillText("cmd_error_%d", {error % 10}));
}

// The event's listeners come first and then whoever asked; both see the reply applied.
void succeed(Logic& logic, Message& message) {
  // Read before the handler, which may change the reply, and paid after it, so that a record the
  // handler replaces can't undo the payment. A quiet ending is paid too.
  const std::vector<Claim> taken = claims::takenBy(logic, message);
  const replies::Handler* handler = handlerOf(message.what, &Family::good);
  const replies::Ending value = handler ? handler->apply(logic, message) : replies::kDone;
  claims::payTaken(logic, taken);
  if (!value) return;
  logic.dispatchEvent(message.what, *value);
  if (message.callback) message.callback(0);
}

void fail(Logic& logic, const Message& message) {
  // Only a positive code is the server's own refusal; after -400 or 0 the claims are left alone.
  if (message.code > 0) claims::refusedBy(message);
  if (const auto* handler = handlerOf(message.what, &Family::failed)) handler->apply(logic, message.code);
}

}  // namespace

void Logic::msgHandler(Message* message) {
  if (!message) return;
  if (isSessionError(message->what)) {
    endSession(*this, message->what);
  } else if (!isReply(message->what)) {
    return;  // the game's own news: later receivers need all of it
  } else if (message->code == 0 && message->obj) {
    succeed(*this, *message);
  } else {
    fail(*this, *message);
  }
  // A reply or session error is used up here, so later receivers find neither record nor callback.
  message->obj = nullptr;
  message->callback = nullptr;
}
