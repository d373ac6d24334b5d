#include "host/library/library.h"

#include <jni.h>

#include "Classes/game_application.h"
#include "engine/base/log.h"
#include "engine/java/environment.h"
#include "host/board/board_scene.h"
#include "source/pelora/core/jni_helper.h"

namespace {

// The game, from the moment at which Java loads the library to the end of the process.
GameApplication* application = nullptr;
host::BoardOptions boardOptions;

engine::Scene* createFirstScene() {
  engine::Scene* scene = host::createBoardScene(boardOptions);
  if (!scene) engine::quit();  // a mistake on the command line, where the log has told of it
  return scene;
}

void applicationLibraryEntry() {
  engine::log(engine::LogLevel::debug, "main", "the library is loaded");
  application = new GameApplication(createFirstScene);
}

}  // namespace

// The app's Java side has loaded the library: hands Java to the engine, then to the SDK.
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*) {
  engine::java::setVm(vm);
  pelora::JniHelper::setJavaVM(vm);
  applicationLibraryEntry();
  return JNI_VERSION_1_4;
}

extern "C" JNIEXPORT int runGame(const engine::RunOptions& options, const host::BoardOptions& board) {
  boardOptions = board;
  return engine::run(*application, options);
}
