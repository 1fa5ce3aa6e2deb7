// How hard the battles are. Four players, from the second day to the end, fight at each step a hundred times, once each time, as the server
// works it out. Run it before and after a change of any number that battles go by; README.md has its table.
#include "cards/CardGrowthMasters.h"
#include "cards/CardMaster.h"
#include "engine/core/Random.h"
#include "events/core/StatusBonus.h"
#include "server/Events.h"
#include "server/Luck.h"
#include "server/State.h"
#include "world/build/Tables.h"
#include <cstdio>

using namespace NetworkModel;
using Engine::Json;

namespace {

// Prints a table with a row for each step and a column for each fighter: battles won out of a
// hundred, and the mean damage where there is any. StateOf turns a fighter into a player's saved
// state, and Steps lists what is asked of the server and what the player must have reached for it.
// For each pair main lays the step's state over the fighter's, makes a player from it and fights
// through Ask. Seeds are fixed and each battle is undone, so the same numbers give the same table.
struct Fighter {
  int level;
  const char* has;
  int number;  // of each idol's cards; 0: the best of those that everybody begins with
  int cardLevel, sparkles;  // sparkles: levels beyond it
  int intimacy, talents;  // points with each; gauges that are full
  int bonus;  // percent, from the idols' own levels and what they wear
};
const Fighter fighters[]{
  {5, "2 days: the cards that everybody begins with, at level 15", 0, 15, 0, 20, 0, 0},
  {20, "20 days: nine platinum cards at level 36, 60 points close to each, +5 % from their idols", 5, 36, 0, 60, 0, 5},
  {60, "180 days: the same nine at level 60 with two talents, 100 points close to each, +15 %", 5, 60, 0, 100, 2, 15},
  {150, "the end: nine platinum S cards at level 100 with all talents, 220 points close to each, +60 %", 6, 80, 20, 220, 9, 60},
};

// Nine idols, three to a team.
Json StateOf(const World::Tables& tables, const Fighter& fighter) {
  Server::Player player(0, World::MakeNewPlayer(tables));
  auto& cards = player.Get<Server::Cards>();
  // Relies on a new player having a battle unit; its places keep their order and only get other
  // cards.
  auto& unit = *std::ranges::find_if(player.Get<Server::Units>().units, &UserUnitNetworkModel::IsBattle);
  for (auto& place : unit.unitCardList) {
    auto first = cards.Find(place.userCardId)->cardId;
    // The hundreds of the card's id stay and the last two digits become the fighter's number: 1203
    // with number 5 gives 1205. With number 0 the card from the beginning stays in its place.
    if (fighter.number) place.userCardId = cards.Add(first / 100 * 100 + fighter.number, 0).userCardId;
    // Looked up only now, because the place may point to the card just added.
    auto& card = *cards.Find(place.userCardId);
    auto& row = *CardMaster::GetByPK(card.cardId);
    card.sparkleExpList.assign(4, fighter.sparkles ? 999'999'999 : 0);
    card.level = fighter.cardLevel + fighter.sparkles;
    // Experience has to fit the level, so it comes from the table's sum for that level, sparkles
    // included: 80 + 20 asks for level 100.
    card.exp = CardLevelMaster::GetByPK(card.level, row.RarityId)->AccumulateExp;
    auto& intimate = cards.intimates.emplace_back();
    intimate.cardGroupId = row.GroupId;
    int64_t points = fighter.intimacy;
    for (auto gauge : IntimateRarityMaster::GetIntimateGaugeMastersByRarity(row.RarityId)) {
      // Fills one gauge after another until the points run out. With gauges of 50 and 100, 60
      // points become 50 and 10; gauges after that are still listed, with 0.
      auto part = std::min<int64_t>(points, gauge->MaxIntimatePoint);
      intimate.intimateGaugeList.push_back({.intimateGaugeId = gauge->Id, .intimatePoint = part});
      points -= part;
    }
    auto& potential = cards.potentials.emplace_back();
    potential.cardGroupId = row.GroupId;
    // Takes contents in the order the table gives them and stops adding at the fighter's number of
    // talents, so 0 leaves the list empty.
    for (auto content : CardPotentialContentMaster::GetByCardId(card.cardId))
      if (std::ssize(potential.potentialList) < fighter.talents)
        potential.potentialList.push_back({.gaugeId = content->GaugeId, .potential = 99'999});
    auto& idol = player.Get<Server::Idols>().list[row.CharacterId];
    idol.auraLevelBonusAtk = idol.auraLevelBonusHp = fighter.bonus;
  }
  player.Get<UserStatus>().level = fighter.level;
  player.Get<UserStatus>().charisma = 1000;
  player.Update();
  return Json::Parse(player.Text());
}

// One row of the table. The state is the inside of a JSON object without its braces, which main
// adds. What is named in before is asked ahead of every single battle, not once for the row.
struct Step {
  std::string name, path;
  std::vector<Server::Field> asked;
  std::string state;  // what the player has reached there
  std::string before{};  // what is asked first
};

std::vector<Step> Steps(int64_t now) {
  // Progress in an event is written down with the number of its round, so it has to be the round
  // that runs at the server's time.
  auto round = [=](OpenEventType type) { return Server::RoundAt(Server::EventOf(type), now).nth; };
  std::vector<Step> steps;
  // Each legend comes after the wins over those below: Lv.4 is enemy 10104 with 3 wins, Lv.10 is
  // enemy 10110 with 9.
  for (int level : {4, 5, 6, 7, 8, 9, 10})
    steps.push_back({fmt::format("legends Lv.{}", level), "card/battle/result", {{"enemy", std::to_string(10100 + level)}, {"boost", "1"}},
      fmt::format(R"("cardBattles":{{"wins":{{"101":{}}}}})", level - 1)});
  for (int level : {2, 3, 4})
    steps.push_back(
      {fmt::format("scouts, difficulty {}", level), "card/battle/result", {{"enemy", std::to_string(100 + level)}, {"boost", "1"}}, ""});
  for (auto [battles, name] : {std::pair(0, "放課後ボーカル部"), {3, "商店街ダンサーズ"}, {6, "みなと映画クラブ"}})
    steps.push_back({fmt::format("race: {}", name), "dmgrace/result", {{"boost", "0"}},
      fmt::format(R"("damageRace":{{"nth":{},"battles":{}}})", round(OpenEventType::Dmgrace), battles)});
  for (auto [guest, name] : {std::pair(1, "こはる"), {2, "なぎさ"}})
    steps.push_back({fmt::format("race: {}", name), "dmgrace/result", {{"boost", "0"}},
      fmt::format(R"("damageRace":{{"nth":{},"guest":{}}})", round(OpenEventType::Dmgrace), guest)});
  // The boss in the state has id 1, the one that the request names, and an hour left by the
  // server's clock.
  for (auto [party, name] : {std::pair(1, "Lv.5"), {2, "Lv.15"}, {3, "Lv.30"}, {4, "Lv.50"}})
    steps.push_back({fmt::format("raid {}, alone", name), "raid/battle/result", {{"raidBossBattleId", "1"}, {"useRaidBattleItem", "0"}},
      fmt::format(R"("raid":{{"nth":{},"lastBoss":1,"bosses":[{{"id":1,"party":{},"hp":999999999,"maxHp":999999999,"endTime":{}}}]}})",
        round(OpenEventType::Raid), party, now + 3600)});
  // The boss's battles need an open challenge with isBoss in the state; against players the list
  // starts empty and the preparation is asked first.
  auto jack = [&](bool isBoss) {
    return fmt::format(R"("mediaJack":{{"nth":{},"character":7,"challenges":[{}]}})", round(OpenEventType::Jack),
      isBoss ? R"({"site":2,"rate":1,"isBoss":true})" : "");
  };
  for (auto [party, name] : {std::pair(1, "初級"), {2, "中級"}, {3, "上級"}})
    steps.push_back({fmt::format("jack's boss {}", name), "jack/battle/boss/result", {{"bossPartyId", std::to_string(party)}}, jack(true)});
  steps.push_back({"jack's players", "jack/battle/user/result", {}, jack(false), "jack/battle/user/preparation"});
  return steps;
}

Json Ask(Server::GameServer& server, Server::Player& player, std::string path, std::vector<Server::Field> asked) {
  // The operation is looked up by request.path below, since path itself has been moved from. It
  // runs directly, without a network, and the path must be one that the server knows, as the
  // result is used unchecked.
  Server::Request request{.path = std::move(path), .fields = std::move(asked)};
  Server::Call call(server, request, &player);
  return Server::FindOperation(request.path)->run(call);
}

}

int main() {
  World::Tables tables("world");
  World::AddAll(tables);
  // A fixed time instead of the clock's, so that every run meets the same events: the next raid
  // round after a set moment, and 302,400 seconds, three and a half days, into it.
  int64_t now = Server::RoundAt(Server::EventOf(OpenEventType::Raid), 1'798'400'000).next + 3 * 86400 + 43200;
  Server::GameServer server({.now = [=] { return now; }});
  for (auto& fighter : fighters) std::printf("Lv.%d, %s\n", fighter.level, fighter.has);
  std::printf("\nwon in 100 battles (damage) |");
  for (auto& fighter : fighters) std::printf(" Lv.%d |", fighter.level);
  std::puts("");
  std::vector<Json> states;
  for (auto& fighter : fighters) states.push_back(StateOf(tables, fighter));
  for (auto& step : Steps(now)) {
    std::printf("%s |", step.name.c_str());
    for (auto& state : states) {
      auto known = state;
      // An entry of the step is set under its name in the fighter's state. A step without state
      // parses as {} and changes nothing.
      for (auto& [name, part] : Json::Parse("{" + step.state + "}").Entries()) known.Set(name, part);
      known.Set("seal", "");
      auto& player = server.players.Create(known);
      int64_t won = 0, damage = 0;
      for (int battle = 0; battle < 100; ++battle) {
        // Both sources of chance get the same seed, 1 to 100, for each step and fighter. Columns
        // then differ by the numbers that battles go by and not by luck, and a second run repeats
        // the first.
        for (auto* chance : {&Engine::Random::Shared(), &Server::Luck()}) chance->Seed(battle + 1);
        // Begin and Undo enclose each battle. Without them wins and rewards would pile up, and the
        // hundredth battle would be fought by another player than the first.
        player.Begin();
        if (!step.before.empty()) Ask(server, player, step.before, {{"siteId", "2"}, {"resourceConsumeRate", "1"}});
        auto answer = Ask(server, player, step.path, step.asked);
        won += answer["battle"]["result"]["winOrLose"].Integer() == 1;
        damage += answer["totalDamageInfo"]["current"].Integer();
        player.Undo();
      }
      std::printf(" %d", static_cast<int>(won));
      // The sum of a hundred battles divided by 100 is the mean, cut to a whole number. Steps that
      // deal no counted damage print the wins alone.
      if (damage) std::printf(" (%d)", static_cast<int>(damage / 100));
      std::printf(" |");
    }
    std::puts("");
  }
}
