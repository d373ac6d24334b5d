#pragma once

#include "Classes/splash/game_object.h"

// The koala of path levels. GameManage::checkCoala moves it; these calls only choose what it shows.
class Coala : public GameObject {
 public:
  using GameObject::GameObject;

  void standby();
  void walk(Cell step);
  void lose();
  void comein();

  engine::Node* createPaintNode() override;
  void onEnter() override;
  void onConvey() override;
};

// Where it wants to go.
class CoalaEnd : public GameObject {
 public:
  using GameObject::GameObject;
  engine::Node* createPaintNode() override;
  void onEnter() override;
  void onExit() override;
  void onConvey() override;
};
