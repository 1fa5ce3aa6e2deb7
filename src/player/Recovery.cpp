/*
 * Runs the refill of a gauge as a chain of awaited popups: pick an item, pick a number, confirm,
 * send the use to the server, report it. Each step returns an empty optional when it is abandoned,
 * and the loops in the callers turn that into a return to the step before. RecoveryItemConfig
 * decides throughout which gauge and which items are meant, and the popups below read the player's
 * counts when they are filled.
 */
#include "Recovery.h"
#include "ItemNumSelectPart.h"
#include "ItemService.h"
#include "Player.h"
#include "Hooks.h"
#include "cards/Hooks.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

using namespace Engine;
using MessageManager::GetMessage;
using MessageManager::GetRawMessage;

std::vector<int32_t> RecoveryItemConfig::ItemIds() const {
  auto isUsual = [](int32_t id) {
    // These ids cover more than one effect, but the check of category and effect in the loop comes
    // first. In the Recovery category they are listed even with none owned, and others only from 1
    // up; other categories list every match.
    return id == static_cast<int>(ItemID::CharismaRefill) || id == static_cast<int>(ItemID::CharismaRefillHalf) ||
      id == static_cast<int>(ItemID::LegendRecovery);
  };
  std::vector<int32_t> ids;
  for (auto& item : ItemMaster::Load())
    if (item.Is(Category, EffectType) &&
      (Category != ItemCategory::Recovery || isUsual(item.ItemId) || Player::Instance().GetItemNum(item.ItemId) > 0))
      ids.push_back(item.ItemId);
  return ids;
}

// ---- the flow

namespace SelectRecoveryItemUseCase {

static Task<std::optional<int32_t>> SelectItemAsync(RecoveryItemConfig config) {
  auto popup = co_await PopupCreator::CreatePopupAsync<ItemUseListPopup>();
  popup->SetData(config);
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

Task<std::optional<int64_t>> SelectNumAsync(RecoveryItemConfig config, int32_t itemId) {
  // Answering no to the question starts another round with the number just chosen; closing the
  // number popup leaves with nothing.
  for (int64_t num = 1;;) {
    auto item = ItemMaster::GetByPK(itemId);
    if (!item) co_return std::nullopt;
    auto question = item->ItemName;
    auto popup = co_await PopupCreator::CreatePopupAsync<ItemNumSelectPopup>();
    popup->SetData(config, *item, num);
    auto chosen = co_await popup->ShowAndWaitHidePopupAsync();
    if (!chosen) co_return std::nullopt;
    num = *chosen;                              // kept when the player wants to change it
    if (co_await DevuPopupCreator::YesNoPopupAsync(GetMessage(MessageID::SelectItemUseConfirm, question, num))) co_return num;
  }
}

Task<std::optional<Selection>> SelectItemAndNumAsync(RecoveryItemConfig config) {
  for (;;) {
    auto itemId = co_await SelectItemAsync(config);
    if (!itemId) co_return std::nullopt;
    // No number leads back to the list; only closing the list ends the loop empty-handed.
    if (auto num = co_await SelectNumAsync(config, *itemId)) co_return Selection{*itemId, *num};
  }
}

static Task<bool> UseAsync(Selection selection, std::function<void()> onRecovered) {
  using namespace ConnectUseItemUseCase;
  // An item without a row is sent as an ordinary one, and its name in the message is left empty.
  auto item = ItemMaster::GetByPK(selection.ItemId);
  bool isOfEvent = item && item->ItemCategory == static_cast<int32_t>(ItemCategory::EventItem);
  if (!co_await (isOfEvent ? ConnectUseEventItemAsync(Hooks::eventType(), selection.ItemId, selection.Num)
                           : ConnectUseItemAsync(selection.ItemId, selection.Num)))
    co_return false;
  if (onRecovered) onRecovered();
  co_await DevuPopupCreator::OkPopupAsync(GetMessage(MessageID::ItemUse, item ? item->ItemName : std::string()));
  co_return true;
}

Task<bool> SelectAndUseAsync(RecoveryItemConfig config, std::function<void()> onRecovered) {
  auto selection = co_await SelectItemAndNumAsync(config);
  // An abandoned selection stops here, before anything is sent.
  co_return selection&& co_await UseAsync(*selection, std::move(onRecovered));
}

}

namespace RecoveryCharismaWithItemUseCase {

// The coroutine takes its config by value, so the temporary made here may end before the task
// does.
Task<bool> SelectAndUseItemAsync(std::function<void()> onRecoveryPopup) {
  return SelectRecoveryItemUseCase::SelectAndUseAsync({}, std::move(onRecoveryPopup));
}

// There is no list to go back to here, so closing the number popup gives false.
Task<bool> SelectItemNumAndUseAsync(int32_t itemId) {
  using namespace SelectRecoveryItemUseCase;
  auto num = co_await SelectNumAsync({}, itemId);
  co_return num&& co_await UseAsync({itemId, *num}, {});
}

}

// ---- the list

void PopupItemNode::SetData(
  const ItemMaster& item, const std::optional<IGaugeModel>& gauge, std::function<void()> onUse, std::function<void()> onBuy) {
  int64_t count = Player::Instance().GetItemNum(item.ItemId);
  Forget(icon->LoadingIconAsync(item.GetItemFileName()));
  nameText->SetText(item.ItemName);
  descriptionText->SetText(item.Description);
  countText->SetText(Format("{0}/{1}", count, item.MaxNum));
  bool isSold = onBuy && Player::Instance().ShopLineup.IsLineup(RewardType::Item, item.ItemId);
  buyButton->Host().SetActive(isSold);
  // With none owned, an item on sale shows only the buy button, and one not on sale shows a
  // disabled use button. With 2 owned and on sale, both appear.
  useButton->Host().SetActive(!isSold || count >= 1);
  // Without a gauge, or when the item would exceed what the gauge may hold, use is disabled even
  // if items are owned.
  useButton->SetInteractable(count >= 1 && gauge && !GaugeUtility::IsRecoveryPointMaxOverflow(*gauge, item));
  useButton->Clicked().Subscribe(*this, std::move(onUse));
  if (onBuy) buyButton->Clicked().Subscribe(*this, std::move(onBuy));
}

void ItemUseListPopup::SetData(const RecoveryItemConfig& config) {
  auto gauge = GaugeUtility::CreateGaugeModel(config.Gauge());
  for (int32_t id : config.ItemIds()) {
    std::function<void()> buy;
    // Left empty when no shop is hooked in, which keeps the buy button hidden in each row.
    if (Hooks::openShop) buy = [id] { Forget(Hooks::openShop(RewardType::Item, id)); };
    Layouts::Create<PopupItemNode>("Player/RecoveryItem", rows.Get())
      ->SetData(*ItemMaster::GetByPK(id), gauge, [this, id] { setResultValue(id); }, std::move(buy));
  }
  // Each row takes 102 units of height, so 3 rows make 306.
  rows->SetHeight(102 * static_cast<float>(rows->Children().size()));
  ShowRecoveryTime(config);
}

void ItemUseListPopup::ShowRecoveryTime(const RecoveryItemConfig& config) {
  auto gauge = GaugeUtility::CreateGaugeModel(config.Gauge());
  // These cases get a fixed text about the day and no countdown.
  if (!gauge || config.Gauge() == GaugeType::Legend) {
    explanation->SetText(GetMessage(MessageID::RecoveryTimeDay, GetRawMessage(config.CpMessageId)));
    return;
  }
  std::string name(GetRawMessage(config.Gauge() == GaugeType::Charisma ? MessageID::Charisma : config.CpMessageId));
  auto minutes = static_cast<float>(gauge->RecoverySecond) / 60;
  // Name and minutes are captured by copy because the timer calls this after the method has
  // returned.
  auto show = [=, this](int64_t rest) {
    auto text = GetMessage(MessageID::RecoveryTimeMinute, name, minutes, rest / 3600 % 24, rest / 60 % 60, rest % 60);
    // At zero only the first line is kept; a text without a line break stays whole, since substr
    // then runs to the end.
    explanation->SetText(
      rest > 0 ? StringExtension::ToRed(text, RedType::OnlyLast) : text.substr(0, text.find('\n')));   // nothing to wait for
  };
  timer = std::make_unique<SimpleTimer>(GaugeUtility::GetRestRecoveryTime(gauge), show);
  timer->StartTimer();
}

// ---- how many

void ItemNumSelectPopup::SetData(const RecoveryItemConfig& config, const ItemMaster& item, int64_t initialNum) {
  // Kept for Render, which runs on each change of the number. A missing gauge is replaced by a
  // default one.
  gauge = GaugeUtility::CreateGaugeModel(config.Gauge()).value_or(IGaugeModel{});
  owned = Player::Instance().GetItemNum(item.ItemId);
  points = item.GetItemRecoveryPoint(gauge);
  explanation->SetText(
    GetMessage(MessageID::ItemUsePopupSelectItemNum, item.ItemName, GetRawMessage(config.CpMessageId), gauge.MaxOverflow));
  gaugeName->SetText(std::string(GetRawMessage(config.CpMessageId)));
  Forget(icon->LoadingIconAsync(item.GetItemFileName()));
  stepper->Initialize(initialNum, ItemRefill::GetMaxNum(gauge, points, owned), 1);
  stepper->OnValueChanged().Subscribe(*this, [this](int64_t num) { Render(num); });
  // Fills in the figures for the starting number, without relying on the stepper to report it as a
  // change.
  Render(initialNum);
  okButton->Clicked().Subscribe(*this, [this] { setResultValue(stepper->Value()); });
}

void ItemNumSelectPopup::Render(int64_t num) {
  auto show = [this](Text& text, int64_t value) {
    text.SetText(std::to_string(value));
    // A value equal to MaxNum still has the default color; only one above it is marked.
    text.SetColor(value > gauge.MaxNum ? overflowColor : defaultColor);
  };
  int64_t now = GaugeUtility::GetCurrentRecoveryPoint(gauge);
  beforeNum->SetText(std::to_string(owned));
  afterNum->SetText(std::to_string(owned - num));
  show(*beforeGauge, now);
  // With 5 owned, 2 chosen and 10 points each, the count goes from 5 to 3 and the gauge is worked
  // out for 20 more points.
  show(*afterGauge, ItemRefill::GetPointAfter(gauge, num * points));
}

DEFINE_COMPONENT(PopupItemNode)
DEFINE_COMPONENT(ItemUseListPopup)
DEFINE_COMPONENT(ItemNumSelectPopup)
