// The methods that the app's activity declares and leaves to this library. Java calls them on
// threads of its own.
#include <jni.h>

#include <utility>

#include "engine/base/post.h"
#include "engine/java/environment.h"
#include "framework/activity_reports.h"
#include "framework/call_helper.h"

ActivityReports& activityReports() {
  static ActivityReports reports;
  return reports;
}

namespace {

// Only the member pointer crosses threads. The receiver is looked up when the posted function
// runs, so one that was set in the meantime is still called, and an empty one is skipped.
void report(std::function<void()> ActivityReports::*receiver) {
  engine::post([receiver] {
    if (const auto& receive = activityReports().*receiver) receive();
  });
}

void report(std::function<void(const std::string&)> ActivityReports::*receiver, std::string text) {
  engine::post([receiver, text = std::move(text)] {
    if (const auto& receive = activityReports().*receiver) receive(text);
  });
}

}  // namespace

// Java finds these functions by their exported names, which spell out package, class and method.
// Renaming either side alone breaks the link.
#define ACTIVITY_NATIVE(name) extern "C" JNIEXPORT void JNICALL Java_com_quimbel_game_GameActivity_##name

ACTIVITY_NATIVE(nativektplayshow)(JNIEnv*, jclass) { report(&ActivityReports::communityShown); }
ACTIVITY_NATIVE(nativektplayhide)(JNIEnv*, jclass) { report(&ActivityReports::communityHidden); }
ACTIVITY_NATIVE(nativektplayshowtip)(JNIEnv*, jclass) { report(&ActivityReports::communityTipShown); }
ACTIVITY_NATIVE(nativektplayhidetip)(JNIEnv*, jclass) { report(&ActivityReports::communityTipHidden); }
ACTIVITY_NATIVE(setIsAli)(JNIEnv*, jclass) { report(&ActivityReports::aliChannel); }

// The text is converted before posting, because env and the jstring are valid only on this thread
// and during this call.
ACTIVITY_NATIVE(nativektplayreward)(JNIEnv* env, jclass, jstring items) {
  report(&ActivityReports::communityReward, engine::java::toText(env, items));
}
ACTIVITY_NATIVE(setUserId)(JNIEnv* env, jclass, jstring id) {
  report(&ActivityReports::boundUserId, engine::java::toText(env, id));
}

ACTIVITY_NATIVE(umengShareSucc)(JNIEnv*, jclass, jint result) {
  // Only 1 counts as success; 0, 2 or any other result reaches the waiting share callback as a
  // failure.
  engine::post([success = result == 1] { CallHelper::umShareNotify(success); });
}
