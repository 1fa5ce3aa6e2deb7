/*
 * Declares a popup that is little more than a title, a close button and a container, and the parts
 * that can be put into it. Each part is a component on the root of its own template and wraps the
 * texts, images and buttons inside. Callers normally add parts through NewSimplePopupExtension,
 * which creates and fills them in one step, and keep the returned reference for later changes.
 */
#pragma once
// Older; new screens take DevuPopup. This is a titled popup whose parts arrange themselves:
//
//   auto popup = co_await Popup::NewSimplePopup::CreateInstanceFromTemplateRootComponentAsync(PopUpAlphaType::Light);
//   popup->SetTitle("ミッション変更");
//   (co_await Popup::NewSimplePopupExtension::AddMessage(popup))->SetText("…", 22);
//   co_await Popup::NewSimplePopupExtension::AddOKOrCancelButtons(popup, true, [popup] { … popup->Hide(); }, [popup] { popup->Hide(); });
//   co_await popup->ShowAsync();
#include "BasePopUp.h"

namespace Popup {

class NewSimplePopup : public BasePopUp<NewSimplePopup> {
  DECLARE_COMPONENT(NewSimplePopup, BasePopUp<NewSimplePopup>)
  FIELD(title, Ref<Text>);
  FIELD(closeButton, Ref<Button>);
  // New parts are created as children of this object.
  FIELD(container, Ref<Object>);
  RECORD_END
public:
  // Goes in front of the name given to AddPart: "Message" loads Popup/NewParts/Message.
  static constexpr std::string_view PartsPath = "Popup/NewParts/";
  void SetTitle(std::string_view titleText) { title->SetText(titleText); }
  void SetTitleCharSpace(float space) { title->SetCharacterSpacing(space); }
  Task<Ref<Object>> AddPart(std::string name);
  void OnCreate() override;
};

class Message : public Component {
  DECLARE_COMPONENT(Message, Component)
  FIELD(message, Ref<Text>);
  FIELD(layoutElement, Ref<LayoutElement>);
  RECORD_END
public:
  // Without a fontSize the text keeps the size it has.
  void SetText(std::string_view text, std::optional<float> fontSize = {});
  void SetFontSize(float fontSize) { message->SetFontSize(fontSize); }
  void SetColor(Color color) { message->SetColor(color); }
  void SetAligment(TextAlignment alignment) { message->SetAlignment(alignment); }
  void SetLineSpace(float space) { message->SetLineSpacing(space); }
  // Also sets the text object's present height to this value, so call it before anything that
  // should make the text higher.
  void SetMinHeight(float minHeight);
  void SetAutoSize(bool isAuto, float min, float max) { message->SetAutoSize(isAuto, min, max); }
};

class OKorCancelButtons : public Component {
  DECLARE_COMPONENT(OKorCancelButtons, Component)
  FIELD(okButton, Ref<Button>);
  FIELD(cancelButton, Ref<Button>);
  RECORD_END
public:
  // The part only passes the clicks on; what they do is up to the subscriber.
  Stream<> OnClickOkButton() { return okButton->Clicked(); }
  Stream<> OnClickCancelButton() { return cancelButton->Clicked(); }
  void SetIsEnableOkButton(bool isEnable) { okButton->SetInteractable(isEnable); }
};

class BeforeAfterArea : public Component {
  DECLARE_COMPONENT(BeforeAfterArea, Component)
  FIELD(icon, Ref<Image>);
  FIELD(nameLabel, Ref<Text>);
  FIELD(before, Ref<Text>);
  FIELD(after, Ref<Text>);
  // For the second number when it differs from the first; normalColor is for when both are equal.
  FIELD(attentionColor, Color);
  FIELD(normalColor, Color);
  RECORD_END
public:
  void SetData(int64_t beforeNum, int64_t afterNum, SpriteRef iconSprite, std::string_view name);
};

// Each adds one part and ends when it is in place.
namespace NewSimplePopupExtension {
Task<Ref<Message>> AddMessage(Ref<NewSimplePopup> popup);
Task<Ref<Message>> AddAttention(Ref<NewSimplePopup> popup, std::string attention);
// The default icon and name are empty, which hides both and leaves the numbers.
Task<Ref<BeforeAfterArea>> AddBeforeAfterArea(
  Ref<NewSimplePopup> popup, int64_t before, int64_t after, SpriteRef icon = {}, std::string name = {});
// With isOKEnable false the OK button cannot be pressed, which leaves the cancel button and the
// popup's close button.
Task<> AddOKOrCancelButtons(Ref<NewSimplePopup> popup, bool isOKEnable, std::function<void()> okAction, std::function<void()> cancelAction);
}

}
