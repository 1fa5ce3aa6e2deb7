/*
 * Carries out the two things a player can do with an event's box: draw from it and have it filled
 * anew. A draw is first cut down to what stock and points allow, then confirmed, sent and taken
 * into the box model, which travels with the reply to the result scene.
 */
#include "EventBox.h"
#include "foundation/SceneManager.h"
#include "gacha/AutoSell.h"
#include "net/SceneRequest.h"
#include "net/messages/Refusals.h"
#include "ui/popups/DevuPopupCreator.h"

using MessageManager::GetMessage;
using namespace NetworkModel;

namespace ovo::Event {

Component::OwnResourceModel EventBoxModel::Points() const {
  return {.Type = EventType == OpenEventType::Raid ? RewardType::RaidPoint : RewardType::EventPoint,
    .Num = ConsumableEventPoint,
    .ShowableAsOtherResource = true};
}

// The smallest of wish, stock and means, and never below zero. With 100 requested, 37 in stock and
// 1250 points at 50 each, 25 are affordable, so 25 it is. A price of zero gives no draws instead
// of a division by zero.
int64_t EventBoxModel::PlayTime(int64_t requested) const {
  int64_t affordable = BoxDetail.unitPrice > 0 ? ConsumableEventPoint / BoxDetail.unitPrice : 0;
  return std::max<int64_t>(std::min({requested, BoxDetail.currentStock, affordable}), 0);
}

}

Task<std::optional<ResEventBoxReset>> EventBoxGachaUseCase::StartResetConnectionAsync(int64_t eventId) {
  if (!co_await DevuPopupCreator::YesNoPopupAsync(GetMessage(MessageID::EventGachaReset))) co_return std::nullopt;
  co_return co_await Orrery::Network::FetchAsync<ResEventBoxReset>({.eventId = eventId});
}

// ---- a draw

// The event may be over meanwhile.
static Task<> TellItIsOverAsync(std::string reason) {
  // Awaited first, so the reason can be read before the scene changes.
  co_await DevuPopupCreator::OkPopupAsync(reason);
  SceneManager::Instance().LoadScene(Scene::Home, {}, {.forceReload = true});
}

static Task<std::optional<ResEventBoxResult>> DrawAsync(int64_t eventId, int64_t count) {
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<ResEventBoxResult>({.eventId = eventId, .continueNum = count});
  // A plain pointer, because the request holds this handler and an owning one would keep the
  // request alive through itself. The local above keeps it alive during the wait.
  request->OnRefusal([request = request.get()](const Orrery::Network::Error& error) {
    if (error.errorCode == TimeOverExceptionCode) Forget(TellItIsOverAsync(error.errorMessage));
    else request->ShowError(error);
  });
  co_return (co_await request->ConnectAsync()).model;
}

Task<> EventBoxGachaUseCase::PlayGachaAsync(ovo::Event::EventBoxModel box, int64_t requested) {
  // Made before the question because its NoNews member belongs to it; every early return below
  // drops both.
  auto parameter = std::make_shared<EventBoxResultLoadParameter>();
  int64_t count = box.PlayTime(requested), cost = count * box.BoxDetail.unitPrice;
  auto price = box.EventType == OpenEventType::Raid ? "GachaCostRaidPoint"_text : MessageID::GachaCostEventPoint;
  auto text = GetMessage(MessageID::GachaConfirmWithCount, "イベントBOXガチャ", count) + GetMessage(price, cost) + "\n" +
    GetMessage(MessageID::AutoSell) + AutoSellTypeExtension::GetMessageForGacha();
  DevuValueChangeModel points(box.ConsumableEventPoint, box.ConsumableEventPoint - cost, box.Points().IconName());
  if (!co_await DevuPopupCreator::ResourceUsePopupAsync(text, points)) co_return;
  auto reply = co_await DrawAsync(box.EventId, count);
  if (!reply) co_return;
  if (reply->acquisition) reply->acquisition->ReceiveData();
  // Has to come before the moves below, since it reads the reply and changes the box that is
  // passed on.
  box.Update(*reply);
  parameter->Box = std::move(box);
  parameter->Res = std::move(*reply);
  auto& scenes = SceneManager::Instance();
  scenes.LoadScene(Scene::EventBoxGachaResult, std::move(parameter), {.forceReload = true});
}
