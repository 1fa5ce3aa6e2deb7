/*
 * Asks the player to confirm a draw and returns the GachaDrawModel for it, or nothing when it
 * should not go ahead. AskAsync is the shared core: it works out the figures, shows the popup and,
 * on a shortage of coins, goes on to the purchase. The normal, card-select and ticket ways wrap
 * it. Asking once more starts from the last draw and either goes through the normal or card-select
 * way again or asks for a number of tickets. The draw itself is left to the caller.
 */
#include "GachaConfirmer.h"
#include "AutoSell.h"
#include "GachaResultModel.h"
#include "GachaSelectCardPopup.h"
#include "GachaTickets.h"
#include "device/analytics/AttributionUseCase.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/StringExtension.h"
#include "net/TutorialManager.h"
#include "player/Player.h"
#include "shop/CoinPopups.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Gacha {

using MessageManager::GetMessage;
using NumberExtension::ToCommaString;
using RewardTypeExtension::IsZenithCoin;

// ---- the question

GachaConfirmConfig::GachaConfirmConfig(
  const ovo::Component::OwnResourcesModel& own, const GachaProductModel& product, int32_t drawNum, bool useTicket)
  : CardNum(product.DrawCount * drawNum),
    Price(product.Resource.RewardData.Num * drawNum),
    BeforeResourceNum(own.GetResourceNum(product.Resource.RewardData.Type, product.Resource.RewardData.Id, true)),
    UseTicket(useTicket) {}

// The config has to be built from the same product, since the icons come from one and the figures
// from the other. A chosen card takes the place of the product's picture.
void GachaConfirmPopup::SetData(const GachaProductModel& product, const GachaConfirmConfig& config, const CardMaster* selectedCard) {
  auto type = product.Resource.RewardData.Type;
  bool isPicture = !selectedCard && !product.GachaPicture.empty();
  gachaPicture->Host().SetActive(isPicture);
  if (isPicture) ResourceManager::Instance().LoadTexture(*gachaPicture, product.GachaPicture);
  gachaNameText->SetText(product.GachaName);
  gachaCondition->SetText(GetMessage(MessageID::GachaConfirmWithDrawNum, config.CardNum));
  stepAttention->SetActive(!product.AttentionMessage.empty());
  stepAttentionText->SetText(product.AttentionMessage);
  selectCard->SetActive(selectedCard);
  if (selectedCard) {
    Forget(selectCardIcon->SetDataAsync(selectedCard));
    cardName->SetText(selectedCard->CardName);
  }

  for (auto& icon : resourceIcons) ResourceManager::Instance().LoadTexture(*icon, product.Resource.IconName());
  bool isPaidCoin = type == RewardType::PaidCoin;
  consumeText->SetText(isPaidCoin ? "消費有償" : "消費");
  ownText->SetText(isPaidCoin ? "所持有償" : "所持");
  consumeResourceNum->SetText(ToCommaString(config.Price));
  beforeOwnNum->SetText(ToCommaString(config.BeforeResourceNum));
  auto after = ToCommaString(config.AfterResourceNum());
  // The remainder can fall below zero: owning 100 at a price of 300 gives -200, shown in red.
  afterOwnNum->SetText(config.HasEnoughResource() ? after : StringExtension::ToRed(after));
  autoSellText->SetText(GetMessage(MessageID::AutoSell) + AutoSellTypeExtension::GetMessageForGacha());
  bool sells = !TutorialManager::Instance().InTutorial();       // nobody is sold of the first ones
  autoSellText->Host().Parent()->SetActive(sells);

  // One text serves two cases, and a shortage comes before the ticket remark when both apply.
  cautionText->Host().SetActive(!config.HasEnoughResource() || config.UseTicket);
  cautionText->SetText(config.HasEnoughResource() ? GetMessage(MessageID::GachaConfirmUseTicket) : product.Resource.CautionMessage());
  // A shortage of zenith coins leaves the button open, because AskAsync then offers to buy more;
  // any other shortage closes it.
  okButton->SetInteractable(config.HasEnoughResource() || IsZenithCoin(type));

  constexpr float heightOfRemarks = 44, heightOfAutoSell = 35;
  // This reads the flags set above, so it must stay after them.
  bool hasRemarks = stepAttention->IsActiveSelf() || cautionText->Host().IsActiveSelf();
  // The window gives up the room of what is hidden: 44 without remarks, 35 in the tutorial, 79
  // when both hold.
  float unused = (hasRemarks ? 0 : heightOfRemarks) + (sells ? 0 : heightOfAutoSell);
  // The cut is taken from the present size, so SetData may run only once for each popup; a second
  // call would shrink it again.
  window->SetSizeDelta(window->SizeDelta() - Vec2{0, unused});
}

// More coins can be had at once; then the player decides anew.
static Task<bool> HasEnoughAsync(OwnResourcesRef own, RewardData price, int64_t amount) {
  auto [isShort, store] =
    co_await CheckEnoughZenithCoinUseCase::ShowCoinPurchasePopupIfShortageAsync(amount, {.isPaidOnly = price.Type == RewardType::PaidCoin});
  // The handler captures own by value, as the store can report new coins after this coroutine has
  // ended.
  if (store) store->OnUpdateCoinNum().Subscribe(*store, [own](auto& coin) { own->UpdateCoinResource(coin); });
  auto& status = Player::Instance().UserStatus;
  if (!isShort) own->UpdateCoinResource({status.PaidCoin(), status.freeCoin});           // the screen had older figures
  co_return !isShort;
}

static Task<bool> AskAsync(
  OwnResourcesRef own, GachaProductModel product, int32_t drawNum, bool useTicket, const CardMaster* selectedCard = nullptr) {
  // The figures are taken once, before the popup opens. The same config is shown to the player and
  // decides afterwards whether coins are short.
  GachaConfirmConfig config(*own, product, drawNum, useTicket);
  auto popup = co_await PopupCreator::CreatePopupAsync<GachaConfirmPopup>();
  popup->SetData(product, config, selectedCard);
  if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return false;
  // A yes despite a shortage can come only with zenith coins, since okButton is closed otherwise.
  // What follows can therefore deal with coins alone.
  if (config.HasEnoughResource()) co_return true;
  co_return co_await HasEnoughAsync(std::move(own), product.Resource.RewardData, config.Price);
}

static void attributionSend(int64_t gachaId) { AttributionUseCase::SendGacha(gachaId == 590 ? "Id590" : gachaId == 462 ? "Id462" : ""); }

Task<std::optional<GachaDrawModel>> GachaConfirmer::ConfrimNormalGachaAsync(
  GachaModelRef gacha, OwnResourcesRef own, GachaProductModel product, int32_t drawNum) {
  if (!co_await AskAsync(std::move(own), product, drawNum, false)) co_return std::nullopt;
  // This is reached only after a yes, so a draw the player turns down is not reported.
  attributionSend(gacha->GachaId);
  co_return GachaDrawModel(*gacha, std::move(product), drawNum);
}

Task<std::optional<GachaDrawModel>> GachaConfirmer::ConfrimSelectGachaAsync(
  GachaModelRef gacha, OwnResourcesRef own, GachaProductModel product, int32_t drawNum) {
  // CardSelectGachaModel must be set here; AskForNextAsync checks it before it comes this way.
  auto cardId = co_await GachaSelectCardPopup::AskAsync(gacha->CardSelectGachaModel->SelectIdolIds);
  // The order matters: without a card the second half is skipped, so cardId is read only when it
  // has a value and no price is asked for nothing.
  if (!cardId || !co_await AskAsync(std::move(own), product, drawNum, false, CardMaster::GetByPK(*cardId))) co_return std::nullopt;
  co_return GachaDrawModel(*gacha, std::move(product), drawNum, cardId);
}

Task<bool> GachaConfirmer::ShowTicketGachaPopupAsync(OwnResourcesRef own, GachaProductModel product, int32_t drawNum) {
  // The last argument turns on the ticket remark. Unlike the other two ways this one answers only
  // yes or no, so the caller builds the draw.
  return AskAsync(std::move(own), std::move(product), drawNum, true);
}

// ---- once more

static Task<std::optional<GachaDrawModel>> RepurchaseTicketAsync(GachaModelRef gacha, GachaDrawModel drew) {
  // The product is looked up by its id in the next gacha, not reused from the last draw. If it is
  // no longer there, or the count is 0 or less, there is no draw.
  for (auto& product : gacha->GetGachaProductModels(true)) {
    if (product.ProductId != drew.ProductModel.ProductId) continue;
    auto count = co_await TicketGachaConfirmPopup::AskAsync(product, drew.ProductExecuteNum);
    if (count <= 0) break;
    co_return GachaDrawModel(*gacha, product, count);
  }
  co_return std::nullopt;
}

static Task<std::optional<GachaDrawModel>> AskForNextAsync(GachaResultRepurchaseModel again) {
  auto& gacha = again.NextGachaModel;
  auto& drew = again.GachaDrewModel;
  if (!gacha) co_return std::nullopt;
  if (again.NextGachaDrawType == GachaDrawType::Ticket) co_return co_await RepurchaseTicketAsync(gacha, drew);
  auto products = gacha->GetGachaProductModels(false);
  if (products.empty()) co_return std::nullopt;
  if (again.NextGachaDrawType == GachaDrawType::CardSelect && gacha->CardSelectGachaModel)
    co_return co_await GachaConfirmer::ConfrimSelectGachaAsync(gacha, again.OwnResourcesModel, products[0], 1);
  // The last product is preferred. If it is gone the first one takes its place, still with the
  // last count, so after 3 at once the question is for 3 again.
  auto same = std::ranges::find(products, drew.ProductModel.ProductId, &GachaProductModel::ProductId);
  co_return co_await GachaConfirmer::ConfrimNormalGachaAsync(
    gacha, again.OwnResourcesModel, same == products.end() ? products[0] : *same, drew.ProductExecuteNum);
}

Task<std::optional<GachaDrawModel>> RepurchaseGachaUseCase::RepurchaseAsync(GachaResultRepurchaseModel repurchaseModel) {
  // The name has to be read before the model is moved away on the next line. It is handed on so
  // that a repeated draw keeps its music.
  auto bgm = repurchaseModel.GachaDrewModel.ResultBgmName();
  auto draw = co_await AskForNextAsync(std::move(repurchaseModel));
  if (draw) draw->SetResultBgmName(bgm);
  co_return draw;
}

DEFINE_COMPONENT(GachaConfirmPopup)

}
