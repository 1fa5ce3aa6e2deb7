#pragma once
// Addresses and keys of a build. They stand in one file, pomoro.json, and nowhere in the code; the game, its server
// and the world builder must use the same ones. Never log them.
#include "engine/core/OrderedMap.h"
#include "engine/core/Record.h"
#include <string>

namespace Orrery {

struct BuildSettings {
  RECORD(BuildSettings, Engine::NoBase)
  FIELD(serverUrl, std::string);       // ends in "/"
  FIELD(signingKey, std::string);      // of requests before the account is known
  FIELD(accountKey, std::string);      // 24 characters: enciphers the account's secret on its way
  FIELD(fileKey, std::string);         // 16 characters each
  FIELD(fileKey2, std::string);
  FIELD(fileKey2Mask, std::string);    // 16 bytes in hexadecimal digits
  FIELD(fileNameKey, std::string);
  FIELD(replayKey, std::string);       // marks whose replay a file is
  FIELD(attributionTokens, Engine::OrderedMap<std::string, std::string>);  // of the attribution service, by "kind.code"; may be empty
  RECORD_END

  // Those of pomoro.json in the working directory, unless others were loaded before. Throws when they are not usable.
  static const BuildSettings& Get();
  static void Load(const std::string& path);
  static void Use(BuildSettings settings);
};

}
