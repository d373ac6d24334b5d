#pragma once

#include <string>
#include <vector>

#include "engine/base/geometry.h"

namespace tinyxml2 {
class XMLElement;
}

// One thing on a step's overlay: a picture, a speech, a hole in the dark. assets/ftue/README.md tells what
// the fields do. The position is fitted to the window already.
struct FTWidgetData {
  // Values of touchEnable
  static constexpr int kTouchable = 1;
  static constexpr int kFingerOnRectangle = 2;
  static constexpr int kFingerOnCircle = 3;

  std::string ftname;  // its kind
  float x = 0;
  float y = 0;
  float w = 0;
  float h = 0;
  float r = 0;
  float ix = 0;
  float iy = 0;
  float rotate = 0;
  int scale9 = 0;
  int longClicked = 0;
  int touchEnable = 0;
  std::string text;  // in the language of the edition
  std::string fileName;
  std::string onClick;
  std::string actionName;
};

// How a step of the tutorial looks, and what a touch does to it.
struct FTUIData {
  // Values of touchFlag. With any other, a touch in a hole reaches the screen, which ends the step itself.
  static constexpr int kAnyTouchPasses = 0;
  static constexpr int kTapEnds = 1;

  struct Cell {
    int touchEnable = 0;  // 1: the player may move its piece
    engine::Vec2 cell;    // column and row
    friend bool operator==(const Cell&, const Cell&) = default;
  };

  void init(const tinyxml2::XMLElement* element);  // from a <UI> element, which may be null

  int id = 0;
  int alph = 0;  // how dark the mask gets
  int touchFlag = kTapEnds;
  float delay = 0;    // until it shows
  float delay2 = -1;  // until it hears touches although it is hidden; 0 and less is never
  std::vector<FTWidgetData> widgets;
  std::vector<Cell> touchMap;
};
