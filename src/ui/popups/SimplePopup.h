#pragma once
// Older; new screens take DevuPopup. This one is put together from parts, too, and shows itself one frame after it was created:
//
//   SimplePopup::CreateInstance([](SimplePopup& popup) {
//     popup.AddTitle();
//     popup.AddTopInformation(MessageID::…);
//     popup.AddButton(MessageID::ButtonLabelOK, [] { … }, MessageID::ButtonLabelCancel);
//   });
//
// Parts that belong to a feature are templates below "Popup/Parts/" too; the feature adds them with AddPart.
#include "BasePopUp.h"
#include "PopupPartBeforeAfter.h"
#include "foundation/InputFieldEvent.h"
#include "foundation/TaskQueue.h"
#include "ui/widgets/UnitButton.h"

// An exchange, as its two dialogs tell it.
struct PrizeTradeTexts {
  std::string PrizeName;
  int64_t Price = 0;
  std::string CurrencyName;
  int64_t CurrencyNum = 0;                         // owned
  bool IsCostumeTicket = false;
  // The shop's part with the numbers: it lets the player choose one, or shows the given one.
  std::function<void(class SimplePopup& popup, int64_t num)> AddSelectArea, AddConfirmArea;
};

struct InputFieldOptions {
  bool isInteractable = true, isMultiLine = false;
};

class SimplePopup : public BasePopUp<SimplePopup> {
  DECLARE_COMPONENT(SimplePopup, BasePopUp<SimplePopup>)
  RECORD_END
public:
  struct ButtonConfig {
    ::MessageID MessageID;
    std::function<void()> Callback;                // before the popup closes
    bool Disable = false;
    bool HideImmediately = false;
    std::string ObjectName = "Button";             // "OK" and "Cancel" where ShowAsync asks for the answer
  };
  int64_t SelectedItemNum = 0;
  std::vector<std::string> InputTexts() const;
  Task<int64_t> WaitItemNumAsync(CancelToken token = {});      // the number chosen when the popup closes

  // ---- parts, in their order, within the frame of the creation
  void AddTitle(SpriteRef sprite = {});            // without a picture: "確認"
  void AddTitle(std::string_view title);
  template<class... Args> void AddTopInformation(MessageID messageId, const Args&... args) {
    AddTopInformation(MessageManager::GetMessage(messageId, args...), true);
  }
  void AddTopInformation(std::string message, bool supportRichText = true);
  void AddInputField(std::string text, int maxLength, InputFieldOptions options = {});
  void AddBottomInformation(MessageID messageId, TextAlignment alignment) {
    AddBottomInformation(MessageManager::GetMessage(messageId), alignment);
  }
  void AddBottomInformation(std::string message, TextAlignment alignment);
  void AddButton(std::vector<ButtonConfig> configs);
  void AddButton(MessageID first, std::function<void()> onFirst, MessageID second = MessageID::None, std::function<void()> onSecond = {},
    bool isFirstDisabled = false, bool isSecondDisabled = false, bool isHideImmediately = false);
  void AddBeforeAfterArea(
    PopupPartBeforeAfter::Type type, int64_t beforeNum, int64_t afterNum, std::string itemName = {}, SpriteRef iconSprite = {});
  void AddSellArea(int64_t achieveGold);
  // One whose component T needs time to fill itself; the next part waits for it.
  template<class T> void AddPart(std::string name, std::function<Task<>(T&)> setUp) {
    addComponent(name,
      [=, this](Object& part, std::function<void()> finish) { Forget(FinishWhenFilled(setUp(*part.Get<T>()), std::move(finish), this)); });
  }

  // ---- the same at once, for whoever shows the popup with ShowAsync
  Task<> AddTopInformationAsync(std::string message, bool supportRichText = true);
  Task<> AddBottomInformationAsync(std::string message, TextAlignment alignment);
  Task<> AddBeforeAfterAreaAsync(
    PopupPartBeforeAfter::Type type, int64_t beforeNum, int64_t afterNum, std::string itemName = {}, SpriteRef iconSprite = {});
  Task<> AddButtonAsync(std::vector<ButtonConfig> configs);

  // Ask how many prizes, and whether to exchange them. The callback gets the number.
  static void ShowTradePrizePopup(PrizeTradeTexts trade, std::function<void(int64_t)> callback, int64_t num);
  static void ShowTradeConfirmPopup(PrizeTradeTexts trade, std::function<void(int64_t)> callback, int64_t num);

protected:
  void initialize() override;
  std::vector<PopupButtonType> getExistButtonTypes() const override { return {PopupButtonType::OK, PopupButtonType::Cancel}; }

private:
  static constexpr float ComponentMarginY = 20, TopMargin = 80, TitleHeight = 40;
  using SetUp = std::function<void(Object& part)>;
  void addComponent(const std::string& name, std::function<void(Object& part, std::function<void()> finish)> setUp);
  void addComponent(const std::string& name, SetUp setUp);
  Object& MakePart(const std::string& name);
  void GrowBy(Object& part);
  Task<> AddNow(std::string name, SetUp setUp);
  static Task<> FinishWhenFilled(Task<> filling, std::function<void()> finish, Ref<SimplePopup> popup);
  Task<> ShowWhenBuilt();

  SetUp information(std::string message, std::function<void(Text&)> style);
  SetUp ButtonRow(std::vector<ButtonConfig> configs);
  void SetUpInput(Object& part, const std::string& text, int maxLength, InputFieldOptions options);
  void updateInputText(Text& counter, std::string_view value, int maxLength);

  float nextShowY = -TopMargin;
  std::vector<Ref<InputFieldEvent>> inputFields;
  std::vector<Ref<CanvasButton>> buttons;          // of the last row
  TaskQueue task;
};
