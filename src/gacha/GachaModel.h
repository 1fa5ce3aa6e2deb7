#pragma once
// The gachas on offer as one answer of the server describes them: what one press of a button draws and costs, how far the player has
// come with steps and gauges, and what is featured. Built once, then only read; a draw's answer brings its gacha anew.
#include "foundation/Scene.h"
#include "net/messages/Gacha.h"
#include "player/RewardData.h"
#include "ui/lists/BannerCarousel.h"

// The gacha with which the screen opens.
struct GachaLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(GachaLoadParameter, ISceneLoadParameter)
  FIELD(FirstSelectGachaId, int64_t) = 0;
  RECORD_END
  GachaLoadParameter() = default;
  explicit GachaLoadParameter(int64_t firstSelectGachaId) : FirstSelectGachaId(firstSelectGachaId) {}
};

namespace ovo::Gacha {

ENUMERATION(GachaType, int32_t, None = 0, Normal = 1, Caravan = 2, CardSelect = 3, Roulette = 4)
ENUMERATION(CaravanCampaignType, int32_t, Undefined = -1, None = 0, Normal = 1, Daily = 2, LunchTime = 3)
ENUMERATION(GachaStepType, int32_t, None = 0, Normal = 1, Last = 2, Ex = 3)
ENUMERATION(GachaButtonType, int32_t, Normal = 0, IdleSelect = 1, DailyDiscount = 2, PaidCoinGacha = 3)

using OwnedResources = std::vector<NetworkModel::GachaOwnResourceNetworkModel>;

// What a draw is paid with; of a product the number is its price.
struct GachaResourceModel {
  ::RewardData RewardData;
  std::string CautionMessage() const;           // that there is too little of it
  std::string IconName() const { return RewardData.MiniIconFileName(); }
};

// What one press of a button, or one ticket, draws and costs.
struct GachaProductModel {
  GachaProductModel(const NetworkModel::GachaProductNetworkModel& product, const OwnedResources& owned, std::string gachaName,
    bool isTicket = false, std::string gachaPicture = "");
  int64_t ProductId, DrawCount;                 // cards of one execution
  GachaResourceModel Resource;
  std::string Addition;                         // the picture of a balloon on its button; may be empty
  int32_t AvailableOrderAmount;                 // executions that one order may ask for
  int64_t ResourceOwnNum;
  int32_t DrawableCount;                        // executions that the player can pay for
  std::string GachaName, GachaPicture, AttentionMessage;
  std::optional<int32_t> Threshold;             // of a discount: when it can be had
  bool IsTicketProduct;
  bool IsDiscountProduct() const { return Threshold.has_value(); }
  bool IsPaidCoinProduct() const { return Resource.RewardData.Type == RewardType::PaidCoin; }
  bool CanPressButton() const;
};

struct GachaDrawButtonModel {
  GachaProductModel Product;
  GachaType Type;
  bool IsLarge = false;
  GachaButtonType ButtonType() const;
  std::string Label() const;
};

struct GachaStepInfoModel {
  GachaStepInfoModel() = default;
  explicit GachaStepInfoModel(const NetworkModel::GachaStepInfoNetworkModel& step);
  GachaStepType StepType = GachaStepType::None;
  int64_t CurrentStep = 0;
  bool HasExStep = false;
  std::string Description;
  std::optional<int64_t> Color;
  std::vector<int32_t> StepupProductIds;
  bool HasStepUp() const { return StepType != GachaStepType::None; }
  std::string CurrentStepString() const;        // "Step2", "StepEx"; empty without steps
  bool CanStepupProduct(int64_t productId) const { return std::ranges::count(StepupProductIds, productId) > 0; }
};

// A gacha that rests between its draws.
struct GachaPartitionInfoModel {
  int32_t CurrentStep = 0, NextDrawTime = 0;
  std::string HeaderLabel, Description;
  bool CanDrawTime() const { return RemainingTime() == 0; }
  int32_t RemainingTime() const;
};

struct GachaPickupInfoModel {
  int64_t CardId = 0, Type = 0;                 // CardTagFlags
};

// Fills with every draw; a full one brings a card of the player's choice.
struct DreamInfoModel {
  explicit DreamInfoModel(const NetworkModel::DreamInfoNetworkModel& dreamInfo);
  int32_t Current, Max;
  std::vector<GachaPickupInfoModel> PickupIdolInfos;
  std::vector<std::string> Logos;               // of the gachas that fill it
  bool IsMax() const { return Max > 0 && Current >= Max; }
  float GaugeBarWidthRate() const { return Max > 0 ? std::clamp(static_cast<float>(Current) / static_cast<float>(Max), 0.f, 1.f) : 0; }
};

// The board of a roulette gacha: what it has brought gives its bonus with every draw.
struct RouletteBonusInfoModel {
  int32_t SlotNum = 0;
  std::string LogoImageName;
  std::vector<int32_t> RouletteBonusIds, GettableRouletteBonusIds;      // won already; on the wheel
  bool IsMaxRouletteBonus() const { return SlotNum == std::ssize(RouletteBonusIds); }
  int32_t AvailableStepNum() const { return SlotNum + 1; }
};

struct NormalGachaModel {
  std::vector<GachaDrawButtonModel> DrawButtonModels, DailyDiscounts;   // by product id
  std::vector<GachaProductModel> TicketProducts;
  int32_t ButtonNum = 0;
  std::optional<GachaPartitionInfoModel> PartitionInfo;
  bool CanDrawTime() const { return !PartitionInfo || PartitionInfo->CanDrawTime(); }
};

struct CardSelectGachaModel {
  std::vector<GachaDrawButtonModel> DrawButtonModels;
  std::vector<GachaProductModel> TicketProducts;
  std::vector<int64_t> SelectIdolIds;
};

struct RouletteGachaModel {
  std::optional<GachaDrawButtonModel> DrawButtonModel;
  RouletteBonusInfoModel RouletteBonusInfo;
};

// A caravan: as many draws at once as the player can pay for, up to a number.
struct UpToMaxTimesGachaModel {
  static constexpr int32_t Button1MaxDrawNum = 10, Button2MaxDrawNum = 100;
  std::optional<GachaDrawButtonModel> DrawButtonModel;
  bool ShowsOneButtonOnly = false;
  CaravanCampaignType CampaignType = CaravanCampaignType::Undefined;
  int32_t Button1DrawNum() const { return DrawNum(Button1MaxDrawNum); }
  int32_t Button2DrawNum() const { return DrawNum(Button2MaxDrawNum); }

private:
  int32_t DrawNum(int32_t most) const { return DrawButtonModel ? std::min(most, DrawButtonModel->Product.DrawableCount) : 0; }
};

// Its banner is NEW until the player has picked it once.
struct GachaBannerModel : BannerCarouselModel {
  GachaBannerModel(int64_t gachaId, std::string bannerImageName, std::optional<int64_t> endTime, GachaBadgeType badge);
  void SaveNewFlagChecked() const;
};

struct GachaModel {
  GachaModel(const NetworkModel::GachaInfoNetworkModel& gacha, const OwnedResources& owned);
  int64_t GachaId;
  std::string LogoImageName, BackgroundName, CharacterImageName, SubInfoImageName, Description;
  std::optional<int64_t> EndTime, ChanceEndTime;
  bool HideGachaDetailButton;
  std::vector<GachaPickupInfoModel> PickupIdolInfos;
  GachaStepInfoModel StepInfoModel;
  std::optional<ovo::Gacha::DreamInfoModel> DreamInfoModel;
  // What can be drawn; the kind decides about buttons, questions and the show.
  std::optional<ovo::Gacha::NormalGachaModel> NormalGachaModel;
  std::optional<ovo::Gacha::CardSelectGachaModel> CardSelectGachaModel;
  std::optional<ovo::Gacha::RouletteGachaModel> RouletteGachaModel;
  std::optional<ovo::Gacha::UpToMaxTimesGachaModel> UpToMaxTimesGachaModel;
  ovo::Gacha::GachaType GachaType = ovo::Gacha::GachaType::None;
  std::vector<GachaResourceModel> GachaResources;               // of its products, one each
  std::shared_ptr<ovo::Gacha::GachaBannerModel> GachaBannerModel;

  // Daily discounts are not among them.
  std::vector<GachaProductModel> GetGachaProductModels(bool isIncludeTicket) const;
  bool IsDreamGaugeFull() const { return DreamInfoModel && DreamInfoModel->IsMax(); }
};
using GachaModelRef = std::shared_ptr<const GachaModel>;

}
