/*
 * Seeds and draws from the engine's one shared random generator, and deals out the numbers of a
 * range in random order.
 */
#include "Containers.h"
#include "Utility.h"
#include <charconv>

namespace Orrery::Common {

void Random::SetAutoSeed() {
  auto now = DateTime::FromUnix(Time::UtcMilliseconds() / 1000);
  // At most nine digits, so the number fits an int32: 7 ms at 13:05:09 gives 71395.
  auto digits = fmt::format("{}{}{}{}", Time::UtcMilliseconds() % 1000, now.hour, now.second, now.minute);
  int32_t seed = 0;
  if (std::from_chars(digits.data(), digits.data() + digits.size(), seed).ec != std::errc{}) seed = 301301321;
  Engine::Random::Shared().Seed(static_cast<uint64_t>(seed));
}

float Random::GetFloat() { return Engine::Random::Shared().Value(); }
int Random::GetInt(int num) { return num < 1 ? 0 : static_cast<int>(Engine::Random::Shared().Range(int64_t{0}, int64_t{num})); }

int OnceChoiceRandom::Choice() {
  if (totalNum == 0) return 0;
  // Refilled only when empty, so the last number of one round may also open the next.
  if (remaining.empty())
    for (int i = 0; i < totalNum; ++i) remaining.push_back(startNo + i);
  auto place = remaining.begin() + Random::GetInt(static_cast<int>(remaining.size()));
  int number = *place;
  remaining.erase(place);
  return number;
}

}
