#pragma once

#include <string>

namespace pelora {

// Whether the page was opened. The SDK has no such view on this platform.
inline bool openWebView(const std::string& /*url*/) { return false; }

}  // namespace pelora
