#pragma once
// One entry of the lists in which cards are trained, sold and moved.
#include "Player.h"
#include "cards/UserCard.h"

namespace ovo::Idol {

class IdolUserCardModel {
public:
  explicit IdolUserCardModel(std::shared_ptr<IReadOnlyUserCardModel> record) : UserCard(std::make_shared<Card::UserCard>(record)) {
    auto& player = Player::Instance();
    IsUseUnit = IsAmong(player.GetUnitCards());
    IsUseEventUnit = IsAmong(player.GetEventUnitCards()) || IsAmong(player.GetMedleyUnitCards());
  }
  explicit IdolUserCardModel(IReadOnlyUserStockCardModel& stockCard)
    : UserCard(std::make_shared<Card::UserCard>(stockCard)), OwnedNum(stockCard.OwnedNum) {}

  std::shared_ptr<Card::UserCard> UserCard;
  int64_t OwnedNum = 1;
  bool IsUseUnit = false, IsUseEventUnit = false;
  IReadOnlyUserCardModel& UserCardModel() const { return UserCard->UserCardModel(); }

private:
  bool IsAmong(const Player::UnitCards& places) const {
    return std::ranges::any_of(places, [this](auto& place) { return place.userCardId == UserCard->UserCardId(); });
  }
};

}
