/*
 * Shows the bonuses an idol has from her aura level and her ornaments, and opens the rewards of
 * her levels or the ornament scene. Render sets whom the panel is for and fills the parts that
 * depend on the model, while the numbers come from updateDisplay, which can run again alone when
 * her ornaments change.
 */
#include "AuraStatusPanel.h"
#include "AuraLevelRewardPopup.h"
#include "CharacterSelectScene.h"
#include "Hooks.h"
#include "foundation/SceneManager.h"

using Character::CharacterRepository;

void AuraStatusPanel::OnCreate() {
  // The id is read at the tap, so this one subscription serves whichever idol was rendered last.
  auraLevelRewardButton->Clicked().Subscribe(*this, [this] { Forget(AuraLevelRewardPopup::ShowAndWaitHideAsync(characterId)); });
  ornamentButton->Clicked().Subscribe(*this, [this] {
    auto category = CharacterUtility::GetIdolSegmentCategory(characterId);
    SceneManager::Instance().LoadScene(Scene::Ornament, std::make_shared<CharacterSelectLoadParameter>(category));
  });
}

void AuraStatusPanel::Render(Character::IReadOnlyCharacterModel& character, bool canMoveScene) {
  characterId = character.CharacterId;
  auto segment = character.SegmentMaster();
  levelView->Host().SetActive(character.HasAuraStatus());
  if (character.HasAuraStatus()) levelView->Render(character, character.Master()->SegmentType(), character.IsLock);
  if (segment) levelName->SetText(segment->AuraLevelName);
  ornamentButton->Host().SetActive(Scenes::Exists(NameOf(Scene::Ornament)));
  ornamentButton->SetInteractable(canMoveScene);
  slots->SetActive(static_cast<bool>(Hooks::showOrnamentSlots));
  Hooks::showOrnamentSlots(*slots, characterId, [panel = Ref<AuraStatusPanel>(this)] {
    if (!panel) return;
    // The numbers are renewed before listeners hear of the change, so they find the panel already
    // up to date.
    panel->updateDisplay();
    panel->OnUpdateOrnaments.Publish();
  });
  updateDisplay();
}

void AuraStatusPanel::updateDisplay() {
  // Looks the idol up afresh by id instead of keeping the model given to Render. If the repository
  // has none, the old numbers stay.
  auto idol = CharacterRepository::Instance().Get(characterId);
  if (!idol) return;
  auraAtkText->Render(idol->AuraLevelBonusAtk);
  auraHpText->Render(idol->AuraLevelBonusHp);
  ornamentAtkText->Render(idol->OrnamentBonusAtk);
  ornamentHpText->Render(idol->OrnamentBonusHp);
  totalAtkText->Render(idol->AtkBonus());
  totalHpText->Render(idol->HpBonus());
}

DEFINE_COMPONENT(AuraStatusPanel)
