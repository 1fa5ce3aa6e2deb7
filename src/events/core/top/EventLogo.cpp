/*
 * Fills in an event's logo, its ordinal number and its remaining time. The presenter waits for the
 * logo texture first and sets the rest afterwards. The countdown draws itself once and prepares a
 * timer, which runs only after a separate StartTimer.
 */
#include "EventLogo.h"
#include "foundation/Utility.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/RichTextExtension.h"
#include "storage/resources/ResourceManager.h"

void EventOrdinalNumber::Render(std::optional<int32_t> ordinalNumber) {
  Host().SetActive(ordinalNumber.has_value());
  if (!ordinalNumber) return;
  // Without a {0} in the format the bare number is shown.
  auto text = Format(stringFormat.contains("{0}") ? stringFormat : "{0}", *ordinalNumber);
  for (auto& place : ordinalNumbers) place->SetText(text);
}

void ovo::Event::EventDeadlineTimer::Initialize(int64_t eventEndTime) {
  int64_t remaining = eventEndTime - Orrery::Common::Utility::GetUnixTime();
  isFinished = remaining < 1;
  timeObject->SetActive(!isFinished);
  endObject->SetActive(isFinished);
  // Dropped before the early return, so that no earlier countdown stays behind on a finished
  // event.
  timer.reset();
  if (isFinished) return;
  RenderTime(remaining);
  timer = std::make_unique<SimpleTimer>(remaining, [this](int64_t seconds) { RenderTime(seconds); });
}

void ovo::Event::EventDeadlineTimer::RenderTime(int64_t seconds) {
  // 93784 s give 1 day, 26 % 24 = 2 hours and 1563 % 60 = 3 minutes; leftover seconds are dropped.
  RichTextExtension::SetText(*dayText, seconds / 86400);
  RichTextExtension::SetText(*hourText, seconds / 3600 % 24);
  RichTextExtension::SetText(*minuteText, seconds / 60 % 60);
}

Task<> EventTopLogoPresenter::InitializeAsync(ovo::Event::EventTopEventModel model) {
  eventLogoImage->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(model.LogoModel.LogoImageFileName));
  eventLogoImage->SetNativeSize();
  if (eventEndTimeText) {
    // An open event shows its end, a closed one the start of the next term; if that start is
    // missing or not above 0, the optional object is hidden.
    if (model.IsOpening)
      eventEndTimeText->SetText(TimeUtility::UnixTimeToDateString(model.EndTime, model.EndTimeTextFormat, {.isLimit = true}));
    else if (auto& term = model.TermInfoModel; term && term->NextStartTime > 0)
      eventEndTimeText->SetText(
        MessageManager::GetMessage("EventPointsEnd"_text, term->GetNextStartTime(DateFormatType::WithoutYearAndSecondsAndZeroPadding)));
    else if (eventEndTimeObj) eventEndTimeObj->SetActive(false);
  }
  eventOrdinalNumber->Render(model.LogoModel.OrdinalNumber);
  if (eventDeadlineTimer) eventDeadlineTimer->Initialize(model.EndTime);
}

DEFINE_COMPONENT(EventOrdinalNumber)
DEFINE_COMPONENT(ovo::Event::EventDeadlineTimer)
DEFINE_COMPONENT(EventTopLogoPresenter)
