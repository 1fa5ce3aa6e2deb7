/*
 * Signs text with HMAC-SHA1 and deciphers Triple-DES texts. A signature passes through Signer,
 * which escapes the pieces into a fixed buffer, hands that to the HMAC whenever it is full, and
 * escapes the Base64 of the digest at the end. How a text is cut into pieces does not change its
 * signature. The HMAC is only borrowed and must outlive its signer.
 */
#include "Signature.h"
#include "engine/crypt/Cipher.h"
#include "engine/crypt/Encoding.h"
#include <array>
#include <cstring>
#include <stdexcept>

namespace Orrery::Network::NetworkUtil {

std::string EscapeRfc3986(std::string_view text) { return Engine::EscapeUrl(text); }

Engine::Hmac GetHMACSHA1(std::string_view key) { return Engine::Hmac(Engine::DigestKind::Sha1, key); }

std::string MakeSignature(std::string_view key, std::string_view data) {
  auto hmac = GetHMACSHA1(key);
  return MakeSignature(hmac, data);
}

std::string MakeSignature(Engine::Hmac& hmac, std::string_view data) {
  Signer signer(hmac);
  signer.Add(data);
  return signer.Finish();
}

// What each byte becomes: up to three characters and, in the highest byte, their number.
static constexpr auto escapes = [] {
  std::array<uint32_t, 256> table{};
  for (int byte = 0; byte < 256; ++byte) {
    char c = static_cast<char>(byte);
    bool plain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || std::string_view("-._~").contains(c);
    // The lowest byte is the first character, as memcpy in Add needs on a little-endian machine. A
    // space, 0x20, becomes 0x03303225: the bytes of "%20", then the number 3.
    if (plain) table[byte] = 1u << 24 | byte;
    else table[byte] = 3u << 24 | "0123456789ABCDEF"[byte & 15] << 16 | "0123456789ABCDEF"[byte >> 4] << 8 | '%';
  }
  return table;
}();

void Signer::Add(std::string_view piece) {
  while (!piece.empty()) {
    // Reckons with three characters for each byte, so an empty buffer takes 8192. The 8 spare
    // bytes catch the fourth byte that each memcpy writes past its escape.
    auto room = (sizeof escaped - 8 - used) / 3;
    if (room == 0) {
      Flush();
      continue;
    }
    auto part = piece.substr(0, room);
    char* out = escaped + used;
    for (char c : part) {
      uint32_t escape = escapes[static_cast<uint8_t>(c)];
      std::memcpy(out, &escape, 4);
      out += escape >> 24;
    }
    used = out - escaped;
    piece.remove_prefix(part.size());
  }
}

void Signer::Flush() {
  hmac.Add(std::string_view(escaped, used));
  used = 0;
}

std::string Signer::Finish() {
  Flush();
  // The 20 bytes of SHA-1 give 28 characters of Base64 ending in "=", so a signature ends in
  // "%3D".
  return EscapeRfc3986(Engine::ToBase64(hmac.Finish()));
}

std::string DecryptByTripleDES(std::string_view key, std::string_view iv, std::string_view encryptedText) {
  using namespace Engine;
  auto vector = FromHex(iv), data = FromHex(encryptedText);
  std::optional<Bytes> plain;
  if (vector && data) plain = Decrypt(CipherKind::TripleDes, AsBytes(key), *vector, *data, Padding::None);
  if (!plain) throw std::invalid_argument("an enciphered text that cannot be read");
  std::string text;
  for (auto byte : *plain)
    if (byte >= 0x20 && byte != 0x7F) text += static_cast<char>(byte < 0x80 ? byte : '?');
  return text;
}

}
