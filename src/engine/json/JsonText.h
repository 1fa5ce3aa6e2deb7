#pragma once
// How numbers and strings stand in JSON text: shared by reader and writer.
#include <string>
#include <string_view>

namespace Engine::JsonText {

// 15 significant digits, or 17 when 15 do not read back (float: 7 or 9). Large and small ones as 1E+16, 1E-05.
std::string Number(double number);
std::string Number(float number);
// Always 15 significant digits (float: 7).
std::string GeneralNumber(double number);
std::string GeneralNumber(float number);

bool IsText(std::string_view bytes);             // nothing but whole characters
// Between double quotes, with escapes. What is no text is marked by U+FFFD: it would make all the rest unreadable.
void AppendString(std::string& out, std::string_view text, bool unicodeEscapes);
// The text that stands between two double quotes; escapes that name no character become U+FFFD.
void AppendUnescaped(std::string& out, std::string_view raw);

}
