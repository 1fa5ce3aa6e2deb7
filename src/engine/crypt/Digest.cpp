/*
 * Wraps OpenSSL's digests and HMAC in objects that take data piece by piece, with one-call helpers
 * built on top of them. Data goes in through Add, and Finish hands out the result and readies the
 * same context for the next text. A failing OpenSSL call becomes an exception through one shared
 * check. Password stretching and a comparison of secrets stand beside them.
 */
#include "Digest.h"
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <stdexcept>

namespace Engine {

namespace {
// OpenSSL reports success as exactly 1; zero and negative results both throw.
void Check(int result) {
  if (result != 1) throw std::runtime_error("digest failed");
}
const char* NameOf(DigestKind kind) { return kind == DigestKind::Md5 ? "MD5" : kind == DigestKind::Sha1 ? "SHA1" : "SHA256"; }

// Looked up once: a fetch by name costs more than the digest of a short text.
const EVP_MD* Algorithm(DigestKind kind) {
  // The kind's number is the index here, so the order must stay that of DigestKind: Md5 0, Sha1 1,
  // Sha256 2.
  static EVP_MD* const known[] = {
    EVP_MD_fetch(nullptr, "MD5", nullptr), EVP_MD_fetch(nullptr, "SHA1", nullptr), EVP_MD_fetch(nullptr, "SHA256", nullptr)};
  auto* found = known[static_cast<int>(kind)];
  if (!found) throw std::runtime_error(std::string("no digest ") + NameOf(kind));
  return found;
}
}

void Digest::Release::operator()(void* context) const { EVP_MD_CTX_free(static_cast<EVP_MD_CTX*>(context)); }
void Hmac::Release::operator()(void* context) const { EVP_MAC_CTX_free(static_cast<EVP_MAC_CTX*>(context)); }

Digest::Digest(DigestKind kind) : kind(kind), context(EVP_MD_CTX_new()) {
  Check(EVP_DigestInit_ex2(static_cast<EVP_MD_CTX*>(context.get()), Algorithm(kind), nullptr));
}

void Digest::Add(ByteView data) { Check(EVP_DigestUpdate(static_cast<EVP_MD_CTX*>(context.get()), data.data(), data.size())); }

Bytes Digest::Finish() {
  auto* state = static_cast<EVP_MD_CTX*>(context.get());
  // Room for the longest digest, cut afterwards to the real size, such as 16 bytes for MD5.
  Bytes result(EVP_MAX_MD_SIZE);
  unsigned size = 0;
  Check(EVP_DigestFinal_ex(state, result.data(), &size));
  result.resize(size);
  // A finished context takes no more data until it is initialised again.
  Check(EVP_DigestInit_ex2(state, Algorithm(kind), nullptr));
  return result;
}

Hmac::Hmac(DigestKind kind, ByteView key) {
  static EVP_MAC* const mac = EVP_MAC_fetch(nullptr, "HMAC", nullptr);
  context.reset(EVP_MAC_CTX_new(mac));
  // HMAC learns its digest by name; the list must end with the closing entry, which stops
  // OpenSSL's reading.
  OSSL_PARAM parameters[] = {OSSL_PARAM_construct_utf8_string("digest", const_cast<char*>(NameOf(kind)), 0), OSSL_PARAM_construct_end()};
  // An empty key is a key too; without a pointer the call would only start anew.
  const uint8_t none = 0;
  Check(EVP_MAC_init(static_cast<EVP_MAC_CTX*>(context.get()), key.empty() ? &none : key.data(), key.size(), parameters));
}

void Hmac::Add(ByteView data) { Check(EVP_MAC_update(static_cast<EVP_MAC_CTX*>(context.get()), data.data(), data.size())); }

Bytes Hmac::Finish() {
  auto* state = static_cast<EVP_MAC_CTX*>(context.get());
  Bytes result(EVP_MAX_MD_SIZE);
  size_t size = 0;
  Check(EVP_MAC_final(state, result.data(), &size, result.size()));
  result.resize(size);
  // Neither key nor parameters are given, so the context starts over with those it has.
  Check(EVP_MAC_init(state, nullptr, 0, nullptr));
  return result;
}

Bytes DigestOf(DigestKind kind, ByteView data) {
  Digest digest(kind);
  digest.Add(data);
  return digest.Finish();
}

Bytes HmacOf(DigestKind kind, ByteView key, ByteView data) {
  Hmac hmac(kind, key);
  hmac.Add(data);
  return hmac.Finish();
}

// PBKDF2 with HMAC-SHA256. Another number of rounds or another length gives other bytes for the
// same password and salt, so results kept earlier would no longer match.
Bytes StretchPassword(std::string_view password, ByteView salt) {
  constexpr int rounds = 100'000;
  Bytes result(32);
  Check(PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), salt.data(), static_cast<int>(salt.size()), rounds,
    Algorithm(DigestKind::Sha256), static_cast<int>(result.size()), result.data()));
  return result;
}

// Unequal lengths are answered at once; only equal ones go to CRYPTO_memcmp, whose time depends on
// the length alone.
bool EqualSecrets(ByteView a, ByteView b) { return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0; }

}
