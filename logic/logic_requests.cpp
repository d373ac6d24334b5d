/*
 * Sends simple requests to the server, one of them only while its data is empty, and preloads or
 * shows the notice page, whose arrival is told by a delayed event.
 */
#include "logic/logic.h"
#include "net/requests/account_requests.h"
#include "net/requests/progress_requests.h"
#include "source/pelora/core/notices.h"
#include "source/pelora/core/web_dialog.h"

void Logic::nt_buttoncontrol() {
  if (buttonControl.switches.empty()) ButtonControlReq().send(false);
}

bool Logic::nt_main_button() {
  // An empty list with any other error value sends nothing, and the caller gets false.
  const bool isMissing = buttonState.buttons.empty() && buttonState.getError() == -1;
  if (isMissing) MainButtonReq().send(false);
  return isMissing;
}

void Logic::nt_config() { ConfigReq().send(false); }
void Logic::nt_configrevive() { ConfigReviveReq().send(false); }
void Logic::nt_getPostInfo() { PostReq().send(false); }

void Logic::nt_preload_notice() {
  const std::string headline = pelora::getNoticeHeadline();
  if (headline.empty()) return;
  pelora::WebDialog::getInstance()->preload(headline, [this](bool isLoaded) {
    if (isLoaded) dispatchEventDelay(Event::noticePreloaded, 0);
  });
}

void Logic::nt_show_notice() { pelora::WebDialog::getInstance()->show(); }
