// What was drawn from an event's box.
#include "EventBoxViews.h"
#include "cards/detail/CardDetailPopup.h"
#include "engine/scene/ui/Groups.h"
#include "engine/scene/ui/ScrollView.h"
#include "events/core/EventBoxGachaLoadParameter.h"
#include "events/core/top/EventTopReturner.h"
#include "foundation/SceneManager.h"
#include "foundation/Sounds.h"
#include "foundation/text/NumberExtension.h"
#include "player/RewardPopups.h"
#include "shop/ResourceOwnNumPresenter.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Event {

using MessageManager::GetMessage;
using namespace NetworkModel;

// One drawn prize in the grid, copied from a template for each reward.
class EventGachaResultIcon : public Engine::Component {
  COMPONENT(EventGachaResultIcon, Engine::Component)
  FIELD(rewardIcon, Ref<RewardIconWithAmount>);
  FIELD(featuredMark, Ref<Object>);
  FIELD(soldMark, Ref<Object>);
  RECORD_END
public:
  // The value of reward.money for a prize that was kept. Zero is not the same: it counts as sold,
  // for nothing.
  static constexpr int64_t NotSold = -1;
  void SetData(const NetworkModel::BoxRewardNetworkModel& reward, bool isMarked);
};

// Holds the same info view as the box's main screen, draw buttons included, so the next draw can
// start from the result.
class EventGachaRepurchasePopup : public PopupBase<EventGachaRepurchasePopup> {
  COMPONENT(EventGachaRepurchasePopup, PopupBase<EventGachaRepurchasePopup>)
  FIELD(eventBoxGachaPanel, Ref<EventBoxInfoView>);
  RECORD_END
public:
  void Initialize(const EventBoxModel& box) { eventBoxGachaPanel->Render(box); }
};

// LoadAsync takes the parameter and lays out the icons; OnEntered then starts the popups that
// present the prizes.
class EventBoxGachaResultScene : public SceneBase {
  COMPONENT(EventBoxGachaResultScene, SceneBase)
  FIELD(itemContainer, Ref<GridLayout>);
  FIELD(iconBase, Ref<EventGachaResultIcon>);
  FIELD(scrollRect, Ref<ScrollView>);
  FIELD(arrowLeft, Ref<Object>);
  FIELD(arrowRight, Ref<Object>);
  FIELD(targetView, Ref<ResetTargetView>);
  FIELD(targetPlace, Ref<Object>);              // beside the list
  FIELD(resourceOwnNumPresenter, Ref<ovo::Component::ResourceOwnNumPresenter>);
  FIELD(repurchaseButton, Ref<Button>);
  FIELD(boxResetButton, Ref<Button>);
  FIELD(eventTopReturner, Ref<EventTopReturner>);
  RECORD_END

protected:
  Task<> LoadAsync() override;
  // Passes the shared pointer along, so the popups keep their data even if the scene goes away
  // meanwhile.
  void OnEntered() override { Forget(RevealAsync(param)); }
  // Reads param unchecked, so it may be asked only after LoadAsync has set it.
  std::optional<std::string> bgmByName() const override { return param->Box.BgmName; }
  bool hasCover() const override { return true; }

private:
  void MakeIcons();
  Task<> ResetAsync();
  // Both static ones work on what they are given and do not touch the scene, which may be replaced
  // while they wait.
  static Task<> RepurchaseAsync(EventBoxModel box);
  static Task<> RevealAsync(std::shared_ptr<EventBoxResultLoadParameter> param);
  std::shared_ptr<EventBoxResultLoadParameter> param;
};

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
  // Needs param, as the icons come from its reply.
  MakeIcons();
  resourceOwnNumPresenter->Render(box.Points());
  eventTopReturner->Initialize(static_cast<int32_t>(box.EventId), box.EventType);
  // When the reply has no detail, Update has left the one from before the draw in Box. Its stock
  // is then out of date, so neither buying nor resetting is offered.
  repurchaseButton->SetInteractable(param->Res.eventBoxDetail.has_value());
  repurchaseButton->Clicked().Subscribe(*this, [this] { Forget(RepurchaseAsync(param->Box)); });
  boxResetButton->SetInteractable(param->Res.eventBoxDetail && box.BoxDetail.canReset);
  boxResetButton->Clicked().Subscribe(*this, [this] { Forget(ResetAsync()); });
  // Nothing here waits, so this is a plain function returning a Task. The exception above
  // therefore reaches the caller at the call itself.
  return {};
}

// Up to three rows; more of them scroll to the side. The featured ones come first, and one of them stands beside them.
void EventBoxGachaResultScene::MakeIcons() {
  constexpr int rows = 3, columns = 8, columnsBesideTarget = 5;
  auto& target = param->Res.getMarked;
  // A copy, so that sorting leaves the reply as it came for RevealAsync.
  auto rewards = param->Res.getRewardList;
  // Type and id decide, not the number: the same item in another amount is marked too.
  auto isMarked = [&](auto& reward) { return target && reward.rewardType == target->rewardType && reward.rewardId == target->rewardId; };
  // Stable, so within both groups the order of the reply remains.
  std::ranges::stable_partition(rewards, isMarked);
  for (auto& reward : rewards) {
    auto icon = iconBase->Host().Clone(&itemContainer->Host())->Get<EventGachaResultIcon>();
    // Switched on explicitly, so the template itself can stay hidden.
    icon->Host().SetActive(true);
    icon->SetData(reward, isMarked(reward));
  }
  targetPlace->SetActive(target.has_value());
  if (target) targetView->Render({target->rewardType, target->rewardId, target->rewardNum});

  // Without a target, 10 prizes fit: (10 + 7) / 8 gives 2 rows, and (10 + 1) / 2 gives 5 in each.
  // With a target 15 is the limit, so 16 scroll in 3 rows with 5 columns in view. No prizes still
  // give one row, which keeps the last division from dividing by zero.
  int count = static_cast<int>(rewards.size()), most = target ? columnsBesideTarget : columns;
  bool canScroll = count > rows * most;
  int rowsNeeded = canScroll ? rows : std::max((count + most - 1) / most, 1),
      inRow = canScroll ? most : (count + rowsNeeded - 1) / rowsNeeded;
  // With the rows fixed, further prizes add columns, which is what the sideways scrolling needs.
  itemContainer->constraint = GridConstraint::FixedRows;
  itemContainer->constraintCount = rowsNeeded;
  auto& list = scrollRect->Host();
  // Only the width follows the columns in view: 5 cells of 100 with a spacing of 10 make 550. The
  // height stays as it is.
  list.SetSize({static_cast<float>(inRow) * (itemContainer->cellSize.x + itemContainer->spacing.x), list.Size().y});
  scrollRect->SetEnabled(canScroll);
  // The list begins at its left end, so at first there is nothing to go back to.
  arrowLeft->SetActive(false);
  arrowRight->SetActive(canScroll);
  // The small margins let an arrow vanish near the end, as a scrolled position need not hit 0 or 1
  // exactly; at 0.995 the right one is already gone.
  scrollRect->onValueChanged.Add(*this, [this](Vec2 place) {
    arrowLeft->SetActive(place.x > 0.01f);
    arrowRight->SetActive(place.x < 0.99f);
  });
}

// ---- ways on

Task<> EventBoxGachaResultScene::RepurchaseAsync(EventBoxModel box) {
  // Ends once the popup is shown and does not wait for it to close; from there on the popup's own
  // buttons lead further.
  auto popup = co_await PopupCreator::CreatePopupAsync<EventGachaRepurchasePopup>();
  popup->Initialize(box);
  co_await popup->ShowAsync();
}

Task<> EventBoxGachaResultScene::ResetAsync() {
  // Copied before the first wait; nothing after it touches the scene's members.
  auto box = param->Box;
  if (!co_await EventBoxGachaUseCase::StartResetConnectionAsync(box.EventId)) co_return;
  co_await DevuPopupCreator::OkPopupAsync(MessageID::EventGachaResetResult, GetMessage(MessageID::ButtonLabelConfirm));
  // Only type and id go back, because the box scene asks the server for the new contents itself.
  SceneManager::Instance().BackTo(Scene::EventBoxGacha, std::make_shared<EventBoxGachaLoadParameter>(box.EventType, box.EventId));
}

// The featured card by herself, all of them, and that the box is full again.
Task<> EventBoxGachaResultScene::RevealAsync(std::shared_ptr<EventBoxResultLoadParameter> param) {
  // Taken into a local, so the pause ends with this coroutine, whichever way it returns, and not
  // only when the parameter is released.
  auto noNews = std::move(param->NoNews);
  auto& reply = param->Res;
  PlaySE(SE::ItemProduceGetSkill);
  if (auto& target = reply.getMarked; target && target->rewardType == static_cast<int64_t>(RewardType::Card)) {
    // Looks for the prize only to learn whether it is new; if it is not among the rewards, it
    // counts as not new.
    auto drawn = std::ranges::find_if(
      reply.getRewardList, [&](auto& reward) { return reward.rewardType == target->rewardType && reward.rewardId == target->rewardId; });
    bool isNew = drawn != reply.getRewardList.end() && drawn->newFlg;
    // Without an acquisition the list is empty, so the search fails and the master's card is shown
    // instead of the player's own.
    auto come = reply.acquisition ? reply.acquisition->userCardList : std::vector<NetworkModel::UserCardNetworkModel>();
    auto own = std::ranges::find(come, target->rewardId, &NetworkModel::UserCardNetworkModel::cardId);
    if (own != come.end()) co_await Popup::CardDetailPopup::ShowAndWaitHideAsync({{std::make_shared<Card::UserCard>(*own), isNew}});
    else if (auto card = CardMaster::GetOrDefault(target->rewardId))               // sold at once, or sent
      co_await Popup::CardDetailPopup::ShowAndWaitHideAsync({{*card, true, isNew}});
  }
  // Who was sold at once has become money.
  std::vector<RewardData> rewards;
  // Three cards with money -1, 300 and 200 become one listed card and a single money row of 500.
  int64_t money = 0;
  for (auto& reward : reply.getRewardList)
    if (reward.money == EventGachaResultIcon::NotSold) rewards.push_back(RewardOf(reward));
    else money += reward.money;
  if (money) rewards.emplace_back(RewardType::Money, 0, money);
  // With nothing to list, the message about a full box is left out too.
  if (rewards.empty()) co_return;
  auto attention = GetMessage(MessageID::EventGachaPopupAttention);
  if (money) attention = GetMessage("EventBoxSold"_text, NumberExtension::ToCommaString(money)) + "\n" + attention;
  co_await AcquiredRewardsPopup::ShowAndWaitHideAsync(rewards, GetMessage(MessageID::EventGachaResultPopupTitle), attention);
  // A draw takes prizes out, so a full stock afterwards means that the box has been filled again.
  if (auto& box = reply.eventBoxDetail; box && box->currentStock == box->maxStock)
    co_await DevuPopupCreator::OkPopupAsync(MessageID::EventGachaAutoReset, GetMessage(MessageID::ButtonLabelConfirm));
}

}
