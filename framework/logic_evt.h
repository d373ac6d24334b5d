#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

// The event bus on which the central logic tells the screens what changed. Events are numbers;
// the server's commands are the events of their replies.
//
// Listeners may do everything here while an event is dispatched: a removed one is not called any
// more, not even for the running event, and an added one hears the next event. Engine thread only,
// but for dispatchEventDelay().
class LogicEvt {
 public:
  // Gets the event, its value, and the number and text given at registration, unless the event
  // brings its own. Returning 1 removes the listener.
  using Callback = std::function<int(int type, int value, int param, const std::string& name)>;

  // Listeners of higher order are called first, those of equal order as they were added. The
  // target is the owner, by whom removeAllEventListenersForTarget() finds them; it may be null.
  // The result names the listener and is never used twice.
  int addEventListener(int type, int param, std::string name, void* target, int order, Callback callback);
  int addEventListener(int type, int param, std::string name, void* target, Callback callback);
  // Takes the place of all listeners with the same event and order.
  int addEventListenerSingleByorder(int type, int param, std::string name, void* target, int order,
                                    Callback callback);

  void removeEventListener(int type, int id);
  void removeEventListenerByorder(int type, int order);
  void removeAllEventListenersForTarget(const void* target);
  void removeAllEventListenersForEvent(int type);
  void removeAllEventListeners();
  // Frees the removed listeners. Until then they only rest in their lists.
  void resetEvent();

  void dispatchEvent(int type, int value);
  void dispatchEvent(int type, int value, int param, const std::string& text);
  // The same in a later frame, in the order of these calls. Any thread.
  void dispatchEventDelay(int type, int value);
  void dispatchEventDelay(int type, int value, int param, std::string text);

 private:
  struct EvtData {
    Callback callback;
    int param = 0;
    std::string name;
    void* target = nullptr;
    int order = 0;
    int id = 0;
    bool removed = false;
    int calls = 0;  // that are running
  };
  using Listeners = std::vector<std::shared_ptr<EvtData>>;  // by order, highest first

  template <class Condition>
  static void markRemoved(Listeners& listeners, Condition condition);
  template <class Call>
  void dispatch(int type, Call call);

  std::map<int, Listeners> listeners_;
  int lastId_ = 0;
};
