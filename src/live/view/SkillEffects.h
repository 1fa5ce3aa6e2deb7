#pragma once
// What acts right now: a badge for each skill with the time that it has left, or the mistakes that it still forgives; and a
// light around the display that it works on.
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "foundation/Basics.h"
#include "live/stage/Play.h"
#include "ui/skin/Icon.h"

class SkillBadge : public Component {
  DECLARE_COMPONENT(SkillBadge, Component)
  FIELD(ring, Ref<Image>);
  FIELD(icon, Ref<Icon>);
  FIELD(count, Ref<Text>);                       // the charges
  RECORD_END
public:
  void Initialize(LiveSkillType type);
  bool Update(const LiveStageSkillEffect& effect);      // whether it is seen
  void Pop();

private:
  MaterialRef look;
  float whole = 0;                               // seconds that it acts
  int32_t shownCount = -1;
};

class LiveStageSkillEffects : public Component {
  DECLARE_COMPONENT(LiveStageSkillEffects, Component)
  FIELD(badge, Ref<SkillBadge>);
  FIELD(spacing, float) = 40;
  FIELD(scoreLight, Ref<Object>);
  FIELD(tensionLight, Ref<Object>);
  RECORD_END
public:
  // Until the play is gone. Skills whose display the player has switched off act unseen.
  void Initialize(Live::Play& play);
  void OnAnimate() override;

private:
  struct Shown {
    LiveSkillType type;
    LiveStageOption::Display display;
    Ref<SkillBadge> badge;
    float place = -1;
  };
  std::vector<Shown> badges;
  const SkillManager* skills = nullptr;
};
