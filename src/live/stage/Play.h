#pragma once
// A live as its rules see it, without a picture or a sound:
//
//   Live::Play play({.Chart = ChartInformation(*song, 4, ChartFileType::Normal), .Unit = cards, .Atk = 20000, .Tension = 300});
//   play.Update(SoundManager::Instance().Time(), Touches());       // once a frame
//   play.RootModel.ScoreModel.CurrentScore();
//
// The stage listens to its streams and draws the notes as play.Notes holds them. Touches, missed notes and skills that run
// out take their turns by their own times, whatever frames these fall into: the same touches always give the same live.
#include "InputManager.h"
#include <functional>
#include <memory>
#include <optional>

namespace LiveStage {

struct LiveStageRootModel {
  LiveStage::HpModel HpModel;
  LiveStage::ScoreModel ScoreModel;
  LiveStage::ComboModel ComboModel;
  LiveStage::PauseModel PauseModel;
  bool ExistsGameOver = true;
  bool IsGameOver() const { return ExistsGameOver && HpModel.IsZero(); }
};

}

namespace Live {

struct Setup {
  LiveSituation Situation = LiveSituation::Normal;
  LivePlayMode PlayMode = LivePlayMode::Normal;
  ::Difficulty Difficulty = ::Difficulty::Normal;
  LiveBackgroundMode Mode = LiveBackgroundMode::Light;
  LiveStageOption Option;
  LiveStage::Main::TouchScreen Screen{{1136, 640}};

  ChartInformation Chart;                       // or the songs of a medley
  std::vector<MedleySong> Medley;
  std::vector<const CardMaster*> Unit;          // nine places, none where no card is
  int32_t Atk = 0, Tension = 0;
  float ScoreRankSBorder = 1;

  // A live that goes on after an interruption.
  float SongTime = 0;
  std::vector<int32_t> JudgedNotes;             // after that time
  int32_t MedleyIndex = 0, Score = 0;
  std::optional<int32_t> HP;
  LiveStage::ComboModel::Start Combo;

  bool ExistsGameOver = true;
  bool IsMonitorLeft = false;                   // pause when the player seems to have left
  // Replays bring an input of their own.
  std::function<std::unique_ptr<LiveStage::Main::InputManagerBase>(const LiveStage::Main::InputManagerBase::Stage&)> MakeInput;
};

class Play : ILiveStage {
public:
  explicit Play(Setup setup);                   // throws a ChartError when there is nothing to play
  ~Play();
  Play(const Play&) = delete;
  static Play* Current() { return current; }    // the one on the stage; none outside a live

  void Update(float time, std::span<const Engine::Touch> touches);
  void Pause(std::span<const Engine::Touch> touches) { Input->Pause(touches); }
  void Resume();
  // A song of a medley has faded out; then the next one comes.
  void EndSong();
  void StartNextSong();

  bool IsOver() const { return Notes.IsLastSong() && Notes.IsEmpty() && !Input->TrackingCount(); }       // nothing is left to hit
  float Time() const { return clock.Time; }
  const Setup& Settings() const { return setup; }

private:
  static inline Play* current = nullptr;
  Setup setup;
  LiveStage::Clock clock;

public:
  LiveStage::LiveStageRootModel RootModel;
  SkillManager Skills;
  NoteManager Notes;
  LiveStageFrames Frames;                       // what a replay keeps
  std::unique_ptr<LiveStage::Main::InputManagerBase> Input;
  LiveStage::Main::ScorePresenter Scores;
  LiveStage::Main::HpPresenter Tension;

  struct Judged {
    NoteBase& Note;
    NoteType SEType;                            // a skill note sounds like a tap
    ::Evaluation Evaluation;
  };
  Engine::Subject<Judged> OnJudged;             // score, combo and tension already hold it
  Engine::Subject<std::string_view> OnTapSound; // "Empty": a touch that hit nothing
  Engine::ReactiveValue<bool> IsHoldSounding = false;
  Engine::Subject<> OnPlayerLeft;               // so many misses in a row: pause

private:
  void OnEvaluated(NoteBase& note, Evaluation evaluation) override;
  void GoTo(float time) override;
  void PlayTapSE(std::string_view name) override { OnTapSound.Publish(name); }
  void StartLoopSE() override { IsHoldSounding.Set(++loopNum > 0); }
  void StopLoopSE() override { IsHoldSounding.Set((loopNum = std::max(loopNum - 1, 0)) > 0); }
  int32_t loopNum = 0, continuousMissCount = 0;
  float reachedTime = 0;                        // all that was due until then has happened
};

}
