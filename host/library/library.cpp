#include "host/library/library.h"

#include <jni.h>

#include "Classes/game_application.h"
#include "engine/base/log.h"
#include "engine/java/environment.h"
#include "source/pelora/core/jni_helper.h"

namespace {

// The game, from the moment at which Java loads the library to the end of the process.
GameApplication* application = nullptr;

void applicationLibraryEntry() {
  engine::log(engine::LogLevel::debug, "main", "the library is loaded");
  application = new GameApplication;
}

}  // namespace

// The app's Java side has loaded the library: hands Java to the engine, then to the SDK.
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*) {
  engine::java::setVm(vm);
  pelora::JniHelper::setJavaVM(vm);
  applicationLibraryEntry();
  return JNI_VERSION_1_4;
}

extern "C" JNIEXPORT int runGame(const engine::RunOptions& options) {
  return engine::run(*application, options);
}
