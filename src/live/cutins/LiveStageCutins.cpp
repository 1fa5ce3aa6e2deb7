#include "LiveStageCutins.h"
#include "storage/resources/ResourceManager.h"

namespace LiveStage::Main {

Task<> LiveStageCutinSkill::LoadAsync(Pictures LiveStageCutinSkill::*pictures, std::string key, std::string fileName, CancelToken token) {
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(std::move(fileName), 1, true, false, std::move(token));
  (this->*pictures)[key] = std::move(picture);
}

Task<> LiveStageCutinSkill::InitializeAsync(std::vector<const CardMaster*> unit, bool isLeftCutin, CancelToken token) {
  std::vector<Task<>> loading;
  for (auto card : unit) {
    auto skill = card->LiveSkillMemberMaster();
    if (!skill || skill->SkillType() == LiveSkillType::None) continue;
    auto key = skill->GetSkillTypeString();
    loading.push_back(LoadAsync(&LiveStageCutinSkill::names, key, skill->GetCutinSkillNameFileName(isLeftCutin), token));
    loading.push_back(LoadAsync(&LiveStageCutinSkill::bases, key, skill->GetSkillCutinBaseFileName(), token));
  }
  return WhenAll(std::move(loading));
}

void LiveStageCutinSkill::Play(const CardMaster& card, TextureRef charaSprite) {
  auto skill = card.LiveSkillMemberMaster();
  if (!skill) return;
  auto name = names[skill->GetSkillTypeString()], base = bases[skill->GetSkillTypeString()];
  if (!name || !base) return;
  skillName->SetTexture(std::move(name));
  skillBase->SetTexture(std::move(base));
  character->SetEnabled(charaSprite != nullptr);
  character->SetTexture(std::move(charaSprite));
  animation->Play();
}

void LiveStageCutinOneImage::Play(TextureRef sprite) {
  image->SetEnabled(sprite != nullptr);
  image->SetTexture(std::move(sprite));
  animation->Play();
}

}

DEFINE_COMPONENT(LiveStage::Main::LiveStageCutinSkill)
DEFINE_COMPONENT(LiveStage::Main::LiveStageCutinOneImage)
