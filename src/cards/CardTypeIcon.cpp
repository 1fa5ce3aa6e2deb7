/*
 * Shows a card's type as a coloured sign and frame, and lets several types share one place by
 * fading between them. Setting a type stops the running fade, shows the main type at once and
 * starts a new fade only if a released sub type is there.
 */
#include "CardTypeIcon.h"
#include "engine/core/Clock.h"

using namespace Engine;

void CardTypeMark::SetType(CardType type) {
  Host().SetActive(type != CardType::None);
  bool isSuperior = ovo::CardTypeUtility::IsSuperiorType(type);
  auto color = ovo::CardTypeUtility::ColorOf(type);
  disc->SetColor(Lerp(color, Color{1, 1, 1, 1}, 0.28f));
  disc->endColor = color;
  disc->borderColor = isSuperior ? Color::Hex(0xFFD84A) : Color{1, 1, 1, 1};
  disc->Changed();
  sign->SetName(ovo::CardTypeUtility::SignOf(type));
  sign->SetColor(isSuperior ? Color::Hex(0xFFF1A8) : Color{1, 1, 1, 1});
}

void CardTypeMark::SetAlpha(float alpha) { Host().GetOrAdd<CanvasGroup>()->SetAlpha(alpha); }

void CardTypeFrame::SetCardType(CardType type) {
  auto color = type == CardType::None ? Color::Hex(0xD8D3E2) : ovo::CardTypeUtility::ColorOf(type);
  panel->SetColor(Lerp(color, Color{1, 1, 1, 1}, 0.45f));
  panel->SetEndColor(color);
}

void CardTypeIcon::SetCardMainType(CardType type) {
  // Comes first, so that the old fade cannot change the marks after they are set below.
  turns = {};
  mainType->SetAlpha(1);
  mainType->SetType(type);
  for (auto& sub : subTypes) sub->Host().SetActive(false);
}

void CardTypeIcon::SetCardType(const CardTypeModel& model) {
  SetCardMainType(model.MainTypeModel.Type);
  std::vector<CardTypeMark*> marks{mainType.Get()};
  for (auto& type : model.SubTypeModelList) {
    // The main mark is counted in marks, so with two sub marks the list stops at three and the
    // index below stays in range.
    if (!type.IsReleased || marks.size() > subTypes.size()) continue;
    auto mark = subTypes[marks.size() - 1].Get();
    mark->SetType(type.Type);
    mark->SetAlpha(0);
    marks.push_back(mark);
  }
  if (marks.size() > 1) turns = TakeTurns(std::move(marks));
}

// The marks are taken by value because the task outlives the call that starts it. With three marks
// the pairs are 0 to 1, 1 to 2, 2 to 0.
Task<> CardTypeIcon::TakeTurns(std::vector<CardTypeMark*> marks) {
  co_await Delay(waitTimeBeforeFadeMs / 1000.0);
  for (size_t index = 0;; index = (index + 1) % marks.size()) {
    auto next = marks[(index + 1) % marks.size()];
    // The lower bound keeps a duration of zero from dividing by zero.
    for (float part = 0; part < 1; part += Time::Delta() / std::max(cardTypeIconFadeDuration, 0.01f)) {
      marks[index]->SetAlpha(1 - part);
      next->SetAlpha(part);
      co_await NextFrame();
    }
    // The loop ends before part is drawn at 1, so the final values are set here.
    marks[index]->SetAlpha(0);
    next->SetAlpha(1);
    co_await Delay(cardTypeIconFadeIntervalMs / 1000.0);
  }
}

DEFINE_COMPONENT(CardTypeMark)
DEFINE_COMPONENT(CardTypeFrame)
DEFINE_COMPONENT(CardTypeIcon)
