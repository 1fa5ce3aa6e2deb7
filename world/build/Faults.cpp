// What a player would stumble over: ids that lead nowhere, files that are missing, texts that were forgotten.
#include "Stories.h"
#include "Tables.h"
#include "battle/CardBattleMasters.h"
#include "cards/AuraLevelMasters.h"
#include "cards/Autograph.h"
#include "cards/CardGrowthMasters.h"
#include "cards/CardImageModel.h"
#include "cards/CardMaster.h"
#include "gacha/BuffMaster.h"
#include "idols/characters/AuraRewardMaster.h"
#include "net/messages/Home.h"
#include "presents/LoginBonusMaster.h"
#include "presents/MissionMaster.h"
#include "shop/PrizeshopItemMaster.h"
#include "wardrobe/ShopDressMaster.h"
#include "cards/CharacterMaster.h"
#include "cards/CharacterVoice.h"
#include "cards/LiveDressMaster.h"
#include "cards/Ornament.h"
#include "device/characters/SkeletonAnimationController.h"
#include "events/board/JackMasters.h"
#include "events/board/RaidMasters.h"
#include "events/live/episode/EpliveScenarioMaster.h"
#include "events/multiplayer/stamp/StampMaster.h"
#include "events/multiplayer/versus/VsliveMasters.h"
#include "events/live/LivePointRewardMasters.h"
#include "live/rating/TotalRateMasters.h"
#include "live/cutins/LiveDialogMaster.h"
#include "live/stage/LiveArtistMaster.h"
#include "live/stage/MusicMasters.h"
#include "live/stage/MedleyChart.h"
#include "live/backdrop/LiveSdPositionMaster.h"
#include "device/information/HelpMasters.h"
#include "map/MapMasters.h"
#include "player/HonorMaster.h"
#include "player/ItemMaster.h"
#include "player/Types.h"
#include "map/ReleaseConditionMaster.h"
#include "storage/ColorMaster.h"
#include "storage/SystemConfigMaster.h"
#include "story/data/ScenarioMasters.h"
#include "ui/widgets/DownloadedPictures.h"
#include "units/ComboMaster.h"
#include "world/voices/Voices.h"
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <array>
#include <tuple>

namespace World {

namespace {

// Gathers what the checks find. One Search goes through all of them, so a missing file is told
// with the first row that names it, and the order of the checks decides which row that is.
// `exists` is only a reference: the function behind it has to outlive the Search. FindFaults fills
// the members by their order, so a new one belongs at the end.
struct Search {
  std::vector<std::string> faults;
  const std::function<bool(const std::string&)>& exists;
  std::set<std::string> missing;                // each is told once

  // Each row's value has a row in the other table.
  template<class Row, class Value, class Find> void Lead(Value Row::* id, const char* what, Find find) {
    // `find` may return a pointer or a bool, whatever can be tested. No value is let off here, not
    // even 0: a column that may be empty needs a `find` that accepts its empty value, as the one
    // for the idol of a card does. `what` has to fit into "there is no ... 12".
    for (auto& row : Row::Load())
      if (!find(row.*id))
        faults.push_back(fmt::format("{} of {}: there is no {} {}", Engine::RecordOf<Row>().name, Name(row), what, row.*id));
  }
  // `names` gives the file names that one row needs. An empty name is asked for like any other, so
  // a row without a picture must leave it out. `exists` is asked first, so only names that failed
  // go into `missing`, and the insert then keeps a second row from telling the same file again.
  template<class Row, class Names> void Files(Names names) {
    for (auto& row : Row::Load())
      for (std::string name : names(row))
        if (!exists(name) && missing.insert(name).second)
          faults.push_back(fmt::format("{} of {}: {} is missing", Engine::RecordOf<Row>().name, Name(row), name));
  }
  // Stands for a row in the messages by its first field. Where rows are told apart by several
  // values, this is only one of them, which is why Once writes out the whole key instead.
  template<class Row> static std::string Name(const Row& row) {
    auto& key = Engine::RecordOf<Row>().fields[0];
    return Engine::WriteText(key.type(), key.In(&row));
  }
  // Rows that are found by several values together: no two have the same.
  template<class Row, class... Value> void Once(Value Row::*... key) {
    // Compares all the values as one tuple, so a row may share some of them with another but not
    // all. Rarity 3 with level 10 and rarity 3 with level 11 go together; a second 3 with 10 is
    // told as 3/10. Each further repeat is told again: three equal rows make two faults.
    std::set<std::tuple<Value...>> seen;
    for (auto& row : Row::Load())
      if (!seen.emplace(row.*key...).second)
        faults.push_back(fmt::format("{}: {} comes twice", Engine::RecordOf<Row>().name,
          fmt::join(std::array{Engine::WriteText(Engine::TypeOf<Value>(), &(row.*key))...}, "/")));
  }
  // The text is put together before the call, also when all is well. What it reads must therefore
  // be there in either case; a row that may be null cannot lend its name to it.
  void Expect(bool good, std::string what) {
    if (!good) faults.push_back(std::move(what));
  }
};

using Names = std::vector<std::string>;

// The later checks look rows up by some of these keys, such as a level by its rarity or a layer by
// its category, and a repeated key would leave it open which row they mean. A table that gets a
// key of several values needs a line here.
void checkKeys(Search& search) {
  search.Once(&CardMessageMaster::CardMessageId, &CardMessageMaster::MessageType);
  search.Once(&CardLevelMaster::RarityId, &CardLevelMaster::Level);
  search.Once(&CardSparkleLevelMaster::RarityId, &CardSparkleLevelMaster::SparkleGaugeId, &CardSparkleLevelMaster::Level);
  search.Once(&CardPotentialContentMaster::CardId, &CardPotentialContentMaster::GaugeId);
  search.Once(&CardStockMaster::Role, &CardStockMaster::CardId, &CardStockMaster::Target);
  search.Once(&AuraPersonalLevelMaster::Group, &AuraPersonalLevelMaster::Level);
  search.Once(&CharacterClientMaster::CharacterId, &CharacterClientMaster::CharacterSubId);
  search.Once(&MissionMaster::Category, &MissionMaster::MissionId);
  search.Once(&LoginBonusCoordinateMaster::LoginBonusId, &LoginBonusCoordinateMaster::BonusDay);
  search.Once(&LiveMusicDifficultyMaster::MusicId, &LiveMusicDifficultyMaster::Difficulty);
  search.Once(&MedleyCuttingMaster::MusicId, &MedleyCuttingMaster::CuttingType);
  search.Once(&LiveSdPositionMaster::Type, &LiveSdPositionMaster::Position, &LiveSdPositionMaster::TotalNum);
  search.Once(&CardBattleCostMaster::AreaType, &CardBattleCostMaster::Difficulty);
  // addBattles makes the enemy's id from area * 100 + step and gives it three teams of three. Area
  // 3 at difficulty 2 is enemy 302; a second line for area 3 among the rivals would bring 302
  // again, and all nine places would be told.
  search.Once(&CardBattleEnemyFormationMaster::EnemyId, &CardBattleEnemyFormationMaster::Team, &CardBattleEnemyFormationMaster::Position);
  // addBoards numbers the squares of each board from 1 to its SquareNum, so a repeat among them
  // points to a board id that is written twice.
  search.Once(&RaidSquareMaster::BoardId, &RaidSquareMaster::SquareNo);
  search.Once(&MapSquareMaster::MapId, &MapSquareMaster::Step);
  search.Once(&ScenarioLayerMaster::Category, &ScenarioLayerMaster::LayerId);
  search.Once(&HelpPopupMaster::HelpPopupId, &HelpPopupMaster::SubId);
  search.Once(&SystemConfigMaster::Type, &SystemConfigMaster::Id);
  search.Once(&ColorMaster::Key);
}

// All that a card is ever shown with: as each type that its potential gives it, with and without a star, led by an idol or drawn.
Names picturesOf(const CardMaster& card) {
  Names names{
    card.GetCardFileName(), fmt::format("card_l_{:05}.jpg", card.CardId), card.GetCardFaceFileName(), card.GetStandUpIllustFileName()};
  // A set, because a potential may give a type that the card has already.
  std::set<int32_t> types{card.CardTypeId};
  // A SubType gauge names its type outright. A SuperiorType gauge names none: it lifts the card's
  // own type by TypeGroupNum, so if that were 3, type 2 would become 5.
  for (auto content : CardPotentialContentMaster::GetByCardId(card.CardId))
    if (content->GaugeType() == PotentialGaugeType::SubType) types.insert(content->SubType);
    else if (content->GaugeType() == PotentialGaugeType::SuperiorType) types.insert(card.CardTypeId + ovo::CardTypeUtility::TypeGroupNum);
  for (int32_t type : types)
    for (bool isStar : {false, true}) {
      // A stock card has no star, so both rounds ask for the same names there. Names that come
      // twice do no harm, as Files tells each missing one once.
      CardImageModel image(&card, type, {}, isStar && !card.IsStock());
      names.push_back(image.TypeRarityIconFileName());
      names.push_back(image.CharaNameImageFileName());
    }
  if (card.HasSign()) names.insert(names.end(), {card.GetAutographFileName(), Autograph::FileNameOf(card.CharacterId)});
  auto skill = card.LiveSkillMemberMaster();
  // The cut-in of this skill has a picture for each card of the group, not just for this one: card
  // 302 needs leader_bonus_cutin_00302.png. The skill is tested for null first, since a card may
  // have none or name one that does not exist; the latter is told by checkCards.
  if (skill && skill->SkillType() == LiveSkillType::ScoreUpWithLeaderBonus)
    for (int32_t surface : ovo::CardUtility::GetCardIdsByGroupId(card.GroupId))
      names.push_back(fmt::format("leader_bonus_cutin_{:05}.png", surface));
  std::erase(names, "");                         // a thing has no name of an idol
  return names;
}

// Looks at the ids first, then at what the rows need of each other, and at the pictures last. A
// fault ends nothing: the later steps run over the same rows, also over those whose ids were found
// to lead nowhere.
void checkCards(Search& search) {
  search.Lead(&CardMaster::CharacterId, "idol", [](int id) { return id == 0 || CharacterMaster::GetByPK(id); });      // 0: a thing
  // A group goes by the number of a card, and so does the facial image, hence both are looked up
  // among the cards.
  search.Lead(&CardMaster::GroupId, "card", CardMaster::GetByPK);
  search.Lead(&CardMaster::FacialImageId, "card", CardMaster::GetByPK);
  search.Lead(&CardMaster::RarityId, "rarity", CardRarityMaster::GetByPK);
  search.Lead(&CardMaster::CardTypeId, "type", CardTypeMaster::GetByPK);
  search.Lead(&CardMaster::MemberSkillId, "battle skill", SkillMemberMaster::GetByPK);
  search.Lead(&CardMaster::LiveLeaderSkillId, "leader skill", LiveSkillLeaderMaster::GetByPK);
  search.Lead(&CardMaster::LiveMemberSkillId, "live skill", LiveSkillMemberMaster::GetByPK);
  search.Lead(&CardStockMaster::CardId, "card", CardMaster::GetByPK);
  search.Lead(&EvolutionMaster::BaseCardId, "card", CardMaster::GetByPK);
  search.Lead(&EvolutionMaster::EvolutionCardId, "card", CardMaster::GetByPK);
  search.Lead(&CardSkillMaster::CardId, "card", CardMaster::GetByPK);
  search.Lead(&CardPotentialContentMaster::CardId, "card", CardMaster::GetByPK);
  search.Lead(&CardPotentialContentMaster::GaugeId, "gauge", CardPotentialGaugeMaster::GetByPK);
  search.Lead(&CardPotentialResourceMaster::GaugeId, "gauge", CardPotentialGaugeMaster::GetByPK);
  search.Lead(&IntimateRarityMaster::RarityId, "rarity", CardRarityMaster::GetByPK);
  for (auto& rarity : CardRarityMaster::Load()) {
    // Every level up to the highest that a rarity can reach needs its own row. With a
    // BreakMaxLevel of 80 and rows only up to 78, levels 79 and 80 are told one by one.
    for (int level = 1; level <= rarity.BreakMaxLevel; ++level)
      search.Expect(CardLevelMaster::GetByPK(level, rarity.RarityId), fmt::format("{} has no level {}", rarity.RarityName, level));
    // A special rarity needs exactly two gauges, the others one. The right number is not enough,
    // since an entry of the list can be null.
    auto gauges = IntimateRarityMaster::GetIntimateGaugeMastersByRarity(rarity.RarityId);
    search.Expect(gauges.size() == (rarity.IsSpecial() ? 2 : 1) && !std::ranges::count(gauges, nullptr),
      rarity.RarityName + " has not the intimacy gauges that it needs");
  }
  // ResourceId is an item's id only if the type says Item; for other types it is not looked up.
  for (auto& cost : CardPotentialResourceMaster::Load())
    search.Expect(cost.ResourceType != static_cast<int>(RewardType::Item) || ItemMaster::GetByPK(cost.ResourceId),
      fmt::format("gauge {} costs an unknown item {}", cost.GaugeId, cost.ResourceId));
  // Seven messages at least, or one for a stock card. Only their number counts here; two of the
  // same type for one card are told by checkKeys.
  for (auto& card : CardMaster::Load())
    search.Expect(card.CardMessageMasterList().size() >= (card.IsStock() ? 1 : 7), fmt::format("card {} says too little", card.CardId));
  // A card whose type is unknown is passed over, as the look at CardTypeId above has told it
  // already.
  for (auto& card : CardMaster::Load())
    if (auto* type = card.CardTypeMaster())
      search.Expect(!type->IsSuperior || card.RarityMaster()->IsSpecial(),
        fmt::format("card {} has a type that it would only get by a lesson", card.CardId));
  // Counts the cards that list this combo, each once even if the id stands twice in its list.
  // CardNum1 is the least number there must be.
  for (auto& combo : ComboMaster::Load())
    search.Expect(CardMaster::Count([&](auto& card) { return std::ranges::count(card.ComboIds, combo.ComboId) > 0; }) >= combo.CardNum1,
      fmt::format("there are too few cards for the combo {}", combo.ComboName));
  search.Expect(CardMaster::GetOrDefault(0), "there is no card for profiles without one");

  search.Files<CardMaster>(picturesOf);
  search.Files<LiveSkillMemberMaster>([](auto& skill) {
    return Names{skill.GetSkillNameFileName(), skill.GetCutinSkillNameFileName(true), skill.GetCutinSkillNameFileName(false),
      skill.GetSkillCutinBaseFileName()};
  });
  search.Files<SkillLeaderMaster>([](auto& skill) { return skill.LeaderSkillId ? Names{skill.GetImageFileName()} : Names{}; });
}

void checkIdols(Search& search) {
  search.Lead(&CharacterMaster::SegmentId, "segment", CharacterSegmentMaster::GetByPK);
  search.Lead(&CharacterMaster::CharaNormalImageId, "card", CardMaster::GetByPK);
  // Leads from the idols' own ids to another table, to ask something of each idol: she has a level
  // group, or is one for whom ExistsAuraIdol says no. The id comes from the table in which it is
  // looked up again, so that row is there.
  search.Lead(&CharacterMaster::CharacterId, "level group for",
    [](int id) { return AuraPersonalLevelGroupMaster::GetByCharacterId(id) || !CharacterMaster::GetByPK(id)->ExistsAuraIdol(); });
  search.Lead(&CharacterClientMaster::CharacterId, "idol", CharacterMaster::GetByPK);
  search.Lead(&CharacterClientMaster::BirthdayColorId, "birthday colour", BirthdayGachaColorMaster::GetByPK);
  search.Lead(&CharacterVoiceMaster::CharacterId, "idol", CharacterMaster::GetByPK);
  // Lines() holds a null for a line that was not found, and one of them is enough for the fault.
  for (auto& dialog : LiveDialogMaster::Load())
    search.Expect(!std::ranges::count(dialog.Lines(), nullptr), fmt::format("dialog {} names a line that there is not", dialog.DialogId));
  search.Lead(&LiveDressMaster::DressFitId, "fit", LiveDressFitMaster::GetByPK);
  // Goes over the enum itself, so a new CharacterVoiceType at once asks for a line from every
  // idol. LiveDialog is let off; the dialogs are looked at on their own above.
  for (auto& idol : CharacterMaster::Load()) {
    for (auto& type : Engine::EnumOf<CharacterVoiceType>().Items())
      search.Expect(type.value == static_cast<int>(CharacterVoiceType::LiveDialog) ||
          CharacterVoiceMaster::FirstOrDefault(idol.CharacterId, static_cast<CharacterVoiceType>(type.value)),
        fmt::format("{} has no line for {}", idol.CharacterName, type.name));
    // The other direction of the look at CharacterClientMaster above: there each row needs an
    // idol, here each idol needs a row, and it must be the one with sub id 0.
    search.Expect(CharacterClientMaster::GetByPK(idol.CharacterId, 0), idol.CharacterName + " has no row of colours");
  }
  search.Files<CharacterMaster>([](auto& idol) {
    Names names{idol.GetNormalStandingIllustFileName(), idol.GetNameBGFileName(), idol.GetSquareFaceFileName(),
      idol.GetBackgroundFaceFileName(), idol.GetCharacterFaceWithNameFileName(), idol.GetCharacterIconWithNameFileName(),
      idol.GetCharacterNameImageFileName(), fmt::format("adv_chara_{:03}_03.png", idol.CharacterId),
      fmt::format("livedialog_name_{:02}.png", idol.CharacterId)};
    for (auto pose : {"happy", "sad", "writing"}) names.push_back(LittleIdolPicture(static_cast<size_t>(idol.CharacterId), pose));
    // Four pictures for each idol, one per letter: for idol 7 and G it is
    // Gacha_CharaName_G_007.png.
    for (char metal : {'B', 'S', 'G', 'P'}) names.push_back(fmt::format("Gacha_CharaName_{}_{:03}.png", metal, idol.CharacterId));
    return names;
  });
  search.Files<CharacterVoiceMaster>([](auto& line) { return Names{line.CueSheetName + ".acb"}; });
  // An icon is needed only for a bonus that the level really gives; a level without either asks
  // for nothing.
  search.Files<AuraPersonalLevelMaster>([](auto& level) {
    Names names;
    for (auto type : {AuraLvBonusType::Atk, AuraLvBonusType::Hp})
      if (level.GetBonus(type)) names.push_back(level.GetIconFileName(type));
    return names;
  });
  search.Files<LiveDressMaster>([](auto& dress) { return Names{dress.GetImageFileName()}; });
  search.Files<AuraOrnamentMaster>([](auto& ornament) { return Names{ornament.GetImageFileName()}; });
}

void checkEvents(Search& search) {
  search.Lead(&CardBattleAreaMaster::CityId, "city", CityMaster::GetByPK);
  search.Lead(&CardBattleEnemyMaster::AreaId, "area", CardBattleAreaMaster::GetByPK);
  search.Lead(&RaidBoardMaster::PageId, "page", RaidPageMaster::GetByPK);
  search.Lead(&RaidBoardMaster::CityId, "city", CityMaster::GetByPK);
  search.Lead(&JackLineMaster::SiteId1, "site", JackSiteMaster::GetByPK);
  search.Lead(&JackLineMaster::SiteId2, "site", JackSiteMaster::GetByPK);
  search.Lead(&JackCharacterMaster::CharacterId, "idol", CharacterMaster::GetByPK);
  search.Lead(&JackCharacterMaster::CardId, "card", CardMaster::GetByPK);
  // Serves any table whose rows have RewardType and RewardId. Only items and cards are looked up;
  // a reward of another kind passes whatever its id. checkRewards has a stricter test for its own
  // tables.
  auto expectItems = [&](auto& rows) {
    for (auto& row : rows) {
      bool isThere = row.RewardType == static_cast<int64_t>(RewardType::Item)
        ? ItemMaster::GetByPK(row.RewardId) != nullptr
        : row.RewardType != static_cast<int64_t>(RewardType::Card) || CardMaster::GetByPK(row.RewardId);
      search.Expect(isThere, fmt::format("a reward of kind {} is {}, which there is not", row.RewardType, row.RewardId));
    }
  };
  expectItems(RewardLotteryTableMaster::Load());
  expectItems(RaidPointRewardMaster::Load());
  search.Files<EpliveScenarioMaster>(
    [](auto& row) { return Names{row.GetNaviFileName(), row.GetNaviStandUpIllustFileName(), row.TopChara + "_band.png"}; });
  // The points that open an episode are written in two tables, and both must say the same. No
  // condition counts as 0 points, and of several only the first is compared. With a Border of 500
  // and a condition of 300, the message says that it opens with 300 points, not 500. Rows with
  // ScenarioId 0 belong to no episode and pass.
  for (auto& row : EpliveScenarioMaster::Load()) {
    auto conditions = ReleaseConditionMaster::GetByReleaseTypeAndReleaseId(ReleaseType::Scenario, row.ScenarioId);
    int32_t border = conditions.empty() ? 0 : conditions[0]->ConditionNum;
    search.Expect(row.ScenarioId == 0 || row.Border == border,
      fmt::format("episode {} opens with {} points, not {}", row.ScenarioId, border, row.Border));
  }
  expectItems(VslivePointRewardMaster::Load());
  // addStamps makes up the picture names from the idol's number, character_sd_04_happy.png for
  // idol 4, and takes the sheet from her voice line. Nothing there asks whether the files exist;
  // that happens here.
  search.Files<StampMaster>([](auto& stamp) { return Names{stamp.ImagePath, stamp.Acb + ".acb"}; });
  expectItems(MedleyPointRewardMaster::Load());
  expectItems(GalalivePointRewardMaster::Load());
  expectItems(GalamedleyPointRewardMaster::Load());
  // The name was made by addEnemy from the city's BgImageId, with three digits: 7 becomes
  // bg_007.jpg.
  search.Files<CardBattleEnemyMaster>([](auto& enemy) { return Names{enemy.BgImage}; });
  search.Files<RaidBossPartyMaster>(
    [](auto& party) { return Names{party.BgImageName, party.GetBossFaceFileName(), party.GetBossImageFileName()}; });
  search.Files<RaidBoardMaster>([](auto& board) { return Names{board.GetCharaImageName()}; });
  search.Files<CityMaster>([](auto& city) { return Names{city.GetIconName(), city.GetBgName(false), city.GetBgName(true)}; });
  search.Files<ComboMaster>(
    [](auto& combo) { return Names{fmt::format("combo_{:04}_01.png", combo.ComboId), fmt::format("combo_{:04}_02.png", combo.ComboId)}; });
}

void checkSongs(Search& search) {
  search.Lead(&LiveMusicMaster::ArtistId, "artist", LiveArtistMaster::GetByPK);
  // Credits are kept under the song's own id, so the song's key is what leads there.
  search.Lead(&LiveMusicMaster::MusicId, "credits for", LiveMusicMetaMaster::GetByPK);
  search.Lead(&LiveArtistMemberMaster::CharacterId, "idol", CharacterMaster::GetByPK);
  // Song and difficulty are looked up together: a song that exists is still a fault if it lacks
  // the difficulty that the list names.
  for (auto& row : LiveMusicContentsMaster::Load())
    search.Expect(LiveMusicDifficultyMaster::GetByPK(row.MusicId, row.Difficulty),
      fmt::format("a list names difficulty {} of song {}, which there is not", row.Difficulty, row.MusicId));
  search.Files<LiveMusicMaster>([](auto& song) {
    Names names{song.JacketName(), song.BackgroundName(), song.Acb + ".acb"};
    // A movie is asked for only if the song has that mode, and the same goes for the two files of
    // the SD mode. A song that gains a mode in its table needs the files with it.
    if (song.ExistsMvMode()) names.push_back(song.MovieFileName());
    if (song.ExistsSdMode()) {
      names.push_back(song.MusicIdStr() + ".json");
      names.push_back("skeletonMotion_" + song.MusicIdStr() + ".enc");
    }
    return names;
  });
  search.Files<InstrumentMaster>([](auto& instrument) { return Names{SkeletonFileNames::Motion(instrument.Type, 0)}; });
  search.Lead(&CharacterClientMaster::InstrumentType, "instrument", InstrumentMaster::GetByPK);
  // The song has three digits, the difficulty is written as it is: song 7 at difficulty 3 needs
  // M007_3.bin.enc.
  search.Files<LiveMusicDifficultyMaster>(
    [](auto& chart) { return Names{fmt::format("M{:03}_{}.bin.enc", chart.MusicId, chart.Difficulty)}; });
  search.Files<TotalRateFrameDesignMaster>(
    [](auto& design) { return Names{design.FrameFileName(), design.FrameFlashFileName(), design.StarFileName(), design.InfoFileName()}; });
  // A frame without stars has no picture beneath them, so it asks for none.
  search.Files<TotalRateFrameMaster>([](auto& frame) {
    return frame.StarNum ? Names{TotalRateFrameMaster::GetFrameDesignInfo(frame.TotalRating).StarBaseFileName} : Names();
  });
  search.Files<LiveArtistMaster>(
    [](auto& artist) { return Names{artist.VisualFileName(), artist.LogoFileName(), fmt::format("unit_cutin_{}.png", artist.ArtistId)}; });
}

// What is won, bought and exchanged is there.
void checkRewards(Search& search) {
  // Five kinds of reward are looked up in their own tables. For any other kind the id is not
  // looked at, and the type only has to be above 0, so a forgotten type of 0 is told. The double
  // negation makes a bool of each pointer.
  auto check = [&](const std::string& where, int type, int64_t id) {
    auto kind = static_cast<RewardType>(type);
    bool exists = kind == RewardType::Card ? !!CardMaster::GetByPK(id)
      : kind == RewardType::Item           ? !!ItemMaster::GetByPK(id)
      : kind == RewardType::Honor          ? !!HonorMaster::GetByPK(id)
      : kind == RewardType::Ornament       ? !!AuraOrnamentMaster::GetByPK(id)
      : kind == RewardType::Dress          ? !!LiveDressMaster::GetByPK(id)
                                           : type > 0;
    search.Expect(exists, fmt::format("{}: there is no reward {} of type {}", where, id, type));
  };
  for (auto& row : MissionMaster::Load())
    check(fmt::format("mission {} of category {}", row.MissionId, row.Category), row.RewardType, row.RewardId);
  for (auto& row : LoginBonusDetailMaster::Load())
    check(fmt::format("day {} of login bonus {}", row.BonusDay, row.LoginBonusId), row.RewardType, row.RewardId);
  // Builds the message the game would get for that day, with only the two values of the row, so
  // that the file name comes from the same GetFileName and cannot drift from it.
  search.Files<LoginBonusCoordinateMaster>(
    [](auto& row) { return Names{NetworkModel::LoginBonus{.loginBonusId = row.LoginBonusId, .loginCount = row.BonusDay}.GetFileName()}; });
  for (auto& row : PrizeshopItemMaster::Load()) check(fmt::format("prize {}", row.ShopPrizeId), row.PrizeType, row.PrizeId);
  for (auto& row : AuraRewardMaster::Load())
    check(fmt::format("level {} of idol {}", row.Level, row.CharacterId), static_cast<int>(row.RewardType), row.RewardId);
  // A buff goes through the same test, with EffectType as the kind and EffectKind as the id.
  for (auto& row : BuffMaster::Load()) check("buff " + row.Name, row.EffectType, row.EffectKind);
  search.Lead(&PrizeshopItemMaster::ShopCategory, "item", [](int id) { return id < 0 || ItemMaster::GetByPK(id); });      // or an event
  search.Lead(&ShopDressDetailMaster::DressId, "dress", LiveDressMaster::GetByPK);
  // DetailId means two things: for a set the row that describes it, otherwise the dress itself.
  // Lead knows only one table for a column, so this is asked by hand.
  for (auto& row : ShopDressMaster::Load())
    search.Expect(row.IsSet() ? !!ShopDressDetailMaster::GetByPK(row.DetailId) : !!LiveDressMaster::GetByPK(row.DetailId),
      fmt::format("the dress shop's entry {} leads nowhere", row.ShopDressId));
  search.Files<BuffMaster>([](auto& buff) { return Names{buff.LogoPath, buff.IconPath}; });
  search.Files<AuraPersonalLevelMaster>([](auto& row) {
    Names names;
    for (auto type : {AuraLvBonusType::Atk, AuraLvBonusType::Hp})
      if (row.GetBonus(type) > 0) names.push_back(row.GetIconFileName(type));
    return names;
  });
  // Only a set has a banner of its own.
  search.Files<ShopDressMaster>([](auto& row) { return row.IsSet() ? Names{row.BannerPath} : Names(); });
}

void checkThings(Search& search) {
  search.Files<ItemMaster>([](auto& item) { return Names{item.GetItemFileName(), item.GetSmallIconFileName()}; });
  search.Files<HonorMaster>([](auto& honor) { return Names{HonorMaster::GetFileName(honor.HonorId)}; });
  // Goes from the code to the table: whoever adds an ItemID must add a row with the same value.
  for (auto& id : Engine::EnumOf<ItemID>().Items())
    search.Expect(ItemMaster::GetByPK(id.value), fmt::format("the game knows the item {}, the table does not", id.name));
}

// Reads the stories from their sources again, and so needs the tables' folder and cast, which the
// other checks do without. The first loop must be through before the spoken lines are looked at,
// as it gathers the cues that the stories use.
void checkStories(Search& search, const Tables& tables) {
  std::set<std::string> spoken;
  for (auto& story : ReadStories(tables.world, tables.cast)) {
    // Asked without Files, so a file that two stories need is told for both.
    for (auto& file : story.files) search.Expect(search.exists(file), fmt::format("{}: {} is missing", story.name, file));
    for (auto& voice : story.voices) spoken.insert(voice.name);
  }
  for (auto& line : StoryLines(tables.world)) search.Expect(spoken.contains(line.cue), "no story has the spoken line " + line.text);
  search.Files<ScenarioMaster>([](auto& episode) { return Names{episode.ImgPath, episode.TxtPath}; });
  for (auto& episode : ScenarioMaster::Load())             // each is offered with its voices
    search.Expect(search.exists(episode.VoiceName()),
      episode.VoiceCueName() + ": nobody speaks; give it a line in voices/stories.txt, then pomoro-world --music voices/vo_story");
  // The button and the idol's picture may be left empty; the other two are needed, and an empty
  // one is asked for too.
  search.Files<ScenarioLayerMaster>([](auto& layer) {
    Names names{layer.ImgPath, layer.BgImgPath};
    for (auto& name : {layer.BtnImgPath, layer.CharacterImgPath})
      if (!name.empty()) names.push_back(name);
    return names;
  });
  // A layer is found by category and number together, so an episode whose layer number exists only
  // in another category is told.
  for (auto& episode : ScenarioMaster::Load())
    search.Expect(ScenarioLayerMaster::GetByPK(episode.Category, episode.ParentLayerId), episode.ScenarioName() + " lies in no layer");
  // ConditionId is an episode's id only for the type Scenario; conditions of other types pass
  // unread.
  for (auto& row : ReleaseConditionMaster::Load())
    search.Expect(row.ConditionType != ConditionType::Scenario || ScenarioMaster::GetByPK(row.ConditionId),
      fmt::format("something opens after the episode {}, which there is not", row.ConditionId));
}

}

// Starts with a copy of the faults that the tables carry already and adds its own behind them, so
// an empty result means that neither found any. Apart from the stories, the checks read through
// each type's Load() and not from `tables`; all tables must have been added before this is called.
std::vector<std::string> FindFaults(const Tables& tables, const std::function<bool(const std::string&)>& exists) {
  Search search{tables.faults, exists, {}};
  checkKeys(search);
  checkCards(search);
  checkIdols(search);
  checkSongs(search);
  checkEvents(search);
  checkThings(search);
  checkRewards(search);
  checkStories(search, tables);
  return search.faults;
}

}
