#pragma once

#include <boost/property_tree/ptree_fwd.hpp>
#include <string>
#include <vector>

namespace pelora {

// What the cash servers have told about a player's red packets ("hongbao") and withdrawals.
struct CashConfig {
  struct HbConfig {
    bool isOpen = false;
    float totalMoney = 0;
    std::string hbMoney = "0";
    bool valid = false;  // a reply has told of it
  };
  struct WithdrawHistory {  // a past withdrawal, as the server wrote it
    std::string date;
    std::string amount;
    std::string desc;
  };
  struct WithdrawActivity {  // an offer
    bool isComplete = false;
    float amount = 0;
    std::string desc;
    int type = 0;
  };

  std::vector<WithdrawHistory> withdrawHistory;
  std::vector<WithdrawActivity> withdrawActivity;
  HbConfig hbConfig;
  int resCoins = 0;
  int loginDays = 0;
  std::string descriptionUrl;
  bool dataLoaded = false;

  // Takes over what a reply has and keeps the rest. A reply with a missing or unreadable field
  // changes nothing and gives false.
  bool apply(const boost::property_tree::ptree& reply);
};

}  // namespace pelora
