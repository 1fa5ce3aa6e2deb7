#pragma once
// How far the notes are moved to meet the sound of this device. Kept as tenths of a step of 0.167 seconds.
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <optional>

namespace ArbitraryPrecisionConverter {
// Halves go away from zero.
inline float GetMantissa(int32_t integer, int32_t exponent) {
  return static_cast<float>(static_cast<double>(integer) / std::pow(10.0, exponent));
}
inline int32_t CalculateExponential(float mantissa, int32_t exponent) {
  // Through the shortest decimal form: 1.25 as a sum of floats must not fall below its half.
  double scaled = std::pow(10.0, exponent) * static_cast<double>(mantissa);
  return static_cast<int32_t>(std::round(std::round(scaled * 1e4) / 1e4));
}
}

namespace CalibrationConstants {
inline constexpr int32_t DefaultValue = 0, Exponent = 1, MinClampInt = -30, MaxClampInt = 30;
inline constexpr float CalibrationDelta = 0.167f, CalibrationRange = 0.501f;
}

class CalibrationExponentialModel {
public:
  explicit CalibrationExponentialModel(int32_t calibrationInt) { SetValue(calibrationInt); }
  explicit CalibrationExponentialModel(float mantissa) {
    SetValue(ArbitraryPrecisionConverter::CalculateExponential(mantissa, CalibrationConstants::Exponent));
  }
  void SetValue(int32_t v) { value = std::clamp(v, CalibrationConstants::MinClampInt, CalibrationConstants::MaxClampInt); }
  void Increment() { SetValue(value + 1); }
  void Decrement() { SetValue(value - 1); }
  void ResetValue() { SetValue(CalibrationConstants::DefaultValue); }
  float GetValueForRender() const { return ArbitraryPrecisionConverter::GetMantissa(value, CalibrationConstants::Exponent); }
  int32_t GetValueForSave() const { return value; }
  // seconds, for SoundManager::SetUserLatency
  float Latency() const { return GetValueForRender() * CalibrationConstants::CalibrationDelta; }

private:
  int32_t value = 0;
};

// Taps along with a beat: one in two seconds, at its first second. What a tap measures is its place in tenths of a step.
class CalibrationTaps {
public:
  static constexpr float JustTime = 1;
  // None for a tap that does not count: a second one to the same beat, or one too far from it.
  std::optional<int32_t> Tap(float time) {
    auto loop = static_cast<int64_t>(time * 0.5f);
    float offset = time - 2 * static_cast<float>(loop) - JustTime;
    if (loop <= lastUpdatedLoopCount || std::abs(offset) > CalibrationConstants::CalibrationRange) return std::nullopt;
    lastUpdatedLoopCount = loop;
    return ArbitraryPrecisionConverter::CalculateExponential(
      offset / CalibrationConstants::CalibrationDelta, CalibrationConstants::Exponent);
  }
  template<class List> static CalibrationExponentialModel Average(const List& tenths) {
    int64_t sum = 0;
    for (auto value : tenths) sum += value;
    return CalibrationExponentialModel(
      tenths.empty() ? 0 : static_cast<int32_t>(std::lround(static_cast<double>(sum) / static_cast<double>(tenths.size()))));
  }

private:
  int64_t lastUpdatedLoopCount = -1;
};
