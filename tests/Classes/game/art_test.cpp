// The board goes on in silence without a picture or an animation, so only these tests tell that one is gone.

#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/draw/particles.h"
#include "engine/files/property_list.h"
#include "engine/skeleton/skeleton_data.h"
#include "tests/engine/stage/stage_fixture.h"
#include "tests/framework/data_folder.h"

namespace {

using engine::SkeletonData;
using Names = std::vector<std::string>;

// What must exist in each skeleton. The names are compared letter for letter with the data, so
// renaming an animation or skin in the art or in the game means changing it here too.
const struct {
  // The path without an ending; both the .json and the .atlas are loaded from it.
  std::string files;
  Names animations;
  // Left empty for skeletons whose skins are not checked.
  Names skins{};
} kSkeletons[] = {
    {"spine/CSM/CSM", {"csm1_shang", "csm2_xia"}},
    // What these play is drawn by chance, so no story is sure to miss it.
    {"spine/animal/Bbear",
     {"finish", "finish2", "standby_1", "standby_2", "standby_3", "win_start1", "win_loop1", "win_loop2",
      "win_start3", "win_loop3", "lose", "lose_loop"}},
    {"spine/animal/hedgehog",
     {"collect_1", "collect_2", "collect_3", "standby_1", "standby_2", "win_start", "win_loop", "win_start2",
      "win_loop2", "lose", "finish_red", "finish_green", "finish_bule", "finish_yellow", "finish_purple",
      "finish_orange"}},
    {"spine/animal/Mkoala",
     {"standby_1", "standby_2", "win", "win_start", "win_loop", "lose_start", "lose_loop"}},
    {"spine/animal/seal",
     {"finish", "stand1", "stand2", "win", "lose_start", "lose_loop", "bfxdh1", "bfxdh2"}},
    {"spine/fruitTree/FruitTree_ani90",
     {"state1", "state2", "state3", "state4", "state1Tostate2", "state2Tostate3", "state3Tostate4"},
     {"Strawberry", "pear", "Blueberry", "Banana", "Grape", "Carrot", "water", "Coconut", "Pineapple",
      "corn"}},
    {"spine/koala_s_export/koala_s",
     {"stand", "stand2", "walk", "walk2", "walk3", "lose_start", "lose_loop"}},
    {"spine/ljzd_Export/ljzd", {"loop02"}},
    {"spine/pcfx_Export/pcfx", {"start", "loop"}, {"hong", "lv", "lan", "huang", "zi", "cheng"}},
    {"spine/tsys/boluo", {"boluo"}},
    {"spine/tsys/fengche", {"tsx", "fengche"}},
    {"spine/tsys/guojiang1", {"guojiang_zidanzuo", "guojiang_zidanyou", "guojiang_xia", "guojiang_shang"}},
    {"spine/tsys/hsq", {"hsq"}, {"red", "green", "blue", "yellow", "purple", "orange"}},
    {"spine/tsys/huaduo", {"01", "02", "03", "04", "a", "b", "c_2", "d"}},
    {"spine/tsys/icef", {"icef2", "icef3", "icef4", "icef5"}},
    {"spine/tsys/icef1", {"icef1"}},
    {"spine/tsys/ji", {"ji_daiji12", "ji_daiji1", "ji_xiadan"}},
    {"spine/tsys/niguai1", {"niguai_zidanzuo", "niguai_zidanyou", "niguai_xia", "niguai_shang"}},
    {"spine/tsys/niguai1_daiji", {"niguai_daiji22", "niguai_daiji2"}},
    {"spine/tsys/shuye", {"shuye"}},
    {"spine/tsys/teng1", {"01", "02"}},
    {"spine/tsys/teng2", {"01", "02"}},
    {"spine/tsys/teng3", {"01", "02"}},
    {"spine/tsys/teng4", {"01", "02"}},
};

// Whether anything is drawn in a part of a picture, given in shares of its width and height.
bool showsSomething(const engine::Texture& picture, engine::Rect part = {0, 0, 1, 1}) {
  const engine::Size size = picture.size();
  // The shares become pixels: for a picture 100 wide, a part with x 0.5 and width 0.5 covers
  // columns 50 to 99. One pixel that is not fully transparent is enough, and the search stops
  // there.
  for (float y = part.y * size.height; y < part.top() * size.height; ++y)
    for (float x = part.x * size.width; x < part.right() * size.width; ++x)
      if (picture.alphaAt(static_cast<int>(x), static_cast<int>(y)) > 0) return true;
  return false;
}

class Art : public engine::StageTest {
 protected:
  Art() {
    // Turns each warning or error in the log into a failure of the running test, so problems that
    // would otherwise only be logged are noticed.
    engine::setLogSink([](const engine::LogLine& line) {
      if (line.level >= engine::LogLevel::warning) ADD_FAILURE() << line.text;
    });
  }
  // The sink outlives the fixture unless it is taken back, and would then fail tests of other
  // classes for their warnings.
  ~Art() override { engine::setLogSink({}); }

  DataFolder folder_;
};

TEST_F(Art, SkeletonsHaveWhatTheBoardAsksFor) {
  for (const auto& [files, animations, skins] : kSkeletons) {
    SCOPED_TRACE(files);
    // The atlas is loaded first because the skeleton data is built with it.
    const SkeletonData* data =
        SkeletonData::load(files + ".json", engine::SkeletonAtlas::load(files + ".atlas"));
    ASSERT_TRUE(data);
    for (const std::string& name : skins) EXPECT_TRUE(data->skins.contains(name)) << name;
    for (const std::string& name : animations) {
      const int index = data->findAnimation(name);
      // A missing name gives a negative index, which the cast below would turn into a huge one, so
      // the test has to stop here.
      ASSERT_GE(index, 0) << name;
      EXPECT_GT(data->animations[static_cast<size_t>(index)].duration, 0) << name;
    }
    for (const auto& [name, index] : data->atlas->names) {
      // A part is stored in shares of the picture from 0 to 1, not in pixels.
      const engine::Rect part = data->atlas->parts[static_cast<size_t>(index)].shares;
      // The small excess allows for rounding in float division. A part further out must stop the
      // test before showsSomething reads pixels beyond the edge.
      ASSERT_LE(std::max(part.right(), part.top()), 1.0001f) << name << " lies outside its picture";
      EXPECT_TRUE(showsSomething(*data->atlas->texture, part)) << name;
    }
  }
}

// A drawing that names a shape which is gone still makes a picture: an empty one.
TEST_F(Art, PicturesShowSomething) {
  // The loops below add 10 layers and 36 slices to these three, 49 pictures in all.
  Names files{"images/kuang.png", "spine/tsys/niguai2.png", "spine/tsys/niguai1_daiji.png"};
  // A std::string and not a const char*, because + cannot join two plain literals.
  for (const std::string layer : {"1", "2", "3", "4", "5"}) {
    files.push_back("images/obstacle_09_0" + layer + ".png");
    files.push_back("images/lh-ceng0" + layer + ".png");
  }
  // Two prefixes, six kinds and three widths, for example images/pai_01_01.png.
  for (const std::string slice : {"images/pai_", "images/paitip_"})
    for (const char* kind : {"01", "02", "03", "04", "05", "06"})
      for (const char* width : {"_01.png", "_02.png", "_03.png"}) files.push_back(slice + kind + width);

  for (const std::string& file : files) {
    const engine::Texture* picture = engine::TextureCache::get().load(file);
    // A picture that cannot be loaded and one that is fully transparent both fail.
    EXPECT_TRUE(picture && showsSomething(*picture)) << file;
  }
}

TEST_F(Art, ParticlesHaveAPictureAndEndUnlessTheBoardEndsThem) {
  // The flag says whether the effect must end by itself. It is checked both ways, so "fashelizi"
  // must still be running when the time is up.
  const std::pair<std::string, bool> sources[] = {
      {"crush", true}, {"water", true}, {"yztw", true}, {"fashelizi", false}};
  for (const auto& [name, ends] : sources) {
    SCOPED_TRACE(name);
    const std::string file = "particle/" + name + ".plist";
    const std::string picture = engine::valueAt(engine::readPropertyList(file), "textureFileName").asText();
    // The property list names its picture relative to its own folder.
    EXPECT_TRUE(engine::TextureCache::get().load("particle/" + picture));

    engine::Particles* particles = engine::Particles::createFromFile(file);
    // The peak is kept because an effect that ends may have no particles left by the last frame.
    int most = 0;
    // 180 steps of a sixtieth of a second are three seconds, so an effect that should end has to
    // do so within them.
    for (int frame = 0; frame < 180; ++frame) {
      particles->advance(1.f / 60);
      most = std::max(most, particles->count());
    }
    EXPECT_GT(most, 5);
    EXPECT_EQ(particles->isFinished(), ends);
  }
}

}  // namespace
