/*
 * Turns the text of a song file into a Song with absolute ticks and pitches, and looks through a
 * finished one for awkward notes. The Reader's constructor only sorts lines into top settings,
 * sections, beats, figures and tracks; Read then walks the form, first laying out all chords and
 * then filling the tracks section by section. Parts are read in the order of their lines, so a
 * line that builds on another track's notes has to stand below it. Sorting and swing come last,
 * because everything before counts in straight ticks. Read moves the Song out, so a Reader serves
 * for one call.
 */
#include "Notation.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <climits>
#include <fmt/format.h>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace World {
namespace {

// Semitones above c, so an octave runs from c up to b: a plain a is 60 + 9 = 69.
constexpr std::array<int, 7> letterPitch{9, 11, 0, 2, 4, 5, 7};   // a to g
// The major scale in semitones above the key note. Pitches have the transposition taken off before
// they are looked up here.
constexpr std::array<int, 7> scale{0, 2, 4, 5, 7, 9, 11};

// A stretch of time with its token still unread. Ticks count from the start of the divided text,
// not of the song; ReadChords and ReadPart add the offset.
struct Event {
  int tick, length;
  std::string token;
};

struct Line {
  int number = 0;
  std::string key, text;
};

struct DrumRow {
  int pitch;
  std::string hits;                          // one character a slot, bars joined
  int bars;
};

// The lines of a section in the order of the file. That order matters: Read follows it when tracks
// lean on one another.
struct SectionText {
  std::vector<Line> lines;
  Line* Find(std::string_view key) {
    for (auto& line : lines)
      if (line.key == key) return &line;
    return nullptr;
  }
};

// Drum words become fixed pitches. AddHits writes them unchanged, so neither the key, a section's
// lift nor the track's octave moves them.
const std::map<std::string, int, std::less<>> drumPitches{{"kick", 36}, {"stick", 37}, {"snare", 38}, {"clap", 39}, {"hat", 42},
  {"pedal", 44}, {"open", 46}, {"low", 41}, {"mid", 47}, {"high", 50}, {"crash", 49}, {"crash2", 57}, {"ride", 51}, {"bell", 53},
  {"tambourine", 54}, {"splash", 55}, {"cowbell", 56}, {"shaker", 82}, {"conga", 63}, {"congalow", 64}, {"triangle", 81}, {"brush", 40},
  {"snap", 28}, {"riser", 100}, {"fall", 101}, {"boom", 102}, {"reverse", 103}};

std::vector<std::string> Words(const std::string& text) {
  std::istringstream in(text);
  std::vector<std::string> words;
  for (std::string word; in >> word;) words.push_back(word);
  return words;
}

class Reader {
public:
  explicit Reader(const std::filesystem::path& file) : file(file) {
    std::ifstream in(file);
    if (!in) throw std::runtime_error(fmt::format("{}: cannot be read", file.string()));
    // Points at the lines that indented text goes to. Sections live in a std::map, whose elements
    // stay in place when others are added, so the pointer outlasts later insertions.
    std::vector<Line>* target = nullptr;
    size_t last = 0;
    std::string text, beat;
    for (int number = 1; std::getline(in, text); ++number) {
      auto start = text.find_first_not_of(" \t");
      if (start == std::string::npos || text[start] == '#') continue;
      auto inner = start > 0;
      // Cutting the end, with the carriage return of Windows line ends, also guarantees that
      // something follows the first space when the line is split below.
      text = text.substr(start, text.find_last_not_of(" \t\r") + 1 - start);
      // A line that starts with a bar line continues the entry stored last, so long parts can run
      // over several rows.
      if (text[0] == '|' && target && last < target->size()) {
        (*target)[last].text += " " + text;
        continue;
      }
      auto space = text.find(' ');
      Line line{number, text.substr(0, space), space == std::string::npos ? "" : text.substr(text.find_first_not_of(' ', space))};
      at = number;
      // Indentation decides the meaning: a line at the margin opens something new, an indented one
      // belongs to what was opened last.
      if (!inner) {
        beat.clear();
        target = &top;
        if (line.key == "section") {
          auto words = Words(line.text);
          auto& section = sections[words.at(0)];
          // With "section B = A" B starts as a copy of what A holds at this point. A must stand
          // above, and lines added to A later do not reach B.
          if (words.size() > 2 && words[1] == "=") {
            if (!sections.contains(words[2])) Fail("no section " + words[2]);
            section = sections[words[2]];
          }
          target = &section.lines;
        } else if (line.key == "beat") {
          beat = line.text;
          // Creates the entry even if no rows follow, so that the name is known as a beat.
          beats[beat];
        } else if (line.key == "track") {
          AddTrack(line.text);
        } else if (line.key == "figure") {
          auto name = line.text.substr(0, line.text.find(' '));
          figures[name] = line.text.substr(name.size());
        } else {
          top.push_back(line);
        }
      } else if (!beat.empty()) {
        AddDrumRow(beats[beat], line);
      } else {
        // A repeated key replaces the earlier line at its old position. That is how a copied
        // section changes single parts without disturbing the order in which tracks are read.
        auto same = std::find_if(target->begin(), target->end(), [&](auto& other) { return other.key == line.key; });
        // An index, since push_back may move the lines. When the key is new it equals the old
        // size, which is just where the line lands.
        last = same - target->begin();
        if (same != target->end()) *same = line;
        else target->push_back(line);
      }
    }
  }

  // Other settings at the top end up in the song's about entries, the form among them; of two
  // equal keys the later one counts.
  Song Read(int passes) {
    for (auto& line : top) {
      at = line.number;
      if (line.key == "tempo") song.tempo = std::stoi(line.text);
      else if (line.key == "key") key = std::stoi(line.text);
      else if (line.key == "swing") swing = std::stoi(line.text);
      else if (line.key == "swing16") swing16 = std::stoi(line.text);
      else song.about[line.key] = line.text;
    }
    std::string whole;
    for (int i = 0; i < passes; ++i) whole += song.About("form") + " ";
    auto form = Words(whole);
    std::vector<std::pair<std::string, int>> parts;
    for (auto& word : form) {
      // "chorus+2" plays the section chorus two semitones higher; without a plus the lift is 0.
      auto plus = word.find('+');
      parts.emplace_back(word.substr(0, plus), plus == std::string::npos ? 0 : std::stoi(word.substr(plus + 1)));
      if (!sections.contains(parts.back().first)) Fail("no section " + parts.back().first);
    }
    // Harmony of the whole song first: basses and voicings look ahead.
    for (auto& [name, lift] : parts) {
      // ReadChords takes song.length as the start of this section, so the length may grow only
      // after the call.
      int length = ReadChords(sections[name], lift);
      song.sections.push_back({name, song.length, length});
      song.length += length;
    }
    for (size_t i = 0; i < parts.size(); ++i) {
      for (auto& line : sections[parts[i].first].lines) {
        at = line.number;
        // "off" silences a part that a copied section brought along. The check stands before the
        // one for text, so a part's words can be switched off as well.
        if (line.key == "chords" || line.key == "level" || line.text == "off") continue;
        if (line.key.ends_with(".text")) {
          SetText(song.sections[i], line);
          continue;
        }
        auto track = std::find_if(song.tracks.begin(), song.tracks.end(), [&](auto& t) { return t.name == line.key; });
        if (track == song.tracks.end()) Fail("no track " + line.key);
        auto* level = sections[parts[i].first].Find("level");
        ReadPart(*track, song.sections[i], key + parts[i].second, line.text, level ? std::stof(level->text) : 1.f);
      }
    }
    // Parts and layered drum rows were appended one after another; now each track gets its notes
    // in order of time, and from low to high within a chord.
    for (auto& track : song.tracks) {
      std::sort(
        track.notes.begin(), track.notes.end(), [](auto& a, auto& b) { return std::tie(a.tick, a.pitch) < std::tie(b.tick, b.pitch); });
      for (auto& note : track.notes) {
        // Start and end are swung separately, so notes that touched before still touch. The
        // minimum of one tick keeps rounding from leaving a note without length.
        int end = Swung(note.tick + note.length);
        note.tick = Swung(note.tick);
        note.length = std::max(1, end - note.tick);
      }
    }
    return std::move(song);
  }

private:
  [[noreturn]] void Fail(const std::string& what) const { throw std::runtime_error(fmt::format("{}:{}: {}", file.string(), at, what)); }

  // Name and instrument, then pairs, so the count of words is even: "track lead flute octave 1"
  // sets octave to 1 for the track lead.
  void AddTrack(const std::string& text) {
    auto words = Words(text);
    if (words.size() < 2 || words.size() % 2) Fail("a track is: track NAME INSTRUMENT [SETTING VALUE]...");
    Track track{words[0], words[1]};
    for (size_t i = 2; i < words.size(); i += 2) track.settings[words[i]] = std::stof(words[i + 1]);
    song.tracks.push_back(track);
  }

  // Bar lines stand only between bars here, since each one counts as a further bar: "x.x.|x..." is
  // two bars of four slots. Spaces are just for the eye.
  void AddDrumRow(std::vector<DrumRow>& rows, const Line& line) {
    auto pitch = drumPitches.find(line.key);
    if (pitch == drumPitches.end()) Fail("no drum " + line.key);
    std::string hits;
    int bars = 1;
    for (char c : line.text) {
      if (c == '|') ++bars;
      else if (c != ' ') hits += c;
    }
    if ((bars * ticksPerBar) % hits.size()) Fail(fmt::format("{} slots do not divide {} bars", hits.size(), bars));
    rows.push_back({pitch->second, hits, bars});
  }

  // Every bar is divided evenly among its tokens, [a b] shares one slot; '-' holds on, '.' is a rest.
  std::vector<Event> Divide(const std::string& text, int& length) const {
    std::vector<Event> events;
    std::istringstream in(text);
    length = 0;
    for (std::string bar; std::getline(in, bar, '|');) {
      if (bar.find_first_not_of(' ') == std::string::npos) continue;
      DivideSlot(events, bar, length, ticksPerBar);
      length += ticksPerBar;
    }
    // Rests go only now, because a '-' lengthens the event before it: in "c . - d" it has to
    // extend the rest, not c.
    std::erase_if(events, [](auto& event) { return event.token == "."; });
    return events;
  }

  // Splits at spaces outside brackets and calls itself for each bracket. In a bar of 192 ticks "c
  // [d e] - g" gives slots of 48: d and e get 24 each, and the hold makes e 72 long.
  void DivideSlot(std::vector<Event>& events, const std::string& text, int tick, int length) const {
    std::vector<std::string> slots;
    int depth = 0;
    bool open = false;
    for (char c : text) {
      if (c == ']') --depth;
      if (c == ' ' && depth == 0) {
        open = false;
        continue;
      }
      if (!open) {
        slots.emplace_back();
        open = true;
      }
      slots.back() += c;
      if (c == '[') ++depth;
    }
    if (slots.empty() || length % static_cast<int>(slots.size()))
      Fail(fmt::format("{} tokens do not divide a bar: {}", slots.size(), text));
    int each = length / static_cast<int>(slots.size());
    for (auto& slot : slots) {
      // The events are shared by all bars and brackets, so a hold at the start of a bar extends
      // the last note of the bar before. With nothing before it, '-' becomes an event that is
      // later refused as a chord or note.
      if (slot[0] == '[') DivideSlot(events, slot.substr(1, slot.size() - 2), tick, each);
      else if (slot == "-" && !events.empty()) events.back().length += each;
      else events.push_back({tick, each, slot});
      tick += each;
    }
  }

  // Appends the chords at their place in the song and returns the section's length, which thus
  // comes from its chords alone. Where a rest leaves a gap, ChordAt goes on giving the chord
  // before it.
  int ReadChords(SectionText& section, int lift) {
    auto* line = section.Find("chords");
    if (!line) Fail("a section needs chords");
    at = line->number;
    int length;
    for (auto& event : Divide(line->text, length)) {
      auto chord = ParseChord(event.token, key + lift);
      chord.tick = song.length + event.tick;
      chord.length = event.length;
      song.chords.push_back(chord);
    }
    return length;
  }

  Chord ParseChord(const std::string& name, int transpose) const {
    static const std::map<std::string, std::vector<int>, std::less<>> kinds{{"", {0, 4, 7}}, {"m", {0, 3, 7}}, {"7", {0, 4, 7, 10}},
      {"M7", {0, 4, 7, 11}}, {"m7", {0, 3, 7, 10}}, {"mM7", {0, 3, 7, 11}}, {"m7b5", {0, 3, 6, 10}}, {"dim", {0, 3, 6, 9}},
      {"aug", {0, 4, 8}}, {"sus4", {0, 5, 7}}, {"sus2", {0, 2, 7}}, {"7sus4", {0, 5, 7, 10}}, {"6", {0, 4, 7, 9}}, {"m6", {0, 3, 7, 9}},
      {"add9", {0, 4, 7, 14}}, {"madd9", {0, 3, 7, 14}}, {"9", {0, 4, 7, 10, 14}}, {"m9", {0, 3, 7, 10, 14}}, {"M9", {0, 4, 7, 11, 14}},
      {"7b9", {0, 4, 7, 10, 13}}, {"13", {0, 4, 10, 14, 21}}, {"5", {0, 7}}, {"7s9", {0, 4, 7, 10, 15}}, {"69", {0, 4, 7, 9, 14}}};
    auto slash = name.find('/');
    // Counts characters and hides the member of that name; Fail still reports the member, the line
    // in the file.
    size_t at = 0;
    auto letter = [&](const std::string& text, size_t& at) {
      if (at >= text.size() || text[at] < 'A' || text[at] > 'G') Fail("no chord " + name);
      int pitch = letterPitch[text[at++] - 'A'];
      while (at < text.size() && (text[at] == '#' || (text[at] == 'b' && (at + 1 >= text.size() || text[at + 1] != '5'))))
        pitch += text[at++] == '#' ? 1 : -1;
      // 120 keeps the sum positive for downward transpositions, as % would keep a minus sign. "Bb"
      // untransposed gives 11 - 1 = 10.
      return (pitch + transpose + 120) % 12;
    };
    Chord chord;
    chord.name = name;
    chord.root = chord.bass = letter(name, at);
    // The kind is what stands between root and slash. The bass after the slash is read and
    // transposed like the root: "Am7/G" has root 9, the tones of m7 and bass 7.
    auto kind = kinds.find(name.substr(at, slash == std::string::npos ? slash : slash - at));
    if (kind == kinds.end()) Fail("no chord " + name);
    chord.tones = kind->second;
    if (slash != std::string::npos) chord.bass = letter(name, ++slash);
    return chord;
  }

  // The first word decides how the rest is read: following another track, playing beats, figures,
  // or plain tokens. A known beat wins over a note written the same way, so a beat named like a
  // note hides that note at the start of a part.
  void ReadPart(Track& track, const Section& section, int transpose, const std::string& text, float level) {
    auto words = Words(text);
    if (words[0] == "under" || words[0] == "over" || words[0] == "with") return Follow(track, section, transpose, words, level);
    if (words[0].find_first_of("@|[") == std::string::npos && beats.contains(words[0].substr(0, words[0].find_first_of("*+"))))
      return ReadBeats(track, section, words, level);
    std::string all = text;
    if (words[0][0] == '@') {
      all.clear();
      for (auto& word : words) {
        auto star = word.find('*');
        auto figure = figures.find(word.substr(1, star == std::string::npos ? star : star - 1));
        if (figure == figures.end()) Fail("no figure " + word);
        // Each copy gets a bar line in front, so figures start on a new bar: "@a*2 @b" becomes a,
        // a, b. The first of these lines only makes a blank bar, which Divide skips.
        for (int i = star == std::string::npos ? 1 : std::stoi(word.substr(star + 1)); i > 0; --i) all += "|" + figure->second;
      }
    }
    int length;
    auto events = Divide(all, length);
    // A text shorter than the section repeats until the section is full; a longer one is cut off,
    // and a note reaching over the end is shortened to it.
    for (int start = 0; start < section.length; start += length)
      for (auto& event : events) {
        if (start + event.tick >= section.length) continue;
        int tick = section.tick + start + event.tick;
        AddNotes(track, tick, std::min(event.length, section.tick + section.length - tick), event.token, transpose, level);
      }
  }

  // Plays the words in turn, then from the start again until the section is full. With beats of
  // one bar, "rock*3 fill" puts the fill in bars 4, 8 and so on.
  void ReadBeats(Track& track, const Section& section, const std::vector<std::string>& words, float level) {
    int tick = 0;
    while (tick < section.length)
      for (auto& word : words) {                              // beats joined by + sound together
        auto star = word.find('*');
        std::vector<const std::vector<DrumRow>*> layers;
        std::istringstream names(word.substr(0, star));
        int bars = 1;
        for (std::string name; std::getline(names, name, '+');) {
          auto beat = beats.find(name);
          if (beat == beats.end()) Fail("no beat " + name);
          layers.push_back(&beat->second);
          // The longest row sets the length of the layers; AddHits starts shorter rows again
          // within it.
          for (auto& row : beat->second) bars = std::max(bars, row.bars);
        }
        for (int i = star == std::string::npos ? 1 : std::stoi(word.substr(star + 1)); i > 0 && tick < section.length;
          --i, tick += bars * ticksPerBar)
          for (auto* layer : layers)
            for (auto& row : *layer) AddHits(track, section.tick + tick, std::min(bars * ticksPerBar, section.length - tick), row, level);
      }
  }

  void AddHits(Track& track, int start, int length, const DrumRow& row, float level) const {
    int slot = row.bars * ticksPerBar / static_cast<int>(row.hits.size());
    // Tells whether a hit of this row is still sounding. Without it a '-' at the start or after a
    // rest would lengthen the wrong note, even one of another row, since back() is simply the note
    // added last.
    bool held = false;
    for (int i = 0; i * slot < length; ++i) {
      char hit = row.hits[i % row.hits.size()];
      if (hit == '-' && held) track.notes.back().length += slot;
      held = hit != '.' && (held || hit != '-');
      if (hit == '.' || hit == '-') continue;
      // 'X' is an accent, 'o' a soft hit, and any other character left here a normal one.
      track.notes.push_back({start + i * slot, slot, row.pitch, level * (hit == 'X' ? 1.f : hit == 'o' ? 0.4f : 0.75f), {}});
    }
  }

  void AddNotes(Track& track, int tick, int length, std::string token, int transpose, float level) {
    // Without a mark the place in the bar gives the stress: strongest on the first beat, a little
    // less on the others, least between them.
    float velocity = tick % ticksPerBar == 0 ? 0.8f : tick % ticksPerBeat == 0 ? 0.76f : 0.71f;
    // The loudness mark is taken off before the token is split, so it stands at the very end,
    // after octave marks, and holds for all notes joined by '+'.
    if (token.ends_with('!')) {
      velocity = 1;
      token.pop_back();
    } else if (token.ends_with('?')) {
      velocity = 0.42f;
      token.pop_back();
    }
    velocity *= level;
    std::istringstream in(token);
    for (std::string part; std::getline(in, part, '+');) {
      // The track's octave setting is the starting point; each ' or , moves this one part up or
      // down from it.
      int octaves = static_cast<int>(track.Get("octave", 0));
      while (part.size() > 1 && (part.back() == '\'' || part.back() == ',')) {
        octaves += part.back() == '\'' ? 1 : -1;
        part.pop_back();
      }
      auto add = [&](int pitch) { track.notes.push_back({tick, length, pitch + 12 * octaves, velocity, {}}); };
      char c = part[0];
      if (c >= 'a' && c <= 'g') {
        // Only the first letter names the note; after it b is a flat, so "bb" is 60 + 11 - 1 = 70.
        int pitch = 60 + letterPitch[c - 'a'];
        for (size_t i = 1; i < part.size(); ++i) {
          if (part[i] != '#' && part[i] != 'b') Fail("no note " + token);
          pitch += part[i] == '#' ? 1 : -1;
        }
        // Only written letters need the transposition. Degrees, approaches and voicings come from
        // chords that ParseChord has already moved.
        add(pitch + transpose);
      } else if (c >= '1' && c <= '9') {
        add(Degree(track, song.ChordAt(tick), c - '0'));
      } else if (c == '>') {
        add(Approach(track, tick, length, transpose));
      } else if (c == 'x') {
        for (int pitch : Voicing(track, tick)) add(pitch);
      } else if (c == 'v' && part.size() == 2) {
        auto voicing = Voicing(track, tick);
        size_t index = part[1] - '1';
        // Numbers beyond the voices go on an octave higher: with four voices v5 is the lowest one
        // plus 12.
        add(voicing[index % voicing.size()] + 12 * static_cast<int>(index / voicing.size()));
      } else {
        Fail("no note " + token);
      }
    }
  }

  // The chord's bass in the octave that starts at the track's low setting. With low 28 and bass 0
  // this is 28 + 8 = 36.
  static int BassOf(const Track& track, const Chord& chord) {
    int low = static_cast<int>(track.Get("low", 28));
    return low + (chord.bass - low % 12 + 12) % 12;
  }

  // A step of the chord above its bass: 1, 3, 5, 7, 8; 2, 4, 6 and 9 pass between them.
  static int Degree(const Track& track, const Chord& chord, int degree) {
    constexpr std::array<int, 10> nominal{0, 0, 2, 4, 5, 7, 9, 10, 12, 14};
    int bass = BassOf(track, chord), wanted = bass + nominal[degree];
    if (degree != 3 && degree != 5 && degree != 7) return wanted;
    // The nearest tone of the chord wins, which fits the step to its kind: over a minor chord 3
    // goes from 4 to 3 semitones, over sus4 to 5. Over a plain major triad 7 finds nothing at 10,
    // 9 or 11 and ends on the octave.
    for (int distance : {0, -1, 1, 2, -2})
      if (chord.Holds(wanted + distance)) return wanted + distance;
    return degree == 7 ? bass + 12 : wanted;
  }

  // A note leading into the bass of the chord that follows it; at the end of the song the last
  // chord serves as the target.
  int Approach(const Track& track, int tick, int length, int transpose) const {
    int now = BassOf(track, song.ChordAt(tick)), target = BassOf(track, song.ChordAt(std::min(tick + length, song.length - 1)));
    if (target > now) return target - 1;
    // From below the approach is a semitone; from above or from the same note it is a whole tone
    // if that lies in the scale. In key 0, a target of 31 is reached from 33, but 28 from 29,
    // because 30 is outside.
    int above = target + 2;
    bool inScale = std::find(scale.begin(), scale.end(), ((above - transpose) % 12 + 12) % 12) != scale.end();
    return inScale ? above : target + 1;
  }

  // Close chords that move as little as possible from one to the next and stay around the middle of the track's range.
  std::vector<int> Voicing(const Track& track, int tick) {
    auto& cache = voicings[track.name];
    // Each voicing depends on the one before, so the first request works out the whole song. That
    // needs the chords to be complete, which Read sees to before any part is read.
    if (cache.empty()) {
      int low = static_cast<int>(track.Get("low", 55)), high = static_cast<int>(track.Get("high", 76));
      size_t voices = static_cast<size_t>(track.Get("voices", 4));
      std::vector<int> last;
      for (auto& chord : song.chords) {
        std::vector<int> tones = chord.tones;
        if (tones.size() > voices && tones.size() > 3) tones.erase(tones.begin() + 2);   // the fifth is missed least,
        if (tones.size() > voices) tones.erase(tones.begin());                           // then the root: the bass has it
        // Reduced to one octave and sorted, the tones form a circle that can be climbed from any
        // of them.
        for (int& tone : tones) tone = (tone + chord.root) % 12;
        std::sort(tones.begin(), tones.end());
        std::vector<int> best;
        float bestCost = 1e9f;
        for (int bottom = low; bottom <= high; ++bottom) {
          auto first = std::find(tones.begin(), tones.end(), bottom % 12);
          if (first == tones.end()) continue;
          std::vector<int> pitches{bottom};
          // Climbs to the next tone of the circle and doubles tones if there are more voices than
          // tones: C major from 55 with four voices is 55, 60, 64, 67.
          for (size_t i = first - tones.begin() + 1; pitches.size() < voices; ++i) {
            int pitch = pitches.back() + 1;
            while (pitch % 12 != tones[i % tones.size()]) ++pitch;
            pitches.push_back(pitch);
          }
          // The cost is the distance from the middle of the range, a heavy charge for going above
          // it, and the semitones all voices move. For a first C major chord between 55 and 76, 55
          // 60 64 67 costs 3.15 and 60 64 67 72 only 0.35.
          float cost = std::abs((pitches.front() + pitches.back()) / 2.f - (low + high) / 2.f) * 0.7f;
          if (pitches.back() > high) cost += 4.f * (pitches.back() - high);
          if (!last.empty())
            for (size_t i = 0; i < voices; ++i) cost += std::abs(pitches[i] - last[i]);
          if (cost < bestCost) {
            bestCost = cost;
            best = pitches;
          }
        }
        cache.push_back(last = best);
      }
    }
    // ChordAt returns a reference into song.chords, so the difference of addresses is the chord's
    // index, and the cache has one entry for each chord.
    return cache[&song.ChordAt(tick) - song.chords.data()];
  }

  // A second voice: a third below or above another track inside the scale, moved to the chord where it stays longer.
  void Follow(Track& track, const Section& section, int transpose, const std::vector<std::string>& words, float level) {
    auto* leader = song.Find(words.at(1));
    if (!leader) Fail("no track " + words[1]);
    int direction = words[0] == "under" ? -1 : words[0] == "over" ? 1 : 0;
    // A copy, because a track may follow itself, and adding to the list while walking it would
    // invalidate the loop.
    auto notes = leader->notes;
    // The leader's pitches already contain its own octave setting; this swaps it for the
    // follower's.
    int shift = 12 * (static_cast<int>(track.Get("octave", 0)) - static_cast<int>(leader->Get("octave", 0)));
    for (auto note : notes) {
      if (note.tick < section.tick || note.tick >= section.tick + section.length) continue;
      if (direction) {
        auto& chord = song.ChordAt(note.tick);
        int pitch = note.pitch, steps = 0;
        // Two steps along the scale make a third; tones of the chord count as steps, too. In key 0
        // over C, under 76 passes 74 and stops at 72.
        while (steps < 2) {
          pitch += direction;
          int inKey = ((pitch - transpose) % 12 + 12) % 12;
          if (std::find(scale.begin(), scale.end(), inKey) != scale.end() || chord.Holds(pitch)) ++steps;
        }
        // From half a beat on, the voice slides on to a chord tone, by four semitones at most:
        // under 74 over C it first gets 71, then 67.
        if (note.length >= ticksPerBeat / 2)
          for (int further = 0; further < 4 && !chord.Holds(pitch); ++further) pitch += direction;
        note.pitch = pitch;
      }
      note.pitch += shift;
      note.velocity *= level;
      track.notes.push_back(note);
    }
  }

  // One kana, with the small one that colours it, for each note.
  void SetText(const Section& section, const Line& line) {
    auto name = line.key.substr(0, line.key.find('.'));
    std::vector<std::string> syllables;
    for (size_t i = 0; i < line.text.size();) {
      // The first byte of a UTF-8 character tells its size. Single bytes such as spaces and bar
      // lines are skipped below, as is the wide space.
      size_t size = (line.text[i] & 0x80) == 0 ? 1 : (line.text[i] & 0xE0) == 0xC0 ? 2 : (line.text[i] & 0xF0) == 0xE0 ? 3 : 4;
      auto kana = line.text.substr(i, size);
      i += size;
      if (size == 1 || kana == "　") continue;
      static const std::string small = "ゃゅょぁぃぅぇぉャュョァィゥェォ";
      if (small.find(kana) != std::string::npos && !syllables.empty()) syllables.back() += kana;
      else syllables.push_back(kana);
    }
    auto track = std::find_if(song.tracks.begin(), song.tracks.end(), [&](auto& t) { return t.name == name; });
    if (track == song.tracks.end()) Fail("no track " + name);
    size_t used = 0, notes = 0;
    for (auto& note : track->notes)
      if (note.tick >= section.tick && note.tick < section.tick + section.length) {
        if (used < syllables.size()) note.text = syllables[used++];
        // Counting goes on after the syllables run out, so that the message can name both numbers.
        ++notes;
      }
    if (notes != syllables.size()) Fail(fmt::format("{} syllables for {} notes", syllables.size(), notes));
  }

  // Beats stay put and the middle of each moves, with the ticks around it stretched or squeezed.
  // With swing 32, tick 24 becomes 32 and 36 becomes 40. swing16 does the same within each half
  // beat and counts only if swing is 0.
  int Swung(int tick) const {
    int beat = tick / ticksPerBeat * ticksPerBeat, within = tick - beat;
    if (swing) return beat + (within < 24 ? within * swing / 24 : swing + (within - 24) * (48 - swing) / 24);
    if (swing16) {
      int half = within / 24 * 24, rest = within - half;
      return beat + half + (rest < 12 ? rest * swing16 / 12 : swing16 + (rest - 12) * (24 - swing16) / 12);
    }
    return tick;
  }

  std::filesystem::path file;
  // The line being worked on, for Fail. Loops over lines set it before anything in them can go
  // wrong.
  int at = 0;
  int key = 0, swing = 0, swing16 = 0;
  std::vector<Line> top;
  std::map<std::string, SectionText> sections;
  std::map<std::string, std::vector<DrumRow>> beats;
  std::map<std::string, std::string> figures;
  std::map<std::string, std::vector<std::vector<int>>> voicings;
  Song song;
};

}

// A bass after a slash counts as part of the chord even if it is none of its tones. Tones may
// exceed 11, as a ninth is 14, so the sum is reduced as well.
bool Chord::Holds(int pitch) const {
  int wanted = (pitch % 12 + 12) % 12;
  if (wanted == bass) return true;
  return std::any_of(tones.begin(), tones.end(), [&](int tone) { return (root + tone) % 12 == wanted; });
}

float Track::Get(std::string_view setting, float otherwise) const {
  auto found = settings.find(setting);
  return found == settings.end() ? otherwise : found->second;
}

const Track* Song::Find(std::string_view name) const {
  for (auto& track : tracks)
    if (track.name == name) return &track;
  return nullptr;
}

// The last chord that starts at or before the tick, the first one for anything earlier. The list
// must be sorted and not empty.
const Chord& Song::ChordAt(int tick) const {
  auto next = std::upper_bound(chords.begin(), chords.end(), tick, [](int tick, const Chord& chord) { return tick < chord.tick; });
  return next == chords.begin() ? chords.front() : *std::prev(next);
}

std::string Song::About(std::string_view key) const {
  auto found = about.find(key);
  return found == about.end() ? "" : found->second;
}

Song ReadSong(const std::filesystem::path& file, int passes) { return Reader(file).Read(passes); }

std::vector<std::string> Criticise(const Song& song) {
  std::vector<std::string> remarks;
  for (auto& track : song.tracks) {
    if (track.instrument == "machine" || track.instrument.starts_with("kit:")) continue;
    const Note* last = nullptr;
    for (size_t i = 0; i < track.notes.size(); ++i) {
      auto& note = track.notes[i];
      auto& chord = song.ChordAt(note.tick);
      auto where = [&] {
        // Searching from the back finds the latest section that has begun, the right one even when
        // a name occurs several times in the form.
        auto section = std::find_if(song.sections.rbegin(), song.sections.rend(), [&](auto& s) { return s.tick <= note.tick; });
        int within = note.tick - section->tick;
        return fmt::format(
          "{}, {} bar {} beat {:.2f}", track.name, section->name, within / ticksPerBar + 1, within % ticksPerBar / 48.0 + 1);
      };
      // Strong means on every second beat or at least a beat long. The ticks are already swung,
      // but swing leaves the beats where they are.
      bool strong = note.tick % (2 * ticksPerBeat) == 0 || note.length >= ticksPerBeat;
      // A following note within a whole tone excuses the dissonance as a passing one.
      bool resolves = i + 1 < track.notes.size() && std::abs(note.pitch - track.notes[i + 1].pitch) <= 2;
      if (strong && !resolves && note.length >= ticksPerBeat / 2 && !chord.Holds(note.pitch))
        // A semitone above a tone of the chord rubs; a whole tone is a suspension or a colour.
        for (int tone : chord.tones)
          if ((note.pitch - chord.root - tone - 1) % 12 == 0)
            remarks.push_back(fmt::format("{}: {} over {} rubs", where(), note.pitch, chord.name));
      // An octave is still accepted; only wider leaps in the track named lead are reported, even
      // with a rest between the notes.
      if (track.name == "lead" && last && std::abs(note.pitch - last->pitch) > 12)
        remarks.push_back(fmt::format("{}: leap of {}", where(), note.pitch - last->pitch));
      last = &note;
    }
  }
  return remarks;
}

}
