/*
 * Passes the game's static calls on to the one engine behind ADManagerImpl::getInstance() and
 * keeps no state of its own. provideService() puts some of the same functions into a table,
 * through which other code can reach ads. Overloads drop the parameters that the engine has no use
 * for, and a few functions do nothing at all. init() sets the engine up before it subscribes to
 * the active state.
 */
#include "source/pelora/ad/ad_manager.h"

#include "source/pelora/ad/ad_manager_impl.h"
#include "source/pelora/core/core_manager.h"
#include "source/pelora/core/sdk_services.h"

namespace pelora::ad {
namespace {

using Text = const std::string&;

// The first call creates the engine, and later calls get the same one, so callbacks can be set
// before init().
ADManagerImpl& impl() { return *ADManagerImpl::getInstance(); }

}  // namespace

void ADManager::provideService() {
  auto& service = sdkServices().ads;
  service.init = &init;
  service.startLoading = &startLoadAD;
  service.configText = [] {
    // This reference keeps the configuration alive while its text is read, even if a download
    // replaces it meanwhile. Without a configuration the text is empty.
    const auto config = impl().currentConfig();
    return config ? config->text : "";
  };
  // The lambda picks the overload with one parameter; the bare name would stand for both.
  service.isReady = [](Text position) { return isAdReady(position); };
  service.hasType = &isAdTypeExist;
  service.videosLeft = &getVideoLimitOpenNum;
  service.positionParameter = &getAdPositionParam;
}

void ADManager::init() {
  impl().init();
  CoreManager::addActiveStateListener(&setActiveStatus);
}

void ADManager::startLoadAD() { impl().startLoadAD(); }
void ADManager::setActiveStatus(int status) { impl().setActiveStatus(status); }

bool ADManager::isAdTypeExist(Text type) { return impl().isAdTypeExist(type); }
bool ADManager::isAdReady(Text position) { return impl().isAdReady(position); }
bool ADManager::isAdReady(Text position, Text) { return impl().isAdReady(position); }
bool ADManager::isAdBeOpenInLevel(Text position, int level) {
  return impl().isAdBeOpenInLevel(position, level);
}
bool ADManager::isAdOpen(Text position) { return impl().isAdOpen(position); }
bool ADManager::isAdOpened() { return impl().isAdOpened(); }
int ADManager::getVideoLimitOpenNum() { return impl().getVideoLimitOpenNum(); }

// The empty place is all zeros, which leaves size and position to the network.
void ADManager::openAd(Text position, const OpenCallback& callback) { impl().openAD(position, {}, callback); }
void ADManager::openAd(Text position, int, const OpenCallback& callback) {
  impl().openAD(position, {}, callback);
}
// No callback goes along here, so the caller is not told the result.
void ADManager::openAd(Text position, int) { impl().openAD(position); }
void ADManager::openAd(Text position, int width, int height, int x, int y, bool) {
  // The order is that of AdPlace: width and height first, then x and y.
  impl().openAD(position, {width, height, x, y});
}
void ADManager::closeAd(Text position) { impl().closeAD(position); }

void ADManager::setAdStatusChangedCallback(const StatusCallback& callback) {
  impl().setAdStatusChangedCallback(callback);
}
void ADManager::setAddGameCoinCallback(const GameCoinCallback& callback) {
  impl().setAddGameCoinCallback(callback);
}
void ADManager::setAwakenCallback(const std::function<void()>& callback) {
  impl().setAwakenCallback(callback);
}
void ADManager::addAdPositionListener(Text position, const PositionListener& listener) {
  impl().addAdPositionListener(position, listener);
}
void ADManager::removeAdPositionListener(Text position) { impl().removeAdPositionListener(position); }

ScreenSize ADManager::getScreenSize() { return impl().getScreenSize(); }
int ADManager::getBannerType() { return impl().getBannerType(); }
void ADManager::setBannerType(int type) { impl().setBannerType(type); }
void ADManager::setBannerAlignment(BannerVAlignment vertical, BannerHAlignment horizontal) {
  impl().setBannerAlignment(vertical, horizontal);
}

void ADManager::addAdReadyChangedCallback(Text, const std::function<void(bool)>&) {}
void ADManager::removeAdReadyChangedCallback(Text) {}
std::string ADManager::getAdPositionParam(Text, Text) { return ""; }
void ADManager::setCustomVideoLimitNum(int) {}
// Unlike its neighbours this reaches the engine, but the Android subclass does not override
// setMsgColor(), so the empty one of the base takes the call.
void ADManager::setMsgColor(int color) { impl().setMsgColor(color); }

}  // namespace pelora::ad
