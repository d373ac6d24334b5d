/*
 * Forwards three calls to the core's Java class, and keeps the player's consent as one boolean in
 * the preferences, which reads as not given until it has been stored.
 */
#include "source/pelora/core/user_agreement.h"

#include "source/pelora/core/java_call.h"
#include "source/pelora/core/preferences.h"

namespace pelora {

namespace {
constexpr const char* acceptedKey = "UserAgreementAccept";
}

bool openUserAgreement() { return callJava<bool>(coreClass, "openUserAgreement"); }
void openProtocol() { callJava(coreClass, "openProtocol"); }
void makeText(const std::string& text) { callJava(coreClass, "makeText", {text}); }

bool isUserAgreementAccepted() { return Preferences::getInstance()->getValue<bool>(acceptedKey, false); }

void setUserAgreementAccepted() {
  Preferences* preferences = Preferences::getInstance();
  preferences->setValue<bool>(acceptedKey, true);
  // Saved right here, so the consent doesn't depend on some later save.
  preferences->save();
}

}  // namespace pelora
