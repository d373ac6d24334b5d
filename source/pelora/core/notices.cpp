/*
 * Opens the channel's notice through the static Java method openNotice, once the channel service
 * gives a headline. Until that service has filled in its operation, the headline is empty and
 * nothing opens.
 */
#include "source/pelora/core/notices.h"

#include "engine/java/environment.h"
#include "source/pelora/core/java_call.h"
#include "source/pelora/core/jni_helper.h"
#include "source/pelora/core/sdk_services.h"

namespace pelora {

std::string getNoticeHeadline() { return sdkServices().channel.headline(); }

int openNotice() {
  if (getNoticeHeadline().empty()) return 0;
  JNIEnv* env = JniHelper::getEnv();
  if (!env) return 0;
  const jclass core = JniHelper::envfindClass(env, coreClass);
  if (!core) return 0;
  engine::java::callStatic(env, core, "openNotice");
  env->DeleteLocalRef(core);
  return 1;
}

}  // namespace pelora
