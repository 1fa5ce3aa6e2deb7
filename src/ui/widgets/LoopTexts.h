#pragma once
// One line of text that does not fit its place runs through it. Marquees show the text twice and go round without a jump;
// message bars let it come in from the right and leave on the left.
#include "Tweeners.h"
#include "engine/scene/Layout.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/EventList.h"
#include "foundation/text/MessageID.h"

class LoopText : public Component {
  DECLARE_COMPONENT(LoopText, Component)
  FIELD(container, Ref<Object>);
  FIELD(text, Ref<Text>);
  FIELD(tween, Ref<TweenerPosition>);        // loops; start, end and speed as needed
  RECORD_END
public:
  void SetText(std::string_view str, std::string_view delimiter = "　　");
  float Width() const { return std::min(container->Size().x, text->PreferredWidth()); }
};

// How the text hangs in its place while it stands or runs.
struct LoopTextPreset {
  static constexpr Vec2 DefaultPivot{0, 0.5f}, DefaultAnchorMin{0, 0}, DefaultAnchorMax{0, 1};
  static constexpr Vec3 DefaultAnchoredPosition{0, 0, 0};
  static constexpr TextAlignment DefaultAlignment = TextAlignment::MiddleLeft;
  Vec2 Pivot = DefaultPivot, AnchorMin = DefaultAnchorMin, AnchorMax = DefaultAnchorMax;
  Vec3 AnchoredPosition = DefaultAnchoredPosition;
  TextAlignment Alignment = DefaultAlignment;
};
struct LoopRichTextModel {
  std::string Text, Delimiter = "　　";
  float DurationPerOneChar = 0.4f;
  LoopTextPreset LoopPreset = {}, NoLoopPreset = {};
};

class LoopRichText : public Component {
  DECLARE_COMPONENT(LoopRichText, Component)
  FIELD(container, Ref<Object>);
  FIELD(text, Ref<Text>);
  FIELD(tween, Ref<TweenerPosition>);
  FIELD(textRect, OptionalRef<Object>);
  RECORD_END
public:
  void SetText(std::string str, std::string delimiter = "　　", float durationPerOneChar = 0.4f, CancelToken token = {}) {
    SetText({std::move(str), std::move(delimiter), durationPerOneChar}, std::move(token));
  }
  void SetText(LoopRichTextModel model, CancelToken token = {});
  void SetTween(std::string delimiter, float durationPerOneChar, CancelToken token = {}) {
    SetText(text->GetText(), std::move(delimiter), durationPerOneChar, std::move(token));
  }
  void SetTextColor(Color color) { text->SetColor(color); }

private:
  Task<> StartLoopAsync(LoopRichTextModel model, CancelToken token);
  void Apply(const LoopTextPreset& preset);
  Task<> check;
};

ENUMERATION(MessageBarMode, int32_t, Loop = 0, OneTime = 1)
ENUMERATION(MessageBarSpeed, int32_t, Slow = 50, Normal = 100, Fast = 200)      // units a second

// A bar whose message may count down: {0}, {1} and {2} are the hours, minutes and seconds that are left.
class MessageBar : public Component {
public:
  using Mode = MessageBarMode;
  using Speed = MessageBarSpeed;
  struct Config {
    MessageBarMode Mode = MessageBarMode::Loop;
    MessageBarSpeed Speed = MessageBarSpeed::Normal;
    bool IsSlideIn = true;
  };
  DECLARE_COMPONENT(MessageBar, Component)
  FIELD(tween, Ref<TweenerPosition>);        // in
  FIELD(slowTween, Ref<TweenerPosition>);    // through and out
  FIELD(messageText, Ref<Text>);
  RECORD_END
public:
  static MessageBar* CreateInstance() { return Layouts::Create<MessageBar>("Bars/MessageBar"); }
  EventList<> OnFinish;                      // after each pass
  void UpdateText(std::string message, int64_t endTime = 0, std::optional<Config> config = {});
  void UpdateText(MessageID messageId, int64_t endTime = 0, std::optional<Config> config = {});
  const std::string& CurrentText() const { return messageText->GetText(); }
  void OnCreate() override;
  void OnEnable() override {
    if (std::exchange(isWaiting, false)) UpdateText(message, endTime);
  }

private:
  Task<> RunAsync();
  Config config;
  std::string message;
  int64_t endTime = 0;
  bool isWaiting = false;                    // given a message while it was hidden
};

namespace ovo {

struct MessageBarConfig {
  using Mode = MessageBarMode;
  using Speed = MessageBarSpeed;
  RECORD(MessageBarConfig, NoBase)
  FIELD(PlayMode, MessageBarMode) = MessageBarMode::Loop;
  FIELD(AnimationSpeed, MessageBarSpeed) = MessageBarSpeed::Slow;
  FIELD(IsSlideIn, bool) = false;
  RECORD_END
  bool IsLoopMode() const { return PlayMode == MessageBarMode::Loop; }
};

class MessageBarRichText : public Engine::Component {
  DECLARE_COMPONENT(MessageBarRichText, Component)
  FIELD(textRectTransform, Ref<Object>);
  FIELD(tweener, Ref<TweenerPosition>);
  FIELD(slowTweener, Ref<TweenerPosition>);
  FIELD(messageText, Ref<Text>);
  FIELD(config, MessageBarConfig);
  RECORD_END
public:
  void SetMessage(std::string_view message);
  void SetConfig(const MessageBarConfig& value) { config = value; }
  // Only where the text is too long for the bar, if so asked. A hidden bar begins when it is shown.
  void PlayAnimation(bool exceedsWidthIf = false);
  void StopAnimation();
  void SetTextPositionX(float localX);
  bool Exceeds() const { return messageText->PreferredWidth() > Host().Size().x; }
  const std::string& CurrentMessage() const { return messageText->GetText(); }
  Stream<> OnFinish() { return StreamOf(slowTweener->OnFinish); }
  void OnCreate() override;
  void OnEnable() override {
    if (auto waits = std::exchange(waiting, {})) PlayAnimation(*waits);
  }

private:
  Task<> RunAsync();
  Task<> run;
  std::optional<bool> waiting;
};

ENUMERATION(StreamingType, int32_t, Loop = 0, Message = 1)
struct StreamingTextConfig {
  RECORD(StreamingTextConfig, NoBase)
  FIELD(StreamingType, ovo::StreamingType) = ovo::StreamingType::Loop;
  FIELD(MessageConfig, MessageBarConfig);
  RECORD_END
};

// Either kind, as its configuration says.
class StreamingText : public Engine::Component {
  DECLARE_COMPONENT(StreamingText, Component)
  FIELD(config, StreamingTextConfig);
  FIELD(loopText, OptionalRef<LoopRichText>);
  FIELD(messageText, OptionalRef<MessageBarRichText>);
  RECORD_END
public:
  static constexpr float MessageBarTextAnimationStartPositionX = 10000;
  void SetText(std::string_view text);
  void OnCreate() override {
    if (config.StreamingType == StreamingType::Message) messageText->SetConfig(config.MessageConfig);
  }
};

}
