#pragma once

#include "Classes/splash/game_object.h"

// Counts its hits. At max it asks the level for num butterflies, and begins again.
class Flowers : public GameObject {
 public:
  using GameObject::GameObject;

  int getStatus() const { return status; }
  void setStatus(int value) { status = value; }
  int getMax() const { return max; }
  void setMax(int value) { max = value; }
  int getNum() const { return num; }
  void setNum(int value) { num = value; }
  void freshStatus(int shown);

  void loadCustomProperty(const engine::ValueMap& properties) override;
  engine::Node* createPaintNode() override;
  void onCrash(CrashKind kind, const std::string& cause) override;

 private:
  int status = 1;
  int max = 4;
  int num = 3;
};
