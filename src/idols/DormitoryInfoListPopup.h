#pragma once
// Lists storage places: to choose one, and to buy, extend or rename dormitories on the spot.
//
//   auto popup = co_await PopupCreator::CreatePopupAsync<DormitoryInfoListPopup>();
//   popup->OnSelectedDormitory().Subscribe(*this, [popup](auto* place) { …; Forget(popup->HideAsync()); });
//   popup->Initialize({.Dormitories = dormitories.DormitoryInfoList, .CurrentId = shownId, .IncludeTamsel = true, .SelectedCardNum = 5});
//   co_await popup->ShowAsync();
#include "engine/scene/text/Text.h"
#include "foundation/InputFieldEvent.h"
#include "player/Dormitory.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupCreator.h"
#include "ui/skin/Icon.h"

struct DormitoryPopupModel {
  using Place = ovo::Idol::DormitoryInfoModel;
  std::vector<Place>& Dormitories;              // the opener's own: what is changed here, it knows at once
  std::optional<int64_t> CurrentId;             // none: the main roster
  bool IncludeTamsel = false;
  int64_t SelectedCardNum = 0;                  // that a place must have room for
};

struct DormitoryInfoScrollListData : IFlexibleSizeListData {
  ovo::Idol::DormitoryInfoModel* Info = nullptr;
  bool IsCurrentSelect = false, IsSelectable = false;
  bool CanBuy = false;                          // they are bought in their order
  std::string AttentionMessage;
};

class DormitoryInfoScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(DormitoryInfoScrollListNode, ScrollListNodeBase)
  FIELD(icon, Ref<Icon>);
  FIELD(fixedName, Ref<Text>);                  // that the player can't change
  FIELD(dormitoryNameInputField, Ref<InputFieldEvent>);
  FIELD(cardNumText, Ref<Text>);
  FIELD(room, Ref<Slider>);                     // how full it is
  FIELD(warningText, Ref<Text>);
  FIELD(disableCoverObject, Ref<Object>);       // of one that is not bought yet
  FIELD(priceText, Ref<Text>);
  FIELD(buyButton, Ref<Button>);
  FIELD(extendButton, Ref<Button>);
  FIELD(selectButton, Ref<Button>);
  FIELD(selectButtonLabel, Ref<Text>);
  RECORD_END
public:
  void onCreate() override;
  void UpdateData() override;
};

class DormitoryInfoListPopup : public PopupBase<DormitoryInfoListPopup> {
  DECLARE_COMPONENT(DormitoryInfoListPopup, PopupBase<DormitoryInfoListPopup>)
  FIELD(dormitoryInfoScrollList, Ref<ovo::ScrollList>);
  FIELD(firstHint, Ref<Object>);                // says where the first one is rented
  RECORD_END
public:
  using Place = ovo::Idol::DormitoryInfoModel;
  using Row = std::shared_ptr<DormitoryInfoScrollListData>;
  void Initialize(DormitoryPopupModel model);
  Stream<Place*> OnSelectedDormitory() { return onSelected.AsStream(); }       // the opener hides the popup
  Stream<Place*> OnUpdateDormitoryData() { return onUpdated.AsStream(); }      // bought, extended or renamed

  // What the buttons of a row do. They keep to its place, also when it has been scrolled away meanwhile.
  void Select(Row row) { onSelected.Publish(row->Info); }
  Task<> BuyAsync(Row row);
  Task<> ExtendAsync(Row row);
  Task<> RenameAsync(Row row, std::string newName);

private:
  void UpdateSelectableState();
  void Changed(const Row& row);
  std::optional<Place> tamsel;
  std::vector<Row> rows;
  int64_t selectedCardNum = 0;
  Subject<Place*> onSelected, onUpdated;
};
