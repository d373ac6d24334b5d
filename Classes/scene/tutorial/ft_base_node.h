#pragma once

#include <string>

#include "Classes/scene/tutorial/ftui_data.h"
#include "engine/draw/label.h"
#include "engine/widgets/image.h"

// What one widget of a step shows: its picture, plain or stretched, and its text. It may be empty.
class FTBaseNode : public engine::Image {
 public:
  static FTBaseNode* create(const FTWidgetData& data);  // of the class for the widget's kind, in its place
  using Image::init;
  virtual bool init(const FTWidgetData& data);

  virtual const std::string& getNodeName() const { return data_.ftname; }
  virtual const std::string& getClickName() const { return clickName_; }
  virtual void setClickName(std::string name) { clickName_ = std::move(name); }
  virtual void onClicked(engine::Widget* sender);  // only logs
  engine::Label* label() const;                    // null without a text

 private:
  FTWidgetData data_;
  std::string clickName_;
};

// They differ only in that they can be told apart.
class DialogNode : public FTBaseNode {};
class ImageNode : public FTBaseNode {};
class AlphNode : public FTBaseNode {};
class TouchAreaNode : public FTBaseNode {};
