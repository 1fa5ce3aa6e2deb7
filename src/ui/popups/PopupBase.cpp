#include "PopupCreator.h"
#include "foundation/SceneManager.h"

void FramedPopup::InitializePopupBaseView(std::optional<PopupBaseModel> model, PopupBaseView& view) {
  baseModel = model ? std::move(*model) : createPopupBaseModel();
  baseView = &view;
  view.Initialize(baseModel);
  view.OnTapBackgroundButton().Subscribe(*this, [this] { onTapBackground(); });
  for (auto& button : closeButtons) button->Clicked().Subscribe(*this, [this] { onTapBackground(); });
}

// The popup goes with its frame, at the end of this frame: whoever waited can still read it.
Task<> FramedPopup::HideAndDestroyAsync() {
  FrameEnd end{baseView};                       // also when nobody waits any longer until it is out of sight
  co_await baseView->HideAsync(baseModel);
}

namespace PopupCreator {

Making::Making(Object* parent) : frame(Layouts::Create("Popup/PopupBase", parent)) {
  frame->name = "PopupCanvas";
  frame->Get<Canvas>()->SetCamera(SceneManager::Instance().Over3dCamera());
}

Object& Making::Add(const std::string& templateName, std::string_view name) {
  auto object = Layouts::Create(templateName, frame->FindChild("PopupCanvas"));
  object->name = name;
  return *object;
}

}
