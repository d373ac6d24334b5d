#pragma once

#include <jni.h>

#include <string>
#include <vector>

namespace host {

// Starts Java in this process, with the calling thread as its first one. A process can have only
// one, for as long as it lives. Null when it does not start.
JavaVM* startJava(const std::string& classPath, std::vector<std::string> options = {});

// Lets the Java side load the game's library, as the app does. False when that failed.
bool loadLibrary(JavaVM* vm, const std::string& path);

}  // namespace host
