/*
 * Turns what a story says of a person into a face, a posture and the name of a picture. A word
 * becomes a pair of eyes and mouth, looked up among the blends first and then among the plain
 * moods; a listener's face is derived from the speaker's. The posture comes from that pair, the
 * spoken line and the person's manner, and Acting makes the picture's name of it.
 */
#include "Acting.h"
#include "engine/files/Table.h"

#include <algorithm>
#include <fmt/format.h>
#include <map>

namespace World {

namespace Acts {

using Art::Mood;
using enum Art::Stance;

struct Blend {
  std::string_view word;
  Feeling feeling;
  std::optional<Art::Stance> stance;             // none: that of her eyes
};
constexpr Blend blends[]{
  {"worried", {Mood::Sad, Mood::Blink}, Stand},
  {"earnest", {Mood::Calm, Mood::Blink}, Stand},
  {"wistful", {Mood::Sad, Mood::Calm}, Stand},
  {"touched", {Mood::Sad, Mood::Smile}, Clasp},
  {"tender", {Mood::Blink, Mood::Calm}, Stand},
  {"rapt", {Mood::Blink, Mood::Sing}, Spread},
  {"brave", {Mood::Angry, Mood::Smile}, {}},
  {"stern", {Mood::Angry, Mood::Blink}, {}},
  {"thrilled", {Mood::Surprised, Mood::Smile}, {}},
};

// For each manner: bold, sweet, cool, gentle.
const std::map<Mood, std::array<Art::Stance, 4>> stances{
  {Mood::Shy, {Scratch, Bashful, Alone, Bashful}},
  {Mood::Angry, {Huff, Pout, Cross, Cross}},
  {Mood::Sad, {Slouch, Behind, Alone, Alone}},
  {Mood::Surprised, {Startle, Startle, Gasp, Gasp}},
};

bool says(std::string_view line, std::initializer_list<std::string_view> words) {
  return std::ranges::any_of(words, [&](auto word) { return line.contains(word); });
}

}

std::optional<Feeling> FeelingOf(std::string_view word) {
  // Blends come first. A plain mood gives the same value to eyes and mouth, and a word that is
  // neither gives nothing.
  if (auto blend = std::ranges::find(Acts::blends, word, &Acts::Blend::word); blend != std::end(Acts::blends)) return blend->feeling;
  auto mood = Engine::ParseEnum<Art::Mood>(Engine::Capital(std::string(word)));
  return mood ? std::optional(Feeling{*mood, *mood}) : std::nullopt;
}

Feeling Reaction(Feeling speaker) {
  using enum Art::Mood;
  switch (speaker.eyes) {
    case Laugh: return {Smile, Smile};
    case Sad: return speaker.mouth == Smile || speaker.mouth == Calm ? Feeling{Sad, Calm} : Feeling{Sad, Blink};
    // Anger with a smile, the blend called brave, is met with a calm smile; other anger, stern
    // included, startles.
    case Angry: return speaker.mouth == Smile ? Feeling{Calm, Smile} : Feeling{Surprised, Blink};
    case Surprised: return speaker.mouth == Smile ? Feeling{Smile, Smile} : Feeling{Surprised, Blink};
    case Calm: return speaker.mouth == Blink ? Feeling{Calm, Blink} : Feeling{};
    default: return {};
  }
}

Art::Stance StanceFor(const Idol& idol, Feeling feeling, std::string_view line) {
  using enum Art::Mood;
  auto mood = feeling.eyes;
  bool isGlad = mood == Laugh || mood == Smile || mood == Wink;
  // The words of the line outrank the face, but a glad face is not made to plead.
  if (!isGlad && Acts::says(line, {"ごめん", "すみません", "申し訳", "悪かった", "お願い"})) return Art::Stance::Plead;
  if (mood == Calm && Acts::says(line, {"かな", "かしら", "うーん", "どうして", "なんで", "もしかして"})) return Art::Stance::Think;
  // Eyes and mouth must both match. Brave, {Angry, Smile}, is found but brings no stance, so the
  // eyes decide below: a bold idol gets Huff.
  auto blend = std::ranges::find(Acts::blends, feeling, &Acts::Blend::feeling);
  if (blend != std::end(Acts::blends) && blend->stance) return *blend->stance;
  if (mood == Laugh) return idol.glad;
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
