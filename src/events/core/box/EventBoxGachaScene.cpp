#include "EventBoxGachaScene.h"
#include "cards/detail/CardDetailPopup.h"
#include "device/pages/WebView.h"
#include "device/sound/SoundManager.h"
#include "events/core/EventBoxGachaLoadParameter.h"
#include "foundation/Hook.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/RichTextExtension.h"
#include "foundation/text/StringExtension.h"
#include "net/SceneRequest.h"
#include "player/RewardPopups.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Event {

using MessageManager::GetMessage;
using namespace NetworkModel;

// ---- the one that everybody hopes for

void ResetTargetView::OnStart() {
  detailButton->Clicked().Subscribe(*this, [this] { Forget(RewardDetailPopupUseCase::ShowAsync(shown)); });
}

void ResetTargetView::Render(RewardData target) {
  shown = target;
  targetName->SetText(target.Num < 2 ? target.Name() : Format("{0}×{1}", target.Name(), target.Num));
  auto master = target.Type == RewardType::Card ? target.CardMaster() : nullptr;
  bool isHonor = target.Type == RewardType::Honor, isPicture = target.Type == RewardType::Background || target.Type == RewardType::Illust;
  frame->Host().SetActive(master != nullptr);
  honorIcon->Host().SetActive(isHonor);
  illustImage->Host().SetActive(isPicture);
  otherItemIcon->Host().SetActive(!master && !isHonor && !isPicture);
  if (master) RenderCard(*master);
  else if (isHonor) honorIcon->SetData(HonorInfoModel(target.Id, 0, 0));
  else if (isPicture)
    ResourceManager::Instance().LoadTexture(*illustImage, BackgroundMaster::GetFileName(static_cast<BackgroundId>(target.Id)));
  else otherItemIcon->SetData(target);
}

void ResetTargetView::RenderCard(const CardMaster& master) {
  auto rarity = static_cast<Rarity>(master.RarityId);
  auto color = frameColors[std::min(static_cast<size_t>(rarity), frameColors.size() - 1)];
  frame->SetColor(color);
  reflect->SetActive(rarity > Rarity::SilverS);
  particle->SetActive(CardRarityExtention::IsPlatinumColor(rarity) || CardRarityExtention::IsBirthdayColor(rarity));
  Forget(card->LoadAndRenderAsync(CardImageModel(&master, {}, {}, false)));
}

// ---- what can be drawn at once

void EventBoxGachaButtonGroupView::OnStart() {
  for (size_t i = 0; i < buttons.size(); ++i)
    buttons[i]->Clicked().Subscribe(*this, [this, i] { Forget(EventBoxGachaUseCase::PlayGachaAsync(box, RequestTimes[i])); });
}

void EventBoxGachaButtonGroupView::Render(const EventBoxModel& newBox) {
  box = newBox;
  RichTextExtension::SetText(*price, box.BoxDetail.unitPrice, {.hasComma = true});
  ResourceManager::Instance().LoadTexture(*eventPointIcon, box.Points().IconName());
  for (auto& button : buttons) button->SetInteractable(box.CanDraw());
}

void EventBoxInfoView::OnStart() {
  webViewButton->Clicked().Subscribe(*this, [this] { WebViewOpener::Open(url, ""); });
}

void EventBoxInfoView::Render(const EventBoxModel& box) {
  url = box.BoxDetail.url;
  webViewButton->Host().SetActive(!url.empty());
  ResourceManager::Instance().LoadTexture(*banner, box.BoxDetail.banner);
  buttonGroupView->Render(box);
}

// ---- the box

// "EventBoxGacha,Raid,1024": the box of that event.
AT_START {
  ServerCallbackAnalyzer::RegisterScene(Scene::EventBoxGacha, 0, [](ServerCallbackParameter& pieces) {
    auto type = StringExtension::ToEnum<OpenEventType>(pieces.Dequeue());
    return std::make_shared<EventBoxGachaLoadParameter>(type, pieces.dequeueInt());
  });
}

Task<> EventBoxGachaScene::LoadAsync() {
  auto given = SceneManager::Instance().LoadParameter<EventBoxGachaLoadParameter>();
  if (!given) throw std::runtime_error("a box was opened without its event");
  auto reply = co_await Ask<ResEventBoxMain>({.eventId = given->EventId});
  box = {.EventType = given->EventType, .EventId = given->EventId, .BgmName = reply.eventTopBgm};
  box.Update(reply);
  resetButton->Clicked().Subscribe(*this, [this] { Forget(ResetAsync()); });
  eventTopReturner->Initialize(static_cast<int32_t>(box.EventId), box.EventType);
  Render();
}

void EventBoxGachaScene::Render() {
  auto& detail = box.BoxDetail;
  infoView->Render(box);
  consumableEventPoint->Render(box.Points());
  targetView->Host().SetActive(detail.marked.has_value());
  if (detail.marked) targetView->Render(RewardData(*detail.marked));
  loopCount->SetText(std::to_string(detail.loop));
  boxNum->SetText(Format("{0}/{1}", detail.currentStock, detail.maxStock));
  endTime->SetText(GetMessage(
    "EventPointsEnd"_text, TimeUtility::UnixTimeToDateString(detail.endTime, DateFormatType::WithoutYearAndSecondsAndZeroPadding)));
  boxGauge->Set(detail.maxStock > 0 ? static_cast<float>(detail.currentStock) / static_cast<float>(detail.maxStock) : 0);
  resetButton->SetInteractable(detail.canReset);
}

Task<> EventBoxGachaScene::ResetAsync() {
  auto reply = co_await EventBoxGachaUseCase::StartResetConnectionAsync(box.EventId);
  if (!reply) co_return;
  box.Update(*reply);
  Render();
  co_await DevuPopupCreator::OkPopupAsync(MessageID::EventGachaResetResult, GetMessage(MessageID::ButtonLabelConfirm));
}

// ---- what was drawn

static RewardData RewardOf(const BoxRewardNetworkModel& reward) { return {reward.rewardType, reward.rewardId, reward.rewardNum}; }

void EventGachaResultIcon::SetData(const BoxRewardNetworkModel& reward, bool isMarked) {
  rewardIcon->SetData(RewardOf(reward));
  featuredMark->SetActive(isMarked);
  soldMark->SetActive(RewardOf(reward).Type == RewardType::Card && reward.money != NotSold);
}

Task<> EventBoxGachaResultScene::LoadAsync() {
  param = SceneManager::Instance().LoadParameter<EventBoxResultLoadParameter>();
  if (!param) throw std::runtime_error("nothing has been drawn from the box");
  auto& box = param->Box;
  MakeIcons();
  resourceOwnNumPresenter->Render(box.Points());
  eventTopReturner->Initialize(static_cast<int32_t>(box.EventId), box.EventType);
  repurchaseButton->SetInteractable(param->Res.eventBoxDetail.has_value());
  repurchaseButton->Clicked().Subscribe(*this, [this] { Forget(RepurchaseAsync(param->Box)); });
  boxResetButton->SetInteractable(param->Res.eventBoxDetail && box.BoxDetail.canReset);
  boxResetButton->Clicked().Subscribe(*this, [this] { Forget(ResetAsync()); });
  return {};
}

// Up to three rows; more of them scroll to the side. The featured ones come first, and one of them stands beside them.
void EventBoxGachaResultScene::MakeIcons() {
  constexpr int rows = 3, columns = 8, columnsBesideTarget = 5;
  auto& target = param->Res.getMarked;
  auto rewards = param->Res.getRewardList;
  auto isMarked = [&](auto& reward) { return target && reward.rewardType == target->rewardType && reward.rewardId == target->rewardId; };
  std::ranges::stable_partition(rewards, isMarked);
  for (auto& reward : rewards) {
    auto icon = iconBase->Host().Clone(&itemContainer->Host())->Get<EventGachaResultIcon>();
    icon->Host().SetActive(true);
    icon->SetData(reward, isMarked(reward));
  }
  targetPlace->SetActive(target.has_value());
  if (target) targetView->Render({target->rewardType, target->rewardId, target->rewardNum});

  int count = static_cast<int>(rewards.size()), most = target ? columnsBesideTarget : columns;
  bool canScroll = count > rows * most;
  int rowsNeeded = canScroll ? rows : std::max((count + most - 1) / most, 1),
      inRow = canScroll ? most : (count + rowsNeeded - 1) / rowsNeeded;
  itemContainer->constraint = GridConstraint::FixedRows;
  itemContainer->constraintCount = rowsNeeded;
  auto& list = scrollRect->Host();
  list.SetSize({static_cast<float>(inRow) * (itemContainer->cellSize.x + itemContainer->spacing.x), list.Size().y});
  scrollRect->SetEnabled(canScroll);
  arrowLeft->SetActive(false);
  arrowRight->SetActive(canScroll);
  scrollRect->onValueChanged.Add(*this, [this](Vec2 place) {
    arrowLeft->SetActive(place.x > 0.01f);
    arrowRight->SetActive(place.x < 0.99f);
  });
}

// ---- ways on

Task<> EventBoxGachaResultScene::RepurchaseAsync(EventBoxModel box) {
  auto popup = co_await PopupCreator::CreatePopupAsync<EventGachaRepurchasePopup>();
  popup->Initialize(box);
  co_await popup->ShowAsync();
}

Task<> EventBoxGachaResultScene::ResetAsync() {
  auto box = param->Box;
  if (!co_await EventBoxGachaUseCase::StartResetConnectionAsync(box.EventId)) co_return;
  co_await DevuPopupCreator::OkPopupAsync(MessageID::EventGachaResetResult, GetMessage(MessageID::ButtonLabelConfirm));
  SceneManager::Instance().BackTo(Scene::EventBoxGacha, std::make_shared<EventBoxGachaLoadParameter>(box.EventType, box.EventId));
}

// The featured card by herself, all of them, and that the box is full again.
Task<> EventBoxGachaResultScene::RevealAsync(std::shared_ptr<EventBoxResultLoadParameter> param) {
  auto noNews = std::move(param->NoNews);
  auto& reply = param->Res;
  PlaySE(SE::ItemProduceGetSkill);
  if (auto& target = reply.getMarked; target && target->rewardType == static_cast<int64_t>(RewardType::Card)) {
    auto drawn = std::ranges::find_if(
      reply.getRewardList, [&](auto& reward) { return reward.rewardType == target->rewardType && reward.rewardId == target->rewardId; });
    if (auto card = CardMaster::GetOrDefault(target->rewardId))
      co_await Popup::CardDetailPopup::ShowAndWaitHideAsync({{*card, true, drawn != reply.getRewardList.end() && drawn->newFlg}});
  }
  // Who was sold at once has become money.
  std::vector<RewardData> rewards;
  int64_t money = 0;
  for (auto& reward : reply.getRewardList)
    if (reward.money == EventGachaResultIcon::NotSold) rewards.push_back(RewardOf(reward));
    else money += reward.money;
  if (money) rewards.emplace_back(RewardType::Money, 0, money);
  if (rewards.empty()) co_return;
  auto attention = GetMessage(MessageID::EventGachaPopupAttention);
  if (money) attention = GetMessage("EventBoxSold"_text, NumberExtension::ToCommaString(money)) + "\n" + attention;
  co_await AcquiredRewardsPopup::ShowAndWaitHideAsync(rewards, GetMessage(MessageID::EventGachaResultPopupTitle), attention);
  if (auto& box = reply.eventBoxDetail; box && box->currentStock == box->maxStock)
    co_await DevuPopupCreator::OkPopupAsync(MessageID::EventGachaAutoReset, GetMessage(MessageID::ButtonLabelConfirm));
}

}

DEFINE_COMPONENT(ovo::Event::ResetTargetView)
DEFINE_COMPONENT(ovo::Event::EventBoxGachaButtonGroupView)
DEFINE_COMPONENT(ovo::Event::EventBoxInfoView)
DEFINE_COMPONENT(ovo::Event::EventBoxGachaScene)
DEFINE_COMPONENT(ovo::Event::EventGachaResultIcon)
DEFINE_COMPONENT(ovo::Event::EventGachaRepurchasePopup)
DEFINE_COMPONENT(ovo::Event::EventBoxGachaResultScene)
