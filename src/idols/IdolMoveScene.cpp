// All cards of the player, wherever they live: to look at, to protect, and to move from one place to another.
#include "StorageScene.h"
#include "cards/CardRequests.h"
#include "ui/popups/DevuPopupCreator.h"

namespace IdolMove {

using namespace ovo;

// The values are the positions in modeTabs: LoadAsync casts the index of a toggle to this type, so
// tabs and values must keep the same order.
ENUMERATION(ModeTab, int32_t, Display = 0, Lock = 1, Move = 2)

class IdolMoveScene : public StorageScene {
  COMPONENT(IdolMoveScene, StorageScene)
  FIELD(modeTabs, std::vector<Ref<Toggle>>);
  FIELD(selectionBar, Ref<Object>);
  FIELD(lockButton, Ref<Button>);
  FIELD(lockButtonLabel, Ref<Text>);
  FIELD(moveButton, Ref<Button>);
  RECORD_END

  SortFilterSlotSaveKey SaveSlot() const override { return SortFilterSlotSaveKey::IdolMove; }
  Task<> LoadAsync() override {
    for (size_t i = 0; i < modeTabs.size(); ++i)
      modeTabs[i]->onValueChanged.Add(*this, [this, i](bool isOn) {
        // A toggle also reports when it goes off; only the one that goes on sets the mode.
        if (isOn) SetMode(static_cast<ModeTab>(i));
      });
    lockButton->Clicked().Subscribe(*this, [this] { Forget(LockAsync()); });
    // The selection is counted at the click, not when the scene loads, so the choice of places
    // fits what is selected then.
    moveButton->Clicked().Subscribe(
      *this, [this] { Forget(ChoosePlaceAsync(true, std::ssize(Selected()), [this](DormitoryInfo& to) { return MoveAsync(to); })); });
    return StorageScene::LoadAsync();
  }

  // Stock cards can only be looked at. Any other list stays where it was scrolled to.
  void SetMode(ModeTab newMode) {
    // Set before anything else, because WhyNot and the drawing below depend on it.
    mode = newMode;
    // What could be selected in one mode may be refused in the next, so no selection is carried
    // over.
    SelectNone();
    // The empty Place has neither a dormitory nor the stock flag, so this leaves the stock list
    // for the main roster.
    if (mode != ModeTab::Display && Shown().IsStock) return Forget(ShowAsync({}));
    UpdateSelectable();
    Render();
  }
  // No value means that there is no objection; an empty text is an objection without a message.
  // Cards in a unit are refused for moving only, NFT cards for locking only, and Display refuses
  // nothing.
  std::optional<std::string> WhyNot(const Item& item) const override {
    auto& card = item.UserCardData;
    auto row = card.UserCard->CardMaster();
    if (mode == ModeTab::Move && (card.IsUseUnit || card.IsUseEventUnit)) return MessageManager::GetMessage("MoveErrorInUnit"_text);
    if (mode == ModeTab::Lock && row && row->IsNft()) return "";
    return std::nullopt;
  }
  void Tap(Item& item) override {
    if (mode == ModeTab::Display) ShowDetail(cards->IndexOf(item));
    else StorageScene::Tap(item);
  }
  void Render() override {
    StorageScene::Render();
    categoryTabs[1]->Host().SetActive(mode == ModeTab::Display);
    selectionBar->SetActive(mode != ModeTab::Display);
    lockButton->Host().SetActive(mode == ModeTab::Lock);
    moveButton->Host().SetActive(mode == ModeTab::Move);
  }
  void RenderSelection() override {
    StorageScene::RenderSelection();
    auto selected = Selected();
    lockButton->SetInteractable(!selected.empty());
    moveButton->SetInteractable(!selected.empty());
    // Any unlocked card makes the button offer protection: two locked and one unlocked give
    // Protect, three locked give UnProtect. The empty selection is tested by itself because
    // IsAnyUnlocked is false for it. LockAsync decides by the same function, so label and action
    // agree.
    lockButtonLabel->SetText(MessageManager::GetMessage(
      selected.empty() || IsAnyUnlocked(selected) ? MessageID::ButtonLabelUserCardProtect : MessageID::ButtonLabelUserCardUnProtect));
  }
  static bool IsAnyUnlocked(const Items& items) {
    return std::ranges::any_of(items, [](auto& item) { return !item->UserCardData.UserCardModel().IsLocked; });
  }

  Task<> LockAsync();
  Task<bool> MoveAsync(DormitoryInfo& to);
  ModeTab mode = ModeTab::Display;
};

// They stay selected, so that the button now offers the opposite.
Task<> IdolMoveScene::LockAsync() {
  auto selected = Selected();
  bool doLock = IsAnyUnlocked(selected);
  Card::LockStates states;
  // All selected cards get the same state, also those that have it already.
  for (auto& item : selected) states.emplace_back(item->UserCardData.UserCardModel().UserCardId, doLock);
  // Noted before the request, so that the reply is entered for the dormitory that was asked about.
  auto dormitoryId = Shown().DormitoryId;
  auto changed = co_await Card::LockCardUseCase::LockCardsAsync(states, dormitoryId);
  if (!changed) co_return;
  for (auto& card : *changed) {
    if (!card) continue;
    // Two copies have to follow the reply: the dormitory's list here, and the selected items
    // below, from which the label of the button is worked out.
    if (dormitoryId) dormitories->UpdateCard(*dormitoryId, card);
    for (auto& item : selected)
      if (UserCardUtility::Equal(item->UserCardData.UserCardModel(), *card)) item->UserCardData.UserCard->UpdateUserCardModel(card);
  }
  // Not awaited, so the list is renewed while the message is still open.
  Forget(DevuPopupCreator::OkPopupAsync(doLock ? MessageID::CardsLock : MessageID::CardsUnLock));
  co_await ShowAsync(Shown());
}

Task<bool> IdolMoveScene::MoveAsync(DormitoryInfo& to) {
  // Both places are fixed before the request, while the source is still the list on show. The main
  // roster has no DormitoryId in a Place.
  Place from = Shown(), target{.DormitoryId = to.IsTamsel() ? std::nullopt : std::optional(to.UserDormitoryId)};
  std::set<int64_t> ids;
  for (auto& item : Selected()) ids.insert(item->UserCardData.UserCardModel().UserCardId);
  // A copy of the source's whole list, which the next line thins out to the selected ids; the
  // stored list is not touched by that.
  auto moving = from.DormitoryId ? *dormitories->GetDormitoryCardList(*from.DormitoryId) : UserCardModelService::GetUserCardModelList();
  std::erase_if(moving, [&](auto& card) { return !ids.contains(card->UserCardId); });
  // The request wants a number for both ends, so the main roster, which has none in a Place, is
  // sent under this one.
  constexpr auto tamsel = MoveCardsDormitoryUseCase::TamselRequestDormitoryId;
  if (!co_await MoveCardsDormitoryUseCase::MoveCardsAsync(
        *dormitories, from.DormitoryId.value_or(tamsel), target.DormitoryId.value_or(tamsel), moving))
    co_return false;
  // Source and target have both changed, so both are dropped before the source is shown again. A
  // failed request returns earlier and drops neither.
  Drop(from);
  Drop(target);
  Forget(ShowAsync(from));
  co_return true;
}

}
