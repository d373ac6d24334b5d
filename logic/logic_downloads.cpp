/*
 * Passes downloads on to NetHead or NetFile by name; a head always reports 1, a file whatever
 * NetFile answers.
 */
#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "logic/logic.h"
#include "net/downloads.h"

int Logic::nt_download_head(const std::string& name, const std::string& url) {
  NetHead::getInstanse()->send_if_noexits(name, url);
  return 1;
}

int Logic::nt_download_file(const std::string& name, const std::string& url) {
  engine::log(engine::fillText("nt_download_file ---   id = %s", {name}));
  return NetFile::getInstanse()->send_if_noexits(name, url);
}
