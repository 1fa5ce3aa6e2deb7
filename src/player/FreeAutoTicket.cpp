/*
 * Refuses a reward of free auto tickets that would bring the player past the item's limit and says
 * why in a popup; other rewards pass.
 */
#include "FreeAutoTicket.h"
#include "ItemMaster.h"
#include "Player.h"
#include "ui/popups/DevuPopupCreator.h"

bool ReceiveRewardUseCase::CheckReceiveFreeAutoTicket(const RewardData& reward, MessageType messageType) {
  if (reward.Type != RewardType::Item || reward.Id != static_cast<int64_t>(ItemID::FreeAutoTicket)) return true;
  auto item = ItemMaster::GetByPK(reward.Id);
  auto current = Player::Instance().GetItemNum(reward.Id);
  // Reaching the limit exactly is fine: with 8 held and a limit of 10, 2 more are taken, 3 are
  // refused whole.
  if (!item || current + reward.Num <= item->MaxNum) return true;
  auto text = messageType == MessageType::Purchased ? MessageID::ShopWarningFreeAutoTicket : MessageID::FreeAutoTicketAcquisitionCanceled;
  Engine::Forget(DevuPopupCreator::OkPopupAsync(MessageManager::GetMessage(text, current, item->MaxNum)));
  return false;
}
