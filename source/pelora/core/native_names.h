#pragma once

#include <jni.h>

// A build's Java side may carry a bridge class under either of two names, and asks for its natives
// by that name. Such a native is written under the first one; this exports it under the second as
// well. Class names are written as in the symbols, with "_" for "/".
#define PELORA_SECOND_NAME(firstClass, secondClass, method)                                 \
  extern "C" JNIEXPORT decltype(Java_##firstClass##_##method) Java_##secondClass##_##method \
      __attribute__((alias("Java_" #firstClass "_" #method)))
