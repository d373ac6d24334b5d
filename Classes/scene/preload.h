#pragma once

#include <string>
#include <vector>

#include "engine/draw/texture.h"

// Something to load before the main screen shows.
struct PRELOAD_RES {
  enum Kind { kSound, kSheet, kSkeleton, kImage };
  Kind kind;
  std::string path;  // of a skeleton without its ending
};

// Loads the heavy resources of the main screen and all sounds of the levels, one a frame, so that
// the title screen can show how far it is. Engine thread only.
class Preloader {
 public:
  static Preloader* getInstance();
  Preloader();
  ~Preloader();
  Preloader(const Preloader&) = delete;
  Preloader& operator=(const Preloader&) = delete;

  void loadall();            // begins, or goes on; ends by itself
  float getLoadPer() const;  // 0 to 100. What cannot be loaded counts too
  // Lets go of everything, so that the next loadall() begins anew.
  void purgeAll();

 private:
  void loadNext();
  void loadres(const PRELOAD_RES& resource);

  std::vector<PRELOAD_RES> resources_;
  size_t loaded_ = 0;
  std::vector<engine::Held<engine::Texture>> textures_;  // held, so that their cache keeps them
};
