#pragma once
// The fixed numbers of a live. Times are seconds; tables by difficulty have an entry for each value of Difficulty.
#include "LiveTypes.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <span>

namespace LiveStageConfig {

inline constexpr float ScoreMagnification = 20;
inline constexpr std::array<float, 5> RankRates{0.0f, 0.4f, 0.6f, 0.8f, 1.0f};
inline constexpr float ComboRate = 0.001f;
inline constexpr int32_t ComboRateLimit = 1000;
inline constexpr std::array<float, 5> EvaluationScoreRates{1.0f, 0.8f, 0.5f, 0.0f, 0.0f};
inline constexpr std::array<int32_t, 5> Damages{0, 0, 0, -10, -20};
inline constexpr std::array<float, 10> DamageRates{0.0f, 0.5f, 1.0f, 1.5f, 2.0f, 2.0f, 0.0f, 0.0f, 1.5f, 1.5f};

inline constexpr float FlickThreshold = 1;             // inches per second, squared
inline constexpr float SkyEndPosition = -0.2f;         // the height that ends a sky hold when crossed downwards
inline constexpr float TapMargin = 0.5f, OtherMargin = 1;
inline constexpr std::array<float, 4> TapEvaluations{0.05f, 0.1f, 0.15f, 0.2f};       // up to Perfect, Great, Good, Bad
inline constexpr std::array<float, 1> LongEndFlickEvaluations{0.075f};
inline constexpr std::array<float, 3> SkyStartEvaluations{0.05f, 0.1f, 0.15f};
inline constexpr std::array<float, 3> SkyEndEvaluations{0.075f, 0.15f, 0.175f};
inline constexpr std::array<float, 4> OtherEvaluations{0.075f, 0.15f, 0.175f, 0.2f};

inline constexpr float MedleyBGMFadeDuration = 1;
inline constexpr float MedleySkillNoteConvertPosition = 0.5f;
inline constexpr std::array<int32_t, 10> DialogCutinIntervals{130, 30, 50, 100, 130, 130, 130, 130, 130, 130};
inline constexpr std::array<int32_t, 3> CoopliveSynchroPoints{4, 3, 2};
inline constexpr int32_t AprilFoolNoteType = 6;

// Devices that report a wrong density, in dots per inch.
struct DeviceDpi {
  std::string_view model;
  float dpi;
};
inline constexpr std::array<DeviceDpi, 6> DpiList{
  {{"iPhone10,1", 326}, {"iPhone10,2", 401}, {"iPhone10,3", 458}, {"iPhone10,4", 326}, {"iPhone10,5", 401}, {"iPhone10,6", 458}}};
inline float DpiOf(std::string_view model, float reported) {
  auto found = std::ranges::find(DpiList, model, &DeviceDpi::model);
  return found == DpiList.end() ? reported : found->dpi;
}

// Whole numbers of a live round halves to even. What a replay claims may be anything: it ends where 32 bits do.
inline int32_t Round(float value) { return static_cast<int32_t>(std::clamp(std::nearbyint(value), -2147483648.f, 2147483520.f)); }
template<class T, size_t n> T ByDifficulty(const std::array<T, n>& table, Difficulty difficulty) {
  auto index = static_cast<size_t>(difficulty);
  return index < n ? table[index] : table[0];
}

}
