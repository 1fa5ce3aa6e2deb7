// The settings file and that of the former edition.
#include "Fuzz.h"
#include "engine/files/Preferences.h"
#include "storage/OldDataFile.h"

void Try(ByteView data) {
  auto path = Place() + "settings";
  Put(path, data);
  OldDataFile old(path);
  if (!old.empty()) old.Save();
  // Save may have rewritten the file, so the raw input is put back for the second reader.
  Put(path, data);
  Preferences settings(path);
}
std::vector<Bytes> Seeds() {
  auto path = Place() + "seed";
  Preferences settings(path);
  settings.Set("a", "b=\n");
  settings.Save();
  // One seed for each of the two formats.
  return {Files::Read(path).value(), {0, 0, 0, 1, 0, 0, 0, 1, 'a', 0, 0, 0, 2, 'b', 0xe9}};
}
