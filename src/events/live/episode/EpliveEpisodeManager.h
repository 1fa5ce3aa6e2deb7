#pragma once
// All episodes of the event in a list. The one that is picked up shows who presents it, or what it waits for; tapped again, it is
// played.
#include "EpliveEpisodeData.h"
#include "device/sound/SoundManager.h"
#include "events/core/top/EventCpGauge.h"
#include "foundation/SceneBase.h"
#include "player/RewardIcon.h"
#include "ui/lists/ScrollList.h"
#include "ui/widgets/SpecialTexts.h"

class EpliveEpisodeListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(EpliveEpisodeListNode, ScrollListNodeBase)
  FIELD(title, Ref<EllipsisText>);              // runs through while it is picked up
  FIELD(subTitle, Ref<Text>);
  FIELD(rewardIcon, Ref<RewardIcon>);
  FIELD(getIcon, Ref<Object>);
  FIELD(newIcon, Ref<Object>);
  FIELD(lockCover, Ref<Object>);
  FIELD(chosen, Ref<Object>);                   // while it is picked up
  RECORD_END
public:
  void UpdateData() override;
};

class EpliveEpisodeManager : public SceneBase {
  DECLARE_COMPONENT(EpliveEpisodeManager, SceneBase)
  FIELD(list, Ref<ovo::ScrollList>);
  FIELD(eventTitle, Ref<Text>);
  FIELD(gauge, Ref<ovo::Component::EventCpGauge>);
  FIELD(screenShot, Ref<RawImage>);
  FIELD(navigator, Ref<Object>);                // of an open one
  FIELD(naviChara, Ref<RawImage>);
  FIELD(naviText, Ref<Text>);
  FIELD(naviButton, Ref<Button>);
  FIELD(condition, Ref<Object>);                // of one that is closed
  FIELD(conditionText, Ref<Text>);
  FIELD(playButton, Ref<Button>);
  FIELD(voiceDownloadButton, Ref<Button>);
  RECORD_END
protected:
  Task<> LoadAsync() override;
  void OnEntered() override;
  std::optional<std::string> bgmByName() const override { return parameter ? parameter->Data.eventTopBgm : ""; }
  bool hasTriangles() const override { return false; }

private:
  void Pickup(int index);
  Task<> DecideAsync();
  void DownloadVoices();
  EpliveEpisodeListData& Picked() { return *episodes[pickedIndex]; }
  std::shared_ptr<EpliveEpisodeLoadParameter> parameter;
  std::vector<std::shared_ptr<EpliveEpisodeListData>> episodes;
  size_t pickedIndex = 0;
  bool isPlaying = false;
  SoundManager::Sheet voices;
};
