#pragma once
// The songs of a medley in the order in which they are played. One of them at a time can be listened to.
#include "engine/scene/graphics/Image.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"
#include "live/stage/Chart.h"
#include "ui/widgets/LoopTexts.h"

class MedleyChartInfoNode : public Component {
  DECLARE_COMPONENT(MedleyChartInfoNode, Component)
  FIELD(jacket, Ref<RawImage>);
  FIELD(songName, Ref<LoopRichText>);
  FIELD(levelText, Ref<Text>);
  FIELD(orderText, Ref<Text>);
  FIELD(listenButton, OptionalRef<Toggle>);
  FIELD(face, Ref<Object>);                     // comes in
  RECORD_END
public:
  static constexpr float AnimationInterval = 0.15f;
  int Index = 0;
  void SetData(const MedleyElementModel& element);
  void PlayInAnimation();                       // one after another
  void PlayLevelTextAnimation();
  Toggle* ListenButton() const { return listenButton.Get(); }
  void Listen() const;

private:
  MedleyElementModel element;
};

class MedleyChartListView : public Component {
  DECLARE_COMPONENT(MedleyChartListView, Component)
  FIELD(nodeBase, Ref<MedleyChartInfoNode>);
  RECORD_END
public:
  void Initialize(std::string medleyBgmName, size_t nodeNum);
  void UpdateInfo(const std::vector<MedleyElementModel>& elements, bool isChangeDifficultyOnly);

private:
  void PlayMedleyBGM() const;
  void Listen(MedleyChartInfoNode& node, bool isOn);
  std::vector<Ref<MedleyChartInfoNode>> nodes;
  std::string medleyBgmName;
};
