/*
 * Reads a description once, works out where its texture lies and writes that path back into the
 * description. Both the particle systems made later and getTexture() therefore use the same file,
 * and no call reads the description again.
 */
#include "framework/particle_factory.h"

#include "engine/base/log.h"
#include "engine/draw/particles.h"
#include "engine/draw/texture.h"
#include "engine/files/file_source.h"
#include "engine/files/property_list.h"

namespace {

constexpr const char* kTextureKey = "textureFileName";

}  // namespace

CParticleFactory* CParticleFactory::create(const std::string& path) {
  auto* factory = new CParticleFactory;
  factory->initWithFile(path);
  factory->autorelease();
  return factory;
}

void CParticleFactory::initWithFile(const std::string& path) {
  const std::string fullPath = engine::files().fullPath(path);
  description_ = engine::readPropertyList(fullPath);
  // The factory is still handed out after this; its description and texture path just stay empty.
  if (description_.empty()) {
    engine::logAssertion("particle_factory.cpp", __func__, __LINE__, "no particle description: " + path);
    return;
  }
  texturePath_ = genarateTextureName(description_, engine::folderOf(fullPath));
  description_[kTextureKey] = texturePath_;
}

std::string CParticleFactory::genarateTextureName(const engine::ValueMap& description,
                                                  const std::string& directory) {
  // Without a slash rfind gives npos, and npos + 1 wraps to 0, so a bare name is kept whole. In
  // the folder "fx/" both "star.png" and "old/star.png" become "fx/star.png".
  const std::string name = valueAt(description, kTextureKey).asText();
  // Whatever folder the name itself tells, the texture lies beside the description.
  return name.empty() || directory.empty() ? name : directory + name.substr(name.rfind('/') + 1);
}

engine::Particles* CParticleFactory::createParticle() const {
  return engine::Particles::create(description_);
}
engine::Texture* CParticleFactory::getTexture() const {
  return engine::TextureCache::get().load(texturePath_);
}
