/*
 * Flattens a lottery reply into one list of rewards, stores it as JSON under a single save key,
 * and later shows it in a popup. Keep writes the record as soon as the reply is there, HaveSeen
 * deletes it, and TellAsync shows what is still stored and then deletes it too.
 */
#include "UnseenDraw.h"
#include "foundation/text/MessageManager.h"
#include "player/RewardPopups.h"
#include "storage/SaveManager.h"

struct KeptDraw {
  RECORD(KeptDraw, Engine::NoBase)
  FIELD(rewards, std::vector<NetworkModel::ResRewardData>);
  RECORD_END
};

void UnseenDraw::Keep(const NetworkModel::ResGachaLottery& reply) {
  KeptDraw draw;
  auto add = [&](RewardType type, int64_t id, int64_t num) { draw.rewards.push_back({static_cast<int64_t>(type), id, num}); };
  // A money of -1 marks a card that stays; any other value, even 0, is entered as money instead.
  for (auto& won : reply.winnings)
    if (won.money == -1) add(RewardType::Card, won.cardId, won.amount);
    else add(RewardType::Money, 0, won.money);         // let go at once
  for (auto list : {&reply.freebies, &reply.buffFreebies})
    for (auto& freebie : *list) draw.rewards.push_back({freebie.rewardType, freebie.rewardId, freebie.amount});
  for (auto& box : reply.bonusBoxInfo)
    for (auto& bonus : box.bonusList)
      if (bonus.isNew) draw.rewards.push_back({bonus.itemType, bonus.itemId, bonus.itemNum});
  SaveManager::SetString(SaveKey::UnseenDraw, Engine::Json::Stringify(draw));
  SaveManager::Save();
}

void UnseenDraw::HaveSeen() {
  SaveManager::DeleteKey(SaveKey::UnseenDraw);
  SaveManager::Save();
}

Engine::Task<> UnseenDraw::TellAsync() {
  auto kept = Engine::Json::ParseIfFits<KeptDraw>(SaveManager::GetString(SaveKey::UnseenDraw, ""));
  if (kept && !kept->rewards.empty())
    co_await AcquiredRewardsPopup::ShowAndWaitHideAsync({kept->rewards.begin(), kept->rewards.end()},
      MessageManager::GetMessage(MessageID::GachaResult), MessageManager::GetMessage("UnseenDraw"_text));
  // Comes after the wait, so if the game ends while the popup is open, the record is still there
  // at the next start.
  HaveSeen();
}
