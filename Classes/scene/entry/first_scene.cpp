/*
 * Shows a centred picture for one second, then notes the launch and replaces the scene with the
 * title.
 */
#include "Classes/scene/entry/first_scene.h"

#include "Classes/scene/entry/fm_scene.h"
#include "Classes/scene/entry/launch.h"
#include "engine/app/device.h"
#include "engine/stage/actions.h"
#include "framework/scene_manager.h"

namespace {

void showTitle() {
  SceneManager::getInstance()->replaceScene(FmScene::createScene(false), kSceneTitle);
  engine::keepScreenOn(true);
}

}  // namespace

bool FirstScene::init() {
  if (!Layer::init()) return false;
  auto* picture = engine::Image::create("loadingbg.png");
  picture->setPosition(windowCentre());
  addChild(picture);
  // The launch is noted before showTitle(), which replaces the scene that runs this sequence.
  run(engine::sequence({engine::wait(1), engine::call(&noteLaunch), engine::call(&showTitle)}));
  return true;
}
