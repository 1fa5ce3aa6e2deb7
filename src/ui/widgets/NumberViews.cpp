#include "NumberViews.h"

void TimeView::Render(int64_t seconds, Color color) {
  if (!defaultTimeColor) defaultTimeColor = timeText->GetColor();
  if (!showSeconds) seconds += 59;
  std::string text;
  if (showHours) text += fmt::format("{:02}", seconds / 3600 % 24);
  if (showMinutes) text += fmt::format("{}{:02}", showHours ? ":" : "", seconds / 60 % 60);
  if (showSeconds) text += fmt::format("{}{:02}", showMinutes ? ":" : "", seconds % 60);
  timeText->SetText(text);
  timeText->SetColor(color == Color{0, 0, 0, 0} ? *defaultTimeColor : color);
}

void BonusText::Render(int value) {
  signText->SetText(value > 0 ? "+" : "-");
  signText->Host().SetActive(value != 0);
  valueText->SetText(fmt::format("{}%", std::abs(int64_t{value})));
}

DEFINE_COMPONENT(TimeView)
DEFINE_COMPONENT(BonusText)
