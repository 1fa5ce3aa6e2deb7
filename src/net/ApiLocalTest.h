#pragma once
// Answers out of files, for work on a screen whose server operation does not exist yet. The game itself always asks the server.
#include "ResponseTop.h"

namespace Orrery::Network {

inline std::string localAnswers = "src/";        // where ApiTest/ lies
std::optional<std::string> ReadLocalAnswer(const std::string& relativePath);

template<class T> struct ApiLocalTest {
  // The model from the file `relativePath`, its envelope from the one whose name goes on with "-top". Either may be missing.
  static std::pair<std::optional<T>, std::unique_ptr<ResponseTop<T>>> GetDebugResponse(const std::string& relativePath) {
    auto text = ReadLocalAnswer(relativePath + ".json");
    if (!text) return {};
    auto top = ReadLocalAnswer(relativePath + "-top.json");
    return {Engine::Json::Parse<T>(*text), top ? ResponseTop<T>::Parse(std::move(*top)) : nullptr};
  }
};

}
