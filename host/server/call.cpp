/*
 * Turns the members of a request into checked values, and keeps small JSON states per player in
 * the database. Bad input ends the request by a thrown Refusal, so a handler never goes on with
 * half-read data. Numbers that come as text share one parser, which marks failure with a value
 * below 0; idOf turns that into 0, while countsOf refuses it.
 */
#include "host/server/call.h"

#include <charconv>
#include <limits>

#include "host/server/wire.h"

namespace host {

namespace {

// Below 0 for a text that is not a number from end to end.
template <class Number>
Number wholeNumber(const std::string& text) {
  Number number = 0;
  // from_chars stops at the first character that doesn't fit, so "12x" leaves end before the x and
  // gives -1, as do an empty text and an overflow.
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? number : -1;
}

std::string checked(std::string text, size_t longest) {
  refuseUnless(text.size() <= longest && text.find('\0') == text.npos, Refusal::malformed);
  return text;
}

}  // namespace

std::string Call::text(const char* key, size_t longest) const { return checked(textIn(body, key), longest); }
std::string Call::header(const char* key) const { return checked(textIn(envelope, key), kShortText); }

int Call::number(const char* key) const {
  const auto member = body.find(key);
  if (member == body.end()) return 0;
  using Limits = std::numeric_limits<int>;
  // The range is compared as a double, which holds both limits of int exactly. Without it get<int>
  // would silently cut a larger number, 4294967297 to 1.
  refuseUnless(member->is_number_integer() && member->get<double>() >= Limits::min() &&
                   member->get<double>() <= Limits::max(),
               Refusal::malformed);
  return member->get<int>();
}

int Call::count(const char* key) const {
  const int value = number(key);
  refuseUnless(value >= 0, Refusal::malformed);
  return value;
}

PlayerId Call::other() const {
  const PlayerId player = db.number("SELECT id FROM players WHERE id = ?1", {idOf(text("optid"))});
  refuseUnless(player != 0, Refusal::unknown);
  return player;
}

std::vector<int64_t> Call::ids(const char* key, char between) const {
  std::vector<int64_t> all;
  for (const std::string& part : split(text(key, kLongText), between)) all.push_back(idOf(part));
  return all;
}

json Call::record(const char* name) const {
  const json row = db.row("SELECT value FROM records WHERE player = ?1 AND name = ?2", {me, name});
  return row.is_null() ? json::object() : json::parse(textIn(row, "value"));
}

void Call::keepRecord(const char* name, const json& value) const {
  // An equal value leaves the stored row untouched.
  db.change(
      "INSERT INTO records VALUES (?1, ?2, ?3) "
      "ON CONFLICT DO UPDATE SET value = excluded.value WHERE value <> excluded.value",
      {me, name, wire::textOf(value)});
}

int64_t idOf(const std::string& text) { return std::max<int64_t>(wholeNumber<int64_t>(text), 0); }

std::vector<std::string> split(const std::string& text, char between) {
  std::vector<std::string> parts;
  for (size_t start = 0; start < text.size();) {
    // After the last separator find gives npos, which min cuts to the size, so the loop ends. In
    // "a##b" the second # is found at start itself, and the empty part is skipped.
    const size_t end = std::min(text.find(between, start), text.size());
    if (end > start) parts.push_back(text.substr(start, end - start));
    start = end + 1;
  }
  return parts;
}

std::vector<int> countsOf(const std::string& text, char between) {
  std::vector<int> counts;
  for (const std::string& part : split(text, between)) {
    counts.push_back(wholeNumber<int>(part));
    refuseUnless(counts.back() >= 0, Refusal::malformed);
  }
  return counts;
}

}  // namespace host
