#pragma once

#include <initializer_list>
#include <memory>
#include <string>

#include "engine/base/counted.h"

namespace engine {

// How the pixels of a picture get their colour. Sprites share one freely: Sprite::setShader().
//
// The text is a GLSL ES fragment shader with a main(). It finds declared:
//   varying vec4 v_color;       the sprite's colour and opacity
//   varying vec2 v_texture;     the place in the picture
//   uniform sampler2D picture;
// Colours have their alpha multiplied in, and so must gl_FragColor. A text that does not compile
// is logged once and draws like no shader.
class Shader : public Counted {
 public:
  static Shader* create(std::string fragment);
  // The look of a pressed button: the picture's own colours at three quarters, alpha kept; the
  // sprite's colour and opacity don't count.
  static Shader* darkening();

  Shader();
  ~Shader() override;

  const std::string& fragment() const;
  // One to four numbers for a float, vec2, vec3 or vec4 of the text.
  void setUniform(const std::string& name, std::initializer_list<float> value);

  struct Data;  // for the painter
  Data& data() const { return *data_; }

 private:
  std::unique_ptr<Data> data_;
};

}  // namespace engine
