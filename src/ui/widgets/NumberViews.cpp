/*
 * Writes times, signed percentages and a counter that runs to its goal. In the counter, value is
 * the goal and seen the number last written; a new run starts from seen, so a change on the way
 * causes no jump.
 */
#include "NumberViews.h"
#include "foundation/text/Format.h"

void TimeView::Render(int64_t seconds, Color color) {
  if (!defaultTimeColor) defaultTimeColor = timeText->GetColor();
  // 61 seconds become 120 and show as 02 minutes; 0 becomes 59 and still shows 00.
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
  StandBack(*valueText, value == 0);
}

void RollingNumber::Write(int64_t number) {
  run.Kill();
  seen = number;
  label->SetText(Format("{0:#,0}", number));
}

void RollingNumber::Show(int64_t next, std::optional<int64_t> before) {
  int64_t change = before ? next - *before : 0;
  if (difference) {
    difference->Host().SetActive(change != 0);
    difference->SetText(Format(change > 0 ? "+{0:#,0}" : "{0:#,0}", change));
    difference->SetColor(change > 0 ? riseColor : fallColor);
  }
  // Asked again for the goal it is running to, the counter lets that run finish instead of easing
  // anew.
  bool isSame = std::exchange(value, next) == next && run.IsPlaying();
  if (isSame) return;
  if (!IsActive() || seen == next) return Write(next);
  run.Kill();
  run = Tween::Value(
    0, 1, 0.28f,
    [this, from = seen](float part) {
      seen = from + static_cast<int64_t>(static_cast<double>(value - from) * part);
      label->SetText(Format("{0:#,0}", seen));
    },
    this)
          .SetEase(Ease::OutCubic)
          .SetUnscaled();
}

void RollingNumber::ShowNone(std::string_view words) {
  Show(0);
  // Show may have started a run to 0, which would write over the words.
  run.Kill();
  seen = 0;
  label->SetText(words);
}

DEFINE_COMPONENT(TimeView)
DEFINE_COMPONENT(BonusText)
DEFINE_COMPONENT(RollingNumber)
