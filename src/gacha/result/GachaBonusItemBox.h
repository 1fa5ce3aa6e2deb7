#pragma once
// A box whose items come with the steps of a gacha. What this draw has added is stamped before the player's eyes.
#include "engine/anim/Clip.h"
#include "net/messages/Gacha.h"
#include "player/RewardIcon.h"
#include "ui/popups/PopupBase.h"

namespace ovo::Gacha {

class GachaBonusItemIcon : public Engine::Component {
  DECLARE_COMPONENT(GachaBonusItemIcon, Engine::Component)
  FIELD(itemImage, Ref<RewardIcon>);
  FIELD(itemNumText, Ref<Text>);
  FIELD(lockImage, OptionalRef<Object>);
  FIELD(getImage, Ref<ClipPlayer>);             // the stamp
  RECORD_END
public:
  void SetData(const NetworkModel::BonusBoxItemNetworkModel& item);
  bool IsNew() const { return isNew; }
  Task<> ShowStampAsync();

private:
  bool isNew = false;
};

class GachaBonusItemBoxPopup : public PopupBase<GachaBonusItemBoxPopup> {
  DECLARE_COMPONENT(GachaBonusItemBoxPopup, PopupBase<GachaBonusItemBoxPopup>)
  FIELD(normalItemIconBase, Ref<GachaBonusItemIcon>);
  FIELD(completeBonusIcon, Ref<GachaBonusItemIcon>);
  FIELD(completeAnimation, Ref<ClipPlayer>);
  FIELD(titleText, Ref<Text>);
  FIELD(stepNumText, Ref<Text>);
  FIELD(itemBoxCount, Ref<Text>);
  RECORD_END
public:
  void SetData(const NetworkModel::BonusBoxInfoNetworkModel& boxInfo);
  Task<> ShowStampAsync();

private:
  std::vector<Ref<GachaBonusItemIcon>> normalItemIcons;
};

}
