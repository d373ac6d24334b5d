/*
 * Shows the player's settings and writes them back on closing, with one table, kSwitches, behind
 * the binding, showing and storing of the check boxes. The order in init() matters: the content
 * must be loaded before anything is looked up in it, and bindButtons() must settle which buttons
 * show before closeUpButtons() shares out the places. Changes pass through Logic's setters, while
 * the boxes take their state from its player record.
 */
#include "Classes/scene/entry/setting_scene.h"

#include "Classes/scene/common/edit_box.h"
#include "Classes/scene/entry/load_data_scene.h"
#include "engine/base/log.h"
#include "engine/widgets/check_box.h"
#include "framework/names/login_kinds.h"
#include "logic/logic.h"
#include "source/pelora/core/sys_config.h"
#include "source/pelora/core/user_agreement.h"
#include "source/pelora/pay/pay_manager.h"

namespace {

constexpr int kMarketWithAboutPage = 7;  // also in the English edition

// Ties a check box to the field of the record that it shows and the setter that it calls. The
// loops below go by the table, so a further switch needs just a row here and a box of that name in
// the page.
struct SwitchBox {
  const char* name;
  int PlayerInfo::*stored;
  void (Logic::*set)(int);
  // True calls the setter at each change as well as on closing, false on closing alone.
  bool atOnce;
};
constexpr SwitchBox kSwitches[] = {
    {"ck_music", &PlayerInfo::swmusic, &Logic::setMusicOnOff, true},
    {"ck_effect", &PlayerInfo::sweffect, &Logic::setMusicEffectOnOff, true},
    {"ck_tz", &PlayerInfo::swnotice, &Logic::setNoticeOnOff, false},
};

pelora::SysConfig& device() { return *pelora::SysConfig::getInstance(); }

void showAboutPage() {
  const Ui page = Ui::load("ui/sz_gywm");
  page.setText("yymc", device().getAppName());
  page.setText("bbh", device().getAppVersion());
  page.onClick("close", [page] { page.root()->removeFromParent(); });
  EvtLayer::addToScene(page.root(), 0, 0);
}

void bindVivoAccount() {
  logic().dispatchEventDelay(Event::stopRainSound, 0);
  logic().dispatchEventDelay(Event::stopCrownSound, 0);
  logic().nt_type_login(&LoadDataScene::followSocialLogin, LoginKind::vivo);
}

// Compares the name as typed, before spaces are taken out. An untouched "A B" is therefore neither
// changed nor sent, while a new "A C" is stored and sent as "AC".
void rename(std::string name) {
  if (name.empty() || name == logic().player.getName()) return;
  std::erase(name, ' ');
  logic().player.setName(name);
  logic().nt_rename(name);  // the main screen puts the old one back when the server refuses
}

}  // namespace

bool SettingScene::init() {
  if (!BaseDialog::init()) return false;
  ui_ = loadContent("ui/sz");
  ui_.onClick("close", [this] { applyAndClose(); });
  bindProfile();
  bindSwitches();
  updataList();
  bindButtons();
  closeUpButtons();
  return true;
}

// A social login begun here may still be under way. Cancelling in the destructor covers every way
// in which the dialog can go.
SettingScene::~SettingScene() { logic().nt_wxlogin_callback_cancel(); }

void SettingScene::bindProfile() {
  const PlayerInfo& player = logic().player;
  showHead(ui_.image("image_tx"), player.getId(), player.getIdHash(), 80);
  ui_.setText("txt_id", player.getId());
  ui_.onClick("btn_copy", [] {
    device().setClipboardText(logic().player.getId());
    showtip("set_copy_tip");
  });
  ui_.show("servicer", device().getChannel().find("oppo") != std::string::npos);

  // The limit is for what is typed. A longer name, as a social account may bring, must not be cut and sent.
  nameBox_ = EditBox::replace(ui_.find<engine::TextField>("nameinput"), {});
  nameBox_->setText(player.getName());
  nameBox_->setLimit(Logic::isEn() ? 15 : 12);
  ui_.onClick("btn_bi", [this] { nameBox_->openKeyboard(); });
}

void SettingScene::bindSwitches() {
  for (const SwitchBox& each : kSwitches) {
    // The handler outlives the loop, but each refers to an element of the constant table, not to a
    // local copy, so keeping the reference is fine.
    ui_.find<engine::CheckBox>(each.name)->setChangeHandler([&each](engine::CheckBox* box, bool on) {
      Ui(box).show("off", !on);
      if (each.atOnce) (logic().*each.set)(on);
    });
  }
}

// Reads the record, not the boxes. Called while the dialog is open, it would drop a new choice in
// "ck_tz", which reaches Logic only on closing.
void SettingScene::updataList() {
  for (const SwitchBox& each : kSwitches) {
    auto* box = ui_.find<engine::CheckBox>(each.name);
    box->setTicked(logic().player.*each.stored != 0);
    Ui(box).show("off", !box->isTicked());
  }
}

void SettingScene::bindButtons() {
  // These stay hidden, yet the nodes must remain in the page: closeUpButtons() uses the places of
  // two of them for other buttons.
  for (const char* never : {"btn_bdwx", "btn_pjwm", "btn_qhzh"}) ui_.hide(never);
  ui_.show("btn_bdvivo", !logic().isSetBindWx() && Logic::defaultSocialType() == LoginKind::vivo);
  ui_.show("btn_gywm", pelora::pay::PayManager::getMarketType() == kMarketWithAboutPage || !Logic::isEn());
  ui_.onClick("btn_bdvivo", &bindVivoAccount);
  ui_.onClick("btn_gywm", &showAboutPage);
  ui_.onClick("btn_yszc", &pelora::openProtocol);
}

// The places that the file gives to four of the buttons go to those that show, without a gap.
void SettingScene::closeUpButtons() {
  // All places are noted before the first button moves, as the second loop overwrites the
  // positions they are read from.
  std::vector<engine::Vec2> slots;
  engine::log("-------------------------------");
  for (const char* name : {"btn_gywm", "btn_pjwm", "btn_bdwx", "btn_bdvivo"}) {
    slots.push_back(ui_.find(name)->position());
    engine::log(engine::fillText(" x= %f ,y= %f ", {slots.back().x, slots.back().y}));
  }
  size_t visited = 0, placed = 0;
  for (const char* name : {"btn_gywm", "btn_pjwm", "btn_bdvivo", "btn_bdwx", "btn_qhzh", "btn_yszc"}) {
    if (engine::Node* button = ui_.tryFind(name); button && button->isVisible()) {
      engine::log(engine::fillText("-----===========------ i = %d  temp = %d ", {visited, placed}));
      // If "btn_gywm" is hidden and "btn_bdvivo" and "btn_yszc" show, they get slots 0 and 1, the
      // places of "btn_gywm" and "btn_pjwm". The remainder keeps the index within the four slots;
      // visited serves the log alone.
      button->setPosition(slots[placed++ % slots.size()]);
    }
    ++visited;
  }
}

// The name and the switches must be set before saveplayer(), or the save would miss them. The
// setters run for unchanged switches too.
void SettingScene::applyAndClose() {
  rename(nameBox_->text());
  for (const SwitchBox& each : kSwitches)
    (logic().*each.set)(ui_.find<engine::CheckBox>(each.name)->isTicked());
  logic().saveplayer();
  closeLayer();
}
