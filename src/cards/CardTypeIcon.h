#pragma once
// What tells a card's type: a round sign, and the colour of the frame around its face.
#include "CardTypeModel.h"
#include "engine/core/Task.h"
#include "engine/scene/graphics/Image.h"
#include "ui/skin/Icon.h"

// One type's sign. Superior types have a golden ring.
class CardTypeMark : public Engine::Component {
  DECLARE_COMPONENT(CardTypeMark, Component)
  FIELD(disc, Engine::Ref<Engine::Panel>);
  FIELD(sign, Engine::Ref<Icon>);
  RECORD_END
public:
  void SetType(CardType type);                  // None: nothing is seen
  void SetAlpha(float alpha);
};

class CardTypeFrame : public Engine::Component {
  DECLARE_COMPONENT(CardTypeFrame, Component)
  FIELD(panel, Engine::Ref<Engine::Panel>);
  RECORD_END
public:
  void SetCardType(CardType type);
};

// The main type; released sub types take turns with it.
class CardTypeIcon : public Engine::Component {
  DECLARE_COMPONENT(CardTypeIcon, Component)
  FIELD(mainType, Engine::Ref<CardTypeMark>);
  FIELD(subTypes, std::vector<Engine::Ref<CardTypeMark>>);
  FIELD(cardTypeIconFadeDuration, float) = 1.5f;               // seconds
  FIELD(cardTypeIconFadeIntervalMs, int) = 2000;
  FIELD(waitTimeBeforeFadeMs, int) = 3000;
  RECORD_END
public:
  void SetCardMainType(CardType type);
  void SetCardType(const CardTypeModel& model);

private:
  Engine::Task<> TakeTurns(std::vector<CardTypeMark*> marks);
  Engine::Task<> turns;                         // ends with the next type that is set
};
