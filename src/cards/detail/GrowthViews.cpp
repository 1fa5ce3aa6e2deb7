/*
 * Fills the gauges of a card's growth from their models. For sparkle and potential alike,
 * Initialize gives the present state, and Show or UpdateGauge then moves the bars to what a lesson
 * would bring. The later calls build on the first: they do not decide which gauges are visible,
 * nor set a potential gauge's name, colours or maximum. SparkleInfoView finds the model for each
 * of its gauges by position, through GaugeIdAt. Optional texts and objects are tested before use,
 * so one view can serve layouts that lack them.
 */
#include "GrowthViews.h"
#include "engine/anim/Tween.h"
#include "foundation/text/MessageManager.h"

namespace ovo::Idol {

// ---- sparkle

void SparkleGaugeView::ShowLevel(const IdolSparkleLevelModel* level, bool isLevelUp) {
  // The layout's own colour is kept on the first call, before anything overwrites it; otherwise
  // there would be no way back from levelUpColor.
  if (!levelColor) levelColor = levelText->GetColor();
  levelText->SetColor(isLevelUp ? levelUpColor : *levelColor);
  levelObject->SetActive(level);
  if (emptyObject) emptyObject->SetActive(!level);
  // Without a level the numbers are hidden, so their old texts may stay.
  if (!level) return;
  levelText->SetText(std::to_string(level->CurrentSparkleLevel()));
  maxLevelText->SetText(std::to_string(level->MaxSparkleLevel));
}
void SparkleGaugeView::Initialize(const IdolSparkleLevelModel& level) {
  gauge->Initialize(level.CurrentExpProgress());
  ShowLevel(&level);
}
void SparkleGaugeView::Show(const IdolSparkleLevelModel& level, bool isLevelUp) {
  gauge->UpdateProgress(level.CurrentExpProgress(), isLevelUp);
  ShowLevel(&level, isLevelUp);
}
void SparkleGaugeView::ShowEmpty() {
  gauge->Initialize(0);
  ShowLevel(nullptr);
}

void SparkleGaugeView::ShowMaxLevelChange(int32_t change) {
  // A change of 0 leaves the colour alone. From 50 to 60 the change is 10 and takes levelUpColor;
  // from 60 to 50 it takes levelDownColor.
  if (change != 0) maxLevelText->SetColor(change > 0 ? levelUpColor : levelDownColor);
}

// Ids start at 1 and positions at 0, so the gauges in the layout must stand in the order of their
// ids.
static SparkleGaugeId GaugeIdAt(size_t index) { return static_cast<SparkleGaugeId>(index + 1); }

void SparkleInfoView::Initialize(const IdolSparkleModel& sparkle) {
  for (size_t i = 0; i < gauges.size(); ++i) {
    auto found = sparkle.SparkleLevelModelMap.find(GaugeIdAt(i));
    bool has = found != sparkle.SparkleLevelModelMap.end();
    // A gauge that the card's map lacks is hidden, not shown as empty.
    gauges[i]->Host().SetActive(has);
    if (has) gauges[i]->Initialize(*found->second);
  }
}
void SparkleInfoView::Show(const IdolSparkleModel& sparkle, const std::vector<SparkleGaugeId>& levelUpGaugeIds) {
  // Visibility is not touched and gauges without a model are skipped, so Initialize has to come
  // first for the same card.
  for (size_t i = 0; i < gauges.size(); ++i)
    if (auto found = sparkle.SparkleLevelModelMap.find(GaugeIdAt(i)); found != sparkle.SparkleLevelModelMap.end())
      gauges[i]->Show(*found->second, std::ranges::count(levelUpGaugeIds, GaugeIdAt(i)) > 0);
}
void SparkleInfoView::ShowMaxLevelChange(const IdolSparkleModel& before, const IdolSparkleModel& now) {
  auto most = [](const IdolSparkleModel& sparkle, size_t i) {
    auto found = sparkle.SparkleLevelModelMap.find(GaugeIdAt(i));
    // A missing gauge counts as 0: none before and 30 now gives +30, while missing on both sides
    // gives 0 and no colour.
    return found == sparkle.SparkleLevelModelMap.end() ? 0 : found->second->MaxSparkleLevel;
  };
  for (size_t i = 0; i < gauges.size(); ++i) gauges[i]->ShowMaxLevelChange(most(now, i) - most(before, i));
}
void SparkleInfoView::ShowEmpty() {
  for (auto& gauge : gauges) {
    // An earlier Initialize may have hidden some of them.
    gauge->Host().SetActive(true);
    gauge->ShowEmpty();
  }
}

// ---- potential

void PotentialIcon::Initialize(const PotentialGaugeModel& model, int64_t cardLevel) {
  // The battle leader skill has its own icon, so the type mark is set to None. A GaugeType not
  // named here leaves the mark as it was.
  bool isBattle = model.GaugeType == PotentialGaugeType::BattleLeaderSkill;
  battleLeaderIcon->SetActive(isBattle);
  if (isBattle) type->SetType(CardType::None);
  else if (model.GaugeType == PotentialGaugeType::SubType) type->SetType(static_cast<CardType>(model.SubTypeId));
  else if (model.GaugeType == PotentialGaugeType::SuperiorType) type->SetType(static_cast<CardType>(model.SuperiorOrSelfTypeId));
  for (auto& lock : lockOnNotMaxObjs) lock->SetActive(!model.IsInEffect(cardLevel));
}

struct PotentialLook {
  MessageID name;
  std::string_view frame, bar;
};
// Chooses the message and the two colour texts by GaugeType. For other types it returns nothing,
// and Initialize then keeps the name and colours that the view has.
static std::optional<PotentialLook> LookOf(const PotentialGaugeModel& model) {
  using namespace PotentialGaugeDefine;
  auto typed = [](MessageID name, int32_t id) {
    auto type = static_cast<CardType>(id);
    return PotentialLook{name, GaugeFrameColor(type), GaugeBarColor(type)};
  };
  switch (model.GaugeType) {
    case PotentialGaugeType::BattleLeaderSkill:
      return PotentialLook{MessageID::UnlockBattleLeaderSkill, BattleLeaderSkillGaugeFrameColor, BattleLeaderSkillGaugeBarColor};
    case PotentialGaugeType::SubType: return typed(MessageID::UnlockSubType, model.SubTypeId);
    case PotentialGaugeType::SuperiorType: return typed(MessageID::EvolveSuperiorType, model.SuperiorOrSelfTypeId);
    default: return std::nullopt;
  }
}

void PotentialGaugeView::Initialize(const PotentialGaugeModel& model, int64_t cardLevel) {
  icon->Initialize(model, cardLevel);
  if (auto look = LookOf(model)) {
    if (gaugeNameText) gaugeNameText->SetText(MessageManager::GetMessage(look->name));
    Color color;
    // A text that cannot be read as a colour leaves the present one in place. The border is a
    // plain field, so the panel has to be told of the change.
    if (Color::FromText(color, look->frame)) {
      gaugeFrame->borderColor = color;
      gaugeFrame->Changed();
    }
    if (Color::FromText(color, look->bar)) gauge->SetColor(color);
  }
  if (currentNumText) {
    currentNumText->SetText(std::to_string(model.CurrentPotentialNum));
    currentNumText->SetColor(NumberColor(model.IsMaxCurrentPotential()));
  }
  ShowIncreased(model);
  maxNumText->SetText(std::to_string(model.MaxPotentialNum));
  // The bar starts at the current progress; UpdateGauge later moves it to the increased one.
  gauge->Initialize(model.CurrentProgress());
}

void PotentialGaugeView::ShowIncreased(const PotentialGaugeModel& model) {
  if (!increasedNumText) return;
  increasedNumText->SetText(std::to_string(model.IncreasedPotentialNum()));
  increasedNumText->SetColor(NumberColor(model.IsMaxIncreasedPotential()));
}
void PotentialGaugeView::UpdateGauge(const PotentialGaugeModel& model) {
  ShowIncreased(model);
  gauge->UpdateProgress(model.IncreasedProgress(), false);
}

void PotentialGaugeView::BlinkIncreasedNum(bool isBlinking) {
  if (!increasedNumText) return;
  // An earlier blink must end before the alpha is reset, or it would go on changing it. Stopped at
  // 0.4, the text returns to 1. A blink fades to 0.25 in half a second and back in another, until
  // the next call ends it.
  Tween::KillAll(*increasedNumText);
  increasedNumText->SetAlpha(1);
  if (isBlinking) Tween::Alpha(*increasedNumText, 0.25f, 0.5f).SetEase(Ease::InOutSine).SetLoops(-1, LoopKind::Yoyo);
}

}

DEFINE_COMPONENT(ovo::Idol::SparkleGaugeView)
DEFINE_COMPONENT(ovo::Idol::SparkleInfoView)
DEFINE_COMPONENT(ovo::Idol::PotentialIcon)
DEFINE_COMPONENT(ovo::Idol::PotentialGaugeView)
