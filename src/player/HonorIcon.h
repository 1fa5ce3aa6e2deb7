#pragma once
// Honors as every screen shows them:
//
//   <use template="Honor/Icon" name="Honor"/>                honor->SetData(HonorInfoModel(honorId, 0, 0));
//   <use template="Honor/Worn" name="Honors"/>               those that a player wears, one or two
//   <use template="Honor/Reward" name="Title"/>              one of an event that can be won
#include "HonorModel.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "ui/popups/PopupBase.h"

class HonorIcon : public Component {
  DECLARE_COMPONENT(HonorIcon, Component)
  FIELD(honorImage, Ref<RawImage>);
  FIELD(frame, Ref<Image>);
  FIELD(frameColors, std::vector<Color>);       // by the rarity of its decoration
  FIELD(sparkle, Ref<Object>);
  FIELD(eventDecoration, Ref<Object>);
  FIELD(eventNumText, Ref<Text>);
  FIELD(rankPlate, Ref<Panel>);
  FIELD(rankColors, std::vector<Color>);        // of the first places; the last one is that of all others
  FIELD(rankNumText, Ref<Text>);
  FIELD(characterImage, Ref<RawImage>);
  RECORD_END
public:
  static constexpr int32_t MaxRarity = 9;
  static constexpr Color LockedColor{0.4f, 0.4f, 0.4f, 1};
  void SetData(const HonorInfoModel& honor);
  void ChangeColor(bool isLocked);

private:
  void SetEvent(const HonorInfoModel& honor);
  Color frameColor;
};

class PlayerHonorView : public Component {
  DECLARE_COMPONENT(PlayerHonorView, Component)
  FIELD(icons, std::vector<Ref<HonorIcon>>);
  RECORD_END
public:
  // Of honors, or of what replies tell of them.
  template<class Honors> void SetData(const Honors& honors) {
    for (size_t i = 0; i < icons.size(); ++i) {
      icons[i]->Host().Parent()->SetActive(i < honors.size());     // the place it stands in, which else keeps its room
      if (i < honors.size()) icons[i]->SetData(HonorInfoModel(honors[i]));
    }
  }
};

class HonorReward : public Component {
  DECLARE_COMPONENT(HonorReward, Component)
  FIELD(honorIcon, Ref<HonorIcon>);
  FIELD(honorName, Ref<Text>);
  RECORD_END
public:
  void SetData(const HonorInfoModel& honor);
};

// Those that came since the honors were last looked at.
class NewHonorPopup : public PopupBase<NewHonorPopup> {
  DECLARE_COMPONENT(NewHonorPopup, PopupBase<NewHonorPopup>)
  FIELD(iconBase, Ref<HonorIcon>);
  FIELD(window, Ref<LayoutElement>);            // grows with them up to a height
  RECORD_END
public:
  static constexpr float ItemHeight = 90, MaxHeight = 300;
  void SetData(const std::vector<HonorInfoModel>& honors);
};
