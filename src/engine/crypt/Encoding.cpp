/*
 * Turns bytes into Base64, hexadecimal and percent-escaped text and back, and packs and unpacks
 * LZ4 blocks. Base64 and hexadecimal are read strictly, through a table or a digit function that
 * marks foreign characters with -1, and bad input gives none. Unescaping a URL is lenient and
 * keeps what it cannot read. Unpacking relies on the plain length the caller kept and accepts a
 * block only when it yields exactly that many bytes.
 */
#include "Encoding.h"
#include <array>
#include <climits>
#include <lz4.h>
#include <lz4hc.h>
#include <openssl/evp.h>
#include <stdexcept>

namespace Engine {

std::string ToBase64(ByteView data) {
  // Three bytes make four digits, rounded up to whole groups: 4 bytes give (4 + 2) / 3 * 4 = 8.
  // EVP_EncodeBlock also writes a closing zero, which falls on the string's own terminator.
  std::string text((data.size() + 2) / 3 * 4, '\0');
  if (!data.empty()) EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), data.data(), static_cast<int>(data.size()));
  return text;
}

static constexpr auto base64Values = [] {
  std::array<int8_t, 256> values{};
  // Zero is the value of 'A', so what is no digit needs another mark. '=' has -1 too and is
  // handled apart by the reader.
  values.fill(-1);
  std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
  for (size_t i = 0; i < digits.size(); ++i) values[static_cast<uint8_t>(digits[i])] = static_cast<int8_t>(i);
  return values;
}();

std::optional<Bytes> FromBase64(std::string_view text) {
  Bytes result;
  result.reserve(text.size() / 4 * 3);
  uint32_t group = 0;
  int digits = 0, padding = 0;
  for (char c : text) {
    if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
    auto value = base64Values[static_cast<uint8_t>(c)];
    if (c == '=') {
      // At most two '=' may come, and after the first one no more digits.
      if (++padding > 2) return std::nullopt;
      value = 0;
    } else if (value < 0 || padding) return std::nullopt;
    group = group << 6 | static_cast<uint32_t>(value);
    if (++digits % 4) continue;
    // Each '=' drops one byte from the end of the group. "QQ==" gives the group 0x410000 with a
    // padding of 2, so only the shift by 16 runs and yields 0x41.
    for (int shift = 16; shift >= 8 * padding; shift -= 8) result.push_back(static_cast<uint8_t>(group >> shift));
    group = 0;
  }
  // Digits must come in fours, counting '='; "QQ" alone is refused.
  if (digits % 4) return std::nullopt;
  return result;
}

static std::string Hex(ByteView data, const char* digits) {
  std::string text;
  text.reserve(data.size() * 2);
  for (auto byte : data) {
    text += digits[byte >> 4];
    text += digits[byte & 15];
  }
  return text;
}
std::string ToHex(ByteView data) { return Hex(data, "0123456789abcdef"); }
std::string ToUpperHex(ByteView data) { return Hex(data, "0123456789ABCDEF"); }

// The value of one digit, or -1, which callers must test before they shift it.
static int HexValue(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  if (c >= 'a' && c <= 'f') return c - 'a' + 10;
  if (c >= 'A' && c <= 'F') return c - 'A' + 10;
  return -1;
}

std::optional<Bytes> FromHex(std::string_view text) {
  // Half a byte cannot be read; an empty text is valid and gives empty bytes, not none.
  if (text.size() % 2) return std::nullopt;
  Bytes result;
  result.reserve(text.size() / 2);
  for (size_t i = 0; i < text.size(); i += 2) {
    int high = HexValue(text[i]), low = HexValue(text[i + 1]);
    if (high < 0 || low < 0) return std::nullopt;
    result.push_back(static_cast<uint8_t>(high << 4 | low));
  }
  return result;
}

static constexpr auto unreserved = [] {
  std::array<bool, 256> plain{};
  for (char c : std::string_view("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~"))
    plain[static_cast<uint8_t>(c)] = true;
  return plain;
}();

void EscapeUrl(std::string_view text, std::string& appendTo) {
  for (char c : text) {
    // Through an unsigned type, since a char above 127 may be negative and would index before the
    // table.
    auto byte = static_cast<uint8_t>(c);
    if (unreserved[byte]) {
      appendTo += c;
    } else {
      char escape[3] = {'%', "0123456789ABCDEF"[byte >> 4], "0123456789ABCDEF"[byte & 15]};
      appendTo.append(escape, 3);
    }
  }
}

std::string EscapeUrl(std::string_view text) {
  std::string result;
  result.reserve(text.size() + text.size() / 2);
  EscapeUrl(text, result);
  return result;
}

std::string UnescapeUrl(std::string_view text, bool plusIsSpace) {
  std::string result;
  result.reserve(text.size());
  for (size_t i = 0; i < text.size(); ++i) {
    // An escape that is cut short or has wrong digits stays as it stands: "100%" comes back
    // unchanged.
    if (text[i] == '%' && i + 2 < text.size() && HexValue(text[i + 1]) >= 0 && HexValue(text[i + 2]) >= 0) {
      result += static_cast<char>(HexValue(text[i + 1]) << 4 | HexValue(text[i + 2]));
      // Together with the loop's own step this passes all three characters. The decoded one is not
      // looked at again, so %2B stays a plus even when plusIsSpace is set.
      i += 2;
    } else {
      result += plusIsSpace && text[i] == '+' ? ' ' : text[i];
    }
  }
  return result;
}

Bytes PackLz4(ByteView data) {
  if (data.empty()) return {};
  if (data.size() > LZ4_MAX_INPUT_SIZE) throw std::length_error("too much for one LZ4 block");
  // Room for the worst case, as data that does not shrink comes out slightly longer than it went
  // in.
  Bytes packed(LZ4_compressBound(static_cast<int>(data.size())));
  int size = LZ4_compress_HC(reinterpret_cast<const char*>(data.data()), reinterpret_cast<char*>(packed.data()),
    static_cast<int>(data.size()), static_cast<int>(packed.size()), LZ4HC_CLEVEL_DEFAULT);
  packed.resize(size);
  return packed;
}

std::optional<Bytes> UnpackLz4(ByteView block, size_t plainSize) {
  // A block cannot grow more than 255-fold: a length beyond that is no reason to allocate.
  if (block.size() > INT_MAX || plainSize > INT_MAX || plainSize / 255 > block.size()) return std::nullopt;
  // For a block of 10 bytes the test above lets lengths up to 2804 pass, as 2804 / 255 is 10, and
  // refuses 2805.
  Bytes plain(plainSize);
  char nothing;
  // An empty vector may have no address, so a length of zero gets that of a local byte.
  int size = LZ4_decompress_safe(reinterpret_cast<const char*>(block.data()), plainSize ? reinterpret_cast<char*>(plain.data()) : &nothing,
    static_cast<int>(block.size()), static_cast<int>(plainSize));
  // Negative for a damaged block, and smaller when the block holds less than was promised; both
  // are refused.
  if (size != static_cast<int>(plainSize)) return std::nullopt;
  return plain;
}

}
