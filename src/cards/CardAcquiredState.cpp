/*
 * Works out how far a card has been collected and shows it as signs, grey or not. The model asks
 * for everything once, as it is built. The view keeps a copy of the model it renders, and the
 * handlers subscribed in OnCreate read that copy, so a tap speaks of the card shown last.
 */
#include "CardAcquiredState.h"
#include "OwnedCounts.h"

namespace ovo {

// IsAcquiredEvolved reads CanEvolve, so CanEvolve must stay declared before it: members are
// initialized in the order of their declaration.
CardAcquiredStateModel::CardAcquiredStateModel(int64_t cardId)
  : IsAcquired(UserAcquiredCardModelService::IsAcquiredCard(cardId)),
    CanEvolve(EvolutionMaster::CanEvolveCard(static_cast<int32_t>(cardId))),
    IsAcquiredEvolved(CanEvolve && UserAcquiredCardModelService::IsAcquiredEvolvedCard(cardId)) {
  Idol::PotentialModel potential(CardMaster::GetByPK(cardId), true, nullptr);
  // Without such a potential both flags stay false, and the view hides the sign instead of greying
  // it.
  if (auto star = potential.StarRarityPotential()) {
    HasStarRarity = true;
    IsStarRarity = star->IsMaxCurrentPotential();
  }
}

void CardAcquiredStateView::OnCreate() {
  Explain(starRarityIconButton.Get(), &CardAcquiredStateModel::IsStarRarity, MessageID::AcquiredStarRairyCardAlert,
    MessageID::NotAcquiredStarRairyCardAlert);
  Explain(acquiredIconButton.Get(), &CardAcquiredStateModel::IsAcquired, MessageID::AcquiredCardAlert, MessageID::NotAcquiredCardAlert);
  Explain(acquiredSpecialIconButton.Get(), &CardAcquiredStateModel::IsAcquiredEvolved, MessageID::AcquiredSpecialCardAlert,
    MessageID::NotAcquiredSpecialCardAlert);
}

// The pointer to a member lets one handler serve all three signs; the flag is read at the tap, not
// here. Before the first Render a tap does nothing.
void CardAcquiredStateView::Explain(Engine::Button* button, bool CardAcquiredStateModel::* state, MessageID reached, MessageID missing) {
  if (!button) return;
  button->Clicked().Subscribe(*this, [this, button, state, reached, missing] {
    if (model) detailText->Show((*model).*state ? reached : missing, button->Host());
  });
}

void CardAcquiredStateView::Render(const CardAcquiredStateModel& newModel) {
  model = newModel;
  if (starRarityIcon) {
    starRarityIcon->Host().SetActive(model->HasStarRarity);
    starRarityIcon->SetGray(!model->IsStarRarity);
  }
  acquiredIcon->SetGray(!model->IsAcquired);
  acquiredSpecialIcon->Host().SetActive(model->CanEvolve);
  acquiredSpecialIcon->SetGray(!model->IsAcquiredEvolved);
  // An explanation still open would belong to the card shown before.
  detailText->Hide();
}

}

DEFINE_COMPONENT(ovo::CardAcquiredStateView)
