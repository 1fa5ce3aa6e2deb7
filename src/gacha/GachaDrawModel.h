#pragma once
// One draw, from the tap to the show that follows it:
//
//   if (auto draw = co_await GachaConfirmer::ConfrimNormalGachaAsync(gacha, own, product, 1)) Forget(DrawGachaUseCase::StartGachaAsync(*draw));
//
// It ends on the scene that shows the draw, which is given a GachaResultLoadParameter.
#include "GachaModel.h"

namespace ovo::Gacha {

struct GachaDrawModel {
  GachaDrawModel(const GachaModel& gacha, GachaProductModel product, int32_t productExecuteNum, std::optional<int64_t> selectedCardId = {});
  int64_t GachaId;
  ovo::Gacha::GachaType GachaType;
  std::string LogoImageName;
  std::vector<int32_t> Idols;  // whom it is about
  GachaProductModel ProductModel;
  int32_t ProductExecuteNum;  // how often the product is drawn at once
  GachaStepInfoModel StepInfoModel;  // as it was before
  std::optional<ovo::Gacha::RouletteGachaModel> RouletteGachaModel;
  std::optional<int64_t> SelectedCardId;  // whom the player has chosen
  CaravanCampaignType CampaignType;  // of a caravan
  bool IsDreamGaugeGacha;  // it spends a full dream gauge

  void SetResultBgmName(std::string name) { resultBgmName = std::move(name); }
  std::string ResultBgmName() const;  // of the show and its result

private:
  std::string resultBgmName;
};

namespace DrawGachaUseCase {

// Pays, draws and leads on to what shows it. The player stays where she is when the server refuses, and has read why.
Task<> StartGachaAsync(GachaDrawModel drawModel);
Scene decideSceneToMove(GachaType gachaType, int32_t productExecuteNum);

}

}
