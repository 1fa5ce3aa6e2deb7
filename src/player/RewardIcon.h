#pragma once
// Rewards as every screen shows them:
//
//   <use template="Reward/Icon"/>            the picture; a tap tells more
//   <use template="Reward/IconWithAmount"/>  with its number
//   <use template="Reward/Row"/>             with its name too
//   <use template="Reward/List"/>            rows, equal rewards together, scrolling when there are many
//   <use template="Reward/Gifts"/>           up to four, large
#include "RewardData.h"
#include "cards/CardIcon.h"
#include "engine/scene/Layout.h"
#include "engine/scene/ui/Groups.h"
#include "engine/scene/ui/ScrollView.h"
#include "foundation/Basics.h"
#include "ui/widgets/GrayOut.h"

class ItemIcon : public Engine::Component {
  DECLARE_COMPONENT(ItemIcon, Component)
  FIELD(image, Engine::Ref<Engine::RawImage>);
  RECORD_END
public:
  static constexpr Engine::Color GrayColor{1, 1, 1, 0.45f};
  Engine::Task<> LoadingIconAsync(std::string iconFileName);   // the last one asked for is shown
  void SetGrayColor() { image->SetColor(GrayColor); }
  void SetDefaultColor() { image->SetColor({}); }

private:
  int request = 0;
};

class RewardIcon : public Engine::Component, public IGrayOutSetter {
  DECLARE_COMPONENT(RewardIcon, Component)
  FIELD(itemIcon, Engine::Ref<ItemIcon>);
  FIELD(cardIcon, Engine::Ref<CardIcon>);
  FIELD(iconDetailButton, Engine::OptionalRef<Engine::Button>);
  RECORD_END
public:
  // Ends when the picture is there. `onDetail` takes the place of the usual popup.
  Engine::Task<> SetDataAsync(RewardData data, std::function<void()> onDetail = {});
  void SetData(RewardData data, std::function<void()> onDetail = {}) { Engine::Forget(SetDataAsync(data, std::move(onDetail))); }
  void SetGrayOut(bool isGray) override;

private:
  Engine::Subscription detail;
};

class RewardIconWithAmount : public Engine::Component, public IGrayOutSetter {
  DECLARE_COMPONENT(RewardIconWithAmount, Component)
  FIELD(rewardIcon, Engine::Ref<RewardIcon>);
  FIELD(amountText, Engine::Ref<Engine::Text>);
  RECORD_END
public:
  void SetData(const RewardData& data, bool hasComma = false);
  void SetGrayOut(bool isGray) override { rewardIcon->SetGrayOut(isGray); }
};

class RewardItemView : public Engine::Component {
  DECLARE_COMPONENT(RewardItemView, Component)
  FIELD(rewardIcon, Engine::Ref<RewardIcon>);
  FIELD(rewardName, Engine::Ref<Engine::Text>);
  FIELD(amountText, Engine::Ref<Engine::Text>);
  RECORD_END
public:
  void SetData(const RewardData& data, std::string_view description = {});   // the description follows the name
};

namespace Popup {

class RewardItemList : public Engine::Component {
  DECLARE_COMPONENT(RewardItemList, Component)
  FIELD(rows, Engine::Ref<Engine::Object>);
  FIELD(frame, Engine::OptionalRef<Engine::LayoutElement>);
  FIELD(scrollRect, Engine::OptionalRef<Engine::ScrollView>);  // none: as large as the layout has it
  FIELD(itemBase, Engine::TemplateName) = { "Reward/Row" };
  RECORD_END
public:
  static constexpr float ItemHeight = 67, DefaultMaxHeight = 230;
  void SetView(const std::vector<RewardData>& rewards, float maxHeight = DefaultMaxHeight);
};

}
