#pragma once
// The two enciphered file formats, and the names that files have in them.
//
//   version 1:            IV (16 bytes) + AES-128-CBC
//   version 2: "ovo-enc" + IV (16 bytes) + AES-128-CBC
//
// Either may hold a packed body: its plain length (32 bits) and one LZ4 block. Nothing in a file tells that: its
// reader knows. Every function may run on any thread.
#include "engine/core/Bytes.h"
#include <optional>
#include <string>

namespace Orrery::Crypt {

enum class EncVersion : int32_t { NoEnc = -1, Ver1 = 1, Ver2 = 2 };
inline bool IsEncrypted(EncVersion version) { return version != EncVersion::NoEnc; }

namespace Manager {

inline constexpr size_t SIGNATURE_SIZE = 7, IV_SIZE = 16;
inline constexpr std::string_view FILE_SIGNATURE = "ovo-enc";

// None when the data cannot be what it should be. Without a start vector a random one is taken; the world builder gives
// its own, so that the same world gives the same files.
std::optional<Engine::Bytes> Encrypt(Engine::ByteView data, bool lz4, EncVersion version, Engine::ByteView iv = {});
std::optional<Engine::Bytes> Decrypt(Engine::ByteView data, bool lz4, EncVersion version);

// Texts as their UTF-8 bytes, numbers as their little-endian ones.
template<class T>
  requires std::is_arithmetic_v<T>
std::optional<Engine::Bytes> Encrypt(T value, bool lz4, EncVersion version) {
  return Encrypt(Engine::ByteView(reinterpret_cast<const uint8_t*>(&value), sizeof value), lz4, version);
}
inline std::optional<Engine::Bytes> Encrypt(std::string_view text, bool lz4, EncVersion version) {
  return Encrypt(Engine::AsBytes(text), lz4, version);
}

// Writes under the name that the path's file has in the other form. False when the data cannot be converted.
bool EncryptAndSave(Engine::ByteView data, const std::string& path, bool lz4, EncVersion version);
bool DecryptAndSave(Engine::ByteView data, const std::string& path, bool lz4, EncVersion version);

std::string ConvertFileName(std::string_view fileName, EncVersion versionFrom, EncVersion versionTo);
EncVersion IdentifyEncVersion(std::string_view fileName);
inline std::string ConvertToNewEncFileName(std::string_view fileName) {
  return ConvertFileName(fileName, IdentifyEncVersion(fileName), EncVersion::Ver2);
}

}

}

namespace OvoSystem::Cryptography::MD5 {

Engine::Bytes CalcMD5FromString(std::string_view text);
Engine::Bytes CalcMD5FromBytes(Engine::ByteView data);
std::optional<Engine::Bytes> CalcMD5FromFile(const std::string& path);                 // none when it cannot be read
std::optional<Engine::Bytes> CalcMD5FromResourceFile(const std::string& fileName);     // in the download directory
std::string ToString(Engine::ByteView digest);                                         // 32 small hexadecimal digits

}

// The name under which a resource is looked up, whatever form it is written in.
namespace GameUtility {
using Orrery::Crypt::Manager::ConvertToNewEncFileName;
}
