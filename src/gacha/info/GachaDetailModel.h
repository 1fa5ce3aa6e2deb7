#pragma once
// The rates of a gacha: for each step its categories, their rarities, and every card with its chance.
#include "gacha/GachaModel.h"
#include "cards/Types.h"
#include "ui/lists/ListData.h"

namespace ovo::Gacha {

struct DetailCardData {
  int64_t CardId;
  float Rate, ChanceRate;                       // in percent; the second one while a chance is running
  bool IsNew, IsLimited, IsEventBuff, IsPickup;
};

struct DetailRarityData {
  ::Rarity Rarity;
  float TotalRate, TotalChanceRate;
  std::vector<DetailCardData> CardList;
  bool IsShowCardRate = true;                   // open
  int CardListLineCount() const { return static_cast<int>(CardList.size() + 1) / 2; }
};

struct DetailStepData {
  std::string Description;
  std::vector<DetailRarityData> RarityRateList;
  bool IsShowCategoryCard = true;
  int GetAllListLineCount() const;
};

struct GachaDetailModel {
  GachaDetailModel(const NetworkModel::ResGachaDetail& reply, const GachaModel& gacha);
  int64_t GachaId;
  OrderedMap<int64_t, std::vector<DetailStepData>> StepInfoList;
  std::vector<std::string> StepImages, CautionList;
  bool HasChanceTime, IsMaxDreamGauge, DisplayedChanceUpRate;
  bool IsStepGacha() const { return StepInfoList.size() > 1; }
};

ENUMERATION(
  GachaDetailListNodeType, int32_t, Caption = 0, CategoryCaption = 1, RarityCaption = 2, CardRate = 3, SwitchChanceUp = 4, Caution = 5)

// One row of the list.
struct GachaDetailRow {
  GachaDetailListNodeType Type = GachaDetailListNodeType::Caption;
  std::string Text;
  int CategoryIndex = 0;
  ::Rarity Rarity = ::Rarity::None;
  std::string Rate;
  bool DisplayedChanceUpRate = false, IsOpened = true;
  std::vector<DetailCardData> CardRateList;     // one or two
};
struct GachaDetailListData : IFlexibleSizeListData, GachaDetailRow {
  explicit GachaDetailListData(GachaDetailRow row) : GachaDetailRow(std::move(row)) {}
};
using GachaDetailRows = std::vector<std::shared_ptr<GachaDetailListData>>;
GachaDetailRows MakeDetailRows(const GachaDetailModel& model, int64_t stepId);
std::string ToRateText(float percent);

}
