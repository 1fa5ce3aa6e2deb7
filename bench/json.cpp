// A login's reply with all owned cards, 2 MB of it: read into the same records by two roads, and signed.
#include "net/Signature.h"
#include "net/ResponseTop.h"
#include "net/messages/Sync.h"
#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

using namespace NetworkModel;
using Engine::Json;

namespace NetworkModel {

// Sends one made-up reply through the engine's own Json and through nlohmann, into the same
// records, and times the signature check and the writing as well. Reply keeps the text for all of
// them, and its length gives bytes per second, by which the roads can be compared. Get leaves a
// field as it is when its key is missing or null. It stands with the from_json functions in the
// records' namespace, because nlohmann finds those by the type of their argument.
template<class T> void Get(const nlohmann::json& json, const char* key, T& value) {
  if (auto found = json.find(key); found != json.end() && !found->is_null()) found->get_to(value);
}
void from_json(const nlohmann::json& json, IntimateGaugeNetworkModel& gauge) {
  Get(json, "intimateGaugeId", gauge.intimateGaugeId);
  Get(json, "intimatePoint", gauge.intimatePoint);
}
void from_json(const nlohmann::json& json, IntimateNetworkModel& intimate) {
  Get(json, "cardGroupId", intimate.cardGroupId);
  Get(json, "intimateGaugeList", intimate.intimateGaugeList);
}
// Called for each element when the list of cards is read; the lists inside lead on to the two
// functions above.
void from_json(const nlohmann::json& json, UserCardNetworkModel& card) {
  Get(json, "userCardId", card.userCardId);
  Get(json, "cardId", card.cardId);
  Get(json, "level", card.level);
  Get(json, "exp", card.exp);
  Get(json, "sparkleExpList", card.sparkleExpList);
  // The record is optional, so it is made first and then filled. It is there afterwards even if
  // the key is missing.
  Get(json, "intimate", card.intimate.emplace());
  // Read by hand, as this one has to stay empty without a value: only every fourth card of Reply
  // has it.
  if (auto found = json.find("surfaceCardId"); found != json.end() && !found->is_null()) card.surfaceCardId = found->get<int64_t>();
  Get(json, "createTime", card.createTime);
  Get(json, "isLocked", card.isLocked);
}

}

static const std::string& Reply() {
  static const std::string reply = [] {
    ResSyncCard cards;
    for (int64_t i = 0; i < 9000; ++i) {
      // Remainders repeat the values at different lengths: card 700 has cardId 1000 again, with
      // level 61 and exp 25,900.
      UserCardNetworkModel card{.userCardId = 10'000'000 + i,
        .cardId = 1000 + i % 700,
        .level = 1 + i % 80,
        .exp = i * 37,
        .sparkleExpList = {i % 5, 0, i % 3},
        .createTime = 1'700'000'000 + i,
        .isLocked = i % 7 == 0};
      card.intimate = IntimateNetworkModel{.cardGroupId = card.cardId / 4, .intimateGaugeList = {{1, i % 100}, {2, i % 50}}};
      if (i % 4 == 0) card.surfaceCardId = card.cardId + 1;
      cards.userCardList.push_back(card);
    }
    return R"({"ts":1700000000,"rts":1700000000,"pid":123,"syncCard":)" + Json::Stringify(cards) + R"(,"sig":"x"})";
  }();
  return reply;
}

static void Read(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Orrery::Network::ResponseTop<ResSyncCard>::Parse(Reply()));
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * Reply().size()));
}
BENCHMARK(Read)->Unit(benchmark::kMillisecond);

static void ReadWithNlohmann(benchmark::State& state) {
  for (auto _ : state) {
    // Two steps, a tree of the whole text and then the records from it; both are timed.
    auto json = nlohmann::json::parse(Reply());
    std::vector<UserCardNetworkModel> cards;
    Get(json["syncCard"], "userCardList", cards);
    benchmark::DoNotOptimize(cards);
  }
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * Reply().size()));
}
BENCHMARK(ReadWithNlohmann)->Unit(benchmark::kMillisecond);

static void Sign(benchmark::State& state) {
  // Parsed ahead of the loop, so that only the check is timed. Its verdict doesn't matter here.
  auto top = Orrery::Network::ResponseTop<ResSyncCard>::Parse(Reply());
  for (auto _ : state) benchmark::DoNotOptimize(top->IsValidResponse("base-key&uuid"));
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * Reply().size()));
}
BENCHMARK(Sign)->Unit(benchmark::kMillisecond);

static void Write(benchmark::State& state) {
  auto top = Orrery::Network::ResponseTop<ResSyncCard>::Parse(Reply());
  // Writes the records alone, without the envelope around them.
  for (auto _ : state) benchmark::DoNotOptimize(Json::Stringify(*top->Model));
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * Reply().size()));
}
BENCHMARK(Write)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
