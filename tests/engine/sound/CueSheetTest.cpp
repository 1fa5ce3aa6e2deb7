/*
 * Writes cue sheets from generated waves, loads them again and compares the decoded samples with
 * the formula the waves were made from. It checks three things: that sounds stay in place to the
 * sample wherever reading starts, that loops join without a break, and that damaged or impossible
 * input is refused. The way is the same throughout: WriteWave, WriteCueSheet, CueSheet::Load or
 * Parse, OpenCue, ReadLeft. Sounds are compared at 48000 samples a second, whatever rate the wave
 * file had.
 */
#include "Sounds.h"
#include <gtest/gtest.h>
#include <random>

using namespace Engine;
using namespace Sounds;

namespace {

// Rises in pitch, so that every moment sounds different.
double Sweep(double t) { return 0.4 * std::sin(2 * M_PI * (300 * t + 400 * t * t)); }

// Root mean square of the difference over the length of the shorter span, so neither may be empty.
double Difference(std::span<const float> a, std::span<const float> b) {
  double sum = 0;
  for (size_t i = 0; i < std::min(a.size(), b.size()); ++i) sum += (a[i] - b[i]) * (a[i] - b[i]);
  return std::sqrt(sum / static_cast<double>(std::min(a.size(), b.size())));
}

}

TEST(CueSheet, KeepsSoundsExactToTheSample) {
  Folder folder;
  WriteWave(folder / "sweep.wav", 1.5, Sweep);
  // Another rate and a single channel: this one has to be converted on the way into the sheet and
  // still end up in the same place.
  WriteWave(folder / "slow.wav", 1.5, Sweep, 44100, 1);
  ASSERT_EQ(
    0, std::system(fmt::format("ffmpeg -v error -i {0}/sweep.wav -c:a libopus -b:a 128k {0}/sweep.opus", folder.path.string()).c_str()));
  std::ofstream(folder / "list.txt") << "# sounds\n\n"
                                        "wave  sweep.wav  number=7 loop=0.5..1.25 category=music volume=0.5  # exact\n"
                                        "slow  slow.wav\n"
                                        "copy  sweep.opus\n";
  auto cues = ReadCueList(folder / "list.txt");
  for (std::string waves : {"", "sheet.awb"}) {
    if (!waves.empty()) waves = folder / waves;
    WriteCueSheet(cues, folder / "sheet.acb", waves);
    auto sheet = CueSheet::Load(folder / "sheet.acb", waves);
    ASSERT_TRUE(sheet);
    ASSERT_EQ(3u, sheet->Cues().size());
    const Cue& wave = *sheet->Find("wave");
    // Name and number must lead to the very same cue, not to an equal one.
    EXPECT_EQ(&wave, sheet->Find(7));
    EXPECT_EQ(nullptr, sheet->Find("other"));
    EXPECT_EQ("music", wave.category);
    EXPECT_EQ(0.5f, wave.volume);
    // 0.5 s and 1.25 s, counted in samples of 48000 a second.
    EXPECT_EQ(24000, wave.loopStart);
    EXPECT_EQ(60000, wave.loopEnd);

    std::vector<float> original;
    for (int i = 0; i < 72000; ++i) original.push_back(static_cast<float>(Sweep(i / 48000.0)));
    for (auto& cue : sheet->Cues()) {
      SCOPED_TRACE(cue.name);
      EXPECT_EQ(1500u, cue.LengthMilliseconds());
      // 60000 is where the loop of "wave" ends, so nothing repeated gets into the comparison.
      auto whole = ReadLeft(*OpenCue(sheet, cue), 60000);
      ASSERT_EQ(60000u, whole.size());
      // One sample aside the sweep differs by far more than the compression does.
      double aligned = Difference(std::span(whole).subspan(4800), std::span(original).subspan(4800));
      // Tried one sample early and one late. A stream shifted by a sample would match one of these
      // better than the aligned pair. The first 0.1 s is left out.
      EXPECT_LT(aligned, 0.5 * Difference(std::span(whole).subspan(4800), std::span(original).subspan(4801)));
      EXPECT_LT(aligned, 0.5 * Difference(std::span(whole).subspan(4801), std::span(original).subspan(4800)));
      // Starting in the middle must give what reading from the beginning gives at that place;
      // 31234 + 9600 still lies within the 60000 samples read.
      for (int64_t start : {1, 960, 31234}) {
        auto part = ReadLeft(*OpenCue(sheet, cue, start), 9600);
        EXPECT_LT(Difference(part, std::span(whole).subspan(start)), 0.01) << start;
      }
    }
  }
}

TEST(CueSheet, LoopsWithoutASeam) {
  Folder folder;
  WriteWave(folder / "tone.wav", 1, Tone(400));    // the loop holds whole waves
  // The loop from 0.25 to 0.75 s holds 200 waves of 400 Hz, and the whole file 400. A right loop
  // therefore sounds like one endless sine, which is what tone counts on.
  WriteCueSheet({{"own", folder / "tone.wav", -1, "", 1, 0.25, 0.75}, {"plain", folder / "tone.wav"}}, folder / "sheet.acb");
  auto sheet = CueSheet::Load(folder / "sheet.acb");
  auto tone = [](size_t i) { return 0.5f * std::sin(2 * M_PI * 400 * static_cast<double>(i) / 48000); };
  struct Case {
    const char* cue;
    int64_t start;
    bool loop;
    size_t length;
  };
  // "own" goes on without being asked to loop, even from a start far behind its file's end.
  // "plain" needs the flag; without it 48000 samples are there, 24000 from the middle, and none
  // from 50000.
  for (auto [name, start, loop, length] : {Case{"own", 0, false, 200000}, {"own", 200000, false, 100000}, {"plain", 0, true, 200000},
         {"plain", 0, false, 48000}, {"plain", 24000, false, 24000}, {"plain", 50000, false, 0}}) {
    SCOPED_TRACE(fmt::format("{} from {} loop {}", name, start, loop));
    // Where an end is expected, 100 samples more are asked for, so a stream running too far is
    // noticed. The endless ones give just what is asked.
    auto heard = ReadLeft(*OpenCue(sheet, *sheet->Find(name), start, loop), length + (length < 100000 ? 100 : 0));
    ASSERT_EQ(length, heard.size());
    double worst = 0;
    // Leaves out 2400 samples at both ends. Written as a sum, because size() - 2400 would wrap
    // around for the empty case.
    for (size_t i = 2400; i + 2400 < heard.size(); ++i) worst = std::max(worst, std::abs(heard[i] - tone(i + static_cast<size_t>(start))));
    EXPECT_LT(worst, 0.05);
  }
}

TEST(CueSheet, RefusesDamagedFiles) {
  Folder folder;
  WriteWave(folder / "tone.wav", 0.1, Tone(400));
  WriteCueSheet({{"a", folder / "tone.wav", 1, "se"}, {"b", folder / "tone.wav", 2, "se", 1, 0, 0.1}}, folder / "sheet.acb");
  const auto good = *Files::Read(folder / "sheet.acb");
  ASSERT_TRUE(CueSheet::Parse(good));
  // A file cut short at any length must be refused, down to no bytes at all.
  for (size_t length = 0; length < good.size(); ++length) ASSERT_FALSE(CueSheet::Parse(ByteView(good).first(length))) << length;
  // Whatever the bytes say, what is accepted can be played.
  std::mt19937 random(1);
  for (int round = 0; round < 500; ++round) {
    auto bytes = good;
    // The first of the three bytes always hits the first 160, the others fall anywhere. The
    // generator has a fixed seed, so a failing round comes again.
    for (int i = 0; i < 3; ++i) bytes[random() % (i ? bytes.size() : 160)] = static_cast<uint8_t>(random());
    if (auto sheet = CueSheet::Parse(bytes))
      for (auto& cue : sheet->Cues()) ReadLeft(*OpenCue(sheet, cue, cue.length / 2), 4800);
  }
  EXPECT_FALSE(CueSheet::Load(folder / "none.acb"));
  EXPECT_THROW(WriteCueSheet({{"a", folder / "none.wav"}}, folder / "x.acb"), std::runtime_error);
  // The loop would end at 0.2 s in a wave of 0.1 s.
  EXPECT_THROW(WriteCueSheet({{"a", folder / "tone.wav", 1, "", 1, 0, 0.2}}, folder / "x.acb"), std::runtime_error);
}
