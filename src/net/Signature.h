#pragma once
// Signatures of requests and replies, and the cipher of account texts. Keys come from the settings, and never reach a log.
#include "engine/crypt/Digest.h"
#include <string>

namespace Orrery::Network::NetworkUtil {

// Percent escapes for everything but letters, digits and -._~
std::string EscapeRfc3986(std::string_view text);

// HMAC-SHA1 over the escaped text, as escaped Base64.
std::string MakeSignature(std::string_view key, std::string_view data);
Engine::Hmac GetHMACSHA1(std::string_view key);
std::string MakeSignature(Engine::Hmac& hmac, std::string_view data);

// The same for a text that comes in pieces.
class Signer {
public:
  explicit Signer(Engine::Hmac& hmac) : hmac(hmac) {}
  void Add(std::string_view piece);
  std::string Finish();

private:
  void Flush();
  Engine::Hmac& hmac;
  size_t used = 0;
  char escaped[3 * 8192 + 8];
};

// Triple-DES in CBC mode; `key` of 24 characters, `iv` and `encryptedText` in hexadecimal digits. Throws when they are not that.
std::string DecryptByTripleDES(std::string_view key, std::string_view iv, std::string_view encryptedText);

}
