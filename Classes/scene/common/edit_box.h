#pragma once

#include "engine/widgets/text_field.h"

// The box in which the player types a name, an id or a code. A screen file has a <field> that says where
// it stands and how it looks; the box takes that field's place, and shows a cursor while it has the keyboard.
// Its placeholder is pale, so give the field a darker ground.
class EditBox : public engine::TextField {
 public:
  struct Options {
    engine::Size extra{};            // how much larger than the field it is
    int limit = 0;                   // in characters; 0 is none
    engine::Node* parent = nullptr;  // null: the field's
    int z = 0;
  };

  // Hides the field. The box starts empty, and has the field's name with "_box" behind it.
  static EditBox* replace(engine::TextField* field, const Options& options);

  bool init() override;
  void update(float seconds) override;

 private:
  engine::Node* cursor_ = nullptr;
  float blinkTime_ = 0;
};
