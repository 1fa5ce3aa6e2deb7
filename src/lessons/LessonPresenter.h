#pragma once
// One kind of lesson on the lesson screen. The screen hides and shows it, and tells all kinds when the card has changed.
#include "LessonModels.h"
#include "engine/scene/text/Text.h"
#include "foundation/Scene.h"
#include "engine/scene/ui/Button.h"

namespace ovo::Idol {

// Who is trained. Without a kind the first one that she can take is opened.
struct LessonSelectSceneLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(LessonSelectSceneLoadParameter, ISceneLoadParameter)
  FIELD(UserCardId, int64_t) = 0;
  FIELD(LessonType, std::optional<::LessonType>);
  RECORD_END
  LessonSelectSceneLoadParameter() = default;
  explicit LessonSelectSceneLoadParameter(int64_t userCardId, std::optional<::LessonType> type = {})
    : UserCardId(userCardId), LessonType(type) {}
};

}

namespace Lessons {

class LessonPresenter : public Component {
  ABSTRACT_COMPONENT(LessonPresenter, Component)
public:
  FIELD(type, LessonType) = LessonType::Group;
  RECORD_END
  Subject<int64_t> OnUpdateUserCard;            // by user card id: the store has her new record
  virtual void UpdateUserCard(const Record& record) = 0;       // everything anew
  virtual bool CanTake() = 0;                   // there is something in it for her now
  virtual void ResetSelectState() {}
  virtual void Show() { Host().SetActive(true); }              // and renders what has changed meanwhile
  virtual void Hide() { Host().SetActive(false); }
  void OnDestroy() override { OnUpdateUserCard.Complete(); }

protected:
  // Once she has changed in a detail popup that was opened from here.
  std::function<void(int)> TellOf(int64_t userCardId) {
    return [self = Ref<LessonPresenter>(this), userCardId](int) { self->OnUpdateUserCard.Publish(userCardId); };
  }
};

class LessonButtonsView : public Component {
  DECLARE_COMPONENT(LessonButtonsView, Component)
public:
  FIELD(decideButton, Ref<Button>);
  FIELD(resetButton, Ref<Button>);
  FIELD(recommendButton, Ref<Button>);
  RECORD_END
  void UpdateButtonsState(bool canDecide, bool canRecommend) {
    decideButton->SetInteractable(canDecide);
    resetButton->SetInteractable(canDecide);
    recommendButton->SetInteractable(canRecommend);
  }
};

// A figure as it is and as it will be. Where nothing changes only one is seen.
class ChangeView : public Component {
  DECLARE_COMPONENT(ChangeView, Component)
  FIELD(before, Ref<Text>);
  FIELD(after, Ref<Text>);
  FIELD(arrow, Ref<Object>);
  FIELD(increasedColor, Color);
  FIELD(decreasedColor, Color);
  RECORD_END
public:
  void Show(int64_t from, int64_t to) { Show(std::to_string(from), std::to_string(to), to < from); }
  void Show(std::string from, std::string to, bool isDecreased = false);
};

}
