/*
 * Opens popups that explain one reward or announce those received. A detail request goes to the
 * hook of its kind or else to ItemDetailPopup. Popups are created, filled by Initialize or
 * InitializeAsync, and only then shown, so the layout is settled before the player sees it. The
 * use cases and the presenter wrap this order for callers.
 */
#include "RewardPopups.h"
#include "ItemMaster.h"
#include "ItemService.h"
#include "Hooks.h"
#include "foundation/Ids.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "storage/SystemConfigMaster.h"
#include "ui/popups/PopupCreator.h"

using namespace Engine;

// ---- what it is

Task<> RewardDetailPopupUseCase::ShowAsync(RewardData reward) {
  // A hook is called and not waited for, so with one this task ends as soon as the hook returns;
  // the general popup is awaited until it stands.
  if (auto& show = Hooks::showRewardDetail[reward.Type]) show(reward);
  else co_await ItemDetailPopupUseCase::ShowAsync(reward);
}

Task<> ItemDetailPopupUseCase::ShowAsync(RewardData reward) {
  // The block lives as long as this coroutine, so it spans creating the popup, loading its picture
  // and showing it.
  InputBlock block;
  auto popup = co_await PopupCreator::CreatePopupAsync<ItemDetailPopup>();
  co_await popup->InitializeAsync(reward);
  co_await popup->ShowAsync();
}

Task<> ItemDetailPopupUseCase::ShowAsync(std::string iconFileName, std::string bonusName) {
  InputBlock block;
  auto popup = co_await PopupCreator::CreatePopupAsync<ItemDetailPopup>();
  co_await popup->InitializeAsync(std::move(iconFileName), std::move(bonusName));
  co_await popup->ShowAsync();
}

static std::string_view TitleOf(RewardType type) {
  switch (type) {
    case RewardType::Episode: return "エピソード詳細";
    case RewardType::Honor: return "称号詳細";
    case RewardType::Music: return "楽曲詳細";
    case RewardType::Mail: return "メール詳細";
    case RewardType::UserPoint: return "ポイント詳細";
    case RewardType::AuraLvBonus: return "auraLv.ボーナス詳細";
    default: return "アイテム詳細";
  }
}

static std::string CommentOf(const RewardData& reward) {
  auto item = reward.ItemMaster();
  // Exp and RaidPoint have texts of their own. Other rewards without an item row take the
  // description of their kind, which may be empty, and items add how to get them after a blank
  // line when such an entry exists.
  if (reward.Type == RewardType::Exp) return MessageManager::GetMessage("ExpDetail"_text);
  if (reward.Type == RewardType::RaidPoint) return MessageManager::GetMessage("RaidPointDetail"_text);
  if (!item) return reward.GetRewardDescription();
  auto howToGet = SystemConfigMaster::GetHowToGetItemsDescriptionMaster(item->ItemId);
  return howToGet ? item->Description + "\n\n" + howToGet->Value : item->Description;
}

// Texts and visibility are set at once; the returned task covers just the picture. The expiry date
// loads separately, so a slow answer does not hold up the popup.
Task<> ItemDetailPopup::InitializeAsync(RewardData reward) {
  popupTitle->SetText(std::string(TitleOf(reward.Type)));
  itemName->SetText(reward.Name());
  itemComment->SetText(CommentOf(reward));
  int64_t count = reward.GetCurrentNum(), max = reward.GetMaxNum();
  // The number is written even when it is -1, but its counter is hidden then.
  itemCounter->SetActive(count != -1);
  playerItemNum->SetText(NumberExtension::ToCommaString(count));
  // Reaching the limit already counts as overflow: with a limit of 99, 98 has the normal colour
  // and 99 the other. A limit of -1 means none, so the normal colour stays.
  playerItemNum->SetColor(OvoColorExtension::ToColor(max == -1 || count < max ? OvoColor::TextOwnNumNormal : OvoColor::TextOwnNumOverflow));
  auto item = reward.ItemMaster();
  bool expires = item && item->ExpirationFlg == 1;
  expiration->SetActive(item);
  // Items that do not expire say so right away. For the others the text stays empty until
  // ShowExpirationAsync has the date.
  itemExpiration->SetText(expires ? "" : "なし");
  if (expires) Forget(ShowExpirationAsync(item->ItemId));

  // Exactly one of the three pictures is visible: honours have their own icon, backgrounds and
  // illustrations the wide one, and everything else the square one.
  bool isHonor = reward.Type == RewardType::Honor, isWide = reward.Type == RewardType::Background || reward.Type == RewardType::Illust;
  icon->Host().SetActive(!isWide && !isHonor);
  wideImage->Host().SetActive(isWide);
  honorIcon->Host().SetActive(isHonor);
  if (isHonor) honorIcon->SetData(HonorInfoModel(reward.Id, 0, 0));
  // The honour icon has been filled directly, so there is no loading task to hand back.
  if (isHonor) return {};
  return isWide ? wideImage->LoadingIconAsync(BackgroundMaster::GetFileName(static_cast<BackgroundId>(reward.Id)))
                : icon->LoadingIconAsync(reward.IconFileName());
}

Task<> ItemDetailPopup::InitializeAsync(std::string iconFileName, std::string bonusName) {
  popupTitle->SetText(std::string(TitleOf(RewardType::AuraLvBonus)));
  itemName->SetText("");
  itemComment->SetText(bonusName);
  // A bonus is neither owned nor expiring, so those parts are hidden along with the pictures it
  // does not use.
  expiration->SetActive(false);
  itemCounter->SetActive(false);
  wideImage->Host().SetActive(false);
  honorIcon->Host().SetActive(false);
  return icon->LoadingIconAsync(std::move(iconFileName));
}

// A member task: it ends with the popup.
Task<> ItemDetailPopup::ShowExpirationAsync(int32_t itemId) {
  int32_t time = co_await ItemExpirationCache::Instance().GetExpirationAsync(itemId);
  // A time of 0 means no known date, and the text stays empty.
  if (time) itemExpiration->SetText(TimeUtility::UnixTimeToDateString(time, DateFormatType::WithoutDayOfWeekAndSeconds));
}

// ---- received

void AcquiredRewardsPopup::Initialize(
  const std::vector<RewardData>& rewards, std::string title, std::string attention, std::function<void()> onShare) {
  // Meant to run once for each popup: scale and positions are changed relative to their present
  // values, so a second run would shift them again.
  titleText->SetText(title);
  attentionText->SetText(attention);
  constexpr size_t few = 4;
  // Counted after merging, so six rewards of one item are a single kind. Without a giftList the
  // rows are used whatever the count.
  size_t kinds = MergeAndOrderRewards(rewards).size();
  bool isFew = giftList && kinds <= few;
  rewardList->Host().SetActive(!isFew);
  if (giftList) giftList->Host().SetActive(isFew);
  // Fewer than four gifts leave room and are drawn 1.3 times as large.
  if (isFew && kinds < few) giftList->Host().SetScale(giftList->Host().Scale().x * 1.3f);
  auto& list = isFew ? *giftList : *rewardList;
  // The list moves into the space that the missing attention text leaves.
  if (attention.empty()) list.Host().SetAnchoredPosition(list.Host().AnchoredPosition() + Vec3{0, 46, 0});
  // Four rows of ItemHeight, 4 * 67, so the fifth kind is the first that makes the list scroll.
  constexpr float fourRows = 268;
  list.SetView(rewards, fourRows);
  shareButton->Host().SetActive(static_cast<bool>(onShare));
  // The OK button makes room only when the share button stands beside it.
  if (onShare) okButton->Host().SetAnchoredPosition(okButton->Host().AnchoredPosition() + Vec3{110, 0, 0});
  if (onShare) shareButton->Clicked().Subscribe(*this, std::move(onShare));
}

Task<> AcquiredRewardsPopup::ShowAndWaitHideAsync(
  std::vector<RewardData> rewards, std::string title, std::string attention, std::function<void()> onShare) {
  auto popup = co_await PopupCreator::CreatePopupAsync<AcquiredRewardsPopup>();
  popup->Initialize(rewards, std::move(title), std::move(attention), std::move(onShare));
  co_await popup->ShowAndWaitHidePopupAsync();
}

Task<> AchieveRewardPopupPresenter::ShowAchieveRewardPopup(std::vector<RewardData> rewards) {
  if (rewards.empty()) co_return;
  std::string message(MessageManager::GetRawMessage(MessageID::RewardGet));
  bool hasTicket = std::ranges::any_of(
    rewards, [](auto& reward) { return reward.Type == RewardType::Item && reward.Id == static_cast<int64_t>(ItemID::FreeAutoTicket); });
  // Notes are appended in a fixed order: the ticket warning after a blank line, then the letter
  // notice on its own line, once however many letters there are.
  if (hasTicket) message += "\n\n" + std::string(MessageManager::GetRawMessage(MessageID::WarningFreeAutoTicket));
  if (std::ranges::count(rewards, RewardType::Mail, &RewardData::Type)) message += "\n" + MessageManager::GetMessage("LetterArrived"_text);
  // The rewards are moved away here, so whatever reads them has to come before.
  co_await AcquiredRewardsPopup::ShowAndWaitHideAsync(std::move(rewards), "報酬", std::move(message));
}

DEFINE_COMPONENT(ItemDetailPopup)
DEFINE_COMPONENT(AcquiredRewardsPopup)
