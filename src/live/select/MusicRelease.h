#pragma once
// A song that is still locked: what opens it, and how that is celebrated.
#include "engine/scene/graphics/Image.h"
#include "foundation/Basics.h"
#include "ui/widgets/LockedButton.h"

namespace ReleaseMusicUseCase {
// Shows the conditions; true when the player has paid and the server has opened the song.
Task<bool> ReleaseAsync(int64_t musicId);
}

// The jacket comes forward, its lock breaks, and a banner says so.
class SongSelectMusicReleaseAnimation : public Component {
  DECLARE_COMPONENT(SongSelectMusicReleaseAnimation, Component)
  FIELD(overlay, Ref<Image>);
  FIELD(animationParent, Ref<Object>);
  FIELD(mainJacket, Ref<Object>);
  FIELD(lockIcon, Ref<LockIcon>);
  FIELD(veil, Ref<CanvasGroup>);                 // over the jacket of a locked song
  FIELD(sparks, Ref<Object>);                    // switched on when the lock breaks
  RECORD_END
public:
  Task<> PlayAnimationAsync();
};
