/*
 * A badge for a count, which reports to its layout the width of the number plus a padding and
 * keeps its height.
 */
#pragma once
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Groups.h"
#include "foundation/Basics.h"

// How many are new; nothing at 0.
class NotifyIcon : public Component {
  DECLARE_COMPONENT(NotifyIcon, Component)
  FIELD(countTransform, Ref<Object>);
  FIELD(countText, Ref<Text>);
  FIELD(layoutElement, Ref<LayoutElement>);
  FIELD(paddingWidth, float) = 0;
  RECORD_END
public:
  void Draw(int count);

private:
  Task<> FitAsync();
};
