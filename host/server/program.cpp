/*
 * Finds the program's folder through Linux's /proc, installs its loose assets as the file source
 * and returns options pointing there.
 */
#include "host/server/program.h"

#include <filesystem>

#include "engine/files/file_source.h"

namespace host {

ServerOptions optionsOfProgram() {
  const std::string folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "server/";
  engine::setFileSource(engine::looseFiles(folder, {folder + "assets/"}));
  return {.operatorFile = folder + "operator/operator.jsonc", .neighbours = true};
}

}  // namespace host
