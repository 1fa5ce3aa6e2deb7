// Units: who stands where, in which dress, and which of them goes out for what.
#include "cards/CardMaster.h"
#include "cards/LiveDressMaster.h"
#include "net/messages/Medley.h"
#include "net/messages/Twins.h"
#include "net/messages/UnitEdit.h"
#include "server/Missions.h"
#include "server/State.h"
#include "units/UnitPriceMaster.h"
#include <set>

namespace Server {

using namespace NetworkModel;

static constexpr UnitFlag roles[]{UnitFlag::Battle, UnitFlag::Appeal, UnitFlag::Defense};

// The reference points into the player's list of units, so it must not be used after a unit has
// been added there.
static UserUnitNetworkModel& UnitOf(Call& call, int64_t id) {
  auto& units = call.State<Units>().units;
  auto found = std::ranges::find(units, id, &UserUnitNetworkModel::userUnitId);
  if (found == units.end()) throw Refusal{UnitIsUnknown};
  return *found;
}

// A role goes from one unit to another; nobody lays it down.
static void TakeRoles(Call& call, UserUnitNetworkModel& unit, int64_t flags) {
  // The bit is cleared in every unit, this one included, and then set in this one, so one unit
  // holds it afterwards. A bit missing from flags changes nothing: asking for Battle alone leaves
  // Appeal and Defense where they are, even if this unit holds them.
  for (auto role : roles)
    if (auto bit = static_cast<int64_t>(role); flags & bit) {
      for (auto& other : call.State<Units>().units) other.unitFlg &= ~bit;
      unit.unitFlg |= bit;
    }
}

// The places of a list whose first entry stands for none; three of them make a group.
static std::vector<UnitCardNetworkModel> Places(Call& call, const std::vector<int64_t>& ids, size_t count, std::set<int64_t>& placed) {
  // Entry 0 is skipped but has to be there: nine places need ten ids.
  if (ids.size() != count + 1) throw Refusal{UnitHasWrongPlaces};
  std::vector<UnitCardNetworkModel> places;
  for (size_t i = 0; i < count; ++i) {
    auto id = ids[i + 1];
    // An id of 0 leaves the place empty and skips both checks, so there may be several. The caller
    // owns placed, and by passing the same set again it forbids a card across several lists.
    if (id && !call.State<Cards>().Find(id)) throw Refusal{UnitHasUnknownCard};
    if (id && !placed.insert(id).second) throw Refusal{UnitHasCardTwice};
    auto& place = places.emplace_back();
    // Index 7 gives group 3, position 2.
    place.group = static_cast<int64_t>(i / 3) + 1;
    place.position = static_cast<int64_t>(i % 3) + 1;
    place.userCardId = id;
  }
  return places;
}

OPERATION(ResUnitEditResult) {
  auto& unit = UnitOf(call, asked.userUnitId);
  std::set<int64_t> placed;
  // Places refuses a bad list before anything in the unit has changed.
  auto places = Places(call, asked.position, 9, placed);
  std::set<int64_t> before;                       // who changes places is no new face
  // The old cards have to be gathered before the new places are moved in below.
  for (auto& place : unit.unitCardList)
    if (place.userCardId) before.insert(place.userCardId);
  if (placed != before) ++call.State<Deeds>().unitChanges;
  unit.unitCardList = std::move(places);
  // If Written gives back an empty name, the unit keeps its old one.
  if (auto name = Written(asked.unitName, 20); !name.empty()) unit.unitName = name;
  TakeRoles(call, unit, asked.unitFlg);
  answer.userUnit = unit;
  // All units are looked through, since a role may lie with a unit that was not edited, and one
  // unit may hold several.
  for (auto& one : call.State<Units>().units) {
    if (one.IsBattle()) answer.mainUnitId = one.userUnitId;
    if (one.IsAppeal()) answer.appealUnitId = one.userUnitId;
    if (one.IsDefense()) answer.defenseUnitId = one.userUnitId;
  }
}

OPERATION(ResMainUnitChange) { TakeRoles(call, UnitOf(call, asked.userUnitId), static_cast<int64_t>(UnitFlag::Battle)); }

OPERATION(ResAddUnit) {
  auto& units = call.State<Units>().units;
  // The price is looked up by how many units there will be: a player with two asks for row 3.
  // Where the table has no row, no more can be had.
  auto price = UnitPriceMaster::GetByPK(static_cast<int64_t>(units.size()) + 1);
  if (!price) throw Refusal{NoMoreUnits};
  Pay(call, RewardType::ZenithCoin, 0, price->Price);
  UserUnitNetworkModel unit;
  // One more than the highest number in use, not the count, so that no number is given twice:
  // after 1 and 4 comes 5. The increment happens in the next line, while the name is put together.
  for (auto& other : units) unit.userUnitId = std::max(unit.userUnitId, other.userUnitId);
  unit.unitName = "ユニット" + std::to_string(++unit.userUnitId);
  // Nine empty places, numbered as Places numbers them.
  for (int i = 0; i < 9; ++i) {
    auto& place = unit.unitCardList.emplace_back();
    place.group = i / 3 + 1;
    place.position = i % 3 + 1;
  }
  answer.userUnit = units.emplace_back(std::move(unit));
  auto& status = call.State<UserStatus>();
  answer.userStatus = UserStatusForZenithCoinMain{.coin = status.coin, .freeCoin = status.freeCoin};
}

OPERATION(ResUnitDress) {
  auto& unit = UnitOf(call, asked.userUnitId);
  auto &characters = asked.characterIds, &dresses = asked.dressIds;
  // As with the cards, entry 0 stands for none, so thirteen entries are twelve places.
  if (characters.size() != dresses.size() || characters.size() > 13) throw Refusal{StageHasWrongPlaces};
  std::map<int64_t, int64_t> worn;
  unit.characterDressList.clear();
  for (size_t i = 1; i < characters.size(); ++i) {
    // worn counts how often each dress has come up so far. With two of a dress owned, its third
    // place is refused; a dress id of 0 is not counted.
    if (dresses[i] && ++worn[dresses[i]] > Owned(call, RewardType::Dress, dresses[i])) throw Refusal{NotEnoughDresses};
    // The sub id is set for Twins at any position but firstTwinPosition, which tells the two
    // apart.
    unit.characterDressList.push_back({.characterId = characters[i],
      .characterSubId = characters[i] == Twins && static_cast<int64_t>(i) != asked.firstTwinPosition,
      .position = static_cast<int64_t>(i),
      .dressId = dresses[i]});
  }
  answer.characterDressList = unit.characterDressList;
}

// ---- medleys: three teams of twelve

OPERATION(ResMedleyUnitEdit) {
  UserMedleyUnitNetworkModel unit;
  // One set for all three teams: a card may stand in only one of the 36 places. The old medley is
  // replaced at the end, so a refused list leaves it as it was.
  std::set<int64_t> placed;
  int32_t number = 0;
  for (auto ids : {&asked.atkPositions, &asked.tensionPositions, &asked.skillPositions})
    unit.teamList[++number].unitCardList = Places(call, *ids, 12, placed);
  answer.userMedleyUnitList = {unit};
  call.State<Units>().medley = answer.userMedleyUnitList;
}

static OtherMedleyUnitNetworkModel SeenByOthers(const UserMedleyUnitNetworkModel& unit, Cards& cards) {
  OtherMedleyUnitNetworkModel seen;
  for (auto& [number, team] : unit.teamList)
    for (auto& place : team.unitCardList) {
      auto& shown = seen.teamList[number].unitCardList.emplace_back();
      // Only the part that both kinds of place share is copied. The card itself is added if it is
      // found, so an empty place goes out without one.
      static_cast<UnitCardNetworkModel&>(shown) = place;
      if (auto card = cards.Find(place.userCardId)) shown.userCard = *card;
    }
  return seen;
}

// Players of the computer's have a team that follows from their number.
static OtherMedleyUnitNetworkModel Invented(int64_t userId) {
  OtherMedleyUnitNetworkModel unit;
  auto cards =
    CardMaster::FindAll([](auto& card) { return card.CharacterId > 0 && !card.IsStock() && card.CardId != CardMaster::ZeroProfileCardID; });
  // The walk starts at the player's number and takes every fifth card, going round at the end, so
  // the same number gives the same team while the list of cards stays the same. Number 7 begins
  // with cards 7, 12 and 17, and its second team with 67, as long as the list is that long.
  auto next = static_cast<size_t>(userId);
  for (int32_t team = 1; team <= 3 && !cards.empty(); ++team)
    for (int i = 0; i < 12; ++i, next += 5) {
      auto& card = *cards[next % cards.size()];
      auto& place = unit.teamList[team].unitCardList.emplace_back();
      place.group = i / 3 + 1;
      place.position = i % 3 + 1;
      // team * 12 + i runs from 12 to 47, below 100, so these ids differ between places and
      // between players: number 7 has 712 to 747.
      place.userCardId = userId * 100 + team * 12 + i;
      auto& shown = place.userCard.emplace();
      shown.userCardId = place.userCardId;
      shown.cardId = card.CardId;
      shown.level = card.MaxLevel;
      // The experience is set to match the highest level, which the card is shown with.
      if (auto level = CardLevelMaster::GetByPK(card.MaxLevel, card.RarityId)) shown.exp = level->AccumulateExp;
    }
  return unit;
}

OPERATION(ResMedleyUnit) {
  // Numbers below 1 stop here, before Invented turns the number into an index. A player who is
  // found but has set no medley yields an empty list, not an invented one.
  if (asked.userId <= 0) throw Refusal{UserIsUnknown};
  auto player = call.server.players.Find(asked.userId);
  if (!player) answer.userMedleyUnitList.push_back(Invented(asked.userId));
  else if (auto& units = player->Get<Units>().medley)
    for (auto& unit : *units) answer.userMedleyUnitList.push_back(SeenByOthers(unit, player->Get<Cards>()));
}

}
