/*
 * Reads the replies about login, signing in and the main screen's buttons and switches. Most of
 * the work is field mapping; the methods written out here complete the player's record, look
 * inside the reply's body or put buttons in order. isOpen joins a switch with the player's level
 * from Logic.
 */
#include "net/replies/account_replies.h"

#include <rapidjson/document.h>

#include <algorithm>
#include <tuple>

#include "framework/names/switches.h"
#include "framework/numbers.h"
#include "logic/logic.h"

READS_ITS_FIELDS(WxDataRsp)
READS_ITS_FIELDS(SignReqResult)
READS_ITS_FIELDS(TimeRsp)
READS_ITS_FIELDS(ButtonPlace)
READS_ITS_FIELDS(ButtonControlRsp)

bool LoginRsp::parsejson(JsonValue& value) {
  if (!fields::readJson(*this, value)) return false;
  // These setters must follow readJson, which fills player itself. An fxtoplv of 12 gives a top
  // level of 13.
  player.setFxtoplv(sumWithin(fxtoplv, 1));
  player.setSessionkey(sessionkey);
  player.setLastLoginTime(lastlogintime);
  player.setContsign(contsign);
  return true;
}

bool SignRspInfo::parsejson(JsonValue& value) {
  JsonValue* counters = findMember(value, TAG_body);
  isKnown = counters != nullptr;
  return isKnown && fields::readJson(*this, *counters);
}

bool ButtonStateRsp::parsejson(JsonValue& value) {
  buttons.clear();
  JsonValue data;
  if (getJsonArray(value, "data", data)) fields::readArray(buttons, data);
  // The lambda takes the button by reference because tie keeps references to its fields.
  std::ranges::sort(buttons, {}, [](const ButtonPlace& button) {
    return std::tie(button.boxpos, button.mainpos, button.iconid);
  });
  return true;
}

int ButtonControlRsp::getNum(int n) const {
  // With switches {1, 0}, n = 2 gives 0, and n = 0 or 3 gives -1.
  return n >= 1 && static_cast<size_t>(n) <= switches.size() ? switches[static_cast<size_t>(n) - 1] : -1;
}

bool ButtonControlRsp::isOpen(int n) const {
  if (getNum(n) != 1) return false;
  const int level = Logic::getInstance()->player.getToplv();
  if (n == Switch::decorations) return level >= 13;
  if (n == Switch::visitFriends || n == Switch::grabFruit) return level >= 25;
  return true;
}
