#include "Acting.h"

#include <algorithm>
#include <cctype>
#include <fmt/format.h>
#include <map>

namespace World {

namespace Acts {

using Art::Mood;
using enum Art::Stance;

// For each manner: bold, sweet, cool, gentle.
const std::map<Mood, std::array<Art::Stance, 4>> stances{
  {Mood::Laugh, {Hooray, Clasp, Heart, Clasp}},
  {Mood::Shy, {Scratch, Bashful, Alone, Bashful}},
  {Mood::Angry, {Huff, Pout, Cross, Cross}},
  {Mood::Sad, {Alone, Alone, Alone, Alone}},
  {Mood::Surprised, {Startle, Startle, Gasp, Gasp}},
};

bool says(std::string_view line, std::initializer_list<std::string_view> words) {
  return std::ranges::any_of(words, [&](auto word) { return line.contains(word); });
}

}

Art::Stance StanceFor(const Idol& idol, Art::Mood mood, std::string_view line) {
  using enum Art::Mood;
  bool isGlad = mood == Laugh || mood == Smile || mood == Wink;
  if (!isGlad && Acts::says(line, {"ごめん", "すみません", "申し訳", "悪かった", "お願い"})) return Art::Stance::Plead;
  if (mood == Calm && Acts::says(line, {"かな", "かしら", "うーん", "どうして", "なんで", "もしかして"})) return Art::Stance::Think;
  auto stances = Acts::stances.find(mood);
  return stances == Acts::stances.end() ? Art::Stance::Stand : stances->second[(size_t)idol.manner];
}

std::string Acting::PictureName() const {
  // Uniform, casual, stage, lesson: 1 to 4. Festivals and snow are not played.
  static constexpr int numbers[]{3, 1, 2, 4, 2, 2};
  auto name = fmt::format("adv_chara_{:03}_{:02}", idol, numbers[(int)outfit]);
  if (stance == Art::Stance::Stand) return name;
  std::string posture(Engine::EnumOf<Art::Stance>().NameOf((int)stance));
  posture[0] = (char)std::tolower(posture[0]);
  return name + "-" + posture;
}

}
