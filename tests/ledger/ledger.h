#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "tests/ledger/bookings.h"
#include "tests/ledger/goods.h"
#include "tests/ledger/life_clock.h"

// What a player has earned, noted beside the game: by his own deeds, and by what the server has booked for
// him, whether its reply arrived or not.
class Ledger {
 public:
  void earn(const Goods& goods);  // spent ones are negative
  void read(const std::vector<host::TestServer::Answer>& answers);
  // Paid for with money; "4_1" is one of item 4, as the store is told. What is open is answered in its order.
  void order(const std::string& goods) { orders_.push_back(goods); }
  void closeOrder(bool isPaid);
  const std::deque<std::string>& orders() const { return orders_; }
  void expect(const Bookings::Least& least) { bookings_.expect(least); }  // of an event's record
  void addLives(int count);                                               // or spends them
  void addUnlimitedLives(int hours);
  void forgetLives() { lives_.seconds = -1; }
  void noteKill();      // which may cost him what he got in the last seconds
  void noteLogout();    // which costs him what the server did not take any more
  void noteLesson();    // in which he harvests until it works, and no claim is noted
  void noteNewDay();    // on which nobody can tell any more whether a claim was taken
  void noteNewPhone();  // which knows of no chest that waits on the map
  void addAccount(const std::string& account, int levels);  // a social one, with three stars for each
  void noteBinding(const std::string& account);             // begun by a guest, who may move there
  void noteWhoHeIs();                                       // by now
  const std::string& account() const { return account_; }   // "" for a guest
  const std::string& phoneAccount() const { return phoneAccount_; }  // the last one that he used
  const Bookings& bookings() const { return bookings_; }

  // "", or how the game's goods differ from what is noted here
  std::string check();

  // For the next run of the game, which is another process
  std::string text() const;
  static Ledger of(const std::string& text);

 private:
  using Possible = std::vector<Goods>;  // one of these he has
  void moveTo(const std::string& account, bool isAnother);
  void mayLack(const Goods& goods);  // all of it, or nothing
  void mayLackSomeOf(const Goods& goods);
  void readUpload(const host::JsonText& record);

  std::map<std::string, Possible> books_;  // by social account; the guest's is ""
  std::string account_;
  std::string playerId_;
  std::string phoneAccount_;
  Bookings bookings_;
  std::deque<std::string> orders_;
  LifeClock lives_;
  Goods notUploaded_;
  Goods unheard_;                                  // booked, while the reply was lost or late
  std::vector<std::pair<int64_t, Goods>> recent_;  // with the second
};
