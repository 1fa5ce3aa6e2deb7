#include "StandingIdol.h"
#include "foundation/text/Format.h"
#include "storage/resources/ResourceManager.h"

void StandingIdol::OnStart() {
  if (character && shown.empty()) Show(Format("adv_chara_{0:D3}_03.png", character));  // dressed for the stage, in her own way to stand
}

void StandingIdol::Show(const CardMaster* card) {
  character = card ? card->CharacterId : 0;
  Show(card ? card->GetStandUpIllustFileName() : std::string());
}

void StandingIdol::Show(const Card::UserCard* card) {
  auto master = card ? card->CardMaster() : nullptr;
  character = master ? master->CharacterId : 0;
  Show(master ? card->CardImageModel().StandUpFileName() : std::string());
}

void StandingIdol::Show(std::string file) {
  if (file == shown) return;
  shown = file;
  if (plate) ColorPlate();
  if (file.empty()) Get<RawImage>()->SetEnabled(false);
  else Forget(ShowAsync(std::move(file)));
}

void StandingIdol::ColorPlate() {
  auto look = CharacterClientMaster::GetByPK(character, 0);
  if (!look) return;
  auto color = look->GetBirthdayGachaColorPair().MainColor;
  plate->SetColor({(1 + color.r) / 2, (1 + color.g) / 2, (1 + color.b) / 2});
  plate->SetEndColor(color);
}

Task<> StandingIdol::ShowAsync(std::string file) {
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(file, 1, true, false);
  if (!picture || file != shown) co_return;
  Get<RawImage>()->SetEnabled(true);
  Get<LivingIdol>()->SetPicture(std::move(picture), file, character);
}

DEFINE_COMPONENT(StandingIdol)
