/*
 * Builds a landscape of five planes and shifts and scales them as the map in front is scrolled and
 * zoomed. init() reads the table and makes the planes once, and freshBg() fills them and can be
 * called again. After that the scroller drives everything through move(), while the clouds drift
 * by their own endless actions. addMapOverLandscape() joins landscape, scroller and map.
 */
#include "Classes/scene/hub/main_bg_layer.h"

#include "Classes/scene/common/ui.h"
#include "engine/draw/sprite.h"
#include "engine/stage/actions.h"
#include "framework/csv_parser.h"

using namespace engine;

namespace {

// The order is that of the table's entries, of bgScaleFactors and of drawing, from back to front.
enum Plane : size_t { kSky, kClouds, kFarHills, kMiddleHills, kNearHills, kPlanes };

// A smaller factor enlarges a plane more. In a window 640 wide and at a map scale of 0.655, the
// far hills get 0.655 / 0.274 = 2.39 and the clouds 0.655 / 0.66 = 0.99.
constexpr float bgScaleFactors[kPlanes] = {0.34f, 0.66f, 0.274f, 0.288f, 0.34f};
constexpr float kFirstZoom = 0.655f;  // the scroller's nearest
constexpr float kFarZoom = 0.48f;
constexpr int kCloudCount = 8;
// The planes of the hills are enlarged twofold and more, so their pictures have twice the pixels.
constexpr float kHillScale = 0.5f;

// A plane's scale is the map's divided by this.
float factor(size_t plane) { return bgScaleFactors[plane] * 640 / windowSize().width; }

Sprite* addPicture(Node& plane, const std::string& file) {
  Sprite* picture = Sprite::create(file);
  if (!picture) picture = Sprite::create();
  plane.addChild(picture);
  return picture;
}

}  // namespace

bool MainBgLayer::init() {
  if (!Layer::init()) return false;
  const CSVParser table("config/mainbgConfig.csv");
  layerX_ = CSVParser::getFloatArrayByString(table.cell(1, 0), '|');
  layerY_ = CSVParser::getFloatArrayByString(table.cell(1, 1), '|');
  layerSpeed_ = CSVParser::getFloatArrayByString(table.cell(1, 2), '|');
  // The three lists are indexed by plane without further checks, so a short one has to stop the
  // build here.
  if (std::min({layerX_.size(), layerY_.size(), layerSpeed_.size()}) < kPlanes) return false;

  for (size_t i = 0; i < kPlanes; ++i) {
    Node* plane = planes_.emplace_back(Node::create());
    plane->setX(windowCentre().x);
    plane->setScale(kFirstZoom / factor(i));
    addChild(plane);
  }
  freshBg();
  return true;
}

void MainBgLayer::freshBg() {
  for (Node* plane : planes_) plane->removeAllChildren();
  const auto stand = [this](size_t plane, const std::string& file) {
    Sprite* picture = addPicture(*planes_[plane], file);
    picture->setAnchor({0.5f, 0});
    picture->setPosition(layerX_[plane] - 320, layerY_[plane]);
    return picture;
  };
  const float skyHeight = stand(kSky, "ui/tree/tiankongpng.png")->size().height;
  // A second copy on top of the first. Its foot is at the picture's height, which replaces the
  // height from the table.
  stand(kSky, "ui/tree/tiankongpng.png")->setY(skyHeight);
  for (int number = 0; number < kCloudCount; ++number) addCloud(*planes_[kClouds], number);
  stand(kFarHills, "ui/tree/yuanjing3.png")->setScale(kHillScale);
  stand(kMiddleHills, "ui/tree/yuanjing2.png")->setScale(kHillScale);
  stand(kNearHills, "ui/tree/yuanjing1.png")->setScale(kHillScale);
}

void MainBgLayer::addCloud(Node& plane, int number) const {
  // Even numbers use yun2.png, odd ones yun1.png, and odd clouds wait longer and cross more
  // slowly.
  const int odd = number % 2;
  Sprite* cloud = addPicture(plane, fillText("ui/tree/yun%d.png", {2 - odd}));
  const float width = cloud->size().width;
  cloud->setPosition(layerX_[kClouds] - 320 - width / kFarZoom - 200, layerY_[kClouds] + 400.f * number);

  // Measured at the farthest zoom, where the window shows the widest stretch of the plane. With a
  // cloud 160 wide and a window of 640 it is 960 / 0.48 + 200 = 2200.
  const float way = (2 * width + windowSize().width) / kFarZoom + 200;
  const auto pause = static_cast<float>(2 * odd + 2 * randShare());
  const auto crossing = static_cast<float>(13 + 3 * odd + 3 * randShare());
  // The jump back takes no time and equals the crossing, so the cloud doesn't wander off over many
  // rounds. The random times are drawn once, and each cloud keeps its own.
  cloud->run(repeatForEver(sequence({wait(pause), moveBy(crossing, {way, 0}), moveBy(0, {-way, 0})})));
}

void MainBgLayer::move(float dy, float scale, float height) {
  if (dy == 0) return;
  // Must run before the loop, because it needs the sky's old scale. The product is the old map
  // scale minus the new one: from 0.655 to 0.48 at a height of 1000, the layer rises by 0.175 *
  // 1000 * 0.3 = 52.5.
  setY(y() + factor(kSky) * (planes_[kSky]->scale() - scale / factor(kSky)) * height * 0.3f);
  for (size_t i = 0; i < kPlanes; ++i) {
    planes_[i]->setScale(scale / factor(i));
    planes_[i]->setY(planes_[i]->y() + layerSpeed_[i] * dy);
  }
}

ScrollLayer* addMapOverLandscape(Node& screen, Node* map) {
  MainBgLayer* landscape = MainBgLayer::create();
  if (landscape) screen.addChild(landscape);
  ScrollLayer* scroller = ScrollLayer::create();
  scroller->setAnchor({0.5f, 0});
  scroller->setContentNode(map);
  scroller->setBgLayer(landscape);
  screen.addChild(scroller);
  return scroller;
}
