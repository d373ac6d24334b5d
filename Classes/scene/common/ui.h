#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/text_format.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/panel.h"
#include "engine/widgets/text.h"

// A look into a tree of nodes from a screen file: the whole screen, a row, a panel. It is a plain
// pointer to the root, made to be copied; whoever shows the tree keeps it alive.
//
// A name is searched anywhere below the root; "row/icon" is the first "icon" below the first "row".
// A node that the file lacks, or has in another kind, is logged with file and name, and an unseen one
// takes its place: no look-up but tryFind() gives null.
class Ui {
 public:
  Ui() = default;
  explicit Ui(engine::Node* root) : root_(root) {}
  // Reads name + ".csb" and adds it to the parent. Without a parent it lives until the frame ends.
  static Ui load(const std::string& name, engine::Node* parent = nullptr);

  engine::Node* root() const { return root_; }
  Ui part(std::string_view name) const { return Ui(find(name)); }

  template <class Kind = engine::Node>
  Kind* find(std::string_view name) const {
    if (Kind* node = tryFind<Kind>(name)) return node;
    using Spare = std::conditional_t<std::is_same_v<Kind, engine::AnyText>, engine::Text, Kind>;
    return static_cast<Kind*>(standIn(name, Spare::create()));
  }
  // For a node that only some files have.
  template <class Kind = engine::Node>
  Kind* tryFind(std::string_view name) const {
    return dynamic_cast<Kind*>(search(name));
  }
  engine::Widget* widget(std::string_view name) const { return find<engine::Widget>(name); }
  engine::Button* button(std::string_view name) const { return find<engine::Button>(name); }
  engine::Image* image(std::string_view name) const { return find<engine::Image>(name); }
  engine::AnyText* text(std::string_view name) const { return find<engine::AnyText>(name); }

  void show(std::string_view name, bool visible = true) const { find(name)->setVisible(visible); }
  void hide(std::string_view name) const { show(name, false); }
  void setText(std::string_view name, const std::string& words) const { text(name)->setText(words); }
  void setText(std::string_view name, long long number) const { setText(name, std::to_string(number)); }
  // Takes the text that the node had at the first call as a pattern ("Level %d"), each time anew.
  void fill(std::string_view name, std::initializer_list<engine::FormatArgument> arguments) const;
  void setPicture(std::string_view name, const std::string& file) const { image(name)->load(file); }
  void onClick(std::string_view name, std::function<void()> handler) const;  // and switches its touch on

  // Lets the log name the file from which a tree came.
  static void noteFile(engine::Node& root, const std::string& file);

 private:
  engine::Node* search(std::string_view name) const;
  engine::Node* standIn(std::string_view name, engine::Node* spare) const;

  engine::Node* root_ = nullptr;
};

// Screens are laid out for 640 × 1136. This offset puts that area into the middle of the window.
engine::Vec2 centringOffset();
engine::Size windowSize();  // in design units
engine::Vec2 windowCentre();
