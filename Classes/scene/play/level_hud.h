#pragma once

#include <functional>
#include <string>

#include "engine/draw/label.h"

class BaseLevelInfo;
namespace engine {
class ProgressNode;
class Skeleton;
class Sprite;
}  // namespace engine

// What shows how a level stands: the panel with moves, score and stars, the level's name, the pause button
// and the banners over the board. It only shows; the play layer counts.
class LevelHud {
 public:
  LevelHud(engine::Node& layer, const BaseLevelInfo& level, std::function<void()> pause);
  void addLevelName();

  void showSteps(int steps);
  void warnOfSteps(int steps);  // after a move that leaves only a few
  // While extra moves are counted in, the number is larger.
  void beginCounting();
  void showCountedSteps(int steps);
  void endCounting(int steps);

  void showScore(int score, int stars);
  void showStar(int index);  // it flies in, on a panel that has stars

  void praise(int groups);  // for so many matched in one move, if that is worth a word
  void showPassBanner();
  void keepBannerPace(float timeScale);

 private:
  void addScoreBar();
  void useStepLook(const char* variant);
  void useNormalStepLook();
  void getStarAction(engine::Node& star);
  void showBanner(const char* animation);

  engine::Node& mLayer;
  const BaseLevelInfo& mLevel;
  engine::Sprite* mTopPanel = nullptr;
  engine::Sprite* mStepCaption = nullptr;
  engine::Label* mStepLabel = nullptr;
  engine::Label* mScoreLabel = nullptr;
  engine::ProgressNode* mScoreBar = nullptr;  // null in side-line levels, which earn no stars
};
