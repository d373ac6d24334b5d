/*
 * Sends the player's event records to the server again and carries lives not yet credited over
 * into a new stay.
 */
#include "logic/own_records.h"

#include "framework/names/commands.h"
#include "framework/names/items.h"
#include "logic/after_reply.h"
#include "logic/logic.h"

void submitOwnRecord(Logic& logic, int awaitedState) {
  if (awaitedState == SubmitState::activity) logic.nt_HdDataSubmit();
  if (awaitedState != SubmitState::juiceEvent) return;
  logic.actionInfo.setDataChange(true);
  logic.nt_subtmitActivity();
}

void submitChangedRecords(Logic& logic) {
  logic.nt_subtmitActivity();
  if (logic.actionData.getDataChange()) logic.nt_HdDataSubmit();
  if (logic.fxBase.getDataChange()) logic.nt_FxDataSubmit(false);
}

void keepWaitingLives(Logic& logic) {
  // The id is copied now, as logic.player may be somebody else when the reply comes; the lives are
  // then dropped.
  const auto keep = [&logic, player = logic.player.getId()](int record, int item, int lives) {
    if (lives < 1) return;
    afterReply(logic, record, [&logic, player, item, lives](int) {
      if (logic.player.getId() == player) logic.addtool(item, lives, false, 0);
    });
  };
  keep(Command::juiceData, Item::juiceLife, logic.getHdAddLife());
  keep(Command::sideLineData, Item::sideLineLife, logic.getFxAddLife());
  // Cleared once the handlers hold their own copies, so a second call does not add the same lives
  // again.
  logic.setHdAddLife(0);
  logic.setFxAddLife(0);
}

void forgetActivity(Logic& logic) {
  logic.actionData = {};
  logic.setHd_GetData(false);
}
