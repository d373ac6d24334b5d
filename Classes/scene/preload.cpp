/*
 * Loads the pictures, skeletons and sounds of the main screen bit by bit, so that no single frame
 * has to bear it all. The constructor makes the list, loadall starts a timer, and loadNext takes
 * one resource per tick until the list is done. The place in the list, loaded_, also gives the
 * progress that getLoadPer reports. Textures are kept in textures_ until purgeAll.
 */
#include "Classes/scene/preload.h"

#include "Classes/ext/skeleton_animation_ex.h"
#include "engine/base/log.h"
#include "engine/sound/sound.h"
#include "engine/stage/stage.h"
#include "framework/common_util.h"

namespace {

constexpr const char* kTimer = "preload";

const PRELOAD_RES kMainScreen[] = {
    {PRELOAD_RES::kSkeleton, "skins/tree/tree"},      {PRELOAD_RES::kSkeleton, "spine/gouchang/chuchang"},
    {PRELOAD_RES::kSkeleton, "spine/guozi/guozi"},    {PRELOAD_RES::kImage, "ui/tree/shuganxunhuan.png"},
    {PRELOAD_RES::kImage, "ui/tree/dashudinbu.png"},  {PRELOAD_RES::kImage, "ui/tree/house.png"},
    {PRELOAD_RES::kImage, "ui/tree/dashudibu.png"},   {PRELOAD_RES::kImage, "ui/dh.png"},
    {PRELOAD_RES::kImage, "ui/tree/tiankongpng.png"}, {PRELOAD_RES::kImage, "ui/tree/yuanjing1.png"},
    {PRELOAD_RES::kImage, "ui/tree/yuanjing2.png"},   {PRELOAD_RES::kImage, "ui/tree/yuanjing3.png"},
    {PRELOAD_RES::kImage, "ui/tree/yun1.png"},        {PRELOAD_RES::kImage, "ui/tree/yun2.png"},
    {PRELOAD_RES::kImage, "ui/tree/shugan.png"},
};
constexpr const char* kSoundFolder = "music/game/";

}  // namespace

Preloader* Preloader::getInstance() {
  static auto* instance = new Preloader;  // never destroyed, like the textures that it holds
  return instance;
}

// The sounds come after the fixed entries, one for each name in the folder's list.txt.
Preloader::Preloader() : resources_(std::begin(kMainScreen), std::end(kMainScreen)) {
  for (const std::string& name : CommonUtil::getFilenameListFromTxt(std::string(kSoundFolder) + "list.txt")) {
    resources_.push_back({PRELOAD_RES::kSound, kSoundFolder + name});
  }
}

// The timer's callback holds this, so it must not outlive the object.
Preloader::~Preloader() { engine::Stage::get().timers.cancelAll(this); }

// When all is loaded already, the first tick finds nothing to do and stops the timer again.
void Preloader::loadall() {
  engine::Stage& stage = engine::Stage::get();
  stage.timers.set(this, kTimer, engine::TimerPlan::every(stage.frameInterval()),
                   [this](float) { loadNext(); });
}

float Preloader::getLoadPer() const {
  // The fixed entries keep the divisor above 0. With 15 of them and 5 sounds, 5 loaded resources
  // give 25 percent.
  return static_cast<float>(loaded_) / static_cast<float>(resources_.size()) * 100;
}

// Progress goes back to 0, so the next loadall goes through the whole list again. Only the
// textures are let go here, not the sounds or skeletons.
void Preloader::purgeAll() {
  loaded_ = 0;
  textures_.clear();
}

void Preloader::loadNext() {
  // The place moves on whether or not the loading succeeds, so a missing resource can't hold up
  // the rest.
  if (loaded_ < resources_.size()) loadres(resources_[loaded_++]);
  // Checked after the load, so the timer stops in the same tick as the last resource.
  if (loaded_ == resources_.size()) engine::Stage::get().timers.cancel(this, kTimer);
}

void Preloader::loadres(const PRELOAD_RES& resource) {
  switch (resource.kind) {
    case PRELOAD_RES::kSound:
      engine::sound::preloadEffect(resource.path);
      break;
    case PRELOAD_RES::kSheet:
      engine::FrameCache::get().addSheet(resource.path);
      break;
    case PRELOAD_RES::kSkeleton:
      SkeletonAnimationEx::getInstance()->loadSkeletonAnimation(resource.path + ".json",
                                                                resource.path + ".atlas");
      break;
    case PRELOAD_RES::kImage:
      if (engine::Texture* texture = engine::TextureCache::get().load(resource.path)) {
        textures_.push_back(texture);
      } else {
        // A missing picture is logged and still counts as loaded, so the progress reaches 100.
        engine::logAssertion("Classes/scene/Preload", __func__, __LINE__, "no picture: " + resource.path);
      }
      break;
  }
}
