#pragma once

#include <string>

#include "engine/base/counted.h"
#include "engine/base/value.h"

namespace engine {
class Particles;
class Texture;
}  // namespace engine

// Makes particle systems from one description file, whose texture lies beside it.
class CParticleFactory : public engine::Counted {
 public:
  // Never null: without a readable file the systems show nothing.
  static CParticleFactory* create(const std::string& path);

  engine::Particles* createParticle() const;  // a new one each time
  engine::Texture* getTexture() const;        // null when there is none

  // Where the texture of a description in this folder lies; folders end with "/".
  static std::string genarateTextureName(const engine::ValueMap& description, const std::string& directory);

 private:
  void initWithFile(const std::string& path);

  engine::ValueMap description_;
  std::string texturePath_;
};
