/*
 * Steps through the pages of a battle result and works the buttons beneath them. The buttons send
 * commands to the callback given at the start, the transition model moves its index by such
 * commands, and the buttons shown follow from where that index stands.
 */
#include "BattleResultPhase.h"
#include "foundation/SceneManager.h"

std::vector<BattleResultUiType> BattleResultTransitionModel::Read(const std::vector<BattleResultUiType>& told) {
  std::vector<BattleResultUiType> types;
  // Keeps the first of each type in the order told: A, None, B, A becomes A, B. Types without a
  // name are dropped too.
  for (auto type : told)
    if (type != BattleResultUiType::None && !NameOf(type).empty() && !std::ranges::count(types, type)) types.push_back(type);
  return types;
}

void BattleResultTransitionModel::ChangeTransition(BattleResultUiTypeChangeCommand command) {
  using enum BattleResultUiTypeChangeCommand;
  // At either end the command does nothing, so the index stays within the list.
  if (command == GoNext && !IsCurrentLastTransition()) ++index;
  if (command == GoBack && !IsCurrentFirstTransition()) --index;
  // For an empty list, size minus 1 would wrap round to a huge index.
  if (command == AllSkip && !list.empty()) index = list.size() - 1;
}

void BattleResultFrontBase::Initialize(std::shared_ptr<BattleLoadParameter> newBattle, std::function<void(Command)> onCommand) {
  battle = std::move(newBattle);
  underButtons->Host().SetActive(false);
  mypageButton->Clicked().Subscribe(*this, [this] { LeadHome(); });
  // These three buttons may be missing from a layout, so each is tested before use. Every
  // subscription keeps its own copy of the callback.
  for (auto& [button, command] : {std::pair(&okButton, Command::GoNext), {&backButton, Command::GoBack}, {&skipButton, Command::AllSkip}})
    if (*button) (*button)->Clicked().Subscribe(*this, [onCommand, command] { onCommand(command); });
}
void BattleResultFrontBase::LeadHome() { SceneManager::Instance().LoadScene(Scene::Home); }

void BattleResultFrontBase::ShowUnderButtons(const BattleResultTransitionModel& transition) {
  bool isFirst = transition.IsCurrentFirstTransition(), isLast = transition.IsCurrentLastTransition();
  underButtons->Host().SetActive(true);
  // Undoes what HideUnderButtonsAsync leaves behind, alpha 0 and no input.
  underButtons->SetAlpha(1);
  underButtons->SetInteractable(true);
  Show(mypageButton, isLast);
  if (okButton) Show(okButton, !isLast);
  if (skipButton) Show(skipButton, !isLast);
  if (backButton) Show(backButton, !isFirst);
  ShowButtons(transition);
}

Task<> BattleResultFrontBase::HideUnderButtonsAsync() {
  // Input goes off before the fade, so a tap during it cannot send another command.
  underButtons->SetInteractable(false);
  co_await Tween::Alpha(*underButtons, 0, 0.07f);
  underButtons->Host().SetActive(false);
}
