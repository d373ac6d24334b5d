#pragma once

#include <string>

namespace pelora {

// Pages and messages that the app's Java side shows. Without Java nothing happens.
bool openUserAgreement();                // what Java answers
void openProtocol();                     // the privacy page
void makeText(const std::string& text);  // a toast

// Whether the player accepted the agreement: kept in the preferences, and never taken back.
bool isUserAgreementAccepted();
void setUserAgreementAccepted();

}  // namespace pelora
