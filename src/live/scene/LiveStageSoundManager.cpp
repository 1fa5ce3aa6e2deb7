/*
 * Turns judged notes into cue names and plays them, and starts, fades and queries the song, all
 * through the one shared SoundManager. A note's type, seType and evaluation go through a cache to
 * FindName, which answers with a cue of the loaded sheets or with an empty name for silence; a
 * story live swaps in its own FindName. Sheets have to be added before the first lookup, since a
 * name once found missing stays missing in the cache. The full combo voice is heard only if
 * LoadCueSheetsOnLiveStart has loaded it before.
 */
#include "LiveStageSoundManager.h"
#include "cards/CharacterVoice.h"
#include "live/stage/Calibration.h"

namespace LiveStage::Main {

static SoundManager& Sound() { return SoundManager::Instance(); }

// ---- sounds of notes

LiveSePlayer::LiveSePlayer(const LiveStageOption& option) { AddSheet(fmt::format("LiveSE{:02}", option.TapSEType)); }

void LiveSePlayer::AddSheet(const std::string& name) {
  auto& sheet = sheets.emplace_back(Sound().LoadCueSheet(name));
  // An empty handle adds no names, so notes that look for its cues find nothing and stay silent.
  if (sheet)
    for (auto& cue : sheet->Cues()) cueNameSet.emplace(cue.name);
}

const std::string& LiveSePlayer::NameFor(NoteType noteType, int32_t seType, Evaluation evaluation) {
  // Packs the three values into one number: evaluation 2, type 3 and seType 1 give 2 + 15 + 50 =
  // 67. Keys stay distinct only while evaluations are 0 to 4 and types 0 to 9; a longer enum needs
  // larger factors.
  int32_t key = static_cast<int32_t>(evaluation) + 5 * static_cast<int32_t>(noteType) + 50 * seType;
  auto known = seNameCache.find(key);
  if (known == seNameCache.end()) known = seNameCache.emplace(key, FindName(noteType, seType, evaluation)).first;
  // The reference stays valid while the cache grows, because an unordered_map does not move its
  // elements when it rehashes.
  return known->second;
}
void LiveSePlayer::PlayNoteSE(NoteType noteType, int32_t seType, Evaluation evaluation) {
  if (auto& name = NameFor(noteType, seType, evaluation); !name.empty()) Sound().PlayLiveTapSE(name);
}
// Fills the cache with each evaluation below None for each note, so that PlayNoteSE only has to
// find the name during play.
void LiveSePlayer::Foresee(const Live::Play& play) {
  for (auto& note : play.Notes.AllNotes())
    for (int32_t evaluation = 0; evaluation < static_cast<int32_t>(Evaluation::None); ++evaluation)
      NameFor(note.Type, note.EffectType, static_cast<Evaluation>(evaluation));
}
std::string LiveSePlayer::FindName(NoteType noteType, int32_t, Evaluation evaluation) const {
  auto name = fmt::format("{}{}", NameOf(noteType), NameOf(evaluation));
  return cueNameSet.contains(name) ? name : std::string();
}

std::string LiveSePlayerAdvlive::FindName(NoteType noteType, int32_t seType, Evaluation evaluation) const {
  if (!EvaluationExtension::IsConnected(evaluation)) return {};
  std::string prefix = fmt::format("SeType{}", seType), own = prefix + std::string(NameOf(noteType));
  if (cueNameSet.contains(own)) return own;
  bool isEdge = noteType == NoteType::LongStart || noteType == NoteType::LongEnd,
       isSkyEdge = noteType == NoteType::SkyLongStart || noteType == NoteType::SkyLongEnd;
  // The note's own cue comes first, then one shared by start and end, then the ordinary name. A
  // LongStart of seType 3 tries "SeType3" with its type name, then "SeType3LongEdge". Other types
  // also get a sky name here, but the condition below keeps it from being used.
  std::string edge = prefix + (isEdge ? "LongEdge" : "SkyLongEdge");
  return (isEdge || isSkyEdge) && cueNameSet.contains(edge) ? edge : LiveSePlayer::FindName(noteType, seType, evaluation);
}

// ---- the song

LiveStageSoundManager::LiveStageSoundManager(const LiveStageOption& option, LiveSituation situation) : option(option) {
  Sound().SetUserLatency(CalibrationExponentialModel(option.CalibrationExponential).Latency());
  if (situation == LiveSituation::Advlive) sePlayer = std::make_unique<LiveSePlayerAdvlive>(option);
  else sePlayer = std::make_unique<LiveSePlayer>(option);
  loopSE.SetVolume(option.TapSEVolume);
  loopSE.SetLoop(true);
}

static CharacterVoiceUseCase::Line FullComboLine(const LiveStagePlayStatus& status) {
  auto leader = status.LeaderSurfaceCardMaster();
  return leader ? CharacterVoiceUseCase::Find(leader->CharacterId, CharacterVoiceType::FullCombo) : nullptr;
}

void LiveStageSoundManager::LoadCueSheetsOnLiveStart(const LiveStagePlayStatus& status) {
  common = Sound().LoadCueSheet(CueSheetType::LiveSE, -1);
  // Without the option the handle stays empty, which is how PlayFullComboVoice knows to keep
  // quiet.
  if (option.FullComboVoice) fullComboVoice = CharacterVoiceUseCase::LoadCueSheet(FullComboLine(status));
}

void LiveStageSoundManager::PlayBGM(const LiveStagePlayStatus& status, float startTime, int32_t medleyIndex, bool loadCue) {
  if (auto medley = status.Chart->Medley()) {
    BgmInfo = Sound().PlayLiveBgmGetInfo(medley->MedleyElements[medleyIndex].BgmName, {.startTime = startTime, .loadCue = loadCue});
    // A start in the middle of a song rises from silence to the chosen volume; one at 0 begins
    // without a fade.
    if (startTime != 0) Sound().FadeBGM(LiveStageConfig::MedleyBGMFadeDuration, 0, option.Volume, {});
    return;
  }
  BgmInfo = Sound().PlayLiveBgmGetInfo(status.Chart->MusicMaster().Acb, {.startTime = startTime});
}

Task<> LiveStageSoundManager::FadeBGMAsync(float fromVolume, float toVolume, CancelToken token) {
  // The callback sets its own copy, so the loop relies on copies sharing one state.
  TaskSource<> faded;
  Sound().FadeBGM(LiveStageConfig::MedleyBGMFadeDuration, fromVolume, toVolume, [faded]() mutable { faded.Set(); });
  while (!faded.IsSet()) co_await NextFrame(token);
}

bool LiveStageSoundManager::IsPlayingBgm() const { return Sound().IsPlayingBgm() && !Sound().IsFinished() && !Sound().IsPausingBgm(); }

void LiveStageSoundManager::PlayFullComboVoice(const LiveStagePlayStatus& status) {
  if (fullComboVoice) CharacterVoiceUseCase::PlayVoice(FullComboLine(status));
}

void LiveStageSoundManager::SetHoldSounding(bool isSounding) {
  if (isSounding) loopSE.Play("Hold");
  else loopSE.Stop();
}

}
