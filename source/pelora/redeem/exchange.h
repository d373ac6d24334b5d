#pragma once

#include <functional>
#include <string>

// Prize claims: a winner tells the maker where to send a prize.
namespace pelora::exchange {

struct ExchangeData {
  static constexpr int noAnswer = -100;  // the request failed

  std::string content;
  int state = -2;  // the server's number; -1: the reply told none; -2: it could not be read
};

// Returns at once. The callback gets the answer on the main thread, within ten seconds.
void use(const std::string& prizename, const std::string& name, std::string tel, const std::string& address,
         const std::function<void(ExchangeData)>& callback);
ExchangeData request(const std::string& prizename, const std::string& name, const std::string& tel,
                     const std::string& address);  // blocks

}  // namespace pelora::exchange
