#pragma once
// What selling cards and moving them have in common: the cards of one storage place, some of them selected.
#include "DormitoryInfoListPopup.h"
#include "StorageViews.h"
#include "cards/lists/CardIconList.h"
#include "foundation/SceneBase.h"
#include "ui/lists/ListManagerBase.h"
#include <map>

class StorageScene : public SceneBase {
  ABSTRACT_COMPONENT(StorageScene, SceneBase)
protected:
  FIELD(cards, Ref<CardIconList>);
  FIELD(placeSwitch, Ref<ovo::IdolCategorySwitchButtonTab>);
  FIELD(dormitorySelect, Ref<ovo::DormitorySelectView>);       // while a dormitory is shown
  FIELD(categoryTabs, std::vector<Ref<Toggle>>);               // else: cards, stock cards
  FIELD(status, Ref<ovo::DormitoryStatusView>);
  FIELD(selectAllButton, Ref<SelectAllButton>);
  FIELD(selectedNumText, Ref<Text>);
  RECORD_END
public:
  // One list of the screen. Dormitories have no stock cards.
  struct Place {
    std::optional<int64_t> DormitoryId;         // none: the main roster
    bool IsStock = false;
    auto operator<=>(const Place&) const = default;
  };
  using DormitoryInfo = ovo::Idol::DormitoryInfoModel;
  using Item = CardIconListData;
  using Items = CardIconListData::Items;

protected:
  bool hasCover() const override { return true; }
  Task<> LoadAsync() override;
  virtual SortFilterSlotSaveKey SaveSlot() const = 0;
  virtual Place FirstPlace() const { return {}; }
  virtual std::optional<std::string> WhyNot(const Item& item) const = 0;       // it can't be selected now; none: it can
  virtual void Tap(Item& item) { Select(item, item.IsSelected ? 0 : 1); }
  virtual void Render();                        // all but the cards themselves
  virtual void RenderSelection();

  Place Shown() const { return place; }
  Task<bool> ShowAsync(Place next);             // false: its cards could not be had, and the former place stays
  void Drop(Place old) { lists.erase(old); }    // its cards have changed: it is made anew when it is next shown
  void UpdateSelectable();
  void Select(Item& item, int64_t count);
  void SelectAll(bool isSelect);                // of the displayed ones
  void SelectNone();                            // nor in any other list
  void ShowDetail(int index);                   // of the displayed ones
  Items Selected() const;                       // what is filtered out does not count
  // A place with room for so many. The list stays open until `choose` says that all went well.
  using Choose = std::function<Task<bool>(DormitoryInfo& place)>;
  Task<> ChoosePlaceAsync(bool includeTamsel, int64_t cardNum, Choose choose);
  std::optional<ovo::Idol::DormitoryModel> dormitories;

private:
  void Subscribe();
  Task<std::optional<Items>> FetchAsync(Place from);
  Task<> SwitchAsync();                         // to a dormitory
  Task<> DecideAsync(Ref<DormitoryInfoListPopup> popup, Task<bool> choice);
  Task<> RenameAsync(std::string name);
  Task<> ExtendAsync();
  static void Mark(Item& item, int64_t count);  // 0: not selected
  int64_t SelectableCount() const;              // how many more
  Place place;
  std::map<Place, Items> lists;                 // with what is selected in them
};
