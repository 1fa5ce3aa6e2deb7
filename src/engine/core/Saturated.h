#pragma once
// Sums and products of numbers that somebody else sends: what would leave the range stays at its end.
#include <cstdint>

namespace Engine {

constexpr int64_t AddSat(int64_t a, int64_t b) {
  int64_t sum;
  return !__builtin_add_overflow(a, b, &sum) ? sum : b < 0 ? INT64_MIN : INT64_MAX;
}
constexpr int64_t SubSat(int64_t a, int64_t b) {
  int64_t rest;
  return !__builtin_sub_overflow(a, b, &rest) ? rest : b > 0 ? INT64_MIN : INT64_MAX;
}
constexpr int64_t MulSat(int64_t a, int64_t b) {
  int64_t product;
  return !__builtin_mul_overflow(a, b, &product) ? product : (a < 0) != (b < 0) ? INT64_MIN : INT64_MAX;
}

}
