#pragma once

#include <vector>

namespace engine {
class Scene;
}

// The kinds of scenes that others ask for. Screens of team tasks that nobody asks for have 0.
enum SceneTag : int {
  kSceneUntagged = 0,
  kSceneTitle = 1,
  kSceneMain = 2,
  kSceneLevel = 3,
  kSceneTeamTasks = 10,
  kSceneTeamGroup = 11,
  kSceneVisit = 12,
  kSceneInvitation = 13,
  kSceneJuiceEvent = 14,
  kSceneFuXian = 16,  // the map of the side-line levels
  kSceneActivity = 17,
};

// Every change of scene goes through here, so that the game knows which kind of scene runs and
// finds the others below it. The engine changes the stage at the end of the frame; the answers here
// are those of after the change. Engine thread only.
class SceneManager {
 public:
  static SceneManager* getInstance();

  void runWithScene(engine::Scene* scene, SceneTag tag);  // the first one
  void replaceScene(engine::Scene* scene, SceneTag tag);
  // Does nothing when a scene of this kind runs already.
  void pushScene(engine::Scene* scene, SceneTag tag);
  void popScene();
  void popToRootScene();
  // Forgets all scenes. Call replaceScene() next: its scene is then the only one. Until then the
  // running scene and tag are still those of before.
  void clear();

  engine::Scene* getSceneByTag(SceneTag tag) const;  // the lowest one, or null
  engine::Scene* getRunningScene() const { return running_.scene; }
  SceneTag getRunningSceneTag() const { return running_.tag; }

 private:
  struct Entry {
    SceneTag tag = kSceneUntagged;
    engine::Scene* scene = nullptr;  // the engine keeps it alive
    friend bool operator==(const Entry&, const Entry&) = default;
  };
  std::vector<Entry> stack_;  // the root first
  Entry running_;
};
