#pragma once
// Where the player's cards live: in the main roster, which is the store of owned cards, and in dormitories. A screen that
// shows dormitories makes its own DormitoryModel, which fetches the cards of each when they are first asked for.
#include "cards/UserCard.h"
#include "engine/core/Task.h"
#include "net/messages/CardBattle.h"

namespace ovo::Idol {

struct DormitoryInfoModel {
  static constexpr int64_t TamselDormitoryId = -1;             // the main roster

  DormitoryInfoModel();                                        // the main roster as it is now
  explicit DormitoryInfoModel(const NetworkModel::DormitoryInfoNetworkModel& data)
    : UserDormitoryId(data.userDormitoryId), DormitoryName(data.name), CardNum(data.cardNum), CardMaxNum(data.maxNum), Price(data.price) {}

  int64_t UserDormitoryId = TamselDormitoryId;                 // 0: not bought yet
  std::string DormitoryName;
  int64_t CardNum = 0, CardMaxNum = 0;
  int64_t Price = 0;                                           // of buying it, then of its next extension; 0: there is none

  bool IsTamsel() const { return UserDormitoryId == TamselDormitoryId; }
  bool IsBoughtDormitory() const { return UserDormitoryId > 0; }
  bool IsCardMax() const { return CardNum == CardMaxNum; }
  bool CanExtend() const { return IsTamsel() || (IsBoughtDormitory() && Price > 0); }
  bool CanMoveCard(int64_t selectedCardNum) const { return CardNum + selectedCardNum <= CardMaxNum; }
};

class DormitoryModel {
public:
  using CardList = std::vector<UserCardModelService::View>;
  explicit DormitoryModel(std::vector<DormitoryInfoModel> list) : DormitoryInfoList(std::move(list)) {}

  std::vector<DormitoryInfoModel> DormitoryInfoList;           // without the main roster
  DormitoryInfoModel* GetDormitoryInfo(int64_t userDormitoryId);
  const CardList* GetDormitoryCardList(int64_t userDormitoryId) const;       // none before they were fetched
  void UpdateDormitoryCardList(int64_t userDormitoryId, CardList list) { cards[userDormitoryId] = std::move(list); }
  // A card that was locked or turned over while it lives there.
  void UpdateCard(int64_t userDormitoryId, UserCardModelService::View card);

private:
  Engine::OrderedMap<int64_t, CardList> cards;
};

}

// What the server does for them. A call that fails has told the player and changes nothing.
namespace ovo {

namespace GetDormitoryInfoModelListUseCase {
Engine::Task<std::optional<std::vector<Idol::DormitoryInfoModel>>> GetDormitoryInfoModelListAsync();
}
namespace GetDormitoryCardListUseCase {
Engine::Task<std::optional<Idol::DormitoryModel::CardList>> GetDormitoryCardListAsync(Idol::DormitoryModel& model, int64_t userDormitoryId);
}
namespace RenameDormitoryUseCase {
Engine::Task<bool> RenameDormitoryAsync(const Idol::DormitoryInfoModel* info, std::string newName);
}

namespace BuyDormitoryUseCase {
Engine::Task<std::optional<NetworkModel::ResDormitoryAdd>> BuyDormitoryAsync(const Idol::DormitoryInfoModel& info);
void ShowBuyDormitorySuccessPopup(const Idol::DormitoryInfoModel& info);
}
// The main roster grows by an item: for that one the player is led to the shop.
namespace ExtendDormitoryUseCase {
Engine::Task<bool> ExtendAsync(Idol::DormitoryInfoModel* info);
}

namespace MoveCardsDormitoryUseCase {
inline constexpr int64_t TamselRequestDormitoryId = 0;         // the main roster, here
Engine::Task<bool> MoveCardsAsync(Idol::DormitoryModel& model, int64_t fromId, int64_t toId, Idol::DormitoryModel::CardList movingCards);
}

namespace DormitoryUtility {
// Who still lives there when these have left; none when the list could not be had.
Engine::Task<std::optional<Idol::DormitoryModel::CardList>> RemoveDormitoryCardAsync(
  Idol::DormitoryModel& model, int64_t userDormitoryId, std::vector<int64_t> removeUserCardIdList);
}

}
