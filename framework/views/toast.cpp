/*
 * Builds a text over a translucent box and gives it a short life on the scene. makeText() adds the
 * toast hidden, and show() reveals it and runs the rise, the wait, the fade and the removal as one
 * sequence. The removal is part of that sequence, so a toast that is never shown stays in the
 * scene.
 */
#include "framework/views/toast.h"

#include "engine/draw/color_layer.h"
#include "engine/draw/label.h"
#include "engine/stage/actions.h"
#include "engine/stage/stage.h"

namespace {

constexpr engine::Size kPadding{25, 15};
constexpr size_t kLongestText = 102399;

float windowWidth() { return engine::Stage::get().windowSize().width; }

}  // namespace

Toast* Toast::makeText(engine::Node* scene, const std::string& text, int kind) {
  Toast* toast = scene ? engine::createWith<Toast>() : nullptr;
  if (!toast || !toast->initWithText(text, kind)) return nullptr;
  scene->addChild(toast, 1000);
  toast->setPosition(windowWidth() / 2, 500);
  return toast;
}

Toast* Toast::makeText(const std::string& text, int kind) {
  return makeText(engine::Stage::get().scenes.top(), text, kind);
}

void Toast::showText(const std::string& text, std::initializer_list<engine::FormatArgument> arguments) {
  const std::string filled = arguments.size() == 0 ? text : engine::fillText(text, arguments);
  // The limit counts bytes of the filled text, not of the pattern.
  if (Toast* toast = makeText(filled.substr(0, kLongestText), kShort)) toast->show();
}

bool Toast::initWithText(const std::string& text, int kind) {
  // Any kind other than kLong counts as short.
  seconds_ = kind == kLong ? 2.5f : 1.0f;

  engine::Label* label = engine::Label::create(text, "arial", 30);
  label->setAlignment(engine::Align::center, engine::Align::start);
  const float widest = windowWidth() - 2 * kPadding.width;
  // In a window 640 wide the text may take 590. The size is read again below because the box can
  // change it.
  if (label->size().width > widest) label->setBox({widest, 0});
  const engine::Size size{label->size().width + kPadding.width, label->size().height + kPadding.height};

  engine::ColorLayer* box = engine::ColorLayer::create({0, 0, 0, 180}, size);
  // Puts the toast's origin at the middle of the box's lower edge, so setting x to half the window
  // centres it.
  box->setX(-size.width / 2);
  addChild(box);
  // Beside the box, not in it: so it fades with the toast but is not as translucent as the box.
  label->setY(size.height / 2);
  addChild(label);

  setCascadesOpacity(true);
  setVisible(false);
  return true;
}

void Toast::show() {
  setVisible(true);
  // A short toast lasts 0.3 + 1 + 0.5 = 1.8 s in all, a long one 3.3 s. The removal must come
  // last, as it ends the node that runs the sequence.
  run(engine::sequence({engine::ease::in(engine::moveTo(0.3f, {windowWidth() / 2, 600}), 2),
                        engine::wait(seconds_), engine::fadeOut(0.5f), engine::removeSelf()}));
}
