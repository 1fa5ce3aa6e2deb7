// Tables about the idols themselves: who they are, what they say, wear and reach.
#include "Letters.h"
#include "cards/AuraLevelMasters.h"
#include "cards/CharacterMaster.h"
#include "cards/CharacterVoice.h"
#include "cards/LiveDressMaster.h"
#include "cards/Ornament.h"
#include "device/characters/SkeletonAnimationController.h"
#include "idols/characters/AuraRewardMaster.h"
#include "live/cutins/LiveDialogMaster.h"
#include "world/voices/Voices.h"
#include <fmt/format.h>

namespace World {

ENUMERATION(LevelOf, int32_t, Idol, Everybody)

struct LevelGift {
  RECORD(LevelGift, Engine::NoBase)
  FIELD(of, LevelOf) = LevelOf::Idol;
  FIELD(from, int32_t) = 0;
  // The step between gifts, counted from the level in "from". It is used as a divisor, so it must
  // not be 0.
  FIELD(every, int32_t) = 1;
  FIELD(type, RewardType) = RewardType::None;
  FIELD(id, int32_t) = 0;
  FIELD(num, int32_t) = 0;
  RECORD_END
};

namespace {

// The three groups are segments of their own, so that each has a tab and colours.
constexpr int segments[] = {static_cast<int>(CharacterMaster::Segment::Tamselar), static_cast<int>(CharacterMaster::Segment::Rival),
  static_cast<int>(CharacterMaster::Segment::Legend)};

std::string code(Engine::Color color) { return Engine::WriteText(Engine::TypeOf<Engine::Color>(), &color); }

// 1 is the ram, from March 21st on.
int constellation(int month, int day) {
  // For each month, the last day that still belongs to the sign it begins with. March 20th gives
  // (3 + 0 + 8) % 12 + 1 = 12, March 21st gives (3 + 1 + 8) % 12 + 1 = 1, and December 22nd runs
  // on into January's sign, 10.
  constexpr int lastDays[] = {19, 18, 20, 19, 20, 21, 22, 22, 22, 23, 22, 21};
  return (month + (day > lastDays[month - 1]) + 8) % 12 + 1;
}

// The group must be the idol's own, with an id from 1 to 3, because it picks the segment and
// stands in as affiliation when she has none. The blood type is derived from her id and runs 4, 3,
// 2, 1 for idols 1 to 4, then repeats.
CharacterMaster character(const Idol& idol, const Group& group) {
  // The birthday is written month/day. stoi stops at the slash, so the first call reads just the
  // month.
  int month = std::stoi(idol.birthday), day = std::stoi(idol.birthday.substr(idol.birthday.find('/') + 1));
  return {.CharacterId = idol.id,
    .CharacterName = idol.name,
    .CharaNormalImageId = idol.id * 100 + 1,
    .Nickname = idol.nickname,
    .FirstName = idol.FirstName(),
    .SortName = idol.kana,
    .Age = std::to_string(idol.age),
    .Height = std::to_string(idol.centimetres),
    .BirthMonth = month,
    .Birthday = day,
    .Constellation = constellation(month, day),
    .BloodType = idol.id * 7 % 4 + 1,
    .SpecialAbility = idol.skill,
    .Favorite = idol.likes,
    .Affiliation = idol.from.empty() ? group.name : idol.from,
    .Cv = "ぽもろ歌声工房",
    .EpisodeSortId = idol.id,
    .SegmentId = segments[group.id - 1],
    .EnglishName = idol.english};
}

// Builds one CharacterMaster row and one colour row for each singer, but a look for each of her
// forms. The group is found by position, so the cast's groups must stand in the order of their
// ids, starting at 1.
void addPeople(Tables& tables) {
  std::vector<CharacterSegmentMaster> groups;
  for (auto& group : tables.cast.groups)
    groups.push_back({.SegmentId = segments[group.id - 1],
      .SegmentCategory = static_cast<IdolSegmentCategoryType>(group.id),
      .Name = group.name,
      .Order = group.id,
      .AuraLevelName = "きらめきレベル"});
  tables.Add(groups);

  std::vector<CharacterMaster> people;
  std::vector<CharacterClientMaster> looks;
  std::vector<BirthdayGachaColorMaster> colors;
  tables.AddWritten<InstrumentMaster>();
  constexpr int32_t bands[]{5, 1, 3, 4, 5, 4, 1, 3, 5, 1, 3, 4};       // every group has microphone, guitar, keyboard and drums
  for (auto* singer : tables.cast.Singers()) {
    auto& idol = *singer;
    people.push_back(character(idol, tables.cast.groups[idol.group - 1]));
    // A twin shares the singer's CharacterId, personality and birthday colour. Her own are the
    // name, the colours and the instrument, and a form with twinOf set gets CharacterSubId 1
    // instead of 0. The table of instruments wraps around, so form 13 plays what form 1 plays.
    for (auto* form : {singer, idol.twin.get()})
      if (form)
        looks.push_back({.CharacterId = idol.id,
          .CharacterSubId = form->twinOf != 0,
          .FirstName = form->OwnName(),
          .MotivationColor = code(form->main),
          .StageColor = code(form->main),
          .DressSize = 1,
          .PersonalityId = idol.id,
          .InstrumentType = bands[(form->id - 1) % std::size(bands)],
          .BirthdayColorId = idol.id});
    colors.push_back(
      {.ColorId = idol.id, .MainColor = code(idol.main), .SubColor = code(idol.accent), .TextOutlineColor = code(idol.main)});
  }
  tables.Add(people);
  tables.Add(looks);
  tables.Add(colors);
}

void addVoices(Tables& tables) {
  std::vector<CharacterVoiceMaster> lines;
  // Ordered by dialog number, so the rows written at the end ascend whatever the order of the
  // lines.
  std::map<int, LiveDialogMaster> dialogs;
  for (auto& line : VoiceLines(tables.world)) {
    // Skipped before an id is given out, so the ids of the remaining lines stay consecutive.
    if (line.use == VoiceUse::Title) continue;     // it ships with the program
    lines.push_back({.CharacterVoiceId = static_cast<int32_t>(lines.size()) + 1,
      .CharacterId = line.idol,
      .Type = static_cast<int32_t>(line.use),
      .Message = line.text,
      .CueSheetName = line.sheet,
      .FileName = line.cue,
      .Rate = 10});
    if (line.use != VoiceUse::LiveDialog) continue;
    auto& dialog = dialogs[line.dialog];
    dialog.DialogId = line.dialog;
    dialog.CharacterVoiceIdString += fmt::format("{}{}", dialog.CharacterVoiceIdString.empty() ? "" : ",", lines.size());
  }
  tables.Add(lines);
  std::vector<LiveDialogMaster> rows;
  for (auto& [number, dialog] : dialogs) rows.push_back(dialog);
  tables.Add(rows);
}

constexpr int lastLevel = 60, lastTotalLevel = 100;

// Each idol's own level, and the player's over all of them: quick at first, then an evening for each.
void addIdolLevels(Tables& tables) {
  // All idols share level group 1, so one set of personal levels serves everybody.
  std::vector<AuraPersonalLevelGroupMaster> groups;
  for (auto& idol : tables.cast.idols) groups.push_back({.CharacterId = idol.id, .Group = 1});
  std::vector<AuraPersonalLevelMaster> personal;
  // Levels ending in 0 carry 2 Atk and those ending in 5 carry 2 Hp, which makes six of each up to
  // level 60. Level 1 costs nothing, level 2 asks 80 + 2 * 2 * 3 = 92, and level 60 asks 10880.
  for (int level = 1; level <= lastLevel; ++level)
    personal.push_back({.Atk = level % 10 == 0 ? 2 : 0,
      .Group = 1,
      .Hp = level % 10 == 5 ? 2 : 0,
      .Level = level,
      .NecessaryExp = level == 1 ? 0 : 80 + level * level * 3});
  std::vector<AuraTotalLevelMaster> total;
  // The same curve, but steeper: level 2 asks 200 + 2 * 2 * 8 = 232, and level 100 asks 80200.
  for (int level = 1; level <= lastTotalLevel; ++level)
    total.push_back({.Level = level, .NecessaryExp = level == 1 ? 0 : 200 + level * level * 8});
  tables.Add(groups);
  tables.Add(personal);
  tables.Add(total);
}

// Of each as many copies as there are idols to wear it, twins two. 0 is what each of them calls her own.
void addDresses(Tables& tables) {
  constexpr int everybody = 1;
  // Group 0 stands for no restriction and takes in every singer. Fit ids are 1 + group, so 1 is
  // everybody and group 2 has fit 3. The dresses below work out their DressFitId the same way, so
  // both must change together.
  auto fit = [&](int id, std::string name, int group) {
    LiveDressFitMaster row{.DressFitId = id, .DressFitName = std::move(name)};
    for (auto* idol : tables.cast.Singers())
      if (!group || idol->group == group) row.CharacterIds.push_back(idol->id);
    return row;
  };
  std::vector fits{fit(everybody, "みんな", 0)};
  for (auto& group : tables.cast.groups) fits.push_back(fit(everybody + group.id, group.name, group.id));
  tables.Add(fits);

  constexpr int oneLayer = 2;
  std::vector<LiveDressMaster> dresses{{.DressName = "じぶんの衣装",
    .DressFitId = everybody,
    .Rarity = 1,
    .PreviewType = oneLayer,
    .Description = "その子のためだけに仕立てた、いちばん似合う一着。",
    .LimitNum = 99}};
  for (auto& dress : tables.cast.dresses) {
    // Counts people and not rows: a group of three singers, one of them with a twin, gives a limit
    // of 4.
    int32_t wearers = 0;
    for (auto* idol : tables.cast.Singers())
      if (!dress.group || idol->group == dress.group) wearers += idol->twin ? 2 : 1;
    dresses.push_back({.DressId = dress.id,
      .DressName = dress.name,
      .DressFitId = everybody + dress.group,
      .Rarity = dress.rarity,
      .PreviewType = oneLayer,
      .Description = dress.text,
      .LimitNum = wearers});
  }
  tables.Add(dresses);
}

void addLevelRewards(Tables& tables) {
  constexpr int levelsForAnOrnament = 10;
  std::vector<AuraRewardMaster> rows;
  auto gifts = Engine::ReadGrid<LevelGift>(tables.world / "tables/LevelGifts.txt");
  // A gift falls due at its first level and then at each step after it: from 5, every 10 means
  // levels 5, 15, 25 and so on. Several gifts due at one level each get a row.
  auto add = [&](int64_t who, LevelOf of, int level) {
    for (auto& gift : gifts)
      if (gift.of == of && level >= gift.from && (level - gift.from) % gift.every == 0)
        rows.push_back(
          {.CharacterId = who, .Level = level, .RewardType = static_cast<int64_t>(gift.type), .RewardId = gift.id, .RewardNum = gift.num});
  };
  // Rewards start at 2, since a new player already stands at level 1, both in total and with each
  // idol.
  for (int level = 2; level <= lastTotalLevel; ++level) add(AuraRewardMaster::TotalId, LevelOf::Everybody, level);
  for (auto& idol : tables.cast.idols) {
    // The ornaments that name her among their bonus characters. Their order in the table decides
    // which she gives first.
    auto hers = AuraOrnamentMaster::FindAll([&](auto& row) { return std::ranges::count(row.BonusCharacterIds, idol.id) > 0; });
    for (int level = 2; level <= lastLevel; ++level) {
      add(idol.id, LevelOf::Idol, level);
      auto number = static_cast<size_t>(level / levelsForAnOrnament);
      // Level 30 gives number 3, which is hers[2]. An idol with two ornaments gives them at 10 and
      // 20 and none later, and with levels ending at 60, a seventh would not be reached.
      if (level % levelsForAnOrnament || number > hers.size()) continue;
      rows.push_back({.CharacterId = idol.id,
        .Level = level,
        .RewardType = static_cast<int64_t>(RewardType::Ornament),
        .RewardId = hers[number - 1]->Id,
        .RewardNum = 1});
    }
  }
  // A letter's level comes from its own file, and it gets its row even where the loops above do
  // not go.
  for (auto& letter : ReadLetters(tables).list)
    if (letter.occasion == Server::LetterOccasion::Level)
      rows.push_back({.CharacterId = letter.idol,
        .Level = letter.level,
        .RewardType = static_cast<int64_t>(RewardType::Mail),
        .RewardId = letter.id,
        .RewardNum = 1});
  tables.Add(rows);
}

}

// The ornaments are added before the level rewards because these look up each idol's ornaments to
// hand them out.
void AddIdols(Tables& tables) {
  addPeople(tables);
  addVoices(tables);
  addIdolLevels(tables);
  tables.AddWritten<AuraOrnamentMaster>();
  addLevelRewards(tables);
  addDresses(tables);
}

}
