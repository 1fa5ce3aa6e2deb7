/*
 * Turns the server's description of a gacha into the models that the screens read, and works out
 * prices, labels and badges. The constructor of GachaModel leads: it reads the steps first because
 * they go into product names, lets ProductMaker build each kind that was sent, collects the
 * resources of those products, and makes the banner last, since its badge depends on them. Answers
 * that depend on time, such as CanPressButton and RemainingTime, ask the clock at each call.
 * Whether a banner is new is kept in the save data, under a key for each gacha.
 */
#include "GachaModel.h"
#include "foundation/Utility.h"
#include "foundation/text/MessageManager.h"
#include "storage/SaveManager.h"

namespace ovo::Gacha {

using namespace NetworkModel;

static int64_t Now() { return Orrery::Common::Utility::GetUnixTime(); }

std::string GachaResourceModel::CautionMessage() const {
  return MessageManager::GetMessage(MessageID::GachaConfirmLackOfResource, RewardData.Name());
}

// ---- products

static GachaResourceModel AsResource(const std::optional<GachaConsumeResourceNetworkModel>& price) {
  return {price ? RewardData(price->type, price->id, price->amount) : RewardData()};
}

// An entry must match in both type and id, and the first match counts. A resource that is not
// listed counts as none owned, so a product with a price in it gets a DrawableCount of 0.
static int64_t OwnedOf(const OwnedResources& owned, const RewardData& resource) {
  for (auto& entry : owned)
    if (entry.type == static_cast<int64_t>(resource.Type) && entry.id == resource.Id) return entry.amount;
  return 0;
}

// ResourceOwnNum is looked up from the member Resource, so Resource must stay declared before it
// in the class: members are initialised in the order of declaration, not of this list. Without an
// amount from the server, one order may ask for one execution.
GachaProductModel::GachaProductModel(
  const GachaProductNetworkModel& product, const OwnedResources& owned, std::string gachaName, bool isTicket, std::string gachaPicture)
  : ProductId(product.productId),
    DrawCount(product.draws),
    Resource(AsResource(product.detail)),
    Addition(product.addition),
    AvailableOrderAmount(product.availableOrderAmount.value_or(1)),
    ResourceOwnNum(OwnedOf(owned, Resource.RewardData)),
    GachaName(std::move(gachaName)),
    GachaPicture(std::move(gachaPicture)),
    AttentionMessage(product.attentionMessage),
    Threshold(product.threshold),
    IsTicketProduct(isTicket) {
  constexpr int64_t any = std::numeric_limits<int32_t>::max();
  auto price = Resource.RewardData.Num;
  // Whole executions only: 2500 owned at a price of 300 gives 8. A price of zero or less means no
  // limit and also avoids the division. Clamping comes before the cast, so a huge quotient cannot
  // wrap around in 32 bits.
  DrawableCount = static_cast<int32_t>(price > 0 ? std::clamp<int64_t>(ResourceOwnNum / price, 0, any) : any);
  // Only a blank picture name is replaced: paid coin products with a price get the standard
  // balloon, others an empty string. A name sent by the server stays.
  bool isBlank = Addition.find_first_not_of(" \t\r\n") == std::string::npos;
  if (isBlank) Addition = IsPaidCoinProduct() && price > 0 ? "gacha_balloon_paid_coin_limited.png" : "";
}

// The moment of the threshold itself already counts as open; without a threshold the button can
// always be pressed.
bool GachaProductModel::CanPressButton() const { return !Threshold || Now() >= *Threshold; }

// The order decides where several hold: card selection hides a discount, and a discount paid in
// paid coins is still a DailyDiscount.
GachaButtonType GachaDrawButtonModel::ButtonType() const {
  if (Type == GachaType::CardSelect) return GachaButtonType::IdleSelect;
  if (Product.IsDiscountProduct()) return GachaButtonType::DailyDiscount;
  return Product.IsPaidCoinProduct() ? GachaButtonType::PaidCoinGacha : GachaButtonType::Normal;
}

std::string GachaDrawButtonModel::Label() const {
  // Fills the first number of the discount label; with a DrawCount of 1 it reads "1日1回".
  constexpr int discountAvailableIntervalDate = 1;
  switch (ButtonType()) {
    case GachaButtonType::IdleSelect: return "アイドル選択";
    case GachaButtonType::DailyDiscount: return Format("{0}日{1}回", discountAvailableIntervalDate, Product.DrawCount);
    default: return Format("{0}回ガチャ", Product.DrawCount);
  }
}

// ---- how far the player has come

static GachaStepType StepTypeOf(const GachaStepInfoNetworkModel& step) {
  // A missing last counts as 1, and a gacha of one step has no steps to show. From here on last
  // has a value and may be dereferenced.
  if (step.last.value_or(1) == 1) return GachaStepType::None;
  // A last of 0 never matches, so such a gacha has no Last step. Last is tested before Ex: with
  // last 5 and ex 5, step 5 is Last. With last 0 and ex 4, step 3 is Normal and steps from 4 on
  // are Ex.
  if (*step.last != 0 && *step.last == step.current) return GachaStepType::Last;
  return step.ex && step.current >= *step.ex ? GachaStepType::Ex : GachaStepType::Normal;
}

GachaStepInfoModel::GachaStepInfoModel(const GachaStepInfoNetworkModel& step)
  : StepType(StepTypeOf(step)),
    CurrentStep(step.current),
    HasExStep(step.ex.has_value()),
    Description(step.description),
    Color(step.color),
    StepupProductIds(step.stepupProductIds) {}

std::string GachaStepInfoModel::CurrentStepString() const {
  if (!HasStepUp()) return "";
  return StepType == GachaStepType::Ex ? "StepEx" : Format("Step{0}", CurrentStep);
}

// Seconds until the next draw. A time already past gives 0 rather than a negative number, and
// CanDrawTime relies on exactly that 0.
int32_t GachaPartitionInfoModel::RemainingTime() const { return static_cast<int32_t>(std::max<int64_t>(NextDrawTime - Now(), 0)); }

static std::vector<GachaPickupInfoModel> PickupsOf(const std::vector<GachaPickupInfoNetworkModel>& features) {
  std::vector<GachaPickupInfoModel> pickups;
  for (auto& feature : features) pickups.push_back({feature.cardId, feature.tag});
  return pickups;
}

DreamInfoModel::DreamInfoModel(const DreamInfoNetworkModel& dreamInfo)
  : Current(dreamInfo.current), Max(dreamInfo.max), PickupIdolInfos(PickupsOf(dreamInfo.features)), Logos(dreamInfo.logos) {}

// ---- banners

static SaveManager::Key NewFlagKey(int64_t gachaId) { return {SaveKey::GachaBannerNewFlag, "_" + std::to_string(gachaId)}; }

// The fields belong to the base class, so they are assigned in the body instead of an initialiser
// list. A flag that was never saved reads as true, which makes an unseen gacha new.
GachaBannerModel::GachaBannerModel(int64_t gachaId, std::string bannerImageName, std::optional<int64_t> endTime, GachaBadgeType badge) {
  Id = gachaId;
  BannerImageName = std::move(bannerImageName);
  EndTime = endTime;
  GachaBadge = badge;
  showsNewIcon = SaveManager::GetBool(NewFlagKey(gachaId), true);
}

void GachaBannerModel::SaveNewFlagChecked() const {
  // With an end time the key is registered together with that time; a gacha without one has
  // nothing to register, so its flag is simply set. The icon state of this object is not touched:
  // the change shows in banners built later.
  if (EndTime) ExpireDataManager::SaveDataAndRegisterKeyIfDontExist(NewFlagKey(Id), false, *EndTime);
  else SaveManager::SetBool(NewFlagKey(Id), false);
  SaveManager::Save();
}

// ---- a gacha

struct ProductMaker {
  // Only a reference, so the maker must not outlive the list; it is used just within the
  // constructor of GachaModel.
  const OwnedResources& owned;
  // Buttons carry nameWithStep, tickets the plain name.
  std::string name, nameWithStep, picture;

  std::vector<GachaDrawButtonModel> Buttons(const std::vector<GachaProductNetworkModel>& products, GachaType type, bool isLarge) const {
    std::vector<GachaDrawButtonModel> made;
    for (auto& product : products) made.push_back({{product, owned, nameWithStep, false, picture}, type, isLarge});
    // Sorts whole buttons by product id, so the order in which the server sent them does not
    // matter.
    std::ranges::sort(made, {}, [](auto& button) { return button.Product.ProductId; });
    return made;
  }
  // For kinds with a single button: takes the first product as sent, without sorting, and gives
  // none for an empty list.
  std::optional<GachaDrawButtonModel> FirstButton(
    const std::vector<GachaProductNetworkModel>& products, GachaType type, bool isLarge) const {
    if (products.empty()) return {};
    return GachaDrawButtonModel{{products[0], owned, nameWithStep, false, picture}, type, isLarge};
  }
  std::vector<GachaProductModel> Tickets(const std::optional<std::vector<GachaProductNetworkModel>>& products) const {
    std::vector<GachaProductModel> made;
    if (products)
      for (auto& product : *products) made.emplace_back(product, owned, name, true, picture);
    std::ranges::sort(made, {}, &GachaProductModel::ProductId);
    return made;
  }

  NormalGachaModel Make(const NormalGachaInfoNetworkModel& info) const {
    NormalGachaModel made;
    // Tickets and daily discounts add one each by being present, however many products they hold:
    // one button and a list of three tickets make 2, so that button is not large.
    made.ButtonNum = static_cast<int32_t>(info.button.size()) + info.ticket.has_value() + info.dailyDiscount.has_value();
    made.DrawButtonModels = Buttons(info.button, GachaType::Normal, made.ButtonNum == 1);
    made.TicketProducts = Tickets(info.ticket);
    if (info.dailyDiscount) made.DailyDiscounts = Buttons(*info.dailyDiscount, GachaType::Normal, false);
    if (auto& rest = info.partition) made.PartitionInfo = {rest->current, rest->threshold, rest->header, rest->description};
    return made;
  }
  CardSelectGachaModel Make(const SelectGachaInfoNetworkModel& info) const {
    // Large only when it stands alone: one button and no ticket list.
    bool isLarge = info.button.size() + info.ticket.has_value() == 1;
    return {Buttons(info.button, GachaType::CardSelect, isLarge), Tickets(info.ticket), info.cardIds};
  }
  RouletteGachaModel Make(const RouletteGachaInfoNetworkModel& info) const {
    RouletteGachaModel made{.DrawButtonModel = FirstButton(info.button, GachaType::Roulette, false)};
    if (auto& board = info.info) made.RouletteBonusInfo = {board->slots, board->logo, board->buffIds, board->gettableBuffIds};
    return made;
  }
  UpToMaxTimesGachaModel Make(const UpToMaxTimesGachaInfoNetworkModel& info) const {
    // A campaign number without a name in the enumeration becomes Undefined, and a result refuses
    // to repeat a draw for that.
    auto campaign = static_cast<CaravanCampaignType>(info.campaignType);
    return {.DrawButtonModel = FirstButton(info.button, GachaType::Caravan, info.isUnion),
      .ShowsOneButtonOnly = info.isUnion,
      .CampaignType = NameOf(campaign).empty() ? CaravanCampaignType::Undefined : campaign};
  }
};

static void AddResources(std::vector<GachaResourceModel>& list, const std::vector<GachaDrawButtonModel>& buttons) {
  for (auto& button : buttons) list.push_back(button.Product.Resource);
}
static void AddResources(std::vector<GachaResourceModel>& list, const std::vector<GachaProductModel>& products) {
  for (auto& product : products) list.push_back(product.Resource);
}
static void AddResources(std::vector<GachaResourceModel>& list, const std::optional<GachaDrawButtonModel>& button) {
  if (button) list.push_back(button->Product.Resource);
}

// Of the first kind that costs anything at all.
static std::vector<GachaResourceModel> ResourcesOf(const GachaModel& gacha) {
  // Each later kind is asked only while the list is still empty, so a kind without products lets
  // the next one in. Products with a price of 0 fill the list too, and BadgeOf looks for them.
  std::vector<GachaResourceModel> list;
  if (auto& normal = gacha.NormalGachaModel) {
    AddResources(list, normal->DrawButtonModels);
    AddResources(list, normal->TicketProducts);
    AddResources(list, normal->DailyDiscounts);
  }
  if (auto& select = gacha.CardSelectGachaModel; select && list.empty()) {
    AddResources(list, select->DrawButtonModels);
    AddResources(list, select->TicketProducts);
  }
  if (auto& roulette = gacha.RouletteGachaModel; roulette && list.empty()) AddResources(list, roulette->DrawButtonModel);
  if (auto& caravan = gacha.UpToMaxTimesGachaModel; caravan && list.empty()) AddResources(list, caravan->DrawButtonModel);
  return list;
}

// Recommend wins over Free, and a gacha that is resting is not shown as Free. The badge is settled
// once, at construction, so it does not change when the rest ends.
static GachaBadgeType BadgeOf(const GachaModel& gacha, bool isRecommended) {
  if (isRecommended) return GachaBadgeType::Recommend;
  bool isOpen = !gacha.NormalGachaModel || gacha.NormalGachaModel->CanDrawTime();
  bool isFree = std::ranges::any_of(gacha.GachaResources, [](auto& resource) { return resource.RewardData.Num == 0; });
  return isOpen && isFree ? GachaBadgeType::Free : GachaBadgeType::None;
}

GachaModel::GachaModel(const GachaInfoNetworkModel& gacha, const OwnedResources& owned)
  : GachaId(gacha.gachaId),
    LogoImageName(gacha.logo),
    BackgroundName(gacha.background),
    CharacterImageName(gacha.charaImage),
    SubInfoImageName(gacha.subInfoImage),
    Description(gacha.description),
    EndTime(gacha.endTime),
    ChanceEndTime(gacha.chanceEndTime),
    HideGachaDetailButton(gacha.hideDetail),
    PickupIdolInfos(PickupsOf(gacha.features)) {
  if (gacha.step) StepInfoModel = ovo::Gacha::GachaStepInfoModel(*gacha.step);
  if (gacha.dreamInfo) DreamInfoModel.emplace(*gacha.dreamInfo);

  ProductMaker maker{owned, gacha.name, gacha.name, gacha.menu};
  // Must come before any product is made, because the products copy the name: "Spring" on its
  // second step becomes "Spring Step2".
  if (StepInfoModel.HasStepUp()) maker.nameWithStep += " " + StepInfoModel.CurrentStepString();
  auto make = [&](auto& model, auto& info, ovo::Gacha::GachaType type) {         // the last one there decides
    if (!info) return;
    model = maker.Make(*info);
    GachaType = type;
  };
  // The order of these calls sets GachaType: with both normal and caravan sent, both models are
  // filled and the type is Caravan.
  make(NormalGachaModel, gacha.normal, GachaType::Normal);
  make(CardSelectGachaModel, gacha.select, GachaType::CardSelect);
  make(RouletteGachaModel, gacha.roulette, GachaType::Roulette);
  make(UpToMaxTimesGachaModel, gacha.caravan, GachaType::Caravan);
  // Needs the kinds filled above, and BadgeOf in turn reads this list, so neither line can move
  // up.
  GachaResources = ResourcesOf(*this);
  GachaBannerModel = std::make_shared<ovo::Gacha::GachaBannerModel>(GachaId, gacha.menu, EndTime, BadgeOf(*this, gacha.showRecommendBadge));
}

std::vector<GachaProductModel> GachaModel::GetGachaProductModels(bool isIncludeTicket) const {
  std::vector<GachaProductModel> products;
  auto add = [&](auto& buttons) {
    for (auto& button : buttons) products.push_back(button.Product);
  };
  auto addTickets = [&](auto& tickets) {
    if (isIncludeTicket) products.insert(products.end(), tickets.begin(), tickets.end());
  };
  // Only the kind named by GachaType is listed, even if others are filled. That kind's model is
  // certain to be there, since the type is set only after the model.
  switch (GachaType) {
    case GachaType::Normal:
      add(NormalGachaModel->DrawButtonModels);
      addTickets(NormalGachaModel->TicketProducts);
      break;
    case GachaType::CardSelect:
      add(CardSelectGachaModel->DrawButtonModels);
      addTickets(CardSelectGachaModel->TicketProducts);
      break;
    // Roulettes and caravans have no tickets, so isIncludeTicket makes no difference to them.
    case GachaType::Roulette:
      if (auto& button = RouletteGachaModel->DrawButtonModel) products.push_back(button->Product);
      break;
    case GachaType::Caravan:
      if (auto& button = UpToMaxTimesGachaModel->DrawButtonModel) products.push_back(button->Product);
      break;
    case GachaType::None: break;
  }
  return products;
}

}
