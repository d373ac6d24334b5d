#pragma once

#include "engine/stage/actions.h"

// How a collected piece leaves the board: it crouches and springs, then flies to whoever wants it.
struct PieceFlight {
  static constexpr engine::Vec2 kHop{0, -53};  // from where it stood to where the path begins

  float wait = 0.15f;              // before the hop
  float scale = 1;                 // of the piece at rest
  engine::Action* path = nullptr;  // the flight itself
  float endScale = 1;
  float scaleSeconds = 0;  // in which it gets there, once it has its shape back
  float turnSeconds = 0;   // in which a turned piece comes upright; 0 leaves it as it is
};

engine::Action* hopAndFly(const PieceFlight& flight);

// A curve that swings up by chance and stays within the window's width. It takes four draws of rand().
engine::BezierCurve swingingCurve(engine::Vec2 from, engine::Vec2 to);
// Short ways take nearly as long as long ones: a second for the distance that is given as the speed.
float flightSeconds(float distance, float speed = 700);
