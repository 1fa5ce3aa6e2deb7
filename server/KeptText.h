#pragma once
// A text that is never lost. It stands in three files, each of which says whether it is as it was written, and one is on the
// disk before the others are touched. A kill at any moment spoils one of them at most: even when another is damaged then, the
// third still holds the text, the old or the new one.
//
//   KeptText notes("saves/notes.json", {",\n  \"seal\": \"", "\"\n}\n"}, isByHand);
//   auto text = notes.Read();                   // {…, "seal": "…" }
//   notes.Write("{\n  \"a\": 1");               // the seal completes it; on the disk when this returns
//
// Only what has changed is written, and what follows it: what changes often stands at the end.
#include <array>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace Server {

class KeptText {
public:
  struct Seal {
    std::string_view before, after;              // what stands around it, at the end of the text
  };
  // The other files have ".copy1" and ".copy2" behind the name. `isByHand`: whether a text without a seal counts, as one that
  // a person has written into the first file.
  KeptText(std::string path, Seal seal, std::function<bool(std::string_view text)> isByHand);

  // None when there is no such file; a FileError when there are some, but none is whole. Mends those that are not.
  std::optional<std::string> Read();
  void Write(std::string_view text);             // after a FileError the old text still counts
  void Delete();
  const std::string& Text() const { return known; }       // with its seal, as last read or written

private:
  struct Copy {
    std::string path;
    bool isCurrent = false;                      // holds what is known
  };
  int64_t TurnOf(std::string_view text) const;
  void Put(Copy& copy, std::string_view text, bool toTheDisk);
  void TryToPut(Copy& copy, std::string_view text);
  void Renew();
  void TakeBack(Copy& copy);
  void Take(std::string written);

  std::array<Copy, 3> copies;
  Seal seal;
  std::function<bool(std::string_view)> isByHand;
  std::string known;                             // empty: there is none yet
  int64_t turn = 0;                              // how often it was written
  size_t safe = 0;                               // this copy is on the disk, the others may not be
  bool isSafe = true;                            // but right after Read nobody knows
};

}
