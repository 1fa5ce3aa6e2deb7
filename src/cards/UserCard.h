#pragma once
// The cards that the player owns, and how everybody looks at a card:
//
//   auto card = ovo::UserCardModelService::GetUserCard(userCardId);      // none when it is not owned
//   card->GetAtk({.useAuraEffect = false});
//
// A UserCard works out what belongs to it when it is first asked and keeps it; after an operation on the card call
// FetchMyUserCardModel().
#include "CardImageModel.h"
#include "CardTypeModel.h"
#include "Intimate.h"
#include "OwnedCounts.h"
#include "Potential.h"
#include "Sparkle.h"

// One owned card as the server described it last. A change replaces it.
struct UserCardModel {
  UserCardModel() = default;
  explicit UserCardModel(const NetworkModel::UserCardNetworkModel& data);
  int64_t UserCardId = 0;                       // -1: stands for a stock card
  int64_t CardId = 0;
  int64_t Level = 0;                            // as the server sees it; screens show that of the experience
  int64_t Exp = 0;
  ovo::Idol::IdolSparkleModel::ExpMap SparkleExpDictionary;
  int64_t SurfaceCardId = 0;                    // whose pictures it shows
  int64_t CreateTime = 0;
  bool IsLocked = false;
  bool IsStockCard() const { return UserCardId == -1; }
};
using IReadOnlyUserCardModel = const UserCardModel;

namespace ovo::Idol {

// The level that a card's experience gives, and its plain statuses at it.
class CardBasicStatusModel {
public:
  CardBasicStatusModel(int64_t cardId, int64_t exp, int32_t sparkleCount);
  int64_t CardId;
  int64_t MaxAccumulateExp;                     // more is not counted before the next sparkle level
  int64_t AccumulateExp;
  int64_t Level, Atk, Hp;
  float NextLevelExpProgress() const { return CardStatusUtility::CalculateNextLevelExpProgress(CardId, Level, AccumulateExp); }
  void UpdateAccumulateExp(int64_t exp);
};

// The battle leader skills that a card may use.
class UserCardBattleLeaderSkillModel {
public:
  UserCardBattleLeaderSkillModel(int32_t cardId, int64_t level, bool isMyUserCard, const PotentialGaugeModel* gauge);
  std::vector<BattleLeaderSkillModel> SkillModels;
  bool IsReleased;
  std::optional<BattleLeaderSkillModel> CurrentSkill() const;  // the chosen one; that without effect when there is none
  bool HasMultiSkill() const { return SkillModels.size() > 1; }
  bool CanSkillChangeNow() const { return IsReleased && HasMultiSkill() && isMyUserCard; }

private:
  int32_t cardId;
  bool isMyUserCard;
};

// All skills of one card; none where its row is missing.
class IdolUserCardSkillModel {
public:
  IdolUserCardSkillModel(const CardMaster* card, int64_t level, bool isMyUserCard, const PotentialModel& potential);
  std::optional<LiveLeaderSkillModel> LiveLeaderSkill;
  std::optional<LiveMemberSkillModel> LiveMemberSkill;
  UserCardBattleLeaderSkillModel UserCardBattleLeaderSkill;
  std::optional<BattleMemberSkillModel> BattleMemberSkill;
};

}

namespace Card {

// What counts into the strength of a card.
struct StrengthOptions {
  bool useAuraEffect = true, useIntimateEffect = true, usePotentialEffect = true;
};

class UserCard {
public:
  using Record = std::shared_ptr<IReadOnlyUserCardModel>;
  // Another player's card, or one that just came.
  explicit UserCard(const NetworkModel::UserCardNetworkModel& data, std::optional<NetworkModel::PotentialNetworkModel> potential = {},
    bool isMyUserCard = false);
  explicit UserCard(Record record) : record(std::move(record)), isMyUserCard(true) {}
  explicit UserCard(const ovo::UserStockCardModel& stockCard);

  const IReadOnlyUserCardModel& UserCardModel() const { return *record; }
  const Record& SharedUserCardModel() const { return record; }
  bool IsMyUserCard() const { return isMyUserCard; }
  int64_t UserCardId() const { return record->UserCardId; }

  const ::CardMaster* CardMaster() const;       // none when the card is unknown: then all its statuses are 0
  const ovo::Idol::IdolSparkleModel& SparkleModel() const;
  const ovo::Idol::CardBasicStatusModel& BasicStatusModel() const;
  const ovo::Idol::PotentialModel& PotentialModel() const;
  const ovo::Idol::IntimateModel& IntimateModel() const;
  const ::CardTypeModel& CardTypeModel() const;
  const ovo::Idol::IdolUserCardSkillModel& SkillModel() const;
  const ::CardImageModel& CardImageModel() const;
  // For the forecast of a lesson: its own sparkle and statuses may be changed.
  ovo::Idol::IdolSparkleModel& EditSparkleModel() { return const_cast<ovo::Idol::IdolSparkleModel&>(SparkleModel()); }
  ovo::Idol::CardBasicStatusModel& EditBasicStatusModel() { return const_cast<ovo::Idol::CardBasicStatusModel&>(BasicStatusModel()); }

  int64_t CurrentMaxLevel() const;
  bool IsLevelMax() const { return BasicStatusModel().Level == CurrentMaxLevel(); }
  bool IsBreakLevelMax() const { return IsLevelMax() && SparkleModel().IsCountMax(); }
  bool IsStarRarity() const { return PotentialModel().IsAlreadyStarRarity(BasicStatusModel().Level); }
  bool IsAlreadyStarLesson() const;             // whatever the level

  int64_t GetAtk(StrengthOptions options = {}) const;
  int64_t GetHP(StrengthOptions options = {}) const;
  int64_t GetEventAtkBonus() const;
  int64_t GetEventHpBonus() const;
  int64_t GetAuraOnlyAtk() const;
  float GetExpProgress() const { return IsLevelMax() ? 1 : BasicStatusModel().NextLevelExpProgress(); }

  void UpdateUserCardModel(Record newRecord);
  void FetchMyUserCardModel();                  // looks the player's own card up again

private:
  int64_t Total(int64_t base, int64_t potential, int32_t auraBonus, bool useIntimateEffect) const;
  struct Caches {
    std::optional<ovo::Idol::IdolSparkleModel> sparkle;
    std::optional<ovo::Idol::CardBasicStatusModel> basicStatus;
    std::optional<ovo::Idol::PotentialModel> potential;
    std::optional<ovo::Idol::IntimateModel> intimate;
    std::optional<::CardTypeModel> cardType;
    std::optional<ovo::Idol::IdolUserCardSkillModel> skill;
    std::optional<::CardImageModel> cardImage;
  };
  Record record;
  bool isMyUserCard;
  std::shared_ptr<const NetworkModel::IntimateNetworkModel> otherIntimate;
  std::shared_ptr<const NetworkModel::PotentialNetworkModel> otherPotential;
  mutable Caches caches;
};
using IReadOnlyUserCard = const UserCard;

}

// The store of the player's cards, dormitories not included.
namespace ovo::UserCardModelService {

using View = std::shared_ptr<IReadOnlyUserCardModel>;
View GetUserCardModel(int64_t userCardId);
std::vector<View> GetUserCardModelList();
std::shared_ptr<Card::UserCard> GetUserCard(int64_t userCardId);
std::vector<std::shared_ptr<Card::UserCard>> GetUserCards();                 // new ones each time
void BulkUpdateUserCardModelList(const std::vector<NetworkModel::UserCardNetworkModel>& records);     // merges
void UpdateUserCardModel(int64_t userCardId, const NetworkModel::UserCardNetworkModel& record);
void RemoveUserCards(const std::vector<int64_t>& userCardIds);
void ClearCache();

}

namespace ovo::UserCardUtility {

inline constexpr int64_t StockCardUserCardId = -1;
inline constexpr int BulkSelectableCountMax = 500;

int32_t GetUserCardNum();
int32_t GetOwnNum(int64_t cardId);
inline bool Equal(IReadOnlyUserCardModel& a, IReadOnlyUserCardModel& b) { return a.UserCardId == b.UserCardId; }
Idol::IdolSparkleModel::ExpMap ToSparkleExpDictionary(const std::vector<int64_t>& exps);

// What an icon tells of a card while its list is sorted by that.
ENUMERATION(SimpleStatus, int32_t, Level = 7, Atk = 5, Hp = 6, Intimate = 8, SparkleCount = 9)
std::string GetSimpleStatusText(const Card::UserCard& userCard, int32_t orderType, bool useAuraEffect = false);

}

// ---- forecasts: statuses of a bare record, without what the idol adds
namespace ovo::UserCardStatusUtility {

int64_t GetMaxLevel(IReadOnlyUserCardModel& record);
float CalculateExpProgress(IReadOnlyUserCardModel& record);
// Without gauges or ids there is no such effect. The ids count whatever the card's level.
using Gauges = std::vector<Card::IntimateGaugeModel>;
int64_t GetAtkAddEffect(int64_t cardId, int64_t level, const Gauges& intimateGauges, const std::vector<int64_t>& maxedPotentialGaugeIds);
int64_t GetHpAddEffect(int64_t cardId, int64_t level, const Gauges& intimateGauges, const std::vector<int64_t>& maxedPotentialGaugeIds);

}
