#pragma once

#include "source/pelora/pay/pay_manager_impl.h"

namespace pelora::pay {

// Payment through the app's Java side. Until init() has found it, everything that Java would do
// or answer is nothing, 0 or false.
class PayManagerImplAndroid final : public PayManagerImpl {
 public:
  static PayManagerImplAndroid* getInstance();  // never destroyed

  void init() override;
  int getDefaultPayType() const override;
  using PayManagerImpl::orderPay;
  void orderPay(const PayParams& order) override;
  void showProgressDialog() override;
  void hideProgressDialog() override;
  // Turns Java's payment channels on, and takes away the price lists of those that are off now.
  void onMMChnlChanged(MMChnl* channel) override;

  int getPayOperator() const;
  int getMarketType() const;
  bool isMoreGame() const;
  void openMoreGame();
  bool isExitGame() const;
  void openExitGame();
  bool openAppraise();
  bool openMarket(const std::string& package);
  void reportUserGameInfo(const std::string& joinedFacts);
  void tradeIdError();

 private:
  std::vector<std::string> followZunel(const std::string& zunel);
  void addOperatorDefaults(MMChnl& channel) const;

  std::mutex zunelMutex_;
  std::string m_oldZunel;  // the first value since init(): all later ones are compared with it
};

}  // namespace pelora::pay
