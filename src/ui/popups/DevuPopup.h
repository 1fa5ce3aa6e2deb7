#pragma once
// A message dialog put together from blocks. It answers which of its buttons was pressed:
//
//   auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
//   popup->UpdateTitle("確認");
//   popup->AddText("…");
//   popup->AddCommonButton(DevuCommonButtonType::Yes, {}, DevuPopup::ButtonType::Primary);
//   popup->AddCommonButton(DevuCommonButtonType::No);
//   if (co_await popup->ShowAndWaitHidePopupAsync() == DevuPopup::ButtonType::Primary) …
//
// The usual questions stand ready in DevuPopupCreator.
#include "DevuBlocks.h"
#include "PopupBase.h"
#include "foundation/TaskQueue.h"
#include "foundation/text/MessageManager.h"

// None: the dialog was cancelled.
ENUMERATION(DevuPopupButtonType, int32_t, None = 0, Primary = 1, Secondary = 2, Tertiary = 3, Quaternary = 4)

struct DevuButtonOptions {
  std::function<void()> onTapWithoutHide = {};     // the dialog stays open
  ovo::Component::DevuButtonDesignType designType = ovo::Component::DevuButtonDesignType::DefaultWhite;
  DevuPopupButtonType buttonType = DevuPopupButtonType::None;
  bool isAndroidBackButton = false, isInteractable = true;
  ControlSound sound = ControlSound::Tap;
};

class DevuPopup : public ValuePopupBase<DevuPopup, DevuPopupButtonType> {
  DECLARE_COMPONENT(DevuPopup, ValuePopupBase<DevuPopup, DevuPopupButtonType>)
  FIELD(componentParent, Ref<Object>);             // the column of blocks
  FIELD(titleText, Ref<Text>);
  FIELD(titleFrame, Ref<Object>);                  // only where there is a title
  FIELD(frame, Ref<Object>);
  FIELD(onlooker, Ref<Object>);
  RECORD_END
public:
  using ButtonType = DevuPopupButtonType;
  using Design = ovo::Component::DevuButtonDesignType;
  using Action = std::function<void()>;            // of a button that leaves the dialog open

  void UpdateTitle(std::string_view title);
  void UpdateTitle(MessageID messageId) { UpdateTitle(MessageManager::GetMessage(messageId)); }

  // A little idol who looks over the edge, always the same one at the same message.
  void AddOnlooker(std::string_view message);

  // Blocks stand in the order in which they are added; all of them before the dialog is shown.
  void AddText(std::string text, DevuTextConfigModel config = {});
  void AddText(MessageID messageId, DevuTextConfigModel config = {}) { AddText(MessageManager::GetMessage(messageId), config); }
  void AddScrollText(std::string text, DevuTextConfigModel config = {});
  void AddImage(SpriteRef image, Action onTapWithoutHide = {}, ButtonType buttonType = ButtonType::None);
  void AddDevuValueChangeView(DevuValueChangeModel model);
  void AddDevuButton(std::string label, DevuButtonOptions options = {});
  void AddDevuButton(MessageID label, DevuButtonOptions options = {}) {
    AddDevuButton(MessageManager::GetMessage(label), std::move(options));
  }
  void AddCommonButton(DevuCommonButtonType commonButtonType, Action onTapWithoutHide = {}, ButtonType buttonType = ButtonType::None,
    std::optional<Design> designType = {});
  void AddToggle(MessageID label = MessageID::EventConfirmDisable, bool defaultState = true);
  // The check box, for its state; still there when the answer has just come.
  Engine::Toggle* Toggle() const { return toggle.Get(); }

protected:
  void initialize() override;

private:
  void addComponent(std::string_view name, std::function<void(Object&)> callback);
  void FitWidth();
  TaskQueue task;
  Ref<HorizontalLayout> buttonGroup;
  Ref<Engine::Toggle> toggle;
  bool isExistButtonGroup = false;
  int buttonNum = 0;
};
