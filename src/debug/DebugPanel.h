#pragma once
// The developers' tools, in a window over the game. They are no part of it unless it was configured with POMORO_DEBUG:
//
//   source tools/setup.sh && build debug pomoro pomoro-server && build/debug/pomoro
#include "DebugPage.h"
#include "foundation/SingletonComponent.h"
#include "live/stage/LiveTypes.h"

class DebugPanel : public Orrery::Common::SingletonComponent<DebugPanel> {
  DECLARE_COMPONENT(DebugPanel, Component)
  RECORD_END
public:
  // What the tools have switched on, until the process ends.
  static inline bool AutoPlay = false, AutoPlayRandom = false, DisplayBarNumber = false;
  static inline Evaluation AutoPlayEvaluation = Evaluation::Perfect;      // at best, with AutoPlayRandom
  static inline double ResponseSeconds = 0;      // that the last reply took

  static inline bool IsShowLogNumber = true, IsShowMenu = true, LoginNotificationDebugFlag = false;             // read by nobody yet

  void ShowPanel();                              // while input is blocked it frees that instead
  void Close() { SetOpen(false); }
  void ToggleHideDebugButton();                  // for pictures of the game; a tap in its place still opens the window
  bool IsOpen() const { return window->IsActiveSelf(); }

  void OnCreate() override;
  void OnUpdate() override;

private:
  void SetOpen(bool isOpen);
  void AddPage(std::string_view title, void (*fill)(DebugPage& page));
  Ref<Object> window, button, tabs, pages;
  Ref<Panel> buttonFace;
  Ref<Text> buttonText;
  Ref<CanvasGroup> buttonLook;
};

// The pages. Each is filled once.
namespace DebugPages {
void AddBasics(DebugPage& page);
void AddTestPlay(DebugPage& page);
void AddLogs(DebugPage& page);
void AddData(DebugPage& page);
void AddOthers(DebugPage& page);
}
