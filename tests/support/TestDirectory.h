#pragma once
// A place of its own for a test's files; it deletes them itself.
#include <cstdlib>
#include <stdexcept>
#include <string>

// In memory where that is possible: some tests bring everything to the disk again and again.
inline std::string MakeTestDirectory(const std::string& name) {
  for (std::string start : {"/dev/shm/", "/tmp/"}) {
    auto path = start + "pomoro-" + name + "-XXXXXX";
    if (mkdtemp(path.data())) return path;
  }
  throw std::runtime_error("no place for temporary files");
}
