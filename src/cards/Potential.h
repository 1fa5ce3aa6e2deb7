#pragma once
// Potential: gauges that lessons fill with points. A full one counts once the card has the level for it: a bonus, another
// type, a battle skill, the star rarity. Points belong to the card's group.
#include "CardGrowthMasters.h"
#include "CardMaster.h"
#include "Repository.h"
#include "net/messages/Card.h"

namespace Potential {

struct PotentialGaugeRepositoryModel {
  int64_t GaugeId = 0, Point = 0;
};

// The points of one card group.
class PotentialRepositoryModel {
public:
  explicit PotentialRepositoryModel(const std::vector<NetworkModel::PotentialGaugeNetworkModel>& list) { Update(list); }
  const std::vector<PotentialGaugeRepositoryModel>& Gauges() const { return gauges; }
  int64_t PointOf(int64_t gaugeId) const;
  void Update(const std::vector<NetworkModel::PotentialGaugeNetworkModel>& list);    // gauges that are not named keep theirs

private:
  std::vector<PotentialGaugeRepositoryModel> gauges;
};

class PotentialRepository : public Repository<int64_t, PotentialRepositoryModel> {
public:
  void Update(const std::vector<NetworkModel::PotentialNetworkModel>& records);
};

}

namespace ovo::PotentialModelService {

void UpdatePotentialModel(const std::vector<NetworkModel::PotentialNetworkModel>& records);
int64_t GetCurrentPoint(int64_t groupId, int64_t gaugeId);
std::shared_ptr<const Potential::PotentialRepositoryModel> GetPotentialModel(int64_t cardId);
bool IsMax(int64_t groupId, int64_t gaugeId);
std::vector<int64_t> GetMaxedGaugeIds(int64_t cardId);       // whatever the card's level
void ClearCache();

}

namespace ovo::Idol {

// One gauge of one card as it stood when this was made.
class PotentialGaugeModel {
public:
  PotentialGaugeModel(const CardMaster& card, int64_t gaugeId, int64_t points);
  PotentialGaugeModel(const CardMaster& card, int64_t gaugeId)
    : PotentialGaugeModel(card, gaugeId, PotentialModelService::GetCurrentPoint(card.GroupId, gaugeId)) {}

  int32_t GaugeId = 0;
  int32_t SuperiorOrSelfTypeId = 0;             // what a SuperiorType gauge turns the card into
  int32_t SubTypeId = 0;
  PotentialGaugeType GaugeType = PotentialGaugeType::None;
  int64_t CurrentPotentialNum = 0;
  int64_t IncrementPotentialNum = 0;            // what a planned lesson would add
  int64_t MaxPotentialNum = 0, NecessaryLevel = 0, BonusHp = 0, BonusAtk = 0;

  int64_t IncreasedPotentialNum() const { return CurrentPotentialNum + IncrementPotentialNum; }
  bool IsMaxCurrentPotential() const { return CurrentPotentialNum >= MaxPotentialNum; }
  bool IsMaxIncreasedPotential() const { return IncreasedPotentialNum() >= MaxPotentialNum; }
  float CurrentProgress() const { return Part(CurrentPotentialNum); }
  float IncreasedProgress() const { return Part(IncreasedPotentialNum()); }
  void SetIncrementPotentialNum(int64_t num) { IncrementPotentialNum = num; }
  bool IsEnoughNecessaryLevel(int64_t cardLevel) const { return cardLevel >= NecessaryLevel; }
  bool IsInEffect(int64_t cardLevel) const { return IsEnoughNecessaryLevel(cardLevel) && IsMaxCurrentPotential(); }

private:
  float Part(int64_t points) const { return MaxPotentialNum ? static_cast<float>(points) / static_cast<float>(MaxPotentialNum) : 1; }
};

// All gauges of one card: the player's own, or those that came with another player's card.
class PotentialModel {
public:
  PotentialModel(const CardMaster* card, bool isMyUserCard, const NetworkModel::PotentialNetworkModel* others);
  PotentialModel(const CardMaster* card, const NetworkModel::PotentialNetworkModel* others) : PotentialModel(card, false, others) {}

  std::vector<PotentialGaugeModel> potentialGaugeModelList;
  std::vector<const PotentialGaugeModel*> ItemProducePotentialList() const;
  const PotentialGaugeModel* StarRarityPotential() const { return FirstOf(PotentialGaugeType::StarRarity); }
  const PotentialGaugeModel* FirstOf(PotentialGaugeType type) const;
  const PotentialGaugeModel* GetGauge(int64_t gaugeId) const;
  bool IsExistsItemProducePotentials() const;
  int64_t GetTotalBonusAtk(int64_t level) const;
  int64_t GetTotalBonusHp(int64_t level) const;
  bool IsAlreadyStarRarity(int64_t level) const {
    auto star = StarRarityPotential();
    return star && star->IsInEffect(level);
  }
};

// Colours of the gauges, as codes.
namespace PotentialGaugeDefine {
inline constexpr std::string_view BattleLeaderSkillGaugeFrameColor = "#FF0600", BattleLeaderSkillGaugeBarColor = "#FF8874";
std::string_view GaugeFrameColor(CardType type);
std::string_view GaugeBarColor(CardType type);
}

}
