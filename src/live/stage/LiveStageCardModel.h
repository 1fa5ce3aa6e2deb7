/*
 * Gathers the cards of a live while it is constructed and then serves them by place, as a map from
 * card to surface card, and as a list for dialogs. Both filling constructors go through
 * AddSurface, so the map and the dialog list grow together.
 */
#pragma once
// The cards of a live: those of the unit, and those whose pictures and lines appear.
#include "cards/UserCard.h"
#include <unordered_map>

class LiveStageCardModel {
public:
  using Cards = std::vector<std::shared_ptr<Card::UserCard>>;
  using SurfaceMap = std::unordered_map<int32_t, int32_t>;

  LiveStageCardModel() = default;
  LiveStageCardModel(const Cards& unit, const Cards& guestLeaders) {
    for (auto& card : unit) {
      auto master = card ? card->CardMaster() : nullptr;
      // Also pushed when null, so that an index stays the place in the unit.
      UnitCardMasterList.push_back(master);
      if (master) AddSurface(master->CardId, static_cast<int32_t>(card->CardImageModel().SurfaceCardId()));
    }
    // Guests join the dialogs without an entry in the map, so they do not change what
    // GetSurfaceCardId answers.
    for (auto& card : guestLeaders)
      if (card) AddDialog(static_cast<int32_t>(card->CardImageModel().SurfaceCardId()));
  }
  // For a replay.
  LiveStageCardModel(std::vector<const CardMaster*> unit, const std::vector<std::pair<int32_t, int32_t>>& surfaces)
    : UnitCardMasterList(std::move(unit)) {
    for (auto& [card, surface] : surfaces) AddSurface(card, surface);
  }

  std::vector<const CardMaster*> UnitCardMasterList;        // none where a place is empty
  std::vector<const CardMaster*> DialogCardMasterList;
  const SurfaceMap& CardIdToSurfaceCardIdMap() const { return cardIdToSurfaceCardIdMap; }
  int32_t GetSurfaceCardId(int32_t cardId) const {
    auto found = cardIdToSurfaceCardIdMap.find(cardId);
    return found == cardIdToSurfaceCardIdMap.end() ? 0 : found->second;
  }

private:
  void AddSurface(int32_t cardId, int32_t surface) {
    // emplace refuses a card that is already there: its first surface stays, and no second dialog
    // entry is added for it.
    if (cardIdToSurfaceCardIdMap.emplace(cardId, surface).second) AddDialog(surface);
  }
  void AddDialog(int32_t surface) {
    if (auto master = CardMaster::GetByPK(surface)) DialogCardMasterList.push_back(master);
  }
  SurfaceMap cardIdToSurfaceCardIdMap;
};
