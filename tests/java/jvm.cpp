/*
 * Runs one Java machine for the whole test process and gives the tests their means to steer the
 * phone's classes and to ask them what they heard. The first JavaTest starts it by way of
 * dataFolder(), and each test then calls watch. The other helpers go through engine::java::call,
 * so they need the machine to be up.
 */
#include "tests/java/jvm.h"

#include <cstdlib>
#include <filesystem>
#include <sstream>

#include "engine/java/call.h"
#include "engine/java/environment.h"
#include "host/jvm/jvm.h"
#include "source/pelora/core/java_call.h"
#include "source/pelora/core/jni_helper.h"

// By this name Java takes the program itself for libgame.so.
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad_game(JavaVM* vm, void*) {
  // Runs while startOnce() loads the library, so both layers know the machine before the first
  // call.
  engine::java::setVm(vm);
  pelora::JniHelper::setJavaVM(vm);
  return JNI_VERSION_1_8;
}

namespace {

constexpr const char* phone = "phone/Phone";

// A new folder for this run, which goes with the process.
struct DataFolder {
  std::string path = std::filesystem::temp_directory_path() / "game-java-XXXXXX";
  DataFolder() {
    // mkdtemp() writes the final name over the X's in path itself.
    if (!::mkdtemp(path.data())) std::abort();
  }
  ~DataFolder() { std::filesystem::remove_all(path); }
};

std::string startOnce() {
  // Static, so that the folder outlasts this function and is removed when the process exits.
  static const DataFolder data;
  const char* classPath = std::getenv("GAME_CLASS_PATH");
  JavaVM* vm = host::startJava(classPath ? classPath : GAME_CLASS_PATH,
                               {"-Xcheck:jni", "-XX:+AllowUserSignalHandlers", "-Dgame.data=" + data.path,
                                "-Dgame.assets=tests/java/assets"});
  if (!vm || !host::loadLibrary(vm, "/libgame.so")) std::abort();
  return data.path + "/";
}

}  // namespace

JavaTest::JavaTest() {
  dataFolder();
  engine::java::call(phone, "watch");
}

std::string JavaTest::dataFolder() {
  // A process can't have a second Java machine, and a static local is initialized only once, even
  // with several threads.
  static const std::string folder = startOnce();
  return folder;
}

bool JavaTest::hearsLoadResults() { return pelora::JniHelper::loadClass(pelora::coreClass) != nullptr; }

std::vector<std::string> JavaTest::takeCalls() {
  std::istringstream lines(engine::java::call<std::string>(phone, "takeCalls"));
  std::vector<std::string> calls;
  for (std::string line; std::getline(lines, line);) calls.push_back(line);
  return calls;
}

void JavaTest::answer(const std::string& method, const std::string& value) {
  engine::java::call(phone, "answer", {method, value});
}
void JavaTest::answerNull(const std::string& method) { engine::java::call(phone, "answerNull", {method}); }
void JavaTest::makeThrow(const std::string& method) { engine::java::call(phone, "fail", {method}); }
