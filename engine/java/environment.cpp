/*
 * Gives each thread its JNI environment and carries texts and maps across the border to Java.
 * setVm must come first; after that, environment attaches a thread when needed and remembers the
 * result for it. The conversions take that environment and clear the exceptions that their calls
 * may raise, so that the next JNI call is allowed. LocalFrame bounds the life of local references,
 * which matters most on threads that never return to Java.
 */
#include "engine/java/environment.h"

#include <atomic>

#include "engine/base/log.h"
#include "engine/java/utf16.h"

namespace engine::java {

namespace {

std::atomic<JavaVM*> theVm;

// One for each thread, destroyed when the thread ends. Only a thread attached by environment is
// detached; one that Java had already attached is left as it was.
struct Attachment {
  JNIEnv* env = nullptr;
  bool isOurs = false;
  ~Attachment() {
    if (isOurs) theVm.load()->DetachCurrentThread();
  }
};
thread_local Attachment attachment;

// The id stays usable after the class reference is deleted, as it is valid for as long as the
// class is loaded. Null when the class or the method is missing.
jmethodID methodOf(JNIEnv* env, const char* className, const char* method, const char* signature) {
  const jclass where = env->FindClass(className);
  const jmethodID id = where ? env->GetMethodID(where, method, signature) : nullptr;
  clearException(env);
  env->DeleteLocalRef(where);
  return id;
}

}  // namespace

void setVm(JavaVM* vm) { theVm = vm; }

JNIEnv* environment() {
  if (attachment.env) return attachment.env;
  JavaVM* vm = theVm;
  if (!vm) return nullptr;
  void* env = nullptr;
  if (vm->GetEnv(&env, JNI_VERSION_1_4) == JNI_EDETACHED) {
    attachment.isOurs = vm->AttachCurrentThread(&env, nullptr) == JNI_OK;
    if (!attachment.isOurs) env = nullptr;
  }
  if (!env) log(LogLevel::error, "java", "this thread gets no environment");
  // A failure is stored as null, which is the same as not having asked, so the next call on this
  // thread tries again.
  return attachment.env = static_cast<JNIEnv*>(env);
}

// ExceptionCheck and ExceptionClear are among the few JNI functions that may be called while an
// exception is pending.
bool clearException(JNIEnv* env) {
  if (!env->ExceptionCheck()) return false;
  env->ExceptionClear();
  return true;
}

// Copies UTF-16 units instead of asking JNI for UTF-8, because JNI's modified UTF-8 writes
// characters above U+FFFF as two halves of three bytes each.
std::string toText(JNIEnv* env, jstring text) {
  if (!text) return {};
  std::u16string utf16(env->GetStringLength(text), u'\0');
  env->GetStringRegion(text, 0, static_cast<jsize>(utf16.size()), reinterpret_cast<jchar*>(utf16.data()));
  return toUtf8(utf16);
}

jstring toJava(JNIEnv* env, std::string_view text) {
  const std::u16string utf16 = toUtf16(text);
  const jstring result =
      env->NewString(reinterpret_cast<const jchar*>(utf16.data()), static_cast<jsize>(utf16.size()));
  clearException(env);
  return result;
}

jobject toJava(JNIEnv* env, jclass hashMap, const TextMap& map) {
  const jmethodID create = env->GetMethodID(hashMap, "<init>", "()V");
  clearException(env);
  const jmethodID put =
      env->GetMethodID(hashMap, "put", "(Ljava/lang/Object;Ljava/lang/Object;)Ljava/lang/Object;");
  clearException(env);
  if (!create || !put) return nullptr;

  const jobject result = env->NewObject(hashMap, create);
  if (clearException(env) || !result) return nullptr;
  for (const auto& [key, value] : map) {
    jobject pair[] = {toJava(env, key), toJava(env, value)};
    // put returns the value that the key had before. That is one more local reference, so three
    // are deleted in each round and a long map doesn't fill up the table of references.
    const jobject before = env->CallObjectMethod(result, put, pair[0], pair[1]);
    clearException(env);
    env->DeleteLocalRef(before);
    env->DeleteLocalRef(pair[0]);
    env->DeleteLocalRef(pair[1]);
  }
  return result;
}

// Goes through the interfaces Map, Set and Map.Entry, so any kind of map will do. Keys and values
// are turned into texts by their own toString.
TextMap toTextMap(JNIEnv* env, jobject map) {
  if (!map) return {};
  const LocalFrame frame(env);
  const jmethodID entrySet = methodOf(env, "java/util/Map", "entrySet", "()Ljava/util/Set;");
  const jmethodID toArray = methodOf(env, "java/util/Set", "toArray", "()[Ljava/lang/Object;");
  const jmethodID getKey = methodOf(env, "java/util/Map$Entry", "getKey", "()Ljava/lang/Object;");
  const jmethodID getValue = methodOf(env, "java/util/Map$Entry", "getValue", "()Ljava/lang/Object;");
  const jmethodID toString = methodOf(env, "java/lang/Object", "toString", "()Ljava/lang/String;");

  // The result of a method, or null when it threw.
  const auto ask = [env](jobject object, jmethodID method) {
    // A null object gives null without a call, so that questions can be nested: a null key stays
    // null through toString.
    const jobject answer = object ? env->CallObjectMethod(object, method) : nullptr;
    return clearException(env) ? nullptr : answer;
  };
  const jobject entries = ask(ask(map, entrySet), toArray);
  if (!entries) return {};

  TextMap result;
  const auto list = static_cast<jobjectArray>(entries);
  const jsize size = env->GetArrayLength(list);
  for (jsize i = 0; i < size; ++i) {
    // A frame for each entry: up to five references are made in a round, and they go before the
    // next one.
    const LocalFrame inner(env);
    const jobject entry = env->GetObjectArrayElement(list, i);
    clearException(env);
    const jobject key = ask(ask(entry, getKey), toString);
    const jobject value = ask(ask(entry, getValue), toString);
    if (key && value)
      result.emplace(toText(env, static_cast<jstring>(key)), toText(env, static_cast<jstring>(value)));
  }
  return result;
}

// Room for 16 references is asked for; more may still be made. When the push fails, its exception
// is cleared and the destructor pops nothing, since that would close the frame of somebody further
// out.
LocalFrame::LocalFrame(JNIEnv* env) : env_(env), isOpen_(env->PushLocalFrame(16) == 0) {
  clearException(env);
}

LocalFrame::~LocalFrame() {
  if (isOpen_) env_->PopLocalFrame(nullptr);
}

}  // namespace engine::java
