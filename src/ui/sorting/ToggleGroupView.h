#pragma once
// Shows the options of a model as toggles, and tells the model what is tapped:
//
//   <use template="Sorting/Options" name="Rarity"/>
//   rarity->Show(filter.Rarity.Options);
#include "ToggleGroupModel.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"
#include "ui/skin/Icon.h"

namespace ovo::Component {

class IndexedToggle : public Engine::Component {
  DECLARE_COMPONENT(IndexedToggle, Engine::Component)
public:
  FIELD(toggle, Ref<Toggle>);
private:
  FIELD(label, Ref<Text>);
  FIELD(disc, Ref<Panel>);
  FIELD(sign, Ref<Icon>);
  RECORD_END
public:
  void Render(const IndexedToggleModel& model);
};

class ToggleGroupView : public Engine::Component {
  DECLARE_COMPONENT(ToggleGroupView, Engine::Component)
  FIELD(toggleBase, Ref<IndexedToggle>);
  FIELD(allButton, OptionalRef<Button>);        // all of them, or none when some are on
  FIELD(allLabel, OptionalRef<Text>);
  RECORD_END
public:
  void Show(ToggleGroupModel& model);           // the model has to outlive what is seen of it
  void Render();                                // after the model has changed by itself
  Stream<> OnValueChanged() { return onValueChanged.AsStream(); }              // by hand
  void OnCreate() override;

private:
  void Changed();
  ToggleGroupModel* model = nullptr;
  std::vector<Ref<IndexedToggle>> toggles;
  Subject<> onValueChanged;
};

}
