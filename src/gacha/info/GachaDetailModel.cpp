/*
 * Turns the server's reply about a gacha into rates in percent, grouped by step, category and
 * rarity, and flattens one step of them into rows for a list. Which parts are open and which rate
 * is displayed is kept in the model; MakeDetailRows reads it anew at each call, so whoever changes
 * it has to ask for the rows again.
 */
#include "GachaDetailModel.h"
#include "cards/CardRarityMaster.h"
#include "foundation/Utility.h"
#include "foundation/text/MessageManager.h"

namespace ovo::Gacha {

using MessageManager::GetMessage;

// A rate of 1500 becomes 1.5, which ToRateText writes as 1.500%.
static float ToPercent(int64_t thousandths) { return static_cast<float>(thousandths) / 1000; }
std::string ToRateText(float percent) { return Format("{0:F3}%", percent); }

int DetailStepData::GetAllListLineCount() const {
  int lines = 0;
  // One line for the caption and one for every two cards: 5 cards take 3 + 1 lines.
  for (auto& rarity : RarityRateList) lines += rarity.CardListLineCount() + 1;
  return lines;
}

static DetailCardData CardOf(const NetworkModel::GachaDetailCardNetworkModel& card) {
  // The tag holds four flags from bit 0 upwards; a tag of 5 means new and event buff.
  auto has = [&](int bit) { return (card.tag >> bit & 1) != 0; };
  return {card.cardId, ToPercent(card.rate), ToPercent(card.chanceRate), has(0), has(1), has(2), has(3)};
}

static DetailStepData CategoryOf(const NetworkModel::GachaDetailStepNetworkModel& info) {
  DetailStepData category{.Description = info.description};
  for (auto& [id, rates] : info.rates) {
    auto& rarity = category.RarityRateList.emplace_back(static_cast<Rarity>(id), ToPercent(rates.rate), ToPercent(rates.chanceRate));
    for (auto& card : rates.details) rarity.CardList.push_back(CardOf(card));
  }
  return category;
}

// Members are set in the order of the header, where HasChanceTime stands before
// DisplayedChanceUpRate; swapped there, the latter would start from an unset value.
GachaDetailModel::GachaDetailModel(const NetworkModel::ResGachaDetail& reply, const GachaModel& gacha)
  : GachaId(gacha.GachaId),
    StepImages(reply.stepImages),
    HasChanceTime(gacha.ChanceEndTime && *gacha.ChanceEndTime > Orrery::Common::Utility::GetUnixTime()),
    IsMaxDreamGauge(gacha.IsDreamGaugeFull()),
    DisplayedChanceUpRate(HasChanceTime) {
  for (auto& [step, categories] : reply.rateInfo)
    for (auto& category : categories) StepInfoList[step].push_back(CategoryOf(category));
  if (reply.caution) CautionList = reply.caution->rates;
}

// ---- as rows

static void AddRow(GachaDetailRows& rows, GachaDetailRow row) { rows.push_back(std::make_shared<GachaDetailListData>(std::move(row))); }

static void AddRarity(GachaDetailRows& rows, const DetailRarityData& rarity, int category, bool isChanceUp) {
  auto master = CardRarityMaster::GetByPK(static_cast<int32_t>(rarity.Rarity));
  AddRow(rows,
    {.Type = GachaDetailListNodeType::RarityCaption,
      .Text = GetMessage(MessageID::GachaCardTotalNumByRarity, master ? master->RarityName : "", rarity.CardList.size()),
      .CategoryIndex = category,
      .Rarity = rarity.Rarity,
      .Rate = ToRateText(isChanceUp ? rarity.TotalChanceRate : rarity.TotalRate),
      .DisplayedChanceUpRate = isChanceUp,
      .IsOpened = rarity.IsShowCardRate});
  // The caption stays in the list even when its cards are shut, so that a tap can open them again.
  if (!rarity.IsShowCardRate) return;
  // Five cards give rows of 2, 2 and 1, which must agree with CardListLineCount, as the popup
  // slides its rows by that number.
  for (size_t i = 0; i < rarity.CardList.size(); i += 2) {
    GachaDetailRow row{.Type = GachaDetailListNodeType::CardRate, .DisplayedChanceUpRate = isChanceUp};
    for (size_t k = i; k < std::min(i + 2, rarity.CardList.size()); ++k) row.CardRateList.push_back(rarity.CardList[k]);
    AddRow(rows, std::move(row));
  }
}

GachaDetailRows MakeDetailRows(const GachaDetailModel& model, int64_t stepId) {
  GachaDetailRows rows;
  // A step that isn't in the model gives no categories, but the rows of the caution still follow.
  if (auto step = model.StepInfoList.find(stepId); step != model.StepInfoList.end())
    for (int c = 0; auto& category : step->second) {
      AddRow(rows,
        {.Type = GachaDetailListNodeType::CategoryCaption,
          .Text = GetMessage(MessageID::GachaAdventCard, category.Description),
          .CategoryIndex = c,
          .IsOpened = category.IsShowCategoryCard});
      if (category.IsShowCategoryCard)
        for (auto& rarity : category.RarityRateList) AddRarity(rows, rarity, c, model.DisplayedChanceUpRate);
      ++c;
    }
  if (model.HasChanceTime)
    AddRow(rows, {.Type = GachaDetailListNodeType::SwitchChanceUp, .DisplayedChanceUpRate = model.DisplayedChanceUpRate});
  AddRow(rows, {.Text = GetMessage(MessageID::GachaCaution)});
  for (auto& caution : model.CautionList) AddRow(rows, {.Type = GachaDetailListNodeType::Caution, .Text = caution});
  return rows;
}

}
