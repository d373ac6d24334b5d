#pragma once

#include <string>

namespace engine::java {

// The phone's system properties, such as "ro.product.model"; "" when there is none of that name.
// On the desktop they come from the process's own short table, which can be changed. Any thread.
std::string systemProperty(const std::string& name);
void setSystemProperty(const std::string& name, const std::string& value);

}  // namespace engine::java
