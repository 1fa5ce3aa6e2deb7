#pragma once
#include "CardRarityMaster.h"
#include "CardSkillMasters.h"
#include "CardTypeMaster.h"

struct CharacterMaster;

struct CardMessageMaster : MasterBase<CardMessageMaster> {
  RECORD(CardMessageMaster, Engine::NoBase)
  FIELD(CardMessageId, int32_t) = 0;
  FIELD(MessageType, int32_t) = 0;
  FIELD(Message, std::string);
  FIELD(DeleteFlg, int32_t) = 0;
  RECORD_END

  static const CardMessageMaster* GetByPK(int32_t cardMessageId, int32_t messageType);
};

// A card of an idol: who, how rare, what it can do and how its statuses grow.
struct CardMaster : MasterBase<CardMaster> {
  MEMBER_ENUMERATION(GrowType, int32_t, Normal = 1, Early = 2, Late = 3)
  RECORD(CardMaster, Engine::NoBase)
  FIELD(CardId, int32_t) = 0;
  FIELD(GroupId, int32_t) = 0;                  // cards of a group share potential and intimacy
  FIELD(RarityId, int32_t) = 0;
  FIELD(CardMessageId, int32_t) = 0;
  FIELD(CardName, std::string);
  FIELD(DefaultHp, int32_t) = 0;
  FIELD(DefaultAttack, int32_t) = 0;
  FIELD(MaxHp, int32_t) = 0;
  FIELD(MaxAttack, int32_t) = 0;
  FIELD(BreakMaxHp, int32_t) = 0;
  FIELD(BreakMaxAttack, int32_t) = 0;
  FIELD(MemberSkillId, int32_t) = 0;            // of battles
  FIELD(LiveLeaderSkillId, int32_t) = 0;
  FIELD(LiveMemberSkillId, int32_t) = 0;
  FIELD(ComboIds, std::vector<int32_t>);
  FIELD(CharacterId, int32_t) = 0;
  FIELD(FacialImageId, int32_t) = 0;            // names its pictures; evolution is judged by it
  FIELD(CardTypeId, int32_t) = 0;
  FIELD(HpGrowType, int32_t) = 0;
  FIELD(AttackGrowType, int32_t) = 0;
  FIELD(SignFlg, int32_t) = 0;
  FIELD(StartTime, int32_t) = 0;                // released from then on
  FIELD(MaxLevel, int32_t) = 0;
  FIELD(BreakMaxLevel, int32_t) = 0;            // with every sparkle level
  FIELD(Role, int32_t) = 0;
  FIELD(StockFlg, int32_t) = 0;                 // owned as a count
  RECORD_END

  static constexpr float CurveCompensation = 6;
  static constexpr int32_t ZeroProfileCardID = 346, EventVuriCardId = 2001;

  static constexpr auto PrimaryKey = &CardMaster::CardId;
  // For a profile card that was never chosen.
  static const CardMaster* GetOrDefault(int64_t id) { return GetByPK(id ? id : ZeroProfileCardID); }
  static std::vector<const CardMaster*> GetReleasedAllCards();

  // ---- related rows; none when missing
  const ::CharacterMaster* CharacterMaster() const;
  const ::SkillMemberMaster* SkillMemberMaster() const { return ::SkillMemberMaster::GetByPK(MemberSkillId); }
  const ::LiveSkillMemberMaster* LiveSkillMemberMaster() const { return ::LiveSkillMemberMaster::GetByPK(LiveMemberSkillId); }
  const ::LiveSkillLeaderMaster* LiveSkillLeaderMaster() const { return ::LiveSkillLeaderMaster::GetByPK(LiveLeaderSkillId); }
  const ::CardTypeMaster* CardTypeMaster() const { return ::CardTypeMaster::GetByPK(CardTypeId); }
  const CardRarityMaster* RarityMaster() const { return CardRarityMaster::GetByPK(RarityId); }
  std::vector<const CardMessageMaster*> CardMessageMasterList() const;       // the first one is its line

  ::Rarity Rarity() const { return static_cast<::Rarity>(RarityId); }
  CardType Type() const { return static_cast<CardType>(CardTypeId); }
  bool IsStock() const { return StockFlg == 1; }
  bool HasSign() const { return SignFlg == 1; }
  bool IsEventVuri() const { return CardId == EventVuriCardId; }
  bool HasIntimateGauge() const { return !IsEventVuri() && !IsStock(); }
  bool IsNft() const;
  bool IsEvolved() const;
  bool IsEvolvedOnly() const;                   // has no other form

  // ---- statuses at a level: a curve up to MaxLevel, a straight line above it
  int64_t CalculateHp(int64_t level) const { return CalculateStatus(level, HpGrowType, DefaultHp, MaxHp, BreakMaxHp); }
  int64_t CalculateAtk(int64_t level) const { return CalculateStatus(level, AttackGrowType, DefaultAttack, MaxAttack, BreakMaxAttack); }

  // ---- intimacy
  int32_t MaxIntimate() const;
  std::string GetIntimateFraction(int64_t numerator, bool showMax) const;     // "12/40", "MAX", "-/-"
  std::string SetColorMaxIntimate(int64_t numerator) const;
  bool IsInferiorIntimateMax() const;
  bool IsSuperiorIntimateMax() const;
  bool IsMyRarityIntimateMax() const;

  // Whether the card earns more points in the current event; -1 for no team.
  bool HasPointUpBonus(int64_t jackTeamId) const;

  // ---- pictures
  static std::string GetCardFileName(int64_t cardId);
  static std::string GetCardFaceFileName(int64_t faceId);
  static std::string GetStandUpIllustFileName(int64_t faceId);
  static std::string GetAutographFileName(int64_t facialImageId);
  std::string GetCardFileName() const { return GetCardFileName(CardId); }
  std::string GetCardFaceFileName() const { return GetCardFaceFileName(FacialImageId); }
  std::string GetStandUpIllustFileName() const { return GetStandUpIllustFileName(FacialImageId); }
  std::string GetAutographFileName() const { return GetAutographFileName(FacialImageId); }

private:
  int64_t CalculateStatus(int64_t level, int32_t growType, int32_t level1Val, int32_t levelMaxVal, int32_t breakLevelMaxVal) const;
};

struct CardLevelMaster : MasterBase<CardLevelMaster> {
  RECORD(CardLevelMaster, Engine::NoBase)
  FIELD(Level, int32_t) = 0;
  FIELD(RarityId, int32_t) = 0;
  FIELD(NecessaryExp, int32_t) = 0;             // from the level below
  FIELD(AccumulateExp, int32_t) = 0;            // in all
  FIELD(DeleteFlg, int32_t) = 0;
  RECORD_END

  static const CardLevelMaster* GetByPK(int64_t level, int32_t rarityId);
};

// The two surfaces of one owned card.
struct EvolutionMaster : MasterBase<EvolutionMaster> {
  RECORD(EvolutionMaster, Engine::NoBase)
  FIELD(EvolutionId, int32_t) = 0;
  FIELD(BaseCardId, int32_t) = 0;
  FIELD(MaterialCardId, int32_t) = 0;
  FIELD(EvolutionCardId, int32_t) = 0;
  FIELD(DeleteFlg, int32_t) = 0;
  RECORD_END

  static const EvolutionMaster* GetByBaseCardId(int64_t cardId) { return FindBy<&EvolutionMaster::BaseCardId>(cardId); }
  static const EvolutionMaster* GetByEvolutionCardId(int64_t cardId) { return FindBy<&EvolutionMaster::EvolutionCardId>(cardId); }
  static std::optional<int64_t> GetAnotherSurfaceCardId(int64_t cardId);
  static bool IsEvolvedOnly(int32_t cardId) { return !GetByBaseCardId(cardId) && !GetByEvolutionCardId(cardId); }
  static bool CanEvolveCard(int32_t cardId) { return GetByBaseCardId(cardId); }
};

struct CardNftMaster : MasterBase<CardNftMaster> {
  RECORD(CardNftMaster, Engine::NoBase)
  FIELD(CardId, int64_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &CardNftMaster::CardId;
};

// ---- what can be told from a card's id. An id without a row has level 1 and is worth nothing.
namespace ovo::CardStatusUtility {

std::span<const CardLevelMaster* const> GetCardLevelMasters(int64_t cardId);
int64_t GetCardLevel(int64_t cardId, int64_t accumulateExp);
float CalculateNextLevelExpProgress(int64_t cardId, int64_t level, int64_t accumulateExp);      // 1 at the last level
int64_t CalculateSparkleLevel(int64_t cardId, SparkleGaugeId gaugeId, int64_t sparkleExp);
int64_t CalculateHp(int64_t cardId, int64_t level);
int64_t CalculateAtk(int64_t cardId, int64_t level);

}

namespace ovo::CardUtility {

int64_t GetMaxLevel(int64_t cardId);
int64_t GetGroupIdByCardId(int64_t cardId);
std::vector<int32_t> GetCardIdsByGroupId(int64_t groupId);
float GetIntimateCoefficient(int64_t cardId);
bool IsAutoLock(int64_t cardId);
int32_t GetSalesPrice(Rarity rarity);

}
