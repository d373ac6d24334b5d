#include "host/library/library.h"

#include <SDL_clipboard.h>
#include <jni.h>

#include <cstdlib>

#include "Classes/game_application.h"
#include "engine/base/log.h"
#include "engine/base/post.h"
#include "engine/java/environment.h"
#include "host/level/direct_level.h"
#include "host/library/options.h"
#include "host/phone/phone_application.h"
#include "host/sheet/question.h"
#include "logic/screen_hooks.h"
#include "source/pelora/core/jni_helper.h"

namespace {

// The game, from the moment at which Java loads the library to the end of the process.
GameApplication* application = nullptr;
host::Options options;

engine::Scene* createFirstScene() {
  if (options.map.empty() && !options.autoplay) return screenHooks().createTitleScene(false);
  engine::Scene* scene =
      host::createDirectLevel(options.map.empty() ? "main_01" : options.map, options.autoplay);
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
  if (std::getenv("GAME_QUIET"))
    engine::setLogLevel(engine::LogLevel::warning);  // the command line comes later
  engine::java::setVm(vm);
  pelora::JniHelper::setJavaVM(vm);
  applicationLibraryEntry();
  return JNI_VERSION_1_4;
}

extern "C" JNIEXPORT void JNICALL Java_phone_Phone_copyToClipboard(JNIEnv* env, jclass, jstring text) {
  engine::post([copied = engine::java::toText(env, text)] { SDL_SetClipboardText(copied.c_str()); });
}

extern "C" JNIEXPORT int SDL_main(int argc, char** argv) {
  options = host::readOptions(argc, argv);
  options.run.title = "Koala Orchard";
  options.run.icon = "icon.png";
  options.run.needsDisplay = true;
  if (options.run.shotFile.empty()) host::letPlayerAnswer();
  host::PhoneApplication app(*application);
  return engine::run(app, options.run);
}
