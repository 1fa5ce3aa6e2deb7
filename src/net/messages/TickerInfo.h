#pragma once
// A line of news that any reply may bring.
#include "Message.h"

namespace Orrery::Network {

struct TickerInfo {
  RECORD(TickerInfo, NoBase)
  FIELD(message, std::string);
  FIELD(iconFileName, std::string);
  RECORD_END
};

}
