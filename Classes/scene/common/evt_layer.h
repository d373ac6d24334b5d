#pragma once

#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <utility>

#include "Classes/scene/common/ui.h"
#include "engine/base/text_format.h"
#include "engine/input/layer.h"
#include "framework/logic_evt.h"

namespace engine {
class AnyText;
class Image;
class ListView;
class NineSlice;
class Sprite;
}  // namespace engine

// The base of every screen and dialog (Classes/scene/README.md shows one). It hears the game's events
// from init() to its clean-up, also while another scene covers it. Engine thread only.
class EvtLayer : public engine::Layer {
 public:
  ~EvtLayer() override;
  bool init() override;  // a screen's own init() calls this first
  void onEnter() override;
  void onExit() override;
  void cleanUp() override;

  // --- Events. A listener that returns 1 is dropped.
  virtual void initEvt() {}  // registers them; runs inside init(), before the screen has any nodes
  virtual void deinitEvt();
  // Without a callback the event goes to evtListener().
  virtual void addEvtListener(int eventId, int param, std::string name, LogicEvt::Callback callback);
  virtual int evtListener(int eventId, int value, int param, const std::string& text);
  // The two usual forms: these events go to evtListener(); this event calls that function with its value.
  void listenTo(std::initializer_list<int> events);
  void onEvent(int event, std::function<void(int value)> handler);

  // --- Answers that may come late: of a payment, a video, a share, a request
  // The same callable, but doing nothing once this screen has begun to close or is gone. Grant what
  // the player has earned outside of it.
  template <class Callable>
  auto whileOpen(Callable callable) const {
    return [open = std::weak_ptr(open_), callable = std::move(callable)](auto&&... arguments) {
      if (!open.expired()) callable(std::forward<decltype(arguments)>(arguments)...);
    };
  }
  bool isOpen() const { return open_ != nullptr; }

  // --- Touches
  // Sends touches to onTouchBegan() and its fellows, but none that begins while the layer is hidden.
  void setTouchDefault(bool swallows);
  void setTouchesWhileHidden(bool hears) { touchesWhileHidden_ = hears; }

  // --- Its place among the screens
  void popNextWindows() { popsNextWindows_ = true; }  // when it leaves, the next queued window shows
  // Puts a node on the running scene, unless that has a child with this tag already. Tag 0 always adds.
  static void addToScene(engine::Node* node, int z, int tag);
  void addBottomMenu(int kind);
  // How dark the backdrop of a dialog gets, 0 to 255. Set it before BaseDialog::init().
  virtual int getMaskAlpha() const { return maskAlpha_; }
  virtual void setMaskAlpha(int alpha) { maskAlpha_ = alpha; }

  // --- Files and texts. A screen file that can't be read gives null; Ui::load() never does.
  static engine::Panel* loadByccs(const std::string& name);    // name + ".csb"
  static engine::Panel* loadCsbFile(const std::string& path);  // exactly this file
  // The text of a key in the language of the edition. A key that has none is logged and gives "".
  static std::string getzhstr(const std::string& key);
  // The same for what may be a key or a finished text: the latter comes back as it is.
  static std::string translated(const std::string& keyOrText);

  // --- tips.cpp: a short message on the running scene. One that is raised while another shows is dropped.
  // A key or a finished text. With arguments it is filled in first (engine::fillText), then looked up.
  template <class... Arguments>
  static void showtip(const std::string& text, const Arguments&... arguments) {
    showtipBox(sizeof...(arguments) ? engine::fillText(text, {arguments...}) : text, 0);
  }
  template <class... Arguments>
  static void showtipShortTime(const std::string& text, const Arguments&... arguments) {
    showtipBox(sizeof...(arguments) ? engine::fillText(text, {arguments...}) : text, 1);
  }
  static void showtipBox(const std::string& key, int mode);            // mode 1 is short
  static void showtip2(const std::string& text);                       // not looked up, at z 0
  static void showtip3(const std::string& text, engine::Node* layer);  // not looked up, short, on that layer
  // Banners that slide down from the top: a task is done; the timed task has passed a threshold.
  static void showDailyTaskTip(const std::string& detail, int kind);
  static void showLimitTaskTip(int step);

  // --- avatars.cpp: a player's downloaded picture, by name, or else the built-in one of that index
  // What most screens want. The head is round, and "size" wide times the scale that the view has in its file.
  // It changes by itself when the picture arrives. The view keeps its name and may be given another head.
  static void showHead(engine::Image* view, const std::string& name, unsigned index, int size);
  // Exactly "size" wide; stops the view's actions. To clip it moves it, as "image", into a new node "clip".
  static void setHeadImageView(engine::Image* view, const std::string& name, unsigned index, int size,
                               bool clip);
  static engine::Sprite* genHeadSprite(const std::string& name, unsigned index, int size);
  // Its file, or "". The second is one on disk, for others than the engine to read.
  static std::string getHeadImg(const std::string& name, unsigned index, int& fromFile);
  static std::string getHeadImgWritePath(const std::string& name, unsigned index, int& fromFile);
  static void setImageView(engine::Image* view, const std::string& path);

  // --- formats.cpp: names, numbers and times
  // As much as fits a limit of wide characters, two ASCII ones counting as one, and the suffix if that is
  // less.
  static std::string cutString(const std::string& text, int limit, const std::string& suffix);
  static void setTxtName(engine::AnyText* text, const std::string& name, const std::string& fallback,
                         int limit);
  static void setTxtNumber(engine::AnyText* text, int value);
  static std::string totimestr_1(int seconds);  // "1h:2m"; "" under a minute
  static std::string totimestr_2(int seconds) { return totimestr_1(seconds); }
  static std::string totimestr_dhms(unsigned seconds);  // "59:59", "01:00:00", with days in words
  // 1: until the lives are full, in words; 2: until the next one; 3: until unlimited energy ends.
  static std::string enegytimetip(int kind);

  // --- screen_helpers.cpp
  static engine::Action* getNormalBtnAction(float scale);  // a button breathes for ever
  static engine::Color getInputPlaceHoldColor() { return {249, 237, 208, 255}; }
  static engine::NineSlice* getEditBoxBgS9sp();               // transparent
  static engine::Rect getNodeRect(const engine::Node* node);  // in the world; turns are ignored
  // Keeps the rows that are out of sight hidden, by a timer of this key. All rows must be equally high.
  void fixList(engine::ListView* list, const std::string& key);

  // --- reward_fly_in.cpp: a reward's icon flies from a point of this layer to where such goods are kept;
  // an event tells of its arrival. Mode 2 goes to the bag, 10 to 19 straight (10 to the point "to"), every
  // other to a counter. The style is the curve's shape, "hold" how much longer the bag stays.
  void get_anim(int id, int count, engine::Vec2 from, int mode, float delay = 0, float hold = 0,
                bool noBag = false, int style = 0, engine::Vec2 to = {});

  // --- router.cpp: opens a feature by its key, if it may be opened now (router_screens.h has the keys)
  void jumpToScene(const std::string& key);

 protected:
  // With a name, entering and leaving the stage are reported to the statistics.
  explicit EvtLayer(const char* statisticsName = nullptr) : statisticsName_(statisticsName) {}
  void markClosed() { open_ = nullptr; }

 private:
  const char* statisticsName_;
  int maskAlpha_ = 178;
  bool popsNextWindows_ = false;
  bool touchesWhileHidden_ = false;
  engine::Held<engine::TouchListener> defaultTouch_;
  std::shared_ptr<void> open_ = std::make_shared<char>();
};
