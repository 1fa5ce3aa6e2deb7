#pragma once
// The server's side of the signatures: made from what arrived and from what goes out, not from the client's code.
#include "Request.h"
#include "engine/json/Json.h"

namespace Server {

// Whether the request's "sig" holds. A list without elements leaves no trace in a form, yet it is signed: `takes` knows
// which ones there are.
bool IsSigned(const Request& request, std::string_view key, const Engine::RecordInfo* takes = nullptr);

// The "sig" of a reply's top-level members.
std::string SignReply(std::string_view path, const Engine::Json& reply, std::string_view key);

}
