#pragma once

#include <string>

#include "source/pelora/ad/ad_types.h"
#include "source/pelora/core/log.h"

// A line of the ad engine's log, in the manner of printf.
#define AD_LOG(...) ::pelora::logWithTag(::pelora::ad::adLogTag, __VA_ARGS__)

namespace pelora::ad {

// JSON as it may be logged: the value of every "appkey" is a network's credential.
std::string maskAppKeys(std::string json);

}  // namespace pelora::ad
