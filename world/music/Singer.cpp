/*
 * Turns the notes of a track into two lists on one time axis, shapes of the mouth and pitches, and
 * renders sound from them. Sing spells each note, lets Speak append the shapes of its consonant
 * and vowel, and adds how long the vowel is held. SingOnce then glides through both lists once per
 * voice and mixes the result into the same Sound. It only walks forward, so the shapes have to be
 * sorted by time before.
 */
#include "Singer.h"
#include "Synth.h"
#include <array>
#include <fmt/format.h>
#include <stdexcept>

namespace World {
namespace {

// What the mouth does at one moment; between two moments it glides.
struct Mouth {
  float time = 0;
  std::array<float, 4> formants{};
  // Strengths of the buzz, of the noise that passes the throat and of the noise that bypasses it;
  // hissAt is the centre of the latter in Hz.
  float voice = 0, breath = 0, hiss = 0, hissAt = 5000;
};

// Resonances in Hz from the lowest up, before they are scaled by the size of the singer.
constexpr std::array<float, 4> vowelA{880, 1480, 2950, 4200}, vowelI{330, 2750, 3500, 4400}, vowelU{390, 1380, 2800, 4150},
  vowelE{560, 2300, 3050, 4250}, vowelO{540, 960, 2900, 4150}, humming{290, 1250, 2500, 3900};

struct Syllable {
  std::string start;                    // the consonant, as it is written in Latin letters
  char vowel;                           // a i u e o, N hums, - holds the one before, Q stops
};

// The table is built at the first call. A text has to match an entry as a whole, so きゃ is one
// syllable; a note without text sings a, and anything unknown throws.
Syllable Spell(const std::string& kana) {
  static const auto table = [] {
    std::map<std::string, Syllable> table;
    // An empty string marks a gap in the row and gets no entry.
    auto row = [&](const char* start, std::array<const char*, 5> kana) {
      for (int i = 0; i < 5; ++i)
        if (*kana[i]) table[kana[i]] = {start, "aiueo"[i]};
    };
    row("", {"あ", "い", "う", "え", "お"});
    row("k", {"か", "き", "く", "け", "こ"});
    row("g", {"が", "ぎ", "ぐ", "げ", "ご"});
    row("s", {"さ", "", "す", "せ", "そ"});
    row("z", {"ざ", "", "ず", "ぜ", "ぞ"});
    row("t", {"た", "てぃ", "とぅ", "て", "と"});
    row("d", {"だ", "でぃ", "どぅ", "で", "ど"});
    row("n", {"な", "に", "ぬ", "ね", "の"});
    row("h", {"は", "ひ", "", "へ", "ほ"});
    row("b", {"ば", "び", "ぶ", "べ", "ぼ"});
    row("p", {"ぱ", "ぴ", "ぷ", "ぺ", "ぽ"});
    row("m", {"ま", "み", "む", "め", "も"});
    row("y", {"や", "", "ゆ", "いぇ", "よ"});
    row("r", {"ら", "り", "る", "れ", "ろ"});
    row("w", {"わ", "うぃ", "", "うぇ", "うぉ"});
    row("f", {"ふぁ", "ふぃ", "ふ", "ふぇ", "ふぉ"});
    row("sh", {"しゃ", "し", "しゅ", "しぇ", "しょ"});
    row("ch", {"ちゃ", "ち", "ちゅ", "ちぇ", "ちょ"});
    row("j", {"じゃ", "じ", "じゅ", "じぇ", "じょ"});
    row("ts", {"", "", "つ", "", ""});
    row("ky", {"きゃ", "", "きゅ", "", "きょ"});
    row("gy", {"ぎゃ", "", "ぎゅ", "", "ぎょ"});
    row("ny", {"にゃ", "", "にゅ", "", "にょ"});
    row("hy", {"ひゃ", "", "ひゅ", "", "ひょ"});
    row("my", {"みゃ", "", "みゅ", "", "みょ"});
    row("ry", {"りゃ", "", "りゅ", "", "りょ"});
    row("by", {"びゃ", "", "びゅ", "", "びょ"});
    row("py", {"ぴゃ", "", "ぴゅ", "", "ぴょ"});
    // The same consonants again for a second spelling: づ sounds like ず, ぢ like じ and を like お.
    row("z", {"", "", "づ", "", ""});
    row("j", {"", "ぢ", "", "", ""});
    row("", {"", "", "", "", "を"});
    table["ん"] = {"", 'N'};
    table["ー"] = {"", '-'};
    table["っ"] = {"", 'Q'};
    return table;
  }();
  if (kana.empty()) return {"", 'a'};
  auto found = table.find(kana);
  if (found == table.end()) throw std::runtime_error("nobody can sing " + kana);
  return found->second;
}

// Sing deals with - and Q before it asks here; they would get the shape of a.
const std::array<float, 4>& Formants(char vowel) {
  switch (vowel) {
    case 'i': return vowelI;
    case 'u': return vowelU;
    case 'e': return vowelE;
    case 'o': return vowelO;
    case 'N': return humming;
    default: return vowelA;
  }
}

std::array<float, 4> Toward(const std::array<float, 4>& from, const std::array<float, 4>& to, float t) {
  std::array<float, 4> between;
  for (int i = 0; i < 4; ++i) between[i] = from[i] + (to[i] - from[i]) * t;
  return between;
}

// Consonants come before the beat, so that the vowel sits on it.
float Duration(const std::string& start) {
  // Every consonant in the table of Spell needs an entry here, because at() throws for a missing
  // one.
  static const std::map<std::string, float> seconds{{"", 0.02f}, {"k", 0.07f}, {"ky", 0.08f}, {"g", 0.045f}, {"gy", 0.05f}, {"s", 0.10f},
    {"sh", 0.10f}, {"z", 0.07f}, {"j", 0.07f}, {"t", 0.06f}, {"ts", 0.09f}, {"ch", 0.09f}, {"d", 0.045f}, {"n", 0.06f}, {"ny", 0.065f},
    {"h", 0.07f}, {"hy", 0.07f}, {"f", 0.07f}, {"b", 0.05f}, {"by", 0.05f}, {"p", 0.06f}, {"py", 0.06f}, {"m", 0.065f}, {"my", 0.065f},
    {"y", 0.05f}, {"r", 0.035f}, {"ry", 0.04f}, {"w", 0.05f}};
  return seconds.at(start);
}

// Appends the shapes from the start of the consonant until just after the beat. The last one is
// the full vowel, and Sing relies on that when it sets its level. In a crowded note some times can
// come out of order, which the sorting in Sing puts right.
void Speak(std::vector<Mouth>& mouths, const std::string& start, const std::array<float, 4>& before, const std::array<float, 4>& vowel,
  float from, float beat) {
  auto at = [&](float time, const std::array<float, 4>& formants, float voice, float breath = 0, float hiss = 0, float hissAt = 5000) {
    mouths.push_back({time, formants, voice, breath, hiss, hissAt});
  };
  char kind = start.empty() ? ' ' : start[0];
  bool soft = start.ends_with('y') && start.size() == 2;      // kya, nya ...: by way of i
  // The shape the consonant opens into: しゃ starts from i and bends to a, while さ has the shape of
  // a from the start.
  auto locus = soft || kind == 'y' || start == "sh" || start == "ch" || start == "j" ? vowelI : vowel;
  std::array<float, 4> closed{260, locus[1] * 0.9f, locus[2], locus[3]};
  // This has to come before the branch for t, since ts begins with the same letter. With ts and ch
  // the mouth is shut first and the hiss bursts out within 4 ms; with s and sh it swells. A ch of
  // 90 ms opens after 31.5 ms.
  if (kind == 's' || start == "ch" || start == "ts") {
    float center = start == "sh" || start == "ch" ? 3900.f : 6600.f;
    bool stops = start != "s" && start != "sh";
    float open = from + (beat - from) * (stops ? 0.35f : 0.2f);
    at(from, before, stops ? 0 : 0.25f);
    at(open, closed, 0, 0.05f, stops ? 0 : 0.5f, center);
    at(open + 0.004f, closed, 0, 0.05f, 0.6f, center);
    at(beat - 0.012f, locus, 0, 0.1f, 0.45f, center);
    at(beat, locus, 0.6f, 0.1f, 0, center);
  } else if (kind == 'k' || kind == 't' || kind == 'p') {
    // The burst of k follows the second resonance of the vowel: 1776 Hz before a, 3300 before i,
    // and before o 1152 is raised to 1500.
    float center = kind == 'k' ? std::clamp(locus[1] * 1.2f, 1500.f, 3600.f) : kind == 't' ? 4600.f : 1100.f;
    at(from, before, 0.1f);
    at(from + 0.012f, closed, 0);
    // Silence is held up to here, so that the burst 3 ms later is sudden and not a slow swell.
    at(beat - 0.024f, closed, 0);
    at(beat - 0.021f, closed, 0, 0.1f, 0.75f, center);
    at(beat - 0.006f, locus, 0.05f, 0.25f, 0.1f, center);
    at(beat, locus, 0.6f, 0.12f);
  } else if (kind == 'g' || kind == 'd' || kind == 'b' || kind == 'z' || kind == 'j') {
    float hiss = kind == 'z' || kind == 'j' ? 0.3f : 0;
    at(from, before, 0.4f);
    // The voice goes on behind the closed mouth, which sets these apart from k, t and p.
    at(from + 0.015f, closed, 0.18f, 0, hiss, kind == 'j' ? 3900 : 6200);
    at(beat - 0.01f, closed, 0.2f, 0, hiss + 0.15f, kind == 'g' ? 2200.f : kind == 'b' ? 900.f : 4300.f);
    at(beat, locus, 0.75f);
  } else if (kind == 'h' || kind == 'f') {
    at(from, Toward(before, vowel, 0.5f), 0.25f, 0.2f);
    // No closure: the mouth already has the shape of the vowel, and only breath goes through it.
    at(from + 0.02f, vowel, 0, kind == 'h' ? 0.42f : 0.25f, kind == 'f' ? 0.1f : 0, 1600);
    at(beat - 0.008f, vowel, 0.1f, 0.35f);
    at(beat, vowel, 0.7f, 0.15f);
  } else if (kind == 'n' || kind == 'm') {
    std::array<float, 4> nose{280, kind == 'm' ? 1000.f : 1450.f, 2400, 3900};
    at(from, before, 0.8f);
    at(from + 0.015f, nose, 0.42f);
    at(beat - 0.008f, nose, 0.45f);
    // The nose opens into the vowel a little after the beat, and for にゃ by way of i.
    at(beat + 0.012f, soft ? locus : Toward(nose, vowel, 0.7f), 0.9f);
  } else if (kind == 'r') {
    at(from, before, 0.9f);
    // A single dip of the voice half way, too short for a closure.
    at((from + beat) / 2, {380, 1700, 2500, 3900}, 0.3f);
    at(beat + 0.008f, soft ? vowelI : vowel, 0.95f);
  } else if (kind == 'y' || kind == 'w') {
    at(from, before, 0.9f);
    at(beat - 0.01f, kind == 'y' ? vowelI : vowelU, 0.75f);
    at(beat + 0.03f, Toward(kind == 'y' ? vowelI : vowelU, vowel, 0.6f), 0.95f);
  } else {
    at(from, before, 0.85f);
    at(beat, Toward(before, vowel, 0.6f), 0.9f);
  }
  if (soft) at(beat + 0.03f, Toward(vowelI, vowel, 0.5f), 0.95f);
  // The vowel must stay the last entry, so it comes at least 10 ms after whatever was added
  // before.
  at(std::max(beat + 0.045f, mouths.back().time + 0.01f), vowel, 1);
}

// One resonance after the other, as in a throat.
struct Resonance {
  float a = 1, b = 0, c = 0, y1 = 0, y2 = 0;
  // The width decides how quickly the ringing dies away. As a makes up for b and c, a steady input
  // passes with gain 1, and four in a row do not change the level at the bottom. The past outputs
  // are kept, so it can be retuned while it sounds.
  void Set(float frequency, float width) {
    constexpr float pi = std::numbers::pi_v<float>;
    c = -std::exp(-2 * pi * width / sampleRate);
    b = 2 * std::exp(-pi * width / sampleRate) * std::cos(2 * pi * frequency / sampleRate);
    a = 1 - b - c;
  }
  float operator()(float x) {
    float y = a * x + b * y1 + c * y2;
    y2 = y1;
    return y1 = y;
  }
};

struct Pitch {
  float time, end, pitch, loud;
};

// Adds one voice to what is already in out. The pitches must not be empty; tune is in semitones,
// late in seconds, and pan goes from -1 to 1.
void SingOnce(Sound& out, const std::vector<Mouth>& mouths, const std::vector<Pitch>& pitches, float size, float tune, float late,
  float pan, uint32_t seed) {
  if (mouths.empty()) return;
  size_t frames = static_cast<size_t>((mouths.back().time + 0.2f + late) * sampleRate);
  if (out.Frames() < frames) out.Resize(frames);
  Wave cords;
  Noise noise(seed);
  std::array<Resonance, 4> throat;
  Filter hiss, chest, edge;
  chest.Set(170);
  edge.Set(1700, 0.6f);
  float level = 0.1f;
  // Scooped starts as the number of a note that does not exist, so that the first note can be
  // scooped too.
  size_t mouth = 0, note = 0, scooped = pitches.size();
  float pitch = pitches[0].pitch, wander = 0, frequency = 300, voice = 0, breath = 0, hissing = 0, loud = 0.7f;
  constexpr int control = 32;
  for (size_t i = static_cast<size_t>(late * sampleRate); i < frames; ++i) {
    float t = i / static_cast<float>(sampleRate) - late;
    // The slow values are renewed every 32 samples, 0.67 ms. A late voice may start between two of
    // these steps and is silent until the next, since voice and breath begin at 0.
    if (i % control == 0) {
      while (mouth + 1 < mouths.size() && mouths[mouth + 1].time <= t) ++mouth;
      while (note + 1 < pitches.size() && pitches[note + 1].time - 0.035f <= t) ++note;
      auto &now = mouths[mouth], &next = mouths[std::min(mouth + 1, mouths.size() - 1)];
      // Two shapes at the same time would divide by zero; the later one counts then.
      float x = t < now.time ? 0 : next.time > now.time ? std::clamp((t - now.time) / (next.time - now.time), 0.f, 1.f) : 1;
      auto mix = [&](float a, float b) { return a + (b - a) * x; };
      float held = t - pitches[note].time;
      // Here voice is still that of the step before: only a note that starts out of silence is
      // scooped, and only once, while connected ones glide.
      if (held < 0.02f && note != scooped && voice < 0.1f)
        pitch = pitches[scooped = note].pitch - 0.8f; // a phrase begins from a little below
      // About 3 % of the remaining way per step, so 63 % after 22 ms. The glide begins before the
      // beat, because the next note is taken 35 ms early.
      pitch += (pitches[note].pitch - pitch) * (1 - std::exp(-control / (0.022f * sampleRate)));
      wander += noise() * 0.012f - wander * 0.01f;
      // Vibrato sets in after 0.22 s and is full at about 0.55 s. Its speed depends on the tuning,
      // so the voices of a group do not shake together.
      float shake = 0.28f * std::clamp((held - 0.22f) * 3, 0.f, 1.f) * std::sin(2 * std::numbers::pi_v<float> * (5.5f + tune * 3) * t);
      frequency = Frequency(pitch + shake + wander + tune);
      loud += (pitches[note].loud - loud) * 0.02f;
      voice = mix(now.voice, next.voice) * (0.8f + 0.2f * std::min(1.f, held * 6 + 0.4f));
      breath = mix(now.breath, next.breath) + 0.018f * voice;
      hissing = mix(now.hiss, next.hiss);
      constexpr std::array<float, 4> widths{90, 120, 190, 280};
      for (int f = 0; f < 4; ++f) {
        float center = mix(now.formants[f], next.formants[f]) * size;
        // At 880 Hz the first resonance of i, about 343 Hz for size 1.04, is lifted to 898; below
        // the sung pitch it would have no tone to strengthen.
        if (f == 0) center = std::max(center, frequency * 1.02f);   // singers open the mouth for high notes
        throat[f].Set(center, widths[f] * (1 + frequency / 1400));
      }
      hiss.Set(mix(now.hissAt, next.hissAt), 1.6f);
    }
    float buzz = cords.Saw(frequency);
    float y = (buzz + 4.5f * edge.High(buzz)) * voice + noise() * breath;
    for (auto& resonance : throat) y = resonance(y);
    y = chest.High(y) * 0.3f;
    // The level rises twenty times faster than it falls, so loud starts are caught and short gaps
    // are not pumped up. The floor of 0.03 below limits the boost to about 2.3.
    level += (std::abs(y) - level) * (std::abs(y) > level ? 0.004f : 0.0002f);   // close to the microphone: held even
    y *= std::pow(0.12f / std::max(level, 0.03f), 0.6f);
    // The hiss joins after the levelling, so consonants do not push down the vowel; tanh keeps the
    // voice below 0.6.
    y = std::tanh((y + hiss.Band(noise()) * hissing * 0.3f) * loud * 1.6f) * 0.6f;
    // The squares of both gains add up to 1, so a voice is equally strong wherever it stands.
    out.left[i] += y * std::sqrt((1 - pan) / 2);
    out.right[i] += y * std::sqrt((1 + pan) / 2);
  }
}
}

Sound Sing(const Song& song, const Track& track) {
  std::vector<Mouth> mouths;
  std::vector<Pitch> pitches;
  std::array<float, 4> before = vowelA;
  float freeFrom = 0;                                          // until here the mouth is busy with the note before
  bool silent = true;
  for (size_t i = 0; i < track.notes.size(); ++i) {
    auto& note = track.notes[i];
    auto syllable = Spell(note.text);
    float beat = static_cast<float>(song.Seconds(note.tick)), end = static_cast<float>(song.Seconds(note.tick + note.length));
    // Gaps of up to two ticks still count as sung in one breath.
    bool connected = i + 1 < track.notes.size() && track.notes[i + 1].tick <= note.tick + note.length + 2;
    float next = connected ? Duration(Spell(track.notes[i + 1].text).start) : 0;
    // The vowel is cut within 30 ms. There is no pitch for it, and before stays, so that a
    // following ー can take the vowel up again.
    if (syllable.vowel == 'Q') {
      mouths.push_back({beat, before, 0.8f});
      mouths.push_back({beat + 0.03f, before, 0});
      freeFrom = beat + 0.04f;
      silent = true;
      continue;
    }
    auto vowel = syllable.vowel == '-' ? before : Formants(syllable.vowel);
    // A consonant starts early, but not before the mouth is free or the song begins. If less than
    // 20 ms remain, the vowel comes late instead: a first note at tick 0 has its beat at 0.02 s.
    float from = std::max({beat - Duration(syllable.start), freeFrom, 0.f});
    size_t first = mouths.size();
    Speak(mouths, syllable.start, before, vowel, from, std::max(beat, from + 0.02f));
    // After silence there is no vowel to come from, so the first shape is muted; otherwise the
    // voice would start at once.
    if (silent) mouths[first].voice = mouths[first].breath = mouths[first].hiss = 0;
    silent = !connected;
    // The vowel ends early enough for the next consonant: half a second before さ is held for 0.4
    // s. A very short note still keeps 10 ms.
    float level = syllable.vowel == 'N' ? 0.6f : 1.f, hold = std::max(end - next, mouths.back().time + 0.01f);
    mouths.back().voice = level;
    mouths.push_back({hold, vowel, level * 0.92f});
    if (!connected) mouths.push_back({hold + 0.09f, vowel, 0, 0.02f});
    if (!connected) mouths.push_back({hold + 0.14f, vowel, 0});
    freeFrom = hold;
    before = vowel;
    pitches.push_back({beat, end, static_cast<float>(note.pitch), 0.5f + 0.5f * note.velocity});
  }
  Sound out;
  // SingOnce reads the first pitch without asking, so a track without any sung note ends here.
  if (pitches.empty()) return out;
  std::sort(mouths.begin(), mouths.end(), [](auto& a, auto& b) { return a.time < b.time; });
  mouths.insert(mouths.begin(), {std::max(0.f, mouths.front().time - 0.02f), mouths.front().formants});
  int voices = static_cast<int>(track.Get("voices", 1));
  float size = track.Get("size", 1.04f);
  for (int i = 0; i < voices; ++i) {
    // Three voices stand at -1, 0 and 1. That one number spreads size, tuning and place, and a
    // single voice gets 0 without dividing by zero.
    float side = voices > 1 ? 2.f * i / (voices - 1) - 1 : 0;
    SingOnce(out, mouths, pitches, size * (1 + 0.035f * side), 0.07f * side, i ? 0.006f + 0.007f * i : 0, side * 0.7f, 31 + i);
  }
  // Voices that differ add up in power, not in amplitude, hence the root: four are scaled by one
  // half.
  out.Scale(1 / std::sqrt(static_cast<float>(voices)));
  return out;
}

}
