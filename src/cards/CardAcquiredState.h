#pragma once
// How far the player's picture book has come with a card, and the three signs that tell it:
//
//   <use template="Card/AcquiredState" name="Acquired"/>
//   view->Render(ovo::CardAcquiredStateModel(cardId));
#include "Potential.h"
#include "ui/widgets/ClearMessage.h"
#include "ui/widgets/HighlightButton.h"

namespace ovo {

struct CardAcquiredStateModel {
  explicit CardAcquiredStateModel(int64_t cardId);
  bool IsAcquired, CanEvolve, IsAcquiredEvolved, HasStarRarity = false, IsStarRarity = false;
};

// What has not been reached yet is grey; a tap says what a sign means.
class CardAcquiredStateView : public Engine::Component {
  DECLARE_COMPONENT(CardAcquiredStateView, Component)
  FIELD(starRarityIcon, Engine::OptionalRef<GrayImageSetter>);
  FIELD(starRarityIconButton, Engine::OptionalRef<Engine::Button>);
  FIELD(acquiredIcon, Engine::Ref<GrayImageSetter>);
  FIELD(acquiredIconButton, Engine::Ref<Engine::Button>);
  FIELD(acquiredSpecialIcon, Engine::Ref<GrayImageSetter>);
  FIELD(acquiredSpecialIconButton, Engine::Ref<Engine::Button>);
  FIELD(detailText, Engine::Ref<TextAlert>);
  RECORD_END
public:
  void OnCreate() override;
  void Render(const CardAcquiredStateModel& newModel);

private:
  void Explain(Engine::Button* button, bool CardAcquiredStateModel::* state, MessageID reached, MessageID missing);
  std::optional<CardAcquiredStateModel> model;
};

}
