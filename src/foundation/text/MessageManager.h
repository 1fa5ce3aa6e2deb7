#pragma once
#include "Format.h"
#include "MessageID.h"

namespace MessageManager {

// Reads the table: {"json": [texts in the order of their ids]}. Until then every text is "OK".
void Initialize(std::string_view defaultData);
std::string DefaultData();                    // the game's own texts in that form
bool IsReady();
void SetIsReady(bool ready);

std::string_view GetRawMessage(MessageID id);
// With its placeholders filled in; FormatError when there are more of them than arguments.
template<class... Args> std::string GetMessage(MessageID id, const Args&... args) { return Format(GetRawMessage(id), args...); }

}
