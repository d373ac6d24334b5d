#include "source/pelora/core/java_call.h"

#include <cstdint>

#include "engine/java/environment.h"
#include "source/pelora/core/jni_helper.h"

namespace pelora {

template <class Result>
Result callJava(const char* className, const char* method, engine::java::Arguments arguments) {
  JNIEnv* env = JniHelper::getEnv();
  if (!env) return Result();
  const engine::java::LocalFrame frame(env);
  return engine::java::callStatic<Result>(env, JniHelper::envfindClass(env, className), method, arguments);
}

template void callJava<void>(const char*, const char*, engine::java::Arguments);
template bool callJava<bool>(const char*, const char*, engine::java::Arguments);
template int callJava<int>(const char*, const char*, engine::java::Arguments);
template int64_t callJava<int64_t>(const char*, const char*, engine::java::Arguments);
template std::string callJava<std::string>(const char*, const char*, engine::java::Arguments);

}  // namespace pelora
