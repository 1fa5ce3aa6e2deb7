#pragma once
// The top of an event whose songs open a story: who presents the next episode, how far the player is, and all of them in a row.
#include "EpliveEpisodeData.h"
#include "device/sound/SoundManager.h"
#include "events/core/bonus/EventBonus.h"
#include "events/core/top/EventCpGauge.h"
#include "events/core/top/EventLogo.h"
#include "events/core/top/EventSideMenu.h"
#include "foundation/SceneBase.h"

class EpliveEpisodeSquareNode : public Component {
  DECLARE_COMPONENT(EpliveEpisodeSquareNode, Component)
  FIELD(episodeSquare, Ref<RawImage>);
  FIELD(newIcon, Ref<Object>);
  FIELD(getIcon, Ref<Object>);
  FIELD(lockIcon, Ref<Object>);
  FIELD(arrow, Ref<Object>);                    // to the next one
  FIELD(balloon, Ref<Object>);
  FIELD(nextEpisodeRemain, Ref<Text>);
  FIELD(button, Ref<Button>);
  RECORD_END
public:
  // `remain`: points that are missing for it, if it comes next.
  void SetData(const EpliveEpisodeListData& data, std::optional<int64_t> remain, bool isLast);
  Stream<> OnClicked() { return button->Clicked(); }
};

class EpliveTopManager : public SceneBase {
  DECLARE_COMPONENT(EpliveTopManager, SceneBase)
  FIELD(sideMenu, Ref<EventSideMenu>);
  FIELD(eventLogo, Ref<EventTopLogoPresenter>);
  FIELD(bgChara, Ref<RawImage>);
  FIELD(bgCharaShadow, Ref<RawImage>);
  FIELD(bgBand, Ref<RawImage>);
  FIELD(totalPoint, Ref<Text>);
  FIELD(rank, Ref<Text>);
  FIELD(naviButton, Ref<Button>);
  FIELD(naviChara, Ref<RawImage>);
  FIELD(naviText, Ref<Text>);
  FIELD(balloon, Ref<Object>);
  FIELD(squareBase, Ref<EpliveEpisodeSquareNode>);
  FIELD(epRecorderGauge, Ref<ovo::Component::EventCpGauge>);
  FIELD(eventBuffPanel, Ref<EventBuffPanel>);
  FIELD(episodeButton, Ref<Button>);
  FIELD(liveStageButton, Ref<Button>);
  RECORD_END
protected:
  Task<> LoadAsync() override;
  void OnEntered() override;
  std::optional<std::string> bgmByName() const override { return reply.eventTopBgm; }
  std::optional<std::string> backgroundByFileName() const override { return backgroundName; }
  bool hasTriangles() const override { return false; }

private:
  void ShowNavigator(const EpliveScenarioMaster& row);
  void PresentAnyone();                         // of those whom the player has got to know
  void MakeSquares();
  void OpenEpisodes(int32_t scenarioId);
  NetworkModel::ResEpliveTop reply;
  std::string backgroundName;
  const EpliveScenarioMaster* currentMaster = nullptr;
  std::optional<int32_t> firstRulePage;
  SoundManager::Sheet voices;
};
