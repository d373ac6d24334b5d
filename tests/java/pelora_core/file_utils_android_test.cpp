#include "source/pelora/core/file_utils_android.h"

#include <optional>
#include <thread>

#include "engine/java/environment.h"
#include "source/zp/file_utils.h"
#include "tests/java/jvm.h"
#include "tests/source/zp/package/raw_package.h"

namespace {

class FileUtilsAndroidTest : public JavaTest {
 protected:
  FileUtilsAndroidTest() { pelora::FileUtilsAndroid::useFolders({}); }
  ~FileUtilsAndroidTest() override { zp::FileUtils::getInstance()->clear(); }

  // What the Java side gets; nothing for null.
  static std::optional<std::string> zFileData(const std::string& package, const std::string& file) {
    JNIEnv* env = engine::java::environment();
    const engine::java::LocalFrame frame(env);
    const jclass native = env->FindClass("com/libPelora/CoreManagerNative");
    const jmethodID method =
        env->GetStaticMethodID(native, "nativeGetZFileData", "(Ljava/lang/String;Ljava/lang/String;)[B");
    const auto bytes = static_cast<jbyteArray>(env->CallStaticObjectMethod(
        native, method, engine::java::toJava(env, package), engine::java::toJava(env, file)));
    if (engine::java::clearException(env) || !bytes) return std::nullopt;
    std::string data(env->GetArrayLength(bytes), '\0');
    env->GetByteArrayRegion(bytes, 0, env->GetArrayLength(bytes), reinterpret_cast<jbyte*>(data.data()));
    return data;
  }

  pelora::FileUtils& files_ = *pelora::FileUtils::getInstance();
};

}  // namespace

TEST_F(FileUtilsAndroidTest, ReadsTheAppsAssetsFromAnyThread) {
  std::string read[2];
  std::thread first([&] { read[0] = files_.getStringFromFile("asset.txt"); });
  std::thread second([&] { read[1] = files_.getStringFromFile("assets/asset.txt"); });
  first.join();
  second.join();
  EXPECT_EQ(read[0], "an asset");
  EXPECT_EQ(read[1], "an asset");
  EXPECT_EQ(files_.getWritablePath(), dataFolder() + "/");
}

TEST_F(FileUtilsAndroidTest, GivesPackedFilesToJava) {
  const std::string package = dataFolder() + "a.zpk";
  ASSERT_TRUE(files_.writeDataToFile(
      zp::RawPackage{{zp::RawFile::plain("文件", std::string("\0\xff", 2)), zp::RawFile::plain("empty", "")}}
          .bytes(),
      package));
  EXPECT_EQ(zFileData(package, "文件"), std::string("\0\xff", 2));
  EXPECT_EQ(zFileData(package, "empty"), std::nullopt);
  EXPECT_EQ(zFileData("missing.zpk", "asset.txt"), "an asset");
  EXPECT_EQ(zFileData("missing.zpk", "missing"), std::nullopt);
}
