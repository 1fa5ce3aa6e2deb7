/*
 * Connects the resource displays above the song list to the two models. Initialize first sets up
 * the event parts, then subscribes to the category, the key count, the legend count and the
 * selected chart, so that each change redraws just its own part. A change of category also resizes
 * the song list to fit under the gala gauge.
 */
#include "SongSelectUserStatus.h"
#include "events/core/EventDataStore.h"

void SongSelectUserStatusPresenter::InitializeEvent(const std::optional<NetworkModel::EventInfo>& eventInfo) {
  auto& event = EventDataStore::Instance();
  auto type = event.EventType();
  questMissionButton->Host().SetActive(type == OpenEventType::QstLive);
  questMissionButton->Initialize(event.EventId(), true);
  eventTopReturner->Initialize(event.EventId(), type);
  gauges->Initialize(eventInfo ? std::make_shared<ovo::Event::EventModel>(*eventInfo) : nullptr);
}

void SongSelectUserStatusPresenter::ShowGauges(ChartCategory category) {
  using enum ChartCategory;
  keys->Host().SetActive(category == Normal || category == Limited || category == Tutorial);
  keys->Show(ItemID::MusicKeyId);
  gauges->Show(category);
  // Measured after the gauges are switched, because the height depends on whether this one is
  // active. At y 500 with a height of 80, an active gauge gives 500 - 86 = 414, so the list gets
  // height 414 and y 207; a hidden one gives 500 and 250.
  float top = galaGauge->AnchoredPosition().y - (galaGauge->IsActiveSelf() ? galaGauge->Size().y + 6 : 0);
  auto size = songs->SizeDelta();
  songs->SetSizeDelta({size.x, top});
  songs->SetAnchoredPosition(Vec2{songs->AnchoredPosition().x, top / 2});
}

void SongSelectUserStatusPresenter::Initialize(
  SongSelectUserStatusModel& userStatusModel, SongSelectModel& model, const std::optional<NetworkModel::EventInfo>& eventInfo) {
  InitializeEvent(eventInfo);
  if (model.AllCharts().PlayableCategories.size() > 1) helpButton->SetActive(false);  // else as it is: the tutorial hides it
  model.CurrentCategory.Subscribe(*this, [this](ChartCategory category) { ShowGauges(category); });
  userStatusModel.OnUpdateMusicKeyCount.Subscribe(*this, [this] { keys->Show(ItemID::MusicKeyId); });
  userStatusModel.CurrentLegendPlayableCount.Subscribe(*this, [this](int64_t count) { legendPlayableCountView->SetData(count); });
  legendPlayableCountView->OnClick().Subscribe(*this, [self = Ref(this), &userStatusModel] {
    LegendPlayableCountRecoveryUseCase::ShowItemSelectPopup([self, &userStatusModel](int64_t count) {
      // The answer may come after this component is gone, so self is tested first.
      if (self) userStatusModel.UpdateLegendPlayableCount(count);
    });
  });
  model.SelectedChart.Subscribe(*this, [this](const IChartModel* chart) {
    auto solo = dynamic_cast<const ChartModel*>(chart);
    auto& host = legendPlayableCountView->Host();
    // Hidden beforehand, as a null chart or one that is no ChartModel gets no subscription that
    // could decide it.
    host.SetActive(false);
    openState = !solo ? Subscription() : solo->OnOpenTypeChanged().Subscribe([&host, solo](ChartOpenType open) {
      host.SetActive(OpenTypeExtension::IsReleased(open) && solo->IsNotClearLegendMission());
    });
  });
}

DEFINE_COMPONENT(SongSelectUserStatusPresenter)
