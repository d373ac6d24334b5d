/*
 * Keeps a book for each social account with the goods that the player may have, in several
 * versions where a lost reply, a kill or a logout leaves open what he kept. Certain gains and
 * costs go into every version of the current book, while a doubtful loss adds versions beside the
 * old ones. check() passes when one version matches the game, then shrinks the book to what the
 * game has, so the next check starts from there. Answers have to be read before a check or a
 * logout, or their goods are missing.
 */
#include "tests/ledger/ledger.h"

#include <algorithm>
#include <iterator>
#include <sstream>
#include <utility>

#include "engine/base/clock.h"
#include "engine/base/text_format.h"
#include "framework/names/commands.h"
#include "logic/claims.h"
#include "logic/logic.h"

namespace {

constexpr int64_t kUnsavedSeconds = 6;

int64_t levelsIn(const Goods& goods) {
  return std::ranges::count_if(goods, [](const auto& entry) { return entry.first.starts_with("stars of"); });
}

// Of two accounts he keeps the goods of the one that is further, and from both what is a record.
Goods merged(const Goods& guest, const Goods& account) {
  // On a tie the account wins, as the guest must have more levels, not as many. Fruit and diamonds
  // come from the winner alone; the records below take the higher count of the two.
  Goods all = levelsIn(guest) > levelsIn(account) ? guest : account;
  for (const Goods* one : {&guest, &account})
    for (const auto& [name, count] : *one)
      for (const char* record : {"stars of", "score on", "skin", "paid"})
        if (name.starts_with(record)) all[name] = std::max(all[name], count);
  return all;
}

// "102_60_4_1"
Goods goodsOfOrder(const std::string& userData) {
  std::istringstream numbers(userData);
  Goods goods{{"paid", 600}};
  char separator = 0;
  // The example reads as 60 of item 102 and then 1 of item 4. Each underscore goes into separator,
  // and the end of the text stops the loop.
  for (int id = 0, count = 0; numbers >> id >> separator >> count; numbers >> separator)
    add(goods, goodsOf({{id, count}}));
  return goods;
}

// A line each, and one for the end
std::string textOf(const Goods& goods) {
  std::string text;
  for (const auto& [name, count] : goods) text += std::to_string(count) + ' ' + name + '\n';
  return text + "0 \n";
}

Goods readGoods(std::istream& lines) {
  Goods goods;
  // Only the first space parts count and name, so "3 stars of level 7" gives 3 for "stars of level
  // 7". A good that stands at zero still has its name and doesn't end the list.
  for (std::string line; std::getline(lines, line) && line != "0 ";)
    goods[line.substr(line.find(' ') + 1)] = std::stoll(line);
  return goods;
}

template <class Fits>
Goods takeOut(Goods& goods, Fits fits) {
  Goods taken;
  std::ranges::copy_if(goods, std::inserter(taken, taken.end()), fits);
  std::erase_if(goods, fits);
  return taken;
}

}  // namespace

void Ledger::earn(const Goods& goods) {
  if (goods.empty()) return;
  for (Goods& possible : books_[account_]) add(possible, goods);
  recent_.emplace_back(engine::wallSeconds(), goods);
  add(notUploaded_, goods);
}

void Ledger::read(const std::vector<host::TestServer::Answer>& answers) {
  for (const auto& answer : answers) {
    if (answer.command == Command::submitData && answer.error == 0) readUpload(answer.request);
    const Goods goods = bookings_.read(answer);
    earn(goods);
    // A reply in time settles the matter. Other goods are in the book already, but stay in
    // unheard_ as doubtful until a check or another player id clears them.
    if (answer.isOnTime || goods.empty()) continue;
    add(unheard_, goods);
    Goods booked = goods;
    mayLack(takeOut(booked, [](const auto& entry) { return entry.second < 0; }));  // he pays when he hears
    if (answer.player != logic().player.getId()) mayLack(goods);  // he has moved to another account
  }
}

// It lacks what has yet to fly to its counter, and what came after it had left.
void Ledger::readUpload(const host::JsonText& record) {
  notUploaded_.clear();
  if (books_[account_].empty()) return;
  Tools tools;
  tools.parse(record.text("tools"));
  // What the book's first version has beyond the upload is still to be sent: 50 diamonds against
  // 30 in the record leave 20. A negative count is what he has spent since.
  for (const auto& [name, count] : books_[account_].front())
    if (name.starts_with("item") || name == "fruit" || name == "diamonds" || name == "paid")
      notUploaded_[name] = count;
  add(notUploaded_, goodsOf(tools), -1);
  add(notUploaded_,
      {{"fruit", record.number("fruit")},
       {"diamonds", record.number("diamond")},
       {"paid", record.number("gold")}},
      -1);
}

void Ledger::mayLack(const Goods& goods) {
  if (goods.empty()) return;
  Possible& possible = books_[account_];
  // Walks over a copy, as push_back may move the vector. Each doubt doubles the versions: 10 fruit
  // that may lack 4 become 10 and 6, and a doubt about 3 more makes 10, 6, 7 and 3.
  for (Goods lacking : Possible(possible)) {
    add(lacking, goods, -1);
    possible.push_back(lacking);
  }
}

void Ledger::mayLackSomeOf(const Goods& goods) {
  for (const auto& one : goods) mayLack({one});
}

void Ledger::addAccount(const std::string& account, int levels) {
  Goods goods;
  for (int level = 1; level <= levels; ++level) goods["stars of level " + std::to_string(level)] = 3;
  books_[account] = {goods};
}

void Ledger::closeOrder(bool isPaid) {
  if (orders_.empty()) return;
  if (isPaid) earn(goodsOfOrder(orders_.front()));
  orders_.pop_front();
}

void Ledger::addLives(int count) { lives_.add(count, engine::wallSeconds()); }

void Ledger::addUnlimitedLives(int hours) {
  // New hours are joined to the end of those still running: 2 hours with 1 left last 3 hours from
  // now.
  lives_.unlimitedUntil = std::max(lives_.unlimitedUntil, engine::wallSeconds()) + 3600 * hours;
}

void Ledger::noteKill() {
  forgetLives();
  Possible& possible = books_[account_];
  const Possible whole = possible;
  Goods lost;
  // Losses add up from the newest gain backwards, each sum taken from the book as it was. With 100
  // fruit, of which 20 came 2 seconds ago and 10 came 5 seconds ago, 80 and 70 join the 100. An
  // older gain is not lost without the newer ones.
  for (; !recent_.empty() && recent_.back().first > engine::wallSeconds() - kUnsavedSeconds;
       recent_.pop_back()) {
    add(lost, recent_.back().second);
    for (Goods goods : whole) {
      add(goods, lost, -1);
      possible.push_back(goods);
    }
  }
  recent_.clear();
}

void Ledger::noteLogout() {
  noteNewPhone();
  // noteNewPhone has just taken the chests out of the book, so they must leave this list too, or
  // they would be subtracted twice.
  Goods left = withoutChests(std::exchange(notUploaded_, {}));
  // What he has claimed may still come to light when he is back.
  Goods claimed;
  for (const auto& [name, count] : unheard_)
    if (left.contains(name)) claimed[name] = std::min(count, left.at(name));
  add(left, claimed, -1);
  mayLackSomeOf(claimed);
  // Each of these has a request of its own. Of the rest, an upload may know what he has spent, and not what
  // he has got since.
  for (const char* kind : {"stars of", "score on", "skin", "paid"})
    mayLack(takeOut(left, [kind](const auto& entry) { return entry.first.starts_with(kind); }));
  mayLack(takeOut(left, [](const auto& entry) { return entry.second < 0; }));
  mayLack(left);
}

void Ledger::noteLesson() {
  if (const auto fruit = unheard_.find("fruit"); fruit != unheard_.end()) mayLack({*fruit});
}

// The crown is ripe again, another month has begun.
void Ledger::noteNewDay() {
  if (claims::isNoted(logic(), Claim::harvest) || claims::isNoted(logic(), Claim::calendarDay))
    mayLack(unheard_);
}

void Ledger::noteNewPhone() {
  forgetLives();
  for (auto& [account, possible] : books_) std::ranges::transform(possible, possible.begin(), withoutChests);
}

void Ledger::noteBinding(const std::string& account) {
  phoneAccount_ = account;
  books_.try_emplace(account, books_[""]);  // the server has that much of him, whether he hears of it or not
}

void Ledger::noteWhoHeIs() {
  const std::string id = logic().player.getId();
  const std::string account = logic().player.getWxId();
  // The first id that he gets is no change, and neither is an empty one; playerId_ keeps the last
  // that was known.
  const bool isAnother = !id.empty() && id != playerId_ && !playerId_.empty();
  if (isAnother) {  // also when a login's reply was lost, for the server then makes a new guest
    bookings_.move(playerId_, id);
    forgetLives();
    mayLackSomeOf(std::exchange(unheard_, {}));  // nobody can ask for it any more
  }
  if (!id.empty()) playerId_ = id;
  if (account_.empty() && !account.empty()) moveTo(account, isAnother);
  if (isAnother)
    for (const Goods& goods : Possible(books_[account_])) books_[account_].push_back(withoutChests(goods));
}

void Ledger::moveTo(const std::string& account, bool isAnother) {
  // Both books are emptied first, then each guest version is paired with each of the account's: 2
  // and 3 make 6. If the account's book was empty, no pair arises, and check() will accept
  // whatever another player has.
  const Possible ofAccount = std::exchange(books_[account], {}), ofGuest = std::exchange(books_[""], {});
  for (const Goods& own : ofGuest)
    for (const Goods& theirs : ofAccount) books_[account].push_back(merged(own, theirs));
  // With the same player id it is the guest himself who was bound, so his versions go over
  // unmerged.
  if (!isAnother) books_[account] = ofGuest;
  books_.erase("");
  account_ = account;
}

std::string Ledger::check() {
  if (logic().player.getWxId() != account_) return "he is no longer " + account_;
  const Goods owned = goodsOfPlayer(), opened = withOpenChests(owned);
  Possible& possible = books_[account_];
  // An empty book matches anything, which lets a first check take over what the game has.
  const bool isRight = possible.empty() || std::ranges::count(possible, opened, withOpenChests) > 0;
  std::string wrong = isRight ? "" : difference(withOpenChests(possible.front()), opened);
  // The server's list of payments may bring their sum back later.
  const auto paid = [](const Goods& goods) { return goods.contains("paid") ? goods.at("paid") : 0; };
  const int64_t everPaid = possible.empty() ? 0 : paid(std::ranges::max(possible, {}, paid));
  possible = {owned};
  // This version differs in the sum of payments alone, so that the next check accepts either.
  if (everPaid > paid(owned)) (possible.emplace_back(owned))["paid"] = everPaid;
  unheard_.clear();
  const auto unlimitedUntil = static_cast<int64_t>(logic().getUnlimittime());
  // Time that would have run out by now is not missed, and while the lives are unknown nothing is
  // reported.
  if (const int64_t lacking = lives_.unlimitedUntil - std::max(unlimitedUntil, engine::wallSeconds());
      lives_.seconds >= 0 && lacking > 0)
    wrong += engine::fillText(" unlimited lives: %d seconds fewer", {lacking});
  lives_.unlimitedUntil = unlimitedUntil;
  const int64_t noted = lives_.seconds / LifeClock::kSecondsOfOne;
  if (!lives_.agreesWith(logic().player.getEnegy(), engine::wallSeconds()))
    wrong += engine::fillText(" lives: %d, after %d", {logic().player.getEnegy(), noted});
  return wrong + bookings_.check();
}

std::string Ledger::text() const {
  std::ostringstream text;
  // of() reads in this same order. The orders share a line with the life clock, parted by spaces,
  // so none may contain one. recent_ is not written, so a kill in the next run can't cost what was
  // earned in this one.
  text << bookings_.text() << account_ << '\n'
       << playerId_ << '\n'
       << phoneAccount_ << '\n'
       << lives_.seconds << ' ' << lives_.time << ' ' << lives_.unlimitedUntil;
  for (const std::string& order : orders_) text << ' ' << order;
  text << '\n' << textOf(unheard_) << textOf(notUploaded_);
  for (const auto& [account, possible] : books_)
    for (const Goods& goods : possible) text << account << '\n' << textOf(goods);
  return text.str();
}

Ledger Ledger::of(const std::string& text) {
  Ledger ledger;
  std::istringstream lines(text);
  std::string line;
  ledger.bookings_.parse(lines);
  std::getline(lines, ledger.account_);
  std::getline(lines, ledger.playerId_);
  std::getline(lines, ledger.phoneAccount_);
  std::getline(lines, line);
  std::istringstream words(line);
  words >> ledger.lives_.seconds >> ledger.lives_.time >> ledger.lives_.unlimitedUntil;
  ledger.orders_.assign(std::istream_iterator<std::string>(words), {});
  ledger.unheard_ = readGoods(lines);
  ledger.notUploaded_ = readGoods(lines);
  while (std::getline(lines, line)) ledger.books_[line].push_back(readGoods(lines));
  return ledger;
}
