/*
 * A dialog for leaving a note on a board, either by picking a ready-made message or by typing one.
 * init() stores whose board it is and builds one of the two panels from the files of that family.
 * Both end in send(), which passes the note to the logic, hands a local copy to the caller and
 * closes the dialog.
 */
#include "Classes/scene/visit/composer.h"

#include "engine/base/clock.h"
#include "engine/base/utf8.h"
#include "engine/widgets/check_box.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/text_field.h"
#include "logic/logic.h"

namespace {

constexpr int kLongest = 50;

// The screen files of one family of boards, and the heights at which their panels stand.
struct Files {
  const char *picker, *sheet, *input;
  float pickerY, inputY;
};
constexpr Files kOwn{"ui/liuyanban_cell_4", "ui/liuyanban_cell_4_2", "ui/liuyanban_cell_3", 360, 560};
constexpr Files kFriends{"ui/zfliuyanban_cell_4", "ui/zfliuyanban_cell_4_1", "ui/zfliuyanban_cell_3", 134,
                         564};

const Files& filesOf(QuickFamily family) { return family == QuickFamily::ownBoard ? kOwn : kFriends; }

}  // namespace

// The members are set before a panel is built, because both panels read family_. The sent callback
// must not be empty: send() calls it unchecked.
bool Composer::init(Kind kind, QuickFamily family, std::string ownerId, Sent sent) {
  if (!BaseDialog::init()) return false;
  family_ = family;
  ownerId_ = std::move(ownerId);
  sent_ = std::move(sent);
  setTouchDefault(true);
  setCloseClickBack(true);
  kind == Kind::quick ? showQuick() : showInput();
  return true;
}

Ui Composer::addPanel(const std::string& file, float y) {
  const Ui panel = loadContent(file);
  // Anchored at the middle of its lower edge, so y is where the panel's bottom lies. On the own
  // board a centring offset of 40 lifts 360 to 400; on a friend's board y stays as given.
  panel.root()->setAnchor({0.5f, 0});
  panel.root()->setPosition(windowCentre().x,
                            y + (family_ == QuickFamily::ownBoard ? centringOffset().y : 0));
  return panel;
}

void Composer::showQuick() {
  const Files& files = filesOf(family_);
  const Ui panel = addPanel(files.picker, files.pickerY);
  panel.onClick("gaunbi", [this] { removeFromParent(); });
  auto* list = panel.find<engine::ScrollView>("list");
  const Ui sheet = Ui::load(files.sheet, list->inner());
  // The scrolled area becomes as high as the sheet, so that its last message can be reached.
  list->setInnerSize({list->innerSize().width, sheet.root()->size().height});
  for (int number = 1; number <= kQuickMessages; ++number) {
    const std::string name = std::to_string(number);
    // The buttons are named by number, from "1" on. What is sent is the message's code, while the
    // local copy shows the text from the sheet.
    sheet.onClick(name, [this, number, text = sheet.text(name + "/txt")->text()] {
      send(quickMessageCode(family_, number), text, false);
    });
  }
}

void Composer::showInput() {
  const Files& files = filesOf(family_);
  const Ui panel = addPanel(files.input, files.inputY);
  auto* field = panel.find<engine::TextField>("txt");
  auto* privately = panel.find<engine::CheckBox>("btn_zrkj");
  privately->setVisible(family_ == QuickFamily::friendsBoard);
  field->setLimit(kLongest);
  field->setChangeHandler([panel](engine::TextField* changed, engine::TextField::Change) {
    // Counts characters, not bytes: 12 typed leave 38, also when each takes several bytes in
    // UTF-8.
    panel.setText("num_daoshu", kLongest - static_cast<int>(engine::decodeUtf8(changed->text()).size()));
  });
  scheduleOnce("keyboard", 0, [field] { field->openKeyboard(); });  // once it is on stage
  panel.onClick("Button_9", [this] { removeFromParent(); });
  panel.onClick("btn_fashong", [this, field, privately] {
    // With nothing typed the button does nothing, and the dialog stays open.
    if (!field->text().empty()) send(field->text(), field->text(), privately->isTicked());
  });
}

void Composer::send(const std::string& onTheWire, const std::string& shown, bool isPrivate) {
  Logic& logic = *Logic::getInstance();
  // The own board tells how many notes a day has. Before it has, none would be left.
  if (logic.lybGet.page > 0) logic.lyNum.lyUse(ownerId_);
  logic.nt_lybsend(0, ownerId_, onTheWire, isPrivate);

  // The caller gets this copy at once, made from the player's own data and the local clock.
  LybItem copy;
  copy.id = logic.player.getId();
  copy.name = logic.player.getName();
  copy.wxhead = logic.player.getWxHead();
  copy.info = shown;
  copy.time = static_cast<uint64_t>(engine::wallSeconds());
  copy.priv = isPrivate;
  sent_(copy);
  // Stays last: removal may destroy the dialog, and sent_ is one of its members.
  removeFromParent();
}
