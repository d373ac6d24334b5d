/*
 * Stores the best results in two forms: a packed local text, written and read back, and the
 * server's list, which is only read. Both readers pass each result through canBeTrue() before it
 * is kept. The local reader builds a separate map first, so a text it refuses leaves the known
 * results as they were.
 */
#include "net/records/pass_list_rec.h"

#include "framework/numbers.h"
#include "net/entries.h"
#include "net/packed_integers.h"

namespace {

// One bit of a file can turn over, and the server refuses every upload that holds an impossible result.
bool canBeTrue(const PassRec& result) {
  constexpr int kLastLevel = 100'000, kMostStars = 3;
  return result.getLv() >= 1 && result.getLv() <= kLastLevel && result.getStar() >= 0 &&
         result.getStar() <= kMostStars && result.getScore() >= 0;
}

}  // namespace

bool PassRec::encode(std::string& text) {
  // The order has to match the one in parse(); five numbers of 4 bytes make the 20 of kTextSize.
  text = packIntegers({lv, score, star, passNumb, isUp});
  return true;
}

bool PassRec::parse(const std::string& text) {
  return text.size() == kTextSize && unpackIntegers(text, {&lv, &score, &star, &passNumb, &isUp});
}

bool PassListRec::encode(std::string& text) {
  text = packByLevel(records);
  return true;
}

bool PassListRec::parse(const std::string& text) {
  std::map<int, engine::Held<PassRec>> read;
  if (!unpackByLevel(text, read)) return false;
  std::erase_if(read, [](const auto& each) { return !canBeTrue(*each.second); });
  // A text that is not empty but leaves no result is refused, so that it cannot wipe out the known
  // ones.
  if (read.empty() && !text.empty()) return false;
  records = std::move(read);
  return true;
}

bool PassListRec::parse2(const std::string& text) {
  if (text.empty()) return false;
  records.clear();
  for (const auto& fields : splitEntries(text)) {
    if (fields.size() < 3) continue;
    const auto record = engine::Held<PassRec>::adopt(new PassRec);
    record->setLv(leadingInt(fields[0]));
    record->setStar(leadingInt(fields[1]));
    record->setScore(leadingInt(fields[2]));
    record->setPassNumb(1);
    // This is Upload::accepted, as the server has the result already.
    record->setisUp(1);
    if (canBeTrue(*record)) records.emplace(record->getLv(), record);
  }
  return true;
}

PassRec* PassListRec::findPassrec(int lv) const {
  const auto found = records.find(lv);
  return found == records.end() ? nullptr : found->second.get();
}
