/*
 * Turns a C++ argument list into a JNI call of a static Java method. The arguments are visited
 * twice: Signature spells out the parameter types to find the method, then JavaValue converts the
 * values themselves. call looks up the environment and the class and hands over to callStatic,
 * which does the rest. Each failure on the way is cleared and ends in Result(), so no exception
 * stays pending for the caller.
 */
#include "engine/java/call.h"

#include <cstdint>
#include <type_traits>
#include <vector>

#include "engine/java/environment.h"

namespace engine::java {

namespace {

template <class Result>
constexpr const char* resultSignature = nullptr;
template <>
constexpr const char* resultSignature<void> = "V";
template <>
constexpr const char* resultSignature<bool> = "Z";
template <>
constexpr const char* resultSignature<int> = "I";
template <>
constexpr const char* resultSignature<int64_t> = "J";
template <>
constexpr const char* resultSignature<std::string> = "Ljava/lang/String;";

// One overload for each kind of argument: its signature, and its form in Java.
struct Signature {
  const char* operator()(bool) const { return "Z"; }
  const char* operator()(int) const { return "I"; }
  const char* operator()(std::string_view) const { return "Ljava/lang/String;"; }
  const char* operator()(const TextMap*) const { return "Ljava/util/HashMap;"; }
};

// The objects made here are local references that nobody deletes one by one; the frame in
// callStatic frees them.
struct JavaValue {
  JNIEnv* env;
  jvalue operator()(bool value) const { return {.z = value}; }
  jvalue operator()(int value) const { return {.i = value}; }
  jvalue operator()(std::string_view text) const { return {.l = toJava(env, text)}; }
  jvalue operator()(const TextMap* map) const {
    const jclass hashMap = env->FindClass("java/util/HashMap");
    clearException(env);
    // A map that can't be made is passed to Java as null, and the call still goes ahead.
    return {.l = hashMap ? toJava(env, hashMap, *map) : nullptr};
  }
};

}  // namespace

// With Result int and the arguments {url, 3}, the signature becomes "(Ljava/lang/String;I)I". Java
// must declare exactly these types, or the lookup fails.
template <class Result>
Result callStatic(JNIEnv* env, jclass where, const char* method, Arguments arguments) {
  if (!env || !where) return Result();
  std::string signature = "(";
  for (const Argument& argument : arguments) signature += std::visit(Signature(), argument.value);
  signature += ')';
  signature += resultSignature<Result>;
  const jmethodID id = env->GetStaticMethodID(where, method, signature.c_str());
  if (clearException(env) || !id) return Result();

  // Opened before the arguments are converted, so that it covers them and a returned string. The
  // string is copied into a std::string before the frame closes.
  const LocalFrame frame(env);
  std::vector<jvalue> values;
  for (const Argument& argument : arguments) values.push_back(std::visit(JavaValue{env}, argument.value));
  if constexpr (std::is_void_v<Result>) {
    env->CallStaticVoidMethodA(where, id, values.data());
    clearException(env);
  } else {
    Result result = Result();
    if constexpr (std::is_same_v<Result, std::string>) {
      const jobject text = env->CallStaticObjectMethodA(where, id, values.data());
      // The exception goes first, because toText makes JNI calls of its own.
      if (!clearException(env)) result = toText(env, static_cast<jstring>(text));
      return result;
    } else if constexpr (std::is_same_v<Result, bool>) {
      result = env->CallStaticBooleanMethodA(where, id, values.data());
    } else if constexpr (std::is_same_v<Result, int>) {
      result = env->CallStaticIntMethodA(where, id, values.data());
    } else {
      result = env->CallStaticLongMethodA(where, id, values.data());
    }
    // What a method that threw returned means nothing, so it is replaced by the default.
    return clearException(env) ? Result() : result;
  }
}

template <class Result>
Result call(const char* className, const char* method, Arguments arguments) {
  JNIEnv* env = environment();
  if (!env) return Result();
  const LocalFrame frame(env);
  const jclass where = env->FindClass(className);
  // A failed lookup leaves an exception pending, which must go before callStatic touches JNI. The
  // null class is dealt with there.
  clearException(env);
  return callStatic<Result>(env, where, method, arguments);
}

// The templates are defined here and not in a header, so other sources can link only to the types
// listed below. A further type needs a resultSignature and a line here, and a branch in callStatic
// unless a long fits it.
#define JAVA_RESULT(Result)                                                    \
  template Result callStatic<Result>(JNIEnv*, jclass, const char*, Arguments); \
  template Result call<Result>(const char*, const char*, Arguments);
JAVA_RESULT(void)
JAVA_RESULT(bool)
JAVA_RESULT(int)
JAVA_RESULT(int64_t)
JAVA_RESULT(std::string)
#undef JAVA_RESULT

}  // namespace engine::java
