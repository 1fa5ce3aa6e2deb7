#pragma once
// Brings an account from another device: the player types the id and password that were set up there.
#include "foundation/InputFieldEvent.h"
#include "ui/popups/BasePopUp.h"

class InheritPopup : public BasePopUp<InheritPopup> {
  DECLARE_COMPONENT(InheritPopup, BasePopUp<InheritPopup>)
  FIELD(idInputField, Ref<InputFieldEvent>);
  FIELD(passwordInputField, Ref<InputFieldEvent>);
  FIELD(okButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(const std::string& initialId, const std::string& initialPassword);
  std::string InputId() const { return idInputField->GetText(); }
  std::string InputPassword() const { return passwordInputField->GetText(); }

protected:
  std::vector<PopupButtonType> getExistButtonTypes() const override { return {PopupButtonType::OK, PopupButtonType::Cancel}; }
};

class InheritUseCase {
public:
  using Self = std::shared_ptr<InheritUseCase>;
  static Task<> InheritWithConfirmAsync(Self self, std::function<void()> onInputedIdAndPassword = {});
  // Also what a linked account's page asks for.
  static Task<> InheritAsync(std::string id, std::string password);

private:
  std::string id, password;                    // last typed; never stored
};
