/*
 * Shows the cards of one Place at a time and tracks which are selected, as the base of screens
 * that act on them. ShowAsync fetches a list the first time it is wanted, keeps it in `lists` and
 * draws it through Render and RenderSelection. The selection is stored in the items themselves,
 * and WhyNot of the derived screen decides which may be selected. Whatever alters the marks has to
 * be followed by RenderSelection, or the count and the cards show an old state.
 */
#include "StorageScene.h"
#include "cards/detail/CardDetailPopup.h"
#include "foundation/Hooks.h"
#include "foundation/SceneManager.h"

// Once the player has read why.
static Task<> GoHomeAsync() {
  co_await WaitUntil([] { return !Hooks::isMessageShown(); });
  SceneManager::Instance().LoadScene(Scene::Home);
}

Task<> StorageScene::LoadAsync() {
  auto list = co_await ovo::GetDormitoryInfoModelListUseCase::GetDormitoryInfoModelListAsync();
  if (!list) {
    // Started apart from this task, because the throw ends loading before anything is subscribed
    // or shown.
    Forget(GoHomeAsync());
    throw QuietEnd{};
  }
  // Has to be filled before a place is shown: FetchAsync and Render read it for a dormitory.
  dormitories.emplace(std::move(*list));
  cards->SetUp(SaveSlot());
  Subscribe();
  // The fallback is the main roster, whose cards come without the request that can fail for a
  // dormitory.
  if (!co_await ShowAsync(FirstPlace())) co_await ShowAsync({});
}

void StorageScene::Subscribe() {
  cards->sortFilter->OnFilterChanged().Subscribe(*this, [this] { RenderSelection(); });
  cards->OnTapped().Subscribe(*this, [this](Item* item) {
    // A selected card can still be tapped at the maximum, otherwise nothing could be taken back.
    // Only a further one needs room.
    if (item->IsSelected || SelectableCount() > 0) Tap(*item);
    else cards->Say(MessageManager::GetMessage(MessageID::PresentBoxSellSelectFull), *item);
  });
  cards->OnLongTapped().Subscribe(*this, [this](int index) { ShowDetail(index); });
  placeSwitch->OnClickedTamselButton().Subscribe(*this, [this] { Forget(ShowAsync({})); });
  placeSwitch->OnClickedDormitoryButton().Merge(dormitorySelect->OnClickedChangeButton()).Subscribe(*this, [this] {
    Forget(SwitchAsync());
  });
  for (size_t i = 0; i < categoryTabs.size(); ++i)
    categoryTabs[i]->onValueChanged.Add(*this, [this, i](bool isOn) {
      // Reacts to the tab that goes on, not to the one that goes off. Index 1 is the stock cards,
      // as in Render.
      if (isOn) Forget(ShowAsync({.IsStock = i == 1}));
    });
  dormitorySelect->OnChangedDormitoryName().Subscribe(*this, [this](const std::string& name) { Forget(RenameAsync(name)); });
  status->OnClickExtendButton().Subscribe(*this, [this] { Forget(ExtendAsync()); });
  selectAllButton->OnClickedSelectAllButton().Subscribe(*this, [this](bool isSelect) { SelectAll(isSelect); });
}

// ---- which cards

Task<std::optional<StorageScene::Items>> StorageScene::FetchAsync(Place from) {
  if (from.IsStock) co_return Item::OfStockCards();
  if (!from.DormitoryId) co_return Item::OfAllCards();
  auto list = co_await ovo::GetDormitoryCardListUseCase::GetDormitoryCardListAsync(*dormitories, *from.DormitoryId);
  // No value means that the request failed; an empty dormitory still gives a list.
  if (!list) co_return std::nullopt;
  co_return Item::Of(*list);
}

Task<bool> StorageScene::ShowAsync(Place next) {
  // `place` changes only after the fetch has succeeded, so a failure leaves the former place and
  // its list on screen. A kept list is used again until Drop removes it.
  if (!lists.contains(next)) {
    auto items = co_await FetchAsync(next);
    if (!items) co_return false;
    lists[next] = std::move(*items);
  }
  place = next;
  // A kept list can carry reasons from its last showing, so they are judged anew before it is
  // drawn.
  UpdateSelectable();
  cards->MakeList(lists[place]);
  Render();
  co_return true;
}

void StorageScene::Render() {
  // Null stands for the main roster and its stock cards, and below it also serves as the answer to
  // whether a dormitory is shown.
  auto info = place.DormitoryId ? dormitories->GetDormitoryInfo(*place.DormitoryId) : nullptr;
  placeSwitch->UpdateButtonState(info);
  dormitorySelect->Host().SetActive(info);
  if (info) dormitorySelect->SetDormitoryName(info->DormitoryName);
  // Set silently, since a reported change would start ShowAsync again from within its own drawing.
  for (size_t i = 0; i < categoryTabs.size(); ++i) categoryTabs[i]->SetSilently(place.IsStock == (i == 1));
  categoryTabs[0]->Host().Parent()->SetActive(!info);
  cards->sortFilter->Host().SetActive(!place.IsStock);
  status->Render(info ? *info : DormitoryInfo());
  RenderSelection();
}

// A card that is protected there may not be sold any more, and a dormitory's cards are known to this screen alone.
void StorageScene::ShowDetail(int index) {
  // The index counts among the displayed cards, not in the whole list. UpdateSelectable also takes
  // the mark from a selected card that has just become protected.
  auto follow = [this](int changed) {
    auto& card = *cards->Displayed()[changed]->UserCardData.UserCard;
    if (place.DormitoryId) dormitories->UpdateCard(*place.DormitoryId, card.SharedUserCardModel());
    UpdateSelectable();
    RenderSelection();
  };
  Popup::CardDetailPopup::Open(*cards, index, {.DormitoryId = place.DormitoryId, .OnChanged = follow});
}

// ---- which of them are selected

void StorageScene::Mark(Item& item, int64_t count) {
  item.IsSelected = count > 0;
  item.SelectNum = count;
}

void StorageScene::UpdateSelectable() {
  for (auto& item : lists[place]) {
    item->RejectReason = WhyNot(*item);
    if (item->RejectReason) Mark(*item, 0);
  }
}

void StorageScene::Select(Item& item, int64_t count) {
  Mark(item, count);
  RenderSelection();
}

// Counts selected entries, not copies: a stock entry with five chosen copies takes one from the
// maximum. Below 0 is possible until RenderSelection has cut the surplus.
int64_t StorageScene::SelectableCount() const { return ovo::UserCardUtility::BulkSelectableCountMax - std::ssize(Selected()); }

void StorageScene::SelectAll(bool isSelect) {
  // Cleared first, so that SelectableCount starts from the full maximum.
  for (auto& item : cards->Displayed()) Mark(*item, 0);
  auto left = isSelect ? SelectableCount() : 0;
  // A rejected card uses up no room, as `left` is lowered only after that test. With room for two
  // and the second of four cards rejected, the first and third are taken, each with all its
  // copies.
  for (auto& item : cards->Displayed())
    if (!item->RejectReason && left-- > 0) Mark(*item, item->UserCardData.OwnedNum);
  RenderSelection();
}

void StorageScene::SelectNone() {
  // Reaches filtered cards and places not shown as well, but draws nothing.
  for (auto& [where, items] : lists)
    for (auto& item : items) Mark(*item, 0);
}

StorageScene::Items StorageScene::Selected() const {
  Items selected;
  std::ranges::copy_if(cards->Displayed(), std::back_inserter(selected), [](auto& item) { return item->IsSelected; });
  return selected;
}

void StorageScene::RenderSelection() {
  auto selected = Selected();
  // Those that come back from behind a filter may be too many.
  for (; std::ssize(selected) > ovo::UserCardUtility::BulkSelectableCountMax; selected.pop_back()) Mark(*selected.back(), 0);
  // Stock cards are summed by copies, so 3 of one and 4 of another show 7, without the maximum,
  // which counts entries.
  int64_t count = 0;
  for (auto& item : selected) count += item->SelectNum;
  selectedNumText->SetText(
    place.IsStock ? std::to_string(count) : std::to_string(count) + "/" + std::to_string(ovo::UserCardUtility::BulkSelectableCountMax));
  selectAllButton->SetStateToCheck(selected.empty());
  cards->UpdateAllNode();
}

// ---- dormitories

Task<> StorageScene::ChoosePlaceAsync(bool includeTamsel, int64_t cardNum, Choose choose) {
  auto popup = co_await PopupCreator::CreatePopupAsync<DormitoryInfoListPopup>();
  popup->OnSelectedDormitory().Subscribe(*popup, [=, this](DormitoryInfo* info) { Forget(DecideAsync(popup, choose(*info))); });
  popup->OnUpdateDormitoryData().Subscribe(*popup, [this](DormitoryInfo*) { Render(); });
  popup->Initialize({dormitories->DormitoryInfoList, place.DormitoryId, includeTamsel, cardNum});
  co_await popup->ShowAsync();
}

Task<> StorageScene::DecideAsync(Ref<DormitoryInfoListPopup> popup, Task<bool> choice) {
  // A choice that failed leaves the popup open for another try.
  if (co_await choice) co_await popup->HideAsync();
}

Task<> StorageScene::SwitchAsync() {
  // Looking into a dormitory moves no cards, so no room is asked for.
  return ChoosePlaceAsync(false, 0, [this](DormitoryInfo& info) { return ShowAsync({.DormitoryId = info.UserDormitoryId}); });
}

Task<> StorageScene::RenameAsync(std::string name) {
  if (!place.DormitoryId) co_return;
  auto info = dormitories->GetDormitoryInfo(*place.DormitoryId);
  if (co_await ovo::RenameDormitoryUseCase::RenameDormitoryAsync(info, name)) info->DormitoryName = name;
  // Also after a failure: it puts the former name back into the input field.
  Render();
}

Task<> StorageScene::ExtendAsync() {
  // The main roster has no entry in `dormitories`, so a default one takes its place. It lives in
  // this coroutine and stays valid while ExtendAsync is awaited.
  DormitoryInfo tamsel;
  auto info = place.DormitoryId ? dormitories->GetDormitoryInfo(*place.DormitoryId) : &tamsel;
  if (co_await ovo::ExtendDormitoryUseCase::ExtendAsync(info)) Render();
}
