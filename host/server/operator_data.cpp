/*
 * Holds the operator's JSON three times: as written, and resolved for each of the two languages.
 * The constructor, change() and setFilesAddress() all lead to use(), which checks the data before
 * it replaces anything, so a refused change leaves the old data in force. Changes apply to the
 * written form, because the resolved ones have lost the other language and the "{files}" marks.
 */
#include "host/server/operator_data.h"

#include <stdexcept>
#include <utility>

#include "engine/files/file_source.h"

namespace host {

namespace {

// The last two arguments make bad JSON throw, and let comments pass.
json parseWithComments(const std::string& text) { return json::parse(text, nullptr, true, true); }

void require(bool holds, const std::string& what) {
  if (!holds) throw std::runtime_error(what);
}

void checkTurntable(const json& prizes) {
  constexpr size_t kCells = 8;
  require(prizes.size() == kCells, "\"turntable\" must have eight prizes");
  for (const char* chance : {"prob_free", "prob_diamond"}) {
    int64_t sum = 0;
    // A prize without the member counts as 0, so it may be left out where a prize can't be won.
    for (const json& prize : prizes) sum += numberIn(prize, chance);
    require(sum == 100, std::string("the turntable's \"") + chance + "\" must add up to 100");
  }
}

void check(const json& data) {
  // A missing path gives null, which then fails the test of its kind with a clear text. On
  // anything but an object value() would throw by itself, so that is tested first.
  const auto at = [&data](const char* path) { return data.value(json::json_pointer(path), json()); };
  require(data.is_object(), "it must be an object");
  for (const char* path : {"/switchesOff", "/buttons", "/notices", "/posts", "/giftWindows", "/reviveOffers",
                           "/turntable", "/tree/multipliers", "/neighbours"})
    require(at(path).is_array(), std::string(path) + " must be a list");
  for (const char* path : {"/share", "/timedTask", "/sideLine", "/teams", "/juiceEvent"})
    require(at(path).is_object(), std::string(path) + " must be an object");
  for (const char* path : {"/timedTask/days", "/activity/cycles", "/activity/cycleDays"})
    require(at(path).is_number_integer() && at(path) >= 1 && at(path) <= 99,
            std::string(path) + " must be 1 to 99");
  // Has to follow the loops above: [] on a constant object needs the key to be there.
  checkTurntable(data["turntable"]);
  for (const json& multiplier : data["tree"]["multipliers"])
    require(numberIn(multiplier, "times") >= 1 && numberIn(multiplier, "weight") >= 1,
            "a multiplier needs \"times\" and \"weight\" above 0");
}

void resolve(json& value, const char* language, const std::string& filesAddress) {
  constexpr std::string_view kFiles = "{files}";
  // For "en", {"zh": "A", "en": "B"} becomes "B". An object without the language stays as it is.
  // The copy is made first, since the member lies inside the value that it replaces.
  if (value.is_object() && value.contains(language)) value = json(value[language]);
  if (value.is_structured())
    for (json& member : value) resolve(member, language, filesAddress);
  // Only a mark at the very start counts, and what follows it stays.
  if (auto* text = value.get_ptr<std::string*>(); text && text->starts_with(kFiles))
    text->replace(0, kFiles.size(), filesAddress);
}

}  // namespace

OperatorData::OperatorData(const std::string& file) {
  const auto text = engine::readFile(file);
  require(text.has_value(), "it can't be read");
  use(parseWithComments(*text));
}

void OperatorData::change(const std::string& changes) {
  json changed = written_;
  // A merge patch replaces lists as a whole and removes members given as null. Removing one that
  // check() demands makes the change fail.
  changed.merge_patch(parseWithComments(changes));
  use(std::move(changed));
}

void OperatorData::setFilesAddress(std::string address) {
  filesAddress_ = std::move(address);
  // Resolves anew from the written form, as the marks are gone from the other two.
  use(written_);
}

void OperatorData::use(json written) {
  check(written);
  chinese_ = english_ = written_ = std::move(written);
  resolve(chinese_, "zh", filesAddress_);
  resolve(english_, "en", filesAddress_);
}

}  // namespace host
