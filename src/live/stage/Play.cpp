/*
 * Runs a live by its rules and ties input, notes, skills, score and tension together. Each Update
 * shows a due note, lets the input judge the touches, then catches up with missed notes and
 * skills, and places the notes last. Judgements come back from NoteManager through OnEvaluated,
 * which updates the models before it publishes them. The shared clock is moved back and forth
 * within a frame, so that each event sees its own time.
 */
#include "Play.h"

namespace Live {

using namespace LiveStage::Main;

static std::unique_ptr<InputManagerBase> MakeInput(const Setup& setup, const InputManagerBase::Stage& stage) {
  // An input given in the setup goes before the play mode, even in Auto.
  if (setup.MakeInput) return setup.MakeInput(stage);
  if (setup.PlayMode == LivePlayMode::Auto) return std::make_unique<AutoTicketLiveInputManager>(stage);
  return std::make_unique<InputManager>(stage, setup.Screen);
}

static int32_t CreateNotes(NoteManager& notes, Setup& setup) {
  // The chart or medley is moved out of setup, so it can't be read from there later.
  if (setup.Medley.empty()) notes.Initialize(std::move(setup.Chart), setup.SongTime);
  else notes.InitializeMedley(std::move(setup.Medley), setup.MedleyIndex, setup.SongTime);
  if (!notes.TotalCombo()) throw ChartError("a chart without notes");
  return notes.TotalCombo();
}

// The members are built in the order of their declaration. Scores needs the number of notes, so
// its initializer fills Notes, which must be declared before it; the combo total can only be set
// in the body.
Play::Play(Setup given)
  : setup(std::move(given)),
    RootModel{{setup.HP.value_or(setup.Tension), setup.Tension},
      {setup.Score, setup.Situation == LiveSituation::Test ? 2147483648.f : setup.ScoreRankSBorder}, {setup.Combo, 0}, {},
      setup.ExistsGameOver && setup.PlayMode != LivePlayMode::Practice},
    Skills(clock, RootModel.HpModel),
    Notes(clock, Skills, *this,
      {setup.Unit, setup.Option, setup.Option.ContainsEffect(LiveStageOption::Effect::Live) && setup.Mode == LiveBackgroundMode::SD,
        setup.JudgedNotes}),
    Scores(RootModel.ScoreModel, Skills, setup.Atk, CreateNotes(Notes, setup)),
    Tension(RootModel.HpModel, Skills, setup.Difficulty) {
  RootModel.ComboModel = {setup.Combo, Notes.TotalCombo()};
  Skills.Initialize(setup.Unit);
  Frames.Reserve(60'000);                       // ten minutes with a finger that moves
  Input = MakeInput(setup, {clock, *this, Notes, Skills, Frames});
  // Comes last, so a constructor that throws leaves no dangling pointer.
  current = this;
}
Play::~Play() {
  // Another Play may have taken the place already.
  if (current == this) current = nullptr;
}

void Play::Update(float time, std::span<const Engine::Touch> touches) {
  clock.Time = time;
  Notes.ShowNotes();
  Input->UpdateStatus(touches);
  GoTo(time);
  Notes.UpdatePlaces();
}

void Play::GoTo(float time) {
  clock.Time = time;
  Notes.ShowNotesInReach();
  while (auto* missed = Notes.TakePassedNote()) {
    // A miss happens when its window closes, not when the frame comes: a note at 10 with a
    // missTime of 0.2 is missed at 10.2 even in a frame at 10.5. If 10.3 has been reached already,
    // it counts at 10.3, as time must not run backwards for skills.
    clock.Time = reachedTime = std::max(reachedTime, missed->Time + missed->missTime);
    Skills.UpdateStatus();
    Notes.EvaluateNote(*missed, Evaluation::Miss);
    // TakePassedNote compares with the clock, so it needs the frame's time again.
    clock.Time = time;
  }
  reachedTime = std::max(reachedTime, time);
  Skills.UpdateStatus();
}

void Play::Resume() {
  Input->Resume();
  continuousMissCount = 0;
}

void Play::EndSong() {
  // Followed notes are let go before the last misses are settled.
  Input->RemoveTrackNotes();
  GoTo(clock.Time);
}
void Play::StartNextSong() {
  Notes.CreateNextMedleyNotes();
  auto* song = Notes.CurrentSong();
  if (!song) return;
  clock.Time = reachedTime = std::max(0.f, song->MusicStartTime - LiveStageConfig::MedleyBGMFadeDuration);  // until its music is heard
  Skills.ResumeSkillEffect(song->MusicStartTime);
}

void Play::OnEvaluated(NoteBase& note, Evaluation evaluation) {
  Tension.UpdateHp(evaluation, setup.Situation);
  RootModel.ComboModel.AddEvaluation(evaluation);
  Scores.AddEvaluation(evaluation, RootModel.ComboModel.CurrentCombo());
  OnJudged.Publish({note, note.Type == NoteType::Skill ? NoteType::Tap : note.Type, evaluation});

  // With 500 notes, the 50th miss in a row pauses the live. Any hit starts the count again, and so
  // does Resume; without the latter, the next miss would pause at once.
  if (evaluation != Evaluation::Miss || !setup.IsMonitorLeft) continuousMissCount = 0;
  else if (static_cast<float>(++continuousMissCount) >= static_cast<float>(Notes.TotalCombo()) * 0.1f &&
    !RootModel.PauseModel.IsPausing.Value()) {
    RootModel.PauseModel.SetPause(true);
    OnPlayerLeft.Publish();
  }
}

}
