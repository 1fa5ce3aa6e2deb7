#pragma once
// The top of the quest lives: where the player stands, the missions, and the way to a song.
#include "QstLiveMissionPopup.h"
#include "events/core/bonus/EventBonus.h"
#include "events/core/top/BoxGachaButton.h"
#include "events/core/top/EventCpGauge.h"
#include "events/core/top/EventTopScene.h"
#include "shop/MoveToShop.h"

namespace ovo::Event::QstLive {

// "-" for what there is nothing of.
class QstLiveTopStatusView : public Engine::Component {
  DECLARE_COMPONENT(QstLiveTopStatusView, Engine::Component)
  FIELD(totalEventPointText, Ref<Text>);
  FIELD(eventPointRankText, Ref<Text>);
  FIELD(highScoreRankText, Ref<Text>);
  FIELD(rateRankText, Ref<Text>);
  RECORD_END
public:
  void Initialize(const NetworkModel::RankingNetworkModel& ranking);
  void SetEventPointTotal(int64_t total);
};

// The event's stamina, and the item that raises its points.
class QstLiveGauge : public Engine::Component {
  DECLARE_COMPONENT(QstLiveGauge, Engine::Component)
  FIELD(eventCpGauge, Ref<ovo::Component::EventCpGauge>);
  FIELD(boostItemIcon, Ref<RawImage>);
  FIELD(boostItemNumText, Ref<Text>);
  FIELD(boostItemButton, Ref<ItemShopButton>);
  RECORD_END
public:
  void Initialize();
};

class QstLiveTopScene : public EventTopSceneBase {
  DECLARE_COMPONENT(QstLiveTopScene, EventTopSceneBase)
  FIELD(statusView, Ref<QstLiveTopStatusView>);
  FIELD(qstLiveGauge, Ref<QstLiveGauge>);
  FIELD(missionButton, Ref<QstLiveMissionButton>);
  FIELD(startNormalLiveButton, Ref<Button>);
  FIELD(startEventLiveButton, Ref<Button>);
  FIELD(eventBuffPanel, Ref<EventBuffPanel>);
  FIELD(boxGachaButton, Ref<BoxGachaButton>);
  RECORD_END
protected:
  Task<> LoadAsync() override;

private:
  void Open();
  Task<> RefreshPointsAsync();
};

}
