#pragma once
// What a song file says, note by note: the sound is rendered from it and the charts are derived from it.
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace World {

constexpr int ticksPerBeat = 48;
constexpr int ticksPerBar = 4 * ticksPerBeat;   // also the resolution of the charts: a note there is a note here

struct Note {
  int tick = 0, length = 0;
  int pitch = 60;              // or the number of the drum
  float velocity = 0.8f;
  std::string text;            // the syllable sung on it
};

struct Chord {
  int tick = 0, length = 0;
  int root = 0, bass = 0;      // 0 to 11
  std::vector<int> tones;      // semitones above the root
  std::string name;
  bool Holds(int pitch) const;
};

struct Track {
  std::string name, instrument;
  std::map<std::string, float, std::less<>> settings;
  std::vector<Note> notes;     // in order of time
  float Get(std::string_view setting, float otherwise) const;
};

struct Section {
  std::string name;
  int tick = 0, length = 0;
  bool IsClimax() const { return name.starts_with("chorus") || name.starts_with("drop") || name.starts_with("chant"); }
};

struct Song {
  std::map<std::string, std::string, std::less<>> about;   // title, reading, lyricist ...
  int tempo = 120;
  std::vector<Track> tracks;
  std::vector<Chord> chords;
  std::vector<Section> sections;
  int length = 0;              // ticks

  double Seconds(double tick) const { return tick * 60.0 / (tempo * ticksPerBeat); }
  const Track* Find(std::string_view track) const;
  const Chord& ChordAt(int tick) const;
  std::string About(std::string_view key) const;
};

}
