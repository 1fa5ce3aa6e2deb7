/*
 * Puts up a card for a kind of note that the player hasn't mastered yet, and takes it away once
 * one was hit well. NoteLesson asks at each update which unknown kind comes within three seconds,
 * and Show acts when the answer changes. Judgements from the play mark a kind as known and hold
 * the card for a second of praise. The picture on the card loops on a clock of its own, apart from
 * that of the song. Both take their content from one table, and what is known lasts as long as the
 * component.
 */
#include "NoteLesson.h"
#include "LaneStrip.h"
#include "LaneView.h"
#include "NoteSkins.h"
#include "engine/anim/Tween.h"

using namespace NoteTypeExtension;

// ---- the picture

namespace {

struct Demonstration {
  NoteType first, last;
  float length;                                  // seconds from the first to the last
  float side;                                    // how far the hold leads aside
  float swipe;                                   // of the finger, when all is over
  const char *name, *text;
};
constexpr Demonstration demonstrations[]{{NoteType::Tap, NoteType::Tap, 0, 0, 0, "タップ", "ラインに重なったら\nタップ！"},
  {NoteType::Skill, NoteType::Skill, 0, 0, 0, "スキル", "星をタップすると\nアイドルの力が光る！"},
  {NoteType::LongStart, NoteType::LongEnd, 0.8f, 0, 0, "ロング", "押したまま、\n終わりで指をはなそう"},
  {NoteType::Flick, NoteType::Flick, 0, 0, 38, "フリック", "タップして、そのまま\n上へはじこう！"},
  {NoteType::LongStart, NoteType::LongEnd, 0.9f, 62, 0, "スライド", "押したまま、\n光の道をなぞろう"},
  {NoteType::SkyLongStart, NoteType::SkyLongEnd, 0.8f, 0, -26, "スカイ", "押したまま、\n終わりで下へはらおう"}};
// Of uses the kind as an index, so the rows must keep the order of NoteKind. This check finds a
// missing row, but not two that are swapped.
static_assert(std::size(demonstrations) == static_cast<size_t>(NoteKind::Count));
const Demonstration& Of(NoteKind kind) { return demonstrations[static_cast<size_t>(kind)]; }

constexpr float meets = 0.8f, rest = 0.5f;        // seconds until the first note is at the line, and after the last one
// The speed is in units per second: a first note starts 0.8 * 90 = 72 above the line, at 62.
constexpr float speed = 90, line = -10, halfWidth = 42, halfNote = 9;

}

void NotePicture::OnCreate() {
  Graphic::OnCreate();
  noteLook = std::make_shared<Material>("Live/Note");
  ribbonLook = std::make_shared<Material>("Live/Ribbon");
}

void NotePicture::Show(NoteKind value) {
  kind = value;
  time = 0;
}

// The path of a hold is centred: with a side of 62 it leads from -31 at the first note to 31 at
// the last, and stays at these ends before and after. A length of 0 must not reach the division.
float NotePicture::SideAt(float moment) const {
  auto& shape = Of(kind);
  float part = shape.length > 0 ? std::clamp((moment - meets) / shape.length, 0.f, 1.f) : 0;
  return (part - 0.5f) * shape.side;
}

void NotePicture::OnAnimate() {
  auto& shape = Of(kind);
  // One round of a tap takes 0.8 + 0 + 0.5 = 1.3 seconds, one of a long note 2.1.
  time = std::fmod(time + Time::Delta(), meets + shape.length + rest);
  Changed();
  float over = std::clamp((time - meets - shape.length) / 0.16f, 0.f, 1.f),
        gone = std::clamp((time - meets - shape.length - 0.2f) / 0.2f, 0.f, 1.f);
  // The finger waits aside until 0.55, closes in during the last quarter second and touches at
  // 0.8. Without a swipe it draws back as it fades; with one it stays where the swipe has led it.
  float away = std::clamp((meets - time) / 0.25f, 0.f, 1.f) + (shape.swipe == 0 ? gone : 0);
  finger->Host().SetAnchoredPosition(Vec2{SideAt(time) + 4 + 14 * away, line - 16 - 6 * away + shape.swipe * over});
  finger->SetOpacity(1 - gone);
}

void NotePicture::Draw(DrawBuffer& buffer, const Placement& at, float opacity) {
  auto& shape = Of(kind);
  auto box = Host().Bounds();
  auto light = Color::Hex(0xffffff);
  for (float x : {-27.f, 27.f})
    buffer.AddPicture(at, {x - 0.75f, box.y, 1.5f, box.height}, {0, 0, 1, 1}, light.WithAlpha(0.16f * opacity), {});
  buffer.AddPicture(at, {box.x, line - 2, box.width, 4}, {0, 0, 1, 1}, Color::Hex(0xff9fd8).WithAlpha(opacity), {});

  float end = meets + shape.length;
  auto height = [&](float moment) { return std::max(line + (moment - time) * speed, line); };
  // What has been played of the hold is cut off at the line. From there on height and side both
  // change evenly with the moment, so two rows are enough for the whole ribbon.
  float from = std::max(time, meets), to = std::min(end, time + (box.Top() - line) / speed);       // no farther than is seen
  if (from < to) {
    auto color = LaneView::ColorOf(shape.first).WithAlpha(0.9f * opacity);
    auto row = [&](float moment) {
      float x = SideAt(moment), y = height(moment);
      return LaneStrip::Row{at.Apply({x - halfWidth + 5, y}), at.Apply({x + halfWidth - 5, y}), moment, 2 * halfWidth - 10, color.Packed()};
    };
    LaneStrip::JoinRows(
      buffer.Quads({nullptr, ribbonLook.get()}, Surface::Picture, 1), row(from), row(to), {time > meets ? 1.f : 0.f, 0, 0}, false);
  }
  auto note = [&](NoteType type, float moment, bool isHeld) {
    float spread = isHeld ? 0 : std::clamp((time - moment) / 0.16f, 0.f, 1.f);          // hit, it bursts
    if (spread >= 1) return;
    float y = height(moment), appears = std::clamp((box.Top() - y) / 20, 0.f, 1.f);
    NoteSkins::AddNote(buffer, at, *noteLook, type, {SideAt(std::max(moment, isHeld ? time : moment)), y}, halfWidth * (1 + 0.15f * spread),
      halfNote * (1 - 0.6f * spread), time >= moment ? 1.f : 0.f, appears * (1 - spread) * opacity);
  };
  if (shape.length > 0) note(shape.last, end, false);
  // While held, the first note stays on the line and follows the path. At the end its burst is
  // long over (0.8 / 0.16 is more than 1), so it vanishes just as the last note begins to burst in
  // its place.
  note(shape.first, meets, shape.length > 0 && time < end);
}

// ---- which of them

std::optional<NoteKind> NoteLesson::KindOf(const NoteBase& note) {
  switch (note.Type) {
    case NoteType::Tap: return NoteKind::Tap;
    case NoteType::Skill: return NoteKind::Skill;
    case NoteType::Flick: return NoteKind::Flick;
    // A hold is a slide when a middle note follows its start. Middles and ends have no kind of
    // their own, so a hold is announced by its start alone.
    case NoteType::LongStart: return note.Next && IsMiddle(note.Next->Type) ? NoteKind::Slide : NoteKind::Long;
    case NoteType::SkyLongStart: return NoteKind::Sky;
    default: return {};
  }
}

Task<> NoteLesson::SetActionAsync() {
  // Without a play nothing is subscribed and OnUpdate does nothing, so the other methods use it
  // unchecked.
  play = Live::Play::Current();
  if (play) play->OnJudged.Subscribe(*this, [this](auto& judged) { OnJudged(judged); });
  return {};
}

// Early enough to be read before the note is there, and as long as it can still be hit.
std::optional<NoteKind> NoteLesson::ComingUp() {
  constexpr float toRead = 3;
  auto& notes = play->Notes.AllNotes();
  // A hold counts until its last note can no longer be hit, not just its start.
  auto end = [](const NoteBase* note) {
    while (note->IsLong() && note->Next) note = note->Next;
    return note->Time + note->missTime;
  };
  while (next < notes.size() && end(&notes[next]) < play->Time()) ++next;
  // The search stops at the first note beyond three seconds, which needs the notes in order of
  // time. A long hold can keep the start of the search back while shorter notes after it are over,
  // so the end is tested again here.
  for (size_t i = next; i < notes.size() && notes[i].Time < play->Time() + toRead; ++i)
    if (auto kind = KindOf(notes[i]); kind && !isKnown[static_cast<size_t>(*kind)] && end(&notes[i]) > play->Time()) return kind;
  return {};
}

void NoteLesson::OnUpdate() {
  if (play && play->Time() >= praiseEnds) Show(ComingUp());
}

void NoteLesson::Show(std::optional<NoteKind> kind) {
  // This is called at each update; without the early return the tweens would start over every
  // time. When the card leaves, its texts and the praise stay as they are, to fade with it.
  if (kind == std::exchange(shown, kind)) return;
  Tween::Alpha(*card, kind ? 1 : 0, 0.25f);
  if (!kind) return;
  praise->SetActive(false);
  title->SetText(Of(*kind).name);
  text->SetText(Of(*kind).text);
  picture->Show(*kind);
  card->Host().SetScale(0.9f);
  Tween::Scale(card->Host(), 1, 0.3f).SetEase(Ease::OutBack);
}

// A hold is known when it was held to its end.
void NoteLesson::OnJudged(const Live::Play::Judged& judged) {
  // During the praise the card still shows a kind that is already known, so further hits must not
  // count for it.
  if (!shown || play->Time() < praiseEnds || !EvaluationExtension::IsConnected(judged.Evaluation)) return;
  auto type = judged.Note.Type;
  // Kinds with a length wait for an end, sky or not as the card asks; the others need exactly
  // their own type.
  bool isIt = Of(*shown).length > 0 ? IsEnd(type) && IsSky(type) == (shown == NoteKind::Sky) : type == Of(*shown).first;
  if (!isIt) return;
  isKnown[static_cast<size_t>(*shown)] = true;
  // As praiseEnds stays in the past, the next update can already take the card away.
  if (shown == NoteKind::Skill) return;          // the idol who flashes up needs the place
  praiseEnds = play->Time() + 1;
  praise->SetActive(true);
  praise->SetScale(0.6f);
  Tween::Scale(*praise, 1, 0.25f).SetEase(Ease::OutBack);
}

DEFINE_COMPONENT(NotePicture)
DEFINE_COMPONENT(NoteLesson)
