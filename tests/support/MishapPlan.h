#pragma once
// What a test and the program that it harms both see.
#include <atomic>

struct MishapPlan {
  enum Kind { Kill = -1, Half = -2 };    // others are the errors of a disk
  std::atomic<int> at = 0;       // the operation at which it strikes; 0: never
  std::atomic<int> count = 0;    // operations so far
  std::atomic<int> kind = 0;     // a Kind, or errno
  std::atomic<int> times = 1;
};
