#pragma once
// The player who is logged in: status, units, and what is owned beside the cards. Login fills it; every reply that
// changes something updates it, and screens do after spending.
//
//   Player::Instance().UserStatus.money
//   Player::Instance().OnUpdateUserStatus.Subscribe(*this, [this](auto& status) { … });
#include "Types.h"
#include "engine/core/Stream.h"
#include "foundation/Utility.h"
#include "net/messages/Sync.h"
#include "storage/SaveData.h"
#include "storage/download/Download.h"

// What the shops sell at present.
class ShopLineupModel {
public:
  struct ShopLineupData {
    ::RewardType RewardType;
    int32_t RewardId;
  };
  explicit ShopLineupModel(const std::vector<NetworkModel::ShopRewardNetworkModel>& shopRewards = {});
  std::vector<ShopLineupData> LineupList;
  bool IsLineup(RewardType rewardType, int64_t rewardId) const;
};

struct UserMedleyEventStatus {
  int32_t BoostItemLimit = 0, IdolBuffTotal = 0;
  void UpdateStatus(std::optional<int32_t> boostItemLimit, std::optional<int32_t> idolBuffTotal) {
    BoostItemLimit = boostItemLimit.value_or(0);
    IdolBuffTotal = idolBuffTotal.value_or(0);
  }
};

class Player {
public:
  static Player& Instance() {
    static Player player;
    return player;
  }

  bool IsLoggedIn = false;
  NetworkModel::UserStatus UserStatus;
  std::vector<NetworkModel::UserUnitNetworkModel> UserUnitList;
  std::vector<NetworkModel::UserEventUnitNetworkModel> UserEventUnitList;
  std::vector<NetworkModel::UserMedleyUnitNetworkModel> UserMedleyUnitList;
  std::vector<NetworkModel::UserItem> UserItemList;
  std::vector<NetworkModel::UserDress> UserDressList;
  std::vector<NetworkModel::HonorInfoNetworkModel> UserHonorList;
  int64_t CharismaRecoverySecond = 0;
  std::optional<::SaveData> SaveData;
  int64_t RemainingAutoCount = 0;               // today
  int64_t LegendPlayableCount = 0;              // today
  UserMedleyEventStatus MedleyEventStatus;
  ShopLineupModel ShopLineup;
  Engine::Subject<NetworkModel::UserStatus> OnUpdateUserStatus;

  // ---- status
  void Create(const NetworkModel::ResSyncOther& resSyncOther, std::optional<::SaveData> saveData);     // at login
  template<class Record> void CopyUserStatus(const Record& record) { Engine::CopyFields(UserStatus, record); }    // what it carries
  template<class Record> void UpdateUserStatus(const std::optional<Record>& record) {        // and tells it
    if (!record) return;
    CopyUserStatus(*record);
    NotificationUpdateUserStatus();
  }
  void UpdateCp(const NetworkModel::UserStatusForPointChange& record) { CopyUserStatus(record); }
  void NotificationUpdateUserStatus() { OnUpdateUserStatus.Publish(UserStatus); }
  void UpdateDownloadConfig(NetworkModel::DownloadConfig config) { OvoSystem::Resource::Download::SetConfig(std::move(config)); }
  int32_t GetMaxFriendCount() const;

  // ---- units
  const NetworkModel::UserUnitNetworkModel& GetBattleUnit() const;            // throws when there is none
  const NetworkModel::UserUnitNetworkModel* GetAppealUnit() const;
  bool IsInUnit(int64_t userCardId) const;
  bool IsInEventUnit(int64_t userCardId) const;                               // those of medleys too
  void UpdateUnitList(std::vector<NetworkModel::UserUnitNetworkModel> units) { UserUnitList = std::move(units); }
  void UpdateMedleyUserList(std::vector<NetworkModel::UserMedleyUnitNetworkModel> units) { UserMedleyUnitList = std::move(units); }

  // ---- items, dresses, honors. Numbers from the server are totals.
  int64_t GetItemNum(int64_t itemId) const;
  int64_t GetItemNum(ItemID itemId) const { return GetItemNum(static_cast<int64_t>(itemId)); }
  void UpdateItem(int64_t itemId, int64_t itemNum);                          // of an owned one
  void ConsumeItem(int64_t itemId, int64_t num);
  void UpdateItemAll(std::vector<NetworkModel::UserItem> items) { UserItemList = std::move(items); }
  void AddItems(const std::vector<NetworkModel::UserItem>& items);
  int64_t GetDressNum(int64_t dressId) const;
  void AddDress(const std::vector<NetworkModel::UserDress>& dresses);
  void AddHonors(const std::vector<NetworkModel::HonorInfoNetworkModel>& honors);
  int64_t GetHonorNum(int64_t honorId) const;                                // 1 or 0
  // After a purchase or a draw, for what the server's answer does not bring up to date.
  void ConsumeResource(RewardType rewardType, int64_t id, int64_t num);

  // ---- daily counters and events
  bool IsUpdateAutoCount() const;
  void UpdateAutoCount(int64_t count);
  void ConsumeAutoTicket(LivePlayMode mode);
  void UpdateLegendPlayableCount(int64_t count) { LegendPlayableCount = count; }
  // True once for each holding of an event: then its opening is shown.
  bool IsEventFirstView(OpenEventType eventType, int64_t endTime) const;
};
