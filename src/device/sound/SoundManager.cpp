/*
 * Plays music, effects, tap sounds and voices through one player each, and keeps the cue sheets
 * they draw from. Music passes through Start, which decides whether a request begins a piece anew
 * or leaves the current one running; Time then derives the music clock from its playback. OnUpdate
 * runs every frame to finish the built-in sheet's loading and to release whoever waits for a
 * voice. The block at the end hands these functions to the hooks, through which other code reaches
 * them.
 */
#include "SoundManager.h"
#include "device/Hooks.h"
#include "device/movie/MoviePlayer.h"
#include "foundation/Hooks.h"
#include "storage/LocalPath.h"
#include "storage/Hooks.h"
#include "storage/resources/Loader.h"

using CueSheetUtility::BuiltInBgm;
using OvoSystem::Resource::LocalPath;

namespace {
uint32_t ToMilliseconds(float seconds) { return static_cast<uint32_t>(std::max(seconds, 0.f) * 1000); }
}

// As soon as it is known where the app's own files lie.
void SoundManager::LoadBuiltInSheet() {
  // While the paths are unknown it returns before setting the flag, so OnUpdate tries again next
  // frame. Once tried, it is not repeated, whatever came of it.
  if (triedBuiltIn || !LocalPath::IsInitialized()) return;
  triedBuiltIn = true;
  auto& path = LocalPath::Instance().StreamingAssetsPath();
  builtIn = SoundDevice::Current().AddSheet(
    path + std::string(CueSheetUtility::BuiltInAcbWithExtension), path + std::string(CueSheetUtility::BuiltInAwbWithExtension));
}

void SoundManager::OnCreate() {
  LoadBuiltInSheet();
  SoundDevice::Current().SetVolume(0.85f);
  SetAllVolumes(Hooks::storedVolumes(), false);
  bgm.SetPriority(BgmPriority);
  se.SetPriority(SePriority);
  voice.SetPriority(VoicePriority);
  isReady = true;
}

void SoundManager::OnUpdate() {
  LoadBuiltInSheet();
  if (!voiceWaits.empty() && !voice.IsSounding()) EndVoiceWaits();
}

// Levels of 60 and more count as full: 30 gives 0.5, 90 gives 1.
float SoundManager::VoiceLevel() { return std::min(voiceAnalyzer.Levels()[0] / 60, 1.f); }

// ---- music

void SoundManager::PlayBGM(BgmID id) { PlayBGM(std::string(BgmIDExtension::GetBgmName(id))); }

PlayBackBgmInfo SoundManager::PlayLiveBgmGetInfo(std::string name, BgmOptions options) {
  // Has to come first: Start puts the piece's sheet into `music`, where its length is looked up.
  PlayLiveBGM(name, options);
  auto* cue = music ? music->Find(name) : nullptr;
  return {cue ? static_cast<float>(cue->LengthMilliseconds()) / 1000 : 0};
}

// Asking again for the piece that is playing only changes its loop and volume, and the music runs
// on. A paused piece does not count as playing and starts over; Unpause is what continues it.
void SoundManager::Start(std::string name, BgmOptions options, float volume) {
  if (name.empty()) return;
  bgmSetting = {options.loop, options.startTime};
  bgm.SetLoop(options.loop);
  bgm.SetVolume(volume);
  if (auto extension = name.find(".caf"); extension != std::string::npos) name.erase(extension, 4);
  // A piece that has come to its end is not playing, though nobody has stopped it.
  if (name != currentBgm || !isPlayingBgm || IsFinished()) {
    if (options.loadCue && name != currentBgm) music = CueSheetUtility::GetOrAddAcb(name);
    bgm.SetStartTime(ToMilliseconds(options.startTime));
    // A pause belongs to the player, not to the piece, so without this a piece started after Pause
    // would stay silent.
    bgm.SetPaused(false);
    bgm.Stop();
    playback = bgm.Play(name);
    // Time never takes a smaller value than the last, so the old piece's time would otherwise hold
    // the new one's clock.
    currentTime = 0;
    isPlayingBgm = true;
    isPausingBgm = false;
  }
  currentBgm = std::move(name);
}

void SoundManager::Pause() {
  if (!isPlayingBgm) return;
  // Read before the flag changes, because Time returns the stored value once nothing is playing.
  Time();                          // where it stands still
  bgm.SetPaused(true);
  isPlayingBgm = false;
  isPausingBgm = true;
}

void SoundManager::Unpause() {
  if (!isPausingBgm) return;
  bgm.SetPaused(false);
  isPlayingBgm = true;
  isPausingBgm = false;
}

void SoundManager::StopBGM() {
  bgm.Stop();
  bgm.SetPaused(false);
  // With the name gone, the next request for the same piece counts as a new one.
  currentBgm.clear();
  isPlayingBgm = isPausingBgm = false;
  currentTime = 0;
}

float SoundManager::Time() {
  if (!isPlayingBgm || currentFrame == Time::Frame()) return currentTime;
  currentFrame = Time::Frame();
  if (!playback) return currentTime;                   // over, or there is no such music
  double milliseconds = playback.Milliseconds();
  // With a latency of 0.05, a position of 1050 ms gives 1.0 second. At 30 ms the difference is
  // negative and the clock stays at 0.
  currentTime = milliseconds < 0 ? 0 : std::max(currentTime, static_cast<float>(milliseconds * 0.001) - latency);
  return currentTime;
}

void SoundManager::FadeBGM(float duration, float from, float to, std::function<void()> callback) {
  // Dropped before the new fade is created, so that two fades do not set the volume in turn.
  fadeRoutine = {};
  fadeRoutine = Fade(duration, from, to, std::move(callback));
}

Task<> SoundManager::Fade(float duration, float from, float to, std::function<void()> callback) {
  // From 1 to 0 over 2 seconds, the volume is 0.75 after 0.5. A duration of 0 skips the loop, and
  // with it the division, and a piece that ends early cuts it short; both still reach the final
  // volume and the callback.
  for (float t = 0; t < duration && !IsFinished(); t += Time::Delta()) {
    bgm.SetVolume(from + (to - from) * t / duration);
    co_await NextFrame();
  }
  bgm.SetVolume(to);
  if (callback) callback();
}

// ---- effects and voices

// What many do in one moment is heard once: eight times the same sound is no chord but a bang.
void SoundManager::PlaySE(std::string_view name, SEOptions options) {
  // The first effect of a new frame empties the list of the frame before.
  if (std::exchange(effectFrame, Time::Frame()) != Time::Frame()) startedEffects.clear();
  auto effect = std::hash<std::string_view>()(name);
  if (std::ranges::count(startedEffects, effect)) return;
  if (options.stopPrev) StopSE();
  // After StopSE, which clears the list; the other way round this effect would be forgotten and
  // could sound twice in the frame.
  startedEffects.push_back(effect);
  se.SetStartTime(ToMilliseconds(options.startTime));
  se.Play(name);
}

void SoundManager::StopSE() {
  se.Stop();
  startedEffects.clear();
}

void SoundManager::PlayLiveTapSE(std::string_view name) {
  if (tapSe.Volume() > 0) tapSe.Play(name);
}

void SoundManager::PlayVoice(std::string_view name, float startTime, std::function<void()> callback) {
  if (!name.empty()) {
    voice.SetStartTime(ToMilliseconds(startTime));
    voice.SetPaused(false);
    voice.Stop();
    voice.Play(name);
  }
  if (!callback) return;
  // A voice that did not start is over at once, so its callback does not wait for the next update.
  if (name.empty() || !voice.IsSounding()) callback();
  else voiceWaits.push_back(std::move(callback));
}

void SoundManager::PlayStampVoice(std::string_view name) {
  // The player keeps the start time of the last PlayVoice, so it is set back. Without a Stop, a
  // voice that is sounding goes on.
  voice.SetStartTime(0);
  voice.Play(name);
}

void SoundManager::StopVoice() {
  voice.Stop();
  EndVoiceWaits();
}

// Whoever waits for a voice may hold the screen until it is over.
void SoundManager::EndVoiceWaits() {
  // The list is emptied before the calls, so a callback may itself start or stop a voice without
  // disturbing this loop or being run twice.
  auto waits = std::exchange(voiceWaits, {});
  for (auto& wait : waits) wait();
}

// ---- cue sheets

std::string SoundManager::SheetName(CueSheetType type, int id) {
  return id == -1 ? std::string(NameOf(type)) : fmt::format("{}_{:03}", NameOf(type), id);
}

// The list holds weak references only: a sheet lives as long as its users keep it, and a name
// whose sheet is gone or failed to load is simply loaded again. A forced reload replaces the
// entry, while holders of the older sheet keep theirs.
SoundManager::Sheet SoundManager::LoadCueSheet(const std::string& name, CueSheetOptions options) {
  if (name.empty()) return nullptr;
  auto& known = cueSheetList[name];
  if (auto sheet = known.lock(); sheet && !options.forceReload) {
    SoundDevice::Current().PreferSheet(sheet);
    return sheet;
  }
  auto path = LocalPath::IsInitialized() ? LocalPath::Instance().GetResourceFilePath(name + ".acb") : std::string();
  auto added = path.empty() ? nullptr : SoundDevice::Current().AddSheet(path);
  if (!path.empty()) OvoSystem::Resource::Loader::MendForNextTime(name + ".acb");
  if (!added) return nullptr;
  // The deleter owns the device's reference and gives it back when the last user lets go, which is
  // what removes the sheet.
  Sheet sheet(added.get(), [added](auto*) mutable { SoundDevice::Current().RemoveSheet(std::exchange(added, nullptr)); });
  known = sheet;
  return sheet;
}

SoundManager::Sheet CueSheetUtility::GetOrAddAcb(const std::string& name) {
  return name == BuiltInBgm ? SoundManager::Instance().BuiltInSheet() : SoundManager::Instance().LoadCueSheet(name);
}

// ---- volumes

void SoundManager::SetAllVolumes(const SoundVolumes& volumes, bool isLiveStageBgm) {
  // Only one of the two is heard now, but both are remembered below, as Start picks between them
  // for each new piece.
  bgm.SetVolume(isLiveStageBgm ? volumes.live : volumes.bgm);
  se.SetVolume(volumes.se);
  voice.SetVolume(volumes.voice);
  tapSe.SetVolume(volumes.tapSe);
  normalBgmVolume = volumes.bgm;
  liveBgmVolume = volumes.live;
}

// A tap volume marks the call as one for a live: with 0.4 for music and 0.7 for taps, 0.4 is kept
// as the live volume; with -1 for taps it becomes the normal one.
void SoundManager::SetVolume(float bgmVolume, float seVolume, float voiceVolume, float liveTapSeVolume) {
  bgm.SetVolume(bgmVolume);
  if (seVolume != -1) se.SetVolume(seVolume);
  if (voiceVolume != -1) voice.SetVolume(voiceVolume);
  if (liveTapSeVolume != -1) tapSe.SetVolume(liveTapSeVolume);
  (liveTapSeVolume != -1 ? liveBgmVolume : normalBgmVolume) = bgmVolume;
}

AT_START {
  Hooks::playSE = [](std::string_view cue) { SoundManager::Instance().PlaySE(cue); };
  Hooks::playBgm = [](const Hooks::Bgm& asked) {
    SoundManager::Instance().PlayBGM(asked.cue, {.loop = asked.loop, .startTime = asked.startTime});
  };
  Hooks::reloadSoundEffects = [] { SoundManager::Instance().LoadEffects({.forceReload = true}); };
  Hooks::playVoice = [](const std::string& cue) { SoundManager::Instance().PlayVoice(cue, 0, {}); };
  Hooks::playMovie = [](std::string file) { return MoviePlayer::PlayAndWaitFinishAsync(std::move(file)); };
  Hooks::playMovieWithBar = [](std::string file) { return MoviePlayer::PlayAndWaitFinishAsync(std::move(file), {.withBar = true}); };
  Hooks::currentBgm = [] {
    auto& sound = SoundManager::Instance();
    // The start time is the one that was asked for, not the present position, so handing this back
    // to playBgm begins the piece from there.
    return Hooks::Bgm{sound.CurrentBgm(), sound.BgmSetting().loop, sound.BgmSetting().startTime};
  };
}

DEFINE_COMPONENT(SoundManager)
