#pragma once

#include <cstdlib>
#include <string>

// A number from the environment, for runs by hand that are longer than those of every test.
inline unsigned setting(const char* name, unsigned usual) {
  const char* value = std::getenv(name);
  return value ? static_cast<unsigned>(std::stoul(value)) : usual;
}
