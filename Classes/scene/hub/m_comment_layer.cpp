/*
 * A dialog that asks for a rating and opens the comment page on request. init() refuses before it
 * loads any content, so a dialog that isn't wanted costs little.
 */
#include "Classes/scene/hub/m_comment_layer.h"

#include "engine/files/key_value_store.h"
#include "framework/call_helper.h"
#include "framework/names/items.h"
#include "framework/names/switches.h"
#include "logic/logic.h"

bool MCommentLayer::init() {
  if (!BaseDialog::init()) return false;
  const Logic& logic = *Logic::getInstance();
  if (!logic.buttonControl.isOpen(Switch::reviewDialog) || logic.gettoolnum(Item::reviewMark) > 0)
    return false;
  const Ui ui = loadContent("ui/wxhp");
  ui.onClick("btn_guanbi_0", [this] { closeLayer(); });
  ui.onClick("btn_go", [] {
    // Stored and saved before the player is sent away from the game.
    engine::settings().setBoolean("GoComment", true);
    engine::settings().save();
    CallHelper::openComment();
  });
  return true;
}

void MCommentLayer::initEvt() {
  onEvent(Event::closeReviewDialog, [this](int) { closeLayer(); });
}
