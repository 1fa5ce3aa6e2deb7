#pragma once
// The player has risen a level: a celebration over the screen, then what was and what is.
//
//   co_await LevelUpUseCase::ShowPopupAsync(LevelUpInfoModel(*gains.levelUpInfo));     // after the reply has been applied
#include "UserLevel.h"
#include "engine/scene/graphics/Graphic.h"
#include "engine/scene/text/Text.h"
#include "ui/popups/PopupBase.h"

struct LevelUpAfter {
  int64_t Level = 0, Charisma = 0, MaxCharisma = 0, FriendCount = 0;
  static LevelUpAfter OfPlayer();
};

namespace LevelUpUseCase {
// `onLevelUp` runs once the popup stands, `onClose` when it has gone.
Engine::Task<> ShowPopupAsync(LevelUpInfoModel before, std::function<void()> onLevelUp = {}, std::function<void()> onClose = {});
Engine::Task<> ShowPopupAsync(
  LevelUpInfoModel before, LevelUpAfter after, std::function<void()> onLevelUp = {}, std::function<void()> onClose = {});
inline void ShowPopup(LevelUpInfoModel before, std::function<void()> onLevelUp = {}, std::function<void()> onClose = {}) {
  Engine::Forget(ShowPopupAsync(before, std::move(onLevelUp), std::move(onClose)));
}
}

// The great letters that come first.
class LevelUpAnimation : public Engine::Component {
  DECLARE_COMPONENT(LevelUpAnimation, Component)
  FIELD(shade, Engine::Ref<Engine::Graphic>);
  FIELD(rays, Engine::Ref<Engine::Object>);
  FIELD(letters, Engine::Ref<Engine::CanvasGroup>);
  FIELD(title, Engine::Ref<Engine::Text>);
  FIELD(level, Engine::Ref<Engine::Text>);
  RECORD_END
public:
  Engine::Task<> PlayAsync(int64_t newLevel, bool isMaxLevel);
};

class LevelUpLine : public Engine::Component {
  DECLARE_COMPONENT(LevelUpLine, Component)
  FIELD(before, Engine::Ref<Engine::Text>);
  FIELD(after, Engine::Ref<Engine::Text>);
  FIELD(increment, Engine::Ref<Engine::Text>);
  FIELD(risen, Engine::Ref<Engine::Graphic>);   // colours the increment; not seen without one
  RECORD_END
public:
  void SetData(int64_t beforeValue, int64_t afterValue);
};

class LevelUpPopup : public PopupBase<LevelUpPopup> {
  DECLARE_COMPONENT(LevelUpPopup, PopupBase<LevelUpPopup>)
  FIELD(title, Engine::Ref<Engine::Text>);
  FIELD(level, Engine::Ref<LevelUpLine>);
  FIELD(charisma, Engine::Ref<LevelUpLine>);
  FIELD(maxCharisma, Engine::Ref<LevelUpLine>);
  FIELD(friends, Engine::Ref<LevelUpLine>);
  FIELD(maxLevelNote, Engine::Ref<Engine::Object>);
  RECORD_END
public:
  void SetData(const LevelUpInfoModel& before, const LevelUpAfter& after);
};
