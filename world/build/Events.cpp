// Battles and the events that are made of them: their tables, and the parties that wait there.
#include "Tables.h"
#include "battle/CardBattleMasters.h"
#include "cards/CardMaster.h"
#include "events/board/JackMasters.h"
#include "events/board/RaidMasters.h"
#include "events/live/episode/EpliveScenarioMaster.h"
#include "events/multiplayer/stamp/StampMaster.h"
#include "foundation/Sounds.h"
#include "map/MapMasters.h"
#include "world/voices/Voices.h"
#include <fmt/format.h>

namespace World {

namespace {

struct Rivals {
  RECORD(Rivals, Engine::NoBase)
  FIELD(area, int32_t) = 0;
  FIELD(name, std::string);
  FIELD(type, int32_t) = 0;
  FIELD(first, int32_t) = 0;
  FIELD(second, int32_t) = 0;
  FIELD(third, int32_t) = 0;
  RECORD_END
};

// A party takes the idols' cards from this number on, strongest first. `strength` in percent of what the cards have at that level.
template<class Member, class Add> void fill(const std::vector<int>& idols, int number, int level, int strength, Add add) {
  for (int team = 1; team <= 3; ++team)
    for (int position = 1; position <= 3; ++position) {
      auto card = CardMaster::GetByPK(idols[position - 1] * 100 + std::max(number - team + 1, 1));
      if (!card) throw std::runtime_error(fmt::format("a party has no card for idol {}", idols[position - 1]));
      Member member{.CardId = card->CardId,
        .Hp = static_cast<int32_t>(card->CalculateHp(level) * strength / 100),
        .Atk = static_cast<int32_t>(card->CalculateAtk(level) * strength / 100),
        .MemberSkillId = card->MemberSkillId,
        .LeaderSkillId = CardSkillMaster::GetByCardIdAndSkillType(card->CardId, SkillType::Leader).at(0)->SkillId};
      add(std::move(member), team, position);
    }
}

// The screen before the battle shows the HP of the first row of a legend's unit: all of it stands there.
void gatherHp(std::vector<CardBattleEnemyFormationMaster>& formations) {
  std::span<CardBattleEnemyFormationMaster> unit(formations.end() - 9, 9);
  for (auto& member : unit.subspan(1)) unit[0].Hp += std::exchange(member.Hp, 0);
}

void addBattles(Tables& tables) {
  tables.AddWritten<CityMaster>();
  tables.AddWritten<CardBattleAreaMaster>();
  tables.AddWritten<CardBattleCostMaster>();
  tables.AddWritten<RewardLotteryTableMaster>();
  std::vector<CardBattleEnemyMaster> enemies;
  std::vector<CardBattleEnemyFormationMaster> formations;
  std::vector<RewardLotteryMaster> lotteries;
  std::map<int, int> areaOfType;  // the first one: at weekends the types come again, and bring what they bring on other days
  auto addEnemy = [&](const Rivals& who, int step, int difficulty, int level, int number, int cardLevel, int strength) {
    auto city = CityMaster::GetByPK(CardBattleAreaMaster::GetByPK(who.area)->CityId);
    enemies.push_back({.EnemyId = who.area * 100 + step,
      .AreaId = who.area,
      .Difficulty = difficulty,
      .Level = level,
      .Name = who.name,
      .Type = who.type,
      .BgImage = fmt::format("bg_{:03}.jpg", city->BgImageId),
      .BgMusic = std::string(BgmIDExtension::GetBgmName(who.area > 100 ? BgmID::RareBoss : BgmID::UserBattle))});
    fill<CardBattleEnemyFormationMaster>(
      {who.first, who.second, who.third}, number, cardLevel, strength, [&](auto member, int team, int position) {
        member.EnemyId = enemies.back().EnemyId;
        member.Team = team;
        member.Position = position;
        formations.push_back(member);
      });
    if (who.area > 100) gatherHp(formations);
  };
  for (auto& who : Engine::ReadGrid<Rivals>(tables.world / "tables/Rivals.txt")) {
    if (who.area > 100) {
      for (int level = 1; int strength : {50, 60, 70, 78, 90, 100, 118, 138, 157, 176}) {
        addEnemy(who, level, 1, level, 5, level * 7, strength);
        ++level;
      }
      for (int rank = 1; rank <= 3; ++rank)  // each level is beaten once, and brings all that it names
        lotteries.push_back({.Division = who.area,
          .Difficulty = 1,
          .Category = RewardLotteryMaster::LegendBoss,
          .Rank = rank,
          .GroupId = 20 + rank,
          .LotteryCount = 1,
          .DropPercentage = 100});
      continue;
    }
    for (int difficulty = 1; difficulty <= 4; ++difficulty) {
      addEnemy(who, difficulty, difficulty, difficulty * 15 - 10, difficulty, difficulty * 15 - 14, 60 + difficulty * 10);
      lotteries.push_back({.Division = who.area,
        .Difficulty = difficulty,
        .Category = RewardLotteryMaster::ScoutBattle,
        .Rank = 1,
        .GroupId = areaOfType.emplace(who.type, who.area).first->second,
        .LotteryCount = difficulty,
        .DropPercentage = 70});
      if (difficulty > 1)
        lotteries.push_back({.Division = who.area,
          .Difficulty = difficulty,
          .Category = RewardLotteryMaster::ScoutBattle,
          .Rank = 2,
          .GroupId = 10,
          .LotteryCount = 1,
          .DropPercentage = difficulty * 15});
    }
  }
  tables.Add(enemies);
  tables.Add(formations);
  tables.Add(lotteries);
}

// A board winds upwards. A boss on every fourth square, something to pick up between them and at the goal.
void addBoards(Tables& tables) {
  tables.AddWritten<RaidVersionMaster>();
  tables.AddWritten<RaidPageMaster>();
  tables.AddWritten<RaidBoardMaster>();
  tables.AddWritten<RaidPointRewardMaster>();
  tables.AddWritten<RaidStatusBonusMaster>();
  std::vector<RaidSquareMaster> squares;
  for (auto& board : RaidBoardMaster::Load())
    for (int number = 1; number <= board.SquareNum; ++number) {
      RaidSquareMaster square{.BoardId = board.BoardId,
        .SquareNo = number,
        .PositionX = (number % 4 < 2 ? -1 : 1) * (number % 2 ? 190 : 80),
        .PositionY = number * 180,
        .StartFlg = number == 1,
        .GoalFlg = number == board.SquareNum};
      if (number % 4 == 0 && !square.GoalFlg) {
        square.SquareType = static_cast<int32_t>(RaidSquareMaster::Kind::RaidBattle);
        square.SquareParam1 = board.RareFlg;
      } else if (board.BoardId == 2 && (number == 3 || number == 5)) {  // before the first boss, and after
        square.SquareType = static_cast<int32_t>(RaidSquareMaster::Kind::Episode);
        square.SquareParam1 = number == 3 ? 9101 : 9102;
      } else if (number % 4 == 2 || square.GoalFlg) {
        square.SquareType = static_cast<int32_t>(RaidSquareMaster::Kind::Item);
        square.SquareParam1 = static_cast<int32_t>(RewardType::Money);
        square.SquareParam3 = (square.GoalFlg ? 1000 : 200) * board.PageId;
      }
      squares.push_back(square);
    }
  tables.Add(squares);

  tables.AddWritten<RaidBossPartyMaster>();
  std::vector<RaidBossPartyMemberMaster> members;
  for (auto& party : RaidBossPartyMaster::Load()) {
    // A speaker sings with the voices of three idols: the first one with those of whom nobody has a strong card at once. It is
    // there to be beaten.
    int first = 4 - (party.PartyImageId - 1) % 4;
    bool isFirst = party.BossLevel < 10;
    fill<RaidBossPartyMemberMaster>(
      {first, first + 4, first + 8}, isFirst ? 3 : 5, party.BossLevel, isFirst ? 60 : 100, [&](auto member, int team, int position) {
        member.RaidBossPartyId = party.RaidBossPartyId;
        member.UnitGroup = team;
        member.UnitPosition = position;
        member.CardTypeId = party.PartyType;
        members.push_back(member);
      });
  }
  tables.Add(members);
}

}

// Two of each idol, for the chat of a room: herself and her laughing face, each with words of her own.
static void addStamps(Tables& tables) {
  std::vector<StampMaster> stamps;
  std::map<int, int> lines;
  for (auto& line : StampLines(tables.world)) {
    int which = lines[line.idol]++;
    if (which > 1) continue;
    int group = tables.cast.Get(line.idol).group;
    stamps.push_back({.StampId = which * 12 + line.idol,
      .SortId = line.idol * 2 + which,
      .ImagePath =
        which == 0 ? fmt::format("character_sd_{:02}_happy.png", line.idol) : fmt::format("mail_icon_{:03}_{:02}.png", line.idol, group),
      .Acb = line.sheet,
      .Voice = line.cue,
      .Category = group});
  }
  tables.Add(std::move(stamps));
}

void AddEventTables(Tables& tables) {
  addBattles(tables);
  addStamps(tables);
  addBoards(tables);
  tables.AddWritten<EpliveScenarioMaster>();
  tables.AddWritten<EpliveBonusCharacterMaster>();
  tables.AddWritten<JackTeamMaster>();
  tables.AddWritten<JackCharacterMaster>();
  tables.AddWritten<JackSiteMaster>();
  tables.AddWritten<JackLineMaster>();
  tables.AddWritten<JackBattleGimmickMaster>();
}

}
