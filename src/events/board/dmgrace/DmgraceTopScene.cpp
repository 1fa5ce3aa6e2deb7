// The damage race: points, places, and the way to whoever is to be fought next.
#include "battle/prebattle/ItemBoostGauge.h"
#include "events/core/bonus/EventBonus.h"
#include "events/core/top/BoxGachaButton.h"
#include "events/core/top/EventTopScene.h"
#include "foundation/SceneManager.h"
#include "foundation/text/RichTextExtension.h"

namespace ovo::Event {

// Shows the player's points and places; what is not known yet appears as a hyphen.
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
    // Two things may be missing, the ranking as a whole or the damage within it. Both end as an
    // empty value and so as the same hyphen.
    auto damage = ranking ? ranking->damage : std::nullopt;
    RichTextExtension::SetValueOrHyphen(*damageRankingText, damage ? std::optional<int64_t>(damage->rank) : std::nullopt);
  }
};

// Loads the event first, since the widgets are filled from it and from the reply. The way to the
// battle passes nothing along; the next scene asks for its opponent itself.
class DmgraceTopScene : public EventTopSceneBase {
  COMPONENT(DmgraceTopScene, EventTopSceneBase)
  FIELD(eventBuffPanel, Ref<EventBuffPanel>);
  FIELD(startBattleButton, Ref<Button>);
  FIELD(boxGachaButton, Ref<BoxGachaButton>);
  FIELD(statusView, Ref<DmgraceStatusView>);
  FIELD(gaugePresenter, Ref<ovo::Component::ItemBoostGaugePresenter>);
  RECORD_END

  Task<> LoadAsync() override {
    auto reply = co_await LoadEventAsync();
    // The flag is the opposite of the button's below: true here when the event is not open.
    eventBuffPanel->Initialize(!event->IsOpening, event->BuffModel);
    statusView->Render(*event, reply.rankingInfo);
    boxGachaButton->Initialize(*event);
    // Outside the opening time the points and places can still be read, but no battle can be
    // started.
    startBattleButton->SetInteractable(event->IsOpening);
    startBattleButton->Clicked().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::DmgracePreBattle); });
    // Awaited last, when the button already has its handler. The item is the one the pre-battle
    // scene spends.
    co_await gaugePresenter->InitializeAsync(ItemID::DmgracePointBoost);
  }
};

}
