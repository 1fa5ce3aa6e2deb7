/*
 * Starts a live that belongs to an event: finds what pays for it, shows what the player has, lets
 * a boost be chosen and sends the request. EventLiveKind::Find turns event and chart category into
 * a row, from which LiveStageConnectEvent::Initialize fills resourceConfig; popup and start work
 * from these two. connectStartAsync then goes round until a mode is confirmed and everything
 * chosen can be paid, or the popup is closed. The number of items reaches getCommonParameter
 * through Session, where the slider's SaveValue puts it, so the popup must be saved before the
 * start is sent.
 */
#include "EventLive.h"
#include "cards/EventIdolMasters.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "live/stage/LiveStageBehavior.h"
#include "player/Player.h"
#include "player/Recovery.h"
#include "player/RewardData.h"
#include "storage/SaveManager.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

const EventLiveKind* EventLiveKind::Find(OpenEventType event, ChartCategory category) {
  using Event = OpenEventType;
  using Live = LiveSituation;
  using Paid = ConsumeResourceType;
  using enum ChartCategory;
  // Static, because Find returns a pointer into it; callers may keep that pointer and must not
  // free it. Each pair of event and category stands here once, and an empty third value means that
  // no item boosts the live.
  static constexpr struct {
    Event event;
    ChartCategory category;
    EventLiveKind kind;
  } kinds[]{{Event::Medlive, NormalMedley, {Live::Medlive, Paid::Charisma, ItemID::MedleyPointBoost}},
    {Event::Galalive, GalaliveEventSong, {Live::GalaliveEventSong, Paid::TryPoint, {}}},
    {Event::Galalive, GalaliveNewSong, {Live::GalaliveNewSong, Paid::LivePoint, {}}},
    {Event::Galamedley, Normal, {Live::GalamedleyNormalSong, Paid::Charisma, ItemID::GalamedleyPointBoost}},
    {Event::Galamedley, NormalMedley, {Live::GalamedleyMedley, Paid::Charisma, ItemID::GalamedleyPointBoost}},
    {Event::Galamedley, GalamedleyGuerrillaMedley, {Live::GalamedleyGuerrilla, Paid::Charisma, ItemID::GalamedleyPointBoost}},
    {Event::Galamedley, GalamedleyEventSong, {Live::GalamedleyEventSong, Paid::LivePoint, ItemID::GalamedleyPointBoost}},
    {Event::QstLive, Normal, {Live::QstLiveNormalSong, Paid::Charisma, ItemID::QstLivePointBoost}},
    {Event::QstLive, QstLive, {Live::QstLiveEventSong, Paid::MelodicEnergy, ItemID::QstLivePointBoost}},
    {Event::Eplive, Normal, {Live::Eplive, Paid::EpRecorder, {}}}};
  // No row names Limited, so such a song takes the row of Normal: at QstLive it is paid with
  // Charisma. At Medlive, which has no Normal row, it finds nothing.
  if (category == Limited) category = Normal;
  auto found = std::ranges::find_if(kinds, [=](auto& row) { return row.event == event && row.category == category; });
  return found == std::end(kinds) ? nullptr : &found->kind;
}

bool EventLiveKind::IsUsableItemBoost() const {
  using enum LiveSituation;
  // Of the Galamedley kinds only the event song lets the item be used; the other three show a
  // locked slider. Kinds without an item give true as well, Eplive for one, so BoostItem has to be
  // tested first.
  return Situation != GalamedleyNormalSong && Situation != GalamedleyMedley && Situation != GalamedleyGuerrilla;
}

// ---- what it is paid with

void LivePointCounter::Show(int64_t count) {
  ResourceManager::Instance().LoadTexture(*icon, ConsumeResourceTypeExtension::GetIconFileName(ConsumeResourceType::LivePoint));
  num->SetText(Format("{0:#,0}", count));
}
void LivePointCounter::Show(ItemID item) {
  // An unknown item keeps the icon that was there, but its number is still written.
  if (auto master = ItemMaster::GetByPK(static_cast<int32_t>(item)))
    ResourceManager::Instance().LoadTexture(*icon, master->GetSmallIconFileName());
  num->SetText(Format("{0:#,0}", Player::Instance().GetItemNum(item)));
}

// The one of the three that shows what a live is paid with.
static void ShowGauge(ConsumeResourceType resource, OpenEventType event, int64_t livePoints, ovo::Component::CharismaGauge& charisma,
  ovo::Component::EventCpGauge& eventCp, LivePointCounter& counter) {
  bool isCharisma = resource == ConsumeResourceType::Charisma, isLivePoint = resource == ConsumeResourceType::LivePoint;
  charisma.Host().SetActive(isCharisma);
  // Takes whatever is neither charisma nor live points, that is TryPoint, MelodicEnergy and
  // EpRecorder in the table above.
  eventCp.Host().SetActive(!isCharisma && !isLivePoint);
  counter.Host().SetActive(isLivePoint);
  if (isCharisma) charisma.Initialize();
  else if (isLivePoint) counter.Show(livePoints);
  else eventCp.Initialize(event);
}

void EventLiveGauges::Initialize(Event newEvent) {
  event = std::move(newEvent);
  // From here on the member is read, as newEvent has been moved from.
  galaGauge->Initialize(event ? event->EventType : OpenEventType::None, event ? event->SynchroInfo : std::nullopt);
}

// At a gala live both its stamina and its points are told, whichever of them pays for the song.
void EventLiveGauges::Show(ChartCategory category) {
  using enum ConsumeResourceType;
  auto type = event ? event->EventType : OpenEventType::None;
  // Without an event the type is None, which has no row: kind is null and charisma is shown. A
  // kind that was found therefore means that event is set, and the lines below rely on it.
  auto kind = EventLiveKind::Find(type, category);
  bool isGalalive = kind && type == OpenEventType::Galalive;
  // A new song at Galalive is paid with LivePoint, yet the main gauge shows TryPoint; its live
  // points go to the other counter.
  auto paid = !kind ? Charisma : isGalalive ? TryPoint : kind->Resource;
  int64_t livePoints = event && event->MacaronInfo ? event->MacaronInfo->current : 0;
  ShowGauge(paid, type, livePoints, *charismaGauge, *eventCpGauge, *livePointCounter);

  bool isItsOwn = kind && category != ChartCategory::Normal && category != ChartCategory::Limited;
  // Points go before the item, and are left out where the main counter already shows them. A
  // Galamedley event song is paid with LivePoint, so the item is shown; a Galamedley medley shows
  // points if the event has MacaronInfo, else the item.
  bool hasPoints = isItsOwn && event->MacaronInfo && paid != LivePoint, hasItem = isItsOwn && !hasPoints && kind->BoostItem;
  otherCounter->Host().SetActive(hasPoints || hasItem);
  if (hasPoints) otherCounter->Show(livePoints);
  if (hasItem) otherCounter->Show(*kind->BoostItem);
  galaGauge->Show(category);
}

// Only asks: no money is taken here, and the answer is that of the popup.
Task<bool> MedleyShuffle::ConfirmAsync(int64_t price) {
  auto money = Player::Instance().UserStatus.money;
  DevuValueChangeModel change(money, money - price, RewardTypeExtension::GetMiniIconFileName(RewardType::Money));
  // With 300 in hand and a price of 500 the rest would be -200, so a message takes its place.
  if (!change.IsEnough) change.AfterStr = MessageManager::GetMessage(MessageID::JackShortage);
  return DevuPopupCreator::ResourceUsePopupAsync(MessageManager::GetMessage(MessageID::MedleyShuffleConfirm, price), change);
}

// ---- the item

static SaveManager::Key FixMaxKey(ItemID item) { return {SaveKey::BoostFixMax, std::string(NameOf(item))}; }
// Gives 0 when locked, so that a number stored for another kind of live with the same item is not
// shown as used.
int32_t ItemBoostSlider::getInitialCoefficient() const { return isUsable ? ItemIDExtension::GetItemUseNum(itemId, 0) : 0; }
// The key contains the item's name, so each item remembers its own setting.
bool ItemBoostSlider::getInitialFixMax() const { return isUsable && SaveManager::GetBool(FixMaxKey(itemId), false); }

void ItemBoostSlider::Initialize(ItemID item, bool canBeUsed, int32_t limit, std::function<void(int32_t)> onUpdate) {
  // Set before the base is initialized, since the two getters above depend on them.
  itemId = item;
  isUsable = canBeUsed;
  lock->SetActive(!isUsable);
  auto master = ItemMaster::GetByPK(static_cast<int32_t>(item));
  // An item without master data gets an empty name and keeps the icon it had; the slider works all
  // the same.
  itemNameText->SetText(master ? master->ItemName : std::string());
  if (master) ResourceManager::Instance().LoadTexture(*itemIcon, master->GetSmallIconFileName());
  itemNumText->SetText(Format("×{0}", Player::Instance().GetItemNum(item)));
  shopButton->SetItem(item);
  BoostSliderBase::Initialize({.Cost = 1,
    .MaxCoefficient = limit,
    .GetCurrentResourceNum = [item] { return int64_t{Player::Instance().GetItemNum(item)}; },
    .OnUpdate = {onUpdate}});
}

void ItemBoostSlider::SaveValue(bool isUpdate) {
  // Written for a locked slider too: getCommonParameter sends this number whenever the kind has an
  // item, and would otherwise find that of an earlier live.
  Session::Set(SessionKey::MedleyBoostConsumeNum, NowCoefficient());
  // The stored settings are shared by all kinds with this item, so a locked slider must not
  // overwrite them.
  if (!isUsable) return;
  if (isUpdate) updateValue(isNowFixMax, NowCoefficient());
  SaveManager::SetBool(FixMaxKey(itemId), isNowFixMax);
  ItemIDExtension::SaveItemUseNum(itemId, NowCoefficient());
}

// ---- the popup

void EventBoostSelectPopup::SetData(const EventBoostModel& model, const ConsumeResourceConfig& resource) {
  kind = model.Kind;
  idolEffect = model.IdolEffect;
  resourceName = resource.ResourceName;
  ShowGauge(kind.Resource, EventDataStore::Instance().EventType(), resource.CurrentNum(), *charismaGauge, *eventCpGauge, *livePointCounter);
  consumeNameText->SetText(MessageManager::GetMessage(
    MessageID::ConsumePoint, resource.IsMacaron() ? resourceName : ConsumeResourceTypeExtension::GetResourceShortName(kind.Resource)));
  idolEffectValueText->SetText(Format("＋{0}%", idolEffect));

  itemBoostSlider->Host().SetActive(kind.BoostItem.has_value());
  // The text takes the place of the slider, so one of the two is seen.
  descriptionText->Host().SetActive(!kind.BoostItem);
  descriptionText->SetText(MessageManager::GetMessage(MessageID::BoostDescriptionForLiveEvent, resource.ResourceName, model.Gain));
  if (kind.BoostItem) {
    auto item = ItemMaster::GetByPK(static_cast<int32_t>(*kind.BoostItem));
    // Without master data the items add nothing to the total.
    itemEffect = item ? item->Effect : 0;
    itemBoostSlider->Initialize(*kind.BoostItem, kind.IsUsableItemBoost(), model.ItemLimit, [this](int32_t) { ShowTotal(); });
  }
  ResourceBoostSelectConfig config;
  config.Cost = static_cast<int32_t>(resource.ConsumeNum);
  config.MaxCoefficient = resource.MaxConsumeRate();
  // The function is passed on and not its present result, so the panel can ask again after a
  // recovery.
  config.GetCurrentResourceNum = resource.CurrentNum;
  config.OnUpdate = {[this](int32_t) { ShowTotal(); }};
  config.Type = kind.Resource;
  config.Situation = resource.ConsumeSituation;
  resourceBoostPanel->Initialize(config);
  // Comes after both sliders are set up, because the total reads both.
  ShowTotal();
  liveModeSelectPanel->SetData(model.PlayMode, [this](LivePlayMode mode) { decision.Set(mode); });
}

void EventBoostSelectPopup::ShowTotal() {
  // Items and idols add up, then the coefficient multiplies: coefficient 2, idol effect 30 and 4
  // items of 25 give 2 * (100 + 30 + 100) = 460, shown as ×4.60.
  auto total = TotalEffect(Coefficient(), idolEffect, ItemUseNum(), itemEffect);
  totalBoostValueText->SetText(Format("×{0}.{1:D2}", total / 100, total % 100));
}

void EventBoostSelectPopup::SaveValue(bool isUpdate) {
  // Without an item the slider was not initialized by SetData, so it has nothing to save.
  if (kind.BoostItem) itemBoostSlider->SaveValue(isUpdate);
  resourceBoostPanel->SaveValue(isUpdate);
}

Task<bool> EventBoostSelectPopup::RecoverAsync() {
  // What cannot be recovered ends in a message and false, which also ends the loop in
  // HasEnoughAsync.
  if (!ConsumeResourceTypeExtension::IsRecoverableType(kind.Resource)) {
    co_await DevuPopupCreator::OkPopupAsync(MessageManager::GetMessage(MessageID::ConsumePointShortage, resourceName));
    co_return false;
  }
  if (kind.Resource != ConsumeResourceType::Charisma) co_return co_await eventCpGauge->ShowRecoveryItemSelectPopupAsync();
  // Captures the gauge and not the popup, and tests it before use, as the callback runs at a time
  // that is not decided here.
  co_return co_await RecoveryCharismaWithItemUseCase::SelectAndUseItemAsync([gauge = charismaGauge] {
    if (gauge) gauge->Initialize();
  });
}

Task<> EventBoostSelectPopup::HideAsync() {
  // Ends the loop of a caller that waits for a mode. Runs at the call itself, before the base
  // begins to hide.
  decision.Set(std::nullopt);
  return PopupBase::HideAsync();
}

// ---- the start

void LiveStageConnectEvent::Initialize(
  NetworkModel::Chart newChart, int64_t newGuestUserId, LiveResourceInfoModel newInfo, Event newEvent) {
  // Goes first: the lines below read chart, EventModel and liveResourceInfo from the members, and
  // the chart and event passed in are moved away here.
  LiveStageConnectNormal::Initialize(std::move(newChart), newGuestUserId, newInfo, std::move(newEvent));
  // Both EventModel and the row are used without a test, so the event must be there and the pair
  // must be in the table.
  kind = EventLiveKind::Find(EventModel->EventType, chart.Category());
  resourceConfig.Type = kind->Resource;
  resourceConfig.Rates = {liveResourceInfo.MaxRate};
  // The other resources keep the ConsumeNum that is already in the config.
  if (kind->Resource == ConsumeResourceType::EpRecorder) resourceConfig.ConsumeNum = ConsumeEpRecorderNum;
  resourceConfig.ResourceName = ConsumeResourceTypeExtension::GetResourceName(kind->Resource);
  resourceConfig.ConsumeSituation = LiveSituationExtension::ToConsumeSituation(kind->Situation);
  if (resourceConfig.IsMacaron()) {              // they have the name that the event gives them
    auto macarons = EventModel->MacaronInfo.value_or(NetworkModel::MacaronInfo{});
    resourceConfig.ResourceName = macarons.name;
    // The count is captured by value and stays as it was at this Initialize, while the event gauge
    // in the other branch is asked at each call. Charisma keeps the CurrentNum it already has.
    resourceConfig.CurrentNum = [count = macarons.current] { return count; };
  } else if (kind->Resource != ConsumeResourceType::Charisma)
    resourceConfig.CurrentNum = [] { return GaugeUtility::GetCurrentRecoveryPoint(EventCpGaugeModel()); };
  if (gauges) gauges->Initialize(EventModel);
  ShowGauge();
}

void LiveStageConnectEvent::ShowGauge() {
  if (gauges) gauges->Show(chart.Category());
  else charismaGauge->Initialize();
}

// Told by the event, or for each card of an idol whom its episodes are about.
int32_t LiveStageConnectEvent::IdolEffect() const {
  // A buff told by the event wins, even at Eplive, and the cards are not counted then.
  if (EventModel->BuffModel) return EventModel->BuffModel->TotalEffect;
  if (EventModel->EventType != OpenEventType::Eplive) return 0;
  // Places without a card have no master and are passed over. Two fitting cards give twice
  // PercentForACard.
  auto cards = std::ranges::count_if(unit.ActiveList(), [](auto& place) { return place.Master() && place.Master()->HasPointUpBonus(0); });
  return static_cast<int32_t>(cards) * EpliveBonusCharacterMaster::PercentForACard;
}

Task<> LiveStageConnectEvent::connectStartAsync() {
  // Practice costs nothing and skips the popup, so it goes out as a normal live with cost 0 and
  // rate 1, whatever the event is.
  if (livePlayMode == LivePlayMode::Practice) {
    co_await connectLiveStart(LiveSituation::Normal, 0, 1);
    co_return;
  }
  // Tested after practice, so a legacy chart can still be practised the usual way; otherwise it
  // leaves before any boost is asked for.
  if (chart.IsLegacy()) co_return startLegacyLive();
  auto cost = static_cast<int32_t>(resourceConfig.ConsumeNum);
  auto popup = co_await PopupCreator::CreatePopupAsync<EventBoostSelectPopup>();
  EventBoostModel boost{.Kind = *kind,
    .ItemLimit = EventModel->BoostItemLimit,
    .IdolEffect = IdolEffect(),
    .PlayMode = LivePlayModeModel(chart, resourceConfig.ConsumeSituation, cost, resourceConfig.MaxConsumeRate())};
  // At TryPoint lives the text names the event's macarons as the gain; elsewhere the default of
  // EventBoostModel stays.
  if (kind->Resource == ConsumeResourceType::TryPoint && EventModel->MacaronInfo) boost.Gain = EventModel->MacaronInfo->name;
  popup->SetData(boost, resourceConfig);
  co_await popup->ShowAsync();
  // WaitDecision makes a new source each round, so an earlier answer is not read twice. A continue
  // below leaves the popup open for another choice; none ends the loop without a start.
  while (auto mode = co_await popup->WaitDecision()) {
    livePlayMode = *mode;
    // Saved ahead of both checks, so the choice is kept even if the player turns back at one of
    // them.
    popup->SaveValue(true);
    // The order matters: stock is checked, and recovery offered, only once the mode is confirmed.
    if (!co_await checkLivePlayModeConfirmPopupAsync(*mode) || !co_await HasEnoughAsync(popup)) continue;
    // Read after HasEnoughAsync, which saves again after a recovery and may change it. The cost
    // stays that of a single rate, and the two are passed separately.
    int32_t rate = popup->Coefficient();
    co_await popup->HideAsync();
    co_await connectLiveStart(kind->Situation, cost, rate);
    break;
  }
  ShowGauge();                                  // items may have been used there
}

Task<bool> LiveStageConnectEvent::HasEnoughAsync(Ref<EventBoostSelectPopup> popup) {
  // Having exactly as many as chosen is enough. Going to the shop counts as a failed try, so
  // nothing is started on the way.
  if (kind->BoostItem && Player::Instance().GetItemNum(*kind->BoostItem) < popup->ItemUseNum()) {
    co_await MoveToShopUseCase::LoadSceneAsync(RewardType::Item, static_cast<int64_t>(*kind->BoostItem), MessageID::NoItemGoShop);
    co_return false;
  }
  // One recovery may not do: with 5 of 30 and 10 gained each time it takes three rounds, 15, 25
  // and 35. Both sides are read anew, as saving may raise the need along with the stock.
  while (resourceConfig.CurrentNum() < popup->BoostedResourceNum()) {
    if (!co_await popup->RecoverAsync()) co_return false;
    popup->SaveValue(true);                     // what is always at its most may be more now
  }
  co_return true;
}

NetworkModel::ReqLiveStageStart LiveStageConnectEvent::getCommonParameter(int64_t rate) const {
  auto asked = LiveStageConnectNormal::getCommonParameter(rate);
  // Practice never opened the popup, so Session may still hold the number from an earlier live; it
  // must not be sent.
  if (kind->BoostItem && livePlayMode != LivePlayMode::Practice) asked.boost = Session::GetValue(SessionKey::MedleyBoostConsumeNum);
  if (!chart.IsMedley()) return asked;
  asked.chartId.reset();                        // the server knows which songs were drawn
  asked.difficulty = static_cast<int32_t>(chart.Difficulty());
  return asked;
}

void LiveStageConnectEvent::onConsumeResource(int64_t cost, const NetworkModel::ResLiveStageStart& reply) {
  // Practice was sent as a normal live, so its reply is handled like one paid with charisma, even
  // if the event song costs something else.
  bool isCharisma = kind->Resource == ConsumeResourceType::Charisma || livePlayMode == LivePlayMode::Practice;
  if (isCharisma) LiveStageConnectNormal::onConsumeResource(cost, reply);
  // For the event's own resources the new state comes from the reply and is not worked out from
  // the cost.
  EventDataStore::Instance().UpdateEventData(reply.eventInfo, false);
  for (auto& [item, count] : reply.userItems) Player::Instance().UpdateItem(item, count);
}

DEFINE_COMPONENT(LivePointCounter)
DEFINE_COMPONENT(EventLiveGauges)
DEFINE_COMPONENT(ItemBoostSlider)
DEFINE_COMPONENT(EventBoostSelectPopup)
DEFINE_COMPONENT(LiveStageConnectEvent)
