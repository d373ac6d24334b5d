/*
 * Gives the language as a short code, where one set by hand goes before the system's, and turns
 * the screen saver off and on.
 */
#include "engine/app/device.h"

#include <SDL.h>

namespace engine {
namespace {

std::string& chosenLanguage() {
  static auto* code = new std::string;
  return *code;
}

}  // namespace

std::string languageCode() {
  if (!chosenLanguage().empty()) return chosenLanguage();
  std::string code = "en";
  // SDL lists the most preferred language first; without a list "en" stays.
  if (SDL_Locale* locales = SDL_GetPreferredLocales()) {
    if (locales->language) code = std::string(locales->language).substr(0, 2);
    SDL_free(locales);
  }
  return code;
}

void setLanguageCode(const std::string& code) { chosenLanguage() = code; }

void keepScreenOn(bool on) {
  if (on) {
    SDL_DisableScreenSaver();
  } else {
    SDL_EnableScreenSaver();
  }
}

}  // namespace engine
