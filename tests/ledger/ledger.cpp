#include "tests/ledger/ledger.h"

#include <algorithm>
#include <iterator>
#include <sstream>
#include <utility>

#include "engine/base/clock.h"
#include "engine/base/text_format.h"
#include "framework/names/commands.h"
#include "logic/logic.h"

namespace {

constexpr int64_t kUnsavedSeconds = 6;

int64_t levelsIn(const Goods& goods) {
  return std::ranges::count_if(goods, [](const auto& entry) { return entry.first.starts_with("stars of"); });
}

// Of two accounts he keeps the goods of the one that is further, and from both what is a record.
Goods merged(const Goods& guest, const Goods& account) {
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
  for (int id = 0, count = 0; numbers >> id >> separator >> count; numbers >> separator)
    add(goods, goodsOf({{id, count}}));
  return goods;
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
    if (answer.isOnTime || goods.empty()) continue;
    add(unheard_, goods);
    unheardBy_ = answer.player;
    if (answer.player != logic().player.getId()) mayLack(goods);  // he has moved to another account
  }
}

// It lacks what has yet to fly to its counter.
void Ledger::readUpload(const host::JsonText& record) {
  notUploaded_.clear();
  const Possible& possible = books_[account_];
  if (possible.empty()) return;
  const auto note = [&](const char* name, int64_t uploaded) {
    const auto own = possible.front().find(name);
    add(notUploaded_, {{name, (own == possible.front().end() ? 0 : own->second) - uploaded}});
  };
  note("fruit", record.number("fruit"));
  note("diamonds", record.number("diamond"));
  note("paid", record.number("gold"));
}

void Ledger::mayLack(const Goods& goods) {
  Possible& possible = books_[account_];
  for (Goods lacking : Possible(possible)) {
    add(lacking, goods, -1);
    possible.push_back(lacking);
  }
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

void Ledger::noteKill() {
  forgetLives();
  Possible& possible = books_[account_];
  const Possible whole = possible;
  Goods lost;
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
  Goods left = withoutChests(std::exchange(notUploaded_, {}));
  // Each of these has a request of its own; the last one brings all the rest.
  for (const char* kind : {"stars of", "score on", "skin", ""}) {
    Goods lost;
    for (const auto& [name, count] : left)
      if (name.starts_with(kind)) lost[name] = count;
    std::erase_if(left, [&lost](const auto& entry) { return lost.contains(entry.first); });
    if (!lost.empty()) mayLack(lost);
  }
}

void Ledger::noteNewPhone() {
  forgetLives();
  for (auto& [account, possible] : books_) std::ranges::transform(possible, possible.begin(), withoutChests);
}

void Ledger::noteAccount(const std::string& account) {
  if (account.empty() || !account_.empty()) return;
  Possible& possible = books_[account];
  Possible all = possible.empty() ? books_[""] : Possible{};
  for (const Goods& ofAccount : possible)
    for (const Goods& ofGuest : books_[""]) {
      all.push_back(merged(ofGuest, ofAccount));
      all.push_back(withoutChests(all.back()));
    }
  const bool isAnother = !possible.empty();
  possible = all;
  books_.erase("");
  account_ = account;
  if (!isAnother) return;
  forgetLives();
  mayLack(unheard_);  // nobody could ask for it as the guest
}

std::string Ledger::check() {
  if (logic().player.getWxId() != account_) return "he is no longer " + account_;
  // The server made him another guest, whom it gives the same once more.
  if (!unheard_.empty() && unheardBy_ != logic().player.getId()) mayLack(unheard_);
  const Goods owned = goodsOfPlayer(), opened = withOpenChests(owned);
  Possible& possible = books_[account_];
  const bool isRight = possible.empty() || std::ranges::count(possible, opened, withOpenChests) > 0;
  std::string wrong = isRight ? "" : difference(withOpenChests(possible.front()), opened);
  possible = {owned};
  unheard_.clear();
  const int64_t noted = lives_.seconds / LifeClock::kSecondsOfOne;
  if (!lives_.agreesWith(logic().player.getEnegy(), engine::wallSeconds()))
    wrong += engine::fillText(" lives: %d, after %d", {logic().player.getEnegy(), noted});
  return wrong + bookings_.check();
}

std::string Ledger::text() const {
  std::ostringstream text;
  text << bookings_.text() << account_ << '\n' << lives_.seconds << ' ' << lives_.time;
  for (const std::string& order : orders_) text << ' ' << order;
  text << '\n';
  for (const auto& [account, possible] : books_)
    for (const Goods& goods : possible) {
      text << account << '\n';
      for (const auto& [name, count] : goods) text << count << ' ' << name << '\n';
      text << "0 \n";
    }
  return text.str();
}

Ledger Ledger::of(const std::string& text) {
  Ledger ledger;
  std::istringstream lines(text);
  std::string line;
  ledger.bookings_.parse(lines);
  std::getline(lines, ledger.account_);
  std::getline(lines, line);
  std::istringstream words(line);
  words >> ledger.lives_.seconds >> ledger.lives_.time;
  ledger.orders_.assign(std::istream_iterator<std::string>(words), {});
  while (std::getline(lines, line)) {
    Goods& goods = ledger.books_[line].emplace_back();
    while (std::getline(lines, line) && line != "0 ") {
      const size_t space = line.find(' ');
      goods[line.substr(space + 1)] = std::stoll(line);
    }
  }
  return ledger;
}
