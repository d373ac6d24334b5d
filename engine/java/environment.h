#pragma once

#include <jni.h>

#include <string>
#include <string_view>

#include "engine/java/call.h"

// What code needs that speaks JNI itself. Everybody else calls Java through call.h.
namespace engine::java {

// Told once, when Java loads the library. Until then there is no Java.
void setVm(JavaVM* vm);

// The calling thread's environment, or null without Java. A thread of ours is attached on its
// first call and detached when it ends.
JNIEnv* environment();

// No JNI call may follow one that threw. True when there was something to clear.
bool clearException(JNIEnv* env);

// The one way of texts between Java and us. A null string is "".
std::string toText(JNIEnv* env, jstring text);
jstring toJava(JNIEnv* env, std::string_view text);  // a local reference

// A java.util.HashMap of texts, whose class the caller has found; null when it can't be made.
jobject toJava(JNIEnv* env, jclass hashMap, const TextMap& map);
// All entries whose key and value are not null; of equal keys the first.
TextMap toTextMap(JNIEnv* env, jobject map);

// call() on a class that was already found. A null class counts as missing.
template <class Result = void>
Result callStatic(JNIEnv* env, jclass where, const char* method, Arguments arguments = {});

// Frees all local references that are made while it lives. Threads that Java does not know
// would keep them until they end.
class LocalFrame {
 public:
  explicit LocalFrame(JNIEnv* env);
  ~LocalFrame();
  LocalFrame(const LocalFrame&) = delete;
  LocalFrame& operator=(const LocalFrame&) = delete;

 private:
  JNIEnv* env_;
  bool isOpen_;
};

}  // namespace engine::java
