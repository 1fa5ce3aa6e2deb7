#pragma once
// The small square by which a card is known in every list: face, type, rarity and, where wanted, level.
//
//   <use template="Card/Icon" name="Leader"/>
//   co_await icon->SetDataAsync(userCard, true);              // or without waiting: icon->SetData(…)
//
// Filled again while its picture still loads, it shows the last card.
#include "CardTypeIcon.h"
#include "UserCard.h"
#include "engine/scene/text/Text.h"

class RarityMark : public Engine::Component {
  DECLARE_COMPONENT(RarityMark, Component)
  FIELD(plate, Engine::Ref<Engine::Panel>);
  FIELD(label, Engine::Ref<Engine::Text>);
  FIELD(star, Engine::Ref<Engine::Object>);     // of a card that became a star
  FIELD(metal, Engine::OptionalRef<Engine::Panel>);   // around the card
  RECORD_END
public:
  void SetRarity(Rarity rarity, bool isStarRarity);
};

class CardIconLevel : public Engine::Component {
  DECLARE_COMPONENT(CardIconLevel, Component)
  FIELD(levelText, Engine::Ref<Engine::Text>);
  FIELD(plate, Engine::Ref<Engine::Panel>);
  RECORD_END
public:
  void SetData(const Card::UserCard* userCard);
  void Clear() { SetData(nullptr); }
};

class CardIcon : public Engine::Component {
  DECLARE_COMPONENT(CardIcon, Component)
  FIELD(image, Engine::Ref<Engine::RawImage>);
  FIELD(noCard, Engine::Ref<Engine::Object>);   // seen while there is no card
  FIELD(rarity, Engine::Ref<RarityMark>);
  FIELD(cardTypeIcon, Engine::Ref<CardTypeIcon>);
  FIELD(cardTypeFrame, Engine::Ref<CardTypeFrame>);
  FIELD(cardIconLevel, Engine::OptionalRef<CardIconLevel>);
  FIELD(body, Engine::Ref<Engine::CanvasGroup>);
  FIELD(shade, Engine::Ref<Engine::Object>);
  RECORD_END
public:
  using UserCard = std::shared_ptr<const Card::UserCard>;
  // A card known only by its row.
  Engine::Task<> SetDataAsync(const CardMaster* card, Engine::CancelToken token = {});
  // Another player's, as it is at its highest level.
  Engine::Task<> SetDataAsync(const CardMaster* card, const ovo::Idol::PotentialModel& potential, std::optional<int64_t> surfaceCardId = {},
    bool shouldViewStarRarity = false, Engine::CancelToken token = {});
  Engine::Task<> SetDataAsync(const CardImageModel& image, const CardTypeModel& type, Engine::CancelToken token = {});
  Engine::Task<> SetDataAsync(UserCard userCard, bool withLevel = false, Engine::CancelToken token = {});
  template<class... Args> void SetData(Args&&... args) { Engine::Forget(SetDataAsync(std::forward<Args>(args)...)); }

  void Clear();
  void SetGrayColor() { SetGray(true); }        // not available
  void SetDefaultColor() { SetGray(false); }

private:
  Engine::Task<> DrawAsync(CardType frameType, Rarity shownRarity, std::string faceFileName, bool isStarRarity, Engine::CancelToken token);
  void SetGray(bool isGray);
  int request = 0;
};
