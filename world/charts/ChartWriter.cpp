/*
 * Turns a chart into bytes by merging its tempos, speeds and notes, each list sorted by tick, into
 * one row of records. Writer remembers the tick of the last record, since a record holds only the
 * distance from the one before. Values that do not fit their bits throw instead of being cut.
 */
#include "ChartWriter.h"
#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <stdexcept>

namespace World {
namespace {

uint8_t Fit(int value, int low, int high, const char* what) {
  if (value < low || value > high) throw std::runtime_error(fmt::format("chart: {} {} is outside {} to {}", what, value, low, high));
  return static_cast<uint8_t>(value);
}

class Writer {
public:
  explicit Writer(const Chart& chart) { bytes.push_back(Fit(chart.ticksPerMeasure, 1, 255, "ticks per measure")); }

  void Tempo(const ChartChange& change) {
    int tempo = static_cast<int>(change.value);
    if (tempo < 1 || tempo > 4095 || tempo != change.value) throw std::runtime_error("chart: tempo");
    // The tempo has twelve bits, four of them in the first byte: 300 is 0x12C and becomes F1 2C.
    Record(change.tick, 0xF0 | tempo >> 8, tempo & 0xFF);
  }

  void Speed(const ChartChange& change) {
    speed = change.value;
    Record(change.tick, SpeedBits() >> 8, SpeedBits() & 0xFF);
  }

  void Note(const ChartNote& note) {
    // The size comes first because it limits the lane: the note must end within the road.
    int size = Fit(note.size, 1, chartLanes, "size"), lane = Fit(note.lane, 0, chartLanes - size, "lane");
    // Three bits of lane, one of hand, three of size, and one that tells of a trigger byte to
    // follow: lane 3, hand 1, size 2 without a trigger is 0x74.
    int first = lane << 5 | Fit(note.hand, 0, 1, "hand") << 4 | size << 1 | (note.trigger >= 0 ? 1 : 0);
    Record(note.tick, first, Fit(note.effect, 0, 7, "effect") << 5 | static_cast<int>(note.type));
    if (note.trigger >= 0) bytes.push_back(Fit(note.trigger, 0, 255, "trigger"));
  }

  std::vector<uint8_t> bytes;

private:
  int SpeedBits() const {
    // Hundredths in eleven bits, so 20.47 is the most; -1.5 becomes 0xE896.
    int magnitude = static_cast<int>(std::lround(std::abs(speed) * 100));
    if (magnitude > 2047) throw std::runtime_error("chart: speed");
    return 0xE000 | (speed < 0 ? 0x800 : 0) | magnitude;
  }
  void Record(int tick, int first, int second) {
    if (tick < at) throw std::runtime_error("chart: notes out of order");
    // A long rest is bridged by repeating the speed that holds anyway.
    for (; tick - at > 255; at += 255)
      bytes.insert(bytes.end(), {255, static_cast<uint8_t>(SpeedBits() >> 8), static_cast<uint8_t>(SpeedBits())});
    // The distance has one byte: 600 ticks become two records of 255 and one of 90.
    bytes.insert(bytes.end(), {static_cast<uint8_t>(tick - at), static_cast<uint8_t>(first), static_cast<uint8_t>(second)});
    at = tick;
  }
  int at = 0;
  float speed = 1;
};

}

std::vector<uint8_t> WriteChart(const Chart& chart) {
  Writer writer(chart);
  size_t tempo = 0, speed = 0, note = 0;
  constexpr int never = 1 << 30;
  while (true) {
    int tempoTick = tempo < chart.tempos.size() ? chart.tempos[tempo].tick : never;
    int speedTick = speed < chart.speeds.size() ? chart.speeds[speed].tick : never;
    int noteTick = note < chart.notes.size() ? chart.notes[note].tick : never;
    int next = std::min({tempoTick, speedTick, noteTick});
    if (next == never) return std::move(writer.bytes);
    // On the same tick the tempo goes first, then the speed, then the note.
    if (tempoTick == next) writer.Tempo(chart.tempos[tempo++]);
    else if (speedTick == next) writer.Speed(chart.speeds[speed++]);
    else writer.Note(chart.notes[note++]);
  }
}

}
