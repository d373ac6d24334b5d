#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string>

namespace pelora {

// One operation of a service. Until the service has put its function in, a call does nothing and
// gives an empty result.
template <class Signature>
class Operation;
template <class Result, class... Arguments>
class Operation<Result(Arguments...)> : public std::function<Result(Arguments...)> {
 public:
  using Function = std::function<Result(Arguments...)>;
  using Function::Function;
  using Function::operator=;
  Result operator()(Arguments... arguments) const {
    return *this ? Function::operator()(std::forward<Arguments>(arguments)...) : Result();
  }
};

// What the core and the game ask of the SDK's services, which stand above the core. Each service
// fills in its own group before the launch starts the SDK; afterwards nobody changes it. Texts
// that Java asks for may be asked for on any thread.
struct SdkServices {
  struct {
    Operation<void()> init;
    Operation<void(int id)> sdkEvent;  // a step in the SDK's life, by the reporter's number for it
    Operation<void()> pauseReport;     // the game is left: write down what is not yet sent
  } statistics;

  struct {
    Operation<bool()> init;  // true on its first call only
    Operation<void(std::function<void()>)> addChangedListener;
    Operation<std::string()> headline;
    Operation<std::optional<std::string>(const std::string& key)> value;
    Operation<std::string()> configText;
    Operation<void()> updateNetData;
    Operation<void()> forceUpdate;
    Operation<void()> initNet;
  } channel;

  struct {
    Operation<void()> init;
    Operation<std::string()> configText;
    Operation<void()> downloadRemoteConfig;
    Operation<void(const std::string& url, const std::string& path)> exposure;
  } crossPromotion;

  struct {
    Operation<void()> init;
    Operation<void()> startLoading;
    Operation<std::string()> configText;
    Operation<bool(const std::string& position)> isReady;
    Operation<bool(const std::string& type)> hasType;  // whether any position shows this type
    Operation<int()> videosLeft;                       // today
    Operation<std::string(const std::string& position, const std::string& name)> positionParameter;
  } ads;

  struct {
    Operation<void()> init;
    Operation<void(int id, int price, int payType, const std::string& userData)> orderPay;
    Operation<int()> defaultPayType;      // of this build and channel
    Operation<std::set<int>()> payTypes;  // all that are on
    // Of one thing in the price list of a pay type, in hundredths of the currency
    Operation<std::optional<int>(int payType, int id)> price;
  } payment;

  Operation<void()> initSocialLogin;
  Operation<bool(int type)> supportsSocialLogin;  // 1 and 3 are the two that the game offers
  Operation<void()> initShare;
  Operation<void()> initStatisticsBridge;
  Operation<void(bool)> initPush;
};

SdkServices& sdkServices();

}  // namespace pelora
