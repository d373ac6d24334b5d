#pragma once

#include <jni.h>

#include <string>
#include <unordered_map>
#include <vector>

namespace pelora {

// The SDK's way to the app's Java side: the threads' environments, the app's context and class
// loader, and the bridge classes under either of their names. Class names are written with "/".
// Every class and object that is returned is a local reference of the caller. No operation leaves
// an exception pending. To call a method, use java_call.h; for a new Java string,
// engine::java::toJava.
class JniHelper {
 public:
  // Called once, on the thread that loads the library, before anything else of the SDK.
  static void setJavaVM(JavaVM* vm);
  static JavaVM* getJavaVM();

  // The calling thread's environment; null without Java. A native thread is attached on its first
  // call and detached when it ends.
  static JNIEnv* getEnv();
  static JNIEnv* cacheEnv(JavaVM* vm);

  static jobject getContext();  // a global reference; null before setJavaVM

  // The other name under which a build may carry a bridge class; "" for any other class.
  static std::string mapClassName(const std::string& name);
  // Through the environment's own lookup, then under the alternate name. This is how bridge
  // classes are found. A null environment stands for the calling thread's.
  static jclass envfindClass(JNIEnv* env, const char* name);
  // Through the app's class loader, which also knows the app's classes on threads that Java did
  // not start; the second one tries the alternate name too.
  static jclass loadClass(const char* name);
  static jclass loaderFindClass(const char* name);

  static std::string jstring2string(jstring text);
  static std::string jstring2string(JNIEnv* env, jstring text);

  using TextMap = std::unordered_map<std::string, std::string>;
  static std::string map2String(const TextMap& map);  // "key=value,key=value"
  static jobject map2HashMap(const TextMap& map);
  static TextMap hashMap2Map(jobject map);
  static TextMap hashMap2Map(jobject map, const std::vector<std::string>& keys);

 private:
  static void _detachCurrentThread(void* env);
};

}  // namespace pelora
