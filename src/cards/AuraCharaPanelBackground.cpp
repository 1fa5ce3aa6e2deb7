/*
 * Fills the backdrop of an idol's panel from her master record: two textures by file name, and a
 * tint by her group.
 */
#include "AuraCharaPanelBackground.h"
#include "CharacterData.h"
#include "storage/resources/ResourceManager.h"

void AuraCharaPanelBackground::SetView(const CharacterMaster& master) {
  ResourceManager::Instance().LoadTexture(*backgroundName, master.GetNameBGFileName());
  ResourceManager::Instance().LoadTexture(*backgroundCharacter, master.GetBackgroundFaceFileName());
  // Only the hue changes; the opacity that the image already has is kept.
  backgroundImage->SetColor(IdolSegmentTheme::Get(master.SegmentType()).WithAlpha(backgroundImage->GetColor().a));
}

DEFINE_COMPONENT(AuraCharaPanelBackground)
