#include "source/pelora/pay/pay_manager_android.h"

#include <boost/property_tree/ptree.hpp>

#include "source/pelora/channel/mm_chnl.h"
#include "source/pelora/core/file_utils.h"
#include "source/pelora/core/java_bridge.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/text.h"
#include "source/pelora/core/xml_text.h"
#include "source/pelora/pay/channel_rules.h"

namespace pelora::pay {
namespace {

constinit JavaBridge bridge("com/quimbel/pay/manager/PayManagerNative", payLogTag);

constexpr JavaMethod initMethod{"init", "()V", "jmethodID_init"};
#define METHOD(name, signature) \
  constexpr JavaMethod name##Method { #name, signature, "jmethodID_PayManagerNative_" #name }
METHOD(setZunelOnOff, "(I)V");
METHOD(initByCtrlType, "(I)V");
METHOD(setSecondPay, "(Z)V");
METHOD(getPayOperator, "()I");
METHOD(getMarketType, "()I");
METHOD(getDefaultPayType, "()I");
METHOD(orderPay, "(" JAVA_MAP ")V");
METHOD(isMoreGame, "()Z");
METHOD(openMoreGame, "()V");
METHOD(isExitGame, "()Z");
METHOD(openExitGame, "()V");
METHOD(openAppraise, "()Z");
METHOD(openMarket, "(" JAVA_TEXT ")Z");
METHOD(reportUserGameInfo, "(" JAVA_TEXT ")V");
METHOD(showProgressDialog, "()V");
METHOD(hideProgressDialog, "()V");
METHOD(tradeIdError, "()V");
#undef METHOD

const char* defaultsOfOperator(int payOperator) {
  switch (payOperator) {
    case 1:
      return "DefaultOperator.CMCC";
    case 2:
      return "DefaultOperator.UNICOM";
    case 3:
      return "DefaultOperator.TELECOM";
    default:
      return nullptr;
  }
}

}  // namespace

PayManagerImpl* PayManagerImpl::getInstance() { return PayManagerImplAndroid::getInstance(); }

PayManagerImplAndroid* PayManagerImplAndroid::getInstance() {
  static auto* const instance = new PayManagerImplAndroid;
  return instance;
}

void PayManagerImplAndroid::init() {
  {
    const std::lock_guard lock(zunelMutex_);
    m_oldZunel.clear();
  }
  if (!bridge.connect()) return;
  bridge.log({&initMethod});
  bridge.call(initMethod);
  bridge.log({&setZunelOnOffMethod, &initByCtrlTypeMethod, &setSecondPayMethod, &getPayOperatorMethod,
              &getMarketTypeMethod, &getDefaultPayTypeMethod, &orderPayMethod, &isMoreGameMethod,
              &openMoreGameMethod, &isExitGameMethod, &openExitGameMethod, &openAppraiseMethod,
              &openMarketMethod, &reportUserGameInfoMethod, &showProgressDialogMethod,
              &hideProgressDialogMethod, &tradeIdErrorMethod});
  initConfig();
}

void PayManagerImplAndroid::onMMChnlChanged(MMChnl* channel) {
  const std::optional<std::string> zunel = channel ? channel->getValue("zunel") : std::nullopt;
  if (!zunel || !bridge.isConnected()) return;

  const JavaMethod* turnOn = &setZunelOnOffMethod;
  for (const std::string& entry : followZunel(*zunel)) {
    int code = 0;
    stringToValue(entry, code);
    bridge.call(*std::exchange(turnOn, &initByCtrlTypeMethod), {code});
  }
  if (const auto discount = channel->getNumber("discountPay"))
    bridge.call(setSecondPayMethod, {*discount != 0});
  if (channel->type == MMChnl::Type::local) addOperatorDefaults(*channel);
}

// Gives the entries of which Java is to be told.
std::vector<std::string> PayManagerImplAndroid::followZunel(const std::string& zunel) {
  std::unique_lock lock(zunelMutex_);
  if (m_oldZunel.empty()) m_oldZunel = zunel;
  const std::string old = m_oldZunel;
  lock.unlock();
  if (zunel == old) return split(zunel, ",");

  const ZunelChange change = compareZunel(old, zunel);
  logWithTag(payLogTag, "onMMChnlChanged  zunel = %s   old_zunel = %s", zunel.c_str(), old.c_str());
  for (int payType : change.removedPayTypes) removeFeeInfo(payType);
  return change.newEntries;
}

void PayManagerImplAndroid::addOperatorDefaults(MMChnl& channel) const {
  const std::string text = FileUtils::getInstance()->getStringFromFile("MMChnlOperator.xml");
  if (text.empty()) return;
  try {
    const boost::property_tree::ptree file = xmlToPtree(text);
    if (const char* path = defaultsOfOperator(getPayOperator())) channel.parseNode(file.get_child(path));
  } catch (const boost::property_tree::ptree_error&) {
    // A broken file, or one without this operator, has no defaults.
  }
}

int PayManagerImplAndroid::getDefaultPayType() const { return bridge.call<int>(getDefaultPayTypeMethod); }
void PayManagerImplAndroid::orderPay(const PayParams& order) {
  bridge.call(orderPayMethod, {order.getValueMap()});
}
void PayManagerImplAndroid::showProgressDialog() { bridge.call(showProgressDialogMethod); }
void PayManagerImplAndroid::hideProgressDialog() { bridge.call(hideProgressDialogMethod); }

int PayManagerImplAndroid::getPayOperator() const { return bridge.call<int>(getPayOperatorMethod); }
int PayManagerImplAndroid::getMarketType() const { return bridge.call<int>(getMarketTypeMethod); }
bool PayManagerImplAndroid::isMoreGame() const { return bridge.call<bool>(isMoreGameMethod); }
void PayManagerImplAndroid::openMoreGame() { bridge.call(openMoreGameMethod); }
bool PayManagerImplAndroid::isExitGame() const { return bridge.call<bool>(isExitGameMethod); }
void PayManagerImplAndroid::openExitGame() { bridge.call(openExitGameMethod); }
bool PayManagerImplAndroid::openAppraise() { return bridge.call<bool>(openAppraiseMethod); }
bool PayManagerImplAndroid::openMarket(const std::string& package) {
  return bridge.call<bool>(openMarketMethod, {package});
}
void PayManagerImplAndroid::reportUserGameInfo(const std::string& joinedFacts) {
  bridge.call(reportUserGameInfoMethod, {joinedFacts});
}
void PayManagerImplAndroid::tradeIdError() { bridge.call(tradeIdErrorMethod); }

}  // namespace pelora::pay
