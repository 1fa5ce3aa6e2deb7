#pragma once
// Plain bytes and the views that every reader takes.
#include <cstdint>
#include <cstring>
#include <span>
#include <string_view>
#include <type_traits>
#include <vector>

namespace Engine {

using Bytes = std::vector<uint8_t>;
using ByteView = std::span<const uint8_t>;

inline ByteView AsBytes(std::string_view text) { return {reinterpret_cast<const uint8_t*>(text.data()), text.size()}; }
inline std::string_view AsText(ByteView bytes) { return {reinterpret_cast<const char*>(bytes.data()), bytes.size()}; }
inline Bytes CopyBytes(ByteView bytes) { return {bytes.begin(), bytes.end()}; }

// Reads little-endian fields one after the other. Beyond the end everything reads as 0 and `failed` is set,
// so a reader of outside data checks once at its end.
class ByteReader {
public:
  explicit ByteReader(ByteView data) : data(data) {}
  template<class T> T Read() {
    static_assert(std::is_arithmetic_v<T> || std::is_enum_v<T>);
    T value{};
    if (ByteView piece = Take(sizeof(T)); !piece.empty()) std::memcpy(&value, piece.data(), sizeof(T));
    return value;
  }
  ByteView Take(size_t count) {
    if (count > Left()) {
      failed = true;
      position = data.size();
      return {};
    }
    auto piece = data.subspan(position, count);
    position += count;
    return piece;
  }
  size_t Left() const { return data.size() - position; }
  size_t Position() const { return position; }
  bool Failed() const { return failed; }

private:
  ByteView data;
  size_t position = 0;
  bool failed = false;
};

class ByteWriter {
public:
  template<class T> void Write(T value) {
    static_assert(std::is_arithmetic_v<T> || std::is_enum_v<T>);
    auto* from = reinterpret_cast<const uint8_t*>(&value);
    data.insert(data.end(), from, from + sizeof(T));
  }
  void Append(ByteView bytes) { data.insert(data.end(), bytes.begin(), bytes.end()); }
  Bytes data;
};

}
