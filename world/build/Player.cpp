// Tables about what a player owns and reaches, and what everybody has on the first day.
#include "device/information/HelpMasters.h"
#include "Letters.h"
#include "foundation/text/NumberExtension.h"
#include "units/UnitPriceMaster.h"
#include "cards/CardMaster.h"
#include "storage/ColorMaster.h"
#include "player/HonorMaster.h"
#include "player/ItemMaster.h"
#include "player/UserLevel.h"
#include "map/ReleaseConditionMaster.h"
#include "server/Songs.h"
#include "server/State.h"
#include "storage/SystemConfigMaster.h"
#include "world/help/HelpPages.h"
#include <fmt/format.h>

namespace World {

static std::string UseOf(const StockCard& card) {
  // Indexed by the card's target, so a SparkleJoker must have a target from 0 to 4. 1 is bronze
  // and 4 is rainbow.
  static constexpr const char* gauges[] = {"", "銅", "銀", "金", "虹"};
  switch (card.role) {
    case LessonRole::SparkleJoker:
      return fmt::format(
        "SPARKLEレッスンで使うと、{}のゲージがのびます。\nゲージが育つたび、上限レベルがひとつ上がります。", gauges[card.target]);
    case LessonRole::SpecialLessonJoker:
      return fmt::format("プラチナのスペシャルレッスンで、{}枚が\nおなじカード1枚の代わりになります。", card.required);
    case LessonRole::None: return "だれも来なかった席で、いっしょにうたってくれます。";
    default: return fmt::format("グループレッスンのおともに。\n一枚で、経験値が{}もらえます。", NumberExtension::ToCommaString(card.exp));
  }
}

void AddPlayerTables(Tables& tables) {
  auto items = tables.Read<ItemMaster>();
  for (auto& item : items) {
    auto thing = std::ranges::find(tables.cast.items, item.ItemId, &Thing::id);
    // An item without an entry among the cast's things stops the build, so no item goes out
    // without a name and description from there.
    if (thing == tables.cast.items.end()) throw std::runtime_error(fmt::format("item {} stands in no table of things", item.ItemId));
    item.ItemName = thing->name;
    item.Description = thing->text;
  }
  tables.Add(items);

  constexpr int overNewYear = 52;                // the round of the events of the odd weeks in which 2027 begins
  std::vector<HonorMaster> honors;
  for (auto& honor : tables.cast.honors) {
    // The number alone decides the kind: 10201 to 10299 are event honors with a place, 10300 to
    // 10400 event honors without one, and those above 10400 are secret. Secret ones fall under
    // Mission, like those up to 10200.
    bool isSecret = honor.id > 10400, isOfEvent = honor.id > 10200 && !isSecret, hasPlace = isOfEvent && honor.id < 10300;
    // "{1}" is ordinary text here and stays in the name as a gap for the place. Honor 10260 has a
    // place and lies above 10250, so it carries the event number, while 10240 has a place but
    // keeps 0.
    honors.push_back({.HonorId = honor.id,
      .Category = static_cast<int32_t>(isOfEvent ? HonorCategory::Event : HonorCategory::Mission),
      .HonorName = honor.name + (hasPlace ? " {1}位" : ""),
      .Description = honor.text,
      .EventNum = hasPlace && honor.id > 10250 ? overNewYear : 0,
      .HonorDecoId = hasPlace,
      .SecretFlg = isSecret,
      .SortOrder = honor.id});
  }
  tables.Add(honors);
  tables.AddWritten<HonorDecoMaster>();

  std::vector<UserLevelMaster> levels;
  for (int level = 1, total = 0; level <= 200; ++level) {
    // Integer division rounds down to whole tens. Level 2 gives 40 + 40 + 2 = 82, so 80, and level
    // 3 gives 40 + 60 + 4 = 104, so 100.
    int necessary = level == 1 ? 0 : (40 + level * 20 + level * level / 2) / 10 * 10;
    // The sum grows while the row is built, so AccumulateExp includes the level's own cost: 80 at
    // level 2, 180 at level 3. Friends grow by one every second level, from 20 to 120 at level
    // 200.
    levels.push_back({.Level = level, .NecessaryExp = necessary, .AccumulateExp = total += necessary, .MaxFriendNum = 20 + level / 2});
  }
  tables.Add(levels);
  auto constants = tables.Read<SystemConfigMaster>();
  // The rows are added to those read from the file, so the written settings stay and the table
  // goes out once, complete.
  for (auto& card : tables.cast.stock)
    constants.push_back({.Type = static_cast<int32_t>(ConfigType::Description), .Id = card.id, .Value = UseOf(card)});
  for (auto* idol : tables.cast.Singers())
    constants.push_back({.Type = static_cast<int32_t>(ConfigType::Description),
      .Id = StarCardOf(idol->id),
      .Value = idol->FirstName() + "のSTAR LESSONで、いっしょに光る。"});
  // Guests that are twins of somebody get no row of their own.
  for (auto& guest : tables.cast.guests)
    if (!guest.twinOf) constants.push_back({.Type = static_cast<int32_t>(ConfigType::DisableAuraCharacter), .Id = guest.id});
  tables.Add(constants);
  tables.AddWritten<ColorMaster>();
  tables.AddWritten<UnitPriceMaster>();
  tables.AddWritten<HelpClientMaster>();
  std::vector<HelpPopupMaster> help;
  for (auto& page : ReadHelpPages(tables.world)) {
    if (page.IsNews() || page.Event()) continue;
    // A row is opened whenever the set differs from that of the last row, so the pages of a set
    // must follow each other or it would get two rows. The doubled braces survive formatting as
    // single ones: set 3 gives "help_popup_3_{0:D2}.png".
    if (help.empty() || help.back().HelpPopupId != page.set)
      help.push_back({.HelpPopupId = page.set, .BaseFileName = fmt::format("help_popup_{}_{{0:D2}}.png", page.set)});
    ++help.back().NumberOfPages;
  }
  tables.Add(help);
  // The table is added even though it has no rows.
  tables.Add(std::vector<CompatibleMaster>());  // nobody has been replaced yet
}

// ---- the first day

namespace {

constexpr int64_t firstDay = 1'796'050'800;     // 2026-12-01 in Japan

// Everybody's first cards, and the stage cards of the idols whom one meets first.
bool isGiven(const Card& card) {
  // These two cards are held back whatever their rarity, so this must come before the rules below.
  if (card.id == CardMaster::ZeroProfileCardID || card.id == 309) return false;
  if (card.rarity == Rarity::Bronze) return true;
  // Idols 1 to 6, 9 and 10 give their Gold cards. Of the twelve, GoldPlus comes from 3, 7 and 11
  // and Platinum from 1, 5 and 9, and other rarities are not given.
  if (card.rarity == Rarity::Gold) return card.idol <= 6 || card.idol == 9 || card.idol == 10;
  return (card.rarity == Rarity::GoldPlus && card.idol % 4 == 3) || (card.rarity == Rarity::Platinum && card.idol % 4 == 1);
}

// The strongest of each idol, three groups of three: the idols of one group of singers sing together.
NetworkModel::UserUnitNetworkModel makeUnit(int id, const std::string& name, const std::vector<int>& idols, const Server::Cards& cards) {
  NetworkModel::UserUnitNetworkModel unit;
  unit.userUnitId = id;
  unit.unitName = name;
  for (size_t place = 0; place < idols.size(); ++place) {
    const NetworkModel::UserCardNetworkModel* best = nullptr;
    for (auto& card : cards.owned) {
      auto row = CardMaster::GetByPK(card.cardId);
      if (row->CharacterId == idols[place] && (!best || row->RarityId > CardMaster::GetByPK(best->cardId)->RarityId)) best = &card;
    }
    auto& slot = unit.unitCardList.emplace_back();
    // Places count from 0, groups and positions from 1: place 4 is the middle of the second group,
    // group 2 and position 2.
    slot.group = static_cast<int64_t>(place / 3) + 1;
    slot.position = static_cast<int64_t>(place % 3) + 1;
    slot.userCardId = best->userCardId;
  }
  return unit;
}

// The cards must already have been dealt, because CountCards works from them for each idol's
// state. Only letters for the start are sent here, dated to the first day.
Server::Idols makeIdols(const Tables& tables, const Server::Cards& cards) {
  Server::Idols idols;
  idols.total.totalLevel = 1;
  for (auto& letter : ReadLetters(tables).list)
    if (letter.occasion == Server::LetterOccasion::Start) idols.mails.push_back(letter.Sent(firstDay));
  for (auto& idol : tables.cast.idols) {
    auto& state = idols.list[idol.id];
    state.characterId = idol.id;
    state.slot = 1;
    state.auraLevel = 1;
    state.auraPoint = state.auraLevelBonusAtk = state.auraLevelBonusHp = state.ornamentBonusAtk = state.ornamentBonusHp = 0;
    Server::CountCards(cards, state);
  }
  return idols;
}

}

// Fills an empty player part by part and returns it as Json. The order matters: units and idols
// are both made from the cards, so the cards come first.
Engine::Json MakeNewPlayer(const Tables& tables) {
  Server::Player player(0, Engine::Json::Map{});
  auto& status = player.Get<NetworkModel::UserStatus>();
  status.userName = "あなた";
  status.level = 1;
  status.charisma = status.maxCharisma = 100;
  status.money = 50'000;
  status.friendPoint = 1'000;
  status.coin = status.freeCoin = 3'000;
  status.costumeTicket = 30;
  status.maxCardNum = 300;
  status.profileCardId = 103;

  auto& cards = player.Get<Server::Cards>();
  // Adding the card's id to the first day gives each card a value of its own, in the order of the
  // ids.
  for (auto& card : tables.cast.cards)
    if (isGiven(card)) cards.Add(card.id, firstDay + card.id).isLocked = ovo::CardUtility::IsAutoLock(card.id);

  // Enough for one favourite, whoever she is; each week brings as much again.
  for (auto [id, count] :
    {std::pair(9001, 20), {9002, 20}, {9003, 20}, {9004, 20}, {9015, 1}, {9021, 20}, {9022, 10}, {9023, 10}, {9024, 5}})
    cards.stock.emplace_back(id, count);
  for (auto& idol : tables.cast.idols) cards.stock.emplace_back(StarCardOf(idol.id), 1);

  auto& units = player.Get<Server::Units>();
  units.units.push_back(makeUnit(1, "いっせーの！", {1, 2, 3, 5, 6, 7, 9, 10, 11}, cards));
  units.units.push_back(makeUnit(2, "サイダー日和", {4, 1, 2, 3, 8, 12, 9, 5, 6}, cards));
  units.units.push_back(makeUnit(3, "夜更けの彗星", {5, 7, 8, 6, 12, 10, 9, 11, 1}, cards));
  using NetworkModel::UnitFlag;
  // The flags are combined bit by bit, so the first unit serves all three purposes at once and the
  // other two keep what they began with.
  units.units[0].unitFlg =
    static_cast<int64_t>(UnitFlag::Battle) | static_cast<int64_t>(UnitFlag::Appeal) | static_cast<int64_t>(UnitFlag::Defense);

  auto& items = player.Get<Server::Items>();
  for (auto [id, count] : {std::pair(3, 5), {4, 10}, {6, 10}, {10, 10}, {14, 10}, {18, 10}, {22, 10}, {43, 5}, {50, 2}, {52, 2}, {69, 10},
         {74, 2}, {75, 3}, {92, 1}, {101, 40}, {102, 40}, {103, 40}, {104, 40}, {105, 40}})
    items.Change(id, count);
  for (int id : {1, 4, 7}) items.dresses.push_back({.dressId = id, .num = 3});
  for (int64_t id : {1, 2, 3, 5, 6}) {
    auto& ornament = items.ornaments.emplace_back();
    ornament.ornamentId = id;
    // Taken after the ornament is added, so the player's own numbers run from 1 to 5. They differ
    // from the ornament ids: ornament 5 is number 4 here.
    ornament.userOrnamentId = std::ssize(items.ornaments);
    ornament.slotPosition = -1;
  }
  items.honors.push_back({.honorId = 10001});

  player.Get<Server::Idols>() = makeIdols(tables, cards);

  auto& locked = player.Get<Server::Songs>().locked;
  // A song can have several conditions, but it is listed once, which is why the list is searched
  // before adding.
  for (auto& condition : ReleaseConditionMaster::Load())
    if (condition.ReleaseType == ReleaseType::Music && !std::ranges::count(locked, condition.ReleaseId))
      locked.push_back(condition.ReleaseId);

  // The text is taken after Update and then parsed again, so the caller gets plain Json that no
  // longer depends on this player.
  player.Update();
  return Engine::Json::ParseAny(player.Text()).value();
}

}
