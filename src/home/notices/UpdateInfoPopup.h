#pragma once
// What an update has brought, a picture a page.
#include "device/information/ImagePagePopup.h"
#include "home/HomeModel.h"

struct UpdateInfoPopupModel : PageModel {
  UpdateInfoPopupModel(int32_t maxPageNum, std::string version) : PageModel{maxPageNum}, updateVersion(std::move(version)) {}
  std::string GetImageFileName(int32_t pageIndex) const;       // "update_info_310_01.png"

private:
  std::string updateVersion;
};

class UpdateInfoPopup : public ImagePagePopup {
  DECLARE_COMPONENT(UpdateInfoPopup, ImagePagePopup)
  RECORD_END
public:
  // Until it is closed. Nothing while there is no update to tell of.
  static Task<> ShowAndWaitFinishAsync(ovo::Home::UpdateInfoModel info);
  Task<> InitializeAsync(UpdateInfoPopupModel model);
};
