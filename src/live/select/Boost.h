#pragma once
// How many times over a live is paid for, and brings. The choice is remembered for each resource and kind of live.
#include "LivePlayMode.h"
#include "live/stage/ConsumeResource.h"
#include "ui/popups/BasePopUp.h"

struct BoostSelectConfig {
  int32_t Cost = 0, MaxCoefficient = 1;
  int32_t Paid = 0;                             // the coefficient that costs nothing any more
  std::function<int64_t()> GetCurrentResourceNum;
  std::vector<std::function<void(int32_t coefficient)>> OnUpdate;
};
struct ResourceBoostSelectConfig : BoostSelectConfig {
  static constexpr int32_t MinCoefficient = 1;
  ResourceBoostSelectConfig(const ConsumeResourceConfig& resource)
    : BoostSelectConfig{.Cost = static_cast<int32_t>(resource.ConsumeNum),
        .MaxCoefficient = resource.MaxConsumeRate(),
        .GetCurrentResourceNum = resource.CurrentNum},
      Type(resource.Type),
      Situation(resource.ConsumeSituation) {}
  ConsumeResourceType Type;
  ConsumeSituation Situation;
};

// A slider of whole steps, or always as far as the player can pay.
class BoostSliderBase : public Component {
  ABSTRACT_COMPONENT(BoostSliderBase, Component)
  FIELD(slider, Ref<Slider>);
  FIELD(sliderMinText, Ref<Text>);
  FIELD(sliderMaxText, Ref<Text>);
  FIELD(steps, Ref<Image>);                     // a ring for each
  FIELD(fixMaxToggle, Ref<Toggle>);
  FIELD(currentSliderValueText, OptionalRef<Text>);
  RECORD_END
public:
  int32_t Cost() const { return config.Cost; }
  int32_t NowCoefficient() const { return nowCoefficient; }
  int64_t TotalConsumeNum() const { return int64_t{config.Cost} * std::max(nowCoefficient - config.Paid, 0); }
  bool HasEnough() const { return config.GetCurrentResourceNum() >= TotalConsumeNum(); }
  void OnUpdate() override;                     // recovered meanwhile: what is always at its most follows

protected:
  virtual int32_t MinCoefficient() const = 0;
  virtual int32_t getInitialCoefficient() const = 0;
  virtual bool getInitialFixMax() const = 0;
  void Initialize(BoostSelectConfig newConfig);
  void updateValue(bool isFixMax, int32_t coefficient);
  bool isNowFixMax = false;

private:
  int32_t selectableMaxCoefficient() const;
  BoostSelectConfig config;
  int32_t nowCoefficient = 1;
};

class ResourceBoostSlider : public BoostSliderBase {
  DECLARE_COMPONENT(ResourceBoostSlider, BoostSliderBase)
  FIELD(resourceNameText, OptionalRef<Text>);
  RECORD_END
public:
  virtual void Initialize(const ResourceBoostSelectConfig& config);
  void SaveValue(bool isUpdate);                // isUpdate: what the player can pay may have changed

protected:
  int32_t MinCoefficient() const override { return ResourceBoostSelectConfig::MinCoefficient; }
  int32_t getInitialCoefficient() const override { return ConsumeResourceTypeExtension::GetCoefficient(type, situation); }
  bool getInitialFixMax() const override { return ConsumeResourceTypeExtension::GetFixMax(type, situation); }

private:
  ConsumeResourceType type = ConsumeResourceType::None;
  ConsumeSituation situation = ConsumeSituation::None;
};

class ResourceBoostPanel : public Component {
  DECLARE_COMPONENT(ResourceBoostPanel, Component)
  FIELD(slider, Ref<ResourceBoostSlider>);
  FIELD(costText, OptionalRef<Text>);
  FIELD(totalCostText, Ref<Text>);
  RECORD_END
public:
  void Initialize(ResourceBoostSelectConfig config);
  void SaveValue(bool isUpdate) { slider->SaveValue(isUpdate); }
  int64_t BoostedResourceNum() const { return slider->TotalConsumeNum(); }
  int32_t Coefficient() const { return slider->NowCoefficient(); }
  // `recover` offers items until there is as much as was chosen. False when the player thinks better of it.
  Task<bool> HasEnoughAsync(std::function<Task<bool>()> recover);
};

// Boost and way of playing together; the start lies in it. Stays until it is hidden: the start may need something first.
class CpBoostAndLiveSelectPopup : public BasePopUp<CpBoostAndLiveSelectPopup> {
  DECLARE_COMPONENT(CpBoostAndLiveSelectPopup, BasePopUp<CpBoostAndLiveSelectPopup>)
  FIELD(titleText, Ref<Text>);
  FIELD(descriptionText, Ref<Text>);
  FIELD(helpButton, Ref<Button>);
  FIELD(resourceBoostPanel, Ref<ResourceBoostPanel>);
  FIELD(liveModeSelectPanel, Ref<LivePlayModeSelectPanel>);
  FIELD(closeButton, Ref<Button>);
  RECORD_END
public:
  void SetData(const LivePlayModeModel& model);
  void UpdateAndSaveValue() { resourceBoostPanel->SaveValue(true); }
  int32_t Coefficient() const { return resourceBoostPanel->Coefficient(); }
  Task<bool> HasEnoughAsync(std::function<Task<bool>()> recover) { return resourceBoostPanel->HasEnoughAsync(std::move(recover)); }
  TaskSource<std::optional<LivePlayMode>> WaitDecision() { return decision = {}; }      // none: closed

private:
  TaskSource<std::optional<LivePlayMode>> decision;
};
