#pragma once

#include <memory>

#include "engine/files/file_source.h"

namespace pelora {

// The SDK's file layer as the engine's source of files, so that the engine and the game see the
// mounted packages too. For engine::setFileSource, once the SDK can tell its folders.
std::shared_ptr<engine::FileSource> engineFiles();

}  // namespace pelora
