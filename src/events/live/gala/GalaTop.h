#pragma once
// The tops of the two galas. Songs that everybody knows bring macarons, and macarons pay for the gala's own songs, which fill
// its gauge.
#include "SynchroGauge.h"
#include "events/core/bonus/EventBonus.h"
#include "events/core/top/EventCpGauge.h"
#include "events/core/top/EventTopScene.h"
#include "events/core/top/NextRewardPanel.h"
#include "events/core/track/PointTrack.h"
#include "live/select/EventLiveGauges.h"

// Live points that the event hands out.
class GiveLivePointPopup : public PopupBase<GiveLivePointPopup> {
  DECLARE_COMPONENT(GiveLivePointPopup, PopupBase<GiveLivePointPopup>)
  FIELD(title, Ref<Text>);
  FIELD(description, Ref<Text>);
  FIELD(livePointIcon, Ref<RawImage>);
  FIELD(livePointName, Ref<Text>);
  FIELD(livePointNum, Ref<Text>);
  RECORD_END
public:
  static Task<> ShowAndWaitHideAsync(NetworkModel::LivePointPopup data, std::string name);
};

class GalaTopBase : public ovo::Event::EventTopSceneBase {
  ABSTRACT_COMPONENT(GalaTopBase, ovo::Event::EventTopSceneBase)
protected:
  FIELD(eventBuffPanel, Ref<EventBuffPanel>);
  FIELD(synchroGauge, Ref<SynchroGaugeBase>);
  FIELD(macarons, Ref<LivePointCounter>);
  FIELD(over, Ref<Object>);      // what becomes of all this at the end
  RECORD_END
  Task<> LoadAsync() override;
  void OnEntered() override { Forget(GreetAsync()); }
  virtual Task<> ShowPointsAsync() = 0;
  virtual void Open() = 0;       // once it has ended there is only something to look at
  virtual Task<> GiveAsync();    // one gift after the other
  Task<> GiveOneAsync(const NetworkModel::LivePointPopup& gift) const {
    return GiveLivePointPopup::ShowAndWaitHideAsync(gift, macaronName);
  }
  static void GoToSongs(ChartCategory category);
  std::vector<NetworkModel::LivePointPopup> gifts;

private:
  Task<> GreetAsync();
  std::string macaronName;
};

class GalaliveTopScene : public GalaTopBase {
  DECLARE_COMPONENT(GalaliveTopScene, GalaTopBase)
  FIELD(nextReward, Ref<NextReward>);
  FIELD(highScoreRank, Ref<Text>);
  FIELD(eventCpGauge, Ref<ovo::Component::EventCpGauge>);
  FIELD(shopButton, Ref<Button>);
  FIELD(startButton, Ref<Button>);
  RECORD_END
protected:
  Task<> ShowPointsAsync() override;
  void Open() override;
};

class GalamedleyTopScene : public GalaTopBase {
  DECLARE_COMPONENT(GalamedleyTopScene, GalaTopBase)
  FIELD(rewardPanel, Ref<ovo::Event::EventTopRewardPanel>);
  FIELD(eventPointRank, Ref<Text>);
  FIELD(rateRank, Ref<Text>);
  FIELD(charismaGauge, Ref<ovo::Component::CharismaGauge>);
  FIELD(medleyPlayButton, Ref<Button>);
  FIELD(medleyLabel, Ref<Text>);
  FIELD(eventPlayButton, Ref<Button>);
  RECORD_END
protected:
  Task<> ShowPointsAsync() override;
  void Open() override;
  Task<> GiveAsync() override;   // all at once
};
