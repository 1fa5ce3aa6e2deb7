#pragma once
// Makes the charts of a song out of its own notes: the tune first, the drums where it rests or where more is wanted.
#include "../music/Score.h"
#include "Chart.h"

namespace World {

// The numbers are those of the game; 6 and 7 are not used.
enum class ChartDifficulty { Easy = 1, Normal, Hard, Expert, Legend, Another = 8, Variety = 9 };
constexpr ChartDifficulty chartDifficulties[]{ChartDifficulty::Easy, ChartDifficulty::Normal, ChartDifficulty::Hard,
  ChartDifficulty::Expert, ChartDifficulty::Legend, ChartDifficulty::Another, ChartDifficulty::Variety};

// A lesson brings one kind of note after the other before it mixes them.
Chart MakeChart(const Song& song, ChartDifficulty difficulty, bool isLesson = false);

// The first that anybody plays; its easiest chart is a lesson.
constexpr int firstSong = 1;

// The number shown beside the difficulty, from how busy the hands are.
int ChartLevel(const Chart& chart, int tempo);

// What two thumbs cannot do, or the rules of the game forbid; empty for a good chart.
std::vector<std::string> CheckChart(const Chart& chart, int tempo);

}
