#pragma once
// Older, a part of SimplePopup; DevuPopup has AddDevuValueChangeView. "所持 ● 1,200 ▶ 900": what an action will change.
#include "foundation/Basics.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"

ENUMERATION(PopupPartBeforeAfterType, int32_t, Coin = 0, Ticket = 1, EventTicket = 2, FriendPoint = 3, Gold = 4, Num = 5, CP = 6,
  PMEnergy = 7, EpKey = 8, PaidCoin = 9, Medal = 10, PlatinumMedal = 11, Icon = 12, GoldOrPointIcon = 13, EventPoint = 14, RaidPoint = 15,
  DreamMedal = 16, LegendPlayCount = 17)

class PopupPartBeforeAfter : public Component {
  DECLARE_COMPONENT(PopupPartBeforeAfter, Component)
  FIELD(label, Ref<Text>);
  FIELD(icon, Ref<Object>);
  FIELD(before, Ref<Object>);
  FIELD(arrow, Ref<Object>);
  FIELD(after, Ref<Object>);
  FIELD(iconImage, Ref<Image>);
  RECORD_END
public:
  using Type = PopupPartBeforeAfterType;
  static constexpr int64_t NoLimit = std::numeric_limits<int64_t>::max();

  // Lays the row out for what it tells. The amount after is red below initNum and from limitNum on, where it stops.
  void SetData(Type type, int64_t beforeNum, int64_t afterNum, std::string_view itemName = {}, SpriteRef iconSprite = {},
    int64_t initNum = 0, int64_t limitNum = NoLimit);
  void SetData(Type type, std::string_view beforeStr, std::string_view afterStr, std::string_view itemName = {}, SpriteRef iconSprite = {});
  void UpdateData(int64_t beforeNum, int64_t afterNum, int64_t initNum = 0, int64_t limitNum = NoLimit);
  void UpdateData(std::string_view beforeStr, std::string_view afterStr);

private:
  static constexpr float Margin = 3;
  Ref<Text> beforeText, afterText;                 // known once it has been laid out
};

// What a sale brings.
class PopupPartSell : public Component {
  DECLARE_COMPONENT(PopupPartSell, Component)
  FIELD(totalGoldText, Ref<Text>);
  FIELD(goldPart, Ref<PopupPartBeforeAfter>);
  FIELD(goldIcon, SpriteRef);
  RECORD_END
public:
  void SetData(int64_t achieveGold);
};

class PopupSingleSellConfirm : public Component {
  DECLARE_COMPONENT(PopupSingleSellConfirm, Component)
  FIELD(sellPriceText, Ref<Text>);
  FIELD(beforeAfter, Ref<PopupPartBeforeAfter>);
  RECORD_END
public:
  void SetData(int64_t sellPrice, int64_t playerGold);
};
