#pragma once
// A banner that says what was cleared or opened:
//
//   auto banner = co_await ClearMessage::CreateInstanceAsync(ClearMessageType::MusicRelease);
//   co_await banner->ShowAsync(3, true);
#include "Fades.h"
#include "Tweeners.h"
#include "engine/scene/text/Text.h"
#include "foundation/text/MessageID.h"

// The names are those of the templates "ClearMessage/…".
ENUMERATION(ClearMessageType, int32_t, MusicRelease = 0, LegendUnlimitedOpen, BattleOpen, LegendUnlimitedOpenEventLive,
  QstliveMissionClearEasy, QstliveMissionClearNormal, QstliveMissionClearHard, QstliveMissionClearVeryHard, QstliveMissionClearChallenge)

class ClearMessageSimpleView : public Component {
  DECLARE_COMPONENT(ClearMessageSimpleView, Component)
  FIELD(titleText, Ref<Text>);
  FIELD(descriptionText, Ref<Text>);
  RECORD_END
public:
  void SetData(std::string_view title, std::string_view description) {
    titleText->SetText(title);
    descriptionText->SetText(description);
  }
};

class ClearMessage : public Component {
  DECLARE_COMPONENT(ClearMessage, Component)
  FIELD(showTween, Ref<TweenerBase>);
  FIELD(closeTween, Ref<TweenerBase>);
  FIELD(contentBox, Ref<Object>);
  RECORD_END
public:
  // Hidden until it is shown. Throws LayoutError where a template is missing.
  static Task<Ref<ClearMessage>> CreateInstanceAsync(ClearMessageType type);
  static Task<Ref<ClearMessage>> CreateSimpleInstanceAsync(std::string title, std::string description);
  // Once; it is gone afterwards.
  Task<> ShowAsync(float displaySecond, bool canSkip);

private:
  static Ref<ClearMessage> Make(std::string_view content, const std::function<void(Object&)>& fill = {});
};

// A balloon that warns beside an element.
class TextAlert : public Component {
  DECLARE_COMPONENT(TextAlert, Component)
  FIELD(fadeDuration, float) = 0.3f;
  FIELD(posYMargin, float) = 8;              // above the target
  FIELD(posXMargin, float) = 16;             // from the sides of the canvas
  FIELD(showTime, float) = 2;
  FIELD(warningText, Ref<Text>);
  FIELD(frameRectTrans, Ref<Object>);
  FIELD(renders, std::vector<Ref<Graphic>>);
  RECORD_END
public:
  void Show(MessageID messageId, Object& target);
  void Show(std::string message, Object& target);
  void Hide();

private:
  Task<> ShowAsync(std::string message, Ref<Object> target);
  void Fade(float opacity) {
    for (auto& renderer : renders) renderer->SetOpacity(opacity);
  }
  void PlaceOver(Object& target);
  Task<> showing;
};
