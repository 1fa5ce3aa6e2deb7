#pragma once
// Where the cards among the presents go: to the main roster, or to a dormitory.
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "idols/DormitoryInfoListPopup.h"
#include "idols/StorageViews.h"

class PresentDestination : public Component {
  DECLARE_COMPONENT(PresentDestination, Component)
  FIELD(status, Ref<ovo::DormitoryStatusView>);
  FIELD(button, Ref<Button>);                   // leads to the others
  FIELD(nameText, Ref<Text>);
  RECORD_END
public:
  using Place = ovo::Idol::DormitoryInfoModel;
  std::function<Task<>()> onChosen;             // the places stay on the screen until it has ended
  void Initialize(std::vector<Place> places, int64_t chosenId);
  int64_t DormitoryId() const { return dormitoryId; }          // 0: the main roster
  Place Chosen() const;
  void Receive(int64_t cards);
  void Render(bool canChange);

private:
  Place* Dormitory() const { return dormitoryId ? dormitories->GetDormitoryInfo(dormitoryId) : nullptr; }
  void Render();
  Task<> ChooseAsync();
  Task<> DecideAsync(Place place, Ref<DormitoryInfoListPopup> popup);
  Task<> ExtendAsync();
  std::unique_ptr<ovo::Idol::DormitoryModel> dormitories;
  int64_t dormitoryId = 0;
};
