/*
 * Keeps the state of one ad from loading through opening to its end, and tells the owning manager
 * what happens to it. setStatus moves the status forward only and stamps times on the way, while
 * openResultSuccess and openResultFail compete to deliver a single outcome through openResult. The
 * mutex guards the changing fields, and calls to the manager are made without holding it. The text
 * forms are all built by describe.
 */
#include "source/pelora/ad/ad_cache.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "source/pelora/ad/ad_log.h"
#include "source/pelora/ad/ad_manager_impl.h"
#include "source/pelora/core/random.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/value_request.h"
#include "source/pelora/statistics/zktj.h"

namespace pelora::ad {
namespace {

std::atomic<int> nextId = 0;

}  // namespace

ADCache::ADCache() : ADCache(nullptr, {}) {}

// The trade id is the wall clock in milliseconds with one random digit appended: 1700000000000 and
// 7 give "17000000000007". now() reads the member owner, so owner has to be declared before
// loadingTime_, because members are initialized in the order of their declaration.
ADCache::ADCache(std::shared_ptr<Placement> placement, Owner owner)
    : placement(std::move(placement)),
      owner(std::move(owner)),
      id_(nextId++),
      tradeId_(std::to_string(engine::wallMillis()) + std::to_string(randomBelow(10))),
      loadingTime_(now()) {}

// Carries over the placement, id and status only; names, parameters and times start afresh, and
// the trade id is a new one. The constructor still draws a number from nextId, which is then
// overwritten, so the ids in use can have gaps.
std::shared_ptr<ADCache> ADCache::detachedCopy() const {
  auto copy = std::make_shared<ADCache>(placement, Owner{});
  copy->id_ = id_;
  copy->status_ = getStatus();
  return copy;
}

int64_t ADCache::now() const {
  return owner.manager ? owner.manager->getElapsedRealtime() : SysConfig::getInstance()->getElapsedRealtime();
}

std::string ADCache::getPositionName() const {
  const std::lock_guard lock(mutex_);
  return positionName_;
}

void ADCache::setPositionName(std::string name) {
  const std::lock_guard lock(mutex_);
  positionName_ = std::move(name);
}

std::string ADCache::getOpenType() const {
  const std::lock_guard lock(mutex_);
  return openType_;
}

void ADCache::setOpenType(std::string type) {
  const std::lock_guard lock(mutex_);
  openType_ = std::move(type);
}

void ADCache::setSize(int width, int height) {
  const std::lock_guard lock(mutex_);
  width_ = width;
  height_ = height;
}

// --- Status ---

AdStatus ADCache::getStatus() const {
  const std::lock_guard lock(mutex_);
  return status_;
}

AdStatus ADCache::getPrevStatus() const {
  const std::lock_guard lock(mutex_);
  return prevStatus_;
}

bool ADCache::isOpen() const {
  const AdStatus status = getStatus();
  return status == AdStatus::opening || status == AdStatus::opened;
}

void ADCache::setStatus(AdStatus status) {
  // Read before locking, since now() calls out to the manager or SysConfig.
  const int64_t time = now();
  {
    const std::lock_guard lock(mutex_);
    // A repeated or late callback with an equal or lower status ends here, so the order of the
    // AdStatus values is part of the logic.
    if (status <= status_) return;
    prevStatus_ = std::exchange(status_, status);
    // Without a manager or a strategy name the new status still holds, but no times are stamped
    // and nobody is told.
    if (!owner.manager || owner.strategyName.empty()) return;
    // Also covers a jump past opening to a later status. As the status never goes back, this
    // happens at most once.
    if (prevStatus_ < AdStatus::opening && status >= AdStatus::opening) openingTime_ = time;
    if (status == AdStatus::loadFailed || status == AdStatus::closed) endTime_ = time;
  }
  // The lock is released by now, so the manager can call the getters, which take it themselves.
  owner.manager->onAdCacheStatusChanged(this);
}

void ADCache::setStatusLoading() {
  setStatus(AdStatus::loading);
  const int64_t time = now();
  {
    const std::lock_guard lock(mutex_);
    // Replaces the creation time that the constructor stored, so loading is measured from this
    // request.
    loadingTime_ = time;
  }
  if (!placement) return;
  ZKTJ::getInstance()->adStatusReport({
      {"ad_sid", placement->sid},
      {"ad_pos", "default"},
      {"ad_type", placement->type},
      {"adsource_type", placement->type},
      {"ad_status", std::to_string(static_cast<int>(AdEventStatus::loadRequested))},
      {"ecpm", std::to_string(placement->ecpm)},
      {"strategyType", owner.strategyType},
  });
}

int64_t ADCache::getLoadingTime() const {
  const std::lock_guard lock(mutex_);
  return loadingTime_;
}

int64_t ADCache::getOpeningTime() const {
  const std::lock_guard lock(mutex_);
  return openingTime_;
}

int64_t ADCache::getEndTime() const {
  const std::lock_guard lock(mutex_);
  return endTime_;
}

// --- Results ---

void ADCache::openResult(int result) {
  // The manager hears of the result before the status changes below. After a failure a banner goes
  // to closing first and the platform is told to close it; other open types are closed at once.
  if (owner.manager) owner.manager->openAdResult(this, result);
  if (result != OpenResult::failed) return;
  if (!contains(getOpenType(), "banner")) return setStatusClosed();
  setStatusClosing();
  if (owner.manager) owner.manager->closeAdOnPlatform(this);
}

void ADCache::openResultSuccess() {
  // Shared with openResultFail: exchange lets only the first of the two calls through, even when
  // they come from different threads.
  if (resultReported_.exchange(true)) return;
  setStatusOpened();
  openResult(OpenResult::shown);
}

void ADCache::openResultFail() {
  if (resultReported_.exchange(true)) return;
  openResult(OpenResult::failed);
  // For a banner this finishes the closing that openResult began; other types were already closed
  // there.
  setStatusClosed();
}

void ADCache::onClicked() {
  if (owner.manager) owner.manager->onAdSourceItemClicked(this);
}

// --- Parameters ---

void ADCache::setOpenParam(int x, int y, int width, int height, int openParam, int limitSize, int subStyle) {
  {
    const std::lock_guard lock(mutex_);
    // Replaces the whole set, and from then on describe shows these values in place of the size
    // from setSize.
    openParams_ = {{"x", x},
                   {"y", y},
                   {"width", width},
                   {"height", height},
                   {"limitSize", limitSize},
                   {"openParam", openParam},
                   {"subStyle", subStyle}};
  }
  AD_LOG("ADManagerImpl --setOpenParam   x = %d ,y = %d ,width = %d , height = %d      cache %p", x, y, width,
         height, static_cast<void*>(this));
}

int ADCache::getParamsValue(const std::string& key, int defaultValue) const {
  const std::lock_guard lock(mutex_);
  const auto found = openParams_.find(key);
  return found == openParams_.end() ? defaultValue : found->second;
}

void ADCache::setExtraParams(const std::string& key, const std::string& value) {
  const std::lock_guard lock(mutex_);
  // emplace keeps the first value of a key: after "ecpm" is set to "5", setting it to "8" leaves
  // "5".
  extraParams_.emplace(key, value);
}

std::string ADCache::getExtraParam(const std::string& key) const {
  const std::lock_guard lock(mutex_);
  const auto found = extraParams_.find(key);
  // An absent key and one with an empty value look the same to the caller.
  return found == extraParams_.end() ? "" : found->second;
}

// --- Texts ---

std::string ADCache::toString() const { return describe({.hasCode = true, .prefersReportedEcpm = false}); }

std::string ADCache::toString(int x, int y, int width, int height, int) const {
  return describe({.hasCode = true, .prefersReportedEcpm = true, .place = Place{x, y, width, height}});
}

std::string ADCache::toLogString() const { return describe({.hasCode = false, .prefersReportedEcpm = true}); }

std::string ADCache::describe(const TextForm& form) const {
  // Fetched before the lock below, so the manager isn't called while it is held.
  const std::string videoTitle = owner.manager ? owner.manager->getVideoTitle() : "";
  RequestFields members;
  const auto text = [&](const std::string& key, const std::string& value) {
    members.emplace_back(key, value);
  };
  const auto number = [&](const std::string& key, int value) { text(key, std::to_string(value)); };

  // From here on the fields are read directly, because the getters would lock the same mutex
  // again.
  const std::lock_guard lock(mutex_);
  number("id", id_);
  number("sessionId", owner.sessionId);
  text("trade_id", tradeId_);
  if (placement) {
    text("agent", placement->name);
    text("type", placement->type);
    if (form.hasCode) text("code", placement->code);
    text("sid", placement->sid);
    // With a placement ecpm of 100 and an extra parameter "ecpm" of "120", toLogString shows 120,
    // but toString without arguments shows 100.
    const auto reported = form.prefersReportedEcpm ? extraParams_.find("ecpm") : extraParams_.end();
    text("ecpm", reported != extraParams_.end() ? reported->second : std::to_string(placement->ecpm));
    if (placement->type == "video" || placement->type == "natVideo") text("videoTitle", videoTitle);
  }
  number("lockStatus", lockStatus_);
  number("status", static_cast<int>(status_));
  text("positionName", positionName_);
  text("strategyName", owner.strategyName);
  text("strategyType", owner.strategyType);
  text("openType", openType_);
  // A place passed by the caller wins over the stored open parameters, and those win over the
  // plain size.
  if (form.place) {
    number("x", form.place->x);
    number("y", form.place->y);
    number("width", form.place->width);
    number("height", form.place->height);
  } else if (openParams_.empty()) {
    number("width", width_);
    number("height", height_);
  } else {
    for (const auto& [key, value] : openParams_) number(key, value);
  }
  return joinAsJson(members);
}

}  // namespace pelora::ad
