/*
 * Puts a skeleton together from a main file, files of parts and, if named, a file of motions.
 * CreateFromResource adds the shared events to the main text, has all sheets packed into one
 * texture with one merged atlas, and parses the main file and the parts against that atlas. The
 * parts' pictures then go into a skin of their own. A missing sheet, main file or part ends the
 * work before the skeleton component is touched, while missing events or motions are passed over.
 */
#include "SkeletonAnimationManager.h"
#include "foundation/Hooks.h"
#include "storage/resources/ResourceManager.h"

// ---- regions

void AtlasRegionExtension::ShiftData(AtlasRegion& region, const PackedRect& place, int textureWidth) {
  // The page may have been packed at another size than its atlas gives: a page of 1024 packed 512
  // wide has fx 0.5, so x 200 becomes place.x + 100. The lower bound of 1 keeps a page without a
  // size from dividing by zero.
  float fx = static_cast<float>(place.width) / static_cast<float>(std::max(region.pageWidth, 1));
  float fy = static_cast<float>(place.height) / static_cast<float>(std::max(region.pageHeight, 1));
  region.x = static_cast<int>(static_cast<float>(place.x) + fx * static_cast<float>(region.x));
  // Places count from below and regions from above. In a texture of 2048, a page of height 1024 at
  // place y 0 begins 2048 - 0 - 1024 = 1024 down. The texture is square, so its width serves as
  // its height.
  region.y = static_cast<int>(static_cast<float>(textureWidth - place.y - place.height) + fy * static_cast<float>(region.y));
  region.width = static_cast<int>(fx * static_cast<float>(region.width));
  region.height = static_cast<int>(fy * static_cast<float>(region.height));
  region.page = 0;
  region.pageWidth = region.pageHeight = textureWidth;
  region.UpdateCoordinates();
}

void AtlasRegionExtension::ReplaceData(AtlasRegion& region, const AtlasRegion& data) {
  // The name is taken out first because the assignment overwrites it, and the merged atlas is
  // still searched by it for later parts.
  auto name = std::move(region.name);
  region = data;
  region.name = std::move(name);
}

// ---- files

static std::string WithoutExtension(const std::string& name) { return name.substr(0, name.rfind('.')); }

Task<std::optional<SkeletonAnimationManager::Sheet>> SkeletonAnimationManager::LoadSheetAsync(std::string name) {
  auto& resources = ResourceManager::Instance();
  auto text = co_await resources.LoadTextAsync(name + std::string(AtlasFileExt));
  auto atlas = text ? Atlas::Parse(*text) : std::nullopt;
  if (!atlas || atlas->pages.empty()) co_return std::nullopt;
  // Pixels must stay readable for the packing, and a dummy is refused so that a missing picture
  // counts as a failure.
  auto texture = co_await resources.LoadTextureAsync(
    WithoutExtension(atlas->pages.front().name) + std::string(EncExt), {.makeNoLongerReadable = false, .useDummy = false});
  if (!texture || !texture->Pixels()) co_return std::nullopt;
  co_return Sheet{std::move(*atlas), std::move(texture)};
}

Task<std::shared_ptr<Atlas>> SkeletonAnimationManager::CreateMixedAtlasAsync(std::string skeletonName, std::vector<std::string> partNames) {
  std::vector<Sheet> sheets;
  // The skeleton's own sheet has to be first: it gives the merged atlas its regions and the
  // packing its first size.
  partNames.insert(partNames.begin(), skeletonName);
  for (auto& name : partNames) {
    auto sheet = co_await LoadSheetAsync(name);
    if (!sheet) co_return nullptr;
    sheets.push_back(std::move(*sheet));
  }
  std::vector<const Picture*> pictures;
  for (auto& sheet : sheets) pictures.push_back(sheet.texture->Pixels());
  std::vector<PackedRect> places;
  std::optional<Picture> whole;
  // Doubles the side until everything fits: a first sheet of 1024 tries 1024, 2048, 4096 and 8192,
  // then gives up.
  for (int side = std::max(sheets.front().texture->Width(), sheets.front().texture->Height()); !whole && side <= 8192; side *= 2)
    whole = PackPictures(pictures, side, places);
  if (!whole) co_return nullptr;

  auto mixed = std::make_shared<Atlas>(sheets.front().atlas);
  for (size_t i = 0; i < sheets.size(); ++i) {
    auto& regions = i == 0 ? mixed->regions : sheets[i].atlas.regions;
    for (auto& region : regions) AtlasRegionExtension::ShiftData(region, places[i], whole->width);
    // Regions are copied only after their shift, so they already point into the common texture. A
    // name that the first sheet lacks is dropped, and where two parts have the same name the later
    // one wins.
    if (i > 0)
      for (auto& region : regions)
        if (auto base = mixed->Find(region.name)) AtlasRegionExtension::ReplaceData(*base, region);
  }
  auto texture = std::make_shared<Texture>(std::move(*whole), skeletonName);
  texture->DropPixels();
  // The one page matches the page index 0 that ShiftData gave every region.
  mixed->pages = {{skeletonName, texture->Width(), texture->Height(), texture}};
  co_return mixed;
}

Task<std::shared_ptr<const Json>> SkeletonAnimationManager::LoadMotionsAsync(std::string fileName) {
  // Failed loads are not remembered, so the next call tries the file again.
  if (auto known = animationCache.find(fileName); known != animationCache.end()) co_return known->second;
  auto text = co_await ResourceManager::Instance().LoadTextAsync(fileName);
  auto motions = text ? Json::ParseAny(*text) : std::nullopt;
  if (!motions || !motions->IsMap()) co_return nullptr;
  co_return animationCache[fileName] = std::make_shared<const Json>(std::move(*motions));
}

// ---- an idol

// What motions may tell of is the same for all idols, and stands in a file of its own.
static Task<> AddSharedEventsAsync(std::string* skeleton) {
  auto events = co_await ResourceManager::Instance().LoadTextAsync(std::string(SkeletonAnimationManager::EventName));
  // Goes in right behind the first brace, so {"bones":...} becomes {"events":...,"bones":...}. The
  // comma at the end needs at least one entry to follow it.
  if (events) skeleton->insert(skeleton->find('{') + 1, "\"events\":" + *events + ",");
}

static void AddPart(Skin& skin, const SkeletonData& whole, const SkeletonData& part, const Json& json) {
  std::string skinName(SkeletonAnimationManager::DefaultSkinName);
  // The JSON serves only to list slots and names; the pictures themselves come from the parsed
  // part. Slots are matched by name and stored under the whole skeleton's number, and those that
  // it does not have are skipped.
  for (auto& [slot, pictures] : json["skins"][skinName].Entries()) {
    int number = whole.FindSlot(slot);
    if (number < 0) continue;
    for (auto& [name, unused] : pictures.Entries())
      if (auto picture = part.FindPicture(skinName + "/" + slot + "/" + name)) skin.Add(number, name, std::move(picture));
  }
}

Task<bool> SkeletonAnimationManager::CreateFromResource(
  Ref<SkeletonAnimation> skeleton, std::string skeletonName, std::vector<std::string> partNames, float scale, std::string motionFileName) {
  auto& resources = ResourceManager::Instance();
  auto text = co_await resources.LoadTextAsync(skeletonName + std::string(JsonFileExt));
  std::shared_ptr<Atlas> atlas;
  if (text) {
    co_await AddSharedEventsAsync(&*text);
    atlas = co_await CreateMixedAtlasAsync(skeletonName, partNames);
  }
  // A scale of 120 becomes 1.2 here. The parts below must use the same scale and atlas to fit the
  // bones.
  auto data = atlas ? SkeletonData::Parse(*text, atlas, scale * UnitScale) : nullptr;
  if (!data) co_return false;
  if (!motionFileName.empty())
    if (auto motions = co_await LoadMotionsAsync(motionFileName)) data->AddAnimations(*motions);

  auto skin = std::make_shared<Skin>("CustomSkin");
  for (auto& name : partNames) {
    auto partText = co_await resources.LoadTextAsync(name + std::string(JsonFileExt));
    auto part = partText ? SkeletonData::Parse(*partText, atlas, scale * UnitScale) : nullptr;
    if (!part) co_return false;
    AddPart(*skin, *data, *part, Json::ParseAny(*partText).value());
  }
  // Asked after the last wait, as the component may have gone while files were loading.
  if (!skeleton) co_return false;
  skeleton->mix = defaultMix;
  skeleton->SetData(std::move(data), DefaultSkinName);
  if (!partNames.empty()) skeleton->SetSkin(std::move(skin));
  co_return true;
}

AT_START {
  Hooks::clearAnimationCache = [] {
    // Existing() is used so that clearing does not create a manager just to empty it.
    if (auto manager = SkeletonAnimationManager::Existing()) manager->ClearAnimationCache();
  };
}

DEFINE_COMPONENT(SkeletonAnimationManager)
