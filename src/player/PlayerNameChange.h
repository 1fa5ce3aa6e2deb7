#pragma once
#include <functional>
#include <string>

// Asks for another name; whoever asked sends it.
namespace PlayerNameChangePopupCreator {
inline constexpr int MaxNameLength = 12;
void CreateInstance(std::string name, std::function<void(std::string)> onChange);
}
