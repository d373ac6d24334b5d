/*
 * Builds the node for one widget of a tutorial step: create() picks the class by the widget's
 * kind, init() adds the picture and the text, and create() then sets the place and the tap
 * handler.
 */
#include "Classes/scene/tutorial/ft_base_node.h"

#include "engine/base/log.h"
#include "engine/base/text_format.h"
#include "engine/draw/nine_slice.h"

namespace {

constexpr int kLabelTag = 1;

FTBaseNode* createOfKind(const FTWidgetData& data) {
  if (data.ftname == "Dialog") return engine::createWith<DialogNode>(data);
  if (data.ftname == "Image") return engine::createWith<ImageNode>(data);
  if (data.ftname == "TouchArea") return engine::createWith<TouchAreaNode>(data);
  if (data.ftname == "AlphNode") return engine::createWith<AlphNode>(data);
  // Every other kind, "Text" among them, gets the plain base class.
  return engine::createWith<FTBaseNode>(data);
}

}  // namespace

FTBaseNode* FTBaseNode::create(const FTWidgetData& data) {
  FTBaseNode* node = createOfKind(data);
  if (!node) return nullptr;
  if (!data.onClick.empty()) {
    node->setTouchEnabled(true);
    node->setClickHandler(std::bind_front(&FTBaseNode::onClicked, node));
  }
  node->setPosition(data.x, data.y);
  // Lets the fade of the whole overlay reach the picture and the text, which are children of this
  // node.
  node->setCascadesOpacity(true);
  return node;
}

bool FTBaseNode::init(const FTWidgetData& data) {
  if (!Image::init()) return false;
  data_ = data;
  if (!data.fileName.empty()) {
    // A dialog is always stretched to w and h, others only if scale9 is 1. Just the plain picture
    // is rotated.
    if (data.ftname != "Dialog" && data.scale9 != 1) {
      load(data.fileName);
      setRotation(data.rotate);
    } else if (engine::NineSlice* picture = engine::NineSlice::create(data.fileName)) {
      picture->setSize({data.w, data.h});
      addChild(picture);
    }
  }
  if (!data.text.empty()) {
    engine::Label* words = engine::Label::create(data.text, "黑体", 26);
    words->setBox({350, 150});
    words->setAlignment(engine::Align::start, engine::Align::center);
    words->setTextColor({154, 98, 32, 255});
    words->setPosition(-30, 0);
    addChild(words, 1, kLabelTag);
  }
  return true;
}

// The cast relies on the tag being given to nothing but the label.
engine::Label* FTBaseNode::label() const { return static_cast<engine::Label*>(childByTag(kLabelTag)); }

void FTBaseNode::onClicked(engine::Widget*) {
  engine::log(engine::fillText("------  FTBaseNode::onClicked   =   %s ", {data_.onClick}));
}
