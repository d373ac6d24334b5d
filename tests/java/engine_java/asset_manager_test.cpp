/*
 * Checks that the native asset manager made from the Java context's own one opens and lists what
 * is in the assets, and gives nothing for paths that are missing or lead out of them.
 */
#include "engine/java/asset_manager.h"

#include <gmock/gmock.h>

#include "engine/java/environment.h"
#include "source/pelora/core/jni_helper.h"
#include "tests/java/jvm.h"

using testing::Contains;

namespace {

class AssetManagerTest : public JavaTest {
 protected:
  AssetManagerTest() {
    JNIEnv* env = engine::java::environment();
    const engine::java::LocalFrame frame(env);
    const jobject context = pelora::JniHelper::getContext();
    const jmethodID getAssets =
        env->GetMethodID(env->GetObjectClass(context), "getAssets", "()Landroid/content/res/AssetManager;");
    // JNI forbids most calls while an exception is pending, so a failed lookup must not leave one
    // behind.
    engine::java::clearException(env);
    const jobject manager = env->CallObjectMethod(context, getAssets);
    engine::java::clearException(env);
    assets = engine::java::AssetManager::fromJava(env, manager);
  }
  std::unique_ptr<engine::java::AssetManager> assets;
};

}  // namespace

TEST_F(AssetManagerTest, GivesFilesAndNothingOutsideTheAssets) {
  ASSERT_TRUE(assets);
  EXPECT_FALSE(engine::java::AssetManager::fromJava(engine::java::environment(), nullptr));
  EXPECT_TRUE(assets->open("asset.txt"));
  // The assets are in tests/java/assets, so ../jvm.h names a file that does exist: it is refused
  // for its place, not for being absent.
  for (const char* name : {"", ".", "none.txt", "../jvm.h", "a/../../jvm.h", "/etc/passwd"}) {
    EXPECT_FALSE(assets->open(name)) << name;
  }

  std::vector<std::string> names;
  EXPECT_TRUE(assets->list("", names));
  EXPECT_THAT(names, Contains("asset.txt"));
  EXPECT_FALSE(assets->list("..", names));
  EXPECT_FALSE(assets->list("none", names));
}
