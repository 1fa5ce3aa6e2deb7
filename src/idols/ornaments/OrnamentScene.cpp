// What all idols wear: changed one by one, or for several idols at once.
#include "AttachAll.h"
#include "OrnamentCharacters.h"
#include "OrnamentSelectPopup.h"
#include "cards/lists/SegmentTabs.h"
#include "cards/sorting/CharacterSortGroup.h"
#include "foundation/SceneBase.h"
#include "foundation/SceneManager.h"
#include "idols/characters/CharacterSelectScene.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"
#include "ui/sorting/ToggleGroupView.h"
#include <set>

// Lets the player pick the goal by which ornaments are handed out to several idols. The result is
// optional: AttachAsync takes an empty one as a refusal and changes nothing.
class AttachAllOrnamentsPopup : public ValuePopupBase<AttachAllOrnamentsPopup, std::optional<OrnamentSortType>> {
  COMPONENT(AttachAllOrnamentsPopup, ValuePopupBase<AttachAllOrnamentsPopup, std::optional<OrnamentSortType>>)
  FIELD(goalButtons, std::vector<Ref<Button>>);  // in the order of the goals
  RECORD_END
  void initialize() override {
    // The index itself becomes the OrnamentSortType, so the first button must stand for value 0,
    // the second for 1 and so on.
    for (size_t i = 0; i < goalButtons.size(); ++i)
      goalButtons[i]->Clicked().Subscribe(*this, [this, i] { setResultValue(static_cast<OrnamentSortType>(i)); });
  }
};

namespace Ornament {

// Lists the idols of one segment and keeps the chosen ones by id in a set. Taps, tabs, sorting and
// mode changes alter this state and end in Render, which draws list and buttons from it anew. The
// apply button then runs AttachAsync or DetachAsync on the chosen idols, and both clear the choice
// once the server has agreed.
class OrnamentScene : public SceneBase {
  COMPONENT(OrnamentScene, SceneBase)
  FIELD(segments, Ref<ovo::Component::ToggleGroupView>);
  FIELD(modes, Ref<ovo::Component::ToggleGroupView>);
  FIELD(sort, Ref<CharacterSortButton>);
  FIELD(idols, Ref<OrnamentCharacterListView>);
  FIELD(listButton, Ref<Button>);
  FIELD(selection, Ref<Object>);                 // the buttons for several idols
  FIELD(allSelect, Ref<Button>);
  FIELD(allDeselect, Ref<Button>);
  FIELD(apply, Ref<Button>);
  FIELD(applyLabel, Ref<Text>);
  RECORD_END
public:
  bool hasCover() const override { return true; }
  Task<> LoadAsync() override;

private:
  OrnamentEditMode Mode() const { return static_cast<OrnamentEditMode>(editModes.SelectedValue()); }
  std::vector<OrnamentCharacter> Selected() const;
  void Render();
  void Select(int64_t characterId);
  void SelectAll(bool isSelected);
  Task<> BrowseAsync();
  Task<> AttachAsync();
  Task<> DetachAsync();

  CharacterSortGroup::Idols characters;         // in the order of the list
  // Survives a change of the segment tab, which only renders again, so idols chosen under several
  // tabs are handled together.
  std::set<int64_t> selected;
  // Empty until LoadAsync knows which tab to begin with; Render dereferences it, so it must be set
  // first.
  std::optional<RadioButtonGroupModel> groups;
  RadioButtonGroupModel editModes{
    {{OrnamentEditMode::Simple, "ひとつずつ"}, {OrnamentEditMode::Attach, "まとめて付ける"}, {OrnamentEditMode::Detach, "まとめて外す"}},
    OrnamentEditMode::Simple};
};

Task<> OrnamentScene::LoadAsync() {
  auto parameter = SceneManager::Instance().LoadParameter<CharacterSelectLoadParameter>();
  groups = SegmentTabs(
    [](auto& idol) { return idol.HasAuraStatus(); }, parameter ? parameter->DefaultSegmentCategory : IdolSegmentCategoryType::Age4);
  for (auto& idol : Character::CharacterRepository::Instance().GetAll())
    if (idol->HasAuraStatus()) characters.push_back(idol);

  segments->Show(*groups);
  segments->OnValueChanged().Subscribe(*this, [this] { Render(); });
  modes->Show(editModes);
  // Which idols can be chosen depends on the mode, so a choice made in the old mode is dropped.
  modes->OnValueChanged().Subscribe(*this, [this] { SelectAll(false); });
  sort->Initialize(Scene::Ornament);
  sort->OnSorted().Subscribe(*this, [this] { Render(); });
  idols->OnTap.Subscribe(*this, [this](int64_t id) { Select(id); });
  idols->OnReload.Subscribe(*this, [this] { Render(); });
  allSelect->Clicked().Subscribe(*this, [this] { SelectAll(true); });
  allDeselect->Clicked().Subscribe(*this, [this] { SelectAll(false); });
  apply->Clicked().Subscribe(*this, [this] { Forget(Mode() == OrnamentEditMode::Attach ? AttachAsync() : DetachAsync()); });
  listButton->Clicked().Subscribe(*this, [this] { Forget(BrowseAsync()); });
  Render();
  co_return;
}

void OrnamentScene::Render() {
  // Sorts the member itself, so Selected also returns the idols in the order on screen.
  sort->Sort().Apply(characters);
  std::vector<OrnamentCharacter> shown;
  for (auto& idol : characters)
    if (static_cast<int32_t>(CharacterUtility::GetIdolSegmentCategory(idol->CharacterId)) == groups->SelectedValue())
      shown.push_back({idol, selected.contains(idol->CharacterId)});
  idols->Render(shown, Mode());
  bool isAnySelected = !selected.empty();
  selection->SetActive(CanSelect(Mode()));
  allSelect->Host().SetActive(!isAnySelected);
  // Looks at the idols of all segments, as SelectAll does, and not just at those in the open tab.
  allSelect->SetInteractable(std::ranges::any_of(characters, [this](auto& idol) { return OrnamentCharacter{idol}.CanBeSelected(Mode()); }));
  allDeselect->Host().SetActive(isAnySelected);
  apply->SetInteractable(isAnySelected);
  applyLabel->SetText(
    MessageManager::GetMessage(Mode() == OrnamentEditMode::Detach ? MessageID::OrnamentDetach : MessageID::OrnamentAttach));
}

std::vector<OrnamentCharacter> OrnamentScene::Selected() const {
  std::vector<OrnamentCharacter> chosen;
  for (auto& idol : characters)
    if (selected.contains(idol->CharacterId)) chosen.push_back({idol, true});
  return chosen;
}

void OrnamentScene::Select(int64_t characterId) {
  // erase returns how many ids it removed: 0 means that the idol was not chosen yet and is added
  // now.
  if (!selected.erase(characterId)) selected.insert(characterId);
  Render();
}

// With false it doubles as the refresh after a request, since it empties the choice and renders
// the new state.
void OrnamentScene::SelectAll(bool isSelected) {
  selected.clear();
  for (auto& idol : characters)
    if (isSelected && OrnamentCharacter{idol}.CanBeSelected(Mode())) selected.insert(idol->CharacterId);
  Render();
}

Task<> OrnamentScene::BrowseAsync() {
  if (co_await OrnamentSelectPopup::BrowseAsync()) SelectAll(false);
}

Task<> OrnamentScene::AttachAsync() {
  // Copied before SelectAll empties the set, because the result popup still needs these idols.
  auto chosen = Selected();
  std::vector<OrnamentSlots> slots;
  for (auto& one : chosen) slots.push_back({one.Character->CharacterId, one.Character->Slot});
  // Checked first, so the player isn't asked for a goal when nothing could be put on.
  if (!HasAttachable(slots)) co_return co_await DevuPopupCreator::OkPopupAsync(MessageID::HasNoAttachableOrnaments);
  auto popup = co_await PopupCreator::CreatePopupAsync<AttachAllOrnamentsPopup>();
  auto goal = co_await popup->ShowAndWaitHidePopupAsync();
  if (!goal) co_return;
  co_await WearAsync(AttachAll(*goal, slots));
  SelectAll(false);
  co_await OrnamentCharactersPopup::AskAsync(MessageID::OrnamentAttach, MessageID::OrnamentAttachResult, chosen, false);
}

Task<> OrnamentScene::DetachAsync() {
  auto chosen = Selected();
  if (!co_await OrnamentCharactersPopup::AskAsync(MessageID::OrnamentDetach, MessageID::OrnamentDetachCheck, chosen, true)) co_return;
  std::vector<View> worn;
  for (auto& one : chosen)
    std::ranges::copy(OrnamentRepository::Instance().GetByCharacterId(one.Character->CharacterId), std::back_inserter(worn));
  // The namespace has to be named: inside the class, DetachAsync alone means the member without
  // parameters.
  co_await Ornament::DetachAsync(std::move(worn));
  SelectAll(false);
  co_await DevuPopupCreator::OkPopupAsync(MessageID::OrnamentResult, MessageManager::GetMessage(MessageID::ButtonLabelResult));
}

}
