#pragma once
// How a chart lies in the hands and on the music, in numbers: what falls out of line shows itself beside the others.
#include "Charts.h"

namespace World {

struct ChartMeasure {
  float rate = 0;            // notes a second, from the first to the last
  float peak = 0;            // the same in the busiest eight seconds
  float rest = 0;            // the longest time without a note
  float quickest = 9;        // the shortest time in which a hand comes back
  int row = 0;               // most notes in a row for which no hand moves
  int jumps = 0;             // a hand flies over more than half of the road in less than 0.4 seconds
  int crossed = 0;           // the left hand is at the right of the other one
  float follows = 0;         // how often it goes the way the tune goes: up, down or on the spot
  float climax = 1;          // notes a second of the main part, for each in a verse
  float repeats = 0;         // how much alike it is where the music comes again
};
ChartMeasure Measure(const Song& song, const Chart& chart);

// What a player would not want to learn; empty for a good chart.
std::vector<std::string> Oddities(const ChartMeasure& measure);

// All charts, a line each, with what is odd about them.
std::string MeasureCharts(const std::vector<SongFacts>& songs);

}
