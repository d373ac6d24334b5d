#include "host/sheet/question_sheet.h"

#include "Classes/scene/common/evt_layer.h"
#include "engine/draw/color_layer.h"
#include "framework/names/child_tags.h"

namespace host {
namespace {

// In the order of Question::Kind. Each has a picture and texts of this name (assets/texts/pretend.tsv).
constexpr const char* kKinds[] = {"payment", "video", "ad", "login", "share"};

constexpr int kLongestSubject = 36;  // wide characters

}  // namespace

QuestionSheet* QuestionSheet::create(const Question& question, const Answer& answer) {
  QuestionSheet* sheet = engine::createWith<QuestionSheet>();
  sheet->show(question, answer);
  return sheet;
}

void QuestionSheet::onKeyReleased(int code) {
  // The game below hears the key too, and must still find the sheet there.
  if (code == engine::kKeyBack) scheduleOnce("cancel", 0, [answer = answer_] { answer(false); });
}

void QuestionSheet::show(const Question& question, const Answer& answer) {
  answer_ = answer;
  setTouchEnabled(true);
  setKeysEnabled(true);
  setTag(ChildTag::exitDialog);  // one of those for which the main screen ignores the back key
  addChild(engine::ColorLayer::create({0, 0, 0, 178}));
  const Ui ui = Ui::load("ui/host/pretend", this);
  const std::string kind = kKinds[static_cast<int>(question.kind)];
  const auto textOf = [&kind](const char* part) {
    return EvtLayer::getzhstr("pretend_" + kind + "_" + part);
  };

  const std::string subject = EvtLayer::cutString(question.subject, kLongestSubject, "…");
  std::string asked = subject.empty() ? textOf("text") : subject;
  if (question.kind == Question::Kind::payment) {
    asked += "\n" + engine::fillText(EvtLayer::getzhstr("pretend_price"),
                                     {question.price / 100, question.price % 100});
  }
  ui.setText("txt_title", textOf("title"));
  ui.setPicture("picture", "ui/host/pretend_" + kind + ".png");
  ui.setText("txt_asked", asked);
  ui.setText("txt_pretended", textOf("note"));
  ui.setText("btn_go_on/label", textOf("yes"));
  ui.setText("btn_cancel/label", textOf("no"));
  ui.onClick("btn_go_on", [answer] { answer(true); });
  ui.onClick("btn_cancel", [answer] { answer(false); });
}

}  // namespace host
