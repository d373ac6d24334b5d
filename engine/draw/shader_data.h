#pragma once

#include <string>
#include <vector>

#include "engine/draw/shader.h"

namespace engine {

struct Shader::Data {
  struct Uniform {
    std::string name;
    std::vector<float> value;
  };

  ~Data();

  std::string fragment;
  std::vector<Uniform> uniforms;
  unsigned context = 0;  // the GL context to which the program belongs
  unsigned program = 0;  // 0 there: the text does not compile
};

}  // namespace engine
