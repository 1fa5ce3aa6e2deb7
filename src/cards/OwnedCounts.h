#pragma once
// What the player owns beside whole cards: stock cards by their number, the picture book of all cards ever acquired,
// user points, and the story layers that are open.
#include "CardGrowthMasters.h"
#include "CardMaster.h"
#include "Repository.h"
#include "foundation/text/MessageID.h"
#include "net/messages/Acquisition.h"

class CardImageModel;

namespace ovo {

// ---- stock cards

struct UserStockCardModel {
  int64_t CardId = 0;
  int64_t OwnedNum = 0;                         // may fall below 1 until the server tells the new number
  ::CardRole CardRole() const {
    auto card = CardMaster::GetByPK(CardId);
    return static_cast<::CardRole>(card ? card->Role : 0);
  }
  ::CardImageModel CardImageModel() const;
};
using IReadOnlyUserStockCardModel = const UserStockCardModel;

namespace UserStockCardModelService {
using View = std::shared_ptr<IReadOnlyUserStockCardModel>;
View GetUserStockCardModel(int64_t cardId);
std::vector<View> GetUserStockCardModelList();               // those of which there are some
std::vector<View> GetSpecifiedCardRoleUserStockCardModelList(CardRole role);
int64_t GetUserStockCardOwnedNum(int64_t cardId);
void BulkUpdateUserStockCardModelList(const std::vector<NetworkModel::UserStockCardNetworkModel>& records);
void UpdateUserStockCardModel(int64_t cardId, int64_t ownedNum);
void DecrementUserStockCardsOwnedNum(const Engine::OrderedMap<int64_t, int64_t>& decrementDataDictionary);
void ClearCache();
}

// The rows of those that a lesson can use up.
namespace StockCardUtility {
std::vector<const CardStockMaster*> GetSpecialLessonMaterialCardList(int64_t cardId);
std::vector<const CardStockMaster*> GetIdolSparkleMaterialCardList(Rarity rarity);
}

// ---- the picture book

namespace UserAcquiredCardModelService {
bool IsAcquiredCard(int64_t cardId);
bool IsAcquiredEvolvedCard(int64_t cardId);
int32_t GetUserAcquiredCardBattleLeaderSkillId(int64_t cardId);              // the chosen one, 0 for none
void BulkUpdateUserAcquiredCardModelList(const Engine::OrderedMap<int32_t, NetworkModel::UserAcquiredCardNetworkModel>& records);
void UpdateUserAcquiredCardModel(int64_t cardId, int32_t battleLeaderSkillId);
void ClearCache();
}

// ---- user points

namespace UserPointDefinition {
ENUMERATION(PointType, int32_t, G = 1, GPlus = 2, P = 3, GStar = 4, Blitz = 5)
std::string_view GetName(int64_t id);
std::string_view GetDescription(int64_t id);
std::string GetIconFileName(int64_t id);
std::string GetMiniIconFileName(int64_t id);
}

namespace UserPointRepositoryModelService {
void BulkUpdateUserPointList(const std::vector<NetworkModel::UserPointNetworkModel>& records);
void UpdateUserPoint(int64_t pointId, int64_t ownNum);
void Consume(int64_t pointId, int64_t consumeNum);
int64_t GetOwnNum(int64_t pointId);
inline int64_t GetOwnNum(UserPointDefinition::PointType type) { return GetOwnNum(static_cast<int64_t>(type)); }
void ClearCache();
}

// ---- story layers, by layer id * 100 + episode category. The story fills and reads them.

struct UserScenarioLayerRepositoryModel {
  int32_t EpisodeCategory = 0;
  int64_t LayerId = 0;
  bool IsOpened = false;
};
class UserScenarioLayersRepository : public Repository<int64_t, UserScenarioLayerRepositoryModel> {};

}
