/*
 * Puts a popup together from part templates. AddPart creates a part in the container, and the
 * extension functions take the wanted component from it, fill it in and hand it back, so a caller
 * can still change it. Parts are made during the call, with no queue in between.
 */
#include "NewSimplePopup.h"
#include "foundation/ImageExtensions.h"
#include "foundation/text/RichTextExtension.h"

namespace Popup {

void NewSimplePopup::OnCreate() {
  closeButton->Clicked().Subscribe(*this, [this] { Hide(); });
}

Task<Ref<Object>> NewSimplePopup::AddPart(std::string name) {
  auto part = Layouts::Create(std::string(PartsPath) + name, container.Get());
  part->name = name;
  co_return part;
}

void Message::SetText(std::string_view text, std::optional<float> fontSize) {
  message->SetText(text);
  if (fontSize) SetFontSize(*fontSize);
}

void Message::SetMinHeight(float minHeight) {
  layoutElement->Set(layoutElement->minimum, {layoutElement->minimum.x, minHeight});
  message->Host().SetHeight(minHeight);
}

void BeforeAfterArea::SetData(int64_t beforeNum, int64_t afterNum, SpriteRef iconSprite, std::string_view name) {
  // Without an icon or a name its object is switched off, so the part can show the two numbers
  // alone.
  icon->Host().SetActive(iconSprite != nullptr);
  if (iconSprite) icon->SetSprite(iconSprite);
  nameLabel->Host().SetActive(!name.empty());
  nameLabel->SetText(name);
  RichTextExtension::SetText(*before, beforeNum, {.hasComma = true});
  RichTextExtension::SetText(*after, afterNum, {.hasComma = true});
  // Any change stands out, up or down: 5 to 8 and 5 to 3 take attentionColor, 5 to 5 takes
  // normalColor.
  GraphicExtension::SetRGB(*after, beforeNum == afterNum ? normalColor : attentionColor);
}

namespace NewSimplePopupExtension {

template<class T> static Task<Ref<T>> Add(Ref<NewSimplePopup> popup, std::string name) {
  auto part = co_await popup->AddPart(name);
  // The component is looked up on the part's root object, so the template of that name must carry
  // a T there.
  co_return part->template Get<T>();
}

Task<Ref<Message>> AddMessage(Ref<NewSimplePopup> popup) { return Add<Message>(popup, "Message"); }

Task<Ref<Message>> AddAttention(Ref<NewSimplePopup> popup, std::string attention) {
  auto part = co_await AddMessage(popup);
  part->SetText(attention, 14);
  part->SetColor({1, 0, 0.4f, 1});
  part->SetAligment(TextAlignment::MiddleCenter);
  co_return part;
}

Task<Ref<BeforeAfterArea>> AddBeforeAfterArea(Ref<NewSimplePopup> popup, int64_t before, int64_t after, SpriteRef icon, std::string name) {
  auto part = co_await Add<BeforeAfterArea>(popup, "BeforeAfterArea");
  part->SetData(before, after, icon, name);
  co_return part;
}

Task<> AddOKOrCancelButtons(
  Ref<NewSimplePopup> popup, bool isOKEnable, std::function<void()> okAction, std::function<void()> cancelAction) {
  auto part = co_await Add<OKorCancelButtons>(popup, "OKorCancelButtons");
  part->SetIsEnableOkButton(isOKEnable);
  // The buttons only run these actions; neither closes the popup by itself, so an action that
  // should end it has to call Hide().
  part->OnClickOkButton().Subscribe(*part, okAction);
  part->OnClickCancelButton().Subscribe(*part, cancelAction);
}

}

}

DEFINE_COMPONENT(Popup::NewSimplePopup)
DEFINE_COMPONENT(Popup::Message)
DEFINE_COMPONENT(Popup::OKorCancelButtons)
DEFINE_COMPONENT(Popup::BeforeAfterArea)
