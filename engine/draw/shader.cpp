/*
 * Holds the text and uniform values of a fragment shader for the painter, which reads them through
 * data(). Nothing here calls GL or checks the text.
 */
#include "engine/draw/shader.h"

#include <algorithm>

#include "engine/draw/shader_data.h"

namespace engine {

Shader* Shader::create(std::string fragment) {
  auto* shader = new Shader;
  shader->data_->fragment = std::move(fragment);
  shader->autorelease();
  return shader;
}

Shader* Shader::darkening() {
  // Made at the first call and never autoreleased, so the one object serves later callers until
  // the program ends.
  static Shader* shader = [] {
    auto* made = new Shader;
    made->data_->fragment =
        "void main() {\n"
        "  vec4 color = texture2D(picture, v_texture);\n"
        "  gl_FragColor = vec4(color.rgb * 0.75, color.a);\n"
        "}\n";
    return made;
  }();
  return shader;
}

Shader::Shader() : data_(std::make_unique<Data>()) {}
Shader::~Shader() = default;

const std::string& Shader::fragment() const { return data_->fragment; }

void Shader::setUniform(const std::string& name, std::initializer_list<float> value) {
  auto& uniforms = data_->uniforms;
  // A name has one entry: setting it again replaces the value, even by one with another count of
  // numbers.
  const auto known = std::find_if(uniforms.begin(), uniforms.end(),
                                  [&name](const auto& uniform) { return uniform.name == name; });
  if (known != uniforms.end()) {
    known->value = value;
  } else {
    uniforms.push_back({name, value});
  }
}

}  // namespace engine
