#pragma once

#include "engine/java/call.h"

namespace pelora {

// engine::java::call for the SDK's bridge classes: finds the class under either of its names.
template <class Result = void>
Result callJava(const char* className, const char* method, engine::java::Arguments arguments = {});

// The bridge class of the core itself.
inline constexpr const char* coreClass = "com/quimbel/core/kinetic/jni/CoreNative";

}  // namespace pelora
