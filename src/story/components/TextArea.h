#pragma once
// The box in which a line is typed. It stays open from line to line, and has the colour of whoever speaks.
#include "Screen.h"
#include "engine/scene/text/Text.h"
#include "ui/skin/Theme.h"

namespace ovo::Adv {

// How long the text rests after each of its letters.
namespace TextSpeedExtension {
int32_t GetSpeed(int32_t speed);                 // milliseconds, for Option::TextSpeed
}

class TextArea : public ComponentBase {
  DECLARE_COMPONENT(TextArea, ComponentBase)
  FIELD(screen, Ref<Screen>);
  FIELD(frameAnimation, Ref<ClipPlayer>);        // "Open" and "Close"
  FIELD(nameText, Ref<Text>);
  FIELD(namePlate, Ref<Object>);                 // not there while nobody speaks
  FIELD(latinName, Ref<Text>);                   // of an idol
  FIELD(dialogueText, Ref<Text>);
  FIELD(nextMark, Ref<Object>);
  FIELD(theme, Ref<Theme>);
  RECORD_END
public:
  static constexpr float FullScreenPositionY = 24.5f;
  AdvPlayMode Mode = AdvPlayMode::Normal;
  int32_t DialogueRow() const { return dialogueRow; }          // lines of the text that stands; 0 while it is typed
  bool IsTyping() const { return isTyping; }

  void Initialize(bool isFullScreen);
  Task<> PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) override;
  Task<> PlayAsync(const AdvPageJsonModel& page, bool isShowLogMenu);
  void Show() { Move(true); }
  void Hide() { Move(false); }

private:
  void Move(bool open);
  Task<> MoveAsync(bool open);
  std::string SetLines(const std::string& dialogue);
  Task<> TypeAsync(std::string text);
  int32_t dialogueRow = 0;
  float fontSize = 0;
  bool isOpen = false, isTyping = false;
};

}
