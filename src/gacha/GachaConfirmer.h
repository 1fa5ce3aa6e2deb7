#pragma once
// The one question before every draw: what it costs and what will be left. It yields the draw; none when the player thinks better of
// it, or cannot pay.
#include "GachaDrawModel.h"
#include "cards/CardIcon.h"
#include "player/OwnResources.h"
#include "ui/popups/PopupBase.h"

namespace ovo::Gacha {

using ovo::Component::OwnResourcesRef;

namespace GachaConfirmer {

Task<std::optional<GachaDrawModel>> ConfrimNormalGachaAsync(
  GachaModelRef gacha, OwnResourcesRef own, GachaProductModel product, int32_t drawNum);
// The player chooses an idol first.
Task<std::optional<GachaDrawModel>> ConfrimSelectGachaAsync(
  GachaModelRef gacha, OwnResourcesRef own, GachaProductModel product, int32_t drawNum);
Task<bool> ShowTicketGachaPopupAsync(OwnResourcesRef own, GachaProductModel product, int32_t drawNum);

}

struct GachaConfirmConfig {
  GachaConfirmConfig(
    const ovo::Component::OwnResourcesModel& own, const GachaProductModel& product, int32_t drawNum, bool useTicket = false);
  int64_t CardNum, Price, BeforeResourceNum;
  bool UseTicket;
  int64_t AfterResourceNum() const { return BeforeResourceNum - Price; }
  bool HasEnoughResource() const { return AfterResourceNum() >= 0; }
};

class GachaConfirmPopup : public BooleanPopupBase<GachaConfirmPopup> {
  DECLARE_COMPONENT(GachaConfirmPopup, BooleanPopupBase<GachaConfirmPopup>)
  FIELD(window, Ref<Object>);
  FIELD(gachaPicture, Ref<RawImage>);
  FIELD(gachaNameText, Ref<Text>);
  FIELD(gachaCondition, Ref<Text>);             // how many cards it brings
  FIELD(stepAttentionText, Ref<Text>);
  FIELD(stepAttention, Ref<Object>);
  FIELD(selectCard, Ref<Object>);               // whom the player has chosen
  FIELD(selectCardIcon, Ref<CardIcon>);
  FIELD(cardName, Ref<Text>);
  FIELD(resourceIcons, std::vector<Ref<RawImage>>);
  FIELD(consumeText, Ref<Text>);
  FIELD(consumeResourceNum, Ref<Text>);
  FIELD(ownText, Ref<Text>);
  FIELD(beforeOwnNum, Ref<Text>);
  FIELD(afterOwnNum, Ref<Text>);
  FIELD(cautionText, Ref<Text>);
  FIELD(autoSellText, Ref<Text>);
  FIELD(okButton, Ref<Button>);
  RECORD_END
public:
  void SetData(const GachaProductModel& product, const GachaConfirmConfig& config, const CardMaster* selectedCard = nullptr);
};

}
