/*
 * Shows the standing picture of a character and fits place, facing, feeling and the plate's colour
 * to it. All ways of showing lead to the one that takes a file name, which notes it in shown and
 * starts ShowAsync. Loading takes time, so the name is compared with shown again before anything
 * is changed, and a picture that is no longer wanted is dropped. LivingIdol gets the finished
 * picture and the feeling.
 */
#include "StandingIdol.h"
#include "cards/CharacterMaster.h"
#include "engine/draw/Renderer.h"
#include "foundation/text/Format.h"
#include "storage/resources/ResourceManager.h"

void StandingIdol::OnStart() {
  // A picture asked for before the start takes precedence.
  if (character && shown.empty()) Show(Format("adv_chara_{0:D3}_03-guide.png", character), character);  // dressed for the stage
}

void StandingIdol::Show(const CardMaster* card) {
  if (card) Show(card->GetStandUpIllustFileName(), card->CharacterId);
  else Show({}, 0);
}

void StandingIdol::Show(const Card::UserCard* card) {
  auto master = card ? card->CardMaster() : nullptr;
  if (master) Show(card->CardImageModel().StandUpFileName(), master->CharacterId);
  else Show({}, 0);
}

void StandingIdol::Show(std::string file, int32_t newCharacter) {
  character = newCharacter;
  if (file == shown) return;
  // Marks the latest request, not what is already on the screen; an empty name thereby also
  // cancels a load that is under way.
  shown = file;
  shape = {};
  if (plate) ColorPlate();
  if (file.empty()) Get<RawImage>()->SetEnabled(false);
  else Forget(ShowAsync(std::move(file)));
}

void StandingIdol::Feel(IdolFeeling newFeeling) {
  // Kept here as well, because ShowAsync hands it on again with each new picture.
  feeling = newFeeling;
  Get<LivingIdol>()->Feel(feeling);
}

void StandingIdol::ColorPlate() {
  auto look = CharacterClientMaster::GetByPK(character, 0);
  if (!look) return;
  auto color = look->GetBirthdayGachaColorPair().MainColor;
  // Halfway to white: a channel of 0.4 becomes 0.7, and the end colour keeps the 0.4.
  plate->SetColor({(1 + color.r) / 2, (1 + color.g) / 2, (1 + color.b) / 2});
  plate->SetEndColor(color);
}

Task<> StandingIdol::ShowAsync(std::string file) {
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(file, {.useDummy = false});
  if (!picture) co_return;
  // Done before the picture is enabled, so she does not jump once visible. A faceAt of zero means
  // that she stays where the layout has her.
  if (faceAt != Vec2{}) co_await PlaceFaceAsync(file, {static_cast<float>(picture->Width()), static_cast<float>(picture->Height())});
  if (file != shown) co_return;
  if (isTurnable) TurnAround(*picture);
  Get<RawImage>()->SetEnabled(true);
  auto idol = Get<LivingIdol>();
  idol->SetPicture(std::move(picture), file, character);
  idol->Feel(feeling);
  if (plate) idol->StandIn(nullptr);           // that is where she is
}

// Raised arms reach further from the middle of her than anything else beside her head.
void StandingIdol::TurnAround(const Texture& picture) {
  // Rows count from the top of a 48 by 48 copy: all from 4 down give the middle, but only 4 to 23
  // give the reach to either side.
  constexpr int size = 48, top = 4, shoulders = 24;
  RenderTexture small(size, size);
  Renderer::Get().Blit(picture, small);
  shape = Renderer::Get().Read(small);
  int left = size, right = 0;
  float middle = 0, weight = 0;
  for (int y = top; y < size; ++y)             // what is read back begins below
    for (int x = 0; x < size; ++x) {
      if (shape.At(x, size - 1 - y)[3] < 128) continue;
      middle += static_cast<float>(x);
      ++weight;
      if (y >= shoulders) continue;
      left = std::min(left, x);
      right = std::max(right, x);
    }
  middle /= std::max(weight, 1.f);
  // With middle 22, left 8 and right 40 the reach is 18 against 14, so she is mirrored and the
  // longer side comes to lie on the left.
  bool reachesRight = static_cast<float>(right) - middle > middle - static_cast<float>(left);
  Host().SetScale({reachesRight ? -1.f : 1.f, 1, 1});
}

// Idols are of many heights, and some lean.
Task<> StandingIdol::PlaceFaceAsync(std::string file, Vec2 pictureSize) {
  auto name = file.substr(0, file.rfind('.'));
  if (!FacePositions::Find(name)) co_await FacePositions::LoadAsync();
  auto corner = FacePositions::Find(name);
  if (!corner || file != shown) co_return;
  Vec2 face = *corner + FacePositions::MiddleOfFace, size = Host().Size(), pivot = Host().Pivot();
  // Moves her so that the face lands on faceAt. Face positions count from above, hence the 1 - y:
  // at a fifth of the height, with pivot 0.5 and size 1000, the face is 300 above the pivot, and
  // she goes down by that much.
  Host().SetAnchoredPosition(faceAt - Vec2{(face.x / pictureSize.x - pivot.x) * size.x, (1 - face.y / pictureSize.y - pivot.y) * size.y});
}

std::vector<Rect> StandingIdol::Faces() const {
  std::vector<Rect> faces;
  auto picture = Get<RawImage>()->GetTexture();
  if (!picture) return faces;
  auto name = shown.substr(0, shown.rfind('.'));
  auto width = static_cast<float>(picture->Width()), height = static_cast<float>(picture->Height());
  // The results are parts of the picture, counted from its lower left corner: with height 1000 and
  // a corner at y 200, the lower edge is 1 - (200 + 144) / 1000 = 0.656.
  auto& skin = FacePositions::Skin;
  for (auto whose : {"", "_2"})
    if (auto corner = FacePositions::Find(name + whose))
      faces.push_back({(corner->x + skin.x) / width, 1 - (corner->y + skin.Top()) / height, skin.width / width, skin.height / height});
  return faces;
}

DEFINE_COMPONENT(StandingIdol)
