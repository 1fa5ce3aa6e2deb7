/*
 * Lets the player pick a stamp from tabs and pages. The view model holds the tab, page and history
 * and saves them as they change; the panel turns touches into calls on it and draws the result in
 * Render. A chosen stamp goes into the history and then out through onSelectedStamp. Initialize
 * has to run first, since it makes the model from the number of buttons on a page.
 */
#include "StampSelectPanel.h"
#include "foundation/text/RichTextExtension.h"
#include "storage/SaveManager.h"
#include "storage/resources/ResourceManager.h"

// ---- tabs, pages, and what was used last

static std::string PageKey(StampTabCategory category) {
  // The tab's name is part of the key, so every tab remembers its own page.
  return std::string(NameOf(SaveKey::StampPanelPageIndex)) + std::string(NameOf(category));
}

StampSelectPanelViewModel::StampSelectPanelViewModel(int32_t stampButtonNum)
  : stampButtonNum(stampButtonNum), stampHistory(SaveManager::GetIntArray(SaveKey::StampIdsHistory)) {
  // Saved ids that the table no longer has are dropped here, because ReadHistory stores what it
  // looks up without a test.
  std::erase_if(stampHistory, [](int32_t id) { return !StampMaster::GetByPK(id); });
  // Every tab gets an entry, even an empty one, because Shown uses at, which throws for a missing
  // key.
  for (auto& item : EnumOf<StampTabCategory>().Items()) stamps[static_cast<StampTabCategory>(item.value)];
  for (auto& row : StampMaster::Load())
    if (auto tab = static_cast<StampTabCategory>(row.Category); tab != StampTabCategory::History && stamps.contains(tab))
      stamps[tab].push_back(&row);
  ReadHistory();
  auto stored = static_cast<StampTabCategory>(SaveManager::GetInt(SaveKey::StampPanelTabCategory, static_cast<int32_t>(DefaultCategory)));
  UpdateCategory(static_cast<int32_t>(stamps.contains(stored) ? stored : DefaultCategory));
}

void StampSelectPanelViewModel::ReadHistory() {
  auto& used = stamps[StampTabCategory::History];
  used.clear();
  for (int32_t id : stampHistory) used.push_back(StampMaster::GetByPK(id));
}

const StampMaster* StampSelectPanelViewModel::GetStampMasterByButtonIndex(int32_t index) const {
  // With 8 buttons, button 3 on page 2 is place 3 + 2 * 8 = 19. A place past the end gives null,
  // an empty button.
  auto place = static_cast<size_t>(index + page * stampButtonNum);
  return place < Shown().size() ? Shown()[place] : nullptr;
}

void StampSelectPanelViewModel::UpdatePageIndex(int32_t index) {
  // A saved page may lie beyond a tab that has become shorter, and an empty tab has no pages; both
  // fall back to 0.
  page = index >= 0 && index < MaxPageNum() ? index : 0;
  SaveManager::SetInt(PageKey(category), page);
}

void StampSelectPanelViewModel::MovePage(int32_t direction) {
  int32_t count = std::max(MaxPageNum(), 1);
  // Adding count keeps the remainder from going negative: of 3 pages, -1 from page 0 gives 2, and
  // +1 from page 2 gives 0. The minimum of 1 above avoids dividing by zero on an empty tab.
  UpdatePageIndex((page + direction + count) % count);
}

void StampSelectPanelViewModel::UpdateCategory(int32_t index) {
  category = static_cast<StampTabCategory>(index);
  SaveManager::SetInt(SaveKey::StampPanelTabCategory, index);
  // The history tab is refreshed here and not at each choice, so its stamps do not move while it
  // is open. This comes before the page is set, which is checked against the new length.
  ReadHistory();
  UpdatePageIndex(SaveManager::GetInt(PageKey(category), 0));
}

void StampSelectPanelViewModel::UpdateStampHistory(int32_t stampId) {
  // A stamp used again moves to the front instead of standing twice: 5, 3, 7 becomes 7, 5, 3.
  std::erase(stampHistory, stampId);
  stampHistory.insert(stampHistory.begin(), stampId);
  if (stampHistory.size() > MaxHistory) stampHistory.pop_back();
  SaveManager::SetIntArray(SaveKey::StampIdsHistory, stampHistory);
}

// ---- the panel

void StampSelectPanel::Initialize() {
  model.emplace(static_cast<int32_t>(stampButtons.size()));
  tabSwitcher->Initialize(
    [this] {
      // The switcher's index is taken as the category, so its buttons must stand in the order of
      // StampTabCategory, from 0.
      model->UpdateCategory(tabSwitcher->CurrentIndex);
      Render();
    },
    static_cast<int32_t>(model->SelectedCategory()));
  prevButton->Clicked().Subscribe(*this, [this] { MovePage(-1); });
  nextButton->Clicked().Subscribe(*this, [this] { MovePage(1); });
  closeButton->Clicked().Subscribe(*this, [this] { Host().SetActive(false); });
  for (int32_t i = 0; i < std::ssize(stampButtons); ++i)
    stampButtons[static_cast<size_t>(i)]->Clicked().Subscribe(*this, [this, i] { Choose(i); });
  waitCoverImage->SetActive(false);
  Render();
}

void StampSelectPanel::MovePage(int32_t direction) {
  model->MovePage(direction);
  Render();
}

void StampSelectPanel::Choose(int32_t index) {
  auto stamp = model->GetStampMasterByButtonIndex(index);
  if (!stamp) return;
  // The cover keeps further stamps back for StampWaitSeconds, so they cannot be sent in a rush.
  Forget(PlayCoolTimeAnimationAsync());
  model->UpdateStampHistory(stamp->StampId);
  onSelectedStamp.Publish(stamp);
}

Task<> StampSelectPanel::PlayCoolTimeAnimationAsync() {
  waitCoverImage->SetActive(true);
  co_await Delay(StampWaitSeconds);
  waitCoverImage->SetActive(false);
}

void StampSelectPanel::Render() {
  for (int32_t i = 0; i < std::ssize(stampButtons); ++i) {
    auto& button = stampButtons[static_cast<size_t>(i)];
    auto stamp = model->GetStampMasterByButtonIndex(i);
    button->Host().SetActive(stamp != nullptr);
    if (stamp) ResourceManager::Instance().LoadTexture(*button->GetBelow<RawImage>(InactiveToo), stamp->ImagePath);
  }
  RichTextExtension::SetText(*currentPageNumText, int64_t{model->SelectedPageIndex()} + 1);
  RichTextExtension::SetText(*maxPageNumText, int64_t{model->MaxPageNum()});
  for (auto& button : {prevButton, nextButton}) button->Host().SetActive(model->MaxPageNum() > 1);
}

void StampSelectPanel::OnDragEnd(const PointerEvent& event) {
  // Dragging left from 200 to 150 gives 50, more than the threshold of 15, and turns to the next
  // page; dragging right turns back.
  float way = event.press.x - event.position.x;
  if (std::abs(way) > FlickThreshold) MovePage(way > 0 ? 1 : -1);
}

DEFINE_COMPONENT(StampSelectPanel)
