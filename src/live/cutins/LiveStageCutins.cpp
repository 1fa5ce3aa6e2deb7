/*
 * Loads the pictures of the skill cut-ins ahead of time and shows them on request. InitializeAsync
 * fills a map by skill with name and base pictures, and Play looks the card's skill up there, puts
 * the idol's face in place and starts the animation. The cut-in with one image is handed its
 * picture ready loaded.
 */
#include "LiveStageCutins.h"
#include "device/characters/LivingIdol.h"
#include "engine/Program.h"
#include "engine/draw/Renderer.h"
#include "net/messages/Twins.h"
#include "storage/resources/ResourceManager.h"

namespace LiveStage::Main {

Task<TextureRef> LoadPictureAsync(std::string fileName, CancelToken token) {
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(std::move(fileName), {.useDummy = false}, std::move(token));
  if (auto program = Program::Current(); picture && program && !program->GetWindow().Headless()) Renderer::Get().Foresee(*picture);
  co_return picture;
}

Task<> LiveStageCutinSkill::LoadAsync(int32_t skillId, TextureRef Pictures::* picture, std::string fileName, CancelToken token) {
  auto loaded = co_await LoadPictureAsync(std::move(fileName), std::move(token));
  // The entry is looked up after the wait, and the member pointer chooses name or base, so two
  // loads fill one entry in whichever order they end.
  pictures[skillId].*picture = std::move(loaded);
}

Task<> LiveStageCutinSkill::InitializeAsync(std::vector<const CardMaster*> unit, bool isLeftCutin, CancelToken token) {
  std::vector<Task<>> loading;
  for (auto card : unit) {
    auto skill = card->LiveSkillMemberMaster();
    if (!skill || skill->SkillType() == LiveSkillType::None) continue;
    loading.push_back(LoadAsync(skill->LiveMemberSkillId, &Pictures::name, skill->GetCutinSkillNameFileName(isLeftCutin), token));
    loading.push_back(LoadAsync(skill->LiveMemberSkillId, &Pictures::base, skill->GetSkillCutinBaseFileName(), token));
  }
  return WhenAll(std::move(loading));
}

// However tall she is; the twins have room for both.
void LiveStageCutinSkill::PlaceFace(std::string_view figure, bool areTwins) {
  constexpr float height = 46;
  float scale = areTwins ? 0.58f : 1;
  auto corner = FacePositions::Find(figure.substr(0, figure.rfind('.')));
  auto& picture = character->GetTexture();
  if (!corner || !picture) return;
  auto& host = character->Host();
  // The middle of the face as a share of the picture's height, from the top. With 0.2 and a host
  // 1000 high, the face lies 300 above the centre, so y becomes 46 - 300 = -254. For the twins it
  // is 46 - 174 = -128.
  float face = (corner->y + FacePositions::MiddleOfFace.y) / static_cast<float>(picture->Height());
  host.SetScale(scale);
  host.SetAnchoredPosition(Vec2{host.AnchoredPosition().x, height - (0.5f - face) * host.Size().y * scale});
}

void LiveStageCutinSkill::Play(const CardMaster& card, TextureRef charaSprite, std::string_view figure) {
  auto skill = card.LiveSkillMemberMaster();
  auto own = skill ? pictures.find(skill->LiveMemberSkillId) : pictures.end();
  if (own == pictures.end() || !own->second.name || !own->second.base) return;
  skillName->SetTexture(own->second.name);
  skillBase->SetTexture(own->second.base);
  character->SetEnabled(charaSprite != nullptr);
  character->SetTexture(std::move(charaSprite));
  // Needs the new texture already set, since PlaceFace reads its height from the character.
  PlaceFace(figure, card.CharacterId == NetworkModel::Twins);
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
