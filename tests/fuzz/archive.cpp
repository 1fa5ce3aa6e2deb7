// Downloaded archives. Nothing may ever appear outside the directory.
#include "Fuzz.h"

void Try(ByteView data) {
  auto archive = Place() + "a.zip", directory = Place() + "inside/";
  Put(archive, data);
  Files::MakeDirectory(directory);
  try {
    Files::Unzip(archive, directory);
  } catch (const FileError&) {}
  Files::DeleteDirectory(directory);
  // With the directory gone, a.zip must be alone in Place(). Anything else was unpacked outside,
  // and the abort makes the fuzzer report the input.
  if (Files::List(Place()).size() != 1 || !Files::ListDirectories(Place()).empty()) std::abort();
}
std::vector<Bytes> Seeds() {
  std::vector<Bytes> seeds;
  for (bool pack : {false, true}) {
    Files::Zip(Place() + "seed.zip", {{"a/b.txt", AsBytes("hello hello hello hello")}, {"c", AsBytes("x")}}, pack);
    seeds.push_back(Files::Read(Place() + "seed.zip").value());
  }
  // Left behind, it would be a second file there, and Try would abort.
  Files::Delete(Place() + "seed.zip");
  return seeds;
}
