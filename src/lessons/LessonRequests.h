#pragma once
// What the server does for each kind of lesson. Afterwards the stores have the trained card, and what it cost is gone. False: it
// did not take place, the player knows why, and nothing has changed.
#include "engine/core/OrderedMap.h"
#include "engine/core/Task.h"
#include "net/messages/Card.h"

// One partner, or so many stock cards in her place.
struct SpecialLessonPartnerModel {
  Engine::OrderedMap<int64_t, int64_t> ConsumeAmountDictionary;              // by user card id, or by stock card
  int64_t CardId = 0;
  bool IsUseStockCard = false;
  int64_t ConsumeAmount() const { return ConsumeAmountDictionary.begin()->second; }
};

namespace ovo::Network::LessonNetworkService {

using StockCards = Engine::OrderedMap<int64_t, int64_t>;       // counts, by card id
Engine::Task<bool> ConnectGroupLessonAsync(int64_t userCardId, StockCards used);
Engine::Task<bool> ConnectSparkleLessonAsync(int64_t userCardId, StockCards used);
Engine::Task<bool> ConnectSpecialLessonAsync(int64_t userCardId, SpecialLessonPartnerModel partner);
Engine::Task<bool> ConnectItemProduceAsync(int64_t userCardId, std::vector<NetworkModel::PotentialGaugeConsumeInfoBase> items);
Engine::Task<bool> ConnectStarLessonAsync(int64_t userCardId, int64_t gaugeId, int64_t partnerCardId, int64_t consumeNum);

}
