#pragma once
// What each kind of lesson would do to a card, before anything is paid. All of them are rebuilt by UpdateUserCard.
//
//   GroupLessonModel lesson;
//   lesson.UpdateUserCard(record);
//   lesson.Materials.Items[0]->SetUseNum(3);
//   lesson.Update();
//   lesson.Forecast->BasicStatusModel().Level
#include "Materials.h"
#include "cards/UserCard.h"

ENUMERATION(LessonType, int32_t, Group = 0, Special = 1, Sparkle = 2, ItemProduce = 3, StarLesson = 4)

namespace Lessons {

using Record = Card::UserCard::Record;
using CardRef = std::shared_ptr<Card::UserCard>;

// ---- fed with stock cards

class FeedingLessonModel {
public:
  virtual ~FeedingLessonModel() = default;
  CardRef Base, Forecast;                       // as it is, and as it will be
  LessonMaterials Materials;

  void UpdateUserCard(const Record& record);
  void Update();                                // after a choice
  void ResetSelectState();
  void SelectRecommend();
  virtual bool IsMax(const Card::UserCard& card) const = 0;    // nothing more can be reached

protected:
  virtual std::vector<const CardStockMaster*> MaterialRows() const = 0;
  virtual int64_t GaugeOf(const CardStockMaster& row) const = 0;
  virtual int64_t Need(int64_t gaugeId) const = 0;
  virtual void UpdateForecast() = 0;

private:
  std::vector<int64_t> gaugeIds;
};

// Experience, up to the highest level that is open.
class GroupLessonModel : public FeedingLessonModel {
public:
  bool IsMax(const Card::UserCard& card) const override { return card.IsLevelMax(); }

protected:
  std::vector<const CardStockMaster*> MaterialRows() const override;
  int64_t GaugeOf(const CardStockMaster&) const override { return 0; }
  int64_t Need(int64_t gaugeId) const override;
  void UpdateForecast() override;
};

// Sparkle gauges, each with a material of its own.
class IdolSparkleLessonModel : public FeedingLessonModel {
public:
  bool IsMax(const Card::UserCard& card) const override { return card.SparkleModel().IsCountMax(); }
  static std::vector<SparkleGaugeId> LevelUpGaugeIds(const Card::UserCard& before, const Card::UserCard& after);

protected:
  std::vector<const CardStockMaster*> MaterialRows() const override;
  int64_t GaugeOf(const CardStockMaster& row) const override { return row.Target; }
  int64_t Need(int64_t gaugeId) const override;
  void UpdateForecast() override;
};

// ---- special lesson

// Who can be given for it: other cards, or stock cards in their place.
struct SpecialLessonPartner : IFlexibleSizeListData {
  const ::CardMaster* CardMaster = nullptr;
  int64_t RequiredNum = 1, OwnedNum = 0;
  bool IsStockCard = false;
  std::vector<int64_t> UserCardIds;             // of the cards; one of them is chosen
  bool CanSpecialLesson() const { return OwnedNum >= RequiredNum; }
};

class SpecialLessonModel {
public:
  CardRef Base, Evolved;                        // none: she can't take it
  bool IsNew = false;                           // the player never had the evolved card
  std::vector<std::shared_ptr<SpecialLessonPartner>> PartnerList;            // other cards first
  void UpdateUserCard(const Record& record);
  bool CanSpecialLessonByNormalUserCard() const { return !PartnerList.empty() && PartnerList.front()->CanSpecialLesson(); }
};

// ---- item produce

struct ItemProduceGauge : IFlexibleSizeListData {
  int64_t GaugeId = 0, CardId = 0, CardLevel = 0, NeedLevel = 0;
  bool IsGaugeMax = false;
  bool HasEnoughLevel() const { return CardLevel >= NeedLevel; }
  bool CanLesson() const { return HasEnoughLevel() && !IsGaugeMax; }
};

class ItemProduceLessonModel {
public:
  CardRef Base;
  std::vector<std::shared_ptr<ItemProduceGauge>> GaugeList;
  LessonMaterials Materials;                    // for all gauges
  std::optional<int64_t> SelectedGaugeId;       // whose items are being chosen

  void UpdateUserCard(const Record& record);
  void Update();                                // after a choice
  void SelectRecommend();                       // for the selected gauge
  void SelectRecommendOfAll();                  // what one has taken is not there for the next
  bool IsAllGaugeMax() const;
  bool IsExistCanLessonGauge() const;           // and something to bring it on with

  // With what is chosen: the gauges with their increase, and the statuses once they are full.
  std::vector<ovo::Idol::PotentialGaugeModel> ForecastGauges() const;
  std::vector<ovo::Idol::PotentialGaugeModel> NewlyMaxedGauges() const;
  int64_t ForecastAtk() const;
  int64_t ForecastHp() const;
  CardType ForecastMainType() const;
};

// ---- star lesson

struct StarLessonCondition : IFlexibleSizeListData {
  std::string Label;
  bool IsAchieved = false;
  ::LessonType LessonType = ::LessonType::Group;               // the kind of lesson that helps
};

struct StarLessonResourceModel {
  const CardMaster* StockCardMaster = nullptr;  // the partner
  int64_t NecessaryCardNum = 0, OwnCardNum = 0, NecessaryItemNum = 0, OwnItemNum = 0, NecessaryMoney = 0, OwnMoney = 0;
  bool IsEnoughAll() const { return OwnCardNum >= NecessaryCardNum && OwnItemNum >= NecessaryItemNum && OwnMoney >= NecessaryMoney; }
};

class StarLessonModel {
public:
  CardRef Base;
  std::string CautionMessage;                   // why it is not offered; empty: it is
  std::vector<std::shared_ptr<StarLessonCondition>> ConditionList;
  StarLessonResourceModel Resources;

  void UpdateUserCard(const Record& record);
  bool IsViewable() const { return CautionMessage.empty(); }
  bool IsAllAchievedCondition() const;
  const ovo::Idol::PotentialGaugeModel* Gauge() const { return Base->PotentialModel().StarRarityPotential(); }
};

}
