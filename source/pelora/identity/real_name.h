#pragma once

#include <string>

// The identity check, of which the Java side makes its limits for minors. An age is a text, and "0"
// when the service tells none or can't be reached.
namespace pelora::realname {

// Both block for one request.
std::string checkCardID();  // the age that the service holds for this device
std::string certification(const std::string& name, const std::string& cardid);

std::string getCommonParams();  // how every request begins
std::string parseAge(const std::string& reply);

}  // namespace pelora::realname
