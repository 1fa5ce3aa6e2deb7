#pragma once
// What is heard in a live: the song, a sound for each judged note, the leader's voice at a full combo.
#include "device/sound/SoundManager.h"
#include "live/stage/LiveStagePlayStatus.h"
#include <set>
#include <unordered_map>

namespace LiveStage::Main {

// Chooses the sound of a note by its type and how it was hit; each combination is looked up once.
class LiveSePlayer {
public:
  explicit LiveSePlayer(const LiveStageOption& option);
  virtual ~LiveSePlayer() = default;
  void PlayNoteSE(NoteType noteType, int32_t seType, Evaluation evaluation);
  // Of everything that may be heard in this live.
  void Foresee(const Live::Play& play);

protected:
  virtual std::string FindName(NoteType noteType, int32_t seType, Evaluation evaluation) const;
  void AddSheet(const std::string& name);
  std::set<std::string, std::less<>> cueNameSet;

private:
  const std::string& NameFor(NoteType noteType, int32_t seType, Evaluation evaluation);
  std::vector<SoundManager::Sheet> sheets;
  std::unordered_map<int32_t, std::string> seNameCache;       // empty: none
};

// Notes of a story live name their sound themselves.
class LiveSePlayerAdvlive : public LiveSePlayer {
public:
  explicit LiveSePlayerAdvlive(const LiveStageOption& option) : LiveSePlayer(option) { AddSheet("LiveSEAdvlive"); }

protected:
  std::string FindName(NoteType noteType, int32_t seType, Evaluation evaluation) const override;
};

class LiveStageSoundManager {
public:
  LiveStageSoundManager(const LiveStageOption& option, LiveSituation situation);
  void LoadCueSheetsOnLiveStart(const LiveStagePlayStatus& status);
  void PlayBGM(const LiveStagePlayStatus& status, float startTime, int32_t medleyIndex, bool loadCue);
  Task<> FadeBGMAsync(float fromVolume, float toVolume, CancelToken token);
  bool IsPlayingBgm() const;
  void PlayNoteSE(NoteType noteType, int32_t seType, Evaluation evaluation) { sePlayer->PlayNoteSE(noteType, seType, evaluation); }
  void Foresee(const Live::Play& play) { sePlayer->Foresee(play); }
  void PlayFullComboVoice(const LiveStagePlayStatus& status);
  void SetHoldSounding(bool isSounding);
  PlayBackBgmInfo BgmInfo;

private:
  LiveStageOption option;
  std::unique_ptr<LiveSePlayer> sePlayer;
  SoundPlayer loopSE;
  SoundManager::Sheet common, fullComboVoice;
};

}
