/*
 * Turns touches, recorded frames or the clock alone into judgements of notes. InputManager splits
 * an engine frame into moments, records each as a LiveStageFrameData and hands it to updateStatus;
 * ReplayInputManager feeds recorded frames into the same method, so both are judged by one path.
 * There a new touch looks for a note in DisplayNotes, and holds and flicks move on to trackNotes,
 * where evaluateTrack follows them until they are judged. Automatic play skips the touches and
 * calls JudgeTap and evaluateTrack itself. The time being judged is currentTime, which may lie
 * before the stage clock.
 */
#include "InputManager.h"
#include "foundation/ScreenUtility.h"

namespace LiveStage::Main {

using Engine::TouchPhase;
using namespace NoteTypeExtension;

static constexpr float outside = 100;            // lanes from the middle

static bool IsOver(TouchPhase phase) { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }

InputManagerBase::InputManagerBase(const Stage& stage) : stage(stage) {
  auto notes = static_cast<size_t>(stage.noteManager.TotalCombo());
  trackNotes.reserve(notes);
  gapList.reserve(notes);
}

void InputManagerBase::updateStatus(const LiveStageFrameData& frame) {
  // The stage is brought to the moment of the touch before anything is judged against it.
  stage.events.GoTo(currentTime = frame.Time);
  // The frame before is the last one judged, not the last one drawn; getEvaluationTrack needs it
  // to see a finger cross a height.
  previousFrameTouches = touches;
  touches.present = 0;
  for (auto& touch : frame.All()) {
    if (touch.fingerId < 0 || touch.fingerId >= LiveStageFrameData::MaxTouches) continue;
    touches.byFinger[touch.fingerId] = touch;
    // One bit for each finger, so finger numbers must stay below 32.
    touches.present |= 1u << touch.fingerId;
    if (!IsOver(touch.phase)) {
      // Lane 0 is centred at -3 and lane 6 at 3: 1.4 rounds to 1 and covers lane 4, while 5.7
      // would be 9 and is held at 6. Covered lanes add up over several moments; the callers clear
      // them.
      auto lane = std::clamp(std::nearbyint(touch.position.x) + 3, 0.f, LaneNum - 1.f);
      isLaneCovered[lane] = true;
    }
    if (touch.phase == TouchPhase::Began) FindNote(touch);
  }
  evaluateTrack();
  stage.events.GoTo(currentTime);               // a note may have waited behind one that was hit
}

// The first note within reach, even when a later one is nearer.
void InputManagerBase::FindNote(const LiveTouch& touch) {
  // The search must end with the first hit, because JudgeTap removes that note from the list being
  // walked.
  auto& notes = stage.noteManager.DisplayNotes;
  for (size_t i = 0; i < notes.size(); ++i)
    if (notes[i]->IsTarget(touch.position.x, LiveStageConfig::TapMargin, currentTime)) return JudgeTap(i, touch.fingerId);
  stage.events.PlayTapSE(SeNameEmpty);
}

void InputManagerBase::JudgeTap(size_t displayIndex, int32_t fingerId) {
  auto& notes = stage.noteManager.DisplayNotes;
  // The note is used after its entry is erased, so the list must not own it.
  auto& note = *notes[displayIndex];
  notes.erase(notes.begin() + static_cast<ptrdiff_t>(displayIndex));
  // Positive when early: a note at 10.00 tapped at 9.98 adds 0.02.
  gapList.push_back(note.Time - currentTime);
  auto evaluation = getEvaluation(note, GetTapEvaluations(note.Type));
  // Touching a flick does not settle it. It is only followed from here, and evaluateTrack gives
  // the judgement that counts.
  if (note.Type == NoteType::Flick) {
    note.FingerId = fingerId;
    trackNotes.push_back(&note);
    return;
  }
  bool isHold = note.IsLong();
  stage.noteManager.EvaluateNote(note, evaluation);
  if (!isHold) return note.Deactivate();
  // A hold whose start breaks the combo is not followed, nor is one without a next note, since
  // evaluateTrack reads Next unchecked.
  if (!EvaluationExtension::IsConnected(evaluation) || !note.Next) return;
  note.FingerId = fingerId;
  trackNotes.push_back(&note);
  stage.events.StartLoopSE();
}

// The index of the first window that fits is the evaluation, so windows must run from narrowest to
// widest. With windows of 0.03 and 0.06, a distance of 0.05 gives index 1, Great. Beyond them all,
// notes that may be skipped give None and others Miss.
Evaluation InputManagerBase::getEvaluation(const NoteBase& note, std::span<const float> windows) {
  float distance = std::abs(note.Time - currentTime);
  for (size_t i = 0; i < windows.size(); ++i)
    if (distance <= windows[i]) return getSkillAppliedEvaluation(static_cast<Evaluation>(i));
  return CanSkipEvaluation(note.Type) ? Evaluation::None : Evaluation::Miss;
}

// A lower number is better, so one less turns Good into Great and Great into Perfect. A Bad saved
// by ComboContinue uses up one of its charges and stays Good, even while EvaluationExpand is
// active.
Evaluation InputManagerBase::getSkillAppliedEvaluation(Evaluation evaluation) {
  auto& skills = stage.skillManager;
  if (evaluation == Evaluation::Great || evaluation == Evaluation::Good)
    return skills.IsActivating(LiveSkillType::EvaluationExpand) ? static_cast<Evaluation>(static_cast<int32_t>(evaluation) - 1)
                                                                : evaluation;
  if (evaluation != Evaluation::Bad || skills.GetEffect(LiveSkillType::ComboContinue) <= 0) return evaluation;
  skills.DecrementContinueNum();
  return Evaluation::Good;
}

// None means that the finger is to be followed further. A finger missing from the frame, also one
// outside the playable area, is a Miss.
Evaluation InputManagerBase::getEvaluationTrack(const NoteBase& note, int32_t fingerId) {
  auto* touch = touches.Find(fingerId);
  if (!touch) return Evaluation::Miss;
  bool isOnTarget = note.IsTarget(touch->position.x, LiveStageConfig::OtherMargin, currentTime);

  // Process turns slow movement into Stationary, so Moved stands for a fast one here.
  if (touch->phase == TouchPhase::Moved && isOnTarget) {
    if (note.Type == NoteType::LongEndFlick) return getEvaluation(note, LiveStageConfig::LongEndFlickEvaluations);
    if (note.Type == NoteType::Flick) return getEvaluation(note, LiveStageConfig::OtherEvaluations);
    auto* before = previousFrameTouches.Find(fingerId);
    bool hasCrossed =
      (before ? before->position.y : 0) >= LiveStageConfig::SkyEndPosition && touch->position.y < LiveStageConfig::SkyEndPosition;
    if (note.Type == NoteType::SkyLongEnd && hasCrossed) return getEvaluation(note, LiveStageConfig::SkyEndEvaluations);
  }
  if (IsOver(touch->phase)) {
    // Lifting ends everything: a flick let go without a fast movement is still Good, and a sky end
    // that was not crossed downwards gets Good at best.
    if (!isOnTarget || IsMiddle(note.Type)) return Evaluation::Miss;
    if (IsFlick(note.Type)) return Evaluation::Good;
    if (note.Type == NoteType::LongEnd) return getEvaluation(note, LiveStageConfig::OtherEvaluations);
    return getEvaluation(note, LiveStageConfig::SkyEndEvaluations) <= Evaluation::Great ? Evaluation::Good : Evaluation::Miss;
  }
  // Lateness is measured by the stage clock, not by the moment being judged.
  if (note.IsPassed(stage.clock.Time)) return note.Type == NoteType::Flick ? Evaluation::Good : Evaluation::Miss;
  if (isOnTarget && IsMiddle(note.Type) && note.Time <= currentTime) return getEvaluation(note, LiveStageConfig::OtherEvaluations);
  return Evaluation::None;
}

void InputManagerBase::evaluateTrack() {
  for (size_t i = 0; i < trackNotes.size();) {
    // The list holds the head; what is judged is the note after it.
    auto& head = *trackNotes[i];
    auto& note = *head.Next;
    auto evaluation = getEvaluationTrack(note, head.FingerId);
    if (evaluation == Evaluation::None) {
      ++i;
      continue;
    }
    auto type = note.Type;
    stage.noteManager.EvaluateNote(note, evaluation);
    bool isConnected = EvaluationExtension::IsConnected(evaluation);
    if (isConnected && IsMiddle(type) && note.Next) {
      // The rest of the hold takes the same slot with a new head, and is first judged at the next
      // call.
      trackNotes[i++] = &head.DetachFromLong();
      continue;
    }
    if (isConnected) {
      note.Deactivate();
      head.Deactivate();
    } else head.OnEvaluated(evaluation);
    // The index stays, as the following entry has moved into this slot.
    trackNotes.erase(trackNotes.begin() + static_cast<ptrdiff_t>(i));
    if (type != NoteType::Flick) stage.events.StopLoopSE();
  }
}

void InputManagerBase::RemoveTrackNotes() {
  for (auto* head : trackNotes) {
    auto& note = *head->Next;
    head->OnEvaluated(Evaluation::Miss);
    stage.noteManager.EvaluateNote(note, Evaluation::Miss);
    stage.events.StopLoopSE();
    stage.events.PlayTapSE(SeNameMiss);
  }
  trackNotes.clear();
}

// ---- touches

TouchScreen TouchScreen::Current() {
  auto size = ScreenUtility::GetCurrentResolution();
  return {{static_cast<float>(size.x), static_cast<float>(size.y)}, ScreenUtility::GetScaledScreenSize().x};
}
Engine::Vec2 TouchScreen::ToLane(Engine::Vec2 pixel) const {
  // The width of the screen in lanes: a lane is 914 / 7 = 130.6 units, so 1136 units are about 8.7
  // lanes, and x runs from -4.35 to 4.35 with 0 in the middle.
  float width = PointToLane();
  return {width / resolution.x * pixel.x - width * 0.5f, pixel.y / resolution.y - 0.5f};
}
Engine::Vec2 TouchScreen::ToPixel(Engine::Vec2 lane) const {
  float width = PointToLane();
  return {(lane.x + width * 0.5f) / width * resolution.x, (lane.y + 0.5f) * resolution.y};
}

void InputManager::UpdateStatus(std::span<const Engine::Touch> engineTouches) {
  isLaneCovered.fill(false);
  now = stage.clock.Time;
  if (engineTouches.empty() && !isResuming) return;
  auto all = engineTouches;
  if (std::exchange(isResuming, false)) {
    // Fingers that were lifted while the live stood still let go now.
    leavingTouches.clear();
    for (auto touch : pausingTouches) {
      if (std::ranges::find(engineTouches, touch.finger, &Engine::Touch::finger) != engineTouches.end()) continue;
      touch.phase = TouchPhase::Ended;
      touch.delta = {};
      touch.age = 0;
      leavingTouches.push_back(touch);
    }
    // The span is taken only after this, because growing the vector could move its elements.
    leavingTouches.insert(leavingTouches.end(), engineTouches.begin(), engineTouches.end());
    all = leavingTouches;
  }

  // From the earliest moment of this frame to now.
  float age = std::numeric_limits<float>::max();
  // Each round steps to the next smaller age. Touches aged 0.010 and 0.004 give moments at 0.010,
  // 0.004 and 0, so the present is always judged last.
  while (age > 0) {
    float next = 0;
    for (auto& touch : all)
      if (touch.age < age) next = std::max(next, touch.age);
    age = next;
    Process(age, all, true);
    Process(age, all, false);
  }
  // Saved only after all moments are done, because Process puts resting fingers where they were at
  // the end of the frame before.
  for (auto& touch : all)
    if (touch.finger >= 0 && touch.finger < LiveStageFrameData::MaxTouches) lastPlaces[touch.finger] = screen.ToLane(touch.position);
}

// The fingers as they were so long ago. A finger that is lifted out of a fast movement moves first, in a frame of its own.
void InputManager::Process(float age, std::span<const Engine::Touch> all, bool isBeforeLifting) {
  // Time does not run back behind the last judged moment: at 10.00, an age of 0.02 after a
  // judgement at 9.99 gives 9.99. If the clock itself was set back, now is the limit.
  LiveStageFrameData frame{.Time = std::max(now - age, std::min(currentTime, now))};
  bool isAnyDown = false, isAnyLiftedFast = false;
  for (auto& touch : all) {
    if (touch.finger < 0 || touch.finger >= LiveStageFrameData::MaxTouches) continue;
    LiveTouch seen{touch.finger, touch.phase, screen.ToLane(touch.position)};
    auto rest = [&] {
      seen.phase = TouchPhase::Stationary;
      seen.position = lastPlaces[touch.finger];
    };
    // Pixels by seconds and dots per inch give inches per second: 16 pixels in 0.02 s at 160 dpi
    // are 5, compared squared as 25. The negated comparison lets a zero deltaTime, which can give
    // NaN, count as fast when there was movement.
    Engine::Vec2 speed = touch.delta / (touch.deltaTime * screen.dpi);
    bool isFast = touch.delta != Engine::Vec2() && !(speed.x * speed.x + speed.y * speed.y < LiveStageConfig::FlickThreshold);
    if (touch.phase == TouchPhase::Began) {
      // Not down yet at this moment. Began itself is passed on just once, in the second pass at
      // its own age.
      if (touch.age < age || (touch.age == age && isBeforeLifting)) continue;
      if (touch.age > age) seen.phase = TouchPhase::Stationary;
    } else if (IsOver(touch.phase)) {
      if (touch.age > age) continue;
      if (touch.age < age) rest();
      else if (isBeforeLifting) {
        if (isFast && touch.phase == TouchPhase::Ended) {
          // The flick is seen as movement first; the second pass at the same age then lifts the
          // finger.
          seen.phase = TouchPhase::Moved;
          isAnyLiftedFast = true;
        } else rest();
      }
    } else if (age > 0 || isBeforeLifting) rest();
    else if (touch.phase == TouchPhase::Moved && !isFast) seen.phase = TouchPhase::Stationary;
    // Set even for a finger outside the field, so that a frame still goes out and its note can be
    // judged.
    isAnyDown = true;
    if (std::abs(seen.position.x) <= XHalf && std::abs(seen.position.y) <= YHalf) frame.Add(seen);
  }
  if (!isAnyDown || (isBeforeLifting && !isAnyLiftedFast)) return;
  // All fingers have left the lanes. A replay keeps no frame without a touch, so there is one that reaches nothing.
  if (!frame.TouchCount) frame.Add({0, TouchPhase::Canceled, {outside, 0}});
  // What is recorded is exactly what is judged next, which lets a replay repeat it.
  stage.frames.Add(frame);
  updateStatus(frame);
}

// ---- replays

void ReplayInputManager::UpdateStatus(std::span<const Engine::Touch>) {
  // What comes before the next frame is due now.
  float now = stage.clock.Time, end = now + std::clamp(now - std::exchange(lastClock, now), 0.f, 0.1f);
  // Looks ahead by the length of the last frame, at most 0.1 s: going from 10.00 to 10.02 plays
  // everything before 10.04. If nothing is due, covered lanes and current frame stay as they were.
  for (; next < recorded.size() && recorded.TimeOf(next) < end; ++next) {
    isLaneCovered.fill(false);
    updateStatus(current = recorded[next]);
  }
}

// ---- automatic play

void AutoTicketLiveInputManager::UpdateStatus(std::span<const Engine::Touch>) {
  stage.skillManager.UpdateStatus();
  currentTime = stage.clock.Time;
  // JudgeTap takes the front note out, which moves the loop on; notes are due from a hundredth of
  // a second before their time.
  auto& notes = stage.noteManager.DisplayNotes;
  while (!notes.empty() && notes.front()->RemainingTime(currentTime) < 0.01f) JudgeTap(0, 0);
  evaluateTrack();
}
Evaluation AutoTicketLiveInputManager::getEvaluationTrack(const NoteBase& note, int32_t) {
  return note.RemainingTime(stage.clock.Time) > 0 ? Evaluation::None : Evaluation::Perfect;
}

}
