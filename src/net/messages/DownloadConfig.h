#pragma once
#include "engine/core/Enumeration.h"
#include "engine/core/Record.h"
#include <string>

namespace NetworkModel {

ENUMERATION(DownloadType, int32_t, Difference = 0, Tutorial = 1, Repair = 2)

// Where the content files lie. The texts are joined as they are.
struct DownloadConfig {
  RECORD(DownloadConfig, Engine::NoBase)
  FIELD(baseUrl, std::string);
  FIELD(resource, std::string);
  FIELD(imagePath, std::string);
  RECORD_END
};

}
