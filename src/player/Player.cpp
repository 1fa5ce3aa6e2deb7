/*
 * Keeps the logged-in player's state in step with the server. Create spreads the login reply over
 * this object's lists and over the separate card, point, potential, ornament and character stores,
 * then raises the login flag. Later replies replace or merge entries through the small update
 * methods, and the queries search the lists afresh on each call. The auto count and event views
 * also keep dates in the session or the save, and the block at the end offers the state through
 * Hooks.
 */
#include "Player.h"
#include "UserLevel.h"
#include "cards/Character.h"
#include "cards/CharacterMaster.h"
#include "cards/Intimate.h"
#include "cards/Mail.h"
#include "cards/OwnedCounts.h"
#include "cards/Potential.h"
#include "cards/UserCard.h"
#include "foundation/Hooks.h"
#include "storage/SaveManager.h"
#include "storage/Session.h"
#include "storage/SystemConfigMaster.h"

ShopLineupModel::ShopLineupModel(const std::vector<NetworkModel::ShopRewardNetworkModel>& shopRewards) {
  for (auto& reward : shopRewards) {
    // The server sends the type as a plain number. One that the enum has no name for becomes a
    // zeroed entry instead of being dropped, so LineupList keeps one entry per reward received, in
    // order.
    bool isKnown = !Engine::EnumOf<RewardType>().NameOf(reward.rewardType).empty();
    LineupList.push_back(isKnown ? ShopLineupData{static_cast<RewardType>(reward.rewardType), reward.rewardId} : ShopLineupData{});
  }
}

bool ShopLineupModel::IsLineup(RewardType rewardType, int64_t rewardId) const {
  return std::ranges::any_of(LineupList, [=](auto& sold) { return sold.RewardType == rewardType && sold.RewardId == rewardId; });
}

// ---- status

void Player::Create(const NetworkModel::ResSyncOther& sync, std::optional<::SaveData> saveData) {
  for (int64_t id : sync.deleteFirstViewList) SaveManager::DeleteKey({SaveKey::FirstViewFlag, id});
  UserStatus = sync.userStatus.value_or(NetworkModel::UserStatus{});
  ovo::IntimateModelService::UpdateIntimateRepositoryModels(sync.userCardIntimate);
  ovo::UserStockCardModelService::BulkUpdateUserStockCardModelList(sync.userStockCardList);
  ovo::UserAcquiredCardModelService::BulkUpdateUserAcquiredCardModelList(sync.acquiredCardList);
  ovo::UserPointRepositoryModelService::BulkUpdateUserPointList(sync.userPointList);
  ovo::PotentialModelService::UpdatePotentialModel(sync.userCardPotential);
  ShopLineup = ShopLineupModel(sync.shopRewards);
  UserUnitList = sync.userUnitList;
  // An absent list becomes a single dummy unit, while a list that came empty stays empty. The
  // medley units below follow the same rule.
  UserEventUnitList =
    sync.userEventUnitList ? *sync.userEventUnitList : std::vector{NetworkModel::UserEventUnitNetworkModel::CreateDummy()};
  UserMedleyUnitList =
    sync.userMedleyUnitList ? *sync.userMedleyUnitList : std::vector{NetworkModel::UserMedleyUnitNetworkModel::CreateDummy()};
  UserItemList = sync.userItemList;
  // Must come before the characters below, whose ornament effects are updated from what this
  // repository then holds.
  Ornament::OrnamentRepository::Instance().Update(sync.userOrnamentList);
  UserDressList = sync.userDressList;
  UserHonorList = sync.userHonorList;
  CharismaRecoverySecond = sync.charismaRecoverySecond;
  if (sync.downloadConfig) UpdateDownloadConfig(*sync.downloadConfig);
  if (saveData) SaveData = std::move(saveData);
  // With either table's file absent, the characters, their ornament effects and the aura status
  // are all left alone; the login still completes.
  if (CharacterMaster::FileExists() && CompatibleMaster::FileExists()) {
    auto& idols = Character::CharacterRepository::Instance();
    idols.Update(sync.auraCharacterList);
    idols.UpdateOrnamentEffects(Ornament::OrnamentRepository::Instance().Get());
    if (sync.auraStatus) idols.UpdateAuraStatus(*sync.auraStatus);
  }
  IsLoggedIn = true;
}

int32_t Player::GetMaxFriendCount() const {
  auto level = UserLevelMaster::GetByPK(UserStatus.level);
  return level ? level->MaxFriendNum : 0;
}

// ---- units

const NetworkModel::UserUnitNetworkModel& Player::GetBattleUnit() const {
  // The reference points into UserUnitList. Replacing the list ends it, and SetFlag on a unit can
  // move another one into its place, so copy what must outlast such calls.
  for (auto& unit : UserUnitList)
    if (unit.IsBattle()) return unit;
  throw std::logic_error("the player has no battle unit");
}

const NetworkModel::UserUnitNetworkModel* Player::GetAppealUnit() const {
  auto found = std::ranges::find_if(UserUnitList, [](auto& unit) { return unit.IsAppeal(); });
  return found == UserUnitList.end() ? nullptr : &*found;
}

template<class Units> static bool IsAmong(int64_t userCardId, const Units& units) {
  return std::ranges::any_of(
    units, [=](auto& unit) { return std::ranges::any_of(unit.unitCardList, [=](auto& place) { return place.userCardId == userCardId; }); });
}
bool Player::IsInUnit(int64_t userCardId) const { return IsAmong(userCardId, UserUnitList); }
bool Player::IsInEventUnit(int64_t userCardId) const {
  // A medley unit holds its cards one level deeper: the values of its teamList are the teams, and
  // each is searched like a plain unit.
  return IsAmong(userCardId, UserEventUnitList) ||
    std::ranges::any_of(UserMedleyUnitList, [=](auto& unit) { return IsAmong(userCardId, unit.teamList | std::views::values); });
}

// ---- items, dresses, honors

int64_t Player::GetItemNum(int64_t itemId) const {
  auto found = std::ranges::find(UserItemList, itemId, &NetworkModel::UserItem::itemId);
  return found == UserItemList.end() ? 0 : found->itemNum;
}

void Player::UpdateItem(int64_t itemId, int64_t itemNum) {
  auto found = std::ranges::find(UserItemList, itemId, &NetworkModel::UserItem::itemId);
  if (found != UserItemList.end()) found->itemNum = itemNum;
}

// With 5 owned and 2 spent, the item is set to 3. An item that isn't listed counts as 0, and
// UpdateItem then ignores it.
void Player::ConsumeItem(int64_t itemId, int64_t num) { UpdateItem(itemId, GetItemNum(itemId) - num); }

// A listed item takes the granted number as it is: with 3 owned and a grant that says 5, it
// becomes 5 and not 8.
void Player::AddItems(const std::vector<NetworkModel::UserItem>& items) {
  for (auto& granted : items) {
    auto found = std::ranges::find(UserItemList, granted.itemId, &NetworkModel::UserItem::itemId);
    if (found == UserItemList.end()) UserItemList.push_back(granted);
    else found->itemNum = granted.itemNum;
  }
}

int64_t Player::GetDressNum(int64_t dressId) const {
  auto found = std::ranges::find(UserDressList, dressId, &NetworkModel::UserDress::dressId);
  return found == UserDressList.end() ? 0 : found->num;
}

void Player::AddDress(const std::vector<NetworkModel::UserDress>& dresses) {
  for (auto& granted : dresses) {
    auto found = std::ranges::find(UserDressList, granted.dressId, &NetworkModel::UserDress::dressId);
    if (found == UserDressList.end()) UserDressList.push_back(granted);
    else *found = granted;
  }
}

// Appends without looking for duplicates, which GetHonorNum tolerates because it only asks whether
// the honor is there.
void Player::AddHonors(const std::vector<NetworkModel::HonorInfoNetworkModel>& honors) {
  UserHonorList.insert(UserHonorList.end(), honors.begin(), honors.end());
}
int64_t Player::GetHonorNum(int64_t honorId) const {
  return std::ranges::any_of(UserHonorList, [=](auto& honor) { return honor.honorId == honorId; }) ? 1 : 0;
}

void Player::ConsumeResource(RewardType rewardType, int64_t id, int64_t num) {
  if (rewardType == RewardType::UserPoint) ovo::UserPointRepositoryModelService::Consume(id, num);
  if (rewardType == RewardType::Item) ConsumeItem(id, num);
}

// ---- daily counters and events

bool Player::IsUpdateAutoCount() const {
  // Year 1 stands in when no day was stored, so a first run counts as due. The answer stays true
  // until UpdateAutoCount stores today's date.
  auto counted = Session::GetValue(SessionKey::LastAutoLiveCountReferenceDay, DateTime{.year = 1});
  return counted < Orrery::Common::Utility::GetDateTimeToday();
}

void Player::UpdateAutoCount(int64_t count) {
  RemainingAutoCount = count;
  Session::Set(SessionKey::LastAutoLiveCountReferenceDay, Orrery::Common::Utility::GetDateTimeToday());
}

void Player::ConsumeAutoTicket(LivePlayMode mode) {
  if (mode != LivePlayMode::Auto) return;
  // Free tickets go first: with 1 free and 4 paid, this call uses the free one and the next takes
  // a paid one.
  auto ticket = GetItemNum(ItemID::FreeAutoTicket) > 0 ? ItemID::FreeAutoTicket : ItemID::PaidAutoTicket;
  ConsumeItem(static_cast<int64_t>(ticket), 1);
  UpdateAutoCount(RemainingAutoCount - 1);
}

// Asking is what marks the event as seen, one end time being saved per event type. With 0 saved,
// an end time of 2000 and a clock at 1500, the first call saves 2000 and returns true, the second
// returns false. From 2000 on it is false and nothing is saved.
bool Player::IsEventFirstView(OpenEventType eventType, int64_t endTime) const {
  SaveManager::Key key{SaveKey::EventEndTime, static_cast<int32_t>(eventType)};
  if (SaveManager::GetInt(key, 0) == endTime || Orrery::Common::Utility::GetUnixTime() >= endTime) return false;
  SaveManager::SetInt(key, static_cast<int32_t>(endTime));
  return true;
}

// The lambdas look the player up when they are called, so they report the state of that moment,
// not of start.
AT_START {
  Hooks::isLoggedIn = [] { return Player::Instance().IsLoggedIn; };
  Hooks::playerLevel = [] { return static_cast<int>(Player::Instance().UserStatus.level); };
  Hooks::playerGold = [] { return Player::Instance().UserStatus.money; };
  Hooks::maxGold = [] { return int64_t{GetValue(ConfigDefinition::MaxGold)}; };

  using enum GameCache;
  Hooks::clearCache[Intimacy] = [] {
    ovo::IntimateModelService::ClearCache();
    ovo::PotentialModelService::ClearCache();                  // the points of another account count for nothing
  };
  Hooks::clearCache[UserCards] = ovo::UserCardModelService::ClearCache;
  Hooks::clearCache[StockCards] = ovo::UserStockCardModelService::ClearCache;
  Hooks::clearCache[AcquiredCards] = ovo::UserAcquiredCardModelService::ClearCache;
  Hooks::clearCache[UserPoints] = ovo::UserPointRepositoryModelService::ClearCache;
  Hooks::clearCache[Characters] = [] { Character::CharacterRepository::Instance().Clear(); };
  Hooks::clearCache[Ornaments] = [] { Ornament::OrnamentRepository::Instance().Clear(); };
  Hooks::clearCache[CharacterMails] = [] { Mail::MailRepository::Instance().Clear(); };
}
