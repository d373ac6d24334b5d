/*
 * Checks that SceneManager's record of scenes and tags keeps in step with the engine's own scene
 * stack. Each test starts with a title scene on a restarted stage, pushes, replaces or pops
 * through the manager, and compares both sides after a frame. Scenes are found by tag only as long
 * as they are on the manager's stack.
 */
#include "framework/scene_manager.h"

#include <gtest/gtest.h>

#include "engine/stage/stage.h"

namespace {

using engine::Scene;

struct SceneManagerTest : testing::Test {
  SceneManagerTest() : stage(engine::Stage::restart()) {
    manager.runWithScene(title = Scene::create(), kSceneTitle);
  }
  ~SceneManagerTest() override { engine::Stage::restart(); }

  void expectRunning(Scene* scene, SceneTag tag, int depth) {
    EXPECT_EQ(manager.getRunningScene(), scene);
    EXPECT_EQ(manager.getRunningSceneTag(), tag);
    EXPECT_EQ(stage.scenes.top(), scene);
    // The top of the stack must be right at once, while the scene on stage is looked at only after
    // a frame has run.
    stage.frame(1 / 60.f);
    EXPECT_EQ(stage.scenes.onStage(), scene);
    EXPECT_EQ(stage.scenes.depth(), depth);
  }

  engine::Stage& stage;
  SceneManager manager;
  Scene* title = nullptr;
};

TEST_F(SceneManagerTest, FollowsTheEngineThroughTheGame) {
  expectRunning(title, kSceneTitle, 1);

  manager.clear();
  Scene* main = Scene::create();
  manager.replaceScene(main, kSceneMain);
  expectRunning(main, kSceneMain, 1);
  EXPECT_EQ(manager.getSceneByTag(kSceneTitle), nullptr);

  Scene* visit = Scene::create();
  manager.pushScene(visit, kSceneVisit);
  Scene* other = Scene::create();
  // Only the top gives way: visit goes, main stays below it, and the depth remains 2.
  manager.replaceScene(other, kSceneLevel);
  expectRunning(other, kSceneLevel, 2);
  EXPECT_EQ(manager.getSceneByTag(kSceneMain), main);
  EXPECT_EQ(manager.getSceneByTag(kSceneVisit), nullptr);

  manager.popScene();
  expectRunning(main, kSceneMain, 1);
}

TEST_F(SceneManagerTest, APushOfTheRunningKindLeavesNoTrace) {
  Scene* level = Scene::create();
  manager.pushScene(level, kSceneLevel);
  // A scene with the tag already running is not pushed, nor is a null one. Were either counted,
  // the single pop below would not lead back to the title.
  manager.pushScene(Scene::create(), kSceneLevel);
  manager.pushScene(nullptr, kSceneVisit);
  expectRunning(level, kSceneLevel, 2);
  manager.popScene();
  expectRunning(title, kSceneTitle, 1);
}

TEST_F(SceneManagerTest, GoesBackToTheRootInOneStep) {
  // With the root alone on the stack this must change nothing.
  manager.popToRootScene();
  manager.pushScene(Scene::create(), kSceneTeamTasks);
  manager.pushScene(Scene::create(), kSceneUntagged);
  manager.popToRootScene();
  Scene* group = Scene::create();
  // This push follows the return to the root within the same frame, and the depth of 2 shows that
  // both took effect.
  manager.pushScene(group, kSceneUntagged);
  expectRunning(group, kSceneUntagged, 2);
  EXPECT_EQ(manager.getSceneByTag(kSceneTeamTasks), nullptr);
}

TEST_F(SceneManagerTest, TheLastSceneStays) {
  manager.popScene();
  expectRunning(title, kSceneTitle, 1);
  // Popping the last scene leaves it running with its tag, yet the lookup by tag no longer finds
  // it. A replacement afterwards is recorded as usual.
  EXPECT_EQ(manager.getSceneByTag(kSceneTitle), nullptr);
  Scene* next = Scene::create();
  manager.replaceScene(next, kSceneMain);
  expectRunning(next, kSceneMain, 1);
  EXPECT_EQ(manager.getSceneByTag(kSceneMain), next);
}

}  // namespace
