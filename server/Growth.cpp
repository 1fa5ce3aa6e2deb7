/*
 * Works out how far the player has come with her idols, and lets the idols of a unit grow after a
 * live or a battle. For counting, the stored idols are copied and the copy is filled from cards,
 * dresses, letters and episodes. For growth, GrowInLive or GrowInBattle chooses the unit, Grow
 * passes its cards first to GrowIntimacy and then to GrowAura, and TellOfGrowth comes last because
 * it reads what these two left in the answer. Points and levels are written to the call's state
 * and told in the answer side by side. The answer's acquisition must be there beforehand, since it
 * is dereferenced here without being created.
 */
#include "Growth.h"
#include "Letters.h"
#include "Presents.h"
#include "Stories.h"
#include "cards/AuraLevelMasters.h"
#include "cards/CardGrowthMasters.h"
#include "cards/CardMaster.h"
#include "cards/CardRarityMaster.h"
#include "cards/LiveDressMaster.h"
#include "idols/characters/AuraRewardMaster.h"
#include "map/ReleaseConditionMaster.h"
#include "storage/SystemConfigMaster.h"
#include <algorithm>

namespace Server {

using namespace NetworkModel;

// Intimacy points for one card at rate 1. GrowIntimacy spreads them over the card's gauges instead
// of giving them to each.
static constexpr int64_t intimacyALive = 2;
static constexpr int32_t pointsOfLeaders = 30, pointsOfOthers = 20, levelsForASlot = 10;

// ---- how far the player has come

// The last gauge that this card has, once it is full. Cards of a group share theirs; only an S card needs the second one.
static const IntimateGaugeMaster* FullGauge(const Cards& cards, const CardMaster& card) {
  auto gauges = IntimateRarityMaster::GetIntimateGaugeMastersByRarity(card.RarityId);
  if (!card.HasIntimateGauge() || gauges.empty()) return nullptr;
  // Relies on the order of the list: the last gauge decides for a special rarity, the first for
  // all others. front and back need the check for an empty list above.
  auto gauge = card.RarityMaster() && card.RarityMaster()->IsSpecial() ? gauges.back() : gauges.front();
  auto bond = std::ranges::find(cards.intimates, card.GroupId, &IntimateNetworkModel::cardGroupId);
  if (!gauge || bond == cards.intimates.end()) return nullptr;
  auto now = std::ranges::find(bond->intimateGaugeList, gauge->Id, &IntimateGaugeNetworkModel::intimateGaugeId);
  return now != bond->intimateGaugeList.end() && now->intimatePoint >= gauge->MaxIntimatePoint ? gauge : nullptr;
}

// Both counters are set to 0 first because ++* needs a value in them. Cards are counted one by
// one, but reached is keyed by group and gauge: two cards of a group that share one full gauge add
// 2 to the achieved count and leave a single entry in the map.
static void CountIntimacy(const Cards& cards, CharacterNetworkModel& idol) {
  idol.intimateMaxCounts = idol.achievedIntimateMaxCounts = 0;
  auto& reached = idol.achievedIntimateMaxList.emplace();
  for (auto card : CardMaster::AllBy<&CardMaster::CharacterId>(idol.characterId)) {
    if (card->CardId == CardMaster::ZeroProfileCardID || !card->HasIntimateGauge() ||
      IntimateRarityMaster::GetIntimateGaugeMastersByRarity(card->RarityId).empty())
      continue;
    ++*idol.intimateMaxCounts;
    auto gauge = FullGauge(cards, *card);
    if (!gauge) continue;
    ++*idol.achievedIntimateMaxCounts;
    reached[card->GroupId][gauge->Id] = gauge->MaxIntimatePoint;
  }
}

static void CountDresses(const Items& items, CharacterNetworkModel& idol) {
  idol.fitDresses = 0;
  auto& own = idol.acquiredFitDressIds.emplace();
  for (auto& dress : LiveDressMaster::Load()) {
    auto fit = dress.FitMaster();
    // A dress without an id or without a fit entry is left out of both counts, so what is owned
    // cannot exceed what exists.
    if (!dress.DressId || !fit || !std::ranges::count(fit->CharacterIds, idol.characterId)) continue;
    ++*idol.fitDresses;
    auto held = std::ranges::find(items.dresses, dress.DressId, &UserDress::dressId);
    if (held != items.dresses.end() && held->num > 0) own.push_back(dress.DressId);
  }
  idol.acquiredFitDresses = static_cast<int32_t>(own.size());
}

static void CountLetters(const Idols& idols, CharacterNetworkModel& idol) {
  idol.acquiredMails = idol.newAcquiredMails = 0;
  for (auto& mail : idols.mails) {
    if (mail.characterId != idol.characterId) continue;
    ++*idol.acquiredMails;
    *idol.newAcquiredMails += mail.unread;
  }
  // The stored number may be higher than the letters held now, and then it stays: 5 stored and 3
  // held gives 5, 5 stored and 6 held gives 6.
  idol.mails = std::max(idol.mails.value_or(0), *idol.acquiredMails);
}

// A card that has no master any more still counts; only those known to be stock are left out.
int64_t CountKinds(const Cards& cards) {
  return std::ranges::count_if(cards.acquired, [](auto& met) {
    auto card = CardMaster::GetByPK(met.first);
    return !card || !card->IsStock();
  });
}

Engine::OrderedMap<int32_t, CharacterNetworkModel> CountIdols(Call& call) {
  // Has to come before the counting, so that letters arriving now are already in the numbers.
  BringLetters(call);
  auto& idols = call.State<Idols>();
  // Guests come to everybody, whenever she began.
  for (auto& idol : CharacterMaster::Load()) {
    if (idol.ExistsAuraIdol()) continue;
    auto& guest = idols.list[idol.CharacterId];
    guest.characterId = idol.CharacterId;
    guest.isLock = true;                        // stands behind those who have a level
  }
  // A copy, so the counts below stay out of the stored state. It is taken after the guests were
  // added, or they would be missing from the result.
  auto counted = idols.list;
  for (auto& [id, idol] : counted) {
    CountCards(call.State<Cards>(), idol);
    CountIntimacy(call.State<Cards>(), idol);
    CountDresses(call.State<Items>(), idol);
    CountLetters(idols, idol);
  }
  CountEpisodes(call.State<Stories>(), counted);
  return counted;
}

// ---- after a live or a battle

// Who is as close as can be tells more of herself, at once to whoever knows what came before.
static void OpenFriendsEpisode(Call& call, const CardMaster& card, IntimateRewardNetworkModel& told, Acquisition& gains) {
  // Asks for the gauge that the episode's own card needs, which may differ from the one just
  // filled: with an S card of the same group, filling the first gauge is not enough. FullGauge
  // reads the state, so the new points must be stored before this runs.
  auto isDue = [&](auto& episode) {
    auto other = episode.friendCard ? CardMaster::GetByPK(episode.friendCard) : nullptr;
    return other && other->GroupId == card.GroupId && FullGauge(call.State<Cards>(), *other);
  };
  for (auto id : OpenEpisodes(call, gains, isDue))
    if (call.State<Stories>().CanReadOnWith(id))
      told.getRewardList.push_back({.rewardType = static_cast<int64_t>(RewardType::Episode), .rewardId = id, .rewardNum = 1});
}

// One gauge after the other. Cards of a group share them; only an S card shows the second one.
static void GrowIntimacy(Call& call, const CardMaster& card, int64_t points, IntimateRewardNetworkModel& told, Acquisition& gains) {
  auto gauges = IntimateRarityMaster::GetIntimateGaugeMastersByRarity(card.RarityId);
  if (!card.HasIntimateGauge() || gauges.empty()) return;
  // Shortens the local list to the first gauge. On an empty list resize would add a null entry
  // instead, hence the return above.
  if (auto rarity = card.RarityMaster(); !rarity || !rarity->IsSpecial()) gauges.resize(1);
  auto& all = call.State<Cards>().intimates;
  auto known = std::ranges::find(all, card.GroupId, &IntimateNetworkModel::cardGroupId);
  // The first growth of any card in the group creates the shared entry, which the other cards of
  // the group then find.
  auto& bond = known == all.end() ? all.emplace_back(IntimateNetworkModel{.cardGroupId = card.GroupId}) : *known;
  for (auto* gauge : gauges) {
    if (!gauge) continue;
    auto found = std::ranges::find(bond.intimateGaugeList, gauge->Id, &IntimateGaugeNetworkModel::intimateGaugeId);
    auto& now = found == bond.intimateGaugeList.end()
      ? bond.intimateGaugeList.emplace_back(IntimateGaugeNetworkModel{.intimateGaugeId = gauge->Id})
      : *found;
    // Added even when no points are left for this gauge; before and after are then equal.
    auto& change = told.intimatePointList.emplace_back();
    change.intimateGaugeId = gauge->Id;
    change.beforeIntimatePoint = static_cast<int32_t>(now.intimatePoint);
    // Takes what still fits and leaves the rest to the next gauge: at 99 of 100 with 2 points, 1
    // goes in here and 1 is carried on. A gauge above its maximum takes 0. points must not be
    // negative, because clamp needs its upper bound to be at least the lower one.
    auto more = std::clamp<int64_t>(gauge->MaxIntimatePoint - now.intimatePoint, 0, points);
    points -= more;
    now.intimatePoint += more;
    change.intimatePoint = now.intimatePoint;
    // A gauge that was full before has more == 0 and stops here, so its reward comes once, in the
    // call that fills it.
    if (more == 0 || now.intimatePoint < gauge->MaxIntimatePoint) continue;
    told.getRewardList.push_back({.rewardType = gauge->RewardType, .rewardId = gauge->RewardId, .rewardNum = gauge->RewardNum});
    GiveOrSend(call, static_cast<RewardType>(gauge->RewardType), gauge->RewardId, gauge->RewardNum, gains,
      "「" + card.CardName + "」の親密度がMAXになったお祝いです。");
    OpenFriendsEpisode(call, card, told, gains);
  }
}

// `who` 0: the player's own level over all idols. Letters find their way by themselves; episodes are told of later, even to those
// who are in a hurry.
static void RewardLevel(
  Call& call, int64_t who, int64_t level, const std::string& reason, ResultAuraStatusNetworkModel& told, Acquisition& gains) {
  for (auto* reward : AuraRewardMaster::AllBy<&AuraRewardMaster::CharacterId>(who)) {
    auto type = static_cast<RewardType>(reward->RewardType);
    // Matches this exact level, so a caller that passes several levels has to call once for every
    // one of them.
    if (reward->Level != level || type == RewardType::Episode) continue;
    told.rewardList.push_back({.rewardType = reward->RewardType, .rewardId = reward->RewardId, .rewardNum = reward->RewardNum});
    if (type != RewardType::Mail) GiveOrSend(call, type, reward->RewardId, reward->RewardNum, gains, reason);
  }
}

static void GrowAura(Call& call, const CardMaster& card, int32_t points, ResultAuraStatusNetworkModel& told, Acquisition& gains) {
  auto& idols = call.State<Idols>();
  auto found = idols.list.find(card.CharacterId);
  // An idol who is not in the list or has no level group gains nothing, and her points do not
  // reach the player's total either.
  if (found == idols.list.end() || !AuraPersonalLevelGroupMaster::GetByCharacterId(card.CharacterId)) return;
  auto& idol = found->second;
  auto level = std::max(idol.auraLevel.value_or(1), 1), total = idol.auraPoint.value_or(0) + points;
  // total is everything she has ever gathered, compared with the accumulated need of the next
  // level. If level 2 needed 50 and level 3 needed 120, a total of 130 would pass both in one
  // call, with bonus and rewards for each. The loop also ends where no further level is defined.
  for (auto next = AuraPersonalLevelMaster::GetByLevelAndCharacterId(level + 1, card.CharacterId); next && total >= next->AccumulateExp();
    next = AuraPersonalLevelMaster::GetByLevelAndCharacterId(level + 1, card.CharacterId)) {
    ++level;
    idol.auraLevelBonusAtk = idol.auraLevelBonusAtk.value_or(0) + next->Atk;
    idol.auraLevelBonusHp = idol.auraLevelBonusHp.value_or(0) + next->Hp;
    RewardLevel(call, CompatibleMaster::ConvertToOriginalId(card.CharacterId), level, "アイドルのきらめきレベルが上がったごほうびです。",
      told, gains);
  }
  auto mostSlots = ConfigDefinitionExtension::GetValue(ConfigDefinition::MaxOrnamentSlotNum);
  // Level 9 gives 1 slot, level 10 gives 2 and level 25 gives 3, up to the configured most. The
  // outer max keeps slots she already has.
  idol.slot = std::max(idol.slot, std::min(1 + level / levelsForASlot, mostSlots));
  idol.auraLevel = level;
  idol.auraPoint = total;
  // A copy, so it must follow the assignments above. When two cards of a unit belong to the same
  // idol, the second overwrites the entry and the answer ends with her latest state.
  told.characters[card.CharacterId] = idol;

  auto& all = idols.total;
  all.totalPoint += points;
  all.totalLevel = std::max(all.totalLevel, 1);
  // The level rises inside the argument of RewardLevel, so going from 4 to 5 gives the rewards of
  // 5, and the condition is then tested against 6.
  while (all.totalLevel < AuraTotalLevelMaster::GetMaxLevel() &&
    all.totalPoint >= AuraTotalLevelMaster::GetTotalNecessaryExp(all.totalLevel + 1))
    RewardLevel(call, AuraRewardMaster::TotalId, ++all.totalLevel, "みんなのきらめきレベルが上がったごほうびです。", told, gains);
}

// Who has come so far, or so close, tells more of herself.
template<class Answer> static void OpenHerEpisodes(Call& call, Answer& answer) {
  auto isDue = [&](auto& episode) {
    // An episode tied to a known card depends on that card's gauge alone; the idol's level is not
    // looked at.
    if (auto card = episode.friendCard ? CardMaster::GetByPK(episode.friendCard) : nullptr)
      return FullGauge(call.State<Cards>(), *card) != nullptr;
    // Looks among the idols who grew in this answer, so for the others a level reached earlier
    // opens nothing here.
    auto idol = answer.aura->characters.find(episode.idol);
    return idol != answer.aura->characters.end() && idol->second.auraLevel.value_or(0) >= episode.level;
  };
  OfferEpisodes(call, *answer.acquisition, answer.featureReleases, isDue);
}

template<class Unit, class Answer> static void Grow(Call& call, const Unit& unit, int32_t team, int64_t rate, Answer& answer) {
  for (auto& place : unit.ActiveList()) {
    auto owned = FindCard(call, place.userCardId);
    auto card = owned ? CardMaster::GetByPK(owned->cardId) : nullptr;
    if (!card) continue;
    auto& told = answer.intimate.emplace_back();
    told.team = team;
    told.group = static_cast<int32_t>(place.group);
    told.position = static_cast<int32_t>(place.position);
    told.userCardId = place.userCardId;
    GrowIntimacy(call, *card, intimacyALive * rate, told, *answer.acquisition);
    // At rate 3, position 1 earns 90 points and any other position 60.
    auto points = static_cast<int32_t>((place.position == 1 ? pointsOfLeaders : pointsOfOthers) * rate);
    GrowAura(call, *card, points, *answer.aura, *answer.acquisition);
  }
}

template<class Answer> static void TellOfGrowth(Call& call, Answer& answer) {
  answer.aura->user = call.State<Idols>().total;
  OpenHerEpisodes(call, answer);
  using Screen = decltype(answer.transition)::value_type;      // after a live or a battle
  // The order of these two lines is the order of the screens in the answer. If no card was found,
  // neither is added.
  if (!answer.intimate.empty()) answer.transition.push_back(Screen::Intimate);
  if (!answer.aura->characters.empty()) answer.transition.push_back(Screen::AuraStatus);
}

// A unit found by its id is told as team -1, medley teams by their own number. An unknown id other
// than 0 lets nobody grow, but the answer still gets its aura part with the player's totals.
void GrowInLive(Call& call, int64_t unitId, int64_t rate, ResLiveResult& answer) {
  // Grow and TellOfGrowth dereference aura, so it has to exist before either runs.
  answer.aura.emplace();
  auto& units = call.State<Units>();
  if (auto unit = std::ranges::find(units.units, unitId, &UserUnitNetworkModel::userUnitId); unit != units.units.end())
    Grow(call, *unit, -1, rate, answer);
  else if (!unitId && units.medley && !units.medley->empty())
    for (auto& [number, team] : units.medley->front().teamList) Grow(call, team, number, rate, answer);
  TellOfGrowth(call, answer);
}

void GrowInBattle(Call& call, ResCardBattleResult& answer) {
  answer.aura.emplace();
  auto& units = call.State<Units>().units;
  // Takes the first battle unit at the fixed rate 1, so a card gets at most 2 points of intimacy
  // and 30 or 20 for its idol's level.
  if (auto unit = std::ranges::find_if(units, &UserUnitNetworkModel::IsBattle); unit != units.end()) Grow(call, *unit, -1, 1, answer);
  TellOfGrowth(call, answer);
}

}
