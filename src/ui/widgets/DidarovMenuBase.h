#pragma once
// A menu on the handheld that everybody in this world carries. Its clip brings the device, lights the screen and unfolds what is
// on it, then the contents come in; it goes the same way back:
//
//   <object name="Letters" anchor="stretch" position="0,-852">
//     <object name="Outside">…</object>
//     <use template="Menu/Didarov" name="Device">…</use>
//     <LettersMenu outside="Outside" close="Device/Close" baseFrameAnime="Device"/>
//   </object>
#include "Panels.h"
#include "engine/anim/Clip.h"

class DidarovMenuBase : public MenuBase {
  ABSTRACT_COMPONENT(DidarovMenuBase, MenuBase)
protected:
  FIELD(baseFrameAnime, Ref<ClipPlayer>);
  RECORD_END
public:
  void Show() override;
  void Hide() override;

protected:
  virtual Task<> EnterAsync() { return {}; }
  virtual Task<> LeaveAsync() { return {}; }

private:
  Task<> ShowAsync();
  Task<> HideAsync();
};
