#pragma once
// One request and its answer, however they travelled.
#include "engine/core/Bytes.h"
#include "engine/core/TypeInfo.h"
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace Server {

struct Field {
  std::string name, value;
};

struct Request {
  std::string path;                      // without the first "/" and the query
  std::vector<Field> fields;             // of the form, else of the query, in their order
  Engine::Bytes file;                    // sent along
  std::string fault;                     // asked for by a header
  std::string address;                   // under which the client reached this server, ends in "/"
  std::string from;                      // the other machine's address; empty: this one

  const std::string* Find(std::string_view name) const;
  std::string Text(std::string_view name) const;         // empty when there is none
};

// How an answer goes wrong, for tests and for trying out what the player sees then.
enum class Fault {
  None,
  Lost,        // acts, but the answer never arrives
  Status,      // an HTTP status, without acting
  Short,       // the connection ends in the middle of the body
  WrongBytes,  // one byte of the body is another one
  Signature,   // a reply signed with a wrong key
  Stall,       // silence
  Closed,      // closed for maintenance
  TooOld,      // only newer games are answered
  Withdrawn,   // there is something new, and in it a file less
  NoLength,    // the body's length is not announced
};

struct Reply {
  int status = 200;
  std::string type = "application/json";
  std::string body;
  Fault fault = Fault::None;
};

// What a request says, in the fields of a record. The name of the first one that is not what it should be: text where a
// number belongs, or more than anybody sends; empty when all are well. A field that is not there keeps its value.
std::string ReadFields(const Request& request, const Engine::RecordInfo& type, void* record);

// "a=1&b%5B%5D=2" and the parts of a multipart form.
std::vector<Field> ParseQuery(std::string_view text);
bool ParseMultipart(std::string_view body, std::string_view contentType, Request& request);

}
