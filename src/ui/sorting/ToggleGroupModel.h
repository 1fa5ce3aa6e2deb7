#pragma once
// What there is to choose from, without its look: exactly one of several options, or any of them. A ToggleGroupView shows it.
//
//   RadioButtonGroupModel order({{Order::Date, "入手順"}, {Order::Name, "名前"}}, Order::Date);
//   order.Update(Order::Name, true);
//   if (order.IsOn(Order::Name)) …
#include "engine/core/Math.h"
#include <string>
#include <type_traits>
#include <vector>

template<class T>
concept OptionId = std::is_enum_v<T> || std::is_integral_v<T>;

namespace ovo::Component {

struct IndexedToggleModel {
  template<OptionId T>
  IndexedToggleModel(
    T id, std::string text = {}, bool isOnByDefault = false, std::string_view sign = {}, Engine::Color signColor = {0, 0, 0, 0})
    : Index(static_cast<int32_t>(id)),
      Text(std::move(text)),
      Sign(sign),
      SignColor(signColor),
      IsOnByDefault(isOnByDefault),
      IsOn(isOnByDefault) {}
  int32_t Index;                                // what is stored: never give it to another option
  std::string Text;
  std::string Sign;                             // an icon's name
  Engine::Color SignColor;                      // of the disc that tells it from the others; clear: it has none
  bool IsOnByDefault, IsOn;
};

}

class ToggleGroupModel {
public:
  virtual ~ToggleGroupModel() = default;
  const std::vector<ovo::Component::IndexedToggleModel>& ToggleModels() const { return toggles; }
  template<OptionId T> bool Has(T id) const { return Find(static_cast<int32_t>(id)); }
  template<OptionId T> bool IsOn(T id) const {
    auto toggle = Find(static_cast<int32_t>(id));
    return toggle && toggle->IsOn;
  }
  bool IsAnyOn() const;
  virtual bool AllowsSeveral() const = 0;
  bool IsDefault() const;
  bool IsChanged() const { return isChanged; }  // by hand, since it was last read
  template<OptionId T> void Update(T id, bool isOn) {
    if (Has(id) && IsOn(id) != isOn) Tap(static_cast<int32_t>(id), isOn);
  }
  void UpdateAll(bool isOn) {
    for (auto& toggle : toggles) Update(toggle.Index, isOn);
  }
  void Reset();                                 // counts as a change, whatever it changes

protected:
  explicit ToggleGroupModel(std::vector<ovo::Component::IndexedToggleModel> toggles) : toggles(std::move(toggles)) {}
  virtual void Tap(int32_t id, bool isOn) = 0;
  const ovo::Component::IndexedToggleModel* Find(int32_t id) const;
  std::vector<ovo::Component::IndexedToggleModel> toggles;
  bool isChanged = false;
};

// Exactly one is on, at first the default one.
class RadioButtonGroupModel : public ToggleGroupModel {
public:
  template<OptionId T>
  RadioButtonGroupModel(std::vector<ovo::Component::IndexedToggleModel> options, T defaultValue) : ToggleGroupModel(std::move(options)) {
    for (auto& option : toggles) option.IsOnByDefault = option.Index == static_cast<int32_t>(defaultValue);
    Select(static_cast<int32_t>(defaultValue));
  }
  int32_t SelectedValue() const { return Selected().Index; }
  const std::string& SelectedText() const { return Selected().Text; }
  void Select(int32_t id);                      // as it was stored; the default one when there is none of that number
  bool AllowsSeveral() const override { return false; }

protected:
  void Tap(int32_t id, bool isOn) override;

private:
  const ovo::Component::IndexedToggleModel& Selected() const;
};

// Any of them may be on.
class CheckBoxGroupModel : public ToggleGroupModel {
public:
  explicit CheckBoxGroupModel(std::vector<ovo::Component::IndexedToggleModel> options) : ToggleGroupModel(std::move(options)) {}
  bool AllowsSeveral() const override { return true; }
  // As it was stored: `isOn(option)` says it.
  template<class F> void Load(F isOn) {
    for (auto& option : toggles) option.IsOn = isOn(option);
    isChanged = false;
  }

protected:
  void Tap(int32_t id, bool isOn) override;
};
