#include "source/pelora/channel/mm_chnl_manager.h"

#include <cstdlib>

#include "engine/base/clock.h"
#include "source/pelora/channel/mm_chnl_local.h"
#include "source/pelora/channel/mm_chnl_net.h"
#include "source/pelora/core/http.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/preferences.h"
#include "source/pelora/core/sdk_services.h"
#include "source/pelora/core/sdk_settings.h"
#include "source/pelora/core/sleep.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/thread_pool.h"
#include "source/pelora/core/update.h"
#include "source/pelora/core/value_request.h"

namespace pelora {
namespace {

using namespace std::chrono_literals;

// Whether an earlier run forbids a fetch. A time further ahead than three hours is not believed.
bool isHeldBackByEarlierRun() {
  const std::string saved = Preferences::getInstance()->getValue(channelNextTimeKey, "0");
  const int64_t next = std::strtoll(saved.c_str(), nullptr, 10), now = engine::wallSeconds();
  return next != 0 && next >= now && next <= now + 3 * 3600;
}

}  // namespace

MMChnlManager* MMChnlManager::getInstance() {
  static auto* const instance = new MMChnlManager;
  return instance;
}

void MMChnlManager::provideService() {
  auto& service = sdkServices().channel;
  service.init = [] { return getInstance()->init(); };
  service.addChangedListener = [](std::function<void()> listener) {
    getInstance()->addMMChnlChangedListener([listener](MMChnl*) { listener(); });
  };
  service.headline = [] { return getInstance()->getMMChnl()->fields().headline; };
  service.value = [](const std::string& key) { return getInstance()->getMMChnl()->getValue(key); };
  service.configText = [] { return getInstance()->getMMChnl()->getXmlString(); };
  service.updateNetData = [] { getInstance()->updateNetData(); };
  service.forceUpdate = [] { getInstance()->forceUpdateMMData(); };
  service.initNet = [] { getInstance()->initNetMMChnl(); };
}

MMChnlManager::MMChnlManager() = default;
MMChnlManager::~MMChnlManager() = default;

bool MMChnlManager::init() {
  if (inited_.exchange(true)) return false;
  loadLocalMMChnl();
  return true;
}

MMChnlLocal* MMChnlManager::loadLocalMMChnl() {
  std::unique_lock lock(mutex_);
  if (!local_) local_ = std::make_unique<MMChnlLocal>();
  MMChnlLocal* local = local_.get();
  if (local->isValid() || !local->genMMChnl()) return local;
  if (const auto debug = local->getNumber("Debug")) debug_ = *debug;
  // Taken in one step with the load: a listener that comes later hears of the record by itself.
  const std::vector<Listener> listeners = listeners_;
  lock.unlock();
  announce(local, listeners);
  return local;
}

MMChnlNet* MMChnlManager::net() {
  const std::lock_guard lock(mutex_);
  return net_.get();
}

MMChnl* MMChnlManager::getMMChnl() {
  {
    const std::lock_guard lock(mutex_);
    if (net_ && net_->isValid()) return net_.get();
    if (local_) return local_.get();
  }
  return loadLocalMMChnl();
}

void MMChnlManager::addMMChnlChangedListener(const Listener& listener) {
  std::vector<MMChnl*> loaded;
  {
    const std::lock_guard lock(mutex_);
    listeners_.push_back(listener);
    if (local_ && local_->isValid()) loaded.push_back(local_.get());
    if (net_ && net_->isValid()) loaded.push_back(net_.get());
  }
  for (MMChnl* record : loaded) runOnMainThread([listener, record] { listener(record); });
}

void MMChnlManager::onMMChnlChanged(MMChnl* record) {
  std::unique_lock lock(mutex_);
  const std::vector<Listener> listeners = listeners_;
  lock.unlock();
  announce(record, listeners);
}

void MMChnlManager::announce(MMChnl* record, const std::vector<Listener>& listeners) {
  for (const Listener& listener : listeners) runOnMainThread([listener, record] { listener(record); });
  logWithTag(channelLogTag, "MMChnlManager onMMChnlChanged   ");
}

void MMChnlManager::initNetMMChnl() {
  if (!updateStarted_.exchange(true)) Update::check();
  if (debug_ == 1) return;
  std::unique_lock lock(mutex_);
  const bool isNew = !net_;
  if (isNew) net_ = std::make_unique<MMChnlNet>(&delayUpdateDevice);
  MMChnlNet& record = *net_;
  lock.unlock();

  const bool hasUrl = isNew && !record.makeUrl().empty();
  if (record.isValid()) return;
  if (hasUrl)
    updateNetData();
  else
    delayGetNetcfg();
}

void MMChnlManager::updateNetData() {
  if (MMChnlNet* record = net()) {
    if (inited_ && record->canUpdate())
      ThreadPool::getInstance()->addTask([this, record] { fetch(*record); });
  } else if (isHeldBackByEarlierRun()) {
    logWithTag(channelLogTag, "updateNetData Fail, time limits ");
    reportChannelLoad(ChannelLoad::tooEarly);
  } else {
    initNetMMChnl();
  }
}

void MMChnlManager::fetch(MMChnlNet& record) {
  if (!record.genMMChnl()) return;
  // Not the record's own text: by then a forced fetch may have left a refused one there.
  runOnMainThread([this, &record, text = record.acceptedText()] {
    MMChnlLocal::save(text);
    onMMChnlChanged(&record);
  });
}

void MMChnlManager::forceUpdateMMData() {
  if (MMChnlNet* record = net()) runInThread([record] { record->fourceUpdate(); });
}

void MMChnlManager::delayGetNetcfg() {
  runInThread([this] {
    while (SysConfig::getInstance()->getBuyChannel().empty()) {
      if (!sleepFor(1500ms)) return;
    }
    if (MMChnlNet* record = net()) record->makeUrl();
    updateNetData();
  });
}

void MMChnlManager::delayUpdateDevice() {
  ThreadPool::getInstance()->addTask([] {
    for (const auto wait : {2s, 3s, 5s, 8s, 10s, 15s, 20s}) {
      if (!sleepFor(wait) || updateDeviceInfo()) return;
    }
  });
}

bool MMChnlManager::updateDeviceInfo() {
  SysConfig& device = *SysConfig::getInstance();
  const std::string imei = device.getImei(), oaid = device.getOaid(), idfa = device.getIdfa();
  if (imei.empty() && oaid.empty() && idfa.empty()) return false;
  const std::string identifiers = joinAsJson({{"uuid", device.getUuid()},
                                              {"lsn", device.getCLsn()},
                                              {"imei", imei},
                                              {"oaid", oaid},
                                              {"idfa", idfa}});
  const http::response response =
      http::get(withValue(sdkSettings().deviceInfoServer + "/updateMminfo", identifiers),
                http::options{.timeout = 120});
  logWithTag(channelLogTag, "updateDeviceInfo   status = %d     body = %s ", response.status,
             response.body.c_str());
  return response.status == 200;
}

}  // namespace pelora
