#pragma once
// The small jointed idols of the stage, put together from files: bones with hair and faces, dresses that fit any of them,
// motions that they share. All pictures of one idol come to lie in one texture.
#include "engine/anim/Skeleton.h"
#include "foundation/SingletonComponent.h"

namespace AtlasRegionExtension {
// The region's page has gone into a square texture, at that place from the lower left.
void ShiftData(AtlasRegion& region, const PackedRect& place, int textureWidth);
// Shows what the other region does, under its own name.
void ReplaceData(AtlasRegion& region, const AtlasRegion& data);
}

class SkeletonAnimationManager : public Orrery::Common::SingletonComponent<SkeletonAnimationManager> {
  DECLARE_COMPONENT(SkeletonAnimationManager, Component)
  RECORD_END
public:
  static constexpr std::string_view AtlasFileExt = ".atlas.enc", JsonFileExt = ".json.enc", EncExt = ".enc", EventName = "spineEevent.enc",
                                    DefaultSkinName = "00";
  static constexpr float defaultMix = 0.2f, UnitScale = 0.01f;

  // Later parts cover earlier ones. False when something that belongs to it is missing.
  Task<bool> CreateFromResource(
    Ref<SkeletonAnimation> skeleton, std::string skeletonName, std::vector<std::string> partNames, float scale, std::string motionFileName);
  Task<bool> CreateFromResource(Ref<SkeletonAnimation> skeleton, std::string skeletonName, float scale) {
    return CreateFromResource(std::move(skeleton), std::move(skeletonName), {}, scale, {});
  }
  void ClearAnimationCache() { animationCache.clear(); }

private:
  struct Sheet {
    Atlas atlas;
    TextureRef texture;
  };
  static Task<std::optional<Sheet>> LoadSheetAsync(std::string name);
  static Task<std::shared_ptr<Atlas>> CreateMixedAtlasAsync(std::string skeletonName, std::vector<std::string> partNames);
  Task<std::shared_ptr<const Json>> LoadMotionsAsync(std::string fileName);
  std::map<std::string, std::shared_ptr<const Json>> animationCache;       // by file; emptied with each change of scene
};
