#pragma once
// Answers that go wrong on demand. Tests call Add; a running server also reads a file, one fault a line:
//
//   PATH KIND [TIMES]      home lost · content/resource/a/b.png 503 3 · live/result signature · * stall
//
// and a request may ask for its own with the header "X-Fault: KIND".
#include "Request.h"
#include <string>
#include <vector>

namespace Server {

struct Planned {
  Fault fault = Fault::None;
  int status = 500;                             // of Fault::Status
};

class FaultPlan {
public:
  // Of the next `times` requests to the path, after `skip` sound ones. "*" stands for any run of characters.
  void Add(std::string path, Fault fault, int times = 1, int status = 500, int skip = 0);
  void Clear() { entries.clear(); }
  Planned Take(const Request& request);         // what happens to this one
  void Watch(std::string file);                 // read anew whenever it changes

private:
  struct Entry {
    std::string path;
    Planned planned;
    int times, skip;
  };
  void ReadFile();
  std::vector<Entry> entries;
  std::string file, seen;
};

std::optional<Planned> ParseFault(std::string_view kind);

}
