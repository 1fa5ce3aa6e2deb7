/*
 * Shows a list of songs on a turning reel, using a small pool of rows again and again. Drags, the
 * wheel and the arrows are passed to motion; OnUpdate carries it on by a frame, and Place lays the
 * rows out around its position. Row numbers count along the reel and can run past the list, and
 * SongOn turns them into songs. A turn by hand publishes turned at once and stopped at rest, while
 * TurnTo publishes nothing itself.
 */
#include "SongReel.h"
#include "SongSelectModels.h"
#include "engine/anim/Ease.h"
#include "foundation/GameUtility.h"
#include "foundation/Sounds.h"
#include "live/result/LiveAchieve.h"
#include "live/view/ChartLook.h"
#include "net/TutorialManager.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"

// ---- a song

void SongReelRow::Show(const ChartModel* shown) {
  face->SetActive(shown);
  sleeve->SetActive(!shown);
  if (!shown) return;
  auto& chart = *shown;
  // Charts of one song in different difficulties share a jacket, so the texture is loaded only
  // when the music id changes.
  if (std::exchange(shownMusicId, chart.MusicInfo.MusicId) != chart.MusicInfo.MusicId)
    ResourceManager::Instance().LoadTexture(
      *jacket, chart.MusicInfo.JacketName(), {.scale = SongSelectTextureScaleCalculator::JacketTextureScale()});
  title->SetText(chart.ChartName());
  artist->SetText(chart.ChartArtistName());
  level->SetText(chart.LevelText);
  levelPlate->SetColor(Lerp(ChartLook::ColorOf(chart.Difficulty), Color::Hex(0x2a1450), 0.25f));
  auto open = chart.OpenType().Value();
  auto state =
    OpenTypeExtension::IsReleased(open) ? chart.LiveRecordModel.ClearState : ClearState::None;     // she may have sung it in an event
  constexpr std::string_view words[]{"", "CLEAR", "FULL COMBO", "ALL PERFECT"}, signs[]{"", "check", "crown", "sparkle"};
  clear->Host().SetActive(state != ClearState::None);
  clear->SetName(signs[static_cast<size_t>(state)]);
  clearText->SetText(words[static_cast<size_t>(state)]);
  auto rewards = ChartUtility::IsMedley(chart.Category) ? 0 : LiveStage::LiveAchieveModel(chart).CountNotAchieved();
  rewardCount->Host().Parent()->SetActive(rewards > 0);
  rewardCount->SetText(std::to_string(rewards));
  bool isOver = chart.IsNotClearLegendMission() && Player::Instance().LegendPlayableCount <= 0;
  closed->SetActive(!OpenTypeExtension::IsReleased(open) || isOver);
  closedSign->SetName(OpenTypeExtension::IsLock(open) ? "lock" : OpenTypeExtension::IsReleasable(open) ? "sparkle" : "clock");
}

void SongReelRow::Place(Vec2 position, float scale) {
  Host().SetAnchoredPosition(position);
  face->SetScale(scale);                        // the row's own size is its button's
}
void SongReelRow::Mark(bool isChosen) {
  if (auto button = Get<Button>(); button->IsSelected() != isChosen) button->Select(isChosen);
}

void SongReelRow::OnPointerDown(const PointerEvent& event) { GetAbove<SongReel>()->OnPointerDown(event); }
void SongReelRow::OnPointerUp(const PointerEvent& event) { GetAbove<SongReel>()->OnPointerUp(event); }

// ---- the reel

static constexpr float rowDistance = 88, entrySeconds = 0.3f, entryStep = 0.05f;

void SongReel::OnStart() {
  up->Clicked().Subscribe(*this, [this] { Turn(-1); });
  down->Clicked().Subscribe(*this, [this] { Turn(1); });
  Get<RectMask>()->SetFade({0, 8, 0, 20});
}

void SongReel::Show(std::vector<const ChartModel*> newSongs, int chosen, bool comesIn) {
  songs = std::move(newSongs);
  hasChosen = chosen >= 0;
  int last = std::max(static_cast<int>(songs.size()) - 1, 0);
  constexpr int far = 1'000'000'000;
  motion.first = IsEndless() ? -far : 0;
  motion.last = IsEndless() ? far : last;
  if (comesIn) age = 0;
  empty->SetActive(songs.empty());
  // The same number may now stand for another song, so each row must draw itself anew.
  for (auto& row : rows) row->number.reset();
  // With no song chosen the list is centred: four songs give 1.5, halfway between the second and
  // the third.
  Put(hasChosen ? chosen : last / 2.0);
}

void SongReel::TurnTo(int song, bool isImmediately) {
  int row = song, count = static_cast<int>(songs.size());
  if (IsEndless()) {                            // the shorter way round
    int from = static_cast<int>(motion.Target());
    // With 20 songs, from row 18 to song 1: -17 + 10 = -7 repeats to 13, less 10 is 3, so it turns
    // on to row 21 and not back by 17.
    row = from + GameUtility::RepeatValue(song - from + count / 2, count) - count / 2;
  }
  if (isImmediately) Put(row);
  else motion.TurnTo(row);
}

void SongReel::Put(double row) {
  motion.Put(row);
  // Set here so that OnUpdate sees no change and plays no sound for a jump.
  marked = motion.Passing();
  Place();
}

bool SongReel::CanTurn() const { return hasChosen && songs.size() > 1 && !TutorialManager::Instance().InTutorial(); }

int SongReel::SongOn(int row) const {
  int count = static_cast<int>(songs.size());
  if (IsEndless()) return GameUtility::RepeatValue(row, count);
  return row >= 0 && row < count ? row : -1;
}

// ---- by hand

void SongReel::OnPointerDown(const PointerEvent&) {
  // OnDragBegin comes here too, so a press that already holds the reel must not decide isCaught
  // again.
  if (motion.IsHeld()) return;
  isCaught = motion.Passing() != static_cast<int>(motion.Target());
  if (CanTurn()) motion.Hold();
}
void SongReel::OnDrag(const PointerEvent& event) {
  if (!motion.IsHeld()) return;
  motion.Pull((Host().ToLocal(event.position) - Host().ToLocal(event.position - event.delta)).y / rowDistance);
  Turned();
}
void SongReel::OnPointerUp(const PointerEvent&) {
  if (!motion.IsHeld()) return;
  motion.LetGo(Time::UnscaledDelta());
  Turned();
}

bool SongReel::OnWheel(Vec2 notches) {
  if (!CanTurn() || motion.IsHeld()) return true;
  // Three steps of 0.4 make -1.2: one row up is turned, and -0.2 is kept for the next.
  wheel -= notches.y;
  int whole = static_cast<int>(wheel);
  wheel -= static_cast<float>(whole);
  if (whole) Turn(whole);
  return true;
}

void SongReel::Turn(int count) {
  // Counted from the target and not the position, so two quick taps on an arrow go two rows.
  motion.TurnTo(static_cast<int>(motion.Target()) + count);
  Turned();
}
void SongReel::Turned() {
  isTurning = true;
  turned.Publish(SongOn(static_cast<int>(motion.Target())));
}

// ---- a frame

void SongReel::OnUpdate() {
  float seconds = Time::UnscaledDelta();
  // Asked before age grows, so the frame in which the entry ends is still placed.
  bool comesIn = age < entrySeconds + entryStep * static_cast<float>(rows.size()), moves = motion.Move(seconds);
  age += seconds;
  int before = std::exchange(marked, motion.Passing());
  // Rows that pass within 0.05 seconds of the last sound stay silent; marked moves on all the
  // same.
  if (marked != before && Time::Seconds() - lastTick >= 0.05) {
    lastTick = Time::Seconds();
    PlaySE(SE::SelectCursor);
  }
  if (moves || comesIn) Place();
  if (motion.IsThere() && std::exchange(isTurning, false)) stopped.Publish();
}

void SongReel::Place() {
  MakeRows();
  constexpr int above = 3;
  // Floor and not a plain cast, since positions can be below zero: at 10.4 the rows start from 7,
  // at -0.5 from -4.
  int first = static_cast<int>(std::floor(motion.Position())) - above;
  for (int number = first; number < first + std::ssize(rows); ++number) PlaceRow(number);
  up->Host().SetActive(CanTurn() && motion.Target() > motion.first);
  down->Host().SetActive(CanTurn() && motion.Target() < motion.last);
}

// One more at each end than is seen: its jacket is there when it comes.
void SongReel::MakeRows() {
  auto needed = static_cast<size_t>(Host().Size().y / rowDistance + 4);
  if (rows.size() >= needed) return;
  while (rows.size() < needed) {
    auto row = rowBase->Host().Clone(rowBase->Host().Parent())->Get<SongReelRow>();
    // The number is read at the tap, as the row may have been given others by then. Past the ends
    // SongOn gives -1, which is published too.
    row->Get<Button>()->Clicked().Subscribe(*this, [this, row] {
      if (!isCaught) tapped.Publish(SongOn(*row->number));
    });
    rows.push_back(row);
  }
  // With another count of rows a number falls to another row, so none may keep what it showed.
  for (auto& row : rows) row->number.reset();
}

void SongReel::PlaceRow(int number) {
  auto& row = *rows[GameUtility::RepeatValue(number, static_cast<int>(rows.size()))];
  if (row.number != number) {
    int song = SongOn(number);
    row.number = number;
    row.Host().SetActive(song >= 0 || hasChosen);
    row.Show(song >= 0 ? songs[song] : nullptr);
  }
  // They follow the slash behind the jacket, and come in from the left, the middle first.
  auto away = static_cast<float>(number - motion.Position()), distance = std::abs(away);
  float progress = Evaluate(Ease::OutCubic, std::clamp((age - entryStep * distance) / entrySeconds, 0.f, 1.f));
  // The curve would turn back beyond 2, so farther rows keep its value there, -12.
  float bend = std::min(away, 2.f);
  Vec2 at{3 * bend * bend - 12 * bend - 560 * (1 - progress), -rowDistance * away};
  float scale = 1;
  if (hasChosen) {                              // one is larger, and its neighbours make room
    scale += 0.08f * std::max(0.f, 1 - distance);
    // The shift grows to 4 over the first row and then stays, so rows slide without a jump.
    at.y -= 4 * std::clamp(away, -1.f, 1.f);
  }
  row.Place(at, scale);
  row.Mark(hasChosen && number == marked);
}

DEFINE_COMPONENT(SongReelRow)
DEFINE_COMPONENT(SongReel)
