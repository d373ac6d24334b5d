/*
 * Shows one of three pages, chosen by kind. The two reading pages just close, while the phone page
 * checks the number, submits it and closes once the change is confirmed. Leaving the phone page by
 * its close button goes through a second page that asks first.
 */
#include "Classes/scene/activity/activity_over_layer.h"

#include "Classes/scene/common/confirmed_change.h"
#include "Classes/scene/common/edit_box.h"
#include "engine/draw/color_layer.h"
#include "logic/logic.h"

bool ActivityOverLayer::init(Kind kind, float delay) {
  if (delay > 0) setDelay(delay);
  if (!BaseDialog::init()) return false;
  const auto close = [this] { closeLayer(); };
  if (kind == Kind::rules) loadContent("activity/ui/bfsgz_gzjs").onClick("close", close);
  if (kind == Kind::rewards) loadContent("activity/ui/bfsgz_jljs").onClick("close_0", close);
  if (kind == Kind::phone) initPhonePage();
  return true;
}

bool ActivityOverLayer::judgeOfTell(const std::string& text) {
  // Length alone is not enough: "12345 67890" has eleven characters but fails on the space.
  return text.size() == 11 && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
}

void ActivityOverLayer::initPhonePage() {
  const Ui ui = loadContent("activity/ui/bfsgz_dhsr");
  EditBox* box =
      EditBox::replace(ui.find<engine::TextField>("Image_1/srk/input_0"), {.extra = {30, 0}, .limit = 20});
  ui.onClick("btn_qd", [this, box] { submit(box->text()); });
  ui.onClick("close", [this] { tellSurePage(); });
}

void ActivityOverLayer::submit(const std::string& phone) {
  if (!judgeOfTell(phone)) return showtip("hd_tell1");
  const auto thank = whileOpen([this] {
    showtip("hd_tell2");
    closeLayer();
  });
  // The first function refers to the caller's phone, so it must run before submit returns; thank
  // may come later and is guarded by whileOpen.
  confirmChange(
      SubmitState::activity, [&phone] { Logic::getInstance()->nt_HdTellSubmit(phone); }, thank);
}

void ActivityOverLayer::tellSurePage() {
  // The question lies on a shade above the phone page. Removing the shade brings the player back
  // to the page with his input still there.
  Node* shade = engine::ColorLayer::create({0, 0, 0, 100});
  content()->addChild(shade, 2);
  const Ui ui = Ui::load("activity/ui/bfsgz_srcw", shade);
  ui.onClick("btn_qd_0", [this] { closeLayer(); });
  ui.onClick("btn_qd", [shade] { shade->removeFromParent(); });
}
