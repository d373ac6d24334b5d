#pragma once

#include <set>

#include "Classes/scene/common/evt_layer.h"

class SkinItem;

// Dresses the tree of the main screen, which stays in sight above it. A skin that is only tried on goes when
// the screen closes; one that is put on or bought is saved at once.
class SkinsLayer : public EvtLayer {
 public:
  static SkinsLayer* create() { return engine::createWith<SkinsLayer>(); }
  ~SkinsLayer() override;
  bool init() override;
  bool onTouchBegan(const engine::Touch&) override;  // on the tree: the list makes room

  // Items from 3100 to 3400 stand for skins. Those that the player holds become his; the items stay.
  static void useSkinTool();

 private:
  enum class State { listShown, listAway, closing };

  void chooseTab(size_t tab);
  void highlightTab();
  void updataList();
  void fillRow(const Ui& row, const SkinItem& skin);
  void tryOn(int kind, int id);
  void putOn(int kind, int id);
  void buy(int kind, int id);
  void wear(int kind, int id);
  void close();
  void slideList(engine::Action* move);

  Ui ui_;
  engine::ListView* list_ = nullptr;
  engine::Node* listPanel_ = nullptr;
  engine::Vec2 listHome_;
  size_t tab_ = 1;  // from 0
  State state_ = State::listShown;
  std::set<int> triedOn_;  // kinds of Skins
  std::set<int> changed_;  // the server is told of these on closing
};
