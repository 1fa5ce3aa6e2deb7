/*
 * Answers what a reward is called, looks like, and how many of it are owned or may be owned, from
 * nothing but its kind, id and number. Each question first tries the table row of the kind, then
 * falls back to hooks or to a fixed table of names and icons by kind. At the end, lists of rewards
 * are merged by kind and id, and ordered for display. Nothing is cached here, so the owned number
 * is read from the player's data at each call.
 */
#include "RewardData.h"
#include "engine/core/Saturated.h"
#include "HonorMaster.h"
#include "ItemMaster.h"
#include "Player.h"
#include "Hooks.h"
#include "cards/LiveDressMaster.h"
#include "cards/Ornament.h"
#include "cards/UserCard.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "storage/SystemConfigMaster.h"
#include "storage/crypt/Manager.h"

template<class Row> static const Row* RowOf(const RewardData& reward, RewardType type) {
  // The kind is checked before the lookup because ids mean something only within their kind: item
  // 5 and card 5 are different things.
  return reward.Type == type ? Row::GetByPK(reward.Id) : nullptr;
}
// The member functions share their names with the row types, so inside the class the type needs
// the leading colons.
const CardMaster* RewardData::CardMaster() const { return RowOf<::CardMaster>(*this, RewardType::Card); }
const ItemMaster* RewardData::ItemMaster() const { return RowOf<::ItemMaster>(*this, RewardType::Item); }
const AuraOrnamentMaster* RewardData::OrnamentMaster() const { return RowOf<AuraOrnamentMaster>(*this, RewardType::Ornament); }
const LiveDressMaster* RewardData::DressMaster() const { return RowOf<LiveDressMaster>(*this, RewardType::Dress); }
const HonorMaster* RewardData::HonorMaster() const { return RowOf<::HonorMaster>(*this, RewardType::Honor); }

static std::optional<Hooks::RewardLook> LookOf(const RewardData& reward) {
  // A kind whose hook is not set gives no look, and callers go on to their next fallback.
  auto& look = Hooks::rewardLook[reward.Type];
  return look ? look(reward.Id) : std::nullopt;
}

std::string RewardData::Name() const {
  // At most one of these lookups can succeed, since each accepts a single kind; their order does
  // not change the result. A missing row falls through to the general name of the kind. Points are
  // the exception at the end: their name depends on the id as well.
  if (auto card = CardMaster()) return card->CardName;
  if (auto item = ItemMaster()) return item->ItemName;
  if (auto ornament = OrnamentMaster()) return ornament->Name;
  if (auto honor = HonorMaster()) return honor->HonorName;
  if (auto dress = DressMaster()) return dress->DressName;
  if (auto look = LookOf(*this)) return look->name;
  return std::string(Type == RewardType::UserPoint ? ovo::UserPointDefinition::GetName(Id) : RewardTypeExtension::GetName(Type));
}

std::string RewardData::IconFileName() const {
  if (auto card = CardMaster()) return card->GetCardFaceFileName();
  if (auto item = ItemMaster()) return item->GetItemFileName();
  if (auto ornament = OrnamentMaster()) return ornament->GetImageFileName();
  if (auto dress = DressMaster()) return dress->GetImageFileName();
  if (Type == RewardType::Random) return GameUtility::ConvertToNewEncFileName(Format("icon_random_{0:000}.png", Id));
  if (Type == RewardType::UserPoint) return ovo::UserPointDefinition::GetIconFileName(Id);
  // A look may carry a name without an icon; then the icon of the kind is used.
  if (auto look = LookOf(*this); look && !look->iconFileName.empty()) return look->iconFileName;
  return RewardTypeExtension::GetIconFileName(Type);
}

std::string RewardData::MiniIconFileName() const {
  if (Type == RewardType::UserPoint) return ovo::UserPointDefinition::GetMiniIconFileName(Id);
  if (auto item = ItemMaster()) return item->GetSmallIconFileName();
  return RewardTypeExtension::GetMiniIconFileName(Type);
}

std::string RewardData::StandupIllustOrIconFileName() const {
  auto card = CardMaster();
  return card ? card->GetStandUpIllustFileName() : IconFileName();
}

// The source of the number depends on the kind. -1 means that the kind has no count, which differs
// from owning 0: the detail popup hides its counter for -1 only.
int64_t RewardData::GetCurrentNum() const {
  auto& player = Player::Instance();
  auto& status = player.UserStatus;
  switch (Type) {
    case RewardType::Card: {
      auto card = CardMaster();
      // Stock cards are counted apart from ordinary ones. A card without a row is looked up as an
      // ordinary card.
      return card && card->IsStock() ? ovo::UserStockCardModelService::GetUserStockCardOwnedNum(Id) : ovo::UserCardUtility::GetOwnNum(Id);
    }
    case RewardType::Item: return player.GetItemNum(Id);
    case RewardType::Money: return status.money;
    case RewardType::FriendPoint: return status.friendPoint;
    case RewardType::Exp: return status.exp;
    case RewardType::ZenithCoin: return status.coin;
    case RewardType::Ornament:
      // Ornaments are held as single pieces, so the owned number is how many of them have this
      // OrnamentId.
      return std::ranges::count(Ornament::OrnamentRepository::Instance().Get(), Id, [](auto& ornament) { return ornament->OrnamentId; });
    case RewardType::Honor: return player.GetHonorNum(Id);
    case RewardType::CostumeTicket: return status.costumeTicket;
    case RewardType::PaidCoin: return status.PaidCoin();
    case RewardType::Dress: return player.GetDressNum(Id);
    case RewardType::UserPoint: return ovo::UserPointRepositoryModelService::GetOwnNum(Id);
    default: return -1;
  }
}

int64_t RewardData::GetMaxNum() const {
  // Limits of items and dresses stand in their rows, while stock cards and the plain counters take
  // theirs from the configuration. Ordinary cards have no limit, and a missing row ends in the
  // default below, also -1.
  if (auto card = CardMaster()) return card->IsStock() ? GetValue(ConfigDefinition::MaxStockCardNum) : -1;
  if (auto item = ItemMaster()) return item->MaxNum;
  if (auto dress = DressMaster()) return dress->LimitNum;
  switch (Type) {
    case RewardType::Money: return GetValue(ConfigDefinition::MaxGold);
    case RewardType::FriendPoint: return GetValue(ConfigDefinition::MaxFriendPoint);
    case RewardType::CostumeTicket: return GetValue(ConfigDefinition::MaxCostumeTicket);
    case RewardType::UserPoint: return GetValue(ConfigDefinition::MaxUserPoint);
    default: return -1;
  }
}

// Items are not covered here, as their text comes from their row. Kinds without a text give an
// empty string.
std::string RewardData::GetRewardDescription() const {
  auto text = [](MessageID id) { return std::string(MessageManager::GetRawMessage(id)); };
  switch (Type) {
    case RewardType::Money: return text(MessageID::MoneyDetail);
    case RewardType::FriendPoint: return text(MessageID::FriendPointDetail);
    case RewardType::EventPoint: return text(MessageID::EventPointDetail);
    case RewardType::ZenithCoin: return text(MessageID::ZenithCoinDetail);
    case RewardType::CostumeTicket: return text(MessageID::CostumeTicketDetail);
    case RewardType::Music: return MessageManager::GetMessage(MessageID::RewardMusicDetail, Name());
    case RewardType::UserPoint: return std::string(ovo::UserPointDefinition::GetDescription(Id));
    default: return {};
  }
}

// ---- by kind

namespace RewardTypeExtension {

static constexpr std::string_view defaultIcon = "icon_default.jpg";
// The position in this table is the numeric value of RewardType, so entries must keep their places
// and a new kind goes where its value points. Entry 0 also serves for values outside the table.
static constexpr struct {
  std::string_view name, icon;
} kinds[] = {{"", defaultIcon}, {"カード", defaultIcon}, {"アイテム", defaultIcon}, {"マネー", "icon_gold.jpg"},
  {"フレンドP", "icon_friend_point.jpg"}, {"経験値", "icon_exp.jpg"}, {"", defaultIcon}, {"エピソード", "icon_memory.jpg"},
  {"イベントポイント", "icon_event_point.jpg"}, {"ゼニスコイン", "icon_coin.jpg"}, {"", defaultIcon}, {"auraEXP", "icon_event_point.jpg"},
  {"モチベーション", "icon_event_point.jpg"}, {"コーデ", defaultIcon}, {"エピソード", "icon_episode.png"}, {"ランダム", defaultIcon},
  {"称号", "icon_honor.png"}, {"コスチケ", "icon_cos_ticket.jpg"}, {"有償ゼニスコイン", "icon_coin.jpg"}, {"衣装", defaultIcon},
  {"レイドポイント", "icon_raid_point.jpg"}, {"背景", "icon_background.png"}, {"楽曲", "icon_music.png"}, {"メール", "icon_mail.png"},
  {"VIVID-Energy", "icon_live_point.png.enc"}, {"ポイント", defaultIcon}, {"マイページイラスト", "icon_illust.png"}};
static auto& KindOf(RewardType type) {
  // A negative value becomes a huge size_t, so this one comparison catches both ends of the range.
  auto index = static_cast<size_t>(type);
  return kinds[index < std::size(kinds) ? index : 0];
}

std::string_view GetName(RewardType type) { return KindOf(type).name; }
std::string GetIconFileName(RewardType type) { return std::string(KindOf(type).icon); }
// The small picture's name is derived from the large one: icon_gold.jpg gives icon_gold_s.png.
// Names without .jpg, such as icon_mail.png, stay as they are.
std::string GetMiniIconFileName(RewardType type) { return StringExtension::Replace(KindOf(type).icon, ".jpg", "_s.png"); }

}

bool RewardData::Join(const RewardData& more) {
  if (Type != more.Type || Id != more.Id) return false;
  // AddSat stops at the limit of int64_t, where a plain sum would overflow.
  Num = AddSat(Num, more.Num);
  return true;
}

std::vector<RewardData> MergeRewards(const std::vector<RewardData>& rewards) {
  std::vector<RewardData> merged;
  for (auto& reward : rewards) {
    // Join changes the entry it matches, so reaching the end means that the reward is new. Entries
    // keep the order in which their things first appeared.
    auto known = merged.begin();
    while (known != merged.end() && !known->Join(reward)) ++known;
    if (known == merged.end()) merged.push_back(reward);
  }
  return merged;
}

std::vector<RewardData> MergeAndOrderRewards(const std::vector<RewardData>& rewards) {
  // Merging comes first because the order depends on the summed numbers.
  auto merged = MergeRewards(rewards);
  std::ranges::sort(merged, {}, [](auto& reward) {
    // False sorts before true, so music comes first with (false, true), ZenithCoin next with
    // (true, false), and the rest follow with (true, true) in the order of their type values. The
    // negated number puts 500 before 20. The id settles equal numbers, and as no two merged
    // entries share kind and id, the order is fixed.
    return std::tuple(reward.Type != RewardType::Music, reward.Type != RewardType::ZenithCoin, reward.Type, -reward.Num, reward.Id);
  });
  return merged;
}
