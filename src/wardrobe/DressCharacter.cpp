/*
 * Puts a figure together from layered pictures loaded in the background. ChangeDressAsync notes
 * the wanted dress, loads what the idol and the dress need, and swaps the layers only when it has
 * waited for all of them, so the old look stays whole until then. Wear cuts from each picture the
 * part for this idol's stance.
 */
#include "DressCharacter.h"
#include "foundation/text/Format.h"
#include "foundation/text/StringExtension.h"
#include "storage/resources/ResourceManager.h"

std::string DressCharacter::FirstName() const {
  auto row = CharacterClientMaster::GetByPK(CharacterId, IsVavada);
  return row ? row->FirstName : "";
}

std::string DressCharacter::CharacterName() const {
  auto row = Master();
  if (!row) return "";
  auto first = FirstName();
  // Puts the first name found for this idol or her twin in place of the one within the full name;
  // if either is empty, the full name stays as it is.
  return first.empty() || row->FirstName.empty() ? row->CharacterName : StringExtension::Replace(row->CharacterName, row->FirstName, first);
}

bool DressCharacter::CanWear(const LiveDressMaster& dress) const {
  auto fit = dress.FitMaster();
  return fit && std::ranges::count(fit->CharacterIds, CharacterId);
}

// A wide picture has the dress for several ways to stand. One idol after another takes the next of them, and then all again mirrored.
void DressCharacter::Wear(RawImage& layer, TextureRef picture) const {
  constexpr float figure = 400.f / 520;
  Vec2 size{static_cast<float>(picture->Width()), static_cast<float>(picture->Height())};
  // A picture of 1600 by 520 holds 4 ways. FileId 6 gives place 5: the second way, in the second
  // round, so mirrored, with a region from 0.5 back to 0.25.
  auto ways = std::max(std::lround(size.x / size.y / figure), 1l), place = std::max<long>(FileId() - 1, 0);
  float share = 1.f / static_cast<float>(ways), left = static_cast<float>(place % ways) * share;
  bool isMirrored = ways > 1 && place / ways % 2 == 1;
  layer.SetTexture(std::move(picture));
  layer.SetRegion({isMirrored ? left + share : left, 0, isMirrored ? -share : share, 1});
  layer.Host().SetSize({size.x * share, size.y});
}

Task<> DressCharacter::ChangeDressAsync(int64_t dressId) {
  DressId = dressId;
  auto load = [](std::string name) { return ResourceManager::Instance().LoadTextureAsync(name + ".png.enc", {.useDummy = false}); };
  std::vector<std::pair<Ref<RawImage>, Task<TextureRef>>> loading;
  if (CharacterId) {
    loading.emplace_back(charaLow, load(Format("character_sd_{0:D2}_low", FileId())));
    loading.emplace_back(charaHigh, load(Format("character_sd_{0:D2}_high", FileId())));
  }
  auto row = LiveDressMaster::GetByPK(dressId);
  auto dress = dressId ? Format("dress_preview_{0:D4}", dressId) : Format("dress_preview_{0:D4}_{1:D2}", 0, FileId());
  // Each bit of PreviewType stands for a layer: 5 loads layers 0 and 2.
  for (size_t layer = 0; layer < dresses.size(); ++layer)
    if (row && row->PreviewType >> layer & 1) loading.emplace_back(dresses[layer], load(Format("{0}_{1}", dress, static_cast<int>(layer))));

  std::vector<std::pair<Ref<RawImage>, TextureRef>> pictures;
  for (auto& [image, task] : loading) {
    auto picture = co_await task;
    pictures.emplace_back(image, std::move(picture));
  }
  if (DressId != dressId) co_return;             // another one was chosen meanwhile
  // If one picture fails, the dummy stands in for the whole figure.
  if (!std::ranges::all_of(pictures, [](auto& picture) { return picture.second != nullptr; }))
    pictures = {{charaLow, ResourceManager::Instance().DummySprite()->texture}};
  // The last dress may have used layers that this one lacks, so all are hidden first.
  for (auto image : {charaLow.Get(), charaHigh.Get()}) image->Host().SetActive(false);
  for (auto& layer : dresses) layer->Host().SetActive(false);
  for (auto& [image, picture] : pictures) {
    Wear(*image, std::move(picture));
    image->Host().SetActive(true);
  }
}

DEFINE_COMPONENT(DressCharacter)
