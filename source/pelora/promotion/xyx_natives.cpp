// What the Java side's own promotion views call. Their class has only this one name.

#include <jni.h>

#include "engine/java/environment.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/promotion/xyx_manager.h"

using pelora::JniHelper;
using pelora::XYXManager;

extern "C" JNIEXPORT void JNICALL Java_com_pelora_xyx_XYXNative_init(JNIEnv*, jclass) {
  XYXManager::getInstance()->init();
}

extern "C" JNIEXPORT void JNICALL Java_com_pelora_xyx_XYXNative_exposure(JNIEnv* env, jclass,
                                                                         jstring reportUrl,
                                                                         jstring itemPath) {
  // The Java strings are converted here, on the calling thread: env and the local references are
  // not valid on the pool thread that sends the report.
  XYXManager::exposure(JniHelper::jstring2string(env, reportUrl), JniHelper::jstring2string(env, itemPath));
}

extern "C" JNIEXPORT jstring JNICALL Java_com_pelora_xyx_XYXNative_nativeGetConfigString(JNIEnv* env,
                                                                                         jclass) {
  // Must come first, as getXYXConfig() gives null before it and the result is dereferenced at
  // once. Repeated calls don't read the files again.
  XYXManager::getInstance()->init();
  const pelora::XYXConfig& config = *XYXManager::getInstance()->getXYXConfig();
  // A configuration that failed to parse still holds its text; Java gets "" instead of that.
  return engine::java::toJava(env, config.loaded ? config.getConfigString() : "");
}
