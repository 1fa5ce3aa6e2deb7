#include "EventLive.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "live/stage/LiveStageBehavior.h"
#include "player/Player.h"
#include "player/Recovery.h"
#include "shop/MoveToShop.h"
#include "storage/SaveManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

const EventLiveKind* EventLiveKind::Find(OpenEventType event, ChartCategory category) {
  using enum OpenEventType;

  static constexpr struct {
    OpenEventType event;
    bool isOwnSong;
    EventLiveKind kind;
  } kinds[]{{Medlive, true, {LiveSituation::Medlive, ConsumeResourceType::Charisma, ItemID::MedleyPointBoost}},
    {QstLive, false, {LiveSituation::QstLiveNormalSong, ConsumeResourceType::Charisma, ItemID::QstLivePointBoost}},
    {QstLive, true, {LiveSituation::QstLiveEventSong, ConsumeResourceType::MelodicEnergy, ItemID::QstLivePointBoost}},
    {Eplive, false, {LiveSituation::Eplive, ConsumeResourceType::EpRecorder, {}}}};
  bool isOwnSong = category != ChartCategory::Normal && category != ChartCategory::Limited;
  for (auto& row : kinds)
    if (row.event == event && row.isOwnSong == isOwnSong) return &row.kind;
  return nullptr;
}

// ---- the item

static SaveManager::Key FixMaxKey(ItemID item) { return {SaveKey::BoostFixMax, std::string(NameOf(item))}; }
bool ItemBoostSlider::getInitialFixMax() const { return SaveManager::GetBool(FixMaxKey(itemId), false); }

void ItemBoostSlider::Initialize(ItemID item, int32_t limit, std::function<void(int32_t)> onUpdate) {
  itemId = item;
  auto id = static_cast<int32_t>(item);
  auto master = ItemMaster::GetByPK(id);
  itemNameText->SetText(master ? master->ItemName : std::string());
  if (master) ResourceManager::Instance().LoadTexture(*itemIcon, master->GetSmallIconFileName());
  itemNumText->SetText(Format("×{0}", Player::Instance().GetItemNum(item)));
  shopButton->Clicked().Subscribe(
    *this, [id] { Forget(MoveToShopUseCase::LoadSceneAsync(RewardType::Item, id, MessageID::ShopLeadWithItemName)); });
  BoostSliderBase::Initialize({.Cost = 1,
    .MaxCoefficient = limit,
    .GetCurrentResourceNum = [item] { return int64_t{Player::Instance().GetItemNum(item)}; },
    .OnUpdate = {onUpdate}});
}

void ItemBoostSlider::SaveValue(bool isUpdate) {
  if (isUpdate) updateValue(isNowFixMax, NowCoefficient());
  SaveManager::SetBool(FixMaxKey(itemId), isNowFixMax);
  ItemIDExtension::SaveItemUseNum(itemId, NowCoefficient());
}

// ---- the popup

void EventBoostSelectPopup::SetData(const EventBoostModel& model, const ConsumeResourceConfig& resource) {
  kind = model.Kind;
  idolEffect = model.IdolEffect;
  bool isCharisma = kind.Resource == ConsumeResourceType::Charisma;
  charismaGauge->Host().SetActive(isCharisma);
  eventCpGauge->Host().SetActive(!isCharisma);
  if (isCharisma) charismaGauge->Initialize();
  else eventCpGauge->Initialize(EventDataStore::Instance().EventType());
  consumeNameText->SetText(
    MessageManager::GetMessage(MessageID::ConsumePoint, ConsumeResourceTypeExtension::GetResourceShortName(kind.Resource)));
  idolEffectValueText->SetText(Format("＋{0}%", idolEffect));

  itemBoostSlider->Host().SetActive(kind.BoostItem.has_value());
  descriptionText->Host().SetActive(!kind.BoostItem);
  descriptionText->SetText(MessageManager::GetMessage(MessageID::BoostDescriptionForLiveEvent, resource.ResourceName, "イベントpt"));
  if (kind.BoostItem) {
    auto item = ItemMaster::GetByPK(static_cast<int32_t>(*kind.BoostItem));
    itemEffect = item ? item->Effect : 0;
    itemBoostSlider->Initialize(*kind.BoostItem, model.ItemLimit, [this](int32_t) { ShowTotal(); });
  }
  ResourceBoostSelectConfig config;
  config.Cost = static_cast<int32_t>(resource.ConsumeNum);
  config.MaxCoefficient = resource.MaxConsumeRate();
  config.GetCurrentResourceNum = resource.CurrentNum;
  config.OnUpdate = {[this](int32_t) { ShowTotal(); }};
  config.Type = kind.Resource;
  config.Situation = resource.ConsumeSituation;
  resourceBoostPanel->Initialize(config);
  ShowTotal();
  liveModeSelectPanel->SetData(model.PlayMode, [this](LivePlayMode mode) { decision.Set(mode); });
}

void EventBoostSelectPopup::ShowTotal() {
  auto total = TotalEffect(Coefficient(), idolEffect, ItemUseNum(), itemEffect);
  totalBoostValueText->SetText(Format("×{0}.{1:D2}", total / 100, total % 100));
}

void EventBoostSelectPopup::SaveValue(bool isUpdate) {
  if (kind.BoostItem) itemBoostSlider->SaveValue(isUpdate);
  resourceBoostPanel->SaveValue(isUpdate);
}

Task<bool> EventBoostSelectPopup::RecoverAsync() {
  if (kind.Resource != ConsumeResourceType::Charisma) return eventCpGauge->ShowRecoveryItemSelectPopupAsync();
  return RecoveryCharismaWithItemUseCase::SelectAndUseItemAsync([gauge = charismaGauge] {
    if (gauge) gauge->Initialize();
  });
}

Task<> EventBoostSelectPopup::HideAsync() {
  decision.Set(std::nullopt);
  return PopupBase::HideAsync();
}

// ---- the start

void LiveStageConnectEvent::Initialize(
  NetworkModel::Chart newChart, int64_t newGuestUserId, LiveResourceInfoModel newInfo, Event newEvent) {
  LiveStageConnectNormal::Initialize(std::move(newChart), newGuestUserId, newInfo, std::move(newEvent));
  kind = EventLiveKind::Find(EventModel->EventType, chart.Category());
  resourceConfig.Type = kind->Resource;
  resourceConfig.ResourceName = ConsumeResourceTypeExtension::GetResourceName(kind->Resource);
  resourceConfig.ConsumeSituation = LiveSituationExtension::ToConsumeSituation(kind->Situation);
  if (kind->Resource != ConsumeResourceType::Charisma)
    resourceConfig.CurrentNum = [] { return GaugeUtility::GetCurrentRecoveryPoint(EventCpGaugeModel()); };
  ShowGauge();
}

void LiveStageConnectEvent::ShowGauge() {
  bool isCharisma = kind->Resource == ConsumeResourceType::Charisma;
  charismaGauge->Host().SetActive(isCharisma);
  eventCpGauge->Host().SetActive(!isCharisma);
  if (isCharisma) charismaGauge->Initialize();
  else eventCpGauge->Initialize(EventModel->EventType);
}

Task<> LiveStageConnectEvent::connectStartAsync() {
  boostItemUseNum = 0;
  if (livePlayMode == LivePlayMode::Practice) {
    co_await connectLiveStart(LiveSituation::Normal, 0, 1);
    co_return;
  }
  if (chart.IsLegacy()) co_return startLegacyLive();
  int32_t cost = liveResourceInfo.ResourceNum;
  auto popup = co_await PopupCreator::CreatePopupAsync<EventBoostSelectPopup>();
  popup->SetData({.Kind = *kind,
                   .ItemLimit = EventModel->BoostItemLimit,
                   .IdolEffect = EventModel->BuffModel ? EventModel->BuffModel->TotalEffect : 0,
                   .PlayMode = LivePlayModeModel(chart, resourceConfig.ConsumeSituation, cost, resourceConfig.MaxConsumeRate())},
    resourceConfig);
  co_await popup->ShowAsync();
  while (auto mode = co_await popup->WaitDecision()) {
    livePlayMode = *mode;
    popup->SaveValue(true);
    if (!co_await checkLivePlayModeConfirmPopupAsync(*mode) || !co_await HasEnoughAsync(popup)) continue;
    boostItemUseNum = popup->ItemUseNum();
    int32_t rate = popup->Coefficient();
    co_await popup->HideAsync();
    co_await connectLiveStart(kind->Situation, cost, rate);
    break;
  }
  ShowGauge();                                  // items may have been used there
}

Task<bool> LiveStageConnectEvent::HasEnoughAsync(Ref<EventBoostSelectPopup> popup) {
  if (kind->BoostItem && Player::Instance().GetItemNum(*kind->BoostItem) < popup->ItemUseNum()) {
    co_await MoveToShopUseCase::LoadSceneAsync(RewardType::Item, static_cast<int64_t>(*kind->BoostItem), MessageID::NoItemGoShop);
    co_return false;
  }
  while (resourceConfig.CurrentNum() < popup->BoostedResourceNum()) {
    if (!co_await popup->RecoverAsync()) co_return false;
    popup->SaveValue(true);                     // what is always at its most may be more now
  }
  co_return true;
}

NetworkModel::ReqLiveStageStart LiveStageConnectEvent::getCommonParameter(int64_t rate) const {
  auto asked = LiveStageConnectNormal::getCommonParameter(rate);
  if (kind->BoostItem && livePlayMode != LivePlayMode::Practice) asked.boost = boostItemUseNum;
  return asked;
}

void LiveStageConnectEvent::onConsumeResource(int64_t cost, const NetworkModel::ResLiveStageStart& reply) {
  bool isCharisma = kind->Resource == ConsumeResourceType::Charisma || livePlayMode == LivePlayMode::Practice;
  if (isCharisma) LiveStageConnectNormal::onConsumeResource(cost, reply);
  EventDataStore::Instance().UpdateEventData(reply.eventInfo, false);
  for (auto& [item, count] : reply.userItems) Player::Instance().UpdateItem(item, count);
}

DEFINE_COMPONENT(ItemBoostSlider)
DEFINE_COMPONENT(EventBoostSelectPopup)
DEFINE_COMPONENT(LiveStageConnectEvent)
