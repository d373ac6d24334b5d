/*
 * Lists the skins of one kind at a time and lets the player try them on, wear them or buy them.
 * Trying on changes Skins alone, while wearing and buying meet in wear(), which also writes the
 * player's record. Both reach the tree through putOnShow() and its events. triedOn_ and changed_
 * collect the kinds touched, and close() uses them to undo what was tried on and to tell the
 * server what is worn. state_ keeps taps out once closing has begun.
 */
#include "Classes/scene/skins/skins_layer.h"

#include "Classes/config/config_skin.h"
#include "Classes/scene/shop/add_fruit.h"
#include "Classes/scene/shop/shop_layer.h"
#include "Classes/scene/shop/shop_parts.h"
#include "Classes/scene/skins/skins.h"
#include "engine/base/log.h"
#include "engine/stage/actions.h"
#include "engine/widgets/list_view.h"
#include "framework/names/items.h"
#include "logic/logic.h"

using namespace engine;

namespace {

struct Tab {
  const char* button;
  int kind;
  int event;  // scrolls the tree to that part
  const char* picture;
};
constexpr Tab kTabs[] = {{"btn_shugan", Skins::kTrunk, Event::skinTrunkTabChosen, "skins/%d/show/sg.png"},
                         {"btn_shuwu", Skins::kHouse, Event::skinHouseTabChosen, "skins/%d/show/sw.png"},
                         {"btn_shuding", Skins::kFruit, Event::skinCrownTabChosen, "skins/%d/show/sd.png"}};

constexpr int kMostRows = 20;
constexpr Vec2 kOutOfSight{0, -400};

SkinInfo& record() { return logic().skinInfo; }
void raise(int event, int param = 0) { logic().dispatchEvent(event, 0, param, ""); }

void putOnShow(int kind, int id) {
  Skins& skins = *Skins::getInstance();
  if (kind == Skins::kFruit) skins.cgFruit(id);
  if (kind == Skins::kHouse) skins.cgHouse(id);
  if (kind == Skins::kTrunk) skins.cgStage(id);
  // Raised after the id is set, so that listeners which ask Skins for a path get the new one.
  raise(Event::skinChanged, kind);
  raise(Event::stopCrown);
}

void showPrice(const Ui& row, const SkinItem& skin) {
  const bool isSold = skin.condition == CfgSkinInfo::byFruit || skin.condition == CfgSkinInfo::byDiamond;
  row.show("zuanshi", isSold);
  row.show("money", isSold);
  row.setText("money", skin.value);
  row.show("level", skin.condition == CfgSkinInfo::byLevel);
  row.fill("level/label", {skin.value});
  row.widget("btn_money")->setBright(isSold);
  // The cell's own picture stays unless the price is in fruit; then it is the fruit on show, at a
  // quarter of its size.
  if (skin.condition != CfgSkinInfo::byFruit) return;
  row.setPicture("zuanshi", Skins::getInstance()->get_fruit());
  row.find("zuanshi")->setScale(0.25f);
}

}  // namespace

SkinsLayer::~SkinsLayer() { logic().dispatchEventDelay(Event::skinScreenClosed, 0); }

bool SkinsLayer::init() {
  if (!EvtLayer::init()) return false;
  setTouchDefault(false);
  ui_ = Ui::load("ui/zbjm", this);
  listPanel_ = ui_.find("zhezhao");
  listHome_ = listPanel_->position();
  list_ = ui_.find<ListView>("list");
  list_->setMagnetic(true);
  for (Node* wide : {listPanel_, ui_.find("frame_1"), static_cast<Node*>(list_)})
    wide->setSize({windowSize().width, wide->size().height});
  ui_.onClick("btn_wc", [this] { close(); });
  for (size_t tab = 0; tab < std::size(kTabs); ++tab)
    ui_.onClick(kTabs[tab].button, [this, tab] { chooseTab(tab); });
  // Called directly, because tab_ is 1 from the start and chooseTab(1) would return before it
  // builds the list.
  updataList();
  highlightTab();

  ui_.root()->setPosition(kOutOfSight);
  ui_.root()->run(sequence(
      {wait(0.2f), ease::sineIn(moveTo(0.2f, {})), wait(0.1f), call([] { raise(Event::showDiamondMenu); })}));
  useSkinTool();
  return true;
}

void SkinsLayer::useSkinTool() {
  for (const auto& tool : logic().gettools().list) {
    if (tool->id < 3100 || tool->id > 3400) continue;
    // The hundreds digit is the kind and the last two digits are the skin: 3205 gives 205 / 100 =
    // 2, a house, with id 5.
    SkinItem* skin = record().getSkinItem(tool->id % 1000 / 100, tool->id % 100);
    if (!skin) {
      log(fillText("not found skin %d", {tool->id}));
    } else if (skin->isLock()) {
      // Owned, not worn, so what the player wears does not change. A skin that is unlocked already
      // is passed by, and the server is not told again.
      skin->setStatus(SkinItem::owned);
      logic().nt_skinbuy(skin->type, skin->id);
    }
  }
}

// --- Tabs and list

void SkinsLayer::slideList(Action* move) {
  // An earlier slide may still run and would pull the panel the other way. The targets are fixed
  // points around listHome_, so a slide cut short does not shift the resting place.
  listPanel_->stopAllActions();
  listPanel_->run(move);
}

bool SkinsLayer::onTouchBegan(const Touch&) {
  if (state_ != State::listShown) return false;
  state_ = State::listAway;
  slideList(ease::backIn(moveTo(0.3f, listHome_ + kOutOfSight)));
  for (const Tab& tab : kTabs) ui_.widget(tab.button)->setBright(true);
  return true;
}

void SkinsLayer::chooseTab(size_t tab) {
  if (state_ == State::closing) return;
  if (state_ == State::listAway) slideList(ease::backOut(moveTo(0.3f, listHome_)));
  state_ = State::listShown;
  // The same tab again brings the list back without a rebuild.
  if (std::exchange(tab_, tab) == tab) return;
  updataList();
  highlightTab();
}

void SkinsLayer::highlightTab() {
  // Entries are told apart by address, so the loop has to take them by reference.
  for (const Tab& tab : kTabs) ui_.widget(tab.button)->setBright(&tab != &kTabs[tab_]);
  raise(kTabs[tab_].event);
}

void SkinsLayer::updataList() {
  list_->removeAllRows();
  const Ui cell = Ui::load("ui/zbjm_1");
  for (int index = 1; index <= kMostRows; ++index) {
    const SkinItem* skin = record().getSkinItemByIdx(kTabs[tab_].kind, index);
    // The indices of a kind have to run from 1 without a gap: with 1, 2 and 4 present the loop
    // ends at 3, and 4 is not listed.
    if (!skin) break;
    const Ui row = copyOf(cell);
    fillRow(row, *skin);
    list_->append(row.root());
  }
}

void SkinsLayer::fillRow(const Ui& row, const SkinItem& skin) {
  const int kind = skin.type, id = skin.id;
  row.root()->setTag(id);
  row.root()->setName(fillText("skin%d", {id}));
  row.setPicture("pic_1", fillText(kTabs[tab_].picture, {id}));
  showPrice(row, skin);
  row.show("btn_money", skin.isLock());
  row.show("btn_shiyong", !skin.isLock());
  for (const char* name : {"btn_shiyong", "Button_76"}) row.widget(name)->setBright(!skin.isActive());
  if (skin.isActive()) row.setText("btn_shiyong/label", getzhstr("skins_worn"));

  // The outer lambda may hold references because it runs within fillRow(). The row's click handler
  // outlives this call, so it copies kind and id.
  const auto onClick = [&](const char* name, void (SkinsLayer::*handler)(int, int)) {
    row.onClick(name, [=, this] {
      if (state_ != State::closing) (this->*handler)(kind, id);
    });
  };
  onClick("Button_76", &SkinsLayer::tryOn);
  onClick("btn_shiyong", &SkinsLayer::putOn);
  onClick("btn_money", &SkinsLayer::buy);
}

// --- Dressing

void SkinsLayer::tryOn(int kind, int id) {
  triedOn_.insert(kind);
  putOnShow(kind, id);
  logic().up_click("decoration_view", fillText("%d_%d", {kind, id}));
}

void SkinsLayer::wear(int kind, int id) {
  // What is on show now matches the record, so close() has nothing to undo for this kind, unless
  // tryOn() adds it again.
  triedOn_.erase(kind);
  changed_.insert(kind);
  record().setActive(kind, id);
  logic().saveSkinInfo();
  putOnShow(kind, id);
  updataList();
}

void SkinsLayer::putOn(int kind, int id) {
  // wear() rebuilds the list, so the scroll position is read before and restored after.
  const Vec2 scrolled = list_->inner()->position();
  wear(kind, id);
  list_->inner()->setPosition(scrolled);
  logic().up_click("decoration_use", fillText("%d_%d", {kind, id}));
}

void SkinsLayer::buy(int kind, int id) {
  SkinItem* skin = record().getSkinItem(kind, id);
  // A skin that is missing or no longer locked counts as not for sale and ends in the refusal
  // below.
  const int condition = skin && skin->isLock() ? skin->condition : CfgSkinInfo::byDefault;
  const bool forFruit = condition == CfgSkinInfo::byFruit;
  const bool isSold = forFruit || condition == CfgSkinInfo::byDiamond;
  // isSold is tested first, which keeps a null skin from being read. The exact price is enough: 50
  // diamonds buy a skin for 50.
  if (!isSold || (forFruit ? logic().player.getFruit() : logic().player.getDiamond()) < skin->value) {
    if (forFruit) addToScene(AddFruit::create(skin->value), z() + 1, 0);
    if (isSold && !forFruit) addToScene(ShopLayer::create(ShopLayer::kDiamondPage), z() + 1, 0);
    // The last number of the click record tells the outcome: 2 for no purchase, 1 for a purchase.
    return logic().up_click("decoration_buy", fillText("%d_%d_2", {kind, id}));
  }
  logic().addtool(forFruit ? Item::fruit : Item::diamond, -skin->value, true, 0);
  skin->setStatus(SkinItem::worn);
  logic().nt_skinbuy(kind, id);
  logic().up_click("decoration_buy", fillText("%d_%d_1", {kind, id}));
  logic().bug_zhuangban(kind, id);
  wear(kind, id);
}

void SkinsLayer::close() {
  if (std::exchange(state_, State::closing) == State::closing) return;
  raise(Event::stopCrown);
  raise(Event::hideDiamondMenu);
  const auto leave = [this] {
    if (!triedOn_.empty()) {
      Skins::getInstance()->loadSelf();
      raise(Event::skinChanged, Skins::kAllKinds);
    }
    // The record is read at this point, so a kind changed three times is sent once, with its last
    // skin.
    for (const int kind : changed_) logic().nt_skinuse(kind, record().getActive(kind));
    removeFromParent();
  };
  // An entrance still under way would go on moving the root, and would raise showDiamondMenu after
  // the menu was told to hide.
  ui_.root()->stopAllActions();
  ui_.root()->run(sequence({ease::backOut(moveTo(0.3f, kOutOfSight)), call(leave)}));
}
