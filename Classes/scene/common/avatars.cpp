/*
 * A player's head is either a picture downloaded into the writable folder or one of the built-in
 * ones, and getHeadImg() makes that choice for all the others here. genHeadSprite() makes a new
 * sprite, setHeadImageView() fills a view once, and showHead() ties a ShownHead to the view, which
 * loads again when the awaited picture arrives. The last two share loadHead() for the picture and
 * its scale, and clipToCircle() for the round shape.
 */
#include "Classes/scene/common/evt_layer.h"
#include "engine/base/log.h"
#include "engine/draw/clipping_node.h"
#include "engine/draw/sprite.h"
#include "engine/files/file_source.h"
#include "framework/names/events.h"
#include "logic/logic.h"
#include "net/file_names.h"

namespace {

constexpr unsigned kBuiltInHeads = 11;
constexpr const char* kBuiltInFolder = "ui/touxiang/";  // tou xiang: head picture
constexpr float kBadgeIsForWidth = 132;
constexpr float kStencilIsForSize = 106;

std::string headsFolder() { return engine::files().writableFolder() + "heads/"; }
std::string builtInName(unsigned index) {
  // Any index finds a picture: 0 gives tx_01.png, 10 gives tx_11.png, and 11 starts again at
  // tx_01.png.
  return engine::fillText("tx_%02d.png", {index % kBuiltInHeads + 1});
}

// The name comes from the server. "" when there is no such picture.
std::string downloadedHead(const std::string& name) {
  const std::string path = headsFolder() + name;
  return isPlainFileName(name) && engine::files().exists(path) ? path : "";
}

void addPrivilegeBadge(engine::Node& head, int size) {
  constexpr const char* kName = "privilege";
  // A head may be loaded many times, so the old badge goes first, also when no new one follows.
  head.removeChildByName(kName);
  engine::Sprite* badge = Logic::isAliPrivilege() ? engine::Sprite::create("ui/yxjm/ali.png") : nullptr;
  if (!badge) return;
  const float width = head.size().width;
  // Reckoned in the picture's own units: 25 for a width of 132, 50 for one of 264.
  const float inset = 25 * width / kBadgeIsForWidth;
  badge->setPosition(width - inset, inset);
  badge->setScale(size / kBadgeIsForWidth);
  head.addChild(badge, 0, kName);
}

void loadHead(engine::Image& view, const std::string& name, unsigned index, int size, float factor) {
  int fromFile = 0;
  // What was downloaded need not be a picture.
  if (!view.load(EvtLayer::getHeadImg(name, index, fromFile)) && fromFile)
    view.load(EvtLayer::getHeadImg("", index, fromFile));
  // With no picture loaded the width may be 0, and the scale below divides by it.
  if (view.size().width <= 0) return;
  // The width decides: a picture 200 wide, for size 100 and factor 0.5, gets the scale 0.25.
  view.setScale(factor * size / view.size().width);
  addPrivilegeBadge(view, size);
}

void clipToCircle(engine::Image& view, float diameter, std::string newName) {
  engine::Node* parent = view.parent();
  engine::Sprite* stencil = engine::Sprite::create("ui/txzz.png");
  // Without a parent or a stencil the view stays as it is, unclipped.
  if (!parent || !stencil) return;
  stencil->setScale(diameter / kStencilIsForSize);
  engine::ClippingNode* clip = engine::ClippingNode::create(stencil);
  clip->setAlphaThreshold(0.05f);
  clip->setPosition(view.position());
  clip->setDrawingOrder(view.drawingOrder());  // a frame that lay over the head still does
  clip->setCascadesOpacity(true);
  parent->addChild(clip, view.z(), "clip");

  // Taking the view from its parent could drop the last reference to it before the clip holds it.
  const engine::Held<engine::Image> alive = &view;
  view.removeFromParent(false);
  // The clip has taken over the view's place, so the view itself sits at its origin.
  view.setPosition(0, 0);
  clip->addChild(&view, 1, std::move(newName));
}

// Hangs on a view of showHead(): knows the scale that it had in its file, and waits for the picture.
class ShownHead : public engine::Counted {
 public:
  // The scale is read before the first load changes it. Each later load starts from this value, so
  // repeated loads do not shrink or grow the head step by step.
  explicit ShownHead(engine::Image& view) : view_(view), scale_(view.scale()) {
    Logic::getInstance()->addEventListener(Event::headDownloaded, 0, "", this,
                                           [this](int, int, int, const std::string& name) {
                                             // The view may have been given another player since,
                                             // and pictures that arrive for other names are passed
                                             // over.
                                             if (name == name_) load();
                                             return 0;
                                           });
  }
  // The listener holds a bare pointer to this object, so it must not outlive it.
  ~ShownHead() override { Logic::getInstance()->removeAllEventListenersForTarget(this); }

  void show(const std::string& name, unsigned index, int size) {
    name_ = name;
    index_ = index;
    size_ = size;
    load();
  }

 private:
  void load() { loadHead(view_, name_, index_, size_, scale_); }

  engine::Image& view_;
  const float scale_;
  std::string name_;
  unsigned index_ = 0;
  int size_ = 0;
};

}  // namespace

// The result is "" when neither picture exists. fromFile becomes 1 for a downloaded picture and 0
// otherwise.
std::string EvtLayer::getHeadImg(const std::string& name, unsigned index, int& fromFile) {
  const std::string downloaded = downloadedHead(name);
  fromFile = !downloaded.empty();
  if (fromFile) return downloaded;
  const std::string builtIn = kBuiltInFolder + builtInName(index);
  return engine::files().exists(builtIn) ? builtIn : "";
}

// For callers that need the picture in the writable folder: a built-in one is copied there the
// first time, and later calls find the copy. fromFile stays 0 for a copy, and "" means that there
// is no source or that the copying failed.
std::string EvtLayer::getHeadImgWritePath(const std::string& name, unsigned index, int& fromFile) {
  const std::string source = getHeadImg(name, index, fromFile);
  if (fromFile || source.empty()) return source;
  const std::string copy = headsFolder() + builtInName(index);
  if (engine::files().exists(copy)) return copy;
  const std::optional<std::string> bytes = engine::files().read(source);
  if (!bytes) return "";
  if (engine::createFolder(headsFolder()) && engine::writeFile(copy, *bytes)) return copy;
  engine::log("write::inhead to outer error. " + builtInName(index));
  return "";
}

engine::Sprite* EvtLayer::genHeadSprite(const std::string& name, unsigned index, int size) {
  engine::Sprite* head = engine::Sprite::create();
  int fromFile = 0;
  for (const std::string& file : {getHeadImg(name, index, fromFile), getHeadImg("", index, fromFile)}) {
    if (file.empty() || !head->setPicture(file)) continue;
    // Both sides are fitted, so the head is always square: 200 by 100 at size 50 gets the scales
    // 0.25 and 0.5.
    head->setScale(size / head->size().width, size / head->size().height);
    addPrivilegeBadge(*head, size);
    break;
  }
  return head;
}

void EvtLayer::setHeadImageView(engine::Image* view, const std::string& name, unsigned index, int size,
                                bool clip) {
  if (!view) return;
  // The view's own scale counts only for the circle; the picture is fitted to size alone. With
  // clip, each call wraps the view in a new clipping node, whereas showHead() wraps it once.
  const float scaleBefore = view->scale();
  loadHead(*view, name, index, size, 1);
  view->stopAllActions();
  if (clip) clipToCircle(*view, size * scaleBefore, "image");
}

void EvtLayer::showHead(engine::Image* view, const std::string& name, unsigned index, int size) {
  if (!view) return;
  if (!view->component<ShownHead>()) {
    view->addComponent(engine::Held<ShownHead>::adopt(new ShownHead(*view)).get());
    // This must come before show(), which changes the scale that the diameter is taken from: size
    // 106 at scale 0.5 makes a circle of 53.
    clipToCircle(*view, size * view->scale(), view->name());
  }
  view->component<ShownHead>()->show(name, index, size);
}

void EvtLayer::setImageView(engine::Image* view, const std::string& path) {
  if (view) view->load(path);
}
