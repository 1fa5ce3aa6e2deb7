/*
 * Opens a popup of numbered pictures and leafs through them by arrow or swipe. Help sets take
 * their file name and page count from a master row, event rules build their own name, and both go
 * through OpenAsync, which loads all pages before the popup is shown. From then on PageModel holds
 * the position, and shiftPage moves it and redraws. Code elsewhere reaches the help sets through
 * the hooks set at the start.
 */
#include "ImagePagePopup.h"
#include "HelpMasters.h"
#include "device/analytics/AttributionUseCase.h"
#include "foundation/Hooks.h"
#include "foundation/Sounds.h"
#include "foundation/text/Format.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

using EventTracker::AttributionEvent;

// ---- which pages

static ImagePagePopup::Reports ReportsOf(HelpPopupId help) {
  // Codes are matched to pages by index: leaving the first page of the song select help sends
  // LivestageInfoRight1. The episode help has one code, so only its first page reports.
  switch (help) {
    case HelpPopupId::HelpPopupSongSelect:
      return {AttributionEvent::LiveStage, {"LivestageInfoRight1", "LivestageInfoRight2", "LivestageInfoRight3", "LivestageInfoRight4"}};
    case HelpPopupId::HelpPopupEpisodeTop: return {AttributionEvent::Episode, {"Page2"}};
    default: return {};
  }
}

static Task<Ref<ImagePagePopup>> OpenAsync(std::string baseFileName, int pages, int pickUpIndex, ImagePagePopup::Reports reports) {
  // Input stays blocked until the popup stands; WaitForFirstViewAsync relies on this to know when
  // to look for it.
  InputBlock block;
  auto popup = co_await PopupCreator::CreatePopupAsync<ImagePagePopup>();
  co_await popup->InitializeAsync(std::move(baseFileName), pages, pickUpIndex, std::move(reports));
  co_await popup->ShowAsync();
  co_return popup;
}

bool ImagePagePopupUseCase::HasHelpPopup(HelpPopupId helpPopupId, int subId) {
  auto row = HelpPopupMaster::GetByPK(helpPopupId, subId);
  return row && row->NumberOfPages > 0;
}

Task<> ImagePagePopupUseCase::ShowHelpPopupAsync(HelpPopupId helpPopupId, int subId, int pickUpIndex) {
  // Also makes sure that the row below is not null.
  if (!HasHelpPopup(helpPopupId, subId)) co_return;
  auto row = HelpPopupMaster::GetByPK(helpPopupId, subId);
  co_await OpenAsync(row->BaseFileName, static_cast<int>(row->NumberOfPages), pickUpIndex, ReportsOf(helpPopupId));
}

Task<> ImagePagePopupUseCase::WaitForFirstViewAsync() {
  co_await NextFrame();                         // it opens when the scene has been entered
  // OpenAsync blocks input while it loads, so once the block is over the popup can be found, if
  // one was opened at all.
  co_await WaitUntil([] { return !InputBlocker::Instance().IsBlocking(); });
  if (auto help = ObjectWorld::Find<ImagePagePopup>()) co_await help->WaitHidePopupAsync();
}

Task<> ImagePagePopupUseCase::ShowAndWaitHideEventRulePopupAsync(int eventId, int numberOfPages, int pickUpIndex) {
  // Without pages the clamp in InitializeAsync would get the bounds 0 and -1, and there would be
  // no picture to show.
  if (numberOfPages <= 0) co_return;
  // The second placeholder is added after the first formatting, so it survives for the page
  // number: event 7, page 2 gives rule_popup_007_02.png.
  auto popup = co_await OpenAsync(Format("rule_popup_{0:D3}_", eventId) + "{0:D2}.png", numberOfPages, pickUpIndex, {});
  co_await popup->WaitHidePopupAsync();
}

AT_START {
  Hooks::hasHelpPopup = ImagePagePopupUseCase::HasHelpPopup;
  Hooks::showHelpPopup = [](HelpPopupId help, int subId) { Forget(ImagePagePopupUseCase::ShowHelpPopupAsync(help, subId, 0)); };
}

// ---- leafing

Task<> ImagePagePopup::InitializeAsync(std::string baseFileName, int numberOfPages, int pickUpIndex, Reports newReports) {
  reports = std::move(newReports);
  std::vector<std::string> names;
  for (int number = 1; number <= numberOfPages; ++number) names.push_back(Format(baseFileName, number));
  // Files count from 1 but the index from 0. With 3 pages a pickUpIndex of 9 starts at index 2,
  // the last one.
  return LoadAsync(std::move(names), {numberOfPages, std::clamp(pickUpIndex, 0, numberOfPages - 1)});
}

Task<> ImagePagePopup::LoadAsync(std::vector<std::string> fileNames, PageModel start) {
  page = start;
  co_await ResourceManager::Instance().CacheTexturesAsync(fileNames, true);
  // Loaded one by one in the order of the names, since updatePage finds a picture by its page
  // index.
  for (auto& name : fileNames) helpImages.push_back(co_await ResourceManager::Instance().LoadTextureAsync(name));
  arrowLeftButton->Clicked().Subscribe(*this, [this] { shiftPage(-1); });
  arrowRightButton->Clicked().Subscribe(*this, [this] {
    // Reported before the page moves, so the index is that of the page being left. Swipes go
    // straight to shiftPage and report nothing.
    if (auto index = static_cast<size_t>(page.CurrentIndex); index < reports.Codes.size())
      AttributionUseCase::SendEvent(reports.Event, reports.Codes[index]);
    shiftPage(1);
  });
  maxPageNumber->SetText(std::to_string(page.MaxPageNum));
  updatePage();
}

void ImagePagePopup::shiftPage(int direction) {
  page.UpdateCurrentIndex(direction);
  updatePage();
}

void ImagePagePopup::updatePage() {
  helpImage->SetTexture(helpImages[page.CurrentIndex]);
  if (isNativeSize) helpImage->SetNativeSize();
  arrowLeftButton->Host().SetActive(page.IsShowLeftArrow());
  arrowRightButton->Host().SetActive(page.IsShowRightArrow());
  currentPageNumber->SetText(std::to_string(page.CurrentPageNumber()));
}

void ImagePagePopup::OnDragEnd(const PointerEvent& event) {
  // Pulling to the left leads forward: pressed at 500 and let go at 300 gives 1. At either end
  // nothing moves and no sound is played.
  int direction = event.press.x > event.position.x ? 1 : -1;
  if (!page.CanMovePage(direction)) return;
  shiftPage(direction);
  PlaySE(SE::Flick);
}

DEFINE_COMPONENT(ImagePagePopup)
