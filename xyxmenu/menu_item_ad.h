#pragma once

#include <functional>
#include <string>

#include "engine/http/http_client.h"
#include "engine/widgets/menu.h"

namespace engine {
class Sprite;
}
namespace pelora {
class XYXItem;
}

enum MenuItemAdEvent { ON_PRESENT, ON_CLICK };

// The icon of a promoted game, for an engine::Menu: a picture, an animation or a video. Files with
// web addresses are fetched first, and until then it shows nothing. A click does what the entry says.
// The owner reports both events (pelora::XYXManager::exposure).
class MenuItemAD : public engine::MenuItem {
 public:
  // Null when the day's shows are used up, of which it spends one, or when the configuration does
  // not list the position; an empty position needs no listing. A size of 0 leaves the icon its own.
  static MenuItemAD* create(const pelora::XYXItem* entry, engine::Size size, const std::string& position);
  MenuItemAD();
  bool init(const pelora::XYXItem* entry, engine::Size size, const std::string& position);

  void loadXYXItem(const pelora::XYXItem* entry);  // shows from the next frame on; it must outlive the item
  const pelora::XYXItem* entry() const { return entry_; }
  void setFrameEnabled(bool hasFrame) { hasFrame_ = hasFrame; }  // around a video

  // Where downloads are kept. The first call of a process empties the folder.
  void setStoragePath(std::string path);
  void loadImageFile(std::string file) { imagePath_ = std::move(file); }  // the big picture

  std::function<void(MenuItemAdEvent)> eventCallback;

  void show();  // the icon, not the item; reports ON_PRESENT in a later frame
  void hide();
  void setVisible(bool visible) override;
  void selected() override;
  void unselected() override;

  // What a click can do. Each tells whether it did.
  bool openImage();
  bool openUrl();
  bool openMiniProgram();
  bool openMarket();
  bool openDownload();

  static bool isNetUrl(const std::string& text);
  static std::string extractName(const std::string& text);  // what follows the last "/"

 private:
  void menuItemClick();
  std::string link() const;

  using Step = void (MenuItemAD::*)();
  void post(Step step);
  void load();
  void reload();
  void drawIcon();
  std::string localFile(const std::string& address) const;
  std::string existOrDownload(const std::string& address, const std::string& identifier);

  void resetIcon();
  void loadIconFile(const std::string& file);
  void loadPlistIcon(const std::string& textureFile, const std::string& plistFile);
  void loadVideoIcon(const std::string& file);
  void scaleToSize(engine::Size size);
  void setIconVisible(bool visible);

  const pelora::XYXItem* entry_ = nullptr;
  int loads_ = 0;  // counts the entries, so that steps and downloads of an earlier one can be told
  int pendingDownloads_ = 0;
  engine::Sprite* icon_ = nullptr;
  engine::HttpClient downloader_;
  std::string storagePath_;
  std::string imagePath_;  // a click uses it up
  engine::Size itemSize_;
  bool hasFrame_ = false;
  float savedScale_ = 1;
};
