/*
 * Sends each kind of lesson to the server and brings the player's stores in line with the reply.
 * Nothing is changed locally before the reply is there, so a request without a usable one returns
 * false and leaves cards, stock and units as they were. Cards, potential and items are taken from
 * the reply, while used stock cards are subtracted here.
 */
#include "LessonRequests.h"
#include "cards/UserCard.h"
#include "net/SceneRequest.h"
#include "net/messages/Lesson.h"
#include "player/Player.h"

namespace ovo::Network::LessonNetworkService {

using namespace NetworkModel;
using Engine::Task, Orrery::Network::FetchAsync;

// Both feed a card with stock cards.
template<class T> static Task<bool> FeedAsync(int64_t userCardId, StockCards used) {
  auto reply = co_await FetchAsync<T>({.baseUserCardId = userCardId, .useUserStockCardInfo = UserStockCardRequestParameter(used)});
  // A reply without the card counts as a failure too, and the stock is not touched.
  if (!reply || !reply->userCard) co_return false;
  UserCardModelService::UpdateUserCardModel(userCardId, *reply->userCard);
  UserStockCardModelService::DecrementUserStockCardsOwnedNum(used);
  co_return true;
}
Task<bool> ConnectGroupLessonAsync(int64_t userCardId, StockCards used) { return FeedAsync<ResLessonLevel>(userCardId, std::move(used)); }
Task<bool> ConnectSparkleLessonAsync(int64_t userCardId, StockCards used) {
  return FeedAsync<ResLessonSparkle>(userCardId, std::move(used));
}

// Her places in all units are empty now.
static void LeaveUnits(int64_t userCardId) {
  // Takes the unit by reference and empties the place itself; 0 stands for nobody, so the place
  // remains in the list.
  auto leave = [=](auto& unit) {
    for (auto& place : unit.unitCardList)
      if (place.userCardId == userCardId) place.userCardId = 0;
  };
  auto& player = Player::Instance();
  std::ranges::for_each(player.UserUnitList, leave);
  std::ranges::for_each(player.UserEventUnitList, leave);
  // A medley unit holds several teams, each with a card list of its own.
  for (auto& unit : player.UserMedleyUnitList)
    for (auto& [number, team] : unit.teamList) leave(team);
}

Task<bool> ConnectSpecialLessonAsync(int64_t userCardId, SpecialLessonPartnerModel partner) {
  ReqLessonEvolution asked{.baseUserCardId = userCardId};
  std::vector<int64_t> partners;
  // The ids are those of stock cards or of the player's own cards, depending on IsUseStockCard.
  // Amounts matter for stock cards only.
  for (auto& [id, amount] : partner.ConsumeAmountDictionary) partners.push_back(id);
  if (partner.IsUseStockCard) asked.useUserStockCardInfo = UserStockCardRequestParameter(partner.ConsumeAmountDictionary);
  else asked.useUserCardId = partners;
  auto reply = co_await FetchAsync<ResLessonEvolution>(asked);
  if (!reply || !reply->userCard) co_return false;
  if (partner.IsUseStockCard) UserStockCardModelService::DecrementUserStockCardsOwnedNum(partner.ConsumeAmountDictionary);
  else {
    // Cards given away are removed and then taken out of the units, which would otherwise still
    // name them.
    UserCardModelService::RemoveUserCards(partners);
    for (auto id : partners) LeaveUnits(id);
  }
  // Stored under the id that the reply gives for the card.
  UserCardModelService::UpdateUserCardModel(reply->userCard->userCardId, *reply->userCard);
  if (reply->acquisition) reply->acquisition->ReceiveData();
  co_return true;
}

static void ReceivePotential(const ResLessonPotential& reply) {
  PotentialModelService::UpdatePotentialModel(reply.userCardPotential);
  // The reply brings the item numbers, so the used ones are not subtracted here.
  for (auto& item : reply.userItemList) Player::Instance().UpdateItem(item.itemId, item.itemNum);
}

Task<bool> ConnectItemProduceAsync(int64_t userCardId, std::vector<PotentialGaugeConsumeInfoBase> items) {
  auto reply =
    co_await FetchAsync<ResLessonPotential>({.userCardId = userCardId, .consumeInfo = PotentialGaugeRequestParameter{std::move(items)}});
  if (reply) ReceivePotential(*reply);
  co_return reply.has_value();
}

Task<bool> ConnectStarLessonAsync(int64_t userCardId, int64_t gaugeId, int64_t partnerCardId, int64_t consumeNum) {
  auto reply = co_await FetchAsync<ResLessonPotential>(
    {.userCardId = userCardId, .consumeInfo = PotentialGaugeRequestParameter{{LessonCardConsumeInfo(gaugeId, partnerCardId, consumeNum)}}});
  if (!reply) co_return false;
  // The partner's stock is reduced by hand, unlike the items, which ReceivePotential sets from the
  // reply.
  UserStockCardModelService::DecrementUserStockCardsOwnedNum({{partnerCardId, consumeNum}});
  ReceivePotential(*reply);
  // The status is optional; without it the present one stays.
  if (reply->userStatus) Player::Instance().CopyUserStatus(*reply->userStatus);
  co_return true;
}

}
