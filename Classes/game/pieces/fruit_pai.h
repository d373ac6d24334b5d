#pragma once

#include "Classes/splash/game_object.h"

// The fruit pie (pai): a slice for each colour of the level, which a hit of that colour fills. The last one
// sets off the pinwheel. Colours are the kinds of fruits.
class FruitPai : public GameObject {
 public:
  using GameObject::GameObject;

  void onAffected(const std::string& cause);  // at each hit, also while it is busy with another

  void addNeddColor(const std::string& kind);
  bool addColor(const std::string& kind);  // false when it is not needed, or there already
  bool isFillOk() const { return colors.size() == needColors.size(); }
  const std::vector<std::string>& getColors() const { return colors; }
  const std::vector<std::string>& getNeedColors() const { return needColors; }
  std::string imgSuffix() const;
  void freshPaiColors();

  engine::Node* createPaintNode() override;

 private:
  std::vector<std::string> needColors;
  std::vector<std::string> colors;
};
