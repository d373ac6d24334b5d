#include "host/jvm/jvm.h"

#include <clocale>

// In a build with sanitizers: Java handles some of the faults itself for which they would end the
// program, and never frees all that it takes. The rest keeps the sanitizer from touching hundreds of
// megabytes in each of the many short runs of the tests.
extern "C" JNIEXPORT const char* __asan_default_options() {
  return "handle_segv=0:detect_leaks=0:"
         "quarantine_size_mb=64:max_uar_stack_size_log=17:allocator_release_to_os_interval_ms=-1";
}

namespace host {

JavaVM* startJava(const std::string& classPath, std::vector<std::string> options) {
  options.push_back("-Djava.class.path=" + classPath);
  options.push_back("-Xrs");  // Ctrl+C belongs to the program
  // Java has little to do here, so it is set up for a quick start.
  options.insert(options.end(), {"-XX:+UseSerialGC", "-XX:TieredStopAtLevel=1", "-XX:-UsePerfData",
                                 "-XX:+UnlockDiagnosticVMOptions", "-XX:ArchiveRelocationMode=0"});
  std::vector<JavaVMOption> list;
  for (std::string& option : options) list.push_back({option.data(), nullptr});

  JavaVMInitArgs arguments = {};
  arguments.version = JNI_VERSION_1_8;
  arguments.nOptions = static_cast<jint>(list.size());
  arguments.options = list.data();
  JavaVM* vm = nullptr;
  void* env = nullptr;
  const bool isStarted = JNI_CreateJavaVM(&vm, &env, &arguments) == JNI_OK;
  // Java takes over the user's locale, in which a number may have a comma. Ours all have a point.
  std::setlocale(LC_NUMERIC, "C");
  return isStarted ? vm : nullptr;
}

bool loadLibrary(JavaVM* vm, const std::string& path) {
  void* found = nullptr;
  if (vm->GetEnv(&found, JNI_VERSION_1_8) != JNI_OK) return false;
  auto* env = static_cast<JNIEnv*>(found);
  const jclass phone = env->FindClass("phone/Phone");
  const jmethodID load = phone ? env->GetStaticMethodID(phone, "load", "(Ljava/lang/String;)V") : nullptr;
  if (load) {
    const jstring text = env->NewStringUTF(path.c_str());
    env->CallStaticVoidMethod(phone, load, text);
    env->DeleteLocalRef(text);
  }
  env->DeleteLocalRef(phone);
  if (!env->ExceptionCheck()) return true;
  env->ExceptionDescribe();
  env->ExceptionClear();
  return false;
}

}  // namespace host
