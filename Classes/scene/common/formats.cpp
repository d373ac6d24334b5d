/*
 * Turns names, numbers and spans of seconds into short texts for labels. Names are cut by the room
 * they take, where a character of several bytes counts double; times are split by whole-number
 * division and filled into a pattern, which is either fixed here or fetched with getzhstr.
 */
#include "Classes/scene/common/evt_layer.h"
#include "Classes/scene/common/text_limit.h"
#include "logic/logic.h"

namespace {

constexpr int kMinute = 60;
constexpr int kHour = 3600;
constexpr int kDay = 86400;

// The length of the character that begins with this byte; 0 for a byte from the middle of one.
size_t bytesOfCharacter(unsigned char lead) {
  if (lead < 0x80) return 1;
  if (lead < 0xc0) return 0;
  if (lead < 0xe0) return 2;
  if (lead < 0xf0) return 3;
  if (lead < 0xf8) return 4;
  return lead < 0xfc ? 5 : 6;
}

// Hours are not wrapped into days: 90061 seconds give 25, 1 and 1.
std::string fillHms(std::string_view pattern, int64_t seconds) {
  return engine::fillText(pattern, {seconds / kHour, seconds % kHour / kMinute, seconds % kMinute});
}

}  // namespace

// The limit counts wide characters. A limit of 5 makes room for 10, which ten one-byte characters
// or five longer ones use up; the suffix comes on top of that.
std::string EvtLayer::cutString(const std::string& text, int limit, const std::string& suffix) {
  size_t kept = 0;
  for (int64_t room = 2 * int64_t{limit}; kept < text.size();) {
    const size_t bytes = bytesOfCharacter(text[kept]);
    room -= bytes == 1 ? 1 : 2;
    // Also stops at a stray middle byte and at a character whose bytes would run past the end of
    // the text.
    if (bytes == 0 || bytes > text.size() - kept || room < 0) break;
    kept += bytes;
  }
  return kept < text.size() ? text.substr(0, kept) + suffix : text;
}

void EvtLayer::setTxtName(engine::AnyText* text, const std::string& name, const std::string& fallback,
                          int limit) {
  if (Logic::isEn() && limit == 5) limit = 4;
  if (text) text->setText(cutString(name.empty() ? fallback : name, limit, "..."));
}

void EvtLayer::setTxtNumber(engine::AnyText* text, int value) {
  if (text) text->setText(std::to_string(value));
}

// 5400 seconds give 1h:30m, and 3600 just 1h.
std::string EvtLayer::totimestr_1(int seconds) {
  if (seconds < kMinute) return "";
  const int hours = seconds / kHour, minutes = seconds % kHour / kMinute;
  if (hours == 0) return engine::fillText("%dm", {minutes});
  return engine::fillText(minutes == 0 ? "%dh" : "%dh:%dm", {hours, minutes});
}

std::string EvtLayer::totimestr_dhms(unsigned seconds) {
  if (seconds < kHour) return engine::fillText("%02d:%02d", {seconds / kMinute, seconds % kMinute});
  if (seconds < kDay) return fillHms("%02d:%02d:%02d", seconds);
  return limitedTo(
      63, engine::fillText(getzhstr("fruitshop_reset_time"), {seconds / kDay, seconds % kDay / kHour,
                                                              seconds % kHour / kMinute, seconds % kMinute}));
}

std::string EvtLayer::enegytimetip(int kind) {
  const Logic& logic = *Logic::getInstance();
  // Answered before the test for full energy, so this countdown shows even when nothing is left to
  // refill.
  if (kind == 3) return fillHms("%02d:%02d:%02d", static_cast<int64_t>(logic.getUnlimitedEnegyRemainTime()));
  const int untilFull = logic.getenegyremaindt();
  if (untilFull == 0) return getzhstr("enegy_full_all");
  if (kind == 2) {
    const int64_t untilNext = int64_t{logic.getEnegyResetDt()} - logic.getEnegyDt();
    return engine::fillText("%02d:%02d +1", {untilNext / kMinute, untilNext % kMinute});
  }
  return kind == 1 ? fillHms(getzhstr("enegy_full_time"), untilFull) : "";
}
