// Cards, what they can do, and how they grow.
#include "Tables.h"
#include "cards/CardGrowthMasters.h"
#include "cards/CardMaster.h"
#include "player/Types.h"
#include "units/ComboMaster.h"
#include "world/voices/Voices.h"
#include <cmath>
#include <fmt/args.h>
#include <fmt/format.h>

namespace World {

namespace {

// The combo of a place is 100 plus its number, so birthdayCombo is also the combo of place 12;
// combosOf has to reckon with that. Tables with one value per skill level need at least
// levelsOfSkills entries.
constexpr int levelsOfSkills = 5, levelsOfSparkle = 5, placeCombos = 100, birthdayCombo = 112;

// One row of Growth.txt: the values of a rarity at the first and the last level, before
// addCardRows leans them towards HP or ATK for an idol.
struct Growth {
  RECORD(Growth, Engine::NoBase)
  FIELD(rarity, int32_t) = 0;
  FIELD(hp, int32_t) = 0;
  FIELD(maxHp, int32_t) = 0;
  FIELD(attack, int32_t) = 0;
  FIELD(maxAttack, int32_t) = 0;
  RECORD_END
};

// One row of LiveSkills.txt, from which addLiveSkills makes a skill for each level. Both lists are
// read at level - 1.
struct LiveSkill {
  RECORD(LiveSkill, Engine::NoBase)
  FIELD(type, LiveSkillType) = LiveSkillType::None;
  FIELD(name, std::string);
  FIELD(seconds, std::vector<int32_t>);         // by level
  FIELD(values, std::vector<int32_t>);
  FIELD(description, std::string);              // {0} is the value, {1} the seconds
  RECORD_END
};

// The rarity needs a row in CardRarityMaster, and classOf needs one in CardTypeMaster. That is why
// AddCards adds those two tables before the functions that ask here.
int groupOf(const Card& card) { return CardRarityMaster::GetByPK(static_cast<int32_t>(card.rarity))->RarityGroupId; }
int classOf(const Card& card) { return CardTypeMaster::GetByPK(static_cast<int32_t>(card.type))->Class; }
bool isSpecial(const Card& card) { return CardRarityMaster::GetByPK(static_cast<int32_t>(card.rarity))->IsSpecial(); }
// A special form follows the card it was made of.
int baseOf(const Card& card) { return isSpecial(card) ? card.id - 1 : card.id; }

// ---- skills

int skillId(LiveSkillType type, int level) { return static_cast<int>(type) * 100 + level; }
// Group and level share the last two digits: group 3 at level 5 ends in 35. Both have to stay
// below 10, or the number would run into that of another group or type.
int unitSkillId(int group, int level) { return skillId(LiveSkillType::ScoreUpWithUnitBonus, group * 10 + level); }

// Most types carry just their value. The leader bonus carries it twice, and in ScoreFrenzy it
// stands second among fixed numbers, so the order matters to whoever reads Params.
std::vector<int32_t> skillParameters(LiveSkillType type, int value) {
  if (type == LiveSkillType::ScoreUpWithLeaderBonus) return {value, value};
  if (type == LiveSkillType::ScoreFrenzy) return {150, value, 5, 20};
  return {value};
}

// What she was given on her birthday she shares: two skills at once.
LiveSkillMemberMaster birthdaySkill(int level, const LiveSkillMemberMaster& cheer, const LiveSkillMemberMaster& score) {
  // Params holds the numbers of the two skills instead of values, so both must be in the table at
  // the same level. The time is that of the score skill alone.
  return {.LiveMemberSkillId = skillId(LiveSkillType::Multiple, level),
    .SkillName = "ケーキのおすそわけ",
    .Description = cheer.Description + score.Description,
    .Level = level,
    .Type = static_cast<int32_t>(LiveSkillType::Multiple),
    .EffectType = static_cast<int32_t>(LiveSkillType::Multiple),
    .Params = {cheer.LiveMemberSkillId, score.LiveMemberSkillId},
    .Time = score.Time};
}

// Builds one list in three steps: the skills of the grid, the birthday skill made from two of
// them, and the skills of the groups. The birthday step searches the list, so the grid must come
// first.
void addLiveSkills(Tables& tables) {
  std::vector<LiveSkillMemberMaster> members;
  for (auto& skill : Engine::ReadGrid<LiveSkill>(tables.world / "tables/LiveSkills.txt")) {
    for (int level = 1; level <= levelsOfSkills; ++level) {
      // Levels count from 1 and the lists from 0. A row with fewer than five entries makes at()
      // throw, which stops the build.
      int value = skill.values.at(static_cast<size_t>(level) - 1), seconds = skill.seconds.at(static_cast<size_t>(level) - 1);
      members.push_back({.LiveMemberSkillId = skillId(skill.type, level),
        .SkillName = skill.name,
        .Description = fmt::format(fmt::runtime(skill.description), value, seconds),
        .Level = level,
        .Type = static_cast<int32_t>(skill.type),
        .EffectType = static_cast<int32_t>(skill.type),
        .Params = skillParameters(skill.type, value),
        .Time = static_cast<float>(seconds)});
    }
  }
  for (int level = 1; level <= levelsOfSkills; ++level) {
    auto of = [&](LiveSkillType type) {
      // Returns a copy, so nothing points into members while the list grows. TensionUp and ScoreUp
      // need a row in LiveSkills.txt, since the result of the search is used at once.
      return *std::ranges::find(members, skillId(type, level), &LiveSkillMemberMaster::LiveMemberSkillId);
    };
    members.push_back(birthdaySkill(level, of(LiveSkillType::TensionUp), of(LiveSkillType::ScoreUp)));
  }
  // The skill of a whole group: stronger when all of them are there.
  for (auto& group : tables.cast.groups)
    for (int level = 1; level <= levelsOfSkills; ++level) {
      // Level 1 gives 9 %, 8 % more with the whole group, for 6 seconds; level 5 gives 21 %, 24 %
      // more, for 10 seconds.
      int base = 6 + level * 3, bonus = 4 + level * 4, seconds = 5 + level;
      members.push_back({.LiveMemberSkillId = unitSkillId(group.id, level),
        .SkillName = "みんなの約束",
        .Description =
          fmt::format("{}秒間、スコアが{}%アップ。「{}」の全員がそろっていると、さらに{}%アップ。", seconds, base, group.name, bonus),
        .Level = level,
        .Type = static_cast<int32_t>(LiveSkillType::ScoreUpWithUnitBonus),
        .EffectType = static_cast<int32_t>(LiveSkillType::ScoreUpWithUnitBonus),
        .Params = {base, bonus, group.id},
        .Time = static_cast<float>(seconds)});
    }
  tables.Add(members);

  std::vector<LiveSkillLeaderMaster> leaders;
  for (int type = 1; type <= 5; ++type)
    for (int group = 1; group <= 6; ++group) {
      // Groups 1 to 6 give 5, 10, 15, 20, 30 and 30 %. The number, type * 10 + group, is the one
      // addCardRows puts together from class and rarity group, so the two must change together.
      int effect = group == 6 ? 30 : 5 * group + (group > 4 ? 5 : 0);
      auto& name = CardTypeMaster::GetByPK(type)->TypeName;
      leaders.push_back({.LiveLeaderSkillId = type * 10 + group,
        .SkillName = name + "の合図",
        .Description = fmt::format("チームの{}のATKが{}%アップ。", name, effect),
        .Type = type,
        .Effect = effect});
    }
  tables.Add(leaders);
}

// Whom she may call in battles: her own kind at first, with gold cards everybody, with platinum ones those whom her kind beats.
std::vector<int> leaderSkills(int kind, int group) {
  // Class 2 in group 5 gets 2, 6 and 13; class 5 gets 11 as its last, because 5 % 5 is 0. The
  // lists only grow with the group, so a rarer card keeps what a plainer one of its class can do.
  std::vector<int> skills{kind};
  if (group >= 3) skills.push_back(6);
  if (group >= 5) skills.push_back(11 + kind % 5);
  return skills;
}

// The rarer the card, the higher the level; what it does follows the idol, so that a group has a bit of everything.
int memberSkill(const Card& card, const Idol& idol) {
  static constexpr LiveSkillType usual[] = {LiveSkillType::ScoreUp, LiveSkillType::TensionUp, LiveSkillType::ComboBonusUp,
    LiveSkillType::EvaluationExpand, LiveSkillType::ComboContinue, LiveSkillType::DamageGuard};
  static constexpr LiveSkillType rare[] = {
    LiveSkillType::ScoreHarmony, LiveSkillType::ScoreUpPerfect, LiveSkillType::ScoreUpWithLeaderBonus, LiveSkillType::ScoreFrenzy};
  // Skills have five levels, so a rarity group above that still gets level 5.
  int group = groupOf(card), level = std::min(group, levelsOfSkills);
  // The two special rarities are settled before the group is looked at; further down they would
  // get a skill of the rare list by their group.
  if (card.rarity == Rarity::Birthday) return skillId(LiveSkillType::Multiple, level);
  if (card.rarity == Rarity::PlatinumS) return unitSkillId(idol.group, levelsOfSkills);
  // Idol 3 in group 5 gets rare[8 % 4], ScoreHarmony at level 5; in group 2 she gets usual[5 % 6],
  // DamageGuard at level 2. Adding the group means that her skill changes from one rarity group to
  // the next.
  if (group >= 5) return skillId(rare[(idol.id + group) % std::size(rare)], level);
  return skillId(usual[(idol.id + group) % std::size(usual)], level);
}

// ---- cards

// Birthdays belong together, wherever they were spent.
std::vector<int32_t> combosOf(const Card& card, const Idol& idol) {
  // An idol of group 3 at place 7 gets 3 and 107. The place must stay last here, since the next
  // test looks at back().
  std::vector<int32_t> combos{idol.group, placeCombos + static_cast<int32_t>(card.place)};
  bool isBirthday = card.rarity == Rarity::Birthday || card.rarity == Rarity::BirthdayS;
  // A birthday spent at place 12 has combo 112 already and must not get it twice.
  if (isBirthday && combos.back() != birthdayCombo) combos.push_back(birthdayCombo);
  return combos;
}

// A card that exists for lessons: one level, the plainest skills, and StockFlg set. Its id also
// serves as group, message and picture, so addMessages has to write a message under the same id.
CardMaster stockCard(int id, const std::string& name, int rarity, int character, LessonRole role) {
  return {.CardId = id,
    .GroupId = id,
    .RarityId = rarity,
    .CardMessageId = id,
    .CardName = name,
    .MemberSkillId = 1,
    .LiveLeaderSkillId = 11,
    .LiveMemberSkillId = skillId(LiveSkillType::ScoreUp, 1),
    .CharacterId = character,
    .FacialImageId = id,
    .CardTypeId = static_cast<int32_t>(::CardType::NoType),
    .HpGrowType = 1,
    .AttackGrowType = 1,
    .StartTime = 1,
    .MaxLevel = 1,
    .BreakMaxLevel = 1,
    .Role = static_cast<int32_t>(role),
    .StockFlg = 1};
}

// Cards that lessons use up stand among the others; this table tells what each does.
void addStock(const Tables& tables, std::vector<CardMaster>& cards, std::vector<CardStockMaster>& stock) {
  for (auto& card : tables.cast.stock) {
    cards.push_back(stockCard(card.id, card.name, card.rarity, 0, card.role));
    // Without a role it is still a card, but there is no lesson in which it could be used up, so
    // it gets no row in stock.
    if (card.role == LessonRole::None) continue;
    CardStockMaster row{
      .Role = static_cast<int32_t>(card.role), .CardId = card.id, .Target = card.target, .Required = card.required, .Exp = card.exp};
    stock.push_back(row);
    if (card.role != LessonRole::SpecialLessonJoker) continue;
    // push_back has copied the row, so it can be changed and added again: the joker gets a second
    // target besides its own.
    row.Target = static_cast<int32_t>(::Rarity::Birthday);              // of which nobody has a second one for a year
    stock.push_back(row);
  }
  for (auto* singer : tables.cast.Singers()) {
    auto& idol = *singer;
    int id = StarCardOf(idol.id);
    cards.push_back(stockCard(id, idol.FirstName() + "の一番星", 9, idol.id, LessonRole::StarLessonPartner));
    // One row for each rarity from Gold to BirthdayS, both included, and just for this idol. The
    // loop counts through the enum, so a rarity put between the two is taken in as well.
    for (int rarity = static_cast<int>(::Rarity::Gold); rarity <= static_cast<int>(::Rarity::BirthdayS); ++rarity)
      stock.push_back({.Role = static_cast<int32_t>(LessonRole::StarLessonPartner),
        .CardId = id,
        .Target = rarity,
        .CharacterRestriction = idol.id,
        .Required = 1});
  }
}

// Turns each card of the cast into its row, its battle skills and, for a special form, the
// evolution that leads to it. Numbers come from the rarity, small differences from the idol's id,
// so the same cast gives the same tables again.
void addCardRows(Tables& tables) {
  std::map<int, Growth> growth;
  // The last row of a rarity wins. A rarity that has cards but no row here makes growth.at throw
  // below.
  for (auto& row : Engine::ReadGrid<Growth>(tables.world / "tables/Growth.txt")) growth[row.rarity] = row;
  std::vector<CardMaster> cards;
  std::vector<CardSkillMaster> skills;
  std::vector<EvolutionMaster> evolutions;
  for (auto& card : tables.cast.cards) {
    auto& idol = tables.cast.Get(card.idol);
    auto& rarity = *CardRarityMaster::GetByPK(static_cast<int32_t>(card.rarity));
    auto& grows = growth.at(rarity.RarityId);
    // Since 5 and 12 share no divisor, idols 1 to 12 get twelve different leans, from -0.055 to
    // 0.055. Idol 12 has -0.055.
    double lean = (idol.id * 5 % 12 - 5.5) / 100;                            // up to 5 % from HP to ATK or back
    // Side is 1 for ATK and -1 for HP, so what one gains the other loses, rounded to tens. With a
    // lean of -0.055, a value of 2000 becomes 1890 ATK or 2110 HP.
    auto leaning = [&](int value, int side) { return static_cast<int32_t>(std::lround(value * (1 + side * lean) / 10) * 10); };
    // Twenty levels beyond the usual end add 15 %; a rarity whose two limits are equal gets a
    // factor of 1 and gains nothing.
    double beyond = 1 + 0.15 * (rarity.BreakMaxLevel - rarity.MaxLevel) / 20;
    // From rarity group 5 on the battle skill is five numbers higher: class 2 has 7 instead of 2.
    // The numbers refer to the written table of member skills.
    int kind = classOf(card), battleSkill = groupOf(card) >= 5 ? kind + 5 : kind;
    // A special form shares GroupId with the card it was made of, but keeps its own id for message
    // and picture. The two growth types of an idol always differ: idol 4 has 2 for HP and 3 for
    // ATK.
    CardMaster row{.CardId = card.id,
      .GroupId = baseOf(card),
      .RarityId = rarity.RarityId,
      .CardMessageId = card.id,
      .CardName = card.title,
      .DefaultHp = leaning(grows.hp, -1),
      .DefaultAttack = leaning(grows.attack, 1),
      .MaxHp = leaning(grows.maxHp, -1),
      .MaxAttack = leaning(grows.maxAttack, 1),
      .MemberSkillId = battleSkill,
      .LiveLeaderSkillId = kind * 10 + rarity.RarityGroupId,
      .LiveMemberSkillId = memberSkill(card, idol),
      .ComboIds = combosOf(card, idol),
      .CharacterId = card.idol,
      .FacialImageId = card.id,
      .CardTypeId = static_cast<int32_t>(card.type),
      .HpGrowType = idol.id % 3 + 1,
      .AttackGrowType = (idol.id + 1) % 3 + 1,
      .SignFlg = rarity.RarityGroupId >= 5,
      .StartTime = card.id == CardMaster::ZeroProfileCardID ? std::numeric_limits<int32_t>::max() : 1,     // nobody gets her
      .MaxLevel = rarity.MaxLevel,
      .BreakMaxLevel = rarity.BreakMaxLevel};
    // Worked out from the leaned maximum, so the lean carries over; the cast drops the fraction.
    row.BreakMaxHp = static_cast<int32_t>(row.MaxHp * beyond);
    row.BreakMaxAttack = static_cast<int32_t>(row.MaxAttack * beyond);
    cards.push_back(row);
    for (int skill : leaderSkills(kind, rarity.RarityGroupId))
      skills.push_back({.CardId = card.id, .Type = static_cast<int32_t>(SkillType::Leader), .SkillId = skill});
    // Each card has exactly one member skill, the same that its row names as MemberSkillId.
    skills.push_back({.CardId = card.id, .Type = static_cast<int32_t>(SkillType::Member), .SkillId = battleSkill});
    if (isSpecial(card))
      evolutions.push_back(
        {.EvolutionId = card.id, .BaseCardId = baseOf(card), .MaterialCardId = baseOf(card), .EvolutionCardId = card.id});
  }
  std::vector<CardStockMaster> stock;
  // The stock cards join the same list, so this has to happen before the cards are handed over.
  addStock(tables, cards, stock);
  tables.Add(cards);
  tables.Add(stock);
  tables.Add(skills);
  tables.Add(evolutions);
}

// The card's own line first, then how she introduces herself; what she says in lessons (rows 3 to 5) and in battle (the last).
void addMessages(Tables& tables) {
  // Lines are gathered by idol and use, so that a card can pick among them without reading the
  // file again.
  std::map<std::pair<int, VoiceUse>, std::vector<std::string>> spoken;
  for (auto& line : VoiceLines(tables.world)) spoken[{line.idol, line.use}].push_back(line.text);
  std::vector<CardMessageMaster> messages;
  for (auto& card : tables.cast.cards) {
    auto say = [&](VoiceUse use, size_t number = 0) {
      // An idol without a line for a use makes at() throw. A list that is found is never empty,
      // since entries arise by adding a line.
      auto& lines = spoken.at({card.idol, use});
      // The card's id chooses the line: of three lines card 205 takes the second and 206 the
      // third, so neighbouring cards of an idol differ.
      return lines[(number + static_cast<size_t>(card.id)) % lines.size()];
    };
    // The type is the position in the list below, counted from 1. A text put in between would
    // shift the types of those after it.
    int type = 0;
    for (auto& text : {card.line, tables.cast.Get(card.idol).greeting, say(VoiceUse::MyPageDefault), say(VoiceUse::LiveResult),
           say(VoiceUse::LiveResultS), say(VoiceUse::FullCombo), say(VoiceUse::LiveSkill)})
      messages.push_back({.CardMessageId = card.id, .MessageType = ++type, .Message = text});
  }
  for (auto& card : tables.cast.stock) messages.push_back({.CardMessageId = card.id, .MessageType = 1, .Message = card.line});
  for (auto* idol : tables.cast.Singers())
    messages.push_back({.CardMessageId = StarCardOf(idol->id), .MessageType = 1, .Message = idol->greeting});
  tables.Add(messages);
}

// ---- growth

void addLevels(Tables& tables) {
  std::vector<CardLevelMaster> levels;
  std::vector<CardSparkleMaster> gauges;
  std::vector<CardSparkleLevelMaster> sparkles;
  std::vector<IntimateRarityMaster> intimacy;
  for (auto& rarity : CardRarityMaster::Load()) {
    int total = 0;
    for (int level = 1; level <= rarity.BreakMaxLevel; ++level) {
      // Level 1 is free. With a coefficient of 1, level 20 costs 30 + 120 + 140 = 290; results are
      // rounded to tens.
      int necessary =
        level == 1 ? 0 : static_cast<int>(std::lround(rarity.ExpCoefficient * (30 + 6 * level + level * level * 0.35) / 10) * 10);
      // The sum is raised within the row, so AccumulateExp includes the level itself.
      levels.push_back({.Level = level, .RarityId = rarity.RarityId, .NecessaryExp = necessary, .AccumulateExp = total += necessary});
    }
    for (int gauge = 1; gauge <= rarity.SparkleGaugeNum; ++gauge) {
      gauges.push_back({.RarityId = rarity.RarityId, .SparkleGaugeId = gauge});
      // Level 0 is a row too, with nothing to pay. The levels cost 0, 10, 20, 30, 40 and 50, which
      // add up to 0, 10, 30, 60, 100 and 150.
      for (int level = 0, sum = 0; level <= levelsOfSparkle; ++level)
        sparkles.push_back({.RarityId = rarity.RarityId,
          .SparkleGaugeId = gauge,
          .Level = level,
          .NecessaryExp = level * 10,
          .AccumulateExp = sum += level * 10});
    }
    // Group 5 has gauge 51, and its special form 51 and 52, as text with a comma. These numbers
    // must exist in the written table of intimacy gauges.
    auto first = std::to_string(rarity.RarityGroupId * 10 + 1), second = std::to_string(rarity.RarityGroupId * 10 + 2);
    intimacy.push_back({.RarityId = rarity.RarityId, .IntimateGaugeIds = rarity.IsSpecial() ? first + "," + second : first});
  }
  tables.Add(levels);
  tables.Add(gauges);
  tables.Add(sparkles);
  tables.AddWritten<IntimateGaugeMaster>();
  tables.Add(intimacy);
}

// The last digit of the id is the type. Digits above StarRarity count as StarRarity too;
// isOfSpecialForm tells them apart. Adding hundreds for a class changes neither answer.
PotentialGaugeType typeOf(const CardPotentialGaugeMaster& gauge) {
  return std::min(static_cast<PotentialGaugeType>(gauge.GaugeId % 10), PotentialGaugeType::StarRarity);
}
bool isOfSpecialForm(const CardPotentialGaugeMaster& gauge) {
  return gauge.GaugeId % 10 > static_cast<int>(PotentialGaugeType::StarRarity);
}

// The gauges of the written table, once for each class of cards, since the drops of that class fill them.
void addPotential(Tables& tables) {
  auto written = tables.Read<CardPotentialGaugeMaster>();
  std::vector<CardPotentialGaugeMaster> gauges;
  std::vector<CardPotentialResourceMaster> costs;
  for (int kind = 1; kind <= 5; ++kind)
    for (auto gauge : written) {
      // Gauge 23 becomes 423 for class 4. Written ids have to stay below 100, or those of two
      // classes could meet.
      gauge.GaugeId += kind * 100;
      gauges.push_back(gauge);
      bool isStar = typeOf(gauge) == PotentialGaugeType::StarRarity;
      // Each gauge has two costs, money and one item. In group 3 it takes 600, or 30000 for a
      // star; the item is the ticket for a star and otherwise 100 plus the class.
      costs.push_back({.GaugeId = gauge.GaugeId,
        .ResourceType = static_cast<int32_t>(RewardType::Money),
        .ResourceNum = gauge.RarityGroupId * (isStar ? 10000 : 200)});
      costs.push_back({.GaugeId = gauge.GaugeId,
        .ResourceType = static_cast<int32_t>(RewardType::Item),
        .ResourceId = isStar ? static_cast<int32_t>(ItemID::StarLessonTicket) : 100 + kind,
        .ResourceNum = 1});
    }
  std::vector<CardPotentialContentMaster> contents;
  for (auto& card : tables.cast.cards) {
    int kind = classOf(card);
    for (auto& gauge : written) {
      auto type = typeOf(gauge);
      // A gauge is passed over if it belongs to another rarity group, if it is a star gauge meant
      // for the other form, or if it would raise a type that is superior already.
      if (gauge.RarityGroupId != groupOf(card) || (type == PotentialGaugeType::StarRarity && isOfSpecialForm(gauge) != isSpecial(card)) ||
        (type == PotentialGaugeType::SuperiorType && CardTypeMaster::GetByPK(static_cast<int32_t>(card.type))->IsSuperior))
        continue;
      // The id must be formed as in the first loop, or the card would point to a gauge that isn't
      // there.
      contents.push_back({.CardId = card.id,
        .GaugeId = gauge.GaugeId + kind * 100,
        .Type = static_cast<int32_t>(type),
        .SubType = type == PotentialGaugeType::SubType ? (kind + card.idol % 4) % 5 + 1 : 0});
    }
  }
  tables.Add(gauges);
  tables.Add(costs);
  tables.Add(contents);
}

}

// The written tables come first because the steps after them look up rarities and types by key.
// Live skills also take the names of the types from there.
void AddCards(Tables& tables) {
  tables.AddWritten<CardRarityMaster>();
  tables.AddWritten<CardTypeMaster>();
  tables.AddWritten<SkillLeaderMaster>();
  tables.AddWritten<SkillMemberMaster>();
  tables.AddWritten<ComboMaster>();
  addLiveSkills(tables);
  addCardRows(tables);
  addMessages(tables);
  addLevels(tables);
  addPotential(tables);
}

}
