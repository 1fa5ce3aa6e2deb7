/*
 * Wraps one card for a list, built either from a single owned record or from a counted stock,
 * along with flags telling whether units use it.
 */
#pragma once
// One entry of the lists in which cards are trained, sold and moved.
#include "Player.h"
#include "cards/UserCard.h"

namespace ovo::Idol {

class IdolUserCardModel {
public:
  explicit IdolUserCardModel(std::shared_ptr<IReadOnlyUserCardModel> record)
    : UserCard(std::make_shared<Card::UserCard>(record)),
      IsUseUnit(Player::Instance().IsInUnit(record->UserCardId)),
      IsUseEventUnit(Player::Instance().IsInEventUnit(record->UserCardId)) {}
  // A stock entry takes its count from the stock. Both unit flags stay false, since no unit is
  // asked here.
  explicit IdolUserCardModel(IReadOnlyUserStockCardModel& stockCard)
    : UserCard(std::make_shared<Card::UserCard>(stockCard)), OwnedNum(stockCard.OwnedNum) {}

  std::shared_ptr<Card::UserCard> UserCard;
  int64_t OwnedNum = 1;
  bool IsUseUnit = false, IsUseEventUnit = false;
  IReadOnlyUserCardModel& UserCardModel() const { return UserCard->UserCardModel(); }
};

}
