#pragma once
// The songs that the player would like to sing against others: one of them is asked for whenever she enters a room.
#include "engine/scene/graphics/Image.h"
#include "live/stage/MusicMasters.h"
#include "ui/lists/GridScrollList.h"
#include "ui/popups/PopupBase.h"
#include "ui/widgets/LockedButton.h"
#include "ui/widgets/LoopTexts.h"

namespace ovo::Event::Vslive {

struct VsliveMusicSelectListData : IListData {
  const LiveMusicMaster* MusicMaster = nullptr;
  bool IsOpened = false, IsSelected = false;
};

// Opened songs first. An id that is named twice is marked only as often as the other lists name it.
struct VsliveMusicSelectPopupModel {
  VsliveMusicSelectPopupModel(
    const std::vector<int32_t>& musicIds, std::vector<int32_t> openedMusicIds, std::vector<int32_t> selectedMusicIds);
  std::vector<std::shared_ptr<VsliveMusicSelectListData>> DataList;
};

class VsliveMusicSelectListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(VsliveMusicSelectListNode, ScrollListNodeBase)
  FIELD(jacket, Ref<RawImage>);
  FIELD(loopTitle, Ref<LoopRichText>);
  FIELD(selectedMark, Ref<Object>);
  FIELD(lockedMark, Ref<Object>);
  FIELD(lockIcon, Ref<LockIcon>);               // within it
  RECORD_END
public:
  void ChangeData(int dataId, IListData& data) override;
  void UpdateData() override;
  Task<> PlayUnlockAnimationAsync();
};

// Its value: the chosen songs; none when it was closed.
class VsliveMusicSelectPopup : public ValuePopupBase<VsliveMusicSelectPopup, std::optional<std::vector<int32_t>>> {
  DECLARE_COMPONENT(VsliveMusicSelectPopup, ValuePopupBase<VsliveMusicSelectPopup, std::optional<std::vector<int32_t>>>)
  FIELD(decideButton, Ref<Button>);
  FIELD(musicSelectList, Ref<GridScrollList>);
  RECORD_END
public:
  void Fill(VsliveMusicSelectPopupModel model, int startPickupId = 0);

protected:
  void initialize() override;

private:
  void Tap(int index);
  Task<> ReleaseAsync(int index);
  std::vector<std::shared_ptr<VsliveMusicSelectListData>> songs;
  std::vector<int32_t> selectedMusicIds;        // those that were chosen before, then as they were tapped
};

namespace VsliveSelectMusicsUseCase {
Task<> SelectMusicAsync();
}

}
