#pragma once
// Digests and keyed digests, at once or piece by piece.
#include "../core/Bytes.h"
#include <memory>
#include <string>

namespace Engine {

enum class DigestKind { Md5, Sha1, Sha256 };

class Digest {
public:
  explicit Digest(DigestKind kind);
  void Add(ByteView data);
  void Add(std::string_view text) { Add(AsBytes(text)); }
  Bytes Finish();   // and starts anew

private:
  struct Release {
    void operator()(void* context) const;
  };
  DigestKind kind;
  std::unique_ptr<void, Release> context;
};

// Keeps its key: one object signs any number of texts.
class Hmac {
public:
  Hmac(DigestKind kind, ByteView key);
  Hmac(DigestKind kind, std::string_view key) : Hmac(kind, AsBytes(key)) {}
  void Add(ByteView data);
  void Add(std::string_view text) { Add(AsBytes(text)); }
  Bytes Finish();   // and starts anew with the same key

private:
  struct Release {
    void operator()(void* context) const;
  };
  std::unique_ptr<void, Release> context;
};

Bytes DigestOf(DigestKind kind, ByteView data);
Bytes HmacOf(DigestKind kind, ByteView key, ByteView data);
inline Bytes Md5(ByteView data) { return DigestOf(DigestKind::Md5, data); }
inline Bytes Sha1(ByteView data) { return DigestOf(DigestKind::Sha1, data); }
inline Bytes HmacSha1(ByteView key, ByteView data) { return HmacOf(DigestKind::Sha1, key, data); }
inline Bytes HmacSha256(ByteView key, ByteView data) { return HmacOf(DigestKind::Sha256, key, data); }

// What may be kept in a password's place: slow to make, so that guessing it is slow too.
Bytes StretchPassword(std::string_view password, ByteView salt);

// Whether two secrets are equal, in a time that does not tell where they differ.
bool EqualSecrets(ByteView a, ByteView b);

}
