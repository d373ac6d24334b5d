/*
 * Shows a promotion entry as a clickable icon, be it a still picture, a frame animation or a
 * video, and opens its target on a click. loadXYXItem() posts load(), which draws what is on the
 * disk and fetches the rest; when the last download is in, reload() draws and shows the icon. The
 * counter loads_ ties posted steps and downloads to the entry they were started for, so that late
 * ones don't disturb its successor.
 */
#include "xyxmenu/menu_item_ad.h"

#include <algorithm>

#include "engine/base/post.h"
#include "engine/draw/picture_row.h"
#include "engine/draw/sprite.h"
#include "engine/files/file_source.h"
#include "engine/files/property_list.h"
#include "engine/stage/actions.h"
#include "engine/stage/stage.h"
#include "engine/video/video_player.h"
#include "source/pelora/core/core_manager.h"
#include "source/pelora/core/log.h"
#include "source/pelora/core/user_agreement.h"
#include "source/pelora/pay/pay_manager.h"
#include "source/pelora/promotion/xyx_manager.h"
#include "source/pelora/social/social_manager.h"
#include "xyxmenu/plaque_layer.h"

using pelora::XYXItem;

namespace {

constexpr const char* kVideoName = "IconAnimation";
constexpr const char* kBigPicture = "image";  // among the identifiers of downloads
constexpr int kZoomTag = 0x0A0A5002;
constexpr float kZoomSeconds = 0.1f;
constexpr float kFrameSeconds = 0.15f;

}  // namespace

MenuItemAD* MenuItemAD::create(const XYXItem* entry, engine::Size size, const std::string& position) {
  return engine::createWith<MenuItemAD>(entry, size, position);
}

MenuItemAD::MenuItemAD() { setStoragePath(engine::files().writableFolder() + "ad/"); }

bool MenuItemAD::init(const XYXItem* entry, engine::Size size, const std::string& position) {
  const pelora::XYXConfig* config = pelora::XYXManager::getInstance()->getXYXConfig();
  if (!config || !config->checkShowTimes()) return false;
  // An empty position is not checked, so such an item may stand anywhere.
  if (!position.empty() && !config->hasAdPosition(position)) return false;
  itemSize_ = size;
  icon_ = engine::Sprite::create();
  icon_->setAnchor({0, 0});
  if (!MenuItem::init(icon_, nullptr, nullptr, [this](MenuItem*) { menuItemClick(); })) return false;
  loadXYXItem(entry);
  return true;
}

// --- Files

void MenuItemAD::setStoragePath(std::string path) {
  // An empty path stays empty; a slash would turn it into the root folder.
  if (!path.empty() && !path.ends_with('/')) path += '/';
  static bool isEmptied = false;
  // The first call in the process empties the folder, and later items find what earlier ones have
  // fetched since.
  if (!std::exchange(isEmptied, true)) engine::removeFolder(path);
  engine::createFolder(path);
  storagePath_ = std::move(path);
}

bool MenuItemAD::isNetUrl(const std::string& text) {
  return text.starts_with("http://") || text.starts_with("https://");
}

// "a/b.png" gives "b.png". Without a slash, rfind() returns npos, which plus 1 wraps round to 0,
// and the whole text is the name.
std::string MenuItemAD::extractName(const std::string& text) { return text.substr(text.rfind('/') + 1); }

std::string MenuItemAD::localFile(const std::string& address) const {
  return isNetUrl(address) ? storagePath_ + extractName(address) : address;
}

// The file, or the empty text when it has to be fetched first. A download that fails leaves the item
// hidden until it gets another entry.
std::string MenuItemAD::existOrDownload(const std::string& address, const std::string& identifier) {
  const std::string file = localFile(address);
  // A path that is no network address is returned unchecked, even when there is no such file.
  if (!isNetUrl(address) || engine::files().exists(file)) return file;
  ++pendingDownloads_;
  downloader_.get(address, identifier, [this, file, load = loads_](const engine::HttpAnswer& answer) {
    if (!answer.succeeded) return;
    // Written even when the item has moved on to another entry, since a later load can use the
    // file.
    engine::writeFile(file, answer.data);
    // pendingDownloads_ was reset for the newer entry, so an older answer must not count it down.
    if (load != loads_) return;
    if (answer.tag == kBigPicture) imagePath_ = file;
    // With icon and plist both on their way, the first to arrive takes the count from 2 to 1 and
    // draws nothing; the second triggers reload().
    if (--pendingDownloads_ == 0) post(&MenuItemAD::reload);
  });
  return "";
}

// --- Loading

void MenuItemAD::loadXYXItem(const XYXItem* entry) {
  entry_ = entry;
  // From here on, steps and downloads of the former entry no longer match, which is why the count
  // below can start again at zero.
  ++loads_;
  pendingDownloads_ = 0;
  // Without an entry nothing is loaded, and clicks are ignored.
  if (entry) post(&MenuItemAD::load);
}

void MenuItemAD::post(Step step) {
  // Held keeps the item alive until the posted step has run, even if it leaves the scene before
  // that.
  engine::post([item = engine::Held<MenuItemAD>(this), step, load = loads_] {
    if (load == item->loads_) (item.get()->*step)();
  });
}

void MenuItemAD::load() {
  resetIcon();
  const XYXItem::Type type = entry_->getType();
  if (type != XYXItem::atlas) {
    const std::string icon = existOrDownload(entry_->getIcon(), type == XYXItem::video ? "video" : "icon");
    // Asked for even when the icon is missing, so that both downloads run at the same time.
    const bool lacksFrames =
        type == XYXItem::animation && existOrDownload(entry_->getPlist(), "plist").empty();
    if (!icon.empty() && !lacksFrames) drawIcon();
  }
  const std::string image = existOrDownload(entry_->getImage(), kBigPicture);
  // While the big picture is being fetched, its path is left to the download's callback. An entry
  // without one clears the path.
  if (!image.empty() || !isNetUrl(entry_->getImage())) imagePath_ = image;
  // The big picture counts as well: an icon that is already drawn stays hidden until the picture
  // is there.
  if (pendingDownloads_ == 0)
    show();
  else
    hide();
}

void MenuItemAD::reload() {
  drawIcon();
  show();
}

void MenuItemAD::drawIcon() {
  const std::string file = localFile(entry_->getIcon());
  switch (entry_->getType()) {
    case XYXItem::still:
      return loadIconFile(file);
    case XYXItem::animation:
      return loadPlistIcon(file, localFile(entry_->getPlist()));
    case XYXItem::video:
      return loadVideoIcon(file);
    case XYXItem::atlas:
      return;
  }
}

// --- The icon

void MenuItemAD::resetIcon() {
  // Undoes what the former entry may have left: a running animation, the video child, the opacity
  // of 0 that goes with it, and the scale.
  icon_->stopAllActions();
  icon_->setOpacity(255);
  removeChildByName(kVideoName);
  setScale(1);
}

void MenuItemAD::loadIconFile(const std::string& file) {
  if (icon_->setPicture(file)) setSize(icon_->size());
  scaleToSize(itemSize_);
  pelora::log("loadIconFile end!");
}

void MenuItemAD::loadPlistIcon(const std::string& textureFile, const std::string& plistFile) {
  std::vector<std::string> names;
  const engine::ValueMap list = engine::readPropertyList(plistFile);
  for (const auto& [name, place] : valueAt(list, "frames").asMap()) names.push_back(name);
  if (names.empty()) return;
  // Frames play in the order of their names as text, so "run_02" comes before "run_10", but an
  // unpadded "10" would come before "2".
  std::ranges::sort(names);

  engine::FrameCache& cache = engine::FrameCache::get();
  std::vector<engine::Frame> frames;
  if (cache.addSheet(plistFile, engine::TextureCache::get().load(textureFile))) {
    for (const std::string& name : names) {
      if (const engine::Frame* frame = cache.find(name)) frames.push_back(*frame);
    }
  }
  icon_->stopAllActions();  // it plays already when only the big picture had to be fetched
  if (frames.empty()) {
    // Without frames the icon shrinks to nothing, and scaleToSize() then leaves the scale alone.
    icon_->setSize({});
  } else {
    icon_->setPicture(frames[0].texture.get(), frames[0].rect);
    icon_->run(engine::pictureRow(frames, kFrameSeconds));
  }
  setSize(icon_->size());
  scaleToSize(itemSize_);
  pelora::log("loadPlistIcon end!");
}

void MenuItemAD::loadVideoIcon(const std::string& file) {
  // A player that is still there is used again, as reload() may come after load() has already
  // started the video.
  auto* player = dynamic_cast<engine::VideoPlayer*>(childByName(kVideoName));
  if (!player) {
    player = engine::VideoPlayer::create();
    addChild(player, 0, kVideoName);
  }
  player->setPosition(itemSize_.width / 2, itemSize_.height / 2);
  player->setAnchor({0.5f, 0.5f});
  player->setSize(itemSize_);
  player->setFile(file);
  player->setLooping(true);
  player->setFrameEnabled(hasFrame_);
  player->play();

  // The menu item still has the icon as its look, so it stays as a transparent area of the item's
  // size while the video is seen.
  icon_->setPicture(nullptr, {0, 0, itemSize_.width, itemSize_.height});
  icon_->setOpacity(0);
  setSize(itemSize_);
}

void MenuItemAD::scaleToSize(engine::Size size) {
  const engine::Size own = icon_->size();
  // An own side of zero would lead to a division by zero below.
  if (size == engine::Size{} || size == own || own.width == 0 || own.height == 0) return;
  // Each side is scaled by itself: an icon of 200 × 50 in a place of 100 × 100 gets 0.5 across and
  // 2 upwards.
  setScale(size.width / own.width, size.height / own.height);
}

void MenuItemAD::setIconVisible(bool visible) {
  for (Node* look : {normal(), childByName(kVideoName)}) {
    if (look) look->setVisible(visible);
  }
}

void MenuItemAD::show() {
  setIconVisible(true);
  // Sent from the scheduler instead of from within this call; the callback is looked up when it
  // fires, so one set in the meantime is used.
  scheduleOnce("xyxItemOnPresent", 0, [this] {
    if (eventCallback) eventCallback(ON_PRESENT);
  });
}

void MenuItemAD::hide() { setIconVisible(false); }

void MenuItemAD::setVisible(bool visible) {
  MenuItem::setVisible(visible);
  if (visible)
    show();
  else
    hide();
}

// --- Presses and clicks

void MenuItemAD::selected() {
  if (!isEnabled()) return;
  MenuItem::selected();
  // Taken only while no zoom runs. From 0.5 a press grows to 0.6; a second press on the way back,
  // at 0.55, would otherwise make 0.55 the new resting scale.
  if (!actionByTag(kZoomTag)) savedScale_ = scaleX();
  stopActionByTag(kZoomTag);
  run(engine::scaleTo(kZoomSeconds, savedScale_ * 1.2f), kZoomTag);
}

void MenuItemAD::unselected() {
  if (!isEnabled()) return;
  MenuItem::unselected();
  stopActionByTag(kZoomTag);
  run(engine::scaleTo(kZoomSeconds, savedScale_), kZoomTag);
}

void MenuItemAD::menuItemClick() {
  if (!entry_) return;
  constexpr std::pair<std::string_view, bool (MenuItemAD::*)()> kActions[] = {
      {"image", &MenuItemAD::openImage},
      {"url", &MenuItemAD::openUrl},
      {"miniProgram", &MenuItemAD::openMiniProgram},
      {"market", &MenuItemAD::openMarket},
      {"download", &MenuItemAD::openDownload},
  };
  const std::string open = entry_->getOpen();
  const auto action = std::ranges::find_if(kActions, [&](const auto& known) { return known.first == open; });
  // A known way of opening is tried alone, even if it fails. With any other text the big picture
  // comes first, and the link follows when there is no picture to open.
  if (action != std::end(kActions)) {
    (this->*action->second)();
  } else if (!openImage()) {
    openUrl();
  }
  // The big picture opens at most once per load; a further click finds no path, and openImage()
  // returns false.
  imagePath_.clear();
  // Sent whether or not something could be opened.
  if (eventCallback) eventCallback(ON_CLICK);
}

std::string MenuItemAD::link() const { return entry_ ? entry_->getLinkUrl() : ""; }

bool MenuItemAD::openImage() {
  engine::Scene* scene = engine::Stage::get().scenes.onStage();
  // Returning false here is what lets menuItemClick() fall back to the link.
  if (!entry_ || imagePath_.empty() || !scene) return false;
  PlaqueLayer* plaque = PlaqueLayer::create();
  plaque->setImage(imagePath_);
  plaque->setUrl(link());
  scene->addChild(plaque, 1);
  return true;
}

bool MenuItemAD::openUrl() {
  if (link().empty()) return false;
  pelora::CoreManager::openInnerUrl(link());
  return true;
}

bool MenuItemAD::openMiniProgram() {
  using namespace pelora::social;
  if (link().empty()) return false;
  if (!SocialManager::isSupportSocialAgent(SocialType::weChat)) {
    pelora::makeText("WeChat is not installed~");
    return false;
  }
  SocialManager::launchMiniProgram(SocialType::weChat, link(), entry_->getParam());
  return true;
}

// Without a link the market is not asked at all; otherwise its own answer is the result.
bool MenuItemAD::openMarket() { return !link().empty() && pelora::pay::PayManager::openMarket(link()); }

bool MenuItemAD::openDownload() {
  if (link().empty()) return false;
  pelora::CoreManager::downloadApp(link());
  return true;
}
