/*
 * Puts the process-wide state that card code reads into one known condition: the clock, the
 * session, the saves, the caches of owned things and the master tables. The constructor does it
 * all, resetting first and then handing each table its rows. Rows refer to one another by plain
 * ids, so a card's rarity, type, group and character need matching rows elsewhere. The static
 * helpers build further rows and clear the caches without touching the tables.
 */
#pragma once
// A small set of tables for tests of cards and the player: two idols, a few cards of one group each.
#include "cards/AuraLevelMasters.h"
#include "cards/Character.h"
#include "cards/UserCard.h"
#include "engine/core/Clock.h"
#include "foundation/Utility.h"
#include "storage/SaveManager.h"
#include "storage/Session.h"
#include "storage/SystemConfigMaster.h"
#include "tests/support/TestKeys.h"

// Has no data of its own: what it sets up is shared by the whole process, so two of these at once
// would not be independent.
struct CardTables {
  static constexpr int64_t now = 1'796'094'000;                 // 2026-12-01 12:00 in Japan

  CardTables() {
    UseTestKeys();
    SaveManager::Open("");
    Session::Clear();
    // This clock takes milliseconds, Utility takes seconds; both must name the same moment.
    Engine::Time::Reset(now * 1000);
    Engine::Time::SetZone("Asia/Tokyo");
    Orrery::Common::Utility::SetUnixTime(now, now);
    ClearStores();

    CardRarityMaster::Provide(
      {{.RarityId = 5, .RarityName = "ゴールド", .RarityAbbreviation = "G", .Grade = 1, .IntimateCoefficient = 0.001f, .SalesPrice = 500},
        {.RarityId = 9, .RarityName = "プラチナ", .RarityAbbreviation = "P", .Grade = 2, .IntimateCoefficient = 0.005f}});
    std::vector<CardTypeMaster> types;
    // Types 1 to 5 point to their superior forms 6 to 10, which point to themselves. Type 3 has
    // ExtTypeId 8 and Class 3; type 8 has the same two and is superior. Type 11 stands apart, with
    // Class 6.
    for (int id = 1; id <= 11; ++id)
      types.push_back({.CardTypeId = id,
        .ExtTypeId = id <= 5 ? id + 5 : id,
        .TypeName = "タイプ" + std::to_string(id),
        .Class = id == 11 ? 6 : (id - 1) % 5 + 1,
        .IsSuperior = id > 5 && id < 11});
    CardTypeMaster::Provide(types);
    std::vector<CardLevelMaster> levels;
    // Each level after the first costs 100, so level 80 begins at 7900 and level 100 at 9900.
    // Owned relies on the same sum.
    for (int rarity : {5, 9})
      for (int level = 1; level <= 100; ++level)
        levels.push_back({.Level = level, .RarityId = rarity, .NecessaryExp = level == 1 ? 0 : 100, .AccumulateExp = (level - 1) * 100});
    CardLevelMaster::Provide(levels);
    CardSparkleMaster::Provide(
      {{.RarityId = 5, .SparkleGaugeId = 1}, {.RarityId = 5, .SparkleGaugeId = 3}, {.RarityId = 9, .SparkleGaugeId = 4}});
    std::vector<CardSparkleLevelMaster> sparkles;
    // The pairs must be those given to CardSparkleMaster above. Level 0 costs nothing and level 10
    // is reached at 500. Only the first pair names its type, from which the braces after it get
    // theirs.
    for (auto [rarity, gauge] : {std::pair(5, 1), {5, 3}, {9, 4}})
      for (int level = 0; level <= 10; ++level)
        sparkles.push_back(
          {.RarityId = rarity, .SparkleGaugeId = gauge, .Level = level, .NecessaryExp = level ? 50 : 0, .AccumulateExp = level * 50});
    CardSparkleLevelMaster::Provide(sparkles);
    // Gauge ids are a list in text: rarity 5 has one gauge of 40 points, rarity 9 has two, 40 and
    // 60.
    IntimateRarityMaster::Provide({{.RarityId = 5, .IntimateGaugeIds = "11"}, {.RarityId = 9, .IntimateGaugeIds = "11,12"}});
    IntimateGaugeMaster::Provide({{.Id = 11, .MaxIntimatePoint = 40}, {.Id = 12, .MaxIntimatePoint = 60}});
    // The necessary levels 1, 60, 20, 80 do not rise with the ids, so the order of gauges is not
    // the order in which levels open them. Only the first two carry a bonus.
    CardPotentialGaugeMaster::Provide({{.GaugeId = 1, .NecessaryPoint = 10, .NecessaryLevel = 1, .BonusHp = 7, .BonusAtk = 30},
      {.GaugeId = 2, .NecessaryPoint = 20, .NecessaryLevel = 60, .BonusHp = 70, .BonusAtk = 300},
      {.GaugeId = 3, .NecessaryPoint = 20, .NecessaryLevel = 20}, {.GaugeId = 4, .NecessaryPoint = 5, .NecessaryLevel = 80}});
    CardPotentialContentMaster::Provide({{.CardId = 101, .GaugeId = 1, .Type = 1}, {.CardId = 101, .GaugeId = 2, .Type = 2, .SubType = 4},
      {.CardId = 101, .GaugeId = 3, .Type = 3}, {.CardId = 101, .GaugeId = 4, .Type = 4}, {.CardId = 102, .GaugeId = 1, .Type = 1}});
    // 101 and 102 share the group 70, which no card's id equals.
    CardMaster::Provide({MakeCard(101, 70, 5, 1, 12), MakeCard(102, 70, 9, 1, 12), MakeCard(103, 103, 5, 2, 13), Stock(104)});
    // Both cards have the same group, character and type; the rarity goes from 5 to 9.
    EvolutionMaster::Provide({{.EvolutionId = 1, .BaseCardId = 101, .EvolutionCardId = 102}});
    CharacterMaster::Provide({{.CharacterId = 12, .CharacterName = "花", .CharaNormalImageId = 101, .EpisodeSortId = 1, .SegmentId = 1},
      {.CharacterId = 13, .CharacterName = "月", .EpisodeSortId = 2, .SegmentId = 6}});
    CharacterSegmentMaster::Provide({{.SegmentId = 1, .SegmentCategory = IdolSegmentCategoryType::Age1},
      {.SegmentId = 6, .SegmentCategory = IdolSegmentCategoryType::Age3}});
    CompatibleMaster::Provide({{.Type = 1, .Id = 13, .OriginalId = 12}});     // 13 is a variant of 12
    // Only character 12 has a group, so 13 serves for the case without one.
    AuraPersonalLevelGroupMaster::Provide({{.CharacterId = 12, .Group = 3}});
    AuraPersonalLevelMaster::Provide({{.Group = 3, .Level = 1, .NecessaryExp = 10}, {.Group = 3, .Level = 2, .NecessaryExp = 20},
      {.Group = 3, .Level = 3, .NecessaryExp = 40}});
    AuraTotalLevelMaster::Provide({{.Level = 1, .NecessaryExp = 100}, {.Level = 2, .NecessaryExp = 200}});
    AuraOrnamentMaster::Provide({{.Id = 7, .Atk = 1, .Hp = 2, .BonusCharacterIds = {12}, .BonusAtk = 4, .BonusHp = 5}});
    SystemConfigMaster::Provide(
      {{.Type = 5, .Id = 2, .Value = "200"}, {.Type = 5, .Id = 3, .Value = "9999999"}, {.Type = 5, .Id = 7, .Value = "999"}});
  }

  // MaxLevel and BreakMaxLevel must stay within the 100 levels provided above.
  static CardMaster MakeCard(int id, int group, int rarity, int type, int character) {
    return {.CardId = id,
      .GroupId = group,
      .RarityId = rarity,
      .CardName = "カード" + std::to_string(id),
      .DefaultHp = 1000,
      .DefaultAttack = 1000,
      .MaxHp = 5000,
      .MaxAttack = 5000,
      .BreakMaxHp = 6000,
      .BreakMaxAttack = 6000,
      .CharacterId = character,
      .FacialImageId = id,
      .CardTypeId = type,
      .HpGrowType = 1,
      .AttackGrowType = 1,
      .MaxLevel = 80,
      .BreakMaxLevel = 100};
  }
  // Shares rarity 5 and character 13 with card 103, but has type 11, which no other card here
  // uses.
  static CardMaster Stock(int id) {
    auto card = MakeCard(id, id, 5, 11, 13);
    card.StockFlg = card.Role = 1;
    return card;
  }
  // A store that outlives a test has to be listed here, or its content reaches the next one.
  static void ClearStores() {
    ovo::UserCardModelService::ClearCache();
    ovo::IntimateModelService::ClearCache();
    ovo::PotentialModelService::ClearCache();
    ovo::UserStockCardModelService::ClearCache();
    ovo::UserAcquiredCardModelService::ClearCache();
    ovo::UserPointRepositoryModelService::ClearCache();
    Character::CharacterRepository::Instance().Clear();
    Ornament::OrnamentRepository::Instance().Clear();
  }
  // An owned card at a level.
  static NetworkModel::UserCardNetworkModel Owned(int64_t userCardId, int64_t cardId, int level) {
    // exp equals AccumulateExp of that level, 1900 for level 20; change both together. createTime
    // follows the id, so a higher id is also the newer card.
    return {.userCardId = userCardId, .cardId = cardId, .level = level, .exp = (level - 1) * 100, .createTime = userCardId};
  }
};
