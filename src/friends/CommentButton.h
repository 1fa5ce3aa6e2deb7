#pragma once
// Says hello to another player: a line that begins as the last one did.
//
//   <use template="Friend/Greet" name="Greet"/>                 greet->UpdateData(userId);
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"
#include "ui/skin/Icon.h"

class CommentButton : public Component {
  DECLARE_COMPONENT(CommentButton, Component)
  FIELD(button, Ref<Button>);
  FIELD(icon, Ref<Icon>);                       // a check once she has been greeted
  RECORD_END
public:
  static constexpr int MaxLength = 30;
  void UpdateData(int64_t newUserId) {
    userId = newUserId;
    Render();
  }
  void ShowCommentEditPopup();
  void OnCreate() override;

private:
  Task<> SendCommentAsync(std::string text);
  void Render();
  int64_t userId = 0;
};
