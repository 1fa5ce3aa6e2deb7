#pragma once
// What a value is at certain moments, as text: "0: 0,0 | 0.3: 10,4 OutBack | 0.5: 10,0". The ease says how it gets there
// from the moment before (evenly without one); "Hold" keeps the value before until then. Values are one to four numbers,
// a colour, or any text, which always changes at once.
#include "Ease.h"

namespace Engine {

class Keys {
public:
  struct Key {
    float time;
    Ease ease = Ease::Linear;
    bool hold = false;
    uint8_t count = 0;                       // of the numbers; 0: only text
    float numbers[4] = {};
    std::string text;
    bool operator==(const Key&) const = default;
  };
  bool Empty() const { return keys.empty(); }
  float End() const { return keys.empty() ? 0 : keys.back().time; }
  // How many numbers there are. `numbers` stays as it is where there are none.
  int Sample(float time, float* numbers) const;
  float Sample(float time) const {
    float n[4] = {};
    Sample(time, n);
    return n[0];
  }
  // The last key that has been reached, or the first.
  const Key& At(float time) const;
  const std::vector<Key>& All() const { return keys; }

  bool operator==(const Keys&) const = default;
  static bool FromText(Keys& value, std::string_view text);
  std::string ToText() const;

private:
  std::vector<Key> keys;
};

}
