// The damage race: points, places, and the way to whoever is to be fought next.
#include "battle/prebattle/ItemBoostGauge.h"
#include "events/core/EventBoxGachaLoadParameter.h"
#include "events/core/EventTopLoadParameter.h"
#include "events/core/bonus/EventBonus.h"
#include "events/core/top/EventTop.h"
#include "foundation/SceneBase.h"
#include "foundation/SceneManager.h"
#include "foundation/text/RichTextExtension.h"
#include "net/EventNetworkService.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Event {

class DmgraceStatusView : public Engine::Component {
  COMPONENT(DmgraceStatusView, Engine::Component)
  FIELD(totalPointText, Ref<Text>);
  FIELD(totalPointRankingText, Ref<Text>);
  FIELD(damageRankingText, Ref<Text>);
  RECORD_END
public:
  void Render(const EventTopEventModel& event, const std::optional<NetworkModel::RankingNetworkModel>& ranking) {
    RichTextExtension::SetValueOrHyphen(*totalPointText, event.TotalPoint);
    RichTextExtension::SetValueOrHyphen(*totalPointRankingText, event.Rank);
    auto damage = ranking ? ranking->damage : std::nullopt;
    RichTextExtension::SetValueOrHyphen(*damageRankingText, damage ? std::optional<int64_t>(damage->rank) : std::nullopt);
  }
};

class DmgraceTopScene : public SceneBase {
  COMPONENT(DmgraceTopScene, SceneBase)
  FIELD(sideMenu, Ref<EventSideMenu>);
  FIELD(eventCharacterImage, Ref<RawImage>);
  FIELD(eventTopLogo, Ref<EventTopLogoPresenter>);
  FIELD(eventBuffPanel, Ref<EventBuffPanel>);
  FIELD(startBattleButton, Ref<Button>);
  FIELD(boxGachaButton, Ref<Button>);
  FIELD(boxGachaCountNum, Ref<Text>);           // its parent is the badge
  FIELD(statusView, Ref<DmgraceStatusView>);
  FIELD(gaugePresenter, Ref<ovo::Component::ItemBoostGaugePresenter>);
  RECORD_END

  Task<> LoadAsync() override {
    auto asked = SceneManager::Instance().LoadParameter<EventTopLoadParameter>();
    auto reply = co_await ovo::Network::EventNetworkService::ConnectEventTopAsync(
      asked ? asked->EventId : EventDataStore::Instance().EventId(), asked && asked->CanRetry);
    if (!reply) throw Orrery::Network::CompleteException{};
    model.emplace(*reply);
    sideMenu->Initialize(model->SideMenuModel);
    co_await eventTopLogo->InitializeAsync(*model);
    eventBuffPanel->Initialize(!model->IsOpening, model->BuffModel);
    statusView->Render(*model, reply->rankingInfo);
    auto box = reply->eventGachaInfo.value_or(NetworkModel::EventGachaInfo{});
    ShowBox(box.price > 0 ? box.gachaPoint / box.price : 0);
    eventCharacterImage->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(model->CharacterImageFileName));
    eventCharacterImage->SetNativeSize();
    startBattleButton->SetInteractable(model->IsOpening);
    startBattleButton->Clicked().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::DmgracePreBattle); });
    co_await gaugePresenter->InitializeAsync(ItemID::DmgracePointBoost);
  }

  void ShowBox(int64_t draws) {
    boxGachaCountNum->Host().Parent()->SetActive(draws > 0);
    RichTextExtension::SetText(*boxGachaCountNum, draws);
    boxGachaButton->Clicked().Subscribe(*this, [this] {
      SceneManager::Instance().LoadScene(
        Scene::EventBoxGacha, std::make_shared<EventBoxGachaLoadParameter>(model->EventType, model->EventId));
    });
  }

  void OnEntered() override {
    if (model->IsShowRule) Forget(sideMenu->OpenAndWaitHideRuleAsync(model->InitialRulePage));
    eventTopLogo->StartEventDeadlineTimer();
  }

  bool hasTriangles() const override { return false; }
  std::optional<std::string> bgmByName() const override { return model ? std::optional(model->Bgm) : std::nullopt; }
  std::optional<std::string> backgroundByFileName() const override {
    return model ? std::optional(model->BackgroundImageFileName) : std::nullopt;
  }
  std::optional<EventTopEventModel> model;
};

}
