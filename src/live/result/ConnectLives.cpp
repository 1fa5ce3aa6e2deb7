#include "ConnectLives.h"
#include "device/options/OptionServices.h"
#include "live/select/SongSelectScene.h"
#include "live/settings/CalibrationInfoPopup.h"
#include "live/settings/TestLiveSelectPopup.h"
#include "live/stage/LiveStageBehavior.h"
#include "live/view/NoteSkins.h"

static void OpenCalibration(OptionItemPlusMinusCalibrationValue& item, std::function<void()> onClose) {
  CalibrationInfoPopup::CreateInstanceFromTemplateRootComponent([item = Ref(&item), onClose = std::move(onClose)](auto& popup) {
    popup.OnClose.Add(onClose);
    popup.SetData(item);
  });
}
static void OpenTestLive(OptionManager& options, LiveStageOption&) {
  TestLiveSelectPopup::CreateInstanceFromTemplateRootComponent([options = Ref(&options)](auto& popup) { popup.SetData(options); });
}

void ConnectLives() {
  OptionServices::Get().openCalibration = OpenCalibration;
  OptionServices::Get().openTestLive = OpenTestLive;
  OptionServices::Get().noteSkins = NoteSkins::ForOptions;
  LiveStageBehavior::songSelectParameter = [] {
    auto parameter = std::make_shared<SongSelectLoadParameter>();
    parameter->CanRetry = true;
    return parameter;
  };
}
