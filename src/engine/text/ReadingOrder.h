#pragma once
#include <string>
#include <string_view>

namespace Engine {

// A key for the order of a Japanese index: か before が, ひらがな with カタカナ. Keys compare as plain strings. Main thread.
std::string ReadingOrder(std::string_view text);

}
