/*
 * Loads pictures by file name and sets them on images of the layout. ImageReplacer loads when told
 * to, while PaintedSign shows itself on start, and again when its name changes, but only from a
 * file that is already there.
 */
#include "DownloadedPictures.h"
#include "foundation/ImageExtensions.h"
#include "foundation/text/Format.h"
#include "net/messages/Twins.h"
#include "storage/LocalPath.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/ResourceManager.h"

Task<> ImageReplacer::ReplaceAsync() {
  auto texture = co_await ResourceManager::Instance().LoadTextureAsync(fileName);
  Get<Image>()->SetSprite(Texture2DExtension::ToSprite(std::move(texture), {}, border));
}

Task<> ImageReplacer::ReplaceAllAsync(Ref<Component> component) {
  // All loads are started before any is awaited, so they run side by side.
  std::vector<Task<>> loading;
  for (auto replacer : component->GetAllBelow<ImageReplacer>(InactiveToo)) loading.push_back(replacer->ReplaceAsync());
  co_await WhenAll(std::move(loading));
}

std::string LittleIdolPicture(size_t characterId, std::string_view pose) {
  constexpr size_t idols = 12;
  // Wraps into 1 to 12: 13 becomes 1, 12 stays 12, and 0 becomes 12.
  if (characterId != NetworkModel::Twins) characterId = (characterId + idols - 1) % idols + 1;
  return Format("character_sd_{0:D2}_{1}.png", characterId, pose);
}

void PaintedSign::SetPicture(std::string name) {
  // The name is stored in any case; before the first showing it merely waits for OnStart.
  if (std::exchange(picture, name) != name && isShown) Forget(ShowAsync());
}

Task<> PaintedSign::ShowAsync() {
  isShown = true;
  // A copy, because SetPicture may change the field while the texture loads; the check below then
  // drops the outdated result.
  auto wanted = picture;
  using OvoSystem::Resource::LocalPath;
  bool isThere =
    LocalPath::IsInitialized() && ResourceManager::Instance().FileExists(Orrery::Crypt::Manager::ConvertToNewEncFileName(wanted));
  if (!isThere) {                              // an ornament is not worth a download of its own
    Get<RawImage>()->SetEnabled(false);        // nor does whoever was here before stand in for it
    co_return;
  }
  auto texture = co_await ResourceManager::Instance().LoadTextureAsync(wanted, {.useDummy = false});
  if (!texture || wanted != picture) co_return;
  Get<RawImage>()->SetTexture(texture);
  Get<RawImage>()->SetEnabled(true);
  if (instead) instead->SetEnabled(false);
  if (together) together->SetActive(true);
}

DEFINE_COMPONENT(ImageReplacer)
DEFINE_COMPONENT(PaintedSign)
