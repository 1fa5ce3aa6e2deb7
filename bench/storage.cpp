// Reading a master table of 50,000 rows, against the plain way: cutting the text into strings and converting them.
// Checking downloaded files against their digests.
#include "engine/App.h"
#include "engine/crypt/Digest.h"
#include "engine/files/Files.h"
#include "storage/LocalPath.h"
#include "storage/MasterBase.h"
#include "storage/resources/ResourceManager.h"
#include <benchmark/benchmark.h>

using namespace Engine;

// The order of the fields matters: ReadTableByStrings takes the values by position, from 0 for Id
// to 11 for CreateTime.
struct BenchCardMaster : MasterBase<BenchCardMaster> {
  RECORD(BenchCardMaster, Engine::NoBase)
  FIELD(Id, int32_t) = 0;
  FIELD(CharacterId, int32_t) = 0;
  FIELD(Name, std::string);
  FIELD(Reading, std::string);
  FIELD(Rarity, int32_t) = 0;
  FIELD(Hp, int64_t) = 0;
  FIELD(Atk, int64_t) = 0;
  FIELD(Rate, float) = 0;
  FIELD(Skills, std::vector<int32_t>);
  FIELD(IsLimited, bool) = false;
  FIELD(Description, std::string);
  FIELD(CreateTime, int64_t) = 0;
  RECORD_END
};

// Built at the first call and kept for the whole process. The benchmarks call it ahead of their
// loops, so making the text isn't timed.
static const std::string& Dump() {
  static const std::string dump = [] {
    std::vector<BenchCardMaster> rows(50'000);
    for (size_t i = 0; i < rows.size(); ++i) {
      auto& row = rows[i];
      // Ids run without gaps from 100,000 to 149,999, which LookUpByIndex relies on. Row 13, for
      // example, has Id 100013, CharacterId 1, Rarity 2, Hp 481 and Atk 1183.
      row.Id = static_cast<int32_t>(100'000 + i);
      row.CharacterId = static_cast<int32_t>(i % 12);
      row.Name = "【花火の夜】ひかり " + std::to_string(i);
      row.Reading = "はなびのよるひかり";
      row.Rarity = static_cast<int32_t>(i % 12 + 1);
      row.Hp = static_cast<int64_t>(i * 37 % 9000);
      row.Atk = static_cast<int64_t>(i * 91 % 9000);
      row.Rate = 1.25f;
      row.Skills = {static_cast<int32_t>(i), 2, 30};
      // The apostrophe in it makes both readers deal with an escaped quote in each row.
      row.Description = "夏祭りの夜、ステージの上でいちばん大きな花火を見上げた。It's a night to remember.";
      row.CreateTime = 1'700'000'000;
    }
    return WriteSqlDump(rows, "m_bench_card");
  }();
  return dump;
}

static void ReadTable(benchmark::State& state) {
  auto& dump = Dump();
  for (auto _ : state) benchmark::DoNotOptimize(SqlParser<BenchCardMaster>::Parse(AsBytes(dump)));
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * dump.size()));
}
BENCHMARK(ReadTable)->Unit(benchmark::kMillisecond);

static void ReadTableByStrings(benchmark::State& state) {
  auto& dump = Dump();
  for (auto _ : state) {
    std::vector<BenchCardMaster> rows;
    // Nine is the length of the searched text, so this lands on the bracket that opens the first
    // row.
    auto at = dump.find(") VALUES ") + 9;
    while (at < dump.size() && dump[at] == '(') {
      std::vector<std::string> values;
      // Each round starts on a value's opening quote and ends behind its closing one. A comma
      // there is stepped over; a bracket stays, and ends the row.
      for (++at; dump[at] != ')'; at += dump[at] == ',') {
        std::string value;
        // A quote ends the value unless another follows. Of such a pair one is kept and the second
        // skipped: 'It''s' becomes It's, and '' alone an empty string.
        for (++at; dump[at] != '\'' || dump[at + 1] == '\''; ++at) {
          value += dump[at];
          if (dump[at] == '\'') ++at;
        }
        ++at;
        values.push_back(value);
      }
      // Over the closing bracket and the character behind it. After the last row no opening
      // bracket follows, and the outer loop ends.
      at += 2;
      auto& row = rows.emplace_back();
      row.Id = std::stoi(values[0]);
      row.CharacterId = std::stoi(values[1]);
      row.Name = values[2];
      row.Reading = values[3];
      row.Rarity = std::stoi(values[4]);
      row.Hp = std::stoll(values[5]);
      row.Atk = std::stoll(values[6]);
      row.Rate = std::stof(values[7]);
      // Each number is read up to its comma, then the search goes on behind it. For "13,2,30" the
      // starts are 0, 3 and 5; then no comma is found, the minimum gives 6, and 7 is the size,
      // which ends the loop. An empty value adds nothing.
      for (size_t from = 0; from < values[8].size(); from = std::min(values[8].find(',', from), values[8].size() - 1) + 1)
        row.Skills.push_back(std::atoi(&values[8][from]));
      row.IsLimited = values[9] == "1";
      row.Description = values[10];
      row.CreateTime = std::stoll(values[11]);
    }
    // Guards the comparison: a reader that stopped early would look fast.
    if (rows.size() != 50'000) state.SkipWithError("misread");
  }
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * dump.size()));
}
BENCHMARK(ReadTableByStrings)->Unit(benchmark::kMillisecond);

static void LookUpByIndex(benchmark::State& state) {
  BenchCardMaster::Provide(SqlParser<BenchCardMaster>::Parse(AsBytes(Dump())));
  int64_t id = 0;
  // The step shares no factor with 50,000, so the lookups jump about and meet each row once before
  // one repeats: 107919, 115838, 123757 and so on. All of these ids exist.
  for (auto _ : state) benchmark::DoNotOptimize(BenchCardMaster::FindBy<&BenchCardMaster::Id>(100'000 + (id += 7919) % 50'000));
}
BENCHMARK(LookUpByIndex);

// Fifty megabytes in 500 files, written before the clock runs. Each round maps every file anew, so
// opening and mapping count along with the digest.
static void CheckFiles(benchmark::State& state) {
  std::string directory = "/tmp/pomoro-bench/";
  Files::MakeDirectory(directory);
  constexpr int count = 500, size = 100'000;
  for (int i = 0; i < count; ++i) Files::Write(directory + std::to_string(i), std::string(size, static_cast<char>(i)));
  for (auto _ : state)
    for (int i = 0; i < count; ++i) benchmark::DoNotOptimize(Md5(Files::Map(directory + std::to_string(i))->View()));
  state.SetBytesProcessed(state.iterations() * count * size);
  Files::DeleteDirectory(directory);
}
BENCHMARK(CheckFiles)->Unit(benchmark::kMillisecond);

// The same digest over as many bytes as one file of CheckFiles, but from memory: the difference
// between their rates is the cost of the files.
static void DigestOnly(benchmark::State& state) {
  std::string data(100'000, 'x');
  for (auto _ : state) benchmark::DoNotOptimize(Md5(AsBytes(data)));
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * data.size()));
}
BENCHMARK(DigestOnly);

// A picture that is there already: no copy, no wait.
static void OpenCachedTexture(benchmark::State& state) {
  std::string directory = "/tmp/pomoro-bench/";
  // The paths have to be ready before the picture is written and asked for, so the pool is worked
  // off until they are.
  auto preparing = OvoSystem::Resource::LocalPath::Initialize(directory, directory, "");
  while (!preparing.IsDone()) Scheduler::FinishPool();
  Files::Write(directory + "download/a.png", EncodePng(Picture(1024, 1024)));
  // This load is carried to its end by frames, outside the measurement. The loop then only asks
  // again for the same name, without running a frame.
  auto first = ResourceManager::Instance().LoadTextureAsync("a.png");
  while (!first.IsDone()) App::Frame(0.03);
  for (auto _ : state) benchmark::DoNotOptimize(ResourceManager::Instance().LoadTextureAsync("a.png").IsDone());
  // The app ends before the paths are reset and the directory goes.
  App::End();
  OvoSystem::Resource::LocalPath::Reset();
  Files::DeleteDirectory(directory);
}
BENCHMARK(OpenCachedTexture);

BENCHMARK_MAIN();
