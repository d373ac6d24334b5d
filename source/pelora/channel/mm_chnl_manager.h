#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "source/pelora/channel/mm_chnl.h"

namespace pelora {

class MMChnlLocal;
class MMChnlNet;

// Owns the channel configuration: says which record holds, decides when the server is asked, and
// tells of changes. Any thread.
class MMChnlManager {
 public:
  using Listener = std::function<void(MMChnl*)>;

  static MMChnlManager* getInstance();  // never destroyed, and neither are its records
  static void provideService();         // fills the group "channel" of sdkServices()

  // Tests make their own, which must outlive the work that it starts.
  MMChnlManager();
  ~MMChnlManager();

  bool init();  // loads the local record; true on the first call only

  // The server's record once a reply was accepted, else the local one, which may be empty. Never null.
  MMChnl* getMMChnl();

  // Listeners are called on the main thread, in their order. A new one hears at once of the records
  // that are loaded already, the local one first.
  void addMMChnlChangedListener(const Listener& listener);
  void onMMChnlChanged(MMChnl* record);

  // All of these return at once. "Debug" 1 in the local record keeps the server out.
  void initNetMMChnl();      // the first fetch, and the check for an update of the app
  void updateNetData();      // fetches again, if the time for it has come
  void forceUpdateMMData();  // one fetch whatever the time; it is not saved, and no listener hears of it
  void delayGetNetcfg();     // updateNetData() as soon as the buy id is known

  // Hands in the device's identifiers when the fetch had to go without: with some tries in the
  // background, or with one on this thread.
  static void delayUpdateDevice();
  static bool updateDeviceInfo();

 private:
  MMChnlLocal* loadLocalMMChnl();
  MMChnlNet* net();  // null before the first fetch is prepared
  void fetch(MMChnlNet& record);
  static void announce(MMChnl* record, const std::vector<Listener>& listeners);

  std::atomic<bool> updateStarted_ = false;
  std::atomic<bool> inited_ = false;
  std::atomic<int> debug_ = 0;
  std::mutex mutex_;  // guards the rest; never held while a listener runs
  std::unique_ptr<MMChnlLocal> local_;
  std::unique_ptr<MMChnlNet> net_;
  std::vector<Listener> listeners_;
};

}  // namespace pelora
