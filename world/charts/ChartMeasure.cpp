/*
 * Puts a chart into numbers and names those that fall out of line. Measure goes through the notes
 * once and remembers the last note of each hand, while three helpers compare the chart with the
 * tune, with its own repeats, and between verse and main part. Oddities holds the result against
 * fixed limits, and MeasureCharts prints both, a table for each difficulty. The notes must be in
 * order of time, and a hand must be 0 or 1, as it serves as an index.
 */
#include "ChartMeasure.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <fmt/ranges.h>
#include <map>
#include <set>
#include <utility>

namespace World {

namespace {

float Middle(const ChartNote& note) { return static_cast<float>(note.lane) + static_cast<float>(note.size) / 2; }
// Points of a hold after its start: Measure still takes them as the hand's latest place, but
// counts no row, jump or crossing for them.
bool GoesOn(const ChartNote& note) { return InsideHold(note.type) || EndsHold(note.type); }

// Of a hand's neighbours in the tune, where that makes a clear step.
float Follows(const Song& song, const Chart& chart) {
  constexpr int step = 3;                        // semitones
  int steps = 0, alike = 0;
  for (auto name : {"lead", "hook"}) {
    auto* track = song.Find(name);
    if (!track) continue;
    std::map<int, int> pitches;
    // Where several notes sound at once, the highest counts as the tune.
    for (auto& note : track->notes) pitches[note.tick] = std::max(pitches[note.tick], note.pitch);
    std::array<const ChartNote*, 2> last{};
    for (auto& note : chart.notes) {
      auto pitch = pitches.find(note.tick);
      if (EndsHold(note.type) || pitch == pitches.end()) continue;
      // A hand is compared with its own last note that met this track; more than two beats apart,
      // the two no longer belong together.
      auto* before = std::exchange(last[note.hand], &note);
      if (!before || note.tick - before->tick > 2 * ticksPerBeat) continue;
      // From pitch 60 to 64 is 4 up, so the note must lie further right; staying in place counts
      // as not alike.
      int up = pitch->second - pitches[before->tick];
      if (std::abs(up) < step) continue;
      ++steps;
      alike += up > 0 ? Middle(note) > Middle(*before) : Middle(note) < Middle(*before);
    }
  }
  return steps ? static_cast<float>(alike) / static_cast<float>(steps) : 1;
}

// Each section beside the first one of its name.
float Repeats(const Song& song, const Chart& chart) {
  using Pattern = std::set<std::tuple<int, ChartNoteType, int>>;
  std::map<std::string, Pattern> known;
  size_t all = 0, alike = 0;
  for (auto& section : song.sections) {
    Pattern pattern;
    // Ticks count from the start of the section, so that equal bars match wherever they stand.
    for (auto& note : chart.notes)
      if (note.tick >= section.tick && note.tick < section.tick + section.length)
        pattern.insert({note.tick - section.tick, note.type == ChartNoteType::Skill ? ChartNoteType::Tap : note.type, note.lane});
    auto [first, isNew] = known.try_emplace(section.name, pattern);
    if (isNew) continue;
    // The larger set is the measure, so missing and added notes both cost: 8 notes here, 10 in the
    // first section and 6 shared give 6 of 10.
    all += std::max(pattern.size(), first->second.size());
    for (auto& note : pattern) alike += first->second.contains(note);
  }
  return all ? static_cast<float>(alike) / static_cast<float>(all) : 1;
}

// The main part beside the verses; 1 where there are none.
float Climax(const Song& song, const Chart& chart) {
  float notes[2]{}, seconds[2]{};
  for (auto& note : chart.notes) {
    // The last section that starts at or before the note; this needs sorted sections, the first
    // starting no later than the first note.
    auto section = std::prev(std::ranges::upper_bound(song.sections, note.tick, {}, &Section::tick));
    if (section->IsClimax() || section->name.starts_with("verse")) ++notes[section->IsClimax()];
  }
  for (auto& section : song.sections)
    if (section.IsClimax() || section.name.starts_with("verse"))
      seconds[section.IsClimax()] += static_cast<float>(song.Seconds(section.length));
  // 120 notes in 30 seconds against 60 in 30 give 4 / 2 = 2.
  return notes[0] && notes[1] ? notes[1] / seconds[1] / (notes[0] / seconds[0]) : 1;
}

}

ChartMeasure Measure(const Song& song, const Chart& chart) {
  // The fields must be named in the order in which the struct declares them.
  ChartMeasure measure{.follows = Follows(song, chart), .climax = Climax(song, chart), .repeats = Repeats(song, chart)};
  auto& notes = chart.notes;
  auto time = [&](const ChartNote& note) { return static_cast<float>(song.Seconds(note.tick)); };
  std::array<const ChartNote*, 2> last{};
  int row = 0;
  for (size_t i = 0, from = 0; i < notes.size(); ++i) {
    auto& note = notes[i];
    while (time(note) - time(notes[from]) > 8) ++from;
    // 40 notes within eight seconds give 5.
    measure.peak = std::max(measure.peak, static_cast<float>(i - from + 1) / 8);
    if (i > 0) measure.rest = std::max(measure.rest, time(note) - time(notes[i - 1]));
    // Done before holds are skipped, so that the next note is measured from where the hold left
    // the hand.
    auto *mine = std::exchange(last[note.hand], &note), *other = last[1 - note.hand];
    if (GoesOn(note)) continue;
    // One count for both hands: a hand that changes lane or plays its first note sets it back to
    // 0. Twelve notes of one hand in one lane give 11.
    row = mine && mine->lane == note.lane ? row + 1 : 0;
    measure.row = std::max(measure.row, row);
    if (mine) {
      float passed = time(note) - time(*mine);
      measure.quickest = std::min(measure.quickest, passed);
      measure.jumps += passed < 0.4f && std::abs(Middle(note) - Middle(*mine)) > 3.5f;
    }
    float side = note.hand ? 1.f : -1.f;
    // `side` turns the comparison around for the left hand: left at 5 and right at 3 give -1 * 2,
    // below 0, so crossed.
    measure.crossed += other && time(note) - time(*other) < 0.3f && side * (Middle(note) - Middle(*other)) < 0;
  }
  if (!notes.empty()) measure.rate = static_cast<float>(notes.size()) / std::max(time(notes.back()) - time(notes.front()), 1.f);
  return measure;
}

std::vector<std::string> Oddities(const ChartMeasure& measure) {
  std::vector<std::string> odd;
  if (measure.rest > 3.5f) odd.push_back("nothing to do for long");
  // At 3 notes a second on average, the limit for the busiest stretch is 6.6.
  if (measure.peak > 2.2f * measure.rate) odd.push_back("all at once");
  if (measure.row > 10) odd.push_back("drums on the spot");
  if (measure.crossed > 0) odd.push_back("crosses hands");
  if (measure.jumps > 15) odd.push_back("hands fly about");
  if (measure.follows < 0.45f) odd.push_back("goes another way than the tune");
  if (measure.repeats < 0.4f) odd.push_back("is never twice the same");
  return odd;
}

std::string MeasureCharts(const std::vector<SongFacts>& songs) {
  std::string text;
  for (auto difficulty : chartDifficulties) {
    text += fmt::format("\nDifficulty {}  level  notes  a second  busiest  rest  quickest  row  jumps  crossed  follows  repeats  climax\n",
      static_cast<int>(difficulty));
    for (auto& song : songs) {
      // Relies on each song having a chart of each difficulty, as MakeCharts makes them.
      auto& chart = *std::ranges::find(song.charts, difficulty, &SongFacts::Difficulty::difficulty);
      auto m = Measure(song.song, chart.chart);
      text += fmt::format(
        "{:4} {:3} bpm  {:5}  {:5}  {:8.2f}  {:7.2f}  {:4.1f}  {:8.2f}  {:3}  {:5}  {:7}  {:6.0f}%  {:6.0f}%  {:6.2f}  {}  {}\n", song.id,
        song.song.tempo, chart.level, chart.notes, m.rate, m.peak, m.rest, m.quickest, m.row, m.jumps, m.crossed, 100 * m.follows,
        100 * m.repeats, m.climax, song.song.About("title"), fmt::join(Oddities(m), ", "));
    }
  }
  return text;
}

}
