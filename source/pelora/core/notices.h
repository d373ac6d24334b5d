#pragma once

#include <string>

namespace pelora {

// The notice of the channel configuration: its headline, "" when there is none, and its page,
// which the Java side shows. 1 when Java was asked to, 0 when there is no headline or no Java.
std::string getNoticeHeadline();
int openNotice();

}  // namespace pelora
