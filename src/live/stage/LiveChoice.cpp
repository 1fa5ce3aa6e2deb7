/*
 * Carries the choice from screen to screen in the session: Keep writes each part under its own key
 * and Now puts them together again.
 */
#include "LiveChoice.h"
#include "storage/Session.h"

void LiveChoice::Keep() const {
  Session::Set(SessionKey::LiveStageChart, Chart);
  Session::Set(SessionKey::LiveStageLegacy, Chart.WantsLegacy);
  Session::Set(SessionKey::LiveResourceInfo, Price);
  // An old guest has to be deleted, as Now takes the mere presence of the key for a guest.
  if (Guest) Session::Set(SessionKey::LiveStageGuest, *Guest);
  else Session::Delete(SessionKey::LiveStageGuest);
  if (Unit.userUnitId) Session::Set(SessionKey::SelectUnit, Unit);
  Session::Set(SessionKey::MedleyBoostConsumeNum, BoostItems);
  Session::Set(SessionKey::LiveStagePointName, PointName);
}

LiveChoice LiveChoice::Now() {
  LiveChoice choice{.Chart = Session::GetValue(SessionKey::LiveStageChart),
    .Price = Session::GetValue(SessionKey::LiveResourceInfo),
    .Unit = Session::GetValue(SessionKey::SelectUnit),
    .BoostItems = Session::GetValue(SessionKey::MedleyBoostConsumeNum)};
  // Kept under its own key, this replaces whatever the stored chart says.
  choice.Chart.WantsLegacy = Session::GetValue(SessionKey::LiveStageLegacy);
  if (Session::HasKey(SessionKey::LiveStageGuest)) choice.Guest = Session::GetValue(SessionKey::LiveStageGuest);
  choice.PointName = Session::GetValue(SessionKey::LiveStagePointName, choice.PointName);
  return choice;
}

LiveChoice LiveChoice::WithSong() {
  auto choice = Now();
  // A chart without chartId counts as no choice.
  if (!choice.Chart.chartId) throw std::runtime_error("no song was chosen");
  return choice;
}
