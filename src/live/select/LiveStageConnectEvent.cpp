/*
 * Plays an event live from its price to the update after it. Initialize must come first: it finds
 * the kind of live, on which everything else here relies, and builds from it the price and the
 * rates on offer. The popup then settles play mode, boost items and rate, which go to the server
 * through connectLiveStart. When the reply comes, event data and item counts are taken from it
 * rather than worked out here.
 */
#include "LiveStageConnectEvent.h"
#include "EventBoost.h"
#include "cards/EventIdolMasters.h"
#include "live/stage/LiveStageBehavior.h"
#include "player/Player.h"
#include "ui/popups/PopupCreator.h"

void LiveStageConnectEvent::Initialize(LiveChoice newChoice, Event newEvent) {
  LiveStageConnectNormal::Initialize(std::move(newChoice), std::move(newEvent));
  // The result is dereferenced on the next line without a check, so the event type and chart
  // category must be a pair that Find knows.
  kind = EventLiveKind::Find(EventModel->EventType, choice.Chart.Category());
  resourceConfig = ConsumeResourceConfig::Of(kind->Resource, LiveSituationExtension::ToConsumeSituation(kind->Situation),
    EventLiveKind::PriceIn(kind->Resource, choice.Price.ResourceNum), choice.Price.MaxRate);
  if (resourceConfig.IsMacaron()) {             // they have the name that the event gives them
    auto macarons = EventModel->MacaronInfo.value_or(NetworkModel::MacaronInfo{});
    resourceConfig.ResourceName = macarons.name;
    // The count is captured once, so it stays what the event said at Initialize.
    resourceConfig.CurrentNum = [count = macarons.current] { return count; };
    // With 250 held, a price of 100 and a MaxRate of 3, most is 2 and the only rate is 2. With 50
    // held it is 0, which the clamp lifts to 1, so there is still a rate to show. The inner max
    // keeps a price of zero from dividing.
    int64_t most = macarons.current / std::max<int64_t>(resourceConfig.ConsumeNum, 1);          // nothing brings more of them at once
    resourceConfig.Rates = {std::clamp<int64_t>(most, 1, std::max<int64_t>(choice.Price.MaxRate, 1))};
  } else if (kind->Resource == ConsumeResourceType::TryPoint && EventModel->MacaronInfo) {
    resourceConfig.MacaronName = EventModel->MacaronInfo->name;
  }
  if (gauges) gauges->Initialize(EventModel);
  ShowGauge();
}

void LiveStageConnectEvent::ShowGauge() {
  if (gauges) gauges->Show(choice.Chart.Category());
  else charismaGauge->Initialize();
}

// Told by the event, or for each card of an idol whom its episodes are about.
int32_t LiveStageConnectEvent::IdolEffect() const {
  if (EventModel->BuffModel) return EventModel->BuffModel->TotalEffect;
  if (EventModel->EventType != OpenEventType::Eplive) return 0;
  auto cards =
    std::ranges::count_if(choice.Unit.ActiveList(), [](auto& place) { return place.Master() && place.Master()->HasPointUpBonus(0); });
  return static_cast<int32_t>(cards) * EpliveBonusCharacterMaster::PercentForACard;
}

Task<> LiveStageConnectEvent::connectStartAsync() {
  auto cost = static_cast<int32_t>(resourceConfig.ConsumeNum);
  auto popup = co_await PopupCreator::CreatePopupAsync<EventBoostSelectPopup>();
  EventBoostModel boost{.Kind = *kind,
    .ItemLimit = EventModel->BoostItemLimit,
    .IdolEffect = IdolEffect(),
    .PlayMode = LivePlayModeModel(choice.Chart, resourceConfig.ConsumeSituation, cost, resourceConfig.MaxConsumeRate())};
  popup->SetData(boost, resourceConfig);
  co_await popup->ShowAsync();
  // Closing the popup without a decision ends the loop, and no live starts. A refused confirmation
  // or too little of the resource leaves the popup open and waits for the next decision.
  while (auto mode = co_await popup->WaitDecision()) {
    livePlayMode = *mode;
    popup->SaveValue(true);
    if (!co_await checkLivePlayModeConfirmPopupAsync(*mode) || !co_await popup->HasEnoughAsync()) continue;
    // Kept in choice because getCommonParameter reads the items from there for the request.
    choice.BoostItems = popup->ItemUseNum();
    int32_t rate = popup->Coefficient();
    co_await popup->HideAsync();
    co_await connectLiveStart(kind->Situation, cost, rate);
    break;
  }
  ShowGauge();                                  // items may have been used there
}

NetworkModel::ReqLiveStageStart LiveStageConnectEvent::getCommonParameter(int64_t rate) const {
  auto asked = LiveStageConnectNormal::getCommonParameter(rate);
  // Practice sends no boost items, even if some were chosen in the popup.
  if (kind->BoostItem && livePlayMode != LivePlayMode::Practice) asked.boost = choice.BoostItems;
  if (!choice.Chart.IsMedley()) return asked;
  asked.chartId.reset();                        // the server knows which songs were drawn
  asked.difficulty = static_cast<int32_t>(choice.Chart.Difficulty());
  return asked;
}

void LiveStageConnectEvent::onConsumeResource(int64_t cost, const NetworkModel::ResLiveStageStart& reply) {
  // Practice counts as charisma whatever the event asks for. For other resources the base class is
  // passed over, and only the event data and items below change.
  bool isCharisma = kind->Resource == ConsumeResourceType::Charisma || livePlayMode == LivePlayMode::Practice;
  if (isCharisma) LiveStageConnectNormal::onConsumeResource(cost, reply);
  EventDataStore::Instance().UpdateEventData(reply.eventInfo);
  for (auto& [item, count] : reply.userItems) Player::Instance().UpdateItem(item, count);
}

DEFINE_COMPONENT(LiveStageConnectEvent)
