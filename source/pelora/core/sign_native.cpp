/*
 * Carries a Java text and number into generateSign() and returns the result as a Java string. Java
 * finds the function by its exported name, which must match class and method.
 */
#include <jni.h>

#include "engine/java/environment.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/signing.h"

extern "C" JNIEXPORT jstring JNICALL Java_com_google_extra_platform_Utils_generateSign(JNIEnv* env, jobject,
                                                                                       jstring text,
                                                                                       jint number) {
  return engine::java::toJava(env,
                              pelora::generateSign(pelora::JniHelper::jstring2string(env, text), number));
}
