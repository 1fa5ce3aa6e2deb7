/*
 * Lays out and drives three special texts. EllipsisText alternates between Scroll and Return, each
 * starting the other when its tween completes, until the tween is killed. Its SetText measures
 * nothing, so SetActive has to follow for the width and the ellipsis to fit. MonospacedText shifts
 * glyphs that are already placed, and CountDownTimer writes the remaining time whenever its timer
 * reports.
 */
#include "SpecialTexts.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/Utf8.h"
#include "foundation/RectTransformExtensions.h"
#include "foundation/text/Format.h"

using RectTransformExtensions::SetSizeDeltaX;

void EllipsisText::Activate() {
  float width = text->PreferredWidth();
  SetSizeDeltaX(text->Host(), width);
  ellipsis->SetActive(false);
  move.Kill();
  if (width > maxSizeX) Scroll();
}

void EllipsisText::Scroll() {
  auto& object = text->Host();
  auto at = object.LocalPosition();
  // Goes left by the text's whole width: 300 units at a speed of 60 take 5 s, after the delay.
  move = Tween::Position(object, {at.x - text->PreferredWidth(), at.y, at.z}, animationSpeed)
           .SetBySpeed()
           .SetDelay(animationDelay)
           .SetEase(Ease::Linear)
           .OnComplete([this] { Return(); });
}

void EllipsisText::Return() {
  auto& object = text->Host();
  float width = maskTrans->SizeDelta().x;
  // Jumps to one mask width right of the default place, then slides back in half of
  // animationDelay. With a mask of 200 and a delay of 1 that is 200 units in 0.5 s.
  object.SetAnchoredPosition(Vec2{defaultPosition.x + width, defaultPosition.y});
  auto at = object.LocalPosition();
  move = Tween::Position(object, {at.x - width, at.y, at.z}, animationDelay * 0.5f).SetEase(Ease::Linear).OnComplete([this] { Scroll(); });
}

void EllipsisText::Deactivate() {
  // Killed first, or the tween would go on moving the text away from its default place.
  move.Kill();
  float width = text->PreferredWidth();
  text->Host().SetAnchoredPosition(defaultPosition);
  ellipsis->SetActive(width > maxSizeX);
  SetSizeDeltaX(text->Host(), std::min(width, maxSizeX));
}

// Counted from the middle of the element, as the cells are; the pens from its left edge.
void MonospacedText::MoveGlyphs(std::span<PlacedGlyph> glyphs) {
  if (!monospace) return;
  float width = Host().Size().x, middle = width / 2;
  // Both become 0, 0.5 or 1 for left, centre and right; the remainder by 3 takes the horizontal
  // part of the alignment.
  float side = static_cast<float>(static_cast<int>(alignment) % 3) * 0.5f, inCell = static_cast<float>(monospaceAlignment) * 0.5f;
  size_t begin = 0, end = 0;
  float length = 0;
  for (auto& glyph : glyphs) {
    // Line data is worked out only when a glyph lies past the current line, which relies on glyphs
    // coming in text order. As end starts at 0, the first glyph gets there too.
    if (glyph.position >= end) {
      auto feed = text.rfind('\n', glyph.position);
      begin = feed == std::string::npos ? 0 : feed + 1;
      end = std::min(text.find('\n', begin), text.size());
      length = static_cast<float>(CountCharacters(std::string_view(text).substr(begin, end - begin)));
    }
    // Counts characters, not bytes, so a multi-byte character takes one cell.
    auto index = static_cast<float>(CountCharacters(std::string_view(text).substr(begin, glyph.position - begin)));
    auto& ink = GlyphAtlas::Shared().Find(glyph.id).box;
    float left = glyph.pen.x + (ink.x + GlyphAtlas::reach) * glyph.size,
          right = glyph.pen.x + (ink.Right() - GlyphAtlas::reach) * glyph.size;
    // Three centred characters with a spacing of 14 give -14, 0 and 14 from the middle.
    float cell = width * (side - 0.5f) + monospaceSpacing * (inCell + index - side * length);
    glyph.pen.x += cell + middle - (left + (right - left) * inCell);
  }
}

namespace ovo::Component {

// Minutes are not carried into hours: 3725 seconds are 62 minutes and 5 seconds.
void CountDownTimer::Render(int64_t seconds) { SetText(Format("{0}分{1}秒", seconds / 60, seconds % 60)); }

void CountDownTimer::StartTimer(int64_t endTime) {
  timer = std::make_shared<EndTimeTimer>(endTime, [this](int64_t remaining) { Render(remaining); });
  timer->StartTimer();
}

Task<> CountDownTimer::StartAndWaitCountDownAsync(int64_t endTime) {
  StartTimer(endTime);
  // The timer is already started in the call itself; the returned task only waits.
  return WaitCountDownAsync();
}

Task<> CountDownTimer::WaitCountDownAsync() {
  // This copy keeps the timer alive over the wait, even if StartTimer or Dispose replaces the
  // member meanwhile. The member is then cleared only if it is still the same timer.
  auto running = timer;
  if (!running) co_return;
  co_await running->WaitFinishAsync();
  if (timer == running) timer.reset();
}

}

DEFINE_COMPONENT(EllipsisText)
DEFINE_COMPONENT(MonospacedText)
DEFINE_COMPONENT(ovo::Component::CountDownTimer)
