/*
 * Draws rewards as a picture, a picture with its number, a row, or a list of rows. The larger
 * views hand the reward down to RewardIcon, which shows either a card or an item picture and sets
 * what a tap does. Pictures load asynchronously, so an icon may be given another reward while the
 * last one is still loading.
 */
#include "RewardIcon.h"
#include "RewardPopups.h"
#include "foundation/text/NumberExtension.h"
#include "storage/resources/ResourceManager.h"

using namespace Engine;

Task<> ItemIcon::LoadingIconAsync(std::string iconFileName) {
  // Each call takes a new number, and after the wait only the latest may set its picture. If call
  // 1 finishes after call 2 has begun, 1 no longer equals 2 and its texture is dropped.
  int mine = ++request;
  image->SetTexture(nullptr);
  image->SetOpacity(0);
  auto texture = co_await ResourceManager::Instance().LoadTextureAsync(std::move(iconFileName));
  if (mine != request) co_return;
  image->SetTexture(std::move(texture));
  image->SetOpacity(1);
}

Task<> RewardIcon::SetDataAsync(RewardData data, std::function<void()> onDetail) {
  // Until the picture stands, a tap would tell of the reward before.
  if (iconDetailButton) {
    // The reward is captured by copy, since the tap may come long after this call has returned.
    if (!onDetail) onDetail = [data] { Forget(RewardDetailPopupUseCase::ShowAsync(data)); };
    detail = iconDetailButton->Clicked().Subscribe(std::move(onDetail));
  }
  bool isCard = data.Type == RewardType::Card;
  itemIcon->Host().SetActive(!isCard);
  cardIcon->Host().SetActive(isCard);
  // This is no coroutine: the tap and the visible icon are set at once, and the caller gets the
  // loading task of the chosen icon to wait for.
  return isCard ? cardIcon->SetDataAsync(data.CardMaster()) : itemIcon->LoadingIconAsync(data.IconFileName());
}

void RewardIcon::SetGrayOut(bool isGray) {
  // Both icons are coloured, also the hidden one, so the shade holds when the next reward switches
  // between card and item.
  if (isGray) {
    itemIcon->SetGrayColor();
    cardIcon->SetGrayColor();
  } else {
    itemIcon->SetDefaultColor();
    cardIcon->SetDefaultColor();
  }
}

void RewardIconWithAmount::SetData(const RewardData& data, bool hasComma) {
  rewardIcon->SetData(data);
  amountText->SetText(NumberExtension::ToAmountString(data.Num, hasComma));
}

void RewardItemView::SetData(const RewardData& data, std::string_view description) {
  rewardIcon->SetData(data);
  rewardName->SetText(data.Name() + std::string(description));
  amountText->SetText(NumberExtension::ToAmountString(data.Num));
}

void Popup::RewardItemList::SetView(const std::vector<RewardData>& rewards, float maxHeight) {
  rows->DestroyChildren();
  auto shown = MergeAndOrderRewards(rewards);
  for (auto& reward : shown) Layouts::Create<RewardItemView>(itemBase.name, rows.Get())->SetData(reward);
  if (!scrollRect) return;
  // The height follows the merged rows. With the default limit of 230, 3 rows take 201 and stand
  // still, while 4 would take 268 and scroll within 230. A list with a scrollRect must have a
  // frame too.
  float height = ItemHeight * static_cast<float>(shown.size());
  rows->SetHeight(height);
  frame->Host().SetHeight(std::min(height, maxHeight));
  frame->Set(frame->minimum, {frame->minimum.x, std::min(height, maxHeight)});
  scrollRect->SetEnabled(height > maxHeight);
  scrollRect->verticalBar->Host().SetActive(height > maxHeight);
}

DEFINE_COMPONENT(ItemIcon)
DEFINE_COMPONENT(RewardIcon)
DEFINE_COMPONENT(RewardIconWithAmount)
DEFINE_COMPONENT(RewardItemView)
DEFINE_COMPONENT(Popup::RewardItemList)
