/*
 * Shows the pictures of an update page by page. The static method creates the popup, has it load
 * the files that the model names by version and page, and waits until it is closed.
 */
#include "UpdateInfoPopup.h"
#include "foundation/text/Format.h"
#include "home/HomeRootPresenter.h"
#include "ui/popups/PopupCreator.h"

std::string UpdateInfoPopupModel::GetImageFileName(int32_t pageIndex) const {
  // Pages count from 0 in the code but from 1 in the file names: index 0 gives 01, index 9 gives
  // 10.
  return Format("update_info_{0}_{1:D2}.png", updateVersion, pageIndex + 1);
}

Task<> UpdateInfoPopup::ShowAndWaitFinishAsync(ovo::Home::UpdateInfoModel info) {
  if (!info.Exists()) co_return;
  // Holds back input while the pictures load. It has to end before the popup is shown, since the
  // player must be able to close that.
  InputBlock block;
  auto popup = co_await PopupCreator::CreatePopupAsync<UpdateInfoPopup>(ovo::Home::PopupParent());
  co_await popup->InitializeAsync(UpdateInfoPopupModel(info.PageCount, info.Version));
  block.End();
  co_await popup->ShowAndWaitHidePopupAsync();
}

Task<> UpdateInfoPopup::InitializeAsync(UpdateInfoPopupModel model) {
  std::vector<std::string> names;
  for (int32_t index = 0; index < model.MaxPageNum; ++index) names.push_back(model.GetImageFileName(index));
  return LoadAsync(std::move(names), model);
}

DEFINE_COMPONENT(UpdateInfoPopup)
