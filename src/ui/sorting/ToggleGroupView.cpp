/*
 * Builds one toggle per option of a model and keeps both in step. A tap goes through Update into
 * the model, then Changed draws all toggles again from it and tells the listeners. Show has to
 * come before the other calls, because they read the model it stores.
 */
#include "ToggleGroupView.h"
#include "foundation/text/MessageManager.h"

namespace ovo::Component {

void IndexedToggle::Render(const IndexedToggleModel& model) {
  // A setter that fired onValueChanged would run Changed, which renders again and comes back here.
  toggle->SetSilently(model.IsOn);
  label->SetText(model.Text);
  disc->Host().SetActive(!model.Sign.empty());
  disc->SetColor(model.SignColor);
  sign->SetName(model.Sign);
}

void ToggleGroupView::OnCreate() {
  toggleBase->Host().SetActive(false);
  if (allButton)
    allButton->Clicked().Subscribe(*this, [this] {
      model->UpdateAll(!model->IsAnyOn());
      Changed();
    });
}

void ToggleGroupView::Show(ToggleGroupModel& newModel) {
  model = &newModel;
  for (auto& toggle : toggles) toggle->Host().Destroy();
  toggles.clear();
  for (auto& option : model->ToggleModels()) {
    auto made = toggleBase->Host().Clone(toggleBase->Host().Parent())->Get<IndexedToggle>();
    made->toggle->onValueChanged.Add([this, id = option.Index](bool isOn) {
      model->Update(id, isOn);
      Changed();
    });
    made->Host().SetActive(true);
    toggles.push_back(made);
  }
  if (allButton) allButton->Host().SetActive(model->AllowsSeveral());
  Render();
}

void ToggleGroupView::Changed() {
  Render();
  onValueChanged.Publish();
}

// Toggles and options are matched by position, so the model must keep the options it had at Show.
void ToggleGroupView::Render() {
  for (size_t i = 0; i < toggles.size(); ++i) toggles[i]->Render(model->ToggleModels()[i]);
  if (allLabel)
    allLabel->SetText(MessageManager::GetMessage(model->IsAnyOn() ? MessageID::ButtonLabelAllRemove : MessageID::ButtonLabelAll));
}

}

DEFINE_COMPONENT(ovo::Component::IndexedToggle)
DEFINE_COMPONENT(ovo::Component::ToggleGroupView)
