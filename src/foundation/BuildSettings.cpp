/*
 * Holds one set of build settings for the whole process. Load reads and parses a file, Use checks
 * the values and stores them, and Get hands out a reference to the stored set, loading the default
 * file if there is none.
 */
#include "BuildSettings.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"
#include "engine/json/Json.h"
#include <optional>
#include <stdexcept>

namespace Orrery {

static std::optional<BuildSettings> loaded;

const BuildSettings& BuildSettings::Get() {
  if (!loaded) Load("pomoro.json");
  return *loaded;
}

void BuildSettings::Load(const std::string& path) {
  auto text = Engine::Files::ReadText(path);
  if (!text) throw std::runtime_error("no settings at " + path);
  auto settings = Engine::Json::Parse<BuildSettings>(*text);
  if (!settings) throw std::runtime_error(path + " is no JSON document");
  Use(std::move(*settings));
}

void BuildSettings::Use(BuildSettings settings) {
  auto check = [&](bool good, const char* name) {
    if (!good) throw std::runtime_error(std::string("build settings: ") + name + " is missing or has a wrong length");
  };
  check(settings.serverUrl.ends_with('/'), "serverUrl");
  check(!settings.signingKey.empty(), "signingKey");
  check(settings.accountKey.size() == 24, "accountKey");
  check(settings.fileKey.size() == 16, "fileKey");
  check(settings.fileKey2.size() == 16, "fileKey2");
  check(settings.fileNameKey.size() == 16, "fileNameKey");
  // Takes 32 digits for the 16 bytes; text that cannot be decoded gives no value and fails the
  // check as well.
  auto mask = Engine::FromHex(settings.fileKey2Mask);
  check(mask && mask->size() == 16, "fileKey2Mask");
  // Stored only after every check has passed, so a throw leaves earlier settings in place.
  loaded = std::move(settings);
}

}
