/*
 * Builds the notes of a chart and passes them through lists of pointers into allNotes.
 * waitingNotes holds single notes and heads of holds in chart order, and nextWaiting marks the
 * first not yet shown. Showing one puts it into DisplayNotes, where it can be hit or missed, and
 * puts it with all parts of its hold into activeNotes, which are drawn. Initialize or
 * InitializeMedley must come first, and UpdatePlaces closes a frame after the judgements.
 */
#include "NoteManager.h"
#include "CoopLiveSynchroZoneUtility.h"

using namespace NoteTypeExtension;

NoteManager::NoteManager(const LiveStage::Clock& clock, SkillManager& skillManager, ILiveStage& stage, Settings settings)
  : clock(clock),
    skillManager(skillManager),
    stage(stage),
    settings(std::move(settings)),
    displayTime(this->settings.option.DisplayTime()) {}

void NoteManager::Initialize(ChartInformation newChart, float startTime) {
  ownChart = std::move(newChart);
  // Counts the whole chart even if the live starts in the middle of it, so the total is the same
  // after an interruption.
  totalCombo = static_cast<int32_t>(ownChart.NoteDatas.size());
  CreateNotes(startTime, std::numeric_limits<float>::max(), 0);
}

void NoteManager::InitializeMedley(std::vector<MedleySong> medley, int32_t medleyIndex, float startTime) {
  songs = std::move(medley);
  if (songs.empty()) throw ChartError("a medley without songs");
  for (auto& song : songs) {
    song.Chart.SetSpan(song.MusicStartTime, song.GetEndTimeWithFadeDurationConsidered());
    totalCombo += static_cast<int32_t>(song.Chart.NoteDatas.size());
  }
  // Every song gets its share of the unit's skills.
  auto skillsLeft = static_cast<int32_t>(settings.skillCards.size()), notesLeft = totalCombo;
  for (auto& song : songs) {
    auto notes = static_cast<int32_t>(song.Chart.NoteDatas.size());
    // Shares out what is left in proportion to the notes left, rounded up. Nine cards over songs
    // of 300, 200 and 100 notes: 4.5 becomes 5, then 200 / 300 * 4 = 2.67 becomes 3, and the last
    // song gets 1.
    float share = notesLeft ? static_cast<float>(notes) / static_cast<float>(notesLeft) * static_cast<float>(skillsLeft) : 0;
    song.Chart.ChangeSkillNoteCount(std::min(static_cast<int32_t>(std::ceil(share)), skillsLeft));
    notesLeft -= notes;
    // Subtracts the skill notes that the chart really has, which need not be the number asked for.
    skillsLeft -= song.Chart.Count(NoteType::Skill);
  }
  songIndex = static_cast<size_t>(std::clamp(medleyIndex, 0, static_cast<int32_t>(songs.size()) - 1));
  // Skill notes of the songs before this one have used up cards, so this song goes on with the
  // card after them.
  for (size_t i = 0; i < songIndex; ++i) skillNoteCount += songs[i].Chart.Count(NoteType::Skill);
  auto& song = songs[songIndex];
  chart = &song.Chart;
  CreateNotes(std::max(startTime, song.MusicStartTime), song.MusicEndTime, skillNoteCount);
}

void NoteManager::CreateNextMedleyNotes() {
  if (IsLastSong()) return;
  // Must be added while chart still points to the song that ends.
  skillNoteCount += chart->Count(NoteType::Skill);
  // The numbers count within one chart; kept, they would remove unrelated notes from the next
  // song.
  settings.judged.clear();
  auto& song = songs[++songIndex];
  chart = &song.Chart;
  CreateNotes(song.MusicStartTime, song.MusicEndTime, skillNoteCount);
}

// Fills all lists anew from the current chart. Pointers to earlier notes become invalid here, so
// nothing may still hold one. skillIndex counts the skill notes before this chart.
void NoteManager::CreateNotes(float startTime, float endTime, int32_t skillIndex) {
  DisplayNotes.clear();
  waitingNotes.clear();
  activeNotes.clear();
  allNotes.clear();
  nextWaiting = 0;
  auto& datas = chart->NoteDatas;
  for (auto* list : {&DisplayNotes, &waitingNotes, &activeNotes}) list->reserve(datas.size());
  allNotes.reserve(datas.size());               // notes point to each other

  auto slots = static_cast<int32_t>(settings.skillCards.size());
  auto advance = [&] {
    if (++skillIndex >= slots) skillIndex = 0;
  };
  // Wraps the count into the unit: after 11 skill notes, nine cards go on at index 2. An empty
  // unit must not get here, as it would divide by zero.
  if (slots) skillIndex %= slots;
  NoteBase* openLong[2]{};
  NoteBase* previous = nullptr;
  for (size_t i = 0; i < datas.size(); ++i) {
    auto& data = datas[i];
    if (data.TapTime >= endTime) continue;
    bool isJudged = std::ranges::find(settings.judged, static_cast<int32_t>(i)) != settings.judged.end();
    if (isJudged && HasNextNote(data.Type)) openLong[data.Hand] = nullptr;       // nor does what hangs on it
    if (isJudged || data.TapTime < startTime || (HasPreviousNote(data.Type) && !openLong[data.Hand])) {
      // A skipped skill note still uses up its card, so the later ones keep the cards they would
      // have had from the start.
      if (data.Type == NoteType::Skill) advance();
      continue;
    }
    auto& note = allNotes.emplace_back();
    note.Index = static_cast<int32_t>(allNotes.size()) - 1;
    note.SetData(*chart, i, settings.option);
    if (data.Type == NoteType::Skill) {
      note.SkillCard = slots ? settings.skillCards[skillIndex] : nullptr;
      if (!note.SkillCard) {
        // With no card in that place the note stays in the chart as a plain tap, so the combo
        // total still holds.
        note.Type = NoteType::Tap;
        note.EffectType = 0;
      }
      advance();
    }
    if (data.HasTriggerEffect() && settings.allowTriggerEffects) note.TriggerEffectId = data.TriggerEffectId;
    // Only neighbours in the chart with exactly the same time are joined, and the later one holds
    // the link.
    if (previous && previous->Time == note.Time && previous->Type != NoteType::SkyLongMiddle && note.Type != NoteType::SkyLongMiddle &&
      settings.option.ContainsDisplay(LiveStageOption::Display::DoubleLine))
      note.DoubleLine = previous;
    // Later parts of a hold are linked to the part before them with the same Hand and are reached
    // only through it; they never wait on their own.
    if (HasPreviousNote(note.Type)) openLong[note.Hand]->Next = &note;
    else waitingNotes.push_back(&note);
    if (HasNextNote(note.Type)) openLong[note.Hand] = &note;
    if (note.Type == NoteType::Flick) note.Next = &note;
    previous = &note;
  }
  CreateGuideLine();
}

void NoteManager::CreateGuideLine() {
  barLines.clear();
  // Lines per tick. With GuideLine 3 and 1920 ticks per measure, 4 / 1920 puts a line every 480
  // ticks.
  auto lines = static_cast<float>(settings.option.GuideLine == 3 ? 4 : settings.option.GuideLine) /
    static_cast<float>(std::max(chart->TicksPerMeasure, 1));
  if (lines <= 0) return;
  auto count = static_cast<int32_t>(std::ceil(displayTime * lines / chart->BpmChangeManager.GetMinMultiplier()));
  for (int32_t i = 1; i <= std::min(count, 200); ++i) {
    float tick = static_cast<float>(i) / lines;
    barLines.push_back({tick, static_cast<float>(count) / lines, chart->SoflanManager.GetTime(chart->BpmChangeManager.GetTime(tick))});
  }
}

void NoteManager::SetSynchroZoneNote(int32_t musicId) {
  for (auto& note : allNotes) note.IsSynchroZoneNote = CoopLiveSynchroZoneUtility::IsWithinSynchroZone(note.Time, musicId);
}

float NoteManager::GetSoundSoflanTime() const { return chart->SoflanManager.GetTime(clock.Time); }

void NoteManager::ShowNotes() {
  if (nextWaiting == waitingNotes.size()) return;
  // Coming into view goes by soflan time, unlike ShowNotesInReach, which goes by the real time of
  // the hit.
  if (GetSoundSoflanTime() > waitingNotes[nextWaiting]->SoflanTime - displayTime) ShowNext();
}
void NoteManager::ShowNotesInReach() {
  // Makes up for the limit of one note a frame and for long frames: a note within its window must
  // be in DisplayNotes, or it could be neither hit nor missed.
  while (nextWaiting < waitingNotes.size() && waitingNotes[nextWaiting]->RemainingTime(clock.Time) <= waitingNotes[nextWaiting]->missTime)
    ShowNext();
}
void NoteManager::ShowNext() {
  auto& note = *waitingNotes[nextWaiting++];
  DisplayNotes.push_back(&note);
  for (auto* part = &note; part; part = part->IsLong() ? part->Next : nullptr) {
    part->isActive = true;
    activeNotes.push_back(part);
  }
}

NoteBase* NoteManager::TakePassedNote() {
  // Looks at the front note only; callers repeat the call until it returns null.
  if (DisplayNotes.empty() || !DisplayNotes.front()->IsPassed(clock.Time)) return nullptr;
  auto* note = DisplayNotes.front();
  DisplayNotes.erase(DisplayNotes.begin());
  return note;
}

void NoteManager::EvaluateNote(NoteBase& note, Evaluation evaluation) {
  // The skill comes before the stage is told, so it is already activated when the stage reckons
  // with this judgement.
  if (note.SkillCard && EvaluationExtension::IsConnected(evaluation)) skillManager.ActivateSkill(*note.SkillCard);
  note.OnEvaluated(evaluation);
  stage.OnEvaluated(note, evaluation);
}

NoteManager::Rest NoteManager::GetRest(std::span<NoteBase* const> followed) const {
  std::vector<const NoteBase*> left(waitingNotes.begin() + static_cast<ptrdiff_t>(nextWaiting), waitingNotes.end());
  left.insert(left.end(), DisplayNotes.begin(), DisplayNotes.end());
  std::ranges::copy_if(followed, std::back_inserter(left), [](auto* note) { return note->Type == NoteType::Flick; });
  Rest rest{clock.Time, {}};
  // With the clock at 30 and an unjudged note at 29.9, the live goes on from 29.9. A note at 30
  // that was already hit would then come again, so its number goes into judged.
  for (auto* note : left) rest.from = std::min(rest.from, note->Time);
  for (auto* note : waitingNotes)
    if (note->Time >= rest.from && std::ranges::find(left, note) == left.end()) rest.judged.push_back(note->Number);
  return rest;
}

void NoteManager::UpdatePlaces() {
  float soflanClock = GetSoundSoflanTime();
  for (auto* note : activeNotes) note->UpdatePlace(clock.Time, soflanClock, displayTime);
  // A missed note is gone once it and the one that it is joined to have left the lane.
  constexpr float end = -LaneCalculator::TOffset;
  // Needs a pass of its own: it reads the t of the next note, which must already be that of this
  // frame.
  for (auto* note : activeNotes)
    if (note->isThurough && note->t < end && (!note->IsLong() || !note->Next || note->Next->t < end)) note->Deactivate();
  std::erase_if(activeNotes, [](auto* note) { return !note->isActive; });

  for (auto& line : barLines) {
    line.t = (line.soflanTime - soflanClock) / displayTime;
    if (line.t > end) continue;
    // Passed lines are used again further up, so their number stays the same for the whole song.
    line.tick += line.addTick;
    line.soflanTime = chart->SoflanManager.GetTime(chart->BpmChangeManager.GetTime(line.tick));
    line.t = 1;
  }
}
