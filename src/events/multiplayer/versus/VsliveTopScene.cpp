/*
 * Fills the top screen of the event and opens the ways onward from it. LoadAsync loads the event
 * first, because the views, the side menu and the buttons all read from it, then shows the
 * parallel event and lets Open decide what can be tapped. An event that is not opening still shows
 * its figures, but its entry and song buttons are hidden and get no handlers. Afterwards a signal
 * from the side menu refreshes just the total of points.
 */
#include "VsliveTopScene.h"
#include "VsliveEntry.h"
#include "VsliveMusicSelectPopup.h"
#include "cards/OwnedCounts.h"
#include "events/core/EventTopLoadParameter.h"
#include "foundation/ImageExtensions.h"
#include "foundation/text/RichTextExtension.h"
#include "net/EventNetworkService.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Event::Vslive {

void VsliveBlitzTopInformationView::Initialize(const EventTopEventModel& event) {
  SetTotalEventPoint(event.TotalPoint);
  RichTextExtension::SetValueOrHyphen(*totalEventPointRanking, event.Rank, {.hasComma = true});
  RichTextExtension::SetValueOrHyphen(*voltageRanking, event.MaxVoltageRank, {.hasComma = true});
  voltageRankIcon->Render(event.VoltageModel ? event.VoltageModel->VoltageRank : VoltageRank::None);
  // Without a VoltageModel the icon gets None and this text keeps what it already held.
  if (event.VoltageModel) RichTextExtension::SetText(*voltage, int64_t{event.VoltageModel->Voltage});
}

void VsliveBlitzTopInformationView::SetTotalEventPoint(int64_t totalPoint) {
  RichTextExtension::SetText(*totalEventPoint, totalPoint, {.hasComma = true});
}

Task<> VsliveTopScene::LoadAsync() {
  auto reply = co_await LoadEventAsync(VsliveTopLoadParameter(0, false).EventId);
  charismaGauge->Initialize();
  bool hasShop = event->SideMenuModel.ShopDestinationModel.has_value();
  blitzPointNumPresenter->Host().SetActive(hasShop);
  using enum UserPointDefinition::PointType;
  if (hasShop)
    blitzPointNumPresenter->Render({.Type = RewardType::UserPoint,
      .Id = static_cast<int64_t>(Blitz),
      .Num = UserPointRepositoryModelService::GetOwnNum(Blitz),
      .ShowableAsOtherResource = true});
  sideMenu->OnUpdateEventPoint().Subscribe(*this, [this] { Forget(UpdateEventPointAsync()); });
  blitzInformationView->Initialize(*event);
  eventBuffPanel->Initialize(!event->IsOpening, event->BuffModel);
  co_await ShowParallelEventAsync();
  Open(reply);
}

// Only the way to the main event: to the others leads the menu.
Task<> VsliveTopScene::ShowParallelEventAsync() {
  auto& parallel = event->SideMenuModel.ParallelEventInfoModel;
  bool isShown = parallel && parallel->IsMain;
  parallelEventButton->Host().SetActive(isShown);
  if (!isShown) co_return;
  parallelEventLogoImage->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(parallel->ImgPath));
  RawImageExtension::FixAspect(*parallelEventLogoImage);
  // The handler looks the parallel event up again through this, because the local reference ends
  // with the coroutine, long before a click.
  parallelEventButton->Clicked().Subscribe(*this, [this] { event->SideMenuModel.ParallelEventInfoModel->LoadEventTop(); });
}

Task<> VsliveTopScene::UpdateEventPointAsync() {
  auto reply = co_await ovo::Network::EventNetworkService::ConnectEventTopAsync(event->EventId, true);
  // A reply that lacks one of the nested parts leaves the old total standing.
  if (reply && reply->rankingInfo && reply->rankingInfo->eventPoint)
    blitzInformationView->SetTotalEventPoint(reply->rankingInfo->eventPoint->totalPoint);
}

// Once it has ended there is only something to look at.
void VsliveTopScene::Open(const NetworkModel::ResEventTop& reply) {
  for (auto part : {&entryButton->Host(), &musicSelectButton->Host()}) part->SetActive(event->IsOpening);
  auto& bonus = reply.eventInfo->blitzPointInfo;
  bonusRemainText->Host().Parent()->SetActive(event->IsOpening && bonus);
  // Runs before the early return, so that the balloon is hidden for an event that is not opening
  // too.
  ShowTerm();
  if (!event->IsOpening) return;
  if (bonus) {
    RichTextExtension::SetText(*bonusRemainText, int64_t{bonus->remain});
    RichTextExtension::SetText(*bonusMaxText, int64_t{bonus->max});
  }
  musicSelectButton->Clicked().Subscribe(*this, [] { Forget(VsliveSelectMusicsUseCase::SelectMusicAsync()); });

  auto& resources = reply.liveResourceInfoList;
  auto cost = resources.find(static_cast<int32_t>(ChartCategory::Vslive));
  // Entry needs the resource info that the reply lists for Vslive; without it the button gets no
  // handler.
  if (cost == resources.end()) return;
  // cost is copied into the handler, because reply belongs to LoadAsync and is gone when the
  // button is clicked.
  entryButton->Clicked().Subscribe(*this, [this, cost = LiveResourceInfoModel(cost->second)] {
    Session::Set(SessionKey::PreviousTransitionEventId, event->EventId);
    Forget(VsliveEntryUseCase::EntryAsync(*event, cost, charismaGauge));
  });
}

void VsliveTopScene::ShowTerm() {
  auto& term = event->TermInfoModel;
  // Closed means opening but outside the term: then the balloon shows the next start time and the
  // entry button is disabled. Without a term the button stays enabled.
  bool isClosed = event->IsOpening && term && !term->WithinTerm();
  termText->Host().Parent()->SetActive(isClosed);
  if (isClosed) termText->SetText(term->GetNextStartTime(DateFormatType::OnlyHoursAndMinutes));
  entryButton->SetInteractable(!isClosed);
}

}

DEFINE_COMPONENT(ovo::Event::Vslive::VsliveBlitzTopInformationView)
DEFINE_COMPONENT(ovo::Event::Vslive::VsliveTopScene)
