/*
 * Keeps a text laid out and draws it from stored quads. Changes to what is laid out end in Renew,
 * which asks for a redraw and troubles the layout groups only if the preferred size differs from
 * the one in reported. Layout() hands the present settings to the layout whenever somebody needs
 * it, so measuring works before anything is drawn. Draw compares version, corner and colour with
 * those of the stored quads and collects them anew only on a difference.
 */
#include "Text.h"
#include "../../text/GlyphAtlas.h"
#include "../../text/GlyphQuads.h"

namespace Engine {

Text::Text() { SetRaycastTarget(false); }

void Text::SetText(std::string_view value) {
  if (text == value) return;
  text.assign(value);
  Renew();
}

void Text::Append(std::string_view more) {
  if (more.empty()) return;
  text += more;
  Renew();
}

void Text::SetAutoSize(bool on, float smallest, float largest) {
  // A smallest size of 0 turns shrinking off; the size set before then stays as it is.
  Reset(smallestSize, on ? smallest : 0.f);
  if (on) Reset(size, largest);
}

// Layout groups are troubled only when they would get another answer than last time.
void Text::Renew() {
  Changed();
  // Below 0 nobody has asked for the size yet, so no group depends on it.
  if (reported.x < 0) return;
  // Copied first, since PreferredSize() overwrites reported.
  Vec2 before = reported;
  if (PreferredSize() != before) Host().MarkLayout();
}

void Text::OnResize() {
  Changed();
  if (reported.x >= 0 && reported.y != PreferredHeight()) Host().MarkLayout();      // the lines broke in other places
}

TextLayout& Text::Layout() {
  layout.Set(text,
    {
      .font = &font.Get(),
      .size = size,
      .smallestSize = smallestSize,
      .alignment = alignment,
      .overflow = overflow,
      .lineSpacing = lineSpacing,
      .characterSpacing = characterSpacing,
      .bold = bold,
      .italic = italic,
      .rich = rich,
    },
    Host().Size());
  // Glyphs are moved once per version; doing it at each call would move them again from where they
  // already are.
  if (movedVersion != layout.Version()) {
    movedVersion = layout.Version();
    MoveGlyphs(layout.EditGlyphs());
  }
  return layout;
}

Vec2 Text::PreferredSize() {
  auto& current = Layout();
  return reported = {current.PreferredWidth(), current.PreferredHeight(Host().Size().x)};
}

Vec2 Text::TextSize() {
  Vec2 total;
  auto lines = Layout().Lines();
  for (auto& line : lines) total.x = std::max(total.x, line.width);
  // From the top of the first line to the bottom of the last, with y running upwards: baselines
  // -20 and -50, ascent 20 and descent 6 give 0 - (-56) = 56.
  if (!lines.empty()) total.y = lines.front().baseline + lines.front().ascent - (lines.back().baseline - lines.back().descent);
  return total;
}

// For materials that only carry colours.
static Shader plainShader("Text", "");

// The material of a label may carry colours of its own, as buttons use it for their states; so may an outline or shadow
// on the same object.
TextStyle Text::Style() const {
  static const PropertyId faceId("_FaceColor"), outlineId("_OutlineColor"), underlayId("_UnderlayColor");
  TextStyle style{
    .weight = weight,
    .outlineColor = outlineColor,
    .outline = outline,
    .shadowColor = shadowColor,
    .shadowOffset = shadowOffset,
    .shadowBlur = shadowBlur,
    .shadowSpread = shadowSpread,
    .fieldRange = 2 * GlyphAtlas::range,
  };
  // Later sources win: the label's fields first, then the material, then active effects on the
  // same object.
  if (auto& material = GetMaterial()) {
    if (material->Has(faceId)) style.color = material->GetColor(faceId);
    if (material->Has(outlineId)) style.outlineColor = material->GetColor(outlineId);
    if (material->Has(underlayId)) style.shadowColor = material->GetColor(underlayId);
  }
  for (auto component : Host().Components()) {
    auto part = component->AsCanvasPart();
    if (!part || !part->IsActive() || part->GetRole() != Role::Effect) continue;
    if (auto around = dynamic_cast<Outline*>(part)) {
      style.outlineColor = around->GetColor();
      // One width serves both directions, so a distance of 2, -3 becomes 3.
      style.outline = std::max(std::abs(around->Distance().x), std::abs(around->Distance().y));
    } else if (auto below = dynamic_cast<Shadow*>(part)) {
      style.shadowColor = below->GetColor();
      style.shadowOffset = below->Distance();
    }
  }
  return style;
}

void Text::Draw(DrawBuffer& buffer, const Placement& at, float opacity) {
  auto& current = Layout();
  Rect bounds = Host().Bounds();
  Vec2 corner{bounds.x, bounds.Top()};
  uint32_t color = GetColor().Packed();
  // Opacity and style are handed over separately, so fading a label does not collect its quads
  // again.
  if (quadVersion != current.Version() || quadCorner != corner || quadColor != color) {
    CollectQuads(current, corner, GetColor(), quads);
    quadVersion = current.Version();
    quadCorner = corner;
    quadColor = color;
  }
  auto material = GetMaterial().get();
  if (material && &material->GetShader() == &plainShader) material = nullptr;      // then labels are drawn together
  if (!quads.empty()) buffer.AddText(at, quads, Style(), opacity, material);
}

void Text::Foresee(std::string_view letters) {
  auto shown = text;
  SetText(letters);
  CollectQuads(Layout(), {}, {}, quads);
  // The quads now belong to the foreseen letters, so the next Draw must not take them for its own.
  quadVersion = 0;
  SetText(shown);
}

Rect Text::DrawnBounds() const {
  Rect bounds = Host().Bounds();
  // Measured from the upper left corner, so bottom is negative: a line reaching down to -60 in a
  // rectangle 40 high moves it from -40 to -60.
  float left = 0, right = bounds.width, top = 0, bottom = -bounds.height;
  for (auto& line : const_cast<Text*>(this)->Layout().Lines()) {
    left = std::min(left, line.x);
    right = std::max(right, line.x + line.width);
    top = std::max(top, line.baseline + line.ascent);
    bottom = std::min(bottom, line.baseline - line.descent);
  }
  float reach = GlyphAtlas::reach * size + std::max(std::abs(shadowOffset.x), std::abs(shadowOffset.y));
  return {bounds.x + left - reach, bounds.Top() + bottom - reach, right - left + 2 * reach, top - bottom + 2 * reach};
}

}

DEFINE_COMPONENT(Engine::Text)
DEFINE_COMPONENT(Engine::RichText)
