/*
 * Shows a count and hides itself at 0; the width follows a frame later, when the new text can be
 * measured.
 */
#include "NotifyIcon.h"
#include "foundation/text/RichTextExtension.h"

void NotifyIcon::Draw(int count) {
  Host().SetActive(count != 0);
  if (count == 0) return;
  RichTextExtension::SetText(*countText, static_cast<int64_t>(count));
  Forget(FitAsync());
}

Task<> NotifyIcon::FitAsync() {
  co_await NextFrame();
  layoutElement->Set(layoutElement->preferred, {countTransform->Size().x + paddingWidth, layoutElement->preferred.y});
}

DEFINE_COMPONENT(NotifyIcon)
