#pragma once
// Bytes as text and back: Base64, hexadecimal digits, percent escapes; and LZ4 blocks.
#include "../core/Bytes.h"
#include <optional>
#include <string>

namespace Engine {

std::string ToBase64(ByteView data);
std::optional<Bytes> FromBase64(std::string_view text);   // white space is skipped, anything else must be right

std::string ToHex(ByteView data);
std::string ToUpperHex(ByteView data);
std::optional<Bytes> FromHex(std::string_view text);      // either letter case

// Everything but letters, digits and -._~ as %XX (RFC 3986).
std::string EscapeUrl(std::string_view text);
void EscapeUrl(std::string_view text, std::string& appendTo);
std::string UnescapeUrl(std::string_view text, bool plusIsSpace = false);

// One LZ4 block, packed by the slow and tight encoder. The caller keeps the plain length.
Bytes PackLz4(ByteView data);
std::optional<Bytes> UnpackLz4(ByteView block, size_t plainSize);

}
