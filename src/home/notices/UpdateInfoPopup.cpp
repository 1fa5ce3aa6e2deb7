#include "UpdateInfoPopup.h"
#include "foundation/Sounds.h"
#include "foundation/text/Format.h"
#include "home/HomeRootPresenter.h"
#include "storage/resources/ResourceManager.h"

std::string UpdateInfoPopupModel::GetImageFileName(int32_t pageIndex) const {
  return Format("update_info_{0}_{1:D2}.png", updateVersion, pageIndex + 1);
}

void UpdateInfoPage::OnDragEnd(const PointerEvent& event) { OnFlick.Publish(event.press.x > event.position.x ? 1 : -1); }

Task<> UpdateInfoPopup::ShowAndWaitFinishAsync(ovo::Home::UpdateInfoModel info) {
  if (!info.Exists()) co_return;
  InputBlock block;
  auto popup = co_await PopupCreator::CreatePopupAsync<UpdateInfoPopup>(ovo::Home::PopupParent());
  co_await popup->InitializeAsync(UpdateInfoPopupModel(info.PageCount, info.Version));
  block.End();
  co_await popup->ShowAndWaitHidePopupAsync();
}

Task<> UpdateInfoPopup::InitializeAsync(UpdateInfoPopupModel model) {
  popupModel = model;
  for (int32_t page = 0; page < model.MaxPageNum; ++page)
    pages.push_back(co_await ResourceManager::Instance().LoadTextureAsync(model.GetImageFileName(page)));
  leftArrowButton->Clicked().Subscribe(*this, [this] { shiftPage(-1); });
  rightArrowButton->Clicked().Subscribe(*this, [this] { shiftPage(1); });
  pageImage->OnFlick.Subscribe(*this, [this](int direction) { flickPage(direction); });
  updatePage();
}

void UpdateInfoPopup::shiftPage(int direction) {
  popupModel->UpdateCurrentIndex(direction);
  updatePage();
}

void UpdateInfoPopup::flickPage(int direction) {
  if (!popupModel->CanMovePage(direction)) return;
  shiftPage(direction);
  PlaySE(SE::Flick);
}

void UpdateInfoPopup::updatePage() {
  if (!pages.empty()) pageImage->SetTexture(pages[popupModel->CurrentIndex]);
  pageNumberText->SetText(Format("{0} / {1}", popupModel->CurrentPageNumber(), popupModel->MaxPageNum));
  leftArrowButton->Host().SetActive(popupModel->IsShowLeftArrow());
  rightArrowButton->Host().SetActive(popupModel->IsShowRightArrow());
}

DEFINE_COMPONENT(UpdateInfoPage)
DEFINE_COMPONENT(UpdateInfoPopup)
