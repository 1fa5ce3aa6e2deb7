/*
 * Turns tables of spoken text into voice lines with sheet and cue names, and makes the sound of
 * such a line. VoiceLines builds the basic list; StampLines and NavigatorLines copy entries from
 * it under new sheets and cues, while the recording name stays that of the original. StoryLines
 * numbers a table of its own. A Speaker loads the timbres once, and Speak then runs espeak-ng,
 * reshapes the result, shortens its pauses and masters it.
 */
#include "Voices.h"
#include "../cast/Cast.h"
#include "engine/files/Table.h"
#include "../music/Mixer.h"
#include "../music/Synth.h"
#include "events/live/episode/EpliveScenarioMaster.h"
#include <fmt/format.h>
#include <map>
#include <sstream>
#include <stdexcept>

namespace World {

// Both lines.txt and stories.txt are read with this row; StoryLines makes no use of the column
// when.
struct VoiceRow {
  RECORD(VoiceRow, Engine::NoBase)
  FIELD(idol, int32_t) = 0;
  FIELD(when, std::string);
  FIELD(text, std::string);
  FIELD(kana, std::string);
  RECORD_END
};

struct TimbreRow {
  RECORD(TimbreRow, Engine::NoBase)
  FIELD(id, int32_t) = 0;
  FIELD(variant, std::string);
  // Speak divides by this, so it must not be 0. Above 1 the voice gets higher, below 1 lower.
  FIELD(size, float) = 1;
  FIELD(breath, float) = 0;
  FIELD(bright, float) = 0;
  RECORD_END
};

namespace {

struct Use {
  VoiceUse use;
  const char* cue;
};
// The key is the first word of a row's when. Three uses share the cue part mypage and therefore
// one run of numbers per idol.
const std::map<std::string, Use, std::less<>> uses{{"Title", {VoiceUse::Title, "mt"}},
  {"MyPageDefault", {VoiceUse::MyPageDefault, "mypage"}}, {"MyPageBirthday", {VoiceUse::MyPageBirthday, "birthday"}},
  {"MyPageTap", {VoiceUse::MyPageTap, "mypage"}}, {"MyPageTimer", {VoiceUse::MyPageTimer, "mypage"}},
  {"LiveStart", {VoiceUse::LiveStart, "livestart"}}, {"LiveSkill", {VoiceUse::LiveSkill, "liveskill"}},
  {"FullCombo", {VoiceUse::FullCombo, "fullcombo"}}, {"LiveResultS", {VoiceUse::LiveResultS, "liveresult_s"}},
  {"LiveResult", {VoiceUse::LiveResult, "liveresult"}}, {"LiveDialog", {VoiceUse::LiveDialog, "livedialog"}},
  {"GiftHall", {VoiceUse::GiftHall, "gifthall"}}, {"GiftThanks", {VoiceUse::GiftThanks, "giftthanks"}}};

// From one speed to another, without new tones above or below.
std::vector<float> Resample(const std::vector<float>& in, double step) {
  constexpr int reach = 16;
  std::vector<float> out(static_cast<size_t>(in.size() / step));
  // Above step 1 the tones that the new rate can't hold are cut: step 1.25 keeps the lower 0.8 of
  // the band.
  double band = std::min(1.0, 1 / step);
  for (size_t i = 0; i < out.size(); ++i) {
    double at = i * step;
    auto middle = static_cast<long>(at);
    double sum = 0;
    for (long j = std::max(0l, middle - reach + 1); j <= std::min<long>(middle + reach, in.size() - 1); ++j) {
      double x = (at - j) * band, w = (at - j) / reach;
      // At x = 0 the quotient would be 0/0; its limit is 1.
      double sinc = std::abs(x) < 1e-9 ? 1 : std::sin(std::numbers::pi * x) / (std::numbers::pi * x);
      sum += in[j] * sinc * band * (0.5 + 0.5 * std::cos(std::numbers::pi * w));
    }
    out[i] = static_cast<float>(sum);
  }
  return out;
}

}

// Cues are numbered in the order of adding, greetings first, then the rows of lines.txt. A row put
// in between shifts the numbers of later cues with the same stem.
std::vector<VoiceLine> VoiceLines(const std::filesystem::path& world) {
  std::vector<VoiceLine> lines;
  std::map<std::string, int> count;
  auto add = [&](int idol, const std::string& when, const std::string& text, const std::string& kana) {
    // "LiveDialog 3" gives the name LiveDialog and dialog 3, hence the sheet livedialog_003.
    std::istringstream in(when);
    std::string name;
    VoiceLine line{idol};
    in >> name >> line.dialog;
    auto use = uses.find(name);
    if (use == uses.end()) throw std::runtime_error("voices: nobody asks for a line " + when);
    line.use = use->second.use;
    line.text = text;
    line.kana = kana;
    if (line.use == VoiceUse::Title) {
      line.sheet = "BuiltIn";
      // Titles carry no idol in their cue, so one count runs through all idols.
      line.cue = fmt::format("vo_mt_{:03}", ++count["mt"]);
    } else {
      auto stem = fmt::format("vo_{}_{:03}_000_", use->second.cue, idol);
      // The comparisons rest on the order of VoiceUse: the MyPage uses stand up to MyPageTimer,
      // the gift uses from GiftHall on. Moving a value there changes its sheet.
      line.sheet = line.use <= VoiceUse::MyPageTimer ? fmt::format("mypage_{:03}", idol)
        : line.use == VoiceUse::LiveDialog           ? fmt::format("livedialog_{:03}", line.dialog)
        : line.use >= VoiceUse::GiftHall             ? fmt::format("gifthall_{:03}", idol)
                                                     : fmt::format("livevoice_{:03}", idol);
      // Idol 7's greeting becomes vo_mypage_007_000_001, and a MyPageTap row after it ends in 002.
      line.cue = fmt::format("{}{:03}", stem, ++count[stem]);
    }
    line.recording = line.cue;
    lines.push_back(line);
  };
  auto cast = LoadCast(world / "cast");
  for (auto* idol : cast.Singers()) add(idol->id, "MyPageDefault", idol->greeting, idol->greetingKana);
  for (auto& row : Engine::ReadGrid<VoiceRow>(world / "voices/lines.txt")) add(row.idol, row.when, row.text, row.kana);
  return lines;
}

std::vector<VoiceLine> StoryLines(const std::filesystem::path& world) {
  std::vector<VoiceLine> lines;
  std::map<int, int> count;
  for (auto& row : Engine::ReadGrid<VoiceRow>(world / "voices/stories.txt")) {
    auto cue = fmt::format("vo_story_{:03}_{:03}", row.idol, ++count[row.idol]);
    lines.push_back({.idol = row.idol, .text = row.text, .kana = row.kana, .cue = cue, .recording = cue});
  }
  return lines;
}

std::vector<VoiceLine> StampLines(const std::filesystem::path& world) {
  std::vector<VoiceLine> stamps;
  std::map<int, int> count;
  auto idols = LoadCast(world / "cast").idols;
  for (auto& line : VoiceLines(world)) {
    if (!std::ranges::count(idols, line.idol, &Idol::id)) continue;            // guests send none
    if (line.use != VoiceUse::LiveStart && line.use != VoiceUse::LiveSkill && line.use != VoiceUse::FullCombo &&
      line.use != VoiceUse::LiveResult)
      continue;
    // The copy keeps its recording; only sheet and cue change, numbered per idol across the four
    // uses.
    auto& stamp = stamps.emplace_back(line);
    stamp.sheet = fmt::format("Stamp_{:03}", line.idol);
    stamp.cue = fmt::format("vo_stamp_{:03}_{:03}", line.idol, ++count[line.idol]);
  }
  return stamps;
}

std::vector<VoiceLine> NavigatorLines(const std::filesystem::path& world) {
  auto spoken = VoiceLines(world);
  std::vector<VoiceLine> lines;
  for (auto& row : Engine::ReadGrid<EpliveScenarioMaster>(world / "tables/EpliveScenario.txt")) {
    // The text must match exactly; where two lines say the same, the first is taken.
    auto line = std::ranges::find(spoken, row.NaviText, &VoiceLine::text);
    if (line == spoken.end()) throw std::runtime_error("EpliveScenario.txt: nobody speaks " + row.NaviText);
    lines.push_back(*line);
    lines.back().sheet = "Eplive";
    lines.back().cue = row.NaviVoice();
  }
  return lines;
}

Speaker::Speaker(const std::filesystem::path& world) {
  auto cast = LoadCast(world / "cast");
  for (auto& row : Engine::ReadGrid<TimbreRow>(world / "voices/timbres.txt")) {
    auto& idol = cast.Get(row.id);
    // The id is the index. Ids without a row leave entries with an empty variant, by which Speak
    // knows them.
    if (timbres.size() <= static_cast<size_t>(row.id)) timbres.resize(row.id + 1);
    timbres[row.id] = {row.variant, row.size, row.breath, row.bright, idol.voicePitch, idol.voiceSpeed};
  }
}

Sound Speaker::Speak(const VoiceLine& line) const {
  auto& timbre = timbres.at(line.idol);
  if (timbre.variant.empty()) throw std::runtime_error(fmt::format("voices: idol {} has no timbre", line.idol));
  Scratch scratch;
  // With speed 150 and size 1.25 it speaks at 120; the resampling below then brings it back to
  // 150.
  Run({"espeak-ng", "-v", "ja+" + timbre.variant, "-p", std::to_string(timbre.pitch), "-s",
    std::to_string(static_cast<int>(timbre.speed / timbre.size)), "-w", (scratch / "line.wav").string(), line.kana});
  int rate = 0;
  auto spoken = ReadWave(scratch / "line.wav", &rate);
  // Played faster, a mouth becomes smaller and the voice higher; the speed was taken back above.
  auto voice = Resample(spoken.left, static_cast<double>(rate) / sampleRate * timbre.size);

  Filter chest, presence, air;
  chest.Set(150);
  presence.Set(3300, 0.8f);
  air.Set(5200, 0.6f);
  Noise noise(line.idol);
  // The band is added to a signal that already holds it once, hence the minus 1.
  float level = 0, gain = Decibels(timbre.bright) - 1;
  for (float& x : voice) {
    float y = chest.High(x);
    // Follows the loudness slowly, so that the breath swells with the voice and sinks in pauses.
    level += (std::abs(y) - level) * 0.002f;
    x = y + presence.Band(y) * gain + air.High(noise()) * level * timbre.breath;
  }
  // The program thinks too long at every comma.
  size_t quiet = 0, kept = 0, first = voice.size(), last = 0;
  for (size_t i = 0; i < voice.size(); ++i) {
    quiet = std::abs(voice[i]) > 0.004f ? 0 : quiet + 1;
    // Only the first 0.16 seconds of a pause are kept: half a second shrinks to that.
    if (quiet > sampleRate * 0.16) continue;
    if (quiet == 0) {
      // Both marks count in kept samples, not in i, since the voice is packed in place.
      first = std::min(first, kept);
      last = kept + 1;
    }
    voice[kept++] = voice[i];
  }
  voice.resize(kept);
  // Without one loud sample first is still the full length and last is 0.
  if (first >= last) throw std::runtime_error("voices: nothing to hear in " + line.kana);
  // Leaves up to a hundredth of a second before the first loud sample, less if the voice starts
  // sooner, and a twelfth after the last.
  size_t before = std::min<size_t>(first, sampleRate / 100), after = sampleRate / 12;
  Sound sound(last - first + before + after);
  std::copy(voice.begin() + first - before, voice.begin() + std::min(last + after, voice.size()), sound.left.begin());
  sound.right = sound.left;
  sound.Add(Reverberate(sound, 0.35f, 4500), 0.09f);
  // Comes after the reverberation so that its tail is faded too.
  sound.Fade(0.004f, 0.06f);
  Master(sound, -14, 0.8f);
  return sound;
}

}
