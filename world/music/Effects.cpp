/*
 * Computes the short sounds of the game from oscillators, filtered noise and drum hits. EffectCues
 * tells which cue plays which effect; EffectMaker reads the recipes once, and Make turns an
 * effect's name into a sound. The layers of a sound are added up on a Board, from a recipe's steps
 * or from a function in a table, and then Make adds the room, closes a loop, sets the peak and
 * trims the tail, in this order. Taps go another way: their names are put together in EffectCues
 * and taken apart again in MakeTap, so both have to keep to the same pattern, and they get no
 * room.
 */
#include "Effects.h"
#include "Instruments.h"
#include "Mixer.h"
#include "Synth.h"
#include <fmt/format.h>
#include <fstream>
#include <functional>
#include <sstream>
#include <stdexcept>

namespace World {
namespace {

// One sound in the making. Pitches are those of a keyboard, times are seconds.
class Board {
public:
  Sound sound;
  // Read only when all steps are played, so a "room" anywhere in a recipe holds for the whole
  // sound. 0 means no reverberation, and also that the tail isn't trimmed.
  float hall = 0.16f;                                          // how much of a small room is around it
  float room = 0.9f;
  float turn = 0;                                              // goes round after so many seconds

  // Drawn for 1.8 times the ring, when the tone has sunk to exp(-7.56), about 0.0005, and can be
  // cut off unheard. The place between left and right follows from the pitch, so the same key
  // comes from the same side each time.
  Board& Glass(float pitch, float at = 0, float loud = 0.5f, float ring = 0.45f) {
    return Draw(
      at, ring * 1.8f,
      [=](float t) {
        float f = 2 * std::numbers::pi_v<float> * Frequency(pitch) * t;
        // The third partial bends the phase of the tone, and this bending dies faster than the
        // tone itself: a bright strike that becomes pure. The rise over the first 1.1 ms keeps the
        // start from clicking.
        return loud * std::exp(-t * 4.2f / ring) * std::min(1.f, t * 900) *
          (std::sin(f + 0.7f * std::exp(-t * 12 / ring) * std::sin(f * 3)) + 0.22f * std::sin(f * 2.005f) * std::exp(-t * 8));
      },
      0.25f * std::sin(pitch * 2.1f));
  }
  // The high partial at 3.93 times the pitch dies four times as fast as the tone and leaves a
  // short knock.
  Board& Wood(float pitch, float at = 0, float loud = 0.6f, float ring = 0.13f) {
    return Draw(
      at, ring * 2.5f,
      [=](float t) {
        float f = 2 * std::numbers::pi_v<float> * Frequency(pitch) * t;
        return loud * std::min(1.f, t * 1500) *
          (std::sin(f) * std::exp(-t * 3.5f / ring) + 0.35f * std::sin(f * 3.93f) * std::exp(-t * 14 / ring));
      },
      0.1f * std::sin(pitch));
  }
  // Noise whose colour moves.
  Board& Air(float from, float to, float at, float length, float loud = 0.3f, float swell = 0.4f) {
    // Seeded by the arguments, so the same call gives the same noise with each build. Left and
    // right have different seeds, which makes it wide.
    Noise left(static_cast<uint32_t>(from)), right(static_cast<uint32_t>(to) + 9);
    Filter a, b;
    size_t first = Reach(at, length);
    for (size_t i = 0; i < static_cast<size_t>(length * sampleRate); ++i) {
      float x = i / (length * sampleRate);
      if (i % 16 == 0) {
        // The colour moves by equal ratios, as pitch is heard: from 2000 to 8000 it is at 4000
        // halfway. Setting it every 16 samples spares the power function for the others.
        float center = from * std::pow(to / from, x);
        a.Set(center, 1.4f);
        b.Set(center * 1.06f, 1.4f);
      }
      // Rises to 1 at `swell` and falls to 0 at the end, and is squared where it is used: with a
      // swell of 0.4, x = 0.7 gives 0.5 and so a quarter of the loudness.
      float shape = x < swell ? x / swell : (1 - x) / (1 - swell);
      sound.left[first + i] += a.Band(left()) * shape * shape * loud;
      sound.right[first + i] += b.Band(right()) * shape * shape * loud;
    }
    return *this;
  }
  // A soft chord that swells and goes.
  Board& Glow(const std::vector<int>& pitches, float at, float length, float loud = 0.2f, float attack = 0.03f) {
    int n = 0;
    for (int pitch : pitches) {
      // The keys go right and left by turns, the first one to the right.
      float side = 0.5f * (++n % 2 ? 1 : -1);
      Wave saw(0.13f * n), twin(0.4f * n);
      Filter soft;
      Draw(
        at, length,
        [=](float t) mutable {
          // The filter closes while the chord fades, from 3300 at the start to about 830 at the
          // end.
          soft.Set(700 + 2600 * std::exp(-t * 3 / length));
          // `attack` has to be above 0. The last factor brings the sound to zero within the last
          // twelfth of a second, as exp(-3) alone would break off audibly.
          float shape = std::min(1.f, t / attack) * std::exp(-t * 3 / length) * std::min(1.f, (length - t) * 12);
          // Two saws a tenth of a semitone apart beat against each other, which makes the chord
          // soft. Each key has waves and a filter of its own, copied into the mutable lambda.
          return soft.Low(saw.Saw(Frequency(pitch + 0.05f)) + twin.Saw(Frequency(pitch - 0.05f))) * shape * loud * 0.6f;
        },
        side);
    }
    return *this;
  }
  // A tone that slides.
  Board& Slide(float from, float to, float at, float length, float loud = 0.3f) {
    float phase = 0;
    return Draw(
      at, length,
      [=](float t) mutable {
        float x = t / length;
        // The phase is summed up sample by sample, because frequency times t would jump while the
        // frequency changes. x * (2 - x) starts fast and arrives slowly: from 55 to 77 it is at
        // 71.5 after half the time.
        phase += 2 * std::numbers::pi_v<float> * Frequency(from + (to - from) * x * (2 - x)) / sampleRate;
        return loud * (std::sin(phase) + 0.2f * std::sin(phase * 2)) * std::min({1.f, t * 200, (1 - x) * 4});
      },
      0);
  }
  Board& Run(const std::vector<int>& pitches, float at, float step, float loud = 0.4f, float ring = 0.4f) {
    for (int pitch : pitches) {
      Glass(pitch, at, loud, ring);
      at += step;
    }
    return *this;
  }
  Board& Hit(int drum, float at = 0, float loud = 0.6f, float seconds = 0.3f) {
    sound.Add(MachineHit(drum, loud, seconds), 1, static_cast<size_t>(at * sampleRate));
    return *this;
  }
  Board& Dust(float at, float length, float loud = 0.12f, int from = 84) {   // sparkles, denser at first
    Noise chance(from);
    // A pentatonic scale over two octaves, in which tones that overlap by chance don't clash. The
    // factor 10.9 below keeps the index at 10 at most.
    constexpr int tones[]{0, 2, 4, 7, 9, 12, 14, 16, 19, 21, 24};
    // The gaps grow from 0.028 to nearly 0.078 seconds, while the loudness falls towards 40
    // percent.
    for (float t = 0; t < length; t += 0.028f + 0.05f * t / length)
      Glass(from + tones[static_cast<int>((chance() * 0.5f + 0.5f) * 10.9f)], at + t, loud * (1 - 0.6f * t / length), 0.3f);
    return *this;
  }
  Board& Room(float amount, float seconds) {
    hall = amount;
    room = seconds;
    return *this;
  }
  // What would still sound behind the turn is heard at the beginning: nobody notices where it begins again.
  void Close() {
    // The turn must be at least a tenth of a second, as that much is copied from the beginning.
    auto length = static_cast<size_t>(turn * sampleRate);
    for (auto* side : {&sound.left, &sound.right}) {
      // Wraps as often as needed: with a turn of 1 second, what sounds at 1.4 is added at 0.4, and
      // what sounds at 2.4 as well.
      for (size_t i = length; i < side->size(); ++i) (*side)[i % length] += (*side)[i];
      // A tenth of a second more repeats the beginning, so the sound runs on across the seam. It
      // is copied after the tail was added and so contains it.
      side->resize(length + sampleRate / 10);
      std::copy_n(side->begin(), sampleRate / 10, side->begin() + static_cast<std::ptrdiff_t>(length));
    }
  }

private:
  // Makes room for a layer and returns its first frame. It has to come before any writing by
  // index; it only lengthens the sound, and the spare frame makes up for rounding.
  size_t Reach(float at, float length) {
    size_t first = static_cast<size_t>(at * sampleRate), end = first + static_cast<size_t>(length * sampleRate) + 1;
    if (sound.Frames() < end) sound.Resize(end);
    return first;
  }
  // Calls `shape` once for each sample in rising order, with t counted from the layer's own start;
  // Glow and Slide keep a state that relies on this. A pan of 0.25 gives 0.75 on the left and 1.25
  // on the right.
  template<class Shape> Board& Draw(float at, float length, Shape shape, float pan) {
    size_t first = Reach(at, length);
    for (size_t i = 0; i < static_cast<size_t>(length * sampleRate); ++i) {
      float y = shape(i / static_cast<float>(sampleRate));
      sound.left[first + i] += y * (1 - pan);
      sound.right[first + i] += y * (1 + pan);
    }
    return *this;
  }
};

// "run 79+84+88 0 .055": the tones first, then numbers; those left out have their usual value.
void Play(Board& board, const std::string& step) {
  std::istringstream in(step);
  std::string name, keys;
  in >> name >> keys;
  std::vector<float> values;
  for (float value; in >> value;) values.push_back(value);
  auto value = [&](size_t index, float otherwise) { return index < values.size() ? values[index] : otherwise; };
  std::vector<int> pitches;
  std::istringstream tones(keys);
  // Whole keys for run, glow and hit: a fraction is cut off here, while `first` keeps it for the
  // others.
  for (std::string tone; std::getline(tones, tone, '+');) pitches.push_back(static_cast<int>(std::stof(tone)));
  // Reads up to the "+", and throws if there is no number, so every step needs at least one. It
  // isn't a pitch for all names: round and length take seconds here, room the amount.
  float first = std::stof(keys);
  if (name == "glass") board.Glass(first, value(0, 0), value(1, 0.5f), value(2, 0.45f));
  else if (name == "wood") board.Wood(first, value(0, 0), value(1, 0.6f), value(2, 0.13f));
  else if (name == "air") board.Air(first, value(0, first), value(1, 0), value(2, 0.2f), value(3, 0.3f), value(4, 0.4f));
  else if (name == "slide") board.Slide(first, value(0, first), value(1, 0), value(2, 0.2f), value(3, 0.3f));
  else if (name == "run") board.Run(pitches, value(0, 0), value(1, 0.06f), value(2, 0.4f), value(3, 0.4f));
  else if (name == "glow") board.Glow(pitches, value(0, 0), value(1, 0.5f), value(2, 0.2f), value(3, 0.03f));
  else if (name == "hit") board.Hit(pitches[0], value(0, 0), value(1, 0.6f), value(2, 0.3f));
  else if (name == "dust") board.Dust(first, value(0, 0.5f), value(1, 0.12f), static_cast<int>(value(2, 84)));
  else if (name == "room") board.Room(first, value(0, 1));
  else if (name == "round") board.turn = first;
  else if (name == "length") board.sound.Resize(static_cast<size_t>(first * sampleRate));
  else throw std::runtime_error("effects.txt: nobody plays " + step);
}

// What is made of too many pieces to write them down.
struct Swarm {
  const char* name;
  // Has to be above 0, since Make takes 0 as a sign that nothing was found.
  float peak;
  void (*make)(Board&);
};
constexpr Swarm swarms[]{{"gauge-up", 0.3f,
                           [](Board& b) {
                             // The knocks climb from 67 to 87.7 and the last starts at 1.17
                             // seconds, just before the slide beneath them ends at 1.2.
                             for (int i = 0; i < 24; ++i) b.Wood(67 + i * 0.9f, 0.2f + i * 0.042f, 0.3f, 0.05f);
                             b.Slide(55, 77, 0.2f, 1, 0.07f);
                           }},
  {"drumroll", 0.5f,
    [](Board& b) {
      // Hits 34 ms apart grow from 0.12 to about 0.45 in loudness.
      for (int i = 0; i < 64; ++i) b.Hit(38, i * 0.034f, 0.12f + 0.33f * i / 64);
      b.Room(0.2f, 1);
    }},
  {"meteors", 0.66f,
    [](Board& b) {
      for (int i = 0; i < 9; ++i) b.Air(7000, 700, i * 0.11f, 0.5f, 0.22f, 0.1f).Slide(103.f - i, 79.f - i, i * 0.11f, 0.4f, 0.05f);
      b.Glow({53, 60, 65, 72}, 0.5f, 1.6f, 0.26f).Hit(102, 0.5f, 0.5f).Dust(0.5f, 1.2f, 0.1f).Room(0.4f, 2.2f);
    }},
  {"cheer", 0.4f,
    [](Board& b) {                               // many people, each with a vowel of their own
      // A fixed seed gives the same crowd with each build. The numbers are drawn in sequence, so
      // one more call in between changes all voices after it.
      Noise chance(5);
      for (int i = 0; i < 46; ++i) {
        // The last 15 voices come in half a second later, as a second wave.
        float at = 0.35f * std::abs(chance()) + (i > 30 ? 0.5f : 0.f), pitch = 900 + 700 * chance();
        float rise = 1.05f + 0.15f * chance(), length = 0.9f + 0.5f * std::abs(chance());
        b.Air(pitch, pitch * rise, at, length, 0.1f, 0.25f);
      }
      for (int i = 0; i < 26; ++i) b.Hit(39, 0.3f + std::abs(chance()) * 1.3f, 0.06f);
      b.Slide(91, 98, 0.5f, 0.25f, 0.03f).Room(0.35f, 1.6f);
    }},
  {"hold", 0.15f, [](Board& b) {                                // closes on itself every second
    // Steam and no tone: it has to sound with songs in every key.
     Noise chance(3);
     std::vector<float> left(sampleRate), right(sampleRate);
     // Each frequency is a whole number of hertz and so completes whole waves within the one
     // second computed here: its end fits its beginning without a seam. The swell lets the band
     // fade out towards both edges.
     for (int pitch = 2600; pitch < 7600; pitch += 11) {
       float swell = std::sin(std::numbers::pi_v<float> * (pitch - 2600) / 5000), start = chance() * 3, apart = chance();
       for (int i = 0; i < sampleRate; ++i) {
         // The remainder is taken in whole numbers before the conversion, so the angle stays
         // within one turn and keeps its precision late in the second.
         float turn = 2 * std::numbers::pi_v<float> * static_cast<float>(static_cast<int64_t>(i) * pitch % sampleRate) / sampleRate;
         left[i] += swell * std::sin(turn + start);
         right[i] += swell * std::sin(turn + start + apart);
       }
     }
     b.sound.Resize(sampleRate * 2);
     for (size_t i = 0; i < b.sound.Frames(); ++i) {
       // Eight whole waves a second, between half and full loudness, so this too fits at the seam.
       float wave = 0.75f + 0.25f * std::sin(2 * std::numbers::pi_v<float> * 8 * i / sampleRate);
       b.sound.left[i] = left[i % sampleRate] * wave;
       b.sound.right[i] = right[i % sampleRate] * wave;
     }
     // Without a room Make returns before trimming, and the length stays exactly two seconds.
     b.Room(0, 1);
   }}};

// Taps come in families that the player may choose from; the tone says what was hit, the brightness how well.
struct TapFamily {
  // Compared with the beginning of the effect's name. No family's name may begin with another's,
  // or both would play.
  const char* name;
  float volume;
  void (*play)(Board&, float pitch, float bright);
};
constexpr TapFamily tapFamilies[]{
  {"tap00", 0.6f,
    [](Board& b, float pitch, float bright) {
      b.Wood(pitch, 0, 0.5f, 0.06f).Hit(39, 0, 0.22f + 0.2f * bright).Glass(pitch + 12, 0, 0.25f * bright, 0.12f);
    }},
  {"tap01", 0.6f,
    [](Board& b, float pitch, float bright) { b.Glass(pitch, 0, 0.35f + 0.2f * bright, 0.22f).Wood(pitch - 12, 0, 0.35f, 0.04f); }},
  {"tap02", 0.85f, [](Board& b, float pitch, float bright) { b.Hit(82, 0, 0.9f).Wood(pitch - 5, 0, 0.3f + 0.2f * bright, 0.05f); }},
  {"tap03", 0.85f, [](Board& b, float pitch, float bright) {
     b.Hit(36, 0, 0.25f).Hit(38, 0, 0.22f + 0.15f * bright).Wood(pitch, 0, 0.15f + 0.3f * bright, 0.05f);
   }}};

// MakeTap looks for Sky, Long, Flick and Middle in these words to choose pitch and layers, so a
// new name has to fit its tests.
constexpr const char* noteNames[]{
  "Tap", "LongStart", "SkyLongStart", "LongMiddle", "SkyLongMiddle", "LongEnd", "SkyLongEnd", "LongEndFlick", "Flick"};
constexpr const char* judgements[]{"Perfect", "Great", "Good"};

Sound MakeTap(const std::string& file) {                       // tap01-Flick-Great
  // The first and the last dash enclose the note: "tap01-Flick-Great" gives Flick and Great, a
  // brightness of 0.5 and the pitch 88.
  auto dash = file.find('-'), last = file.rfind('-');
  auto note = file.substr(dash + 1, last - dash - 1), judgement = file.substr(last + 1);
  float bright = judgement == "Perfect" ? 1 : judgement == "Great" ? 0.5f : 0.1f;
  // The order counts: LongEndFlick also starts with "Long" and has to be caught before that test,
  // SkyLongEnd before both.
  float pitch = note.starts_with("Sky") ? 91 : note == "Flick" || note == "LongEndFlick" ? 88 : note.starts_with("Long") ? 86 : 84;
  if (judgement == "Good") pitch -= 5;
  Board board;
  for (auto& family : tapFamilies)
    if (file.starts_with(family.name)) family.play(board, pitch, bright);
  if (note == "Flick" || note == "LongEndFlick") board.Air(2200, 7500, 0, 0.16f, 0.5f * (0.5f + bright / 2), 0.2f);
  if (note.starts_with("Sky")) board.Glass(pitch + 7, 0.015f, 0.2f * bright, 0.3f).Air(5000, 9000, 0, 0.12f, 0.2f, 0.1f);
  if (note.ends_with("Middle")) board.sound.Scale(0.6f);
  // Whatever the layers add up to, the peak becomes 0.6 for Perfect, 0.55 for Great and 0.51 for
  // Good; a Middle gets 0.6 of that, as 0.36 for Perfect. The floor avoids a division by zero in
  // silence.
  board.sound.Scale((0.5f + 0.1f * bright) / std::max(board.sound.Peak(), 0.01f) * (note.ends_with("Middle") ? 0.6f : 1));
  board.sound.Fade(0, 0.01f);
  return board.sound;
}

}

std::vector<EffectCue> EffectCues(const std::filesystem::path& world) {
  std::vector<EffectCue> cues;
  std::ifstream in(world / "music/cues.txt");
  if (!in) throw std::runtime_error("cues.txt cannot be read");
  std::string sheet;
  for (std::string line; std::getline(in, line);) {
    std::istringstream words(line);
    EffectCue cue;
    if (!(words >> cue.name) || cue.name[0] == '#') continue;
    words >> cue.effect >> cue.loop;
    // A line "sheet NAME" plays nothing: it names the sheet for the lines that follow, until the
    // next one.
    if (cue.name == "sheet") {
      sheet = cue.effect;
      continue;
    }
    cue.sheet = sheet;
    // "se_0123" gets the number 123. A name that is just "se_" is no problem, as the character
    // behind the end reads as zero and isn't a digit.
    if (cue.name.starts_with("se_") && std::isdigit(static_cast<unsigned char>(cue.name[3]))) cue.number = std::stoi(cue.name.substr(3));
    cues.push_back(cue);
  }
  // The place in tapFamilies makes the sheet's name, LiveSE00 for the first. Moving a family would
  // give its 27 sounds to another sheet.
  int set = 0;
  for (auto& family : tapFamilies) {
    for (auto* note : noteNames)
      for (auto* judgement : judgements)
        cues.push_back({fmt::format("LiveSE{:02}", set), std::string(note) + judgement, -1,
          fmt::format("{}-{}-{}", family.name, note, judgement), 0, family.volume});
    ++set;
  }
  return cues;
}

EffectMaker::EffectMaker(const std::filesystem::path& world) {
  std::ifstream in(world / "music/effects.txt");
  if (!in) throw std::runtime_error("effects.txt cannot be read");
  Recipe* last = nullptr;
  for (std::string line; std::getline(in, line);) {
    if (line.empty() || line[0] == '#') continue;
    std::istringstream words(line);
    if (line[0] != ' ') {
      std::string name;
      words >> name;
      // A name that comes again goes on with the same recipe: its peak is replaced, its steps are
      // added.
      last = &recipes[name];
      words >> last->peak;
    }
    std::string steps;
    std::getline(words, steps);
    // Indented lines are joined without a comma, so one step may run over two lines, and a line
    // after which a new step begins has to end with a comma.
    if (last) last->steps += steps;
  }
}

Sound EffectMaker::Make(const std::string& effect) const {
  if (effect.starts_with("tap0")) return MakeTap(effect);
  Board board;
  float peak = 0;
  for (auto& swarm : swarms)
    if (effect == swarm.name) {
      swarm.make(board);
      peak = swarm.peak;
    }
  // A recipe with the name of a swarm plays on the same board, and its peak is the one that
  // counts.
  if (auto recipe = recipes.find(effect); recipe != recipes.end()) {
    peak = recipe->second.peak;
    std::istringstream steps(recipe->second.steps);
    for (std::string step; std::getline(steps, step, ',');) Play(board, step);
  }
  if (peak == 0) throw std::runtime_error("no effect " + effect);
  // Added before the loop is closed, so that the reverberation too runs over the seam, and before
  // the scaling, so that the peak includes it.
  if (board.hall > 0) board.sound.Add(Reverberate(board.sound, board.room, 6000), board.hall);
  if (board.turn > 0) board.Close();
  auto& sound = board.sound;
  sound.Scale(peak / std::max(sound.Peak(), 0.001f));
  // Loops and sounds without a room keep their length, since trimming or fading would break the
  // seam.
  if (board.hall == 0 || board.turn > 0) return sound;
  // The tail ends where nobody hears it any more.
  size_t end = sound.Frames();
  while (end > 1 && std::abs(sound.left[end - 1]) + std::abs(sound.right[end - 1]) < 0.0015f) --end;
  sound.Resize(end);
  // At most a quarter of the sound is faded, so a short one keeps its body: 0.2 seconds get 0.05.
  sound.Fade(0, std::min(0.08f, sound.Seconds() / 4));
  return sound;
}

}
