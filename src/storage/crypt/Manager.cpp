/*
 * Converts data and file names between the plain form and the two enciphered ones, and computes
 * MD5 digests. Encrypt packs first and enciphers then, and Decrypt goes the opposite way, so both
 * need the same version and the same lz4 flag. The saving functions convert the contents and then
 * derive the new file name from the old one with ConvertFileName. The key exists in its usable
 * form only while a cipher call runs.
 */
#include "Manager.h"
#include "engine/crypt/Cipher.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"
#include "foundation/BuildSettings.h"
#include "storage/LocalPath.h"
#include <algorithm>

namespace Orrery::Crypt {

using namespace Engine;

namespace {

// Built from its stored source for the moment in which the cipher is set up, and wiped again.
class WorkingKey {
public:
  explicit WorkingKey(EncVersion version) {
    auto& settings = BuildSettings::Get();
    auto source = AsBytes(version == EncVersion::Ver1 ? settings.fileKey : settings.fileKey2);
    // The stored source must have at least 16 bytes; what follows them is not used. For version 2
    // the mask must likewise give 16 bytes, which are combined with the source by XOR.
    std::ranges::copy(source.first(sizeof key), key);
    if (version == EncVersion::Ver1) return;
    auto mask = FromHex(settings.fileKey2Mask).value();
    for (size_t i = 0; i < sizeof key; ++i) key[i] ^= mask[i];
  }
  ~WorkingKey() {
    // Writing through volatile keeps the compiler from dropping these stores to an object that is
    // about to end.
    for (volatile uint8_t& byte : key) byte = 0;
  }
  ByteView View() const { return key; }

private:
  uint8_t key[16];
};

constexpr std::string_view extension = ".enc";

// HMAC-SHA256 gives 32 bytes, hence the 64 capital hexadecimal digits that the name checks below
// look for.
std::string NameHash(std::string_view stem) { return ToUpperHex(HmacSha256(AsBytes(BuildSettings::Get().fileNameKey), AsBytes(stem))); }

bool IsHashDigit(char c) { return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'F'); }

// "stem_HASH.ext.enc" → "stem.ext"; empty when the name is not of that form.
std::string PlainNameOf2(std::string_view name) {
  if (!name.ends_with(extension)) return {};
  name.remove_suffix(extension.size());
  // Searches from the right, since the stem may hold underscores too: "song_01_HASH.txt.enc" gives
  // "song_01.txt". An underscore at the very start does not count, as the stem would be empty.
  for (auto mark = name.rfind('_'); mark != name.npos && mark > 0; mark = name.rfind('_', mark - 1)) {
    auto hash = name.substr(mark + 1, 64);
    if (hash.size() == 64 && std::ranges::all_of(hash, IsHashDigit))
      return std::string(name.substr(0, mark)) + std::string(name.substr(mark + 65));
  }
  return {};
}

}

std::optional<Bytes> Manager::Encrypt(ByteView data, bool lz4, EncVersion version, ByteView givenIv) {
  if (version == EncVersion::NoEnc) return CopyBytes(data);
  Bytes packed;
  if (lz4 && !data.empty()) {
    auto size = static_cast<int32_t>(data.size());
    packed.assign(reinterpret_cast<uint8_t*>(&size), reinterpret_cast<uint8_t*>(&size) + sizeof size);
    auto block = PackLz4(data);
    packed.insert(packed.end(), block.begin(), block.end());
    // From here on `data` points into `packed`, which therefore is declared outside this block and
    // lives until the cipher has read it.
    data = packed;
  }
  // A start vector of any length but 16 counts as none given.
  auto iv = givenIv.size() == IV_SIZE ? CopyBytes(givenIv) : RandomBytes(IV_SIZE);
  auto cipher = Engine::Encrypt(CipherKind::Aes128, WorkingKey(version).View(), iv, data);
  if (!cipher) return std::nullopt;
  Bytes result;
  result.reserve(SIGNATURE_SIZE + IV_SIZE + cipher->size());
  if (version == EncVersion::Ver2) result.assign(FILE_SIGNATURE.begin(), FILE_SIGNATURE.end());
  result.insert(result.end(), iv.begin(), iv.end());
  result.insert(result.end(), cipher->begin(), cipher->end());
  return result;
}

std::optional<Bytes> Manager::Decrypt(ByteView data, bool lz4, EncVersion version) {
  if (version == EncVersion::NoEnc) return CopyBytes(data);
  size_t tag = version == EncVersion::Ver1 ? 0 : SIGNATURE_SIZE;
  // Something must follow the header: 16 bytes in version 1, 7 + 16 = 23 in version 2.
  if (data.size() <= tag + IV_SIZE) return std::nullopt;
  auto plain = Engine::Decrypt(CipherKind::Aes128, WorkingKey(version).View(), data.subspan(tag, IV_SIZE), data.subspan(tag + IV_SIZE));
  if (!plain || !lz4) return plain;
  ByteReader reader(*plain);
  auto size = reader.Read<int32_t>();
  // Fewer than 4 bytes cannot hold the length, and a negative one would turn into a huge size in
  // the cast below.
  if (reader.Failed() || size < 0) return std::nullopt;
  return UnpackLz4(ByteView(*plain).subspan(sizeof size), static_cast<size_t>(size));
}

static bool Save(const std::optional<Bytes>& data, const std::string& path, EncVersion from, EncVersion to) {
  if (!data) return false;
  auto name = Files::FileName(path);
  // Only the last part of the path is converted; the directory stays as it is.
  Files::Write(path.substr(0, path.size() - name.size()) + Manager::ConvertFileName(name, from, to), *data);
  return true;
}

bool Manager::EncryptAndSave(ByteView data, const std::string& path, bool lz4, EncVersion version) {
  return Save(Encrypt(data, lz4, version), path, EncVersion::NoEnc, version);
}
bool Manager::DecryptAndSave(ByteView data, const std::string& path, bool lz4, EncVersion version) {
  return Save(Decrypt(data, lz4, version), path, version, EncVersion::NoEnc);
}

std::string Manager::ConvertFileName(std::string_view name, EncVersion from, EncVersion to) {
  std::string plain(name);
  if (from == to) return plain;
  // Version 1 loses every ".enc", wherever it stands: "a.enc.txt" becomes "a.txt". A name that is
  // not of the version 2 form comes out of PlainNameOf2 empty.
  if (from == EncVersion::Ver1)
    for (size_t at = 0; (at = plain.find(extension, at)) != plain.npos;) plain.erase(at, extension.size());
  else if (from == EncVersion::Ver2) plain = PlainNameOf2(name);
  if (to == EncVersion::NoEnc) return plain;
  if (to == EncVersion::Ver1) return plain + std::string(extension);
  // The hash covers the stem alone, so "song.txt" and "song.png" carry the same one. It stands
  // before the extension: "song_HASH.txt.enc".
  auto stem = Files::Stem(plain);
  return std::string(stem) + "_" + NameHash(stem) + std::string(Files::Extension(plain)) + std::string(extension);
}

EncVersion Manager::IdentifyEncVersion(std::string_view name) {
  if (name.find(extension) == name.npos) return EncVersion::NoEnc;
  auto mark = name.rfind('_');
  if (mark == name.npos) return EncVersion::Ver1;
  // Counts hash digits in a row behind the last underscore; any other character starts the count
  // again. "song_01.txt.enc" reaches only 2 and is version 1.
  int run = 0;
  for (char c : name.substr(mark + 1)) {
    run = IsHashDigit(c) ? run + 1 : 0;
    if (run == 64) return EncVersion::Ver2;
  }
  return EncVersion::Ver1;
}

}

namespace OvoSystem::Cryptography::MD5 {

using namespace Engine;

Bytes CalcMD5FromString(std::string_view text) { return Md5(AsBytes(text)); }
Bytes CalcMD5FromBytes(ByteView data) { return Md5(data); }
std::optional<Bytes> CalcMD5FromFile(const std::string& path) {
  auto file = Files::Map(path);
  if (!file) return std::nullopt;
  return Md5(file->View());
}
std::optional<Bytes> CalcMD5FromResourceFile(const std::string& fileName) {
  auto path = Resource::LocalPath::Instance().GetResourceFilePath(fileName);
  // An empty path means that there is nothing to read, so no file is opened.
  return path.empty() ? std::nullopt : CalcMD5FromFile(path);
}
std::string ToString(ByteView digest) { return ToHex(digest); }

}
