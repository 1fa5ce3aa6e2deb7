#pragma once
// The top of an event whose players sing against each other: how good the player is, which songs she asks for, and the way into a
// room.
#include "VsliveMember.h"
#include "events/core/bonus/EventBonus.h"
#include "events/core/top/EventTop.h"
#include "live/select/LiveResourceInfo.h"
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

class VsliveTopScene : public SceneBase {
  DECLARE_COMPONENT(VsliveTopScene, SceneBase)
  FIELD(charaImage, Ref<RawImage>);
  FIELD(charismaGauge, Ref<ovo::Component::CharismaGauge>);
  FIELD(blitzPointNumPresenter, Ref<ovo::Component::ResourceOwnNumPresenter>);
  FIELD(eventTopLogo, Ref<EventTopLogoPresenter>);
  FIELD(sideMenu, Ref<EventSideMenu>);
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
  void OnEntered() override;
  std::optional<std::string> bgmByName() const override { return event ? std::optional(event->Bgm) : std::nullopt; }
  std::optional<std::string> backgroundByFileName() const override { return event ? event->BackgroundImageFileName : ""; }
  bool hasTriangles() const override { return false; }

private:
  Task<> ShowParallelEventAsync();
  Task<> UpdateEventPointAsync();
  void Open(const NetworkModel::ResEventTop& reply);
  void ShowTerm();
  std::optional<EventTopEventModel> event;
};

}
