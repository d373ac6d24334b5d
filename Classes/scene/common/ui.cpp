/*
 * Loads screen files and finds nodes in them by name, in such a way that a fault in a file is
 * logged and the screen still runs. Notes hung on the nodes as components carry what later calls
 * need: the file a tree came from, for the log, and the first text of a label, for fill(). A
 * failed look-up ends in standIn(), which gives the caller a spare node that no one sees.
 */
#include "Classes/scene/common/ui.h"

#include "engine/base/log.h"
#include "engine/stage/stage.h"
#include "engine/widgets/ui_file.h"
#include "engine/widgets/window_panel.h"

namespace {

struct SourceFile : engine::Counted {
  std::string text;
};
struct Pattern : engine::Counted {
  std::string text;
};

template <class Note>
Note* attach(engine::Node& node, const std::string& text) {
  // adopt() takes over the reference that new gives, and the node holds its own from
  // addComponent() on. The returned pointer is good while the component stays on the node.
  const auto note = engine::Held<Note>::adopt(new Note);
  note->text = text;
  node.addComponent(note.get());
  return note.get();
}

std::string fileOf(const engine::Node* root) {
  // The nearest note upwards wins, so a part of a screen, or a row put into another tree, is named
  // after its own file.
  for (const engine::Node* node = root; node; node = node->parent())
    if (const auto* file = node->component<SourceFile>()) return file->text;
  return root ? '"' + root->name() + '"' : "a screen without nodes";
}

}  // namespace

Ui Ui::load(const std::string& name, engine::Node* parent) {
  engine::Panel* root = engine::loadUi(name);
  if (!root) {
    engine::log(engine::LogLevel::error, "ui", "no screen file: " + name);
    // With an empty panel in its place, each later look-up logs its own miss and gets a spare.
    root = engine::Panel::create();
  }
  noteFile(*root, name + ".csb");
  if (parent) parent->addChild(root);
  return Ui(root);
}

void Ui::noteFile(engine::Node& root, const std::string& file) { attach<SourceFile>(root, file); }

engine::Node* Ui::search(std::string_view name) const {
  engine::Node* node = root_;
  // For "row/icon" the first round finds "row" and cuts off four characters, the second looks for
  // "icon" below it. In the last round end is npos, and end + 1 wraps to 0, so nothing is cut
  // before the loop ends.
  for (size_t end = 0; node && end != name.npos; name.remove_prefix(end + 1)) {
    end = name.find('/');
    node = node->findByName(name.substr(0, end));
  }
  return node;
}

engine::Node* Ui::standIn(std::string_view name, engine::Node* spare) const {
  engine::log(engine::LogLevel::error, "ui",
              engine::fillText(search(name) ? "%s: \"%s\" is of another kind" : "%s has no node \"%s\"",
                               {fileOf(root_), name}));
  // Hung on as a component and not as a child, the spare is neither drawn nor found by name.
  if (root_) root_->addComponent(spare);  // the caller may keep the pointer as long as the tree
  return spare;
}

void Ui::fill(std::string_view name, std::initializer_list<engine::FormatArgument> arguments) const {
  engine::AnyText* label = text(name);
  const Pattern* pattern = label->component<Pattern>();
  // Only the first call stores the pattern. "Level %d" filled with 3 shows "Level 3", and a later
  // 4 still starts from "Level %d". Text set before that first call becomes the pattern; text set
  // afterwards is overwritten by the next fill().
  if (!pattern) pattern = attach<Pattern>(*label, label->text());
  label->setText(engine::fillText(pattern->text, arguments));
}

void Ui::onClick(std::string_view name, std::function<void()> handler) const {
  engine::Widget* target = widget(name);
  target->setTouchEnabled(true);
  target->setClickHandler([handler = std::move(handler)](engine::Widget*) { handler(); });
}

engine::Size windowSize() { return engine::Stage::get().windowSize(); }

engine::Vec2 windowCentre() { return {windowSize().width / 2, windowSize().height / 2}; }

engine::Vec2 centringOffset() {
  constexpr engine::Size design = engine::WindowPanel::kDesign;
  return windowCentre() - engine::Vec2{design.width / 2, design.height / 2};
}
