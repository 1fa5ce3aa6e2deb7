// Lessons: what they use up, and what becomes of the card. Only cards of the main roster take part.
#include "cards/UserCard.h"
#include "net/messages/Lesson.h"
#include "player/ProduceItems.h"
#include "server/State.h"

namespace Server {

using namespace NetworkModel;

// Finds the card to be taught and returns a reference to it, not a copy, so changes go straight to
// the owned card. As it also demands a master row, callers use CardMaster::GetByPK(card.cardId)
// without a null check of their own.
static UserCardNetworkModel& Student(Call& call, int64_t userCardId) {
  auto card = call.State<Cards>().Find(userCardId);
  if (!card || !CardMaster::GetByPK(card->cardId)) throw Refusal{PupilIsMissing};
  return *card;
}

// The stock cards of the request, paid for.
static const std::vector<UserStockCardRequestData>& UseStock(Call& call, const UserStockCardRequestParameter& sent, CardRole role) {
  // An empty list is refused here, which lets ResLessonEvolution read the first entry without
  // asking.
  if (sent.userStockCardList.empty()) throw Refusal{LessonNeedsCards};
  for (auto& used : sent.userStockCardList) {
    auto card = CardMaster::GetByPK(used.cardId);
    // The card must be a stock card of exactly the role this lesson takes, and the number must be
    // positive. Entries are checked and paid one after the other, so a card listed twice is paid
    // for twice.
    if (!card || !card->IsStock() || card->Role != static_cast<int32_t>(role) || used.useNum <= 0) throw Refusal{CardIsNoMaterial};
    Pay(call, RewardType::Card, used.cardId, used.useNum);
  }
  return sent.userStockCardList;
}

// Experience beyond the highest level that is open is lost.
static void Settle(UserCardNetworkModel& card) {
  // The level is not counted here: the card's own model works out both numbers from the
  // experience, and they are written back.
  Card::UserCard seen(card);
  card.exp = seen.BasicStatusModel().AccumulateExp;
  card.level = seen.BasicStatusModel().Level;
}

OPERATION(ResLessonLevel) {
  auto& card = Student(call, asked.baseUserCardId);
  // Asked before UseStock, so that a card at its highest level uses up nothing.
  if (Card::UserCard(card).IsLevelMax()) throw Refusal{LevelIsFull};
  for (auto& used : UseStock(call, asked.useUserStockCardInfo, CardRole::GroupLessonJoker)) {
    auto row = CardStockMaster::GetByPK(CardRole::GroupLessonJoker, static_cast<int32_t>(used.cardId), 0);
    if (!row) throw Refusal{CardIsNoMaterial};
    // Experience is only summed here; two cards of 500 add 1000. Settle corrects the level and any
    // excess once, after the last entry.
    card.exp += row->Exp * used.useNum;
  }
  Settle(card);
  answer.userCard = card;
}

OPERATION(ResLessonSparkle) {
  auto& card = Student(call, asked.baseUserCardId);
  // The materials that fit depend on the rarity of the card being taught, so a sparkle card for
  // another rarity is refused below.
  auto rows = ovo::StockCardUtility::GetIdolSparkleMaterialCardList(CardMaster::GetByPK(card.cardId)->Rarity());
  for (auto& used : UseStock(call, asked.useUserStockCardInfo, CardRole::SparkleJoker)) {
    auto row = std::ranges::find(rows, used.cardId, &CardStockMaster::CardId);
    if (row == rows.end()) throw Refusal{CardIsNoMaterial};
    // Gauges count from 1 and the list from 0. For gauge 3 a list of one entry grows to three, and
    // index 2 is used.
    auto gauge = static_cast<size_t>((*row)->Target);
    if (card.sparkleExpList.size() < gauge) card.sparkleExpList.resize(gauge);
    // Taken after the resize, which may move the elements and leave an earlier reference dangling.
    auto& exp = card.sparkleExpList[gauge - 1];
    Card::UserCard seen(card);
    auto full = seen.SparkleModel().SparkleLevelModelMap.at(static_cast<SparkleGaugeId>(gauge))->MaxAccumulateSparkleExp;
    // A gauge that is already full refuses the entry, while one that fills up loses the excess: 90
    // of 100 plus 30 gives 100.
    if (exp >= full) throw Refusal{SparkleIsFull};
    exp = std::min(exp + (*row)->Exp * used.useNum, full);
  }
  answer.userCard = card;
}

// The card becomes another one and stays the same: its id, its experience, its places in units.
OPERATION(ResLessonEvolution) {
  auto& card = Student(call, asked.baseUserCardId);
  // Kept by value because erasing the partner below can shift the cards, after which the reference
  // may mean another one.
  auto id = card.userCardId;
  auto evolution = EvolutionMaster::GetByBaseCardId(card.cardId);
  if (!evolution) throw Refusal{CardCannotEvolve};
  if (asked.useUserStockCardInfo) {
    auto& used = UseStock(call, *asked.useUserStockCardInfo, CardRole::SpecialLessonJoker);
    auto rows = ovo::StockCardUtility::GetSpecialLessonMaterialCardList(card.cardId);
    auto row = std::ranges::find(rows, used.front().cardId, &CardStockMaster::CardId);
    // Exactly one kind of card in exactly the required number; more is refused as well as less.
    if (used.size() != 1 || row == rows.end() || (*row)->Required != used.front().useNum) throw Refusal{CardIsNoMaterial};
  } else {
    auto partners = asked.useUserCardId.value_or(std::vector<int64_t>());
    // One partner, and not the card itself, which would otherwise be erased by its own evolution.
    // A missing list counts as an empty one.
    auto partner = partners.size() == 1 && partners[0] != id ? call.State<Cards>().Find(partners[0]) : nullptr;
    if (!partner || partner->cardId != evolution->MaterialCardId) throw Refusal{PartnerIsMissing};
    if (partner->isLocked) throw Refusal{PartnerIsLocked};
    // Done while the partner is still among the owned cards; the next line removes it.
    LeaveUnits(call, partners[0]);
    std::erase_if(call.State<Cards>().owned, [&](auto& owned) { return owned.userCardId == partners[0]; });
  }
  auto& evolved = *call.State<Cards>().Find(id);               // the list may have moved up
  evolved.cardId = evolution->EvolutionCardId;
  evolved.surfaceCardId.reset();
  // Must follow the change of cardId, so that level and experience are worked out for the evolved
  // card.
  Settle(evolved);
  Acquire(call, evolved.cardId, answer.acquisition.emplace());
  answer.userCard = evolved;
}

// Returns the points of a gauge and adds an entry if there is none yet. The reference holds until
// the next insertion into the list.
static int64_t& PointsIn(PotentialNetworkModel& potential, int64_t gaugeId) {
  auto gauge = std::ranges::find(potential.potentialList, gaugeId, &PotentialGaugeNetworkModel::gaugeId);
  if (gauge == potential.potentialList.end()) gauge = potential.potentialList.insert(gauge, {.gaugeId = gaugeId});
  return gauge->potential;
}

// Raises the gauge, up to its end. A full one takes nothing more.
static void Raise(PotentialNetworkModel& potential, int64_t gaugeId, int64_t gained) {
  // The gauge must have a master row, which ResLessonPotential checks before it calls.
  auto full = CardPotentialGaugeMaster::GetByPK(gaugeId)->NecessaryPoint;
  auto& points = PointsIn(potential, gaugeId);
  if (points >= full) throw Refusal{PotentialIsFull};
  points = std::min<int64_t>(points + gained, full);
}

// Brings the star gauges of all cards in the group to the same value, the highest among them: 0
// and 100 become 100 and 100. If none has points, no entries are added.
void ShareStar(PotentialNetworkModel& potential) {
  std::set<int64_t> stars;
  for (auto card : CardMaster::AllBy<&CardMaster::GroupId>(potential.cardGroupId))
    for (auto content : CardPotentialContentMaster::GetByCardId(card->CardId))
      if (content->GaugeType() == PotentialGaugeType::StarRarity) stars.insert(content->GaugeId);
  int64_t points = 0;
  for (auto& gauge : potential.potentialList)
    if (stars.contains(gauge.gaugeId)) points = std::max(points, gauge.potential);
  if (points > 0)
    for (auto star : stars) PointsIn(potential, star) = points;
}

OPERATION(ResLessonPotential) {
  auto& card = Student(call, asked.userCardId);
  if (asked.consumeInfo.consumeInfo.empty()) throw Refusal{LessonNeedsItems};
  auto& potential = PotentialOf(call, card.cardId);
  Acquisition paid;
  for (auto& used : asked.consumeInfo.consumeInfo) {
    auto content = CardPotentialContentMaster::GetByPK(card.cardId, used.gaugeId);
    if (!content || !CardPotentialGaugeMaster::GetByPK(used.gaugeId) || used.useNum <= 0) throw Refusal{PotentialIsUnknown};
    if (content->GaugeType() != PotentialGaugeType::StarRarity) {
      // Each gauge has its own list of items. A request without an item looks for id 0 and is
      // refused unless the list has it.
      auto items = ovo::Idol::ItemProduceLessonUtility::GetProduceItemList(card.cardId, used.gaugeId);
      auto item = std::ranges::find(items, used.itemId.value_or(0), &ItemMaster::ItemId);
      if (item == items.end()) throw Refusal{ItemIsNoMaterial};
      Pay(call, RewardType::Item, (*item)->ItemId, used.useNum, &paid);
      Raise(potential, used.gaugeId, (*item)->Effect * used.useNum);
      continue;
    }
    // The star lesson: one partner, the lesson's ticket and money, once everything else has been reached.
    auto master = CardMaster::GetByPK(card.cardId);
    auto partner = CardStockMaster::GetStarLessonCard(master->Rarity(), master->CharacterId);
    if (!partner || used.cardId != partner->CardId || used.useNum != partner->Required) throw Refusal{StarPartnerIsWrong};
    // Built anew for each entry, so gauges filled earlier in the same request already count
    // towards the condition below.
    Card::UserCard seen(card, potential, false);
    if (!seen.IsBreakLevelMax() ||
      !std::ranges::all_of(seen.PotentialModel().ItemProducePotentialList(), &ovo::Idol::PotentialGaugeModel::IsMaxCurrentPotential))
      throw Refusal{StarLessonIsLocked};
    Pay(call, RewardType::Card, partner->CardId, partner->Required);
    for (auto cost : CardPotentialResourceMaster::GetAllByGaugeId(used.gaugeId))
      Pay(call, static_cast<RewardType>(cost->ResourceType), cost->ResourceId, cost->ResourceNum, &paid);
    // The gain is the whole length of the gauge, so one star lesson fills it. A star gauge that is
    // full already is refused by Raise.
    Raise(potential, used.gaugeId, CardPotentialGaugeMaster::GetByPK(used.gaugeId)->NecessaryPoint);
    ShareStar(potential);
  }
  answer.userCardPotential = {potential};
  answer.userItemList = paid.userItemList;
  answer.userStatus = LessonPotentialUserStatus{.money = call.State<UserStatus>().money};
}

}
