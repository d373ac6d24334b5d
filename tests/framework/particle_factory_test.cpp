/*
 * Checks how a particle factory derives the path of a texture from the folder of its description,
 * and that it hands out a separate particle system on each call, even when the description file
 * does not exist.
 */
#include "framework/particle_factory.h"

#include <gtest/gtest.h>

#include "engine/draw/particles.h"
#include "tests/framework/data_folder.h"

namespace {

TEST(ParticleFactory, TheTextureLiesBesideItsDescription) {
  const auto name = [](const char* texture, const char* folder) {
    return CParticleFactory::genarateTextureName({{"textureFileName", texture}}, folder);
  };
  EXPECT_EQ(name("b.png", "p/q/"), "p/q/b.png");
  // Folders in the texture name give way to the given one, so x/b.png in p/q/ becomes p/q/b.png.
  // Without a folder the name stays whole.
  EXPECT_EQ(name("x/b.png", "p/q/"), "p/q/b.png");
  EXPECT_EQ(name("p/q/b.png", "p/q/"), "p/q/b.png");
  EXPECT_EQ(name("x/b.png", ""), "x/b.png");
  EXPECT_EQ(name("", "p/q/"), "");
}

TEST(ParticleFactory, EverySystemIsItsOwnAlsoWithoutAFile) {
  const DataFolder folder;
  folder.put("spine/a.plist", "<plist><dict><key>max</key><integer>5</integer></dict></plist>");
  for (const char* path : {"spine/a.plist", "missing.plist"}) {
    const CParticleFactory* factory = CParticleFactory::create(path);
    engine::Particles* first = factory->createParticle();
    ASSERT_NE(first, nullptr);
    EXPECT_NE(first, factory->createParticle());
    EXPECT_EQ(factory->getTexture(), nullptr);
  }
  engine::drainAutoreleased();
}

}  // namespace
