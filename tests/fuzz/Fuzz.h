#pragma once
// A reader of files from outside, fed with whatever comes. A file of this folder is a program of its own:
//
//   void Try(ByteView data) { … }                          must come back, whatever it is given
//   std::vector<Bytes> Seeds() { return {…}; }             sound files to begin with
#include "engine/core/Bytes.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include <unistd.h>

using namespace Engine;

void Try(ByteView data);
std::vector<Bytes> Seeds();

// Somewhere for readers that want a file.
inline const std::string& Place() {
  static const std::string& place = *new std::string("/dev/shm/pomoro-fuzz-" + std::to_string(getpid()) + "/");     // outlives the exit
  static const bool made = (Files::MakeDirectory(place), std::atexit([] { Files::DeleteDirectory(place); }) == 0);
  static_cast<void>(made);
  return place;
}
inline void Put(const std::string& path, ByteView data) {
  FileWriter writer(path);
  writer.Write(data);
  writer.Close();
}

extern "C" int LLVMFuzzerInitialize(int* count, char*** words) {
  std::string last = (*words)[*count - 1];
  int number = 0;
  if (Files::IsDirectory(last))
    for (auto& seed : Seeds()) Put(last + "/seed" + std::to_string(number++), seed);
  return 0;
}
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  Try({data, size});
  return 0;
}
