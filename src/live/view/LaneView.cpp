/*
 * Turns the active notes of a play into quads on the bent lane, anew for each drawing, and keeps
 * only what outlasts a note: the bursts of hits, the fading light of touched lanes and how far the
 * lane is raised. OnAnimate ages these and sets LaneLens::DepthScale and IsSolid, which the
 * crowd's test for being hidden reads too. Draw then goes from the floor over ribbons and heads to
 * the effects, ground before sky. Places come from LaneLens; further numbers reach the shaders
 * through the normals of the vertices. Along the lane t falls from 1 at the far end to 0 at the
 * line, and below 0 behind it.
 */
#include "LaneView.h"
#include "LaneStrip.h"
#include "NoteSkins.h"
#include "engine/anim/Ease.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include <ranges>

using namespace Engine;
using namespace NoteTypeExtension;
using LaneStrip::JoinRows, LaneStrip::MakeRow;

namespace {

// Places in the sorting order of the stage.
enum Order { Floor = 6000, Ribbons = 6130, Notes = 6300, SkyRibbons = 6510, SkyNotes = 6520, Effects = 6600 };
// The lowest t at which anything is placed by LaneLens::At; notes and bar lines below it are
// skipped, ribbons are cut there.
constexpr float end = -LaneCalculator::TOffset;
constexpr float noteHeight = 54;
constexpr float burstSeconds = 0.56f;

// The vertices are counted before the picture is added, so that the numbers go into the normals of
// the new ones alone and not of what the buffer already held.
void AddQuad(DrawBuffer& buffer, const Placement& at, Rect box, Color color, const Material* look, Vec3 numbers) {
  uint32_t first = buffer.VertexCount();
  buffer.AddPicture(at, box, {0, 0, 1, 1}, color, {nullptr, look});
  for (auto& vertex : buffer.VerticesFrom(first)) vertex.SetNormal(numbers);
}

// 0 at t = 1, 0.5 at 0.96 and 1 from 0.92 on.
float Emerged(float t) { return std::clamp((1 - t) / 0.08f, 0.f, 1.f); }       // notes come out of the light at the far end

}

// The types of the sky have no case of their own and take the last colour.
Color LaneView::ColorOf(NoteType type) {
  switch (type) {
    case NoteType::Tap: return Color::Hex(0x23b8ff);
    case NoteType::Skill: return Color::Hex(0xffb400);
    case NoteType::LongStart:
    case NoteType::LongMiddle:
    case NoteType::LongEnd: return Color::Hex(0x1fe08a);
    case NoteType::LongEndFlick:
    case NoteType::Flick: return Color::Hex(0xff4687);
    default: return Color::Hex(0xa465ff);
  }
}

void LaneView::OnCreate() {
  auto make = [](const char* name) { return MaterialRef(std::make_shared<Material>(name)); };
  floorLook = make("Live/Floor");
  noteLook = make("Live/Note");
  ribbonLook = make("Live/Ribbon");
  curtainLook = make("Live/Curtain");
  burstLook = make("Live/Burst");
  sparkLook = make("Live/Glint");
  holdLook = make("Live/Hold");
  lineLook = make("Live/Line");
  touchLook = make("Live/Touch");
  triggerLook = make("Live/Trigger");
  // Room for what each frame sets: none of a song's shall have to make it.
  for (auto name : {"_Beat", "_Color", "_Alpha", "_White"}) floorLook->SetFloat(name, 0);
  for (auto name : {"_Beat", "_Color", "_Wide"}) lineLook->SetFloat(name, 0);
}

// The skin is read here and not while drawing: after a change of that option, Follow has to be
// called again. The play is not owned, and null leaves the lane drawn without notes.
void LaneView::Follow(const Live::Play* value) {
  play = value;
  if (play) noteLook->SetFloat("_Skin", static_cast<float>(NoteSkins::Find(play->Notes.Option().NoteType)));
}

// The option counts in tenths: 12 makes notes 1.2 times as high. Their width stays that of their
// lanes.
float LaneView::NoteScale() const { return play ? static_cast<float>(play->Notes.Option().NoteScale) * 0.1f : 1; }

// The bursts form a ring: with 24 places, the 25th hit overwrites the first, whether or not that
// has faded. What is needed of the note is copied, so the burst doesn't depend on it afterwards. A
// note without a finger that is no middle one bursts 0.7 of the way from where it is to the line;
// the others burst on the line itself.
void LaneView::Hit(const NoteBase& note, Evaluation evaluation) {
  auto spot = LaneLens::At(std::max(note.t, -0.1f));
  auto& burst = bursts[nextBurst++ % bursts.size()];
  burst = {note.x / LaneCalculator::LaneUnit,
    note.FingerId >= 0 || IsMiddle(note.Type) ? LaneLens::Line() : Lerp(spot.y, LaneLens::Line(), 0.7f), 0, 0,
    static_cast<uint32_t>(nextBurst), ColorOf(note.Type), evaluation, note.Type, note.Size, !note.IsLong()};
  burst.width = 200 + 60 * static_cast<float>(note.Size);
}

// lift is a speed in parts of the whole way per second: at 1.8 the lane is up about 0.56 seconds
// after the delay. Sinking at 1.3 takes about 0.77.
void LaneView::Rise(float delay) {
  lift = 1.8f;
  untilLift = delay;
}
void LaneView::Sink() {
  lift = -1.3f;
  untilLift = 0.35f;                             // the last note still shines
}

void LaneView::OnAnimate() {
  constexpr float deep = 700;
  // lift keeps its value when the way is done; the clamp is what holds the lane at 0 or 1.
  if (lift != 0 && (untilLift -= Time::Delta()) <= 0) lifted = std::clamp(lifted + lift * Time::Delta(), 0.f, 1.f);
  float depth = deep * (1 - Evaluate(lift < 0 ? Ease::InOutCubic : Ease::OutCubic, lifted));
  // Only the difference to the last depth is applied, so whatever else moves the host is kept.
  // From a depth of 700 to one of 500 it goes up by 200.
  Host().SetLocalPosition(Host().LocalPosition() - Vec3{0, depth - std::exchange(sunk, depth), 0});
  // A screen 768 units high gives 1.2, which puts the line at -235.2 instead of -196. All heights
  // from LaneLens depend on this, so it is set before anything is drawn with them.
  LaneLens::DepthScale = ObjectWorld::ScreenSize().y / 640;
  constexpr float solid = 0.8f;
  // People may be left out behind the lane only while it stands in its place and is dense enough
  // to cover them; a laneAlpha of 0.8 or less shows them again.
  LaneLens::IsSolid = lifted >= 1 && laneAlpha > solid;
  float step = Time::Delta();
  for (auto& burst : bursts) burst.age += step;
  bool isForgiving = play && play->Skills.IsActivating(LiveSkillType::EvaluationExpand);
  // Grows to full within a sixth of a second and shrinks within a quarter, so the line doesn't
  // jump when the skill starts or ends.
  wide = std::clamp(wide + (isForgiving ? 6.f : -4.f) * step, 0.f, 1.f);
  for (size_t lane = 0; lane < touched.size(); ++lane) {
    bool isCovered = play && play->Input->IsLaneCovered()[lane];
    // Full at once under a finger, gone 0.2 seconds after it leaves.
    touched[lane] = isCovered ? 1 : std::max(0.f, touched[lane] - step * 5);
  }
}

// The flag is shared and outlives this view; left set, it would keep people hidden behind a lane
// that is gone.
void LaneView::OnDestroy() { LaneLens::IsSolid = false; }

// The lane needs no play, all the rest does. The helpers for notes and bursts use play without
// asking, so they may be called only behind this check.
void LaneView::Draw(DrawList& list) {
  if (lifted <= 0) return;
  DrawLane(list);
  if (!play) return;
  auto notes = play->Notes.ActiveNotes();
  // Two rounds, as ground and sky have their own places in the sorting order: a ribbon of the sky
  // lies over heads on the ground, yet under the heads of the sky.
  for (bool isSky : {false, true}) {
    auto& ribbons = list.At(isSky ? SkyRibbons : Ribbons);
    for (auto* note : notes)
      if (IsSky(note->Type) == isSky && note->IsLong() && note->Next) DrawRibbon(ribbons, *note);
    auto& heads = list.At(isSky ? SkyNotes : Notes);
    for (auto* note : notes | std::views::reverse) {          // nearer ones cover those behind them
      if (IsSky(note->Type) != isSky) continue;
      // The curtain is added before its head, and goes as soon as a finger holds the note.
      if (isSky && note->Type != NoteType::SkyLongMiddle && note->FingerId < 0) DrawCurtain(heads, *note);
      DrawNote(heads, *note);
    }
  }
  DrawBursts(list);
}

void LaneView::DrawLane(DrawList& list) {
  auto& at = Host().World();
  static const PropertyId beatId("_Beat"), colorId("_Color"), alphaId("_Alpha"), whiteId("_White"), wideId("_Wide");
  // Floor and line get the same beat and colour, so that they pulse together.
  for (auto* look : {floorLook.get(), lineLook.get()}) {
    look->SetFloat(beatId, beat);
    look->SetColor(colorId, lineColor);
  }
  floorLook->SetFloat(alphaId, laneAlpha);
  floorLook->SetFloat(whiteId, isWhite);
  lineLook->SetFloat(wideId, wide);
  auto& buffer = list.At(Floor);
  static constexpr float side = 3.75f;                  // its borders shine a little further
  auto all = [](float) { return std::pair(-side, side); };
  // LaneLens::At isn't used below the end; one flat quad carries the floor on from there, 240
  // units down the screen. It shares the row at the end with the bent part, so no seam opens.
  auto edge = MakeRow(at, LaneLens::At(end), end, -side, side, {}), bottom = MakeRow(at, LaneLens::Below(240), -0.9f, -side, side, {});
  JoinRows(buffer.Quads({nullptr, floorLook.get()}, Surface::Picture, 1), bottom, edge, {}, false);
  // 56 pieces, as each is straight and only many of them follow the bend.
  LaneStrip::Add(buffer, at, floorLook.get(), end, 1, 56, {}, {}, {}, false, all);

  if (play)
    for (auto& line : play->Notes.BarLines()) {
      auto spot = LaneLens::At(line.t);
      if (line.t < end) continue;
      // Far lines would become thinner than can be seen: at a scale of 0.2 it would be 0.52, and
      // 0.8 is taken.
      float width = LaneLens::X(7, spot.scale), thick = std::max(0.8f, 2.6f * spot.scale);
      // Past the line it fades quickly: half at t = -0.0625, nothing from -0.125 on.
      buffer.AddPicture(at, {-width / 2, spot.y - thick / 2, width, thick}, {0, 0, 1, 1},
        Color{1, 1, 1, 0.34f * Emerged(line.t) * std::clamp(1 + line.t * 8, 0.f, 1.f)}, {});
    }
  for (size_t i = 0; i < touched.size(); ++i) {
    if (touched[i] <= 0) continue;
    // Lanes are counted from the left, places from the middle: lane 0 reaches from -3.5 to -2.5,
    // less 0.03 on both sides.
    float left = static_cast<float>(i) - 3.5f;
    auto light = Lerp(lineColor, Color{}, 0.35f);
    LaneStrip::Add(buffer, at, touchLook.get(), -0.05f, 0.62f, 14, light.WithAlpha(0.50f * touched[i]), light.WithAlpha(0), {}, true,
      [=](float) { return std::pair(left + 0.03f, left + 0.97f); });
  }
  float width = LaneLens::X(7.4f, 1), height = 52 * NoteScale();
  AddQuad(buffer, at, {-width / 2, LaneLens::Line() - height / 2, width, height}, {}, lineLook.get(), {});
}

void LaneView::DrawRibbon(DrawBuffer& buffer, const NoteBase& note) {
  auto& next = *note.Next;
  // Cut to what is in view. Where both ends lie beyond the same edge, nothing is left and it
  // returns.
  float from = std::max(note.t, end), to = std::min(next.t, 1.f);
  if (to <= from) return;
  // About 30 pieces for the whole lane: a length of 0.5 gets 15, a very short one still 2.
  int parts = std::clamp(static_cast<int>((to - from) * 30), 2, 30);
  using enum LiveStageOption::Highlight;
  auto& option = play->Notes.Option();
  bool isSky = IsSky(note.Type), isLit = note.isHighlighted && option.ContainsHighlight(isSky ? Sky : Long);
  // The shader tells the states by sign: below 0 for isThurough, which goes before being lit.
  // whole is the length before the cut.
  float state = note.isThurough ? -1.f : isLit ? 1.f : 0.f, whole = next.t - note.t;
  float startLane = note.x / LaneCalculator::LaneUnit, endLane = next.x / LaneCalculator::LaneUnit;
  float startWidth = static_cast<float>(note.Size), endWidth = static_cast<float>(next.Size);
  auto color = ColorOf(isSky ? NoteType::SkyLongStart : NoteType::LongStart).WithAlpha(isSky ? option.SkyAlpha : 0.9f);
  // The alpha is taken at the two ends only and runs evenly between them, so a ribbon that reaches
  // t = 1 fades along all of its visible part.
  LaneStrip::Add(buffer, Host().World(), ribbonLook.get(), from, to, parts, color.WithAlpha(color.a * Emerged(from)),
    color.WithAlpha(color.a * Emerged(to)), {state, 0, 0}, false, [&](float part) {
      // Measured on the whole note, not on the visible part, or the borders would slide as it
      // comes in. From t = 0.5 to 1.5, cut at 1, the far edge is at 0.5 of the way from one note
      // to the next.
      float along = whole > 0 ? (Lerp(from, to, part) - note.t) / whole : 0;
      float lane = Lerp(startLane, endLane, along), half = Lerp(startWidth, endWidth, along) / 2 - 0.09f;
      return std::pair(lane - half, lane + half);
    });
}

void LaneView::DrawHead(
  DrawBuffer& buffer, NoteType type, float lane, float y, float scale, float size, float stretch, float lit, float alpha) {
  // At the line a head is 27 high to each side of its middle. Far ones keep at least 4.2, so that
  // they can be seen; middle ones are flattened after that and may go down to 2.31.
  float halfWidth = LaneLens::X(size, scale) / 2 - 3 * scale, half = std::max(4.2f, noteHeight / 2 * scale * stretch);
  if (IsMiddle(type)) half *= 0.55f;
  NoteSkins::AddNote(buffer, Host().World(), *noteLook, type, {LaneLens::X(lane, scale), y}, halfWidth, half, lit, alpha);
}

void LaneView::DrawNote(DrawBuffer& buffer, const NoteBase& note) {
  if (note.t < end) return;
  auto spot = LaneLens::At(note.t);
  float size = static_cast<float>(note.Size), lane = note.x / LaneCalculator::LaneUnit, scale = NoteScale();
  // A missed note fades behind the line, half gone at t = -0.125; one that a finger holds stays
  // full.
  float alpha = Emerged(note.t) * (note.t < 0 && note.FingerId < 0 ? std::clamp(1 + note.t / 0.25f, 0.f, 1.f) : 1.f);
  if (note.DoubleLine && note.DoubleLine->isActive && !note.isThurough) {
    // Both at once: joined by a thin light.
    float other = note.DoubleLine->x / LaneCalculator::LaneUnit, from = std::min(lane, other), to = std::max(lane, other),
          thick = std::max(1.2f, 5 * spot.scale);
    // Both ends use the height and scale of this note, so the light is level. It comes before the
    // head, which covers its end.
    float left = LaneLens::X(from, spot.scale), right = LaneLens::X(to, spot.scale);
    buffer.AddPicture(
      Host().World(), {left, spot.y - thick / 2, right - left, thick}, {0, 0, 1, 1}, Color{1, 0.96f, 0.75f, 0.75f * alpha}, {});
  }
  DrawHead(buffer, note.Type, lane, spot.y, spot.scale, size, scale, note.isThurough ? -1.f : note.isHighlighted ? 1.f : 0.f, alpha);
  if (note.TriggerEffectId <= 0 || note.isThurough) return;
  // The sign floats above the head and keeps at least 12 units, however far it is.
  float wideStar = std::max(12.f, 62 * spot.scale), high = spot.y + noteHeight * 0.9f * spot.scale;
  AddQuad(buffer, Host().World(), {LaneLens::X(lane, spot.scale) - wideStar / 2, high - wideStar / 2, wideStar, wideStar},
    Color::Hex(0xffd65a).WithAlpha(alpha), triggerLook.get(), {});
}

void LaneView::DrawCurtain(DrawBuffer& buffer, const NoteBase& note) {
  if (note.isThurough || note.t < end) return;
  auto spot = LaneLens::At(note.t);
  float half = LaneLens::X(static_cast<float>(note.Size), spot.scale) / 2, x = LaneLens::X(note.x / LaneCalculator::LaneUnit, spot.scale),
        high = 150 * spot.scale;
  // An end wants the finger down again: its arrows fall.
  AddQuad(buffer, Host().World(), {x - half, spot.y, half * 2, high},
    ColorOf(note.Type).WithAlpha(play->Notes.Option().SkyAlpha * Emerged(note.t)), curtainLook.get(),
    {note.Type == NoteType::SkyLongEnd ? -2.5f : 2.5f, static_cast<float>(note.Size), 0});
}

// Without the option for effects, the copies of hit notes are still drawn: only the glow of held
// notes, the bursts and the sparks depend on it.
void LaneView::DrawBursts(DrawList& list) {
  auto& buffer = list.At(Effects);
  auto& at = Host().World();
  bool hasEffects = play->Notes.Option().ContainsEffect(LiveStageOption::Effect::Tap);
  if (hasEffects)
    for (auto* note : play->Notes.ActiveNotes()) {
      if (!note->isHolding || note->FingerId < 0) continue;
      float width = 150 + 60 * static_cast<float>(note->Size), x = LaneLens::X(note->x / LaneCalculator::LaneUnit, 1);
      AddQuad(buffer, at, {x - width / 2, LaneLens::Line() - width * 0.225f, width, width}, ColorOf(note->Type), holdLook.get(), {});
      // Sparks fly from it, one handful after the other.
      for (double delay : {0.0, 0.5}) {
        // The clock alone gives age and seed, so nothing is stored for a held note. At 1.4 seconds
        // there are 2.5 handfuls: the first is number 2 at half its age with seed 4, the second is
        // number 3, just starting, with seed 7. A seed stays until its handful ends, so sparks
        // don't jump.
        double handfuls = Time::ScaledSeconds() / burstSeconds + delay, count = std::floor(handfuls);
        DrawSparks(buffer,
          {.x = note->x / LaneCalculator::LaneUnit,
            .y = LaneLens::Line(),
            .width = width,
            .age = static_cast<float>(handfuls - count) * burstSeconds,
            .seed = static_cast<uint32_t>(2 * (count + delay)),
            .color = ColorOf(note->Type),
            .evaluation = Evaluation::Great});
      }
    }
  constexpr float copySeconds = 0.16f;
  for (auto& burst : bursts) {
    if (!burst.leavesCopy || burst.age >= copySeconds) continue;
    float part = burst.age / copySeconds;
    // The copy grows wider and collapses: at half its time it is 1.05 times as wide, 0.575 as high
    // and has an alpha of 0.75.
    DrawHead(
      buffer, burst.type, burst.x, burst.y, 1, static_cast<float>(burst.size) * (1 + 0.10f * part), 1 - 0.85f * part, 1, 1 - part * part);
  }
  if (!hasEffects) return;
  for (auto& burst : bursts) {
    // Places never used have an age of 10 and are passed over here.
    if (burst.age >= burstSeconds) continue;
    float x = LaneLens::X(burst.x, 1), width = burst.width;
    AddQuad(buffer, at, {x - width / 2, burst.y - width * 0.37f, width, width}, burst.color, burstLook.get(),
      {burst.age / burstSeconds, static_cast<float>(burst.evaluation), 0});
  }
  for (auto& burst : bursts)
    if (burst.age < burstSeconds) DrawSparks(buffer, burst);
}

// They fly up and fall.
void LaneView::DrawSparks(DrawBuffer& buffer, const Burst& burst) {
  // By the value of the evaluation: 0 gives 13 sparks, 1 gives 8, and from 2 on 4.
  static constexpr int counts[]{13, 8, 4};
  float part = burst.age / burstSeconds, out = 1 - (1 - part) * (1 - part) * (1 - part), half = burst.width / 2;
  Vec2 middle{LaneLens::X(burst.x, 1), burst.y + burst.width * 0.13f};
  auto color = Lerp(burst.color, Color{}, 0.6f).WithAlpha(1 - part * part);
  // The same seed gives the same sparks in each frame; only the age moves them. The draws must
  // keep their number and order, or the sparks would change while they fly.
  Random chance(burst.seed);
  for (int i = counts[std::min<size_t>(static_cast<size_t>(burst.evaluation), 2)]; i--;) {
    float angle = chance.Range(0.25f, 2.9f), speed = chance.Range(0.45f, 1.15f), size = chance.Range(0.03f, 0.075f) * (1 - part),
          reach = size * 5 * half;
    // out rushes ahead, 0.875 of the way at half the time, while the square of part pulls down
    // ever more: this makes the arc.
    Vec2 spot = middle + Vec2{std::cos(angle) * speed * out, std::sin(angle) * speed * out - 0.28f - 0.55f * part * part} * half;
    uint32_t first = buffer.VertexCount();
    buffer.AddPicture(
      Host().World(), {spot.x - reach, spot.y - reach, reach * 2, reach * 2}, {-5, -5, 10, 10}, color, {nullptr, sparkLook.get()});
    // Rises as the spark shrinks: 0.048 for a size of 0.05. The size is 0 at the full age, so the
    // age has to stay below burstSeconds.
    for (auto& vertex : buffer.VerticesFrom(first)) vertex.SetNormal({0.00012f / (size * size), 0, 0});
  }
}

DEFINE_COMPONENT(LaneView)
