/*
 * Holds three things to known results: the bytes that WriteChart makes of a chart, the charts that
 * MakeCharts builds for real songs, and the notes that ReadSong finds in written notation. The
 * byte tests build small charts by hand, while the chart test walks through each song from chart
 * to chart and compares it with the one before. The notation tests pass a text through a temporary
 * file and compare the tracks as one line of text, or the error's message.
 */
#include "world/charts/ChartMeasure.h"
#include "world/charts/ChartWriter.h"
#include "world/music/Notation.h"
#include <fmt/format.h>
#include <fstream>
#include <gmock/gmock.h>
#include <set>

namespace {

using namespace World;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(ChartFile, RecordsAreWrittenBitByBit) {
  // The first 0x18 is the rest of 24 ticks; the other events share that tick, so a rest of 0
  // stands before each of them. Speeds are hundredths: -0.5 becomes 0x32, which is 50, and its
  // sign turns 0xE0 into 0xE8.
  Chart chart{96, {{24, ChartNoteType::Flick, 2, 1, 0}, {24, ChartNoteType::LongEnd, 4, 3, 1, 5, 200}}, {{24, 180}}, {{24, -0.5f}}};
  EXPECT_THAT(WriteChart(chart), ElementsAre(96, 0x18, 0xF0, 0xB4, 0, 0xE8, 0x32, 0, 0x42, 0x09, 0, 0x97, 0xA6, 200));
}

TEST(ChartFile, LongRestsKeepTheSpeed) {
  // A rest has one byte, so 600 ticks become 255 + 255 + 90. Something must stand between the
  // parts, and repeating the speed of 200 hundredths changes nothing.
  Chart chart{192, {{600, ChartNoteType::Tap, 0, 1}}, {}, {{0, 2}}};
  EXPECT_THAT(WriteChart(chart), ElementsAre(192, 0, 0xE0, 200, 255, 0xE0, 200, 255, 0xE0, 200, 90, 0x02, 0));
}

TEST(ChartFile, WhatDoesNotFitIsRefused) {
  for (auto note :
    {ChartNote{0, ChartNoteType::Tap, 6, 2}, ChartNote{0, ChartNoteType::Tap, 0, 0}, ChartNote{0, ChartNoteType::Tap, 0, 1, 2}})
    EXPECT_THROW(WriteChart({192, {note}}), std::runtime_error);
  EXPECT_THROW(WriteChart({192, {}, {{0, 5000}}}), std::runtime_error);
  // A note at 5 after one at 10 would need a negative rest.
  EXPECT_THROW(WriteChart({192, {{10}, {5}}}), std::runtime_error);
}

// MakeCharts refuses what hands cannot play; here it is about music and growth.
TEST(Charts, SitOnTheMusicAndGrow) {
  for (auto& song : MakeCharts("world")) {
    SCOPED_TRACE(song.song.About("title"));
    std::set<int> onsets;
    for (auto& track : song.song.tracks)
      for (auto& note : track.notes) onsets.insert(note.tick);
    int before = 0;
    std::set<ChartNoteType> kinds;
    for (auto& chart : song.charts) {
      SCOPED_TRACE(static_cast<int>(chart.difficulty));
      for (auto& note : chart.chart.notes) {
        EXPECT_TRUE(onsets.contains(note.tick) || EndsHold(note.type)) << note.tick;
        kinds.insert(note.type);
      }
      bool isLesson = &chart == &song.charts.front() && song.id == firstSong;        // brings something else each time
      if (!isLesson) {
        EXPECT_THAT(Oddities(Measure(song.song, chart.chart)), IsEmpty());
        EXPECT_THAT(song.song.Seconds(chart.chart.notes.front().tick), testing::AllOf(testing::Gt(1.6), testing::Lt(4))) << "first note";
      }
      // Relies on charts that come in rising difficulty: after one with 100 notes the next needs
      // at least 111.
      if (chart.difficulty <= ChartDifficulty::Legend) {
        EXPECT_GT(chart.notes, 1.1 * before);
        before = chart.notes;
      }
    }
    // Counted over all charts of a song, so an easy chart may lack some.
    EXPECT_EQ(kinds.size(), 10u);
    EXPECT_GT(song.previewBeat, 0);
  }
}

class Notation : public testing::Test {
protected:
  Song Read(const std::string& text) {
    auto file = testing::TempDir() + "notation.song";
    std::ofstream(file) << text;
    return ReadSong(file);
  }
  static std::string Notes(const Track& track) {
    std::string all;
    for (auto& note : track.notes) all += fmt::format("{}:{}+{} ", note.pitch, note.tick, note.length);
    return all;
  }
};

TEST_F(Notation, BarsAreDividedAmongTheirTokens) {
  // A bar has 192 ticks. Four tokens get 48 each, a bracket shares its token, and a dash lengthens
  // the note before. Key 2 makes 62 of c, and a+1 plays the section again from 384, a semitone
  // higher.
  auto song = Read("key 2\nform a a+1\ntrack lead voice\ntrack bass gm:33 low 28\ntrack pad gm:0 low 55 high 72 voices 3\n"
                   "section a\n  chords C | G/B\n  lead | c - [d e] . | f#' - - - - - g, -\n  lead.text きゃたつ ほし\n"
                   "  bass | 1 5 8 > | 1 - - -\n  pad x\n");
  EXPECT_EQ(Notes(song.tracks[0]), "62:0+96 64:96+24 66:120+24 80:192+144 57:336+48 63:384+96 65:480+24 67:504+24 81:576+144 58:720+48 ");
  EXPECT_EQ(song.tracks[0].notes[0].text, "きゃ");
  // D, A above it, the octave, and from above into C sharp
  EXPECT_EQ(Notes(song.tracks[1]).substr(0, 45), "38:0+48 45:48+48 50:96+48 38:144+48 37:192+19");
  EXPECT_EQ(Notes(song.tracks[2]).substr(0, 54), "57:0+192 62:0+192 66:0+192 57:192+192 61:192+192 64:19");
}

TEST_F(Notation, SwingMovesTheOffbeats) {
  // Two eighths fill 48 ticks; the swing divides them 32 + 16 instead of 24 + 24.
  auto song = Read("swing 32\nform a\ntrack lead voice\nsection a\n  chords C\n  lead c c c c c c c c\n");
  EXPECT_EQ(Notes(song.tracks[0]).substr(0, 33), "60:0+32 60:32+16 60:48+32 60:80+1");
}

TEST_F(Notation, MistakesAreNamedWithTheirLine) {
  for (auto [line, what] : {std::pair{"  lead c c c c c", "notation.song:5: 5 tokens"}, {"  lead h", "notation.song:5: no note h"},
         {"  harp c", "notation.song:5: no track harp"}, {"  lead c c\n  lead.text らららら", "notation.song:6: 4 syllables for 2 notes"},
         {"  chords H", "notation.song:5: no chord H"}}) {
    try {
      Read(std::string("form a\ntrack lead voice\nsection a\n  chords C\n") + line);
      ADD_FAILURE() << line;
    } catch (const std::runtime_error& error) { EXPECT_THAT(error.what(), testing::HasSubstr(what)); }
  }
}

}
