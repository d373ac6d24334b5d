/*
 * Passes the app's launch and its changes between foreground and background to the SDK's Java
 * side, naming classes and methods as text; at launch the core's init goes first.
 */
#include "host/phone/phone.h"
#include "source/pelora/core/java_call.h"

namespace host {

using pelora::callJava;
using pelora::coreClass;

void appHasLaunched() {
  callJava(coreClass, "init");
  setAppActive(true);
  callJava("com/quimbel/track/TrackManagerNative", "init");
  callJava("com/quimbel/core/kinetic/jni/ADNative", "setAutoCheckFlag", {true});
  callJava(coreClass, "nativeInitNetMMC");
  callJava(coreClass, "nativeUpdateXYXCfg");
}

void setAppActive(bool isActive) { callJava(coreClass, "nativeSetActive", {isActive ? 1 : 0}); }

}  // namespace host
