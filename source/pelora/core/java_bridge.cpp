#include "source/pelora/core/java_bridge.h"

#include <type_traits>

#include "engine/java/environment.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/log.h"

namespace pelora {

namespace {

using engine::java::clearException;
using engine::java::toJava;

jmethodID find(JNIEnv* env, jclass where, const JavaMethod& method) {
  if (!env || !where) return nullptr;
  const jmethodID id = env->GetStaticMethodID(where, method.name, method.signature);
  return clearException(env) ? nullptr : id;
}

// Each argument in the form that Java takes.
struct JavaValue {
  JNIEnv* env;

  jvalue operator()(bool flag) const { return {.z = flag}; }
  jvalue operator()(int number) const { return {.i = number}; }
  jvalue operator()(double number) const { return {.d = number}; }
  jvalue operator()(const char* text) const { return {.l = text ? toJava(env, text) : nullptr}; }
  jvalue operator()(const std::string* text) const { return {.l = toJava(env, *text)}; }
  jvalue operator()(const TextMap* map) const {
    const jclass hashMap = env->FindClass("java/util/HashMap");
    return {.l = clearException(env) ? nullptr : toJava(env, hashMap, *map)};
  }
  jvalue operator()(const std::vector<std::string>* texts) const {
    const jclass string = env->FindClass("java/lang/String");
    if (clearException(env)) return {.l = nullptr};
    const jobjectArray array = env->NewObjectArray(static_cast<jsize>(texts->size()), string, nullptr);
    if (clearException(env)) return {.l = nullptr};
    jsize index = 0;
    for (const std::string& text : *texts) {
      const jstring element = toJava(env, text);
      env->SetObjectArrayElement(array, index++, element);
      clearException(env);
      env->DeleteLocalRef(element);
    }
    return {.l = array};
  }
};

}  // namespace

bool JavaBridge::connect() {
  JNIEnv* env = JniHelper::getEnv();
  if (!env) return false;
  if (class_) return true;
  const engine::java::LocalFrame frame(env);
  const jclass found = JniHelper::envfindClass(env, className_);
  if (!found) return false;
  const jobject kept = env->NewGlobalRef(found);
  void* none = nullptr;
  if (!class_.compare_exchange_strong(none, kept)) env->DeleteGlobalRef(kept);
  return isConnected();
}

bool JavaBridge::has(const JavaMethod& method) const {
  return class_ && find(JniHelper::getEnv(), static_cast<jclass>(class_.load()), method);
}

void JavaBridge::logClass(const char* logName) const {
  logWithTag(logTag_, "%s = %p", logName, class_.load());
}

void JavaBridge::log(std::initializer_list<const JavaMethod*> methods) const {
  for (const JavaMethod* method : methods) {
    const jmethodID id = find(JniHelper::getEnv(), static_cast<jclass>(class_.load()), *method);
    logWithTag(logTag_, "%s = %p", method->logName, static_cast<void*>(id));
  }
}

template <class Result>
Result JavaBridge::call(const JavaMethod& method, std::initializer_list<JavaArgument> arguments) const {
  const auto where = static_cast<jclass>(class_.load());
  JNIEnv* env = where ? JniHelper::getEnv() : nullptr;
  const jmethodID id = find(env, where, method);
  if (!id) return Result();

  const engine::java::LocalFrame frame(env);
  std::vector<jvalue> values;
  for (const JavaArgument& argument : arguments) values.push_back(std::visit(JavaValue{env}, argument.value));

  if constexpr (std::is_void_v<Result>) {
    env->CallStaticVoidMethodA(where, id, values.data());
    clearException(env);
  } else if constexpr (std::is_same_v<Result, bool>) {
    const bool flag = env->CallStaticBooleanMethodA(where, id, values.data());
    return !clearException(env) && flag;
  } else if constexpr (std::is_same_v<Result, int>) {
    const int number = env->CallStaticIntMethodA(where, id, values.data());
    return clearException(env) ? 0 : number;
  } else {
    const jobject object = env->CallStaticObjectMethodA(where, id, values.data());
    if (clearException(env) || !object) return Result();
    if constexpr (std::is_same_v<Result, std::string>) {
      return engine::java::toText(env, static_cast<jstring>(object));
    } else {
      return engine::java::toTextMap(env, object);
    }
  }
}

#define JAVA_RESULT(Result) \
  template Result JavaBridge::call<Result>(const JavaMethod&, std::initializer_list<JavaArgument>) const;
JAVA_RESULT(void)
JAVA_RESULT(bool)
JAVA_RESULT(int)
JAVA_RESULT(std::string)
JAVA_RESULT(std::optional<TextMap>)
#undef JAVA_RESULT

}  // namespace pelora
