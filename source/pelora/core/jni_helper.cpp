#include "source/pelora/core/jni_helper.h"

#include <pthread.h>

#include <algorithm>

#include "engine/java/environment.h"
#include "source/pelora/core/log.h"

namespace pelora {

namespace {

using engine::java::clearException;

constexpr const char* tag = "JniHelper";

// Written by setJavaVM, only read afterwards.
struct {
  JavaVM* vm = nullptr;
  pthread_key_t env = 0;  // each thread's environment
  jobject context = nullptr;
  jobject classLoader = nullptr;
  jmethodID loadClass = nullptr;
} java;

long threadNumber() { return static_cast<long>(pthread_self()); }

struct ClassNames {
  const char* name;
  const char* alternate;
};
constexpr ClassNames bridgeClasses[] = {
    {"com/quimbel/core/kinetic/jni/ADNative", "androidx/appcompat/app/nat/tq/ANat"},
    {"com/quimbel/core/kinetic/jni/CashNative", "androidx/appcompat/app/nat/tq/CaNat"},
    {"com/quimbel/core/kinetic/jni/CoreNative", "androidx/appcompat/app/nat/tq/CoNat"},
    {"com/quimbel/core/kinetic/jni/InviteNative", "androidx/appcompat/app/nat/tq/InNat"},
    {"com/quimbel/core/kinetic/jni/NetCashNative", "androidx/appcompat/app/nat/tq/NCNat"},
    {"com/quimbel/core/kinetic/jni/PayNative", "androidx/appcompat/app/nat/tq/PNat"},
    {"com/quimbel/core/kinetic/jni/MmChnlManager", "androidx/appcompat/app/nat/tq/MCMang"},
    {"com/quimbel/core/kinetic/jni/UmengNative", "androidx/appcompat/app/nat/tq/UMNat"},
    {"com/quimbel/core/kinetic/common/param/Utils", "androidx/appcompat/app/nat/tqn/Utils"},
    {"com/quimbel/ad/common/ADManagerNative", "androidx/appcompat/app/nat/tqn/AMNat"},
    {"com/quimbel/pay/manager/PayManagerNative", "androidx/appcompat/app/nat/tqn/PMNat"},
    {"com/quimbel/push/PHManagetNative", "androidx/appcompat/app/nat/tqn/PHMNat"},
    {"com/quimbel/social/SocialManagerNative", "androidx/appcompat/app/nat/tqn/SMNat"},
    {"com/quimbel/tj/TJManagerNative", "androidx/appcompat/app/nat/tqn/TJMNat"},
    {"com/quimbel/track/TrackManagerNative", "androidx/appcompat/app/nat/tqn/TMNat"},
    {"com/quimbel/tj/umeng/UMengCommonUtil", "androidx/appcompat/app/nat/tqn/UMCU"},
};

jclass findClass(JNIEnv* env, const char* name) {
  const jclass found = env->FindClass(name);
  clearException(env);
  return found;
}

// Keeps the context, its class loader and the loader's "loadClass".
void keepContext(JNIEnv* env, jclass core) {
  const jmethodID getContext = env->GetStaticMethodID(core, "getContext", "()Landroid/content/Context;");
  clearException(env);
  logWithTag(tag, "pelora::JniHelper jmethodID_getContext %p ", static_cast<void*>(getContext));
  if (!getContext) return;
  const jobject context = env->CallStaticObjectMethod(core, getContext);
  clearException(env);
  logWithTag(tag, "pelora::JniHelper jobject_localcontext %p ", static_cast<void*>(context));
  java.context = context ? env->NewGlobalRef(context) : nullptr;
  logWithTag(tag, "pelora::JniHelper jobject_context %p ", static_cast<void*>(java.context));
  if (!context) return;

  const jclass contextClass = env->GetObjectClass(context);
  logWithTag(tag, "pelora::JniHelper jclass_Context %p ", static_cast<void*>(contextClass));
  const jmethodID getLoader = env->GetMethodID(contextClass, "getClassLoader", "()Ljava/lang/ClassLoader;");
  if (clearException(env)) return;
  const jobject loader = env->CallObjectMethod(context, getLoader);
  if (clearException(env) || !loader) return;
  java.loadClass =
      env->GetMethodID(env->GetObjectClass(loader), "loadClass", "(Ljava/lang/String;)Ljava/lang/Class;");
  clearException(env);
  java.classLoader = env->NewGlobalRef(loader);
}

}  // namespace

void JniHelper::setJavaVM(JavaVM* vm) {
  logWithTag(tag, "setJavaVM");
  logWithTag(tag, "pelora::JniHelper::setJavaVM(%p), pthread_self() = %ld", static_cast<void*>(vm),
             threadNumber());
  if (!java.vm) pthread_key_create(&java.env, _detachCurrentThread);
  java.vm = vm;
  JNIEnv* env = cacheEnv(vm);
  if (!env) return;

  const engine::java::LocalFrame frame(env);
  const std::string name = "com/quimbel/core/kinetic/jni/CoreNative";
  logWithTag(tag, "pelora::JniHelper   000    ");
  jclass core = findClass(env, name.c_str());
  logWithTag(tag, "pelora::JniHelper   111   jclass_CoreManagerNative %p ", static_cast<void*>(core));
  if (!core) core = findClass(env, mapClassName(name).c_str());
  logWithTag(tag, "pelora::JniHelper jclass_CoreManagerNative %p ", static_cast<void*>(core));
  if (core) keepContext(env, core);
}

JavaVM* JniHelper::getJavaVM() {
  logWithTag(tag, "pelora::JniHelper::getJavaVM(), pthread_self() = %ld", threadNumber());
  return java.vm;
}

JNIEnv* JniHelper::getEnv() {
  if (!java.vm) return nullptr;
  if (void* env = pthread_getspecific(java.env)) return static_cast<JNIEnv*>(env);
  return cacheEnv(getJavaVM());
}

JNIEnv* JniHelper::cacheEnv(JavaVM* vm) {
  logWithTag(tag, "cacheEnv");
  void* env = nullptr;
  switch (vm->GetEnv(&env, JNI_VERSION_1_4)) {
    case JNI_OK:
      logWithTag(tag, "JNI_OK");
      break;
    case JNI_EDETACHED:
      if (vm->AttachCurrentThread(&env, nullptr) != JNI_OK) {
        logWithTag(tag, "Failed to get the environment using AttachCurrentThread()");
        return nullptr;
      }
      logWithTag(tag, "pthread_setspecific");
      break;
    case JNI_EVERSION:
      logWithTag(tag, "JNI interface version 1.4 not supported");
      [[fallthrough]];
    default:
      logWithTag(tag, "Failed to get the environment using GetEnv()");
      return nullptr;
  }
  pthread_setspecific(java.env, env);
  return static_cast<JNIEnv*>(env);
}

void JniHelper::_detachCurrentThread(void*) {
  logWithTag(tag, "pelora::JniHelper::_detachCurrentThread(), pthread_self() = %ld", threadNumber());
  getJavaVM()->DetachCurrentThread();
}

jobject JniHelper::getContext() { return java.context; }

std::string JniHelper::mapClassName(const std::string& name) {
  const auto found = std::ranges::find(bridgeClasses, name, &ClassNames::name);
  return found == std::end(bridgeClasses) ? "" : found->alternate;
}

jclass JniHelper::envfindClass(JNIEnv* env, const char* name) {
  if (!env) env = getEnv();
  if (!env) return nullptr;
  log("CoreManager   envfindClass       name = %s ", name);
  if (const jclass found = findClass(env, name)) return found;
  const std::string alternate = mapClassName(name);
  log("CoreManager   envfindClass       fix_name = %s ", alternate.c_str());
  return alternate.empty() ? nullptr : findClass(env, alternate.c_str());
}

jclass JniHelper::loadClass(const char* name) {
  JNIEnv* env = getEnv();
  if (!env || !java.loadClass) return nullptr;
  std::string dotted = name;  // as class loaders spell it
  std::ranges::replace(dotted, '/', '.');
  const jstring text = engine::java::toJava(env, dotted);
  const jobject found = env->CallObjectMethod(java.classLoader, java.loadClass, text);
  const bool failed = clearException(env);
  env->DeleteLocalRef(text);
  return failed ? nullptr : static_cast<jclass>(found);
}

jclass JniHelper::loaderFindClass(const char* name) {
  if (const jclass found = loadClass(name)) return found;
  const std::string alternate = mapClassName(name);
  return alternate.empty() ? nullptr : loadClass(alternate.c_str());
}

std::string JniHelper::jstring2string(jstring text) { return jstring2string(getEnv(), text); }

std::string JniHelper::jstring2string(JNIEnv* env, jstring text) {
  return env ? engine::java::toText(env, text) : "";
}

std::string JniHelper::map2String(const TextMap& map) {
  std::string result;
  for (const auto& [key, value] : map) result += key + "=" + value + ",";
  if (!result.empty()) result.pop_back();
  return result;
}

jobject JniHelper::map2HashMap(const TextMap& map) {
  JNIEnv* env = getEnv();
  const jclass hashMap = env ? loadClass("java/util/HashMap") : nullptr;
  if (!hashMap) return nullptr;
  const jobject result = engine::java::toJava(env, hashMap, map);
  env->DeleteLocalRef(hashMap);
  return result;
}

JniHelper::TextMap JniHelper::hashMap2Map(jobject map) {
  JNIEnv* env = getEnv();
  return env ? engine::java::toTextMap(env, map) : TextMap();
}

JniHelper::TextMap JniHelper::hashMap2Map(jobject map, const std::vector<std::string>& keys) {
  const TextMap all = hashMap2Map(map);
  TextMap result;
  for (const std::string& key : keys) {
    if (const auto found = all.find(key); found != all.end()) result.insert(*found);
  }
  return result;
}

}  // namespace pelora
