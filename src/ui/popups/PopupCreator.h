#pragma once
#include "PopupBase.h"
#include "foundation/InputBlocker.h"
#include "engine/scene/Layout.h"

// The template of a popup class: "Popup/" and its name up to the first "Popup".
template<class T> std::string PopupTemplateName() {
  constexpr auto name = FieldAccess::Name<T>();
  static_assert(name.find("Popup") != name.npos, "a popup's class is named after its template: SongPopup, Popup/Song");
  return "Popup/" + std::string(name.substr(0, name.find("Popup")));
}

namespace PopupCreator {

// A popup on its way into the world: until it is kept, its end takes everything back.
struct Making {
  explicit Making(Object* parent);                 // with the frame made
  ~Making() {
    if (frame) frame->Destroy();
  }
  Making(const Making&) = delete;
  Object& Add(const std::string& templateName, std::string_view name);
  InputBlock block;
  Ref<Object> frame;
};

// Hidden, in its frame; at the top of the scene without a parent. The caller sets it up and shows it.
template<std::derived_from<FramedPopup> T> Task<Ref<T>> CreatePopupAsync(
  Ref<Object> parent = {}, std::optional<PopupBaseModel> baseModel = {}) {
  Making making(parent.Get());
  auto& object = making.Add(PopupTemplateName<T>(), T::ThisType().name);
  auto popup = object.template Get<T>();
  if (!popup) throw LayoutError(PopupTemplateName<T>() + " has no " + object.name);
  popup->InitializePopupBaseView(std::move(baseModel), *making.frame->Get<PopupBaseView>());
  making.frame = nullptr;
  co_return popup;
}
// Other names of the same.
template<class T> Task<Ref<T>> CreateValuePopupAsync(Ref<Object> parent = {}, std::optional<PopupBaseModel> baseModel = {}) {
  return CreatePopupAsync<T>(std::move(parent), std::move(baseModel));
}
template<class T> Task<Ref<T>> CreateBooleanPopupAsync(Ref<Object> parent = {}, std::optional<PopupBaseModel> baseModel = {}) {
  return CreatePopupAsync<T>(std::move(parent), std::move(baseModel));
}

}
