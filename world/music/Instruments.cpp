/*
 * Renders one track of a song into stereo samples. Play chooses the way by the track's instrument
 * name: the two prefixed kinds become a temporary MIDI file that fluidsynth renders, and the rest
 * is computed here, except the voice, which is sung elsewhere. A name with no branch of its own is
 * looked up among the patches and throws if it is missing there. The computed ways turn ticks into
 * seconds through the song and add each note into a shared buffer, so overlapping notes sum. Noise
 * is seeded from ticks, pitches and drum numbers, not from a clock.
 */
#include "Instruments.h"
#include "Singer.h"
#include "Synth.h"
#include <fmt/format.h>
#include <fstream>
#include <stdexcept>

namespace World {
namespace {

// Subtracted from the start of each MIDI note, so that the sample is heard on the beat: a note due
// at 1 second is sent at 9965 instead of 10000.
constexpr int samplesSpeak = 35;   // the recorded instruments take that long to be heard, in tenths of a millisecond
constexpr const char* soundFont = "/usr/share/sounds/sf2/FluidR3_GM.sf2";

// Builds a fresh generator for the pair and takes its first value, so it keeps no state and the
// order of calls does not matter.
float Hash(int a, int b) { return Noise(static_cast<uint32_t>(a * 7919 + b * 104729 + 17))(); }

// ---- General MIDI ----

// Times go in as tenths of a millisecond, so that no tempo is ever rounded.
std::string MidiFile(const Song& song, const Track& track, int program, int channel) {
  struct Event {
    int time;
    // Settles events at the same time: program change 0, note off 1, note on 2, closing event 3. A
    // repeated pitch is thus released before it is struck again, not silenced by the end of its
    // predecessor.
    int order;
    std::string bytes;
  };
  std::vector<Event> events;
  auto message = [](int a, int b, int c) { return std::string{static_cast<char>(a), static_cast<char>(b), static_cast<char>(c)}; };
  events.push_back({0, 0, std::string{static_cast<char>(0xC0 | channel), static_cast<char>(program)}});
  int loose = static_cast<int>(track.Get("loose", 4) * 10);   // milliseconds by which a player is early or late
  float strum = track.Get("strum", 0);
  int chordTick = -1, inChord = 0;
  for (auto& note : track.notes) {
    // Counts the notes since the chord's first one, which works only if notes of one tick are
    // neighbours in the track. With a strum of 12 the third note comes 2 * 12 * 10 = 240 units, or
    // 24 ms, late.
    inChord = note.tick == chordTick ? inChord + 1 : 0;
    chordTick = note.tick;
    // The random part depends on the tick alone, so the notes of a chord are shifted together and
    // only the strum pulls them apart.
    double late = Hash(note.tick, 3) * loose + inChord * strum * 10 - samplesSpeak;
    // An early first note would fall before zero, and the unsigned delta below would turn that
    // into a huge wait.
    int time = std::max(0, static_cast<int>(song.Seconds(note.tick) * 10000 + late));
    float connect = track.Get("legato", 0.96f);
    // The end follows the written time, not the shifted start, so a late note gets shorter, but it
    // keeps at least 20 ms.
    int end = std::max(time + 200, static_cast<int>(song.Seconds(note.tick + note.length * connect) * 10000));
    // MIDI reads a note on with velocity 0 as a note off, hence the lower bound of 1. A velocity
    // of 0.8 lands near 96.
    int velocity = std::clamp(static_cast<int>(note.velocity * 120 + Hash(note.tick, note.pitch) * 5), 1, 127);
    events.push_back({time, 2, message(0x90 | channel, note.pitch, velocity)});
    events.push_back({end, 1, message(0x80 | channel, note.pitch, 0)});
  }
  // Four seconds after the song ends. The controller message matters for its time: it moves the
  // end of the track back so that the last notes can ring out.
  int end = static_cast<int>(song.Seconds(song.length) * 10000) + 40000;
  events.push_back({end, 3, message(0xB0 | channel, 7, 100)});
  // Comparing the bytes as well gives equal moments a fixed order, which std::sort alone does not
  // promise. The program change stays first, as no time is below zero.
  std::sort(
    events.begin(), events.end(), [](auto& a, auto& b) { return std::tie(a.time, a.order, a.bytes) < std::tie(b.time, b.order, b.bytes); });
  // The length is given because the text begins with a zero byte and would otherwise end there.
  // The last three bytes are 1,000,000 microseconds.
  std::string body("\0\xFF\x51\x03\x0F\x42\x40", 7);          // one quarter a second
  int time = 0;
  for (auto& event : events) {
    uint32_t delta = event.time - time;
    time = event.time;
    // Deltas are written seven bits a byte, highest first, with the top bit set on all but the
    // last. 200 becomes 0x81 0x48. Four bytes hold 28 bits, about seven hours in these units.
    for (int shift = 21; shift > 0; shift -= 7)
      if (delta >> shift) body += static_cast<char>(((delta >> shift) & 127) | 128);
    body += static_cast<char>(delta & 127);
    body += event.bytes;
  }
  body += std::string("\0\xFF\x2F\0", 4);
  // 10000 ticks a quarter at one quarter a second make a tick a tenth of a millisecond, the unit
  // of the event times. The song's own tempo is already contained in those times.
  std::string file("MThd\0\0\0\6\0\0\0\1\x27\x10MTrk", 18);    // 10000 ticks a quarter
  // The track length is stored with the highest byte first and counts only the body, so it can be
  // written only once the body is complete.
  for (int shift = 24; shift >= 0; shift -= 8) file += static_cast<char>(body.size() >> shift);
  return file + body;
}

// Channel 9, counted from zero, is the percussion channel of General MIDI, where the program
// selects a kit instead of an instrument.
Sound PlayGeneral(const Song& song, const Track& track, int program, bool drums) {
  Scratch scratch;
  // The stream is a temporary, so the file is flushed and closed at the end of this statement,
  // before fluidsynth opens it.
  std::ofstream(scratch / "track.mid", std::ios::binary) << MidiFile(song, track, program, drums ? 9 : 0);
  auto midi = (scratch / "track.mid").string(), wave = (scratch / "track.wav").string();
  // Reverb and chorus are switched off, since the mixer adds one room for all tracks. Float output
  // keeps loud passages from being clipped before the mixer sets their level.
  Run({"fluidsynth", "-ni", "-q", "-R", "0", "-C", "0", "-r", std::to_string(sampleRate), "-g", "0.7", "-O", "float", "-T", "wav", "-o",
    "synth.dynamic-sample-loading=1", "-F", wave, soundFont, midi});
  return ReadWave(wave);
}

// ---- Synthesizers ----

struct Patch {
  // The first envelope shapes the loudness, the second how far the filter opens.
  Envelope loud, tone;
  float bright = 4000, sweep = 1;   // filter at rest, and how many octaves it opens
  float resonance = 0.8f;
  int voices = 1;                   // saws side by side
  // Detune is how many semitones the outermost saws lie from the pitch, spread how far they are
  // panned, from 0 to 1.
  float detune = 0.08f, spread = 0.5f;
  // Levels of a pulse wave, a deep sine and noise. At zero the part is skipped.
  float pulse = 0, sub = 0, air = 0;
  // Vibrato is a depth in semitones, glide roughly the seconds a slide takes.
  float vibrato = 0, glide = 0;
};

// The keys are the instrument names tracks use. Fields left out keep the defaults of Patch, and
// those given must follow its order of declaration. "chip" has no saws at all and consists of the
// pulse alone.
const std::map<std::string, Patch, std::less<>> patches{{"lead",
                                                          {.loud = {0.008f, 0.3f, 0.75f, 0.12f},
                                                            .tone = {0.005f, 0.25f, 0.3f, 0.2f},
                                                            .bright = 2600,
                                                            .sweep = 1.6f,
                                                            .resonance = 0.9f,
                                                            .voices = 3,
                                                            .detune = 0.07f,
                                                            .spread = 0.25f,
                                                            .pulse = 0.35f,
                                                            .sub = 0.2f,
                                                            .vibrato = 0.16f,
                                                            .glide = 0.03f}},
  {"stack",
    {.loud = {0.006f, 0.4f, 0.8f, 0.18f},
      .tone = {0.005f, 0.3f, 0.4f, 0.2f},
      .bright = 4200,
      .sweep = 1,
      .resonance = 0.7f,
      .voices = 7,
      .detune = 0.16f,
      .spread = 0.9f,
      .sub = 0.25f}},
  {"pad",
    {.loud = {0.35f, 0.5f, 0.85f, 0.7f},
      .tone = {0.6f, 0.8f, 0.6f, 0.6f},
      .bright = 1500,
      .sweep = 0.8f,
      .resonance = 0.7f,
      .voices = 6,
      .detune = 0.14f,
      .spread = 0.95f,
      .sub = 0.15f,
      .air = 0.03f}},
  {"pluck",
    {.loud = {0.002f, 0.28f, 0, 0.15f},
      .tone = {0.001f, 0.12f, 0, 0.1f},
      .bright = 700,
      .sweep = 3.2f,
      .resonance = 1.3f,
      .voices = 2,
      .detune = 0.08f,
      .spread = 0.5f,
      .pulse = 0.5f}},
  {"synthbass",
    {.loud = {0.003f, 0.25f, 0.7f, 0.05f},
      .tone = {0.002f, 0.14f, 0.15f, 0.05f},
      .bright = 320,
      .sweep = 2.6f,
      .resonance = 1.2f,
      .voices = 1,
      .detune = 0,
      .spread = 0,
      .pulse = 0.6f,
      .sub = 0.9f,
      .glide = 0.02f}},
  {"growl",
    {.loud = {0.004f, 0.3f, 0.85f, 0.06f},
      .tone = {0.002f, 0.3f, 0.35f, 0.05f},
      .bright = 420,
      .sweep = 2.4f,
      .resonance = 1.6f,
      .voices = 3,
      .detune = 0.12f,
      .spread = 0.1f,
      .pulse = 0.5f,
      .sub = 0.8f}},
  {"chip",
    {.loud = {0.001f, 0.2f, 0.55f, 0.03f},
      .tone = {0, 1, 1, 0},
      .bright = 9000,
      .sweep = 0,
      .resonance = 0.7f,
      .voices = 0,
      .pulse = 0.9f,
      .vibrato = 0.1f}}};

// Works on a copy, so a track's own settings do not touch the shared table. As Play sends all
// unmatched names here, a misspelt instrument ends in this error.
Patch PatchOf(const Track& track) {
  auto known = patches.find(track.instrument);
  if (known == patches.end()) throw std::runtime_error("no instrument " + track.instrument);
  auto patch = known->second;
  patch.loud.attack = track.Get("attack", patch.loud.attack);
  patch.loud.decay = track.Get("decay", patch.loud.decay);
  patch.loud.sustain = track.Get("sustain", patch.loud.sustain);
  patch.loud.release = track.Get("release", patch.loud.release);
  patch.bright = track.Get("bright", patch.bright);
  patch.sweep = track.Get("sweep", patch.sweep);
  patch.glide = track.Get("glide", patch.glide);
  return patch;
}

// Adds one note to the buffer, lengthening it if needed. Start and held are seconds; from is the
// pitch to slide from, or 0 for none.
void PlayNote(Sound& out, const Patch& patch, float pitch, float from, float velocity, float start, float held, uint32_t seed) {
  // The note goes on after its release begins for 1.6 times the release time: held for 0.5 s with
  // a release of 0.12 s, it takes 0.692 s.
  size_t first = static_cast<size_t>(start * sampleRate), frames = static_cast<size_t>((held + patch.loud.release * 1.6f) * sampleRate);
  if (out.Frames() < first + frames) out.Resize(first + frames);
  std::vector<Wave> saws;
  std::vector<float> tune, leftGain, rightGain;
  Noise noise(seed);
  for (int i = 0; i < patch.voices; ++i) {
    // Runs evenly from -1 to 1, for three voices -1, 0, 1. A single voice stays in the middle,
    // which also avoids dividing by zero.
    float side = patch.voices > 1 ? 2.f * i / (patch.voices - 1) - 1 : 0;
    saws.emplace_back(noise() * 0.5f + 0.5f);
    tune.push_back(std::exp2(side * patch.detune / 12));
    // Odd voices swap sides, so that with many voices the low ones are not all left and the high
    // ones right. Dividing by the root keeps the power about equal for any number of saws.
    float pan = (i % 2 ? -side : side) * patch.spread, level = 0.9f / std::sqrt(static_cast<float>(patch.voices));
    // Pans at equal power: the middle gives 1 on both sides, the far right 0 and 1.414.
    leftGain.push_back(level * std::sqrt((1 - pan) / 2) * 1.414f);
    rightGain.push_back(level * std::sqrt((1 + pan) / 2) * 1.414f);
  }
  Wave pulse(0.1f), sub(0);
  Filter left, right;
  float gain = 0.25f * (0.35f + 0.65f * velocity), frequency = Frequency(pitch);
  for (size_t i = 0; i < frames; ++i) {
    float t = i / static_cast<float>(sampleRate);
    // Pitch and filter move slowly, so they are worked out only every 16 samples to spare the
    // costly exponentials.
    if (i % 16 == 0) {
      // Starts at the old pitch and closes in on the new one, with 5% left after the glide time.
      // From 60 to 64 the bend begins at -4 semitones and ends near -0.2.
      float bend = patch.glide > 0 && from > 0 ? (from - pitch) * std::exp(-t * 3 / patch.glide) : 0;
      // The vibrato waits 0.2 s and is full at 0.45 s, so short notes stay straight.
      float wobble = patch.vibrato * std::clamp((t - 0.2f) * 4, 0.f, 1.f) * std::sin(t * 2 * std::numbers::pi_v<float> * 5.6f);
      frequency = Frequency(pitch + bend + wobble);
      // The cutoff rises one octave for 36 semitones, so high notes are not dulled. At pitch 60,
      // full velocity and a fully open envelope, "lead" goes from 2600 to about 7880 Hz.
      float cutoff = patch.bright * std::exp2(patch.sweep * patch.tone.At(t, held) * (0.5f + 0.5f * velocity) + (pitch - 60) / 36);
      left.Set(cutoff, patch.resonance);
      right.Set(cutoff, patch.resonance);
    }
    float l = 0, r = 0;
    for (int v = 0; v < patch.voices; ++v) {
      float saw = saws[v].Saw(frequency * tune[v]);
      l += saw * leftGain[v];
      r += saw * rightGain[v];
    }
    float middle = patch.pulse ? pulse.Pulse(frequency, 0.42f) * patch.pulse : 0;
    if (patch.air) middle += noise() * patch.air;
    float loud = patch.loud.At(t, held) * gain;
    // An octave below the note, but at the note's own pitch up to 47, where an octave lower would
    // hardly be heard. It bypasses the filter and is equal on both sides, which keeps the bass
    // steady and central.
    float deep = patch.sub ? sub.Sine(frequency * (pitch > 47 ? 0.5f : 1)) * patch.sub : 0;
    out.left[first + i] += (left.Low(l + middle) + deep) * loud;
    out.right[first + i] += (right.Low(r + middle) + deep) * loud;
  }
}

Sound PlaySynth(const Song& song, const Track& track) {
  auto patch = PatchOf(track);
  Sound out;
  const Note* last = nullptr;
  for (auto& note : track.notes) {
    // A slide needs a previous note that began earlier, reaches this one by its written length and
    // has another pitch. Notes of one chord therefore do not slide into each other, provided the
    // track is sorted by tick.
    bool slides = last && patch.glide > 0 && last->tick + last->length >= note.tick && last->tick < note.tick && last->pitch != note.pitch;
    float start = song.Seconds(note.tick), held = song.Seconds(note.tick + note.length * track.Get("legato", 0.95f)) - start;
    PlayNote(out, patch, note.pitch, slides ? last->pitch : 0, note.velocity, start, held, note.tick * 131 + note.pitch);
    last = &note;
  }
  return out;
}

// Two sines, one bending the other: bells, glass, toy pianos.
Sound PlayBells(const Song& song, const Track& track) {
  Sound out;
  float ratio = track.Get("ratio", 3.5f), depth = track.Get("depth", 2.2f), ring = track.Get("decay", 1.2f);
  for (auto& note : track.notes) {
    // A bell rings out whatever the written length. After twice the ring time its loudness is down
    // to e^-8, so the cut is not heard.
    size_t first = static_cast<size_t>(song.Seconds(note.tick) * sampleRate), frames = static_cast<size_t>(ring * 2 * sampleRate);
    if (out.Frames() < first + frames) out.Resize(first + frames);
    // The place depends on the pitch alone, so a repeated note stays where it was.
    float step = 2 * std::numbers::pi_v<float> * Frequency(note.pitch) / sampleRate, pan = 0.35f * std::sin(note.pitch * 1.7f);
    for (size_t i = 0; i < frames; ++i) {
      float t = i / static_cast<float>(sampleRate);
      // The ramp of 1.4 ms removes the click of a sudden start.
      float loud = std::exp(-t * 4 / ring) * std::min(1.f, t * 700) * 0.2f * note.velocity;
      // The bending fades faster than the loudness, 9 against 4, so a note starts bright and ends
      // almost as a pure sine.
      float y = std::sin(step * i + depth * note.velocity * std::exp(-t * 9 / ring) * std::sin(step * ratio * i)) * loud;
      out.left[first + i] += y * (1 - pan);
      out.right[first + i] += y * (1 + pan);
    }
  }
  return out;
}

// A plucked string: noise going round a loop that swallows its brightness. Soft notes are damped with the hand.
void PlayString(std::vector<float>& out, float pitch, float start, float held, float velocity, uint32_t seed) {
  // Averaging two neighbours in the loop delays by half a sample, which is taken off here to keep
  // the string in tune.
  float period = sampleRate / Frequency(pitch) - 0.5f;
  size_t length = static_cast<size_t>(period), first = static_cast<size_t>(start * sampleRate);
  float fraction = period - length;
  bool muted = velocity < 0.5f;
  std::vector<float> loop(length + 1);
  Noise noise(seed);
  float smooth = 0;
  for (float& x : loop) x = smooth += (noise() - smooth) * (muted ? 0.35f : 0.6f);
  size_t pick = length / 7 + 1;                               // plucked near the bridge
  // Goes from the end downwards so that loop[i - pick] is still the original noise. Upwards,
  // values already changed would be subtracted again.
  for (size_t i = loop.size(); i-- > pick;) loop[i] -= loop[i - pick] * 0.8f;
  size_t frames = static_cast<size_t>((held + 0.08f) * sampleRate), at = 0;
  if (out.size() < first + frames) out.resize(first + frames);
  // The loss applies once per trip round the loop: after 100 trips a muted string keeps about 8%,
  // an open one about 86%, besides what the averaging takes.
  float loss = muted ? 0.975f : 0.9985f, last = 0;
  for (size_t i = 0; i < frames; ++i) {
    size_t next = (at + 1) % loop.size();
    // Mixes two delays to reach a period between whole samples. For 100.3 the loop has 101 cells
    // and takes 0.3 of the value 101 samples old and 0.7 of the one 100 old.
    float now = loop[at] * fraction + loop[next] * (1 - fraction);
    float y = (now + last) * 0.5f * loss;
    last = now;
    loop[at] = y;
    at = next;
    float t = i / static_cast<float>(sampleRate);
    // Fades out over the last 0.05 s, so the note does not stop with a click.
    out[first + i] += y * std::min(1.f, (held + 0.08f - t) * 20) * velocity;
  }
}

// Strings through an amplifier and its box, played twice and set to both sides.
Sound PlayGuitar(const Song& song, const Track& track) {
  Sound out;
  float drive = track.Get("drive", 14);
  // Each side is a take of its own with other timing, tuning and noise. Copying one take to both
  // sides would sound like a single guitar in the middle.
  for (int side = 0; side < 2; ++side) {
    std::vector<float> strings;
    for (auto& note : track.notes) {
      float start = song.Seconds(note.tick) + 0.004f * (1 + Hash(note.tick, side)),
            held = song.Seconds(note.tick + note.length * 0.97) - start;
      // All strings go into one buffer before the amplifier, because distortion must act on the
      // whole chord, not on single notes.
      PlayString(
        strings, note.pitch + 0.03f * Hash(note.tick, side + 5), start, held, note.velocity, note.tick * 3 + note.pitch * 2 + side);
    }
    Filter tight, box1, box2, presence, rumble;
    tight.Set(130);
    box1.Set(4300, 0.9f);
    box2.Set(5200, 0.6f);
    presence.Set(2300, 1);
    rumble.Set(85);
    for (float& x : strings) {
      // Lows are removed before the distortion, where they would blur the chord.
      float y = tight.High(x) * drive;
      // The offset bends the two halves of the wave unequally, which adds even harmonics.
      // tanh(0.2) is 0.19738, so silence stays at zero.
      y = std::tanh(y + 0.2f) - 0.19738f;
      y += presence.Band(y) * 0.5f;
      x = rumble.High(box2.Low(box1.Low(y))) * 0.22f;
    }
    (side ? out.right : out.left) = std::move(strings);
  }
  // The takes may differ in length, and the loop below reads both sides by one index.
  out.Resize(std::max(out.left.size(), out.right.size()));
  float bleed = 0.15f;
  for (size_t i = 0; i < out.Frames(); ++i) {
    float l = out.left[i], r = out.right[i];
    out.left[i] = l + r * bleed;
    out.right[i] = r + l * bleed;
  }
  return out;
}

Sound PlayMachine(const Song& song, const Track& track) {
  Sound out;
  for (auto& note : track.notes) {
    // Only the riser and the fall use this length; the other drums last as long as their recipe
    // says.
    float seconds = song.Seconds(note.tick + note.length) - song.Seconds(note.tick);
    out.Add(MachineHit(note.pitch, note.velocity, seconds), 1, static_cast<size_t>(song.Seconds(note.tick) * sampleRate));
  }
  return out;
}

}

Sound MachineHit(int drum, float velocity, float seconds) {
  // Two generators, one for each side, make noise wide. Seeding by drum makes each hit of a drum
  // the same but for velocity and length.
  Noise noise(drum * 7 + 1), other(drum * 7 + 2);
  constexpr float turn = 2 * std::numbers::pi_v<float>;
  // Calls the recipe once per frame in order of time, so recipes may keep phases and filter states
  // between calls. The last 5 ms fade to zero.
  auto make = [&](float length, auto&& sample) {
    Sound hit(static_cast<size_t>(length * sampleRate));
    for (size_t i = 0; i < hit.Frames(); ++i) {
      float t = i / static_cast<float>(sampleRate);
      auto [l, r] = sample(t);
      float end = std::min(1.f, (length - t) * 200);
      hit.left[i] = l * velocity * end;
      hit.right[i] = r * velocity * end;
    }
    return hit;
  };
  auto both = [](float x) { return std::pair(x, x); };
  Filter a, b;
  switch (drum) {
    case 36: {                                                   // kick
      float phase = 0;
      return make(0.42f, [&](float t) {
        // The frequency changes, so the phase is summed step by step. It drops from 237 to 47 Hz.
        phase += turn * (47 + 190 * std::exp(-t * 42)) / sampleRate;
        return both(std::tanh(1.6f * std::sin(phase) * std::exp(-t * 7.5f)) * 0.75f + noise() * std::exp(-t * 400) * 0.2f);
      });
    }
    case 38:
    case 40: {                                          // snare
      float phase = 0;
      // Both filters have the same settings but must be separate, since each carries the state of
      // its own side.
      a.Set(1800, 0.5f);
      b.Set(1800, 0.5f);
      return make(0.3f, [&](float t) {
        phase += turn * (185 + 90 * std::exp(-t * 60)) / sampleRate;
        float body = std::sin(phase) * std::exp(-t * 22) * 0.45f, hiss = std::exp(-t * 17) * 0.3f;
        return std::pair(body + a.High(noise()) * hiss, body + b.High(other()) * hiss);
      });
    }
    case 39: {                                                   // clap: a few hands, nearly together
      a.Set(1300, 1.1f);
      b.Set(1400, 1.1f);
      return make(0.3f, [&](float t) {
        float loud = 0;
        // Three bursts at 0, 11 and 21 ms, then a slower tail from 28 ms. Taking the largest
        // instead of the sum keeps overlapping hands from getting louder.
        for (float hand : {0.f, 0.011f, 0.021f})
          if (t >= hand) loud = std::max(loud, std::exp(-(t - hand) * 160));
        if (t > 0.028f) loud = std::max(loud, 0.8f * std::exp(-(t - 0.028f) * 20));
        return std::pair(a.Band(noise()) * loud * 0.55f, b.Band(other()) * loud * 0.55f);
      });
    }
    case 28: {                                                   // finger snap
      a.Set(2400, 3);
      return make(0.15f, [&](float t) { return both(a.Band(noise()) * std::exp(-t * 55) * 0.6f); });
    }
    case 42:
    case 44:
    case 46:
    case 82: {                        // hats, shaker
      float fall = drum == 46 ? 11.f : drum == 82 ? 38.f : 60.f;
      a.Set(drum == 82 ? 5200 : 7600, 0.8f);
      b.Set(drum == 82 ? 5200 : 7600, 0.8f);
      return make(drum == 46 ? 0.35f : 0.12f, [&](float t) {
        // Hats start within 0.25 ms, while the shaker swells for 11 ms.
        float loud = std::exp(-t * fall) * 0.16f * std::min(1.f, t * (drum == 82 ? 90 : 4000));
        return std::pair(a.High(noise()) * loud, b.High(other()) * loud);
      });
    }
    case 49:
    case 57: {                                          // crash
      a.Set(4500, 0.6f);
      b.Set(4700, 0.6f);
      return make(2.2f, [&](float t) {
        float loud = std::exp(-t * 2.2f) * 0.16f * std::min(1.f, t * 2000);
        return std::pair(a.High(noise()) * loud, b.High(other()) * loud);
      });
    }
    case 41:
    case 47:
    case 50: {                                 // toms
      float phase = 0, base = drum == 41 ? 85.f : drum == 47 ? 120.f : 165.f;
      return make(0.4f, [&](float t) {
        phase += turn * base * (1 + 0.6f * std::exp(-t * 25)) / sampleRate;
        return both(std::sin(phase) * std::exp(-t * 9) * 0.6f);
      });
    }
    case 100:
    case 103: {                                        // riser: noise that opens, with a tone climbing below it
      float phase = 0;
      return make(seconds, [&](float t) {
        // Runs from 0 to 1, so the filter climbs five octaves, 300 to 9600 Hz, and the tone two,
        // 110 to 440 Hz. With a length of zero there are no frames and this division is not
        // reached.
        float x = t / seconds;
        a.Set(300 * std::exp2(5 * x), 1.5f);
        b.Set(330 * std::exp2(5 * x), 1.5f);
        phase += turn * 110 * std::exp2(2 * x) / sampleRate;
        float tone = drum == 100 ? std::sin(phase) * 0.05f : 0;
        float loud = x * x * 0.3f;
        return std::pair(a.Band(noise()) * loud + tone * x, b.Band(other()) * loud + tone * x);
      });
    }
    case 101:                                                    // fall: the same downwards, after a big beat
      // Lasts at least a second, even when the written note is shorter.
      return make(std::max(seconds, 1.f), [&](float t) {
        float x = t / std::max(seconds, 1.f);
        a.Set(9000 * std::exp2(-5 * x), 0.9f);
        b.Set(8600 * std::exp2(-5 * x), 0.9f);
        float loud = std::exp(-x * 3) * 0.22f;
        return std::pair(a.Band(noise()) * loud, b.Band(other()) * loud);
      });
    case 102: {                                                  // boom
      float phase = 0;
      a.Set(500);
      b.Set(520);
      return make(1.6f, [&](float t) {
        phase += turn * (36 + 60 * std::exp(-t * 9)) / sampleRate;
        float low = std::sin(phase) * std::exp(-t * 3) * 0.6f, dust = std::exp(-t * 6) * 0.4f;
        return std::pair(low + a.Low(noise()) * dust, low + b.Low(other()) * dust);
      });
    }
    default: throw std::runtime_error(fmt::format("the machine has no drum {}", drum));
  }
}

// An empty track returns silence before its instrument is even looked at. The number follows the
// prefix, as in "gm:33", and std::stoi throws if there is none.
Sound Play(const Song& song, const Track& track) {
  if (track.notes.empty()) return {};
  auto& kind = track.instrument;
  if (kind.starts_with("gm:")) return PlayGeneral(song, track, std::stoi(kind.substr(3)), false);
  if (kind.starts_with("kit:")) return PlayGeneral(song, track, std::stoi(kind.substr(4)), true);
  if (kind == "machine") return PlayMachine(song, track);
  if (kind == "guitar") return PlayGuitar(song, track);
  if (kind == "bells") return PlayBells(song, track);
  if (kind == "voice") return Sing(song, track);
  return PlaySynth(song, track);
}

}
