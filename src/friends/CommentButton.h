#pragma once
// Says hello to another player: a line that begins as the last one did.
//
//   <use template="Friend/Greet" name="Greet"/>                 greet->UpdateData(userId);
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"

class CommentButton : public Component {
  DECLARE_COMPONENT(CommentButton, Component)
  FIELD(button, Ref<Button>);
  RECORD_END
public:
  static constexpr int MaxLength = 30;
  void UpdateData(int64_t newUserId) { userId = newUserId; }
  void ShowCommentEditPopup();
  void OnCreate() override;

private:
  Task<> SendCommentAsync(std::string text);
  int64_t userId = 0;
};
