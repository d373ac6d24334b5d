#pragma once

#include <string>

#include "engine/draw/sprite.h"

// A fragment shader from a file (engine/draw/shader.h tells its form), for the pictures below a sprite.
// They keep it when the effect has gone, and the engine builds it anew after a lost GL context.
class Effect : public engine::Counted {
 public:
  static Effect* create(const std::string& fragmentFile);  // null when the file can't be read
  bool initGLProgramState(const std::string& fragmentFile);

  // Gives the shader to the sprite's direct children, not to the sprite. Does nothing without a shader.
  virtual void setTarget(engine::Sprite* sprite);

 private:
  engine::Held<engine::Shader> shader_;
};
