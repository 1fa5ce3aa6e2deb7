/*
 * Keeps the presents of one box, decides which of them a tab lists and in what order, and limits
 * what can be chosen together. Listed hands out the box's own entries, not copies, so a choice
 * made on a listed present counts at once in SelectedNum, HasRoomFor and Trim. A present whose
 * time is up stops counting as chosen by itself, but stays in the box until the next Remove. The
 * settings of sorting and filtering have separate keys for each box, and for selling.
 */
#include "PresentBox.h"
#include "cards/Ornament.h"
#include "foundation/Utility.h"
#include "player/ItemMaster.h"
#include "storage/SystemConfigMaster.h"
#include <unordered_set>

// ---- one present

PresentListData::PresentListData(const NetworkModel::UserPresent& present)
  : UserPresentId(present.userPresentId),
    PresentedAt(present.presentedAt),
    Reward(present.presentType, present.presentId, present.presentNum),
    Card(Reward.CardMaster()),
    Message(present.message) {
  // The breaks go without a space in their place: two lines "a" and "b" become "ab".
  std::erase(Message, '\n');
  if (!present.cardInfo) return;
  SparkleTime = present.cardInfo->sparkleTime;
  CardLevel = present.cardInfo->level.value_or(1);
}
// The cast picks the constructor above. Without it this one would delegate to itself.
PresentListData::PresentListData(const NetworkModel::InterimPresent& present)
  : PresentListData(static_cast<const NetworkModel::UserPresent&>(present)) {
  Deadline = present.receiveDeadline;
}
// Less than one second left counts as over: with a deadline of 1000 the present is good at 999 and
// expired at 1000. Without a deadline it never expires.
bool PresentListData::IsExpired() const { return Deadline && *Deadline - Orrery::Common::Utility::GetUnixTime() < 1; }

// ---- what is listed

PresentCardChoice::PresentCardChoice(const std::string& box, bool isForSale)
  : ListSettingGroup({&Sort, &Filter}),
    Sort("PresentPresentCardSortGroup" + box + (isForSale ? "sell" : "")),
    Filter("Present", box + (isForSale ? "sell" : ""), isForSale) {}

namespace PresentFilters {

// The number of a kind is also its bit.
ENUMERATION(Kind, int32_t, Money = 0, FriendPoint = 1, ZenithCoin = 3, Ornament = 4, CostumeTicket = 5, Background = 6, TrainerCard = 7)

static std::optional<Kind> KindOf(RewardType type) {
  switch (type) {
    case RewardType::Money: return Kind::Money;
    case RewardType::FriendPoint: return Kind::FriendPoint;
    case RewardType::ZenithCoin: return Kind::ZenithCoin;
    case RewardType::Ornament: return Kind::Ornament;
    case RewardType::CostumeTicket: return Kind::CostumeTicket;
    case RewardType::Background: return Kind::Background;
    // Only stock cards get this far, because the tab that uses this filter leaves out idols first.
    case RewardType::Card: return Kind::TrainerCard;
    // A type without a kind has no switch in the filter, and CanDisplay lets it through.
    default: return std::nullopt;
  }
}
// 99 becomes bit 3, while the kinds from 0 to 7 stay as they are. Two options of the same group
// must not land on the same bit.
static int Bit(int option) { return option % 32; }               // that of all other items is 99

}

PresentOtherFilter::PresentOtherFilter(const std::string& box)
  : FilterModelBase({&Kinds, &Items}),
    Kinds("PresentPresentOtherFilter" + box,
      {{PresentFilters::Kind::Money, "マネー", true}, {PresentFilters::Kind::FriendPoint, "フレンドP", true},
        {PresentFilters::Kind::ZenithCoin, "コイン", true}, {PresentFilters::Kind::Ornament, "コーデアイテム", true},
        {PresentFilters::Kind::CostumeTicket, "コスチケ", true}, {PresentFilters::Kind::Background, "背景", true},
        {PresentFilters::Kind::TrainerCard, "育成専用カード", true}},
      PresentFilters::Bit),
    Items("PresentPresentItemFilter" + box,
      {{ItemCategory::Recovery, "回復", true}, {ItemCategory::ProduceItem, "育成", true}, {ItemCategory::Ticket, "チケット", true},
        {ItemCategory::EventItem, "イベント", true}, {ItemCategory::Other, "そのほか", true}},
      PresentFilters::Bit) {
  LoadSaveData();
}

bool PresentOtherFilter::CanDisplay(const PresentListData& present) const {
  // Items are judged by their category and have to be caught here, since KindOf knows no kind for
  // them.
  if (auto item = present.Reward.ItemMaster()) return Items.Passes(item->Category());
  auto kind = PresentFilters::KindOf(present.Reward.Type);
  return !kind || Kinds.Passes(*kind);
}

// The three settings read IsInterim, so it must stay declared above them in the class: members are
// built in that order.
PresentBox::PresentBox(PresentBoxSceneType type)
  : IsInterim(type == PresentBoxSceneType::Interim),
    Cards(IsInterim ? "1" : "0", false),
    Sale(IsInterim ? "1" : "0", true),
    Others(IsInterim ? "1" : "0") {}

// The latest id is left as it is, even when the present that bore it goes.
void PresentBox::Remove(const std::vector<int64_t>& ids) {
  std::unordered_set<int64_t> gone(ids.begin(), ids.end());
  std::erase_if(presents, [&](auto& present) { return gone.contains(present->UserPresentId) || present->IsExpired(); });
}

bool PresentBox::IsFiltered(PresentBoxCategory tab) const {
  switch (tab) {
    case PresentBoxCategory::Card: return !Cards.Filter.IsDefault();
    case PresentBoxCategory::Sell: return !Sale.Filter.IsDefault();
    case PresentBoxCategory::Other: return !Others.IsDefault();
    default: return false;
  }
}

PresentBox::Items PresentBox::Listed(PresentBoxCategory tab) const {
  using enum PresentBoxCategory;
  // IsIdol implies a card, so the test must come before the card is used. The sell tab asks for
  // any card, which lets stock cards appear there as well as under the others.
  auto isListed = [&](auto& present) {
    switch (tab) {
      case Card: return present->IsIdol() && Cards.Filter.CanDisplay(*present->Card);
      case Sell: return present->Card && Sale.Filter.CanDisplay(*present->Card);
      case Other: return !present->IsIdol() && Others.CanDisplay(*present);
      default: return true;
    }
  };
  Items listed;
  std::ranges::copy_if(presents, std::back_inserter(listed), isListed);

  // In the interim box the date is the deadline, and each present in it must have one.
  auto date = [this](auto& present) { return IsInterim ? *present->Deadline : present->PresentedAt; };
  if (tab == All || tab == Other) {
    // The id settles equal dates, so the order does not change from one listing to the next.
    SortByKey(listed, IsAsc, [&](auto& present) { return std::pair(date(present), present->UserPresentId); });
    return listed;
  }
  auto& sort = (tab == Sell ? Sale : Cards).Sort;
  std::ranges::sort(listed, {}, &PresentListData::UserPresentId);                // the order of equal ones
  SortByKey(listed, sort.IsAsc(), [&](auto& present) -> SortKey {
    // Date and number belong to the present and not to the card, so they are answered here before
    // the card is asked.
    if (sort.SelectedItem() == CardSortGroup::SortItem::GetDate) return date(present);
    if (sort.SelectedItem() == CardSortGroup::SortItem::Count) return present->Reward.Num;
    return sort.GetSortKey(*present->Card);
  });
  return listed;
}

// ---- what is selected

int64_t PresentBox::SelectableNum() { return GetValue(ConfigDefinition::MaxSelectableInterimPresentNum); }
int64_t PresentBox::SelectedNum() const {
  return std::ranges::count_if(presents, [](auto& present) { return present->IsChosen(); });
}
void PresentBox::DeselectAll() {
  for (auto& present : presents) present->IsSelected = false;
}

bool PresentBox::HasRoomFor(const PresentListData& present, PresentBoxCategory tab, const Place& place) const {
  if (SelectedNum() >= SelectableNum()) return false;
  // What is sold takes no place, so only the number selected at once limits it.
  if (tab == PresentBoxCategory::Sell) return true;
  auto& reward = present.Reward;
  // Adds the present to what is owned and to the chosen ones that share its limit. With 95 owned,
  // 2 chosen and 3 in this present, a maximum of 100 still fits and 99 does not. A maximum of 0 or
  // less means no limit. The present itself must not be chosen yet, or it would count twice.
  auto fits = [&](int64_t owned, int64_t most, auto isCounted) {
    int64_t sum = owned + reward.Num;
    for (auto& other : presents)
      if (other->IsChosen() && isCounted(*other)) sum += other->Reward.Num;
    return most <= 0 || sum <= most;
  };
  // All idols share the places of the destination, whichever card they are.
  if (present.IsIdol()) return fits(place.CardNum, place.CardMaxNum, [](auto& other) { return other.IsIdol(); });
  switch (reward.Type) {
    using enum RewardType;
    case Ornament:
      return fits(std::ssize(::Ornament::OrnamentRepository::Instance().Get()), GetValue(ConfigDefinition::MaxOwnOrnamentNum),
        [](auto& other) { return other.Reward.Type == Ornament; });
    case Card:
    case Item:
    case Money:
    case FriendPoint:
    case CostumeTicket:
    case UserPoint:
      // These have a limit for each thing, so only chosen presents with the same type and id are
      // added.
      return fits(reward.GetCurrentNum(), reward.GetMaxNum(),
        [&](auto& other) { return other.Reward.Type == reward.Type && other.Reward.Id == reward.Id; });
    default: return true;
  }
}

bool PresentBox::Trim(const Items& listed, PresentBoxCategory tab, const Place& place) {
  Items selected;
  std::ranges::copy_if(listed, std::back_inserter(selected), [](auto& present) { return present->IsChosen(); });
  // All are cleared before the first is tried again, so each is measured only against those
  // already taken back. With three single idols and two free places, the first two stay chosen,
  // the third does not, and the answer is true.
  for (auto& present : selected) present->IsSelected = false;
  for (auto& present : selected) present->IsSelected = HasRoomFor(*present, tab, place);
  return !std::ranges::all_of(selected, [](auto& present) { return present->IsSelected; });
}
