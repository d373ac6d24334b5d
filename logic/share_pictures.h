#pragma once

#include <string>

#include "net/proto_base.h"

// The file in the writable folder that holds one of the server's pictures for sharing.
inline std::string sharePictureName(const std::string& url) { return proto::md5str(url) + ".png"; }
