#pragma once
// The help as the built world tells it: "help.json" beside its files, line by line.
#include "Content.h"

namespace Server {

struct HelpLine {
  RECORD(HelpLine, Engine::NoBase)
  FIELD(topic, std::string);                   // HelpClientMaster's category
  FIELD(title, std::string);                   // begins a part; the first one names the topic
  FIELD(picture, std::string);                 // below the content
  FIELD(text, std::string);
  RECORD_END
};

struct HelpPlan {
  RECORD(HelpPlan, Engine::NoBase)
  FIELD(lines, std::vector<HelpLine>);
  FIELD(rulePages, Engine::OrderedMap<int32_t, int32_t>);      // of each event's rules
  RECORD_END

  static HelpPlan Read(const Content& content) { return content.ReadAs<HelpPlan>("help.json"); }
};

}
