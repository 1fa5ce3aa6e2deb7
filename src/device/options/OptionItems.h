#pragma once
// The rows of the option screen. Each shows one value, changes it by its own controls, and tells of every change:
//
//   speed->Initialize(option.Speed);  …  option.Speed = speed->Value();
#include "device/sound/SoundManager.h"
#include "engine/scene/text/Text.h"
#include "live/stage/Calibration.h"
#include "ui/widgets/HighlightButton.h"
#include "ui/widgets/UnitButton.h"

class OptionChangeableItem : public Component {
  ABSTRACT_COMPONENT(OptionChangeableItem, Component)
  RECORD_END
public:
  EventList<> OnItemValueChange;
};

template<class T> class OptionItem : public OptionChangeableItem {
  ABSTRACT_COMPONENT(OptionItem, OptionChangeableItem)
  RECORD_END
public:
  virtual T Value() const = 0;
  virtual void SetValue(T value) = 0;
  virtual void Initialize(T value) {
    initialize();
    SetValue(std::move(value));
  }

protected:
  virtual void initialize() {}
};

// The chosen one of its buttons is the one that cannot be tapped.
class OptionItemOnOff : public OptionItem<bool> {
  DECLARE_COMPONENT(OptionItemOnOff, OptionItem<bool>)
  FIELD(buttonOn, Ref<UnitButton>);
  FIELD(buttonOff, Ref<UnitButton>);
  RECORD_END
public:
  bool Value() const override { return buttonOff->IsEnabled(); }
  void SetValue(bool value) override;

protected:
  void initialize() override;
};

class OptionItemToggleButton : public OptionItem<int32_t> {
  DECLARE_COMPONENT(OptionItemToggleButton, OptionItem<int32_t>)
protected:
  FIELD(buttons, std::vector<Ref<UnitButton>>);
  FIELD(defaultIndex, int32_t) = 0;          // for a stored choice that is not among them
  RECORD_END
public:
  int32_t Value() const override;
  void SetValue(int32_t value) override;

protected:
  void initialize() override;
};

// Whoever chooses the recommended way of selling is asked first.
class OptionAutoSellButton : public OptionItemToggleButton {
  DECLARE_COMPONENT(OptionAutoSellButton, OptionItemToggleButton)
  RECORD_END
public:
  EventList<> Callback;                      // the player has chosen
  void ShowAll() {
    for (auto& button : buttons) button->Show();
  }
  void ShowActiveOnly();

protected:
  void initialize() override;

private:
  Task<> ChooseAsync(int32_t index);
};

// One button for each look of the notes.
class OptionLiveStageNoteType : public OptionItemToggleButton {
  DECLARE_COMPONENT(OptionLiveStageNoteType, OptionItemToggleButton)
  FIELD(nodeViewBase, Ref<class OptionLiveStageNoteTypeNodeView>);
  RECORD_END
protected:
  void initialize() override;
};

class OptionLiveStageNoteTypeNodeView : public Component {
  DECLARE_COMPONENT(OptionLiveStageNoteTypeNodeView, Component)
public:
  FIELD(labelText, Ref<Text>);
  FIELD(noteImages, std::vector<Ref<Image>>);          // tap, long, flick, sky
  FIELD(button, Ref<UnitButton>);
  FIELD(labelFormat, std::string);
  RECORD_END
};

class OptionItemPlusMinus : public OptionItem<int32_t> {
  DECLARE_COMPONENT(OptionItemPlusMinus, OptionItem<int32_t>)
  FIELD(format, std::string) = "0";
  FIELD(min, int32_t) = 0;
  FIELD(max, int32_t) = 0;
  FIELD(minus, Ref<UnitButton>);
  FIELD(plus, Ref<UnitButton>);
  FIELD(valueText, Ref<Text>);
  RECORD_END
public:
  int32_t Value() const override { return v; }
  void SetValue(int32_t value) override;

protected:
  void initialize() override;

private:
  int32_t v = 0;
};

class OptionItemPlusMinusCalibrationValue : public OptionItem<int32_t> {
  DECLARE_COMPONENT(OptionItemPlusMinusCalibrationValue, OptionItem<int32_t>)
  FIELD(format, std::string) = "0.0";
  FIELD(minus, Ref<UnitButton>);
  FIELD(plus, Ref<UnitButton>);
  FIELD(valueText, Ref<Text>);
  RECORD_END
public:
  CalibrationExponentialModel Model{0};
  int32_t Value() const override { return Model.GetValueForSave(); }
  void SetValue(int32_t value) override;

protected:
  void initialize() override;

private:
  void Show();
};

class OptionItemVolume : public OptionItem<float> {
  DECLARE_COMPONENT(OptionItemVolume, OptionItem<float>)
  FIELD(slider, Ref<Slider>);
  FIELD(volume, OptionalRef<Text>);
  RECORD_END
public:
  EventList<float> OnValueChange;            // only when it really moves
  float Value() const override { return slider->Value(); }
  void SetValue(float value) override;

protected:
  void initialize() override;

private:
  void Show();
};

// Several of several: each toggle is one bit.
class OptionItemFlags : public OptionItem<int32_t> {
  DECLARE_COMPONENT(OptionItemFlags, OptionItem<int32_t>)
  FIELD(toggles, std::vector<Ref<Toggle>>);
  RECORD_END
public:
  int32_t Value() const override;
  void SetValue(int32_t value) override;

protected:
  void initialize() override;
};

class OptionItemName : public OptionItem<std::string> {
  DECLARE_COMPONENT(OptionItemName, OptionItem<std::string>)
  FIELD(text, Ref<Text>);
  FIELD(button, Ref<UnitButton>);
  RECORD_END
public:
  std::string Value() const override { return std::string(text->GetText()); }
  void SetValue(std::string value) override;

protected:
  void initialize() override;
};

// Which set of sounds answers the taps of a live, to be tried at once.
class OptionItemSeType : public OptionItem<int32_t> {
  DECLARE_COMPONENT(OptionItemSeType, OptionItem<int32_t>)
  FIELD(minus, Ref<Button>);
  FIELD(plus, Ref<Button>);
  FIELD(valueText, Ref<Text>);
  FIELD(tapTestButton, Ref<HoldStateButton>);
  FIELD(flickTestButton, Ref<HoldStateButton>);
  RECORD_END
public:
  int32_t Value() const override { return currentSeId; }
  void SetValue(int32_t value) override;
  void Play(std::string_view cue);           // as it sounds in a live

protected:
  void initialize() override;

private:
  SoundManager::Sheet sounds;
  int32_t maxSeNum = 1, currentSeId = 0;
};

// From which rarity on cards are locked when they come.
class OptionItemAutoCardLock : public OptionItem<int32_t> {
  DECLARE_COMPONENT(OptionItemAutoCardLock, OptionItem<int32_t>)
  FIELD(minus, Ref<Button>);
  FIELD(plus, Ref<Button>);
  FIELD(valueText, Ref<Text>);
  FIELD(min, int32_t) = 0;                   // every card
  FIELD(max, int32_t) = 12;                  // none
  RECORD_END
public:
  int32_t Value() const override { return rarity; }
  void SetValue(int32_t value) override;
  void Initialize(int32_t value) override {
    SetValue(value);
    initialize();
  }

protected:
  void initialize() override;

private:
  std::string Label() const;
  void ShowButtons();
  int32_t rarity = 0;
};
