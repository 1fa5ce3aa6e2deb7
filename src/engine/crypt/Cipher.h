#pragma once
// Block ciphers in CBC mode. Decryption of data from outside fails with none, never with an exception.
#include "../core/Bytes.h"
#include <optional>

namespace Engine {

enum class CipherKind { Aes128, TripleDes };   // keys of 16 and 24 bytes, vectors of 16 and 8
enum class Padding { Pkcs7, None };            // without padding the data must fill whole blocks

std::optional<Bytes> Encrypt(CipherKind kind, ByteView key, ByteView iv, ByteView data, Padding padding = Padding::Pkcs7);
std::optional<Bytes> Decrypt(CipherKind kind, ByteView key, ByteView iv, ByteView data, Padding padding = Padding::Pkcs7);

Bytes RandomBytes(size_t count);               // fit for keys and vectors

}
