#pragma once
// How long ago another player was last here, with a mark whose colour tells it at a glance: <use template="Friend/LastLogin"/>
#include "engine/scene/text/Text.h"
#include "foundation/Basics.h"

struct LoginColor {
  RECORD(LoginColor, Engine::NoBase)
  FIELD(Day, int32_t) = 0;                       // from so many days on
  FIELD(Color, Engine::Color);
  RECORD_END
};

class LastLoginView : public Component {
  DECLARE_COMPONENT(LastLoginView, Component)
  FIELD(mark, Ref<Graphic>);
  FIELD(timeText, Ref<Text>);
  FIELD(colors, std::vector<LoginColor>);
  RECORD_END
public:
  void Show(int64_t lastLoginTime);
};
