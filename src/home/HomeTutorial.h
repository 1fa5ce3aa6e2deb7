#pragma once
// The end of the tutorial: the home screen shows the way to the first mission, and nothing else can be touched until then.
#include "HomeStatus.h"
#include "foundation/SceneBase.h"
#include "foundation/SingletonComponent.h"
#include "ui/widgets/Tweeners.h"

// An arrow over whatever is to be tapped next; it stays until it is hidden.
class TutorialPointerManager : public Orrery::Common::SingletonComponent<TutorialPointerManager> {
  DECLARE_COMPONENT(TutorialPointerManager, Component)
  FIELD(obj, Ref<Object>);
  FIELD(tween, Ref<TweenerPosition>);
  RECORD_END
public:
  static constexpr Vec3 ButtonArrowDistance{0, 75, 0};
  void ShowForClickButton(Object& button);
  void Hide() { obj->SetActive(false); }
  void OnUpdate() override;                      // what it points at may still be moving in

private:
  Ref<Object> target;
};

namespace ovo::Home {

class HomeTutorialAction : public TutorialActionBase {
  DECLARE_COMPONENT(HomeTutorialAction, TutorialActionBase)
  FIELD(beginnerMissionPresenter, Ref<HomeBeginnerMissionPresenter>);
  FIELD(outsideObject, Ref<Object>);
  FIELD(highlightUiAreaRectTransform, Ref<Object>);
  FIELD(beginnerMissionObject, Ref<Object>);
  FIELD(androidBackButton, Ref<Button>);
  RECORD_END
public:
  Task<> SetActionAsync() override;

private:
  Task<> TutorialEndAndMoveSceneAsync(std::string targetScene);
};

}
