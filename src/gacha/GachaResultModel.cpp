/*
 * Turns the server's reply to a draw into what the result shows: title, cards, extra items, and
 * whether and how the player may go on. GachaResultModel builds the next gacha from the same
 * reply, then hands it with the finished draw to GachaResultRepurchaseModel, which settles draw
 * type, button and permission in that order. Textures are not loaded by the constructor;
 * PreLoadTexturesAsync has to be awaited before the cards have them.
 */
#include "GachaResultModel.h"
#include "device/Device.h"
#include "foundation/text/MessageManager.h"
#include "player/ItemMaster.h"
#include <map>

namespace ovo::Gacha {

using MessageManager::GetMessage;

// ---- what the next draw is

static GachaDrawType NextDrawTypeOf(const GachaDrawModel& drew, const GachaModel* next) {
  // A full gauge comes first: even after a ticket draw, the next draw is then a choice of card.
  if (next && next->IsDreamGaugeFull()) return GachaDrawType::CardSelect;
  if (drew.ProductModel.IsTicketProduct) return GachaDrawType::Ticket;
  return next && next->GachaType == GachaType::CardSelect ? GachaDrawType::CardSelect : GachaDrawType::Normal;
}

static GachaResultButtonType ButtonTypeOf(const GachaDrawModel& drew, GachaDrawType next) {
  if (next == GachaDrawType::CardSelect) return GachaResultButtonType::IdolSelect;
  if (next == GachaDrawType::Ticket) return GachaResultButtonType::Repurchase;
  auto& step = drew.StepInfoModel;
  // Drawing a product that moves the steps on leads to NextStep from a Normal or Last step. On Ex
  // the button stays Repurchase, as it does for products outside the step list.
  bool leadsOn =
    step.CanStepupProduct(drew.ProductModel.ProductId) && (step.StepType == GachaStepType::Normal || step.StepType == GachaStepType::Last);
  return leadsOn ? GachaResultButtonType::NextStep : GachaResultButtonType::Repurchase;
}

// The tickets are those of the new gacha, counted with the amounts in the reply. A ticket no
// longer on offer cannot be paid for.
static bool CanPayTicket(const std::vector<GachaProductModel>& tickets, int64_t productId) {
  auto ticket = std::ranges::find(tickets, productId, &GachaProductModel::ProductId);
  return ticket != tickets.end() && ticket->DrawableCount > 0;
}

static bool IsDrawable(const GachaDrawModel& drew, const GachaModel* next) {
  if (!next) return false;
  if (next->IsDreamGaugeFull()) return true;
  // Reached only when the gauge is not full now, so a draw that was made from the gauge cannot be
  // repeated.
  if (drew.IsDreamGaugeGacha) return false;
  auto& product = drew.ProductModel;
  switch (next->GachaType) {
    case GachaType::Normal: {
      auto& normal = *next->NormalGachaModel;
      // Tickets are settled before the resting time is looked at, so a rest between draws does not
      // stop them.
      if (product.IsTicketProduct) return CanPayTicket(normal.TicketProducts, product.ProductId);
      if (!normal.CanDrawTime()) return false;
      // A daily discount is looked up among the new ones, because its new threshold decides, not
      // the one it was drawn with.
      for (auto& daily : normal.DailyDiscounts)
        if (daily.Product.ProductId == product.ProductId) return daily.Product.CanPressButton();
      return true;
    }
    case GachaType::Caravan: {
      auto campaign = next->UpToMaxTimesGachaModel->CampaignType;
      // The same campaign must still be running: after a Daily draw, a gacha that is now LunchTime
      // is refused.
      return campaign != CaravanCampaignType::Undefined && campaign == drew.CampaignType;
    }
    case GachaType::CardSelect:
      return !product.IsTicketProduct || CanPayTicket(next->CardSelectGachaModel->TicketProducts, product.ProductId);
    case GachaType::Roulette: return true;
    default: return false;
  }
}

// The server's own words win unless they are blank. Otherwise the gauge is tested before the
// ticket, and whatever is left is finished for today.
static std::string CautionOf(const GachaDrawModel& drew, const std::string& caution) {
  if (caution.find_first_not_of(" \t\r\n") != std::string::npos) return caution;
  return GetMessage(drew.IsDreamGaugeGacha ? MessageID::GachaResultCautionMessageReturnTop
      : drew.ProductModel.IsTicketProduct  ? MessageID::GachaResultCautionMessageNoTicket
                                           : MessageID::GachaResultCautionMessageFinishedForToday);
}

// Each later member is worked out from earlier ones, so their order in the class matters. The
// helpers read the members, as the parameters have been moved from by then.
GachaResultRepurchaseModel::GachaResultRepurchaseModel(
  GachaDrawModel drewModel, GachaModelRef nextGachaModel, const OwnedResources& owned, const std::string& caution)
  : GachaDrewModel(std::move(drewModel)),
    NextGachaModel(std::move(nextGachaModel)),
    OwnResourcesModel(std::make_shared<ovo::Component::OwnResourcesModel>(owned)),
    NextGachaDrawType(NextDrawTypeOf(GachaDrewModel, NextGachaModel.get())),
    ButtonType(ButtonTypeOf(GachaDrewModel, NextGachaDrawType)),
    IsDrawableNextGacha(IsDrawable(GachaDrewModel, NextGachaModel.get())) {
  if (!IsDrawableNextGacha) CautionMessage = CautionOf(GachaDrewModel, caution);
}

std::string GachaResultRepurchaseModel::ButtonLabel() const {
  switch (ButtonType) {
    case GachaResultButtonType::Repurchase: return GetMessage(MessageID::ButtonLabelRepurchase);
    case GachaResultButtonType::NextStep: return GetMessage(MessageID::ButtonLabelNextStep);
    case GachaResultButtonType::IdolSelect: return GetMessage(MessageID::ButtonLabelIdolSelect);
    default: return "";
  }
}

// ---- what the draw has brought

static std::vector<GachaResultGetCardModel> CardsOf(const std::vector<NetworkModel::AcquiredCardNetworkModel>& winnings) {
  // A money value of -1 means the card was kept; any other value, 0 included, marks it as sold.
  std::vector<GachaResultGetCardModel> cards;
  for (auto& won : winnings)
    if (auto master = CardMaster::GetByPK(won.cardId))
      cards.push_back(
        {master, {RewardType::Card, won.cardId, won.amount}, won.newFlg, won.money != -1, static_cast<Rarity>(won.minRarity)});
    else LogWarning("a card was drawn that this version does not know: {}", won.cardId);
  return cards;
}

static std::vector<RewardData> ItemsOf(const NetworkModel::ResGachaLottery& reply) {
  // Sorts by reward type, then by item category. Rewards without an item master come last within
  // their type.
  auto order = [](const RewardData& item) {
    auto master = item.ItemMaster();
    return std::pair(item.Type, master ? int32_t{master->ItemCategory} : std::numeric_limits<int32_t>::max());
  };
  std::vector<RewardData> items;
  for (auto list : {&reply.freebies, &reply.buffFreebies})
    for (auto& freebie : *list) {
      RewardData item(freebie.rewardType, freebie.rewardId, freebie.amount);
      // Inserting behind equal entries keeps them in the order received, with freebies ahead of
      // buffFreebies.
      items.insert(std::ranges::upper_bound(items, order(item), {}, order), item);
    }
  return items;
}

static std::string TitleOf(const GachaDrawModel& drew) {
  auto& step = drew.StepInfoModel;
  // The step is named only if the drawn product belongs to it; other products of a step-up gacha
  // get the plain title.
  return step.HasStepUp() && step.CanStepupProduct(drew.ProductModel.ProductId)
    ? GetMessage(MessageID::GachaResultWithInfo, step.CurrentStepString())
    : GetMessage(MessageID::GachaResult);
}

// GetCards must be declared before the two scales, which use its size. Unknown cards are already
// gone by then and do not count.
GachaResultModel::GachaResultModel(const NetworkModel::ResGachaLottery& reply, GachaDrawModel drawModel)
  : DrawGachaModel(std::move(drawModel)),
    NextGachaModel(reply.gachaInfo ? std::make_shared<GachaModel>(*reply.gachaInfo, reply.resourceList) : nullptr),
    ChanceEndTime(reply.chanceEndTime),
    GachaResultTitle(TitleOf(DrawGachaModel)),
    GetCards(CardsOf(reply.winnings)),
    AcquiredItemList(ItemsOf(reply)),
    BonusBoxInfo(reply.bonusBoxInfo),
    RepurchaseModel(DrawGachaModel, NextGachaModel, reply.resourceList, reply.caution),
    StandUpTextureScale(GachaTextureScaleCalculator::GetStandUpIllustScale(static_cast<int>(GetCards.size()))),
    IntroCharaTextureScale(GachaTextureScaleCalculator::GetIntroCharaScale(static_cast<int>(GetCards.size()))) {
  // Left empty for other kinds, whatever the reply says.
  if (DrawGachaModel.RouletteGachaModel) AcquiredBuffId = reply.rouletteResult;
}

// The pointers lead into GetCards, so they hold only while this model lives and that list is
// unchanged.
std::vector<const GachaResultGetCardModel*> GachaResultModel::TweetCards() const {
  std::vector<const GachaResultGetCardModel*> cards;
  for (auto& card : GetCards)
    if (!card.Master->IsStock() && card.Master->Rarity() > Rarity::SilverS) cards.push_back(&card);
  return cards;
}

static Task<> LoadInto(::CardImageTexturesModel* textures, const CardMaster* card, float scale) {
  *textures = co_await CardImageLoader::LoadCardTexturesAsync({card, {}, {}, false}, {}, scale);
}

Task<> GachaResultModel::PreLoadTexturesAsync() {
  auto scale = GachaTextureScaleCalculator::GetResultCardScale(static_cast<int>(GetCards.size()));
  // A std::map keeps its entries in place when more are added, and the running loads rely on that:
  // each writes through a pointer to its entry. A vector could move them.
  std::map<const CardMaster*, ::CardImageTexturesModel> loaded;         // of a hundred cards many are the same
  std::vector<Task<>> loads;
  for (auto& card : GetCards)
    if (auto [textures, isNew] = loaded.try_emplace(card.Master); isNew) loads.push_back(LoadInto(&textures->second, card.Master, scale));
  // The map is local, so all loads must be finished before it is read or goes away.
  co_await WhenAll(std::move(loads));
  for (auto& card : GetCards) card.CardImageTexturesModel = loaded[card.Master];
}

// ---- how large pictures are loaded

using UniDeviceInfo::DeviceInfo::HasMuchMemory;
// With little memory, 11 cards load at full size, 12 to 32 at 0.7 and 33 or more at 0.5.
float GachaTextureScaleCalculator::GetStandUpIllustScale(int cards) { return cards < 12 || HasMuchMemory() ? 1 : cards > 32 ? 0.5f : 0.7f; }
float GachaTextureScaleCalculator::GetIntroCharaScale(int cards) { return cards < 12 || HasMuchMemory() ? 1 : 0.5f; }
// Reduced as soon as a second row is needed: 4 cards load at full size, 5 at 0.35 unless there is
// much memory.
float GachaTextureScaleCalculator::GetResultCardScale(int cards) { return cards <= oneLine || HasMuchMemory() ? 1 : 0.35f; }

}
