/*
 * Shows the time since a player's last login as text and as a coloured mark.
 */
#include "LastLoginView.h"
#include "foundation/TimeUtility.h"

void LastLoginView::Show(int64_t lastLoginTime) {
  timeText->SetText(TimeUtility::GetLastLoginTimeString(lastLoginTime));
  auto days = static_cast<double>(Orrery::Common::Utility::GetUnixTime() - lastLoginTime) / 86400;
  Color color{0, 0, 0, 0};
  // The last match wins, so colors must rise by Day: with 0, 3 and 7, 4.5 days take the colour of
  // 3. Without a match the mark stays transparent.
  for (auto& from : colors)
    if (from.Day <= days) color = from.Color;
  mark->SetColor(color);
}

DEFINE_COMPONENT(LastLoginView)
