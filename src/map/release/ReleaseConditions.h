#pragma once
// What opens something that is locked, how far the player is, and the way there:
//
//   if (co_await ovo::ShowReleaseConditionPopupUseCase::ShowAsync(ReleaseType::Scenario, id)) …        // to be paid: the server opens it
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "map/ReleaseConditionMaster.h"
#include "ui/lists/FlexibleSizeScrollList.h"
#include "ui/popups/PopupBase.h"

namespace ovo {

// One condition, as it was when this was made.
struct ReleaseConditionModel {
  const ReleaseConditionMaster* Master = nullptr;
  std::string IconImageName, ConditionMessage, CautionMessage, ButtonLabel;
  bool IsTapableButton = true;
  bool IsReleasable = false;                    // the player could do it right now
  bool IsAchieved = false;
  int64_t OwnNum = 0;                           // of an item to be used
  int64_t ConsumedOwnNum() const { return OwnNum - Master->ConditionNum; }
  std::string ReleaseConfirmMessage() const;
};

namespace ReleaseConditionModelCreator {
// Throws std::invalid_argument for a kind that has none, or for what is not in the tables.
ReleaseConditionModel Create(const ReleaseConditionMaster& master);
using Group = std::vector<ReleaseConditionModel>;
std::vector<Group> CreateModelGroups(ReleaseType type, int32_t id);
// Any group will do, but all of its conditions. Without conditions it stays closed.
bool IsReleased(ReleaseType type, int32_t id);
}

namespace ReleaseCondition::ReleaseConditionPopupUseCase {
Task<bool> SelectAsync(ReleaseConditionModel model);           // what its button does. True: the player agreed to use up items
}

struct ReleaseConditionNodeModel : IFlexibleSizeListData {
  static constexpr float PaddingAxisY = 4, NodeBaseHeight = 130, BorderLineHeight = 4;
  explicit ReleaseConditionNodeModel(ReleaseConditionModelCreator::Group group);
  ReleaseConditionModelCreator::Group ModelList;
  float NodeSize() const override;
};

class ReleaseConditionNodeView : public Engine::Component {
  DECLARE_COMPONENT(ReleaseConditionNodeView, Component)
  FIELD(iconImage, Ref<RawImage>);
  FIELD(conditionText, Ref<Text>);
  FIELD(cautionText, Ref<Text>);
  FIELD(button, Ref<Button>);
  FIELD(buttonLabelText, Ref<Text>);
  FIELD(achievementIcon, Ref<Object>);
  RECORD_END
public:
  void Render(const ReleaseConditionModel& model, std::function<void()> onTap);
};

class ReleaseConditionPopup;
class ReleaseConditionNodePresenter : public ovo::Component::FlexibleSizeScrollListNodeBase {
  DECLARE_COMPONENT(ReleaseConditionNodePresenter, ovo::Component::FlexibleSizeScrollListNodeBase)
  FIELD(viewBase, Ref<ReleaseConditionNodeView>);
  FIELD(borderLineBase, Ref<Object>);
  RECORD_END
protected:
  void render(IFlexibleSizeListData& data) override;
};

class ReleaseConditionPopup : public ValuePopupBase<ReleaseConditionPopup, bool> {
  using Base = ValuePopupBase<ReleaseConditionPopup, bool>;
  DECLARE_COMPONENT(ReleaseConditionPopup, Base)
  FIELD(window, Ref<Object>);                   // as high as its list, up to the height it has in the layout
  FIELD(descriptionText, Ref<Text>);
  FIELD(scrollList, Ref<ovo::Component::FlexibleSizeScrollList>);
  RECORD_END
public:
  void Initialize(std::vector<ReleaseConditionModelCreator::Group> groups);
  Task<> SelectAsync(ReleaseConditionModel model);
};

namespace ShowReleaseConditionPopupUseCase {
Task<bool> ShowAsync(ReleaseType type, int32_t id);
}

}
