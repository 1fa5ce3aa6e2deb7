/*
 * Lets a line of text run through a place that is too narrow for it. The marquees write the text
 * twice and shift it by half of the doubled width, so that the second copy ends where the first
 * began. The message bars split a pass between two position tweens, one for coming in and one for
 * leaving: the end of the first starts the second, and the end of the second starts the next pass
 * if the mode loops. Widths are measured after the text is set, in the bars a frame later.
 */
#include "LoopTexts.h"
#include "engine/text/Utf8.h"
#include "foundation/GameUtility.h"
#include "foundation/RectTransformExtensions.h"
#include "foundation/TransformExtension.h"
#include "foundation/Utility.h"
#include "foundation/text/MessageManager.h"

using RectTransformExtensions::SetSizeDeltaX;

// ---- marquees

void LoopText::SetText(std::string_view str, std::string_view delimiter) {
  tween->KillAnimation();
  text->SetOverflow(TextOverflow::Overflow);
  text->SetText(str);
  // A text that fits stands still at x 0 and keeps its height; the tween was stopped above, so
  // nothing moves it afterwards.
  if (text->PreferredWidth() <= container->Size().x) {
    tween->SetPosition({0, Vec2(text->Host().AnchoredPosition()).y, 0});
    return;
  }
  std::string twice(str);
  twice += delimiter;
  twice += twice;
  text->SetText(twice);
  float width = text->PreferredWidth(), room = container->Size().x;
  if (text->Alignment() == TextAlignment::MiddleCenter) {
    // The way is half the width, which is one copy with its delimiter: width 600 in room 200 runs
    // from 200 to -100, 300 units. The other alignments set the end alone and begin where the
    // tween's StartValue already lies.
    tween->StartValue = {width * 0.5f - room * 0.5f, 0, 0};
    tween->EndValue = {-room * 0.5f, 0, 0};
  } else tween->EndValue = {-width * 0.5f, 0, 0};
  SetSizeDeltaX(text->Host(), width);
  tween->PlayAnimation();
}

void LoopRichText::Apply(const LoopTextPreset& preset) {
  // Without a textRect neither place nor alignment of the preset is applied.
  if (!textRect) return;
  textRect->SetPivot(preset.Pivot);
  textRect->SetAnchors(preset.AnchorMin, preset.AnchorMax);
  textRect->SetAnchoredPosition(Vec2(preset.AnchoredPosition));
  text->SetAlignment(preset.Alignment);
}

void LoopRichText::SetText(LoopRichTextModel model, CancelToken token) {
  tween->KillAnimation();
  text->SetOverflow(TextOverflow::Overflow);
  // A short text before may have left automatic sizing on; it is off while the new width is
  // measured.
  text->SetAutoSize(false, 0, 0);
  text->SetText(model.Text);
  RectTransformExtensions::SetAnchoredPositionX(text->Host(), 0);
  check = {};                                // the one before has nothing to say any more
  check = StartLoopAsync(std::move(model), std::move(token));
}

constexpr float SmallestScale = 0.75f;       // what fits with letters so small stands still

// Waits until the container has a width, then decides between standing and running. In a room of
// 300 a text of 390 counts as 292.5 and stands with smaller letters, while one of 420 counts as
// 315 and runs.
Task<> LoopRichText::StartLoopAsync(LoopRichTextModel model, CancelToken token) {
  co_await WaitUntil([this] { return container->Size().x > 0; }, token);
  float room = container->Size().x;
  if (text->PreferredWidth() * SmallestScale <= room) {
    Apply(model.NoLoopPreset);
    text->SetAutoSize(true, text->FontSize() * SmallestScale, text->FontSize());
    SetSizeDeltaX(text->Host(), room);
    co_return;
  }
  Apply(model.LoopPreset);
  auto once = model.Text + model.Delimiter;
  text->SetText(once + once);
  float width = text->PreferredWidth();
  SetSizeDeltaX(text->Host(), width);
  tween->EndValue = {-width * 0.5f, 0, 0};
  // The time grows with the length, so long and short texts run alike: 20 characters, the
  // delimiter included, at 0.4 seconds each take 8 seconds for one copy.
  tween->SetDurationSec(static_cast<float>(CountCharacters(once)) * model.DurationPerOneChar);
  tween->PlayAnimation();
}

// ---- message bars

// The two ways of a message may belong to two objects, one inside the other: the one that rests stands where it leads nowhere.
static void ComeIn(TweenerPosition& in, TweenerPosition& out) {
  // After a pass the way out still stands at its far end, and that offset must be gone before the
  // text comes in again.
  out.ResetValue();
  in.PlayAnimation();
}
static void GoOut(TweenerPosition& in, TweenerPosition& out) {
  in.Skip();
  out.PlayAnimation();
}
// Stops both ways before moving anything, then puts the text at the right edge: in a bar 400 wide
// the way in starts at x 400.
static void Prepare(Text& text, TweenerPosition& in, TweenerPosition& out, float room) {
  in.KillAnimation();
  out.KillAnimation();
  out.ResetValue();
  in.StartValue = {room, in.EndValue.y, 0};
  in.ResetValue();
  text.SetOverflow(TextOverflow::Overflow);
}
// Needs the final text, since its width sets both distance and time. A text of 300 at Normal, 100
// units a second, leaves in 3 seconds.
static void PrepareWayOut(Text& text, TweenerPosition& out, MessageBarSpeed speed) {
  float width = text.PreferredWidth();
  SetSizeDeltaX(text.Host(), width);
  out.EndValue = {out.StartValue.x - width, out.StartValue.y, 0};
  out.SetDurationSec(width / static_cast<float>(speed));
}

void MessageBar::OnCreate() {
  tween->OnFinish.Add([this] { GoOut(*tween, *slowTween); }, this);
  slowTween->OnFinish.Add(
    [this] {
      // Listeners are told before mode and activity are looked at, so one that hides the bar here
      // also prevents the next pass.
      OnFinish.Invoke();
      if (config.Mode != Mode::OneTime && IsActive()) ComeIn(*tween, *slowTween);
    },
    this);
}

// Hours, minutes and seconds, written as their places ask: {1:D2}. Whatever else a message from outside contains stays as it is.
static std::string WithTime(std::string_view message, int64_t seconds) {
  std::string filled;
  // 3725 seconds become 1, 2 and 5. Hours are not cut at a day: 90000 seconds give 25.
  const int64_t parts[]{seconds / 3600, seconds / 60 % 60, seconds % 60};
  for (size_t at = 0; at < message.size(); ++at) {
    auto end = message[at] == '{' ? message.find('}', at) : message.npos;
    bool isPlace = end != message.npos && message[at + 1] >= '0' && message[at + 1] <= '2' && (end == at + 2 || message[at + 2] == ':');
    if (isPlace) try {
        // A single number is passed, so its place is rewritten to index 0: {1:D2} becomes {0:D2}
        // and receives the minutes. Moving to the closing brace lets the loop go on right behind
        // it.
        filled += Format("{0" + std::string(message.substr(at + 2, end - at - 1)), parts[message[at + 1] - '0']);
        at = end;
        continue;
      } catch (const FormatError&) {}      // no way to write a number
    filled += message[at];
  }
  return filled;
}

// Message and end time are kept so that OnEnable can call this again. An end time of 0 or in the
// past counts as 0 seconds left and starts no timer; without a new configuration the last one
// stays.
void MessageBar::UpdateText(std::string newMessage, int64_t newEndTime, std::optional<Config> newConfig) {
  message = std::move(newMessage);
  endTime = newEndTime;
  if (newConfig) config = *newConfig;
  Prepare(*messageText, *tween, *slowTween, Host().Size().x);
  StopRoutines();
  int64_t limit = std::max<int64_t>(0, endTime - Orrery::Common::Utility::GetUnixTime());
  messageText->SetText(WithTime(message, limit));
  // A hidden bar starts no routines. Once shown, it comes through here again and works out the
  // remaining time anew.
  isWaiting = !IsActive();
  if (isWaiting) return;
  if (limit > 0)
    StartRoutine(GameUtility::UpdateTimer(limit, [this](int64_t remaining) { messageText->SetText(WithTime(message, remaining)); }));
  StartRoutine(RunAsync());
}

void MessageBar::UpdateText(MessageID messageId, int64_t endTime, std::optional<Config> newConfig) {
  UpdateText(std::string(MessageManager::GetRawMessage(messageId)), endTime, newConfig);
}

Task<> MessageBar::RunAsync() {
  co_await NextFrame();
  PrepareWayOut(*messageText, *slowTween, config.Speed);
  if (config.IsSlideIn) ComeIn(*tween, *slowTween);
  else GoOut(*tween, *slowTween);
}

namespace ovo {

void MessageBarRichText::OnCreate() {
  tweener->OnFinish.Add([this] { GoOut(*tweener, *slowTweener); }, this);
  slowTweener->OnFinish.Add(
    [this] {
      if (config.IsLoopMode() && IsActive()) ComeIn(*tweener, *slowTweener);
    },
    this);
}

// Leaves the text at rest in its place; it runs when PlayAnimation is called.
void MessageBarRichText::SetMessage(std::string_view message) {
  StopAnimation();
  slowTweener->ResetValue();
  tweener->Skip();
  messageText->SetOverflow(TextOverflow::Overflow);
  messageText->SetText(message);
}

void MessageBarRichText::StopAnimation() {
  run = {};
  // A start still waiting for the bar to be shown is dropped too, or OnEnable would play what was
  // stopped.
  waiting = {};
  tweener->KillAnimation();
  slowTweener->KillAnimation();
}

void MessageBarRichText::SetTextPositionX(float localX) { TransformExtension::SetLocalPositionX(*textRectTransform, localX); }

void MessageBarRichText::PlayAnimation(bool exceedsWidthIf) {
  waiting = IsActive() ? std::optional<bool>() : exceedsWidthIf;
  // What counts is whether waiting holds something, not what it holds: a stored false also means
  // that the bar is hidden. The width is then compared when it is shown.
  if (waiting || (exceedsWidthIf && !Exceeds())) return;
  Prepare(*messageText, *tweener, *slowTweener, Host().Size().x);
  run = RunAsync();
}

Task<> MessageBarRichText::RunAsync() {
  co_await NextFrame();
  PrepareWayOut(*messageText, *slowTweener, config.AnimationSpeed);
  if (config.IsSlideIn) ComeIn(*tweener, *slowTweener);
  else GoOut(*tweener, *slowTweener);
}

void StreamingText::SetText(std::string_view text) {
  // Just the component that the configuration chooses has to be set.
  if (config.StreamingType == StreamingType::Loop) return loopText->SetText(std::string(text));
  messageText->SetMessage(text);
  if (!messageText->Exceeds()) return;       // it rests where everybody can read it
  messageText->SetTextPositionX(MessageBarTextAnimationStartPositionX);
  messageText->PlayAnimation(true);
}

}

DEFINE_COMPONENT(LoopText)
DEFINE_COMPONENT(LoopRichText)
DEFINE_COMPONENT(MessageBar)
DEFINE_COMPONENT(ovo::MessageBarRichText)
DEFINE_COMPONENT(ovo::StreamingText)
