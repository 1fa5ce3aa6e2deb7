/*
 * Encrypts and decrypts whole buffers in CBC mode through OpenSSL, and makes random bytes. Both
 * directions run through one function that differs only by a flag. A key or vector of the wrong
 * length, data too long for an int, or a failing OpenSSL step there gives none.
 */
#include "Cipher.h"
#include <climits>
#include <memory>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <stdexcept>

namespace Engine {

static std::optional<Bytes> Run(CipherKind kind, ByteView key, ByteView iv, ByteView data, Padding padding, bool encrypt) {
  // Fetched on the first call and kept for the life of the process; initialising a local static is
  // safe between threads.
  static EVP_CIPHER* const aes = EVP_CIPHER_fetch(nullptr, "AES-128-CBC", nullptr);
  static EVP_CIPHER* const tripleDes = EVP_CIPHER_fetch(nullptr, "DES-EDE3-CBC", nullptr);
  auto* cipher = kind == CipherKind::Aes128 ? aes : tripleDes;
  if (!cipher || key.size() != static_cast<size_t>(EVP_CIPHER_get_key_length(cipher)) ||
    iv.size() != static_cast<size_t>(EVP_CIPHER_get_iv_length(cipher)) || data.size() > INT_MAX - 64)
    return std::nullopt;
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
  if (EVP_CipherInit_ex2(context.get(), cipher, key.data(), iv.data(), encrypt, nullptr) != 1) return std::nullopt;
  EVP_CIPHER_CTX_set_padding(context.get(), padding == Padding::Pkcs7);
  // Padding adds up to one block: 16 bytes under AES become 32, 16 from the update and 16 from the
  // final call.
  Bytes result(data.size() + 32);
  int written = 0, last = 0;
  if (EVP_CipherUpdate(context.get(), result.data(), &written, data.data(), static_cast<int>(data.size())) != 1) return std::nullopt;
  // Wrong padding, or a partial block when padding is off, shows up only here.
  if (EVP_CipherFinal_ex(context.get(), result.data() + written, &last) != 1) {
    OPENSSL_thread_stop();                       // else its note of the error outlives a worker thread
    return std::nullopt;
  }
  result.resize(static_cast<size_t>(written) + last);
  return result;
}

std::optional<Bytes> Encrypt(CipherKind kind, ByteView key, ByteView iv, ByteView data, Padding padding) {
  return Run(kind, key, iv, data, padding, true);
}

std::optional<Bytes> Decrypt(CipherKind kind, ByteView key, ByteView iv, ByteView data, Padding padding) {
  return Run(kind, key, iv, data, padding, false);
}

Bytes RandomBytes(size_t count) {
  Bytes result(count);
  if (count && RAND_bytes(result.data(), static_cast<int>(count)) != 1) throw std::runtime_error("no random numbers");
  return result;
}

}
