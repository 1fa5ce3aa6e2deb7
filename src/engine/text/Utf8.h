/*
 * Decodes, encodes, steps through, trims and counts characters in byte strings. The functions keep
 * no state: a position is handed in and comes back moved.
 */
#pragma once
// Walking over UTF-8 text. Bytes that form no character come out as U+FFFD, one at a time, so nothing is ever skipped over.
#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

inline constexpr char32_t notACharacter = 0xfffd;

// The character at `position`, which moves behind it.
inline char32_t NextCharacter(std::string_view text, size_t& position) {
  // Needs position < text.size(). It moves one byte here, and further only once all checks have
  // passed.
  auto lead = static_cast<uint8_t>(text[position++]);
  if (lead < 0x80) return lead;
  int more = lead >= 0xf0 ? 3 : lead >= 0xe0 ? 2 : 1;
  if (lead < 0xc2 || lead > 0xf4 || position + more > text.size()) return notACharacter;
  // Leaves the lead's own bits: five, four or three when one, two or three bytes follow. "é", 0xc3
  // 0xa9, gives 3, then 3 << 6 | 0x29 = 0xe9.
  char32_t character = lead & (0x3f >> more);
  for (int i = 0; i < more; ++i) {
    auto byte = static_cast<uint8_t>(text[position + i]);
    if ((byte & 0xc0) != 0x80) return notACharacter;
    character = character << 6 | (byte & 0x3f);
  }
  // Refuses values written with more bytes than they need, such as 0xe0 0x80 0x80, along with
  // surrogates and anything past 0x10ffff.
  constexpr char32_t least[] = {0, 0x80, 0x800, 0x10000};
  if (character < least[more] || character > 0x10ffff || (character >= 0xd800 && character < 0xe000)) return notACharacter;
  position += more;
  return character;
}

// Steps back over bytes of the form 10xxxxxx to the one before them; at 0 it stays.
inline size_t PreviousPosition(std::string_view text, size_t position) {
  while (position > 0 && (static_cast<uint8_t>(text[--position]) & 0xc0) == 0x80) {}
  return position;
}

// Writes the value as given, without asking whether it is a valid character.
inline void AppendCharacter(std::string& text, char32_t character) {
  if (character < 0x80) text += static_cast<char>(character);
  else if (character < 0x800) (text += static_cast<char>(0xc0 | character >> 6)) += static_cast<char>(0x80 | (character & 0x3f));
  else if (character < 0x10000) {
    text += static_cast<char>(0xe0 | character >> 12);
    text += static_cast<char>(0x80 | (character >> 6 & 0x3f));
    text += static_cast<char>(0x80 | (character & 0x3f));
  } else {
    text += static_cast<char>(0xf0 | character >> 18);
    text += static_cast<char>(0x80 | (character >> 12 & 0x3f));
    text += static_cast<char>(0x80 | (character >> 6 & 0x3f));
    text += static_cast<char>(0x80 | (character & 0x3f));
  }
}

// Without the blanks and line ends around it.
inline std::string_view Trim(std::string_view text) {
  constexpr std::string_view blank = " \t\r\n";
  auto first = text.find_first_not_of(blank);
  return first == text.npos ? std::string_view{} : text.substr(first, text.find_last_not_of(blank) - first + 1);
}

inline size_t CountCharacters(std::string_view text) {
  size_t count = 0;
  for (size_t position = 0; position < text.size(); ++count) NextCharacter(text, position);
  return count;
}

}
