#include "source/pelora/core/jni_helper.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/base/log.h"
#include "engine/java/environment.h"
#include "source/pelora/core/java_call.h"
#include "tests/java/jvm.h"

using pelora::JniHelper;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;
using testing::UnorderedElementsAre;

namespace {

class JniHelperTest : public JavaTest {
 protected:
  JNIEnv* env = JniHelper::getEnv();
};

}  // namespace

TEST_F(JniHelperTest, MapsOnlyTheExactNamesOfBridgeClasses) {
  EXPECT_EQ(JniHelper::mapClassName("com/quimbel/push/PHManagetNative"),
            "androidx/appcompat/app/nat/tqn/PHMNat");
  EXPECT_EQ(JniHelper::mapClassName("com/quimbel/push/phmanagetnative"), "");
  EXPECT_EQ(JniHelper::mapClassName("com/libPelora/PeloraLoaderNative"), "");
}

// One of the two runs of this program has the bridge classes only under their second names.
TEST_F(JniHelperTest, FindsBridgeClassesUnderEitherNameOnAnyThread) {
  const auto find = [] {
    JNIEnv* env = JniHelper::getEnv();
    const engine::java::LocalFrame frame(env);
    EXPECT_TRUE(JniHelper::envfindClass(env, pelora::coreClass));
    EXPECT_TRUE(JniHelper::envfindClass(nullptr, pelora::coreClass));
    EXPECT_TRUE(JniHelper::loaderFindClass(pelora::coreClass));
    EXPECT_FALSE(JniHelper::envfindClass(env, "com/quimbel/Nothing"));
    EXPECT_FALSE(JniHelper::loaderFindClass("com/quimbel/Nothing"));
    EXPECT_FALSE(env->ExceptionCheck());
  };
  find();
  std::thread(find).join();
  EXPECT_TRUE(JniHelper::getContext());
}

TEST_F(JniHelperTest, AttachesAThreadOnceAndDetachesItWhenItEnds) {
  std::vector<std::string> lines;
  engine::setLogSink([&](const engine::LogLine& line) { lines.push_back(line.text); });
  std::thread([] {
    EXPECT_TRUE(JniHelper::getEnv());
    EXPECT_EQ(JniHelper::getEnv(), JniHelper::getEnv());
  }).join();
  engine::setLogSink({});
  EXPECT_THAT(lines,
              ElementsAre(HasSubstr("JniHelper::getJavaVM()"), HasSubstr("cacheEnv"),
                          HasSubstr("pthread_setspecific"), HasSubstr("JniHelper::_detachCurrentThread()"),
                          HasSubstr("JniHelper::getJavaVM()")));
}

TEST_F(JniHelperTest, CarriesMapsBothWays) {
  const engine::java::LocalFrame frame(env);
  const JniHelper::TextMap map = {{"name", "名字😀"}, {"empty", ""}};
  const jobject hashMap = JniHelper::map2HashMap(map);
  EXPECT_EQ(JniHelper::hashMap2Map(hashMap), map);
  EXPECT_THAT(JniHelper::hashMap2Map(hashMap, {"name", "other", "name"}),
              UnorderedElementsAre(Pair("name", "名字😀")));

  // An entry without a value, and one that is no text.
  const jmethodID put = env->GetMethodID(env->GetObjectClass(hashMap), "put",
                                         "(Ljava/lang/Object;Ljava/lang/Object;)Ljava/lang/Object;");
  env->CallObjectMethod(hashMap, put, engine::java::toJava(env, "name"), nullptr);
  engine::java::clearException(env);
  EXPECT_THAT(JniHelper::hashMap2Map(hashMap), UnorderedElementsAre(Pair("empty", "")));

  EXPECT_TRUE(JniHelper::map2HashMap({}));
  EXPECT_TRUE(JniHelper::hashMap2Map(nullptr).empty());
}

TEST_F(JniHelperTest, WritesMapsAsText) {
  EXPECT_EQ(JniHelper::map2String({}), "");
  EXPECT_EQ(JniHelper::map2String({{"a", "1"}}), "a=1");
}

TEST_F(JniHelperTest, ANullStringIsEmpty) {
  EXPECT_EQ(JniHelper::jstring2string(nullptr), "");
  EXPECT_EQ(JniHelper::jstring2string(nullptr, nullptr), "");
}
