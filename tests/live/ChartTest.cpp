/*
 * Writes small charts as files, reads them back and checks what the player gets: times, refusals,
 * the parts of a medley and the cards on skill notes. Charts go through Read or, as raw bytes,
 * straight into ChartInformation; Live::Play then hands out the skills over the chart it is given.
 * Most expected numbers follow from the ticks in a measure and the tempo, so a change to either
 * moves them.
 */
#include "Stage.h"
#include <gmock/gmock.h>

using namespace World;
using testing::ElementsAre;
using Engine::Bytes;

static std::vector<NoteType> Types(const ChartInformation& chart) {
  std::vector<NoteType> types;
  for (auto& note : chart.NoteDatas) types.push_back(note.Type);
  return types;
}

TEST(ChartFile, TempoAndSpeedBendTheTwoMaps) {
  // 96 ticks a measure at 120, from tick 96 on 240 and twice the speed; a note at tick 192 with an effect.
  auto chart =
    Read(Chart{96, {{24, ChartNoteType::Flick, 2, 1, 0}, {192, ChartNoteType::LongEnd, 4, 3, 1, 5, 200}}, {{96, 240}}, {{96, 2}}});
  // At 120 a measure of four beats lasts 2 seconds, so tick 24 of 96 lies at a quarter of that.
  EXPECT_FLOAT_EQ(chart.NoteDatas[0].TapTime, 0.5f);
  auto& late = chart.NoteDatas[1];
  // The first 96 ticks take 2 seconds at 120 and the next 96 only 1 at 240.
  EXPECT_FLOAT_EQ(late.TapTime, 3);
  EXPECT_THAT((std::tuple(late.Pos, late.Size, late.Hand, late.EffectType, late.TriggerEffectId)), (std::tuple(4, 3, 1, 5, 200)));
  EXPECT_THAT(chart.TriggerEffectIds, ElementsAre(200));
  // 2 seconds at single speed and half a second at double: 2 + 0.5 * 2 = 3.
  EXPECT_FLOAT_EQ(chart.SoflanManager.GetTime(2.5f), 3);
  // The smallest multiplier belongs to the fastest tempo, 240, and not to the 120 at the start.
  EXPECT_FLOAT_EQ(chart.BpmChangeManager.GetMinMultiplier(), 2.5f / 240);
  // Three bits from bit 4 upwards: 0xB4 is 1011 0100, shifted by four 1011, and its lowest three
  // are 011.
  EXPECT_EQ(ByteExtension::GetRange(0xB4, 4, 3), 3);
  EXPECT_EQ(ChartInformation::GetChartFileName("M123", 5, ChartFileType::Legacy), "M123_5_legacy.bin.enc");
}

TEST(ChartFile, WhatCannotBePlayedIsRefused) {
  auto read = [](Bytes file, int bpm = 120) { return ChartInformation(file, 1, bpm).NoteDatas.size(); };
  // A file without notes can be read; it is Live::Play that refuses to play it, as the last test
  // shows.
  EXPECT_EQ(read({96}), 0u);
  EXPECT_EQ(read({96, 0, 0x42, 9, 1, 2}), 1u);              // a rest that is no record
  EXPECT_EQ(read({96, 0, 0x42, 9, 0, 0x43, 9}), 1u);        // an effect whose number is missing
  EXPECT_EQ(read({96, 0, 0xC4, 0}), 1u);                    // a note that reaches past the last lane
  for (Bytes file : {Bytes{}, {0}, {96, 0, 0xF0, 0}, {96, 0, 0x42, 10}, {96, 0, 0x40, 0}}) EXPECT_THROW(read(file), ChartError);
  // The tempo divides the length of a tick, so 0 is refused even for a file that is otherwise
  // readable.
  EXPECT_THROW(read({96}, 0), ChartError);
}

TEST(Medley, CutHoldsAreMadeWholeAndSkillsAreShared) {
  using enum ChartNoteType;
  // In seconds: a hold at 0, 0.5 and 1, a tap at 1.5, a sky hold at 2, 2.5 and 3.
  auto chart = Read({192,
    {{0, LongStart, 0}, {beat, LongMiddle, 0}, {2 * beat, LongEnd, 0}, {3 * beat, Tap, 3}, {4 * beat, SkyLongStart, 3, 1, 1},
      {5 * beat, SkyLongMiddle, 3, 1, 1}, {6 * beat, SkyLongEnd, 3, 1, 1}}});
  auto cut = [&](float from, float to) {
    // SetSpan changes the chart it is called on, so each cut works on a copy.
    auto part = chart;
    part.SetSpan(from, to);
    return Types(part);
  };
  EXPECT_THAT(cut(0.4f, 2.1f), ElementsAre(NoteType::Tap, NoteType::Tap));                                            // no start, no end
  // The end at second 1 is cut off, so the middle at 0.5 becomes the end. The sky hold below is
  // closed the same way at 2.5.
  EXPECT_THAT(cut(0, 0.9f), ElementsAre(NoteType::LongStart, NoteType::LongEnd));
  EXPECT_THAT(cut(2, 2.9f), ElementsAre(NoteType::SkyLongStart, NoteType::SkyLongEnd));

  // 300 and 100 notes share nine skills; a broken-off song goes on with the cards it would have had.
  std::vector<CardMaster> cards(9);
  std::vector<const CardMaster*> unit;
  for (auto& card : cards) unit.push_back(&card);
  auto song = [](int count) {
    World::Chart chart;
    for (int i = 0; i < count; ++i) chart.notes.push_back({i * 12, Tap, i % 7});
    return MedleySong{Read(chart), 0, 100, 100};
  };
  // Index 0 plays into the second song, index 1 begins with it. Both must find the same cards
  // there: 9 * 100 / 400 is 2.25, so the second song gets two skills, and the first has used the
  // seven cards before them.
  for (int index : {0, 1}) {
    Live::Play play({.Medley = {song(300), song(100)}, .Unit = unit, .Atk = 1000, .Tension = 300, .MedleyIndex = index});
    EXPECT_EQ(play.Notes.TotalCombo(), 400);
    if (!index) {
      play.Update(99, {});
      play.StartNextSong();
      EXPECT_EQ(play.Time(), 0);                  // the next one has not begun yet
    }
    std::vector<const CardMaster*> seen;
    for (auto& note : play.Notes.AllNotes())
      if (note.SkillCard) seen.push_back(note.SkillCard);
    EXPECT_THAT(seen, ElementsAre(unit[7], unit[8]));
  }
}

TEST(Notes, SkillsGoRoundTheUnitAndSurviveAResume) {
  CardMaster first, third;
  World::Chart chart;
  // Two beats are one second, so the notes lie at seconds 0 to 6.
  for (int i = 0; i < 7; ++i) chart.notes.push_back({i * 2 * beat, ChartNoteType::Skill, 3});
  auto cards = [&](float from) {
    Live::Play play({.Chart = Read(chart), .Unit = {&first, nullptr, &third}, .Atk = 1, .Tension = 1, .SongTime = from});
    std::vector<const CardMaster*> seen;
    for (auto& note : play.Notes.AllNotes()) {
      EXPECT_EQ(note.Type, note.SkillCard ? NoteType::Skill : NoteType::Tap);       // an empty place gives a plain note
      seen.push_back(note.SkillCard);
    }
    return seen;
  };
  EXPECT_THAT(cards(0), ElementsAre(&first, nullptr, &third, &first, nullptr, &third, &first));
  // From 4.5 on the notes 5 and 6 are left. They keep the cards of their number in the whole song,
  // 5 % 3 = 2 and 6 % 3 = 0, and do not start again with the first card.
  EXPECT_THAT(cards(4.5f), ElementsAre(&third, &first));
  EXPECT_THROW(Live::Play({.Chart = Read({})}), ChartError);
}
