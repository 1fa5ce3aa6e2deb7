#include "QstLiveTopScene.h"
#include "events/core/EventBoxGachaLoadParameter.h"
#include "events/core/EventTopLoadParameter.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "live/stage/SongSelectLoadParameter.h"
#include "net/EventNetworkService.h"
#include "player/ItemMaster.h"
#include "player/Player.h"
#include "shop/MoveToShop.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Event::QstLive {

// ---- where the player stands

static void Write(Text& text, int64_t value) { text.SetText(value ? std::to_string(value) : "-"); }

void QstLiveTopStatusView::Initialize(const NetworkModel::RankingNetworkModel& ranking) {
  SetEventPointTotal(ranking.eventPoint ? ranking.eventPoint->totalPoint : 0);
  Write(*eventPointRankText, ranking.eventPoint ? ranking.eventPoint->rank : 0);
  Write(*highScoreRankText, ranking.highscore ? ranking.highscore->rank : 0);
  Write(*rateRankText, ranking.rating ? ranking.rating->rank : 0);
}
void QstLiveTopStatusView::SetEventPointTotal(int64_t total) { Write(*totalEventPointText, total); }

void QstLiveGauge::OnStart() {
  boostItemButton->Clicked().Subscribe(*this, [] {
    Forget(MoveToShopUseCase::LoadSceneAsync(
      RewardType::Item, static_cast<int64_t>(ItemID::QstLivePointBoost), MessageID::ShopLeadWithItemName));
  });
}
void QstLiveGauge::Initialize() {
  eventCpGauge->Initialize(OpenEventType::QstLive);
  boostItemNumText->SetText(Format("{0}", Player::Instance().GetItemNum(ItemID::QstLivePointBoost)));
  if (auto item = ItemMaster::GetByPK(static_cast<int32_t>(ItemID::QstLivePointBoost)))
    ResourceManager::Instance().LoadTexture(*boostItemIcon, item->GetSmallIconFileName());
}

// ---- the scene

Task<> QstLiveTopScene::LoadAsync() {
  auto asked = SceneManager::Instance().LoadParameter<EventTopLoadParameter>();
  auto eventId = asked && asked->EventId ? asked->EventId : EventDataStore::Instance().EventId();
  auto reply = co_await ovo::Network::EventNetworkService::ConnectEventTopAsync(eventId, asked && asked->CanRetry);
  if (!reply) throw Orrery::Network::CompleteException{};
  EventTopEventModel event(*reply);
  eventTopBgm = event.Bgm;
  backgroundName = event.BackgroundImageFileName;
  if (event.IsShowRule) firstRulePage = event.InitialRulePage;

  ShowBoxGacha(event.EventId, reply->eventGachaInfo);
  eventTopImage->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(event.CharacterImageFileName));
  eventTopImage->SetNativeSize();
  missionButton->Initialize(event.EventId, event.IsOpening);
  missionButton->OnChangedEventPoint().Subscribe(*this, [this, id = event.EventId] { Forget(RefreshPointsAsync(id)); });
  eventBuffPanel->Initialize(!event.IsOpening, event.BuffModel);
  statusView->Initialize(reply->rankingInfo.value_or(NetworkModel::RankingNetworkModel{}));
  sideMenu->Initialize(event.SideMenuModel);
  co_await eventTopLogo->InitializeAsync(event);
  eventTopLogo->StartEventDeadlineTimer();
  Open(event);
}

// Once it has ended there is only something to look at.
void QstLiveTopScene::Open(const EventTopEventModel& event) {
  qstLiveGauge->Host().SetActive(event.IsOpening);
  for (auto& [button, category] :
    {std::pair{startNormalLiveButton, ChartCategory::Normal}, {startEventLiveButton, ChartCategory::QstLive}}) {
    button->SetInteractable(event.IsOpening);
    if (event.IsOpening)
      button->Clicked().Subscribe(*this, [category] {
        auto songs = std::make_shared<SongSelectLoadParameter>();
        songs->Category = category;
        SceneManager::Instance().LoadScene(Scene::SongSelect, songs);
      });
  }
  if (event.IsOpening) qstLiveGauge->Initialize();
}

void QstLiveTopScene::ShowBoxGacha(int32_t eventId, const std::optional<NetworkModel::EventGachaInfo>& box) {
  boxGachaButton->Host().SetActive(Scenes::Exists(NameOf(Scene::EventBoxGacha)));
  boxGachaButton->Clicked().Subscribe(*this, [eventId] {
    SceneManager::Instance().LoadScene(Scene::EventBoxGacha, std::make_shared<EventBoxGachaLoadParameter>(OpenEventType::QstLive, eventId));
  });
  int64_t draws = box && box->price > 0 ? box->gachaPoint / box->price : 0;
  boxGachaCountNum->SetText(std::to_string(draws));
  boxGachaCountNum->Host().Parent()->SetActive(draws > 0);
}

void QstLiveTopScene::OnEntered() {
  if (firstRulePage) Forget(sideMenu->OpenAndWaitHideRuleAsync(*firstRulePage));
}

Task<> QstLiveTopScene::RefreshPointsAsync(int32_t eventId) {
  auto reply = co_await ovo::Network::EventNetworkService::ConnectEventTopAsync(eventId, true);
  if (reply && reply->rankingInfo && reply->rankingInfo->eventPoint)
    statusView->SetEventPointTotal(reply->rankingInfo->eventPoint->totalPoint);
}

}

DEFINE_COMPONENT(ovo::Event::QstLive::QstLiveTopStatusView)
DEFINE_COMPONENT(ovo::Event::QstLive::QstLiveGauge)
DEFINE_COMPONENT(ovo::Event::QstLive::QstLiveTopScene)
