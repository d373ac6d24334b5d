/*
 * One static dialog serves all callers, and preload() only stores the callback in place of the
 * earlier one.
 */
#include "source/pelora/core/web_dialog.h"

namespace pelora {

WebDialog* WebDialog::getInstance() {
  static WebDialogAndroid dialog;
  return &dialog;
}

void WebDialog::preload(const std::string& /*text*/, const std::function<void(bool)>& callback) {
  callback_ = callback;
}

}  // namespace pelora
