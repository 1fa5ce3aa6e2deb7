#pragma once
#include "Format.h"
#include "MessageID.h"

namespace MessageManager {

// Reads the texts, for layouts too. Until then every text is "OK". Throws with file and line what is wrong in them.
void Initialize(const std::string& file = "src/foundation/text/Messages.toml");
bool IsReady();
void SetIsReady(bool ready);

std::string_view GetRawMessage(MessageID id);
// With its placeholders filled in; FormatError when there are more of them than arguments.
template<class... Args> std::string GetMessage(MessageID id, const Args&... args) { return Format(GetRawMessage(id), args...); }

}
