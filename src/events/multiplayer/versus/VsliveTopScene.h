#pragma once
// The top of an event whose players sing against each other: how good the player is, which songs she asks for, and the way into a
// room.
#include "VsliveMember.h"
#include "events/core/bonus/EventBonus.h"
#include "events/core/top/EventTopScene.h"
#include "player/StatusViews.h"
#include "shop/ResourceOwnNumPresenter.h"

namespace ovo::Event::Vslive {

class VsliveBlitzTopInformationView : public Engine::Component {
  DECLARE_COMPONENT(VsliveBlitzTopInformationView, Engine::Component)
  FIELD(totalEventPoint, Ref<Text>);
  FIELD(totalEventPointRanking, Ref<Text>);
  FIELD(voltage, Ref<Text>);
  FIELD(voltageRanking, Ref<Text>);
  FIELD(voltageRankIcon, Ref<VoltageRankIcon>);
  RECORD_END
public:
  void Initialize(const EventTopEventModel& event);
  void SetTotalEventPoint(int64_t totalPoint);
};

class VsliveTopScene : public EventTopSceneBase {
  DECLARE_COMPONENT(VsliveTopScene, EventTopSceneBase)
  FIELD(charismaGauge, Ref<ovo::Component::CharismaGauge>);
  FIELD(blitzPointNumPresenter, Ref<ovo::Component::ResourceOwnNumPresenter>);
  FIELD(blitzInformationView, Ref<VsliveBlitzTopInformationView>);
  FIELD(eventBuffPanel, Ref<EventBuffPanel>);
  FIELD(entryButton, Ref<Button>);
  FIELD(musicSelectButton, Ref<Button>);
  FIELD(parallelEventButton, Ref<Button>);
  FIELD(parallelEventLogoImage, Ref<RawImage>);
  FIELD(termText, Ref<Text>);                   // its parent is the balloon
  FIELD(bonusRemainText, Ref<Text>);            // its parent is the panel
  FIELD(bonusMaxText, Ref<Text>);
  RECORD_END
protected:
  Task<> LoadAsync() override;

private:
  Task<> ShowParallelEventAsync();
  Task<> UpdateEventPointAsync();
  void Open(const NetworkModel::ResEventTop& reply);
  void ShowTerm();
};

}
