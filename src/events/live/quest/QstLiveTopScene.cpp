/*
 * Fills the top screen of the event and leads from there to the song selection. LoadAsync waits
 * for the event's data, hands it to the buttons and panels, then calls Open for the parts that
 * depend on whether the event is running. Later, a change of points reported by the mission button
 * fetches the ranking again and replaces the total.
 */
#include "QstLiveTopScene.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "foundation/text/RichTextExtension.h"
#include "live/stage/SongSelectLoadParameter.h"
#include "net/EventNetworkService.h"
#include "player/ItemMaster.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Event::QstLive {

// ---- where the player stands

using RichTextExtension::SetValueOrHyphen;

// Each part of the ranking may be missing; 0 then stands in for it.
void QstLiveTopStatusView::Initialize(const NetworkModel::RankingNetworkModel& ranking) {
  SetEventPointTotal(ranking.eventPoint ? ranking.eventPoint->totalPoint : 0);
  SetValueOrHyphen(*eventPointRankText, ranking.eventPoint ? ranking.eventPoint->rank : 0);
  SetValueOrHyphen(*highScoreRankText, ranking.highscore ? ranking.highscore->rank : 0);
  SetValueOrHyphen(*rateRankText, ranking.rating ? ranking.rating->rank : 0);
}
void QstLiveTopStatusView::SetEventPointTotal(int64_t total) { SetValueOrHyphen(*totalEventPointText, total); }

void QstLiveGauge::Initialize() {
  eventCpGauge->Initialize(OpenEventType::QstLive);
  boostItemButton->SetItem(ItemID::QstLivePointBoost);
  boostItemNumText->SetText(Format("{0}", Player::Instance().GetItemNum(ItemID::QstLivePointBoost)));
  if (auto item = ItemMaster::GetByPK(static_cast<int32_t>(ItemID::QstLivePointBoost)))
    ResourceManager::Instance().LoadTexture(*boostItemIcon, item->GetSmallIconFileName());
}

// ---- the scene

Task<> QstLiveTopScene::LoadAsync() {
  auto reply = co_await LoadEventAsync();
  boxGachaButton->Initialize(*event);
  missionButton->Initialize(event->EventId, event->IsOpening);
  // The handler cannot wait, so the refresh is started and left to run by itself.
  missionButton->OnChangedEventPoint().Subscribe(*this, [this] { Forget(RefreshPointsAsync()); });
  eventBuffPanel->Initialize(!event->IsOpening, event->BuffModel);
  // Without a ranking an empty one is passed, so all four texts are still set.
  statusView->Initialize(reply.rankingInfo.value_or(NetworkModel::RankingNetworkModel{}));
  Open();
}

// Once it has ended there is only something to look at.
void QstLiveTopScene::Open() {
  qstLiveGauge->Host().SetActive(event->IsOpening);
  for (auto& [button, category] :
    {std::pair{startNormalLiveButton, ChartCategory::Normal}, {startEventLiveButton, ChartCategory::QstLive}}) {
    // After the event both buttons stay visible but cannot be pressed, and get no handler.
    button->SetInteractable(event->IsOpening);
    if (event->IsOpening)
      button->Clicked().Subscribe(
        *this, [category] { SceneManager::Instance().LoadScene(Scene::SongSelect, std::make_shared<SongSelectLoadParameter>(category)); });
  }
  // The gauge is hidden once the event is over, so it is only filled while it runs.
  if (event->IsOpening) qstLiveGauge->Initialize();
}

Task<> QstLiveTopScene::RefreshPointsAsync() {
  // Only the total changes here; the ranks stay as loaded. A reply without event points leaves the
  // old total standing.
  auto reply = co_await ovo::Network::EventNetworkService::ConnectEventTopAsync(event->EventId, true);
  if (reply && reply->rankingInfo && reply->rankingInfo->eventPoint)
    statusView->SetEventPointTotal(reply->rankingInfo->eventPoint->totalPoint);
}

}

DEFINE_COMPONENT(ovo::Event::QstLive::QstLiveTopStatusView)
DEFINE_COMPONENT(ovo::Event::QstLive::QstLiveGauge)
DEFINE_COMPONENT(ovo::Event::QstLive::QstLiveTopScene)
