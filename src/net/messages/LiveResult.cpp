/*
 * Registers the live result and skip replies and works out the rating gains of RatingInfo.
 */
#include "LiveResult.h"
#include <cmath>

DEFINE_MESSAGE(ResLiveResult)
DEFINE_MESSAGE(ResLiveSkip)

namespace NetworkModel {

// Steps of 100,000 between the two values, in hundredths.
static float StepsBetween(int64_t before, int64_t after) {
  // The integer division cuts to whole steps before subtracting: 1,299,999 to 1,300,000 gives 13 -
  // 12, shown as 0.01, while 1,200,000 to 1,299,999 gives 0.
  auto steps = [](int64_t rating) { return static_cast<int32_t>(std::floor(static_cast<float>(rating / 100000))); };
  return static_cast<float>(steps(after) - steps(before)) / 100.0f;
}

// The earlier rating is rebuilt by subtraction, with a missing rating taken as 0.
float RatingInfo::RatingDiff() const { return ratingDiff ? StepsBetween(rating.value_or(0) - *ratingDiff, rating.value_or(0)) : 0; }
float RatingInfo::TotalRatingDiff() const { return totalRating ? StepsBetween(BeforeTotalRating(), *totalRating) : 0; }

}
