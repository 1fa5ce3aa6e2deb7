#pragma once
// The types that a card has: a main one, which potential can raise to its superior form, and sub types that it can gain.
#include "Potential.h"

struct MainTypeModel {
  explicit MainTypeModel(int64_t cardTypeId);
  CardType Type;
  std::string Name() const;
};

struct SubTypeModel {
  CardType Type;
  bool IsReleased;
};

class CardTypeModel {
public:
  // As the master row has it: nothing raised, nothing gained.
  explicit CardTypeModel(int64_t cardId);
  CardTypeModel(int64_t cardId, int64_t level, const ovo::Idol::PotentialModel* potentialModel);

  ::MainTypeModel MainTypeModel;
  std::vector<SubTypeModel> SubTypeModelList;

  float GetMatchTypeRate(LiveCardType targetType) const;       // the factor in a song that asks for this type
  bool IsOwnSameClassType(CardType type) const;
};
