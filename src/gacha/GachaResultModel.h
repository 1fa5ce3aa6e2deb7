#pragma once
// What a draw has brought. The shows and the result scene are given the same parameter, and each hands it on as it is:
//
//   auto parameter = SceneManager::Instance().LoadParameter<GachaResultLoadParameter>();
//   SceneManager::Instance().LoadScene(Scene::GachaResult, parameter);
#include "GachaDrawModel.h"
#include "cards/CardImage.h"
#include "cards/UserCard.h"
#include "player/OwnResources.h"
#include "ui/widgets/Ticker.h"

namespace ovo::Gacha {

ENUMERATION(GachaDrawType, int32_t, Normal = 0, CardSelect = 1, Ticket = 2)
ENUMERATION(GachaResultButtonType, int32_t, None = 0, Repurchase = 1, NextStep = 2, IdolSelect = 3)

struct GachaResultGetCardModel {
  const CardMaster* Master;                     // always there: unknown cards are left out
  ::RewardData RewardData;
  bool NewFlg, SoldFlg;                         // never met before; let go at once, as the player's options say
  Rarity MinRarity;                             // what it may be taken for at first
  ::CardImageTexturesModel CardImageTexturesModel;
};

// What the result's main button does next.
struct GachaResultRepurchaseModel {
  GachaResultRepurchaseModel(
    GachaDrawModel drewModel, GachaModelRef nextGachaModel, const OwnedResources& owned, const std::string& caution);
  GachaDrawModel GachaDrewModel;
  GachaModelRef NextGachaModel;                 // the gacha as it is now; none when it is over
  ovo::Component::OwnResourcesRef OwnResourcesModel;
  GachaDrawType NextGachaDrawType;
  GachaResultButtonType ButtonType;
  bool IsDrawableNextGacha;
  std::string CautionMessage;                   // why not
  std::string ButtonLabel() const;
};

struct GachaResultModel {
  GachaResultModel(const NetworkModel::ResGachaLottery& reply, GachaDrawModel drawModel);
  GachaDrawModel DrawGachaModel;
  GachaModelRef NextGachaModel;
  std::optional<int64_t> ChanceEndTime;
  std::string GachaResultTitle;
  std::vector<GachaResultGetCardModel> GetCards;
  std::vector<::RewardData> AcquiredItemList;   // what came besides: by kind, items by category
  std::vector<NetworkModel::BonusBoxInfoNetworkModel> BonusBoxInfo;
  GachaResultRepurchaseModel RepurchaseModel;
  std::optional<int32_t> AcquiredBuffId;        // what the wheel has to bring
  float StandUpTextureScale, IntroCharaTextureScale;
  bool IgnoreRaisingEffect() const { return DrawGachaModel.GachaType == GachaType::CardSelect; }
  bool IsShowDetailButton() const {
    return NextGachaModel && !NextGachaModel->HideGachaDetailButton && RepurchaseModel.IsDrawableNextGacha;
  }
  // Worth telling others: gold and above.
  std::vector<const GachaResultGetCardModel*> TweetCards() const;
  Task<> PreLoadTexturesAsync();
};

struct GachaResultLoadParameter : ISceneLoadParameter {
  std::shared_ptr<GachaResultModel> ResultModel;
  std::vector<std::shared_ptr<Card::UserCard>> UserCardBeforeGacha;
  Ticker::Pause NoNews;                         // until the result has been seen: then NoNews.End()
};

// The same gacha once more, as the button of its result says: asks, and yields the draw; none when the player thinks better of it.
namespace RepurchaseGachaUseCase {
Task<std::optional<GachaDrawModel>> RepurchaseAsync(GachaResultRepurchaseModel repurchaseModel);
}

// How large pictures are loaded: smaller ones where there is little memory and much to show.
namespace GachaTextureScaleCalculator {
inline constexpr int oneLine = 4;               // cards of a result that stand in one row
float GetStandUpIllustScale(int cards);
float GetIntroCharaScale(int cards);
float GetResultCardScale(int cards);
}

}
