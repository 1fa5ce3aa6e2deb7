#pragma once
// A card as whoever opens its page hands it over, and what the page shows of it:
//
//   OneCardModel(userCard, isNew)           the player's own or another player's
//   OneCardModel(*row, true, isNew)         a reward, known by its row; with its large picture or without
//   OneCardModel(*row, sparkles, level)     one that waits in the present box
#include "cards/CardAcquiredState.h"
#include "cards/UserCard.h"

namespace Popup::CardDetail {

ENUMERATION(PanelType, int32_t, Status = 0, Aura = 1, StockCard = 2)
ENUMERATION(CardSkillTabIndex, int32_t, LiveSkill = 0, BattleSkill = 1)

// Worked out once. Of cards that the player does not hold it follows from their rows.
struct OneCardUserParameterModel {
  explicit OneCardUserParameterModel(const Card::UserCard& card);
  OneCardUserParameterModel(const CardMaster& card, int64_t level, const ovo::Idol::IdolSparkleModel& sparkle);

  int64_t UserCardId = 0, Level = 1, MaxLevel = 1;
  float ExpProgress = 0;                        // of the way to the next level
  ::CardTypeModel CardTypeModel;
  ovo::Idol::IdolUserCardSkillModel SkillModel;
  ::CardImageModel CardImageModel;
  std::optional<ovo::Idol::IntimateModel> IntimateModel;
  ovo::Idol::IdolSparkleModel SparkleModel;
  bool IsLocked = false, IsStar = false;
  ovo::CardAcquiredStateModel AcquiredStateModel;
  std::string CardDialog;                       // what she says

  int64_t GetAtk(bool useAuraEffect) const { return useAuraEffect ? auraOnAtk : auraOffAtk; }
  int64_t GetHp(bool useAuraEffect) const { return useAuraEffect ? auraOnHp : auraOffHp; }
  bool IsRewardMaxLevel() const { return Level == MaxLevel; }

private:
  int64_t auraOffAtk = 0, auraOnAtk = 0, auraOnHp = 0, auraOffHp = 0;
};

class OneCardModel {
public:
  enum class WhoseCard { MyUserCard, OthersCard, RewardCard, PresentCard };
  OneCardModel(std::shared_ptr<Card::UserCard> userCard, bool isNew = false);
  OneCardModel(const ::CardMaster& card, int32_t sparkleTime, int32_t level);
  OneCardModel(const ::CardMaster& card, bool isShowableLargeCard = false, bool isNew = false);

  const ::CardMaster* CardMaster;               // none: a card of which this version knows nothing
  bool IsShowableLargeCard, IsNew;

  bool IsMyUserCard() const { return whoseCard == WhoseCard::MyUserCard; }
  bool IsRewardCard() const { return whoseCard == WhoseCard::RewardCard; }
  bool IsStock() const { return CardMaster->IsStock(); }
  bool IsShowTabs() const;                      // the player's own
  bool IsShowAuraTab() const;                   // of an idol who has a level
  bool IsSetProfileCard() const;                // its face is the one on the player's profile
  const OneCardUserParameterModel& UserParameter() const;
  // After an operation on the player's own card. Without a record only what follows from it is worked out anew.
  void UpdateUserCard(Card::UserCard::Record record = {});

private:
  std::shared_ptr<Card::UserCard> userCard;
  WhoseCard whoseCard;
  int32_t presentSparkleTime = 0, presentCardLevel = 0;
  mutable std::shared_ptr<const OneCardUserParameterModel> userParameter;
};

// The cards to leaf through, and how the present one is looked at.
class CardDetailPopupModel {
public:
  CardDetailPopupModel(std::vector<OneCardModel> cards, int index, bool cannotMoveScene);

  bool CanMoveScene;                            // the popup may lead to another screen
  bool IsActiveAuraBonus = false;
  PanelType CurrentPanelType = PanelType::Status;
  CardSkillTabIndex CurrentSkillTabIndex = CardSkillTabIndex::LiveSkill;

  OneCardModel& CurrentCard() { return showAnotherSurfaceCard && anotherSurfaceCard ? *anotherSurfaceCard : Listed(); }
  const OneCardModel& CurrentCard() const { return const_cast<CardDetailPopupModel*>(this)->CurrentCard(); }
  int CurrentListIndex() const { return currentListIndex; }
  int64_t CurrentAtk() const { return CurrentCard().UserParameter().GetAtk(UsesAura()); }
  int64_t CurrentHp() const { return CurrentCard().UserParameter().GetHp(UsesAura()); }
  bool CanFlick() const { return cardModelList.size() > 1; }
  void AddIndex(int addValue);                  // round and round
  void SwapEvolution() { showAnotherSurfaceCard = !showAnotherSurfaceCard; }

private:
  OneCardModel& Listed() { return cardModelList[currentListIndex]; }
  bool UsesAura() const { return IsActiveAuraBonus && CurrentCard().IsMyUserCard(); }
  void SetIndex(int index);
  std::vector<OneCardModel> cardModelList;
  int currentListIndex = 0;
  std::optional<OneCardModel> anotherSurfaceCard;              // the other face, as a reward
  bool showAnotherSurfaceCard = false;
};

}
