/*
 * Plays a story's music as named pieces, each with at most one fade, and matches music, effects
 * and voice to the page. AdvBgm keeps two tables by name, of pieces and of fades; a fade must be
 * ended before its piece is replaced or dropped, since its end may remove the piece. In Sound,
 * PrepareAsync silences what the new page does not carry on, and Play then starts what is new;
 * PlayVoice stands apart, so that the caller chooses its moment.
 */
#include "Sound.h"
#include "device/options/Option.h"

namespace ovo::Adv {

// ---- music

AdvBgm::AdvBgm() {
  player.SetPriority(SoundManager::BgmPriority);
  UpdateMasterVolume(Option::Current().Sound.BgmVolume);
}

void AdvBgm::UpdateMasterVolume(float newValue) { player.SetVolume(std::clamp(newValue, 0.f, 1.f)); }

Tween AdvBgm::PlayWithFade(const std::string& name, int64_t startTimeMs, uint32_t durationMs, float startVolume, float endVolume) {
  if (IsPlaying(name)) return {};
  StopAll();
  return PlayWithFadeWithoutStop(name, startTimeMs, durationMs, startVolume, endVolume);
}

Tween AdvBgm::PlayWithFadeWithoutStop(
  const std::string& name, int64_t startTimeMs, uint32_t durationMs, float startVolume, float endVolume) {
  // Without a duration Fade makes no tween, so the end volume has to be set here.
  float volume = durationMs == 0 ? endVolume : startVolume;
  // A fade-out still running for this name would otherwise take the new piece out of the table
  // when it ends.
  EndFade(name);
  if (auto before = playingBgmDic.find(name); before != playingBgmDic.end()) before->second.playback.Stop();
  player.SetStartTime(static_cast<uint32_t>(std::clamp<int64_t>(startTimeMs, 0, UINT32_MAX)));
  auto sheet = CueSheetUtility::GetOrAddAcb(name);
  playingBgmDic[name] = {sheet, player.Play(name)};
  playingBgmDic[name].playback.SetVolume(volume);
  return Fade(name, durationMs, volume, endVolume, {});
}

Tween AdvBgm::StopWithFade(const std::string& name, uint32_t durationMs) {
  if (!IsPlaying(name)) return {};
  auto stop = [this, name] {
    if (auto ending = playingBgmDic.extract(name)) ending.mapped().playback.Stop();
  };
  auto fade = Fade(name, durationMs, 1, 0, stop);
  // No tween means no callback, so the piece is stopped right here.
  if (!fade) stop();
  return fade;
}

Tween AdvBgm::Fade(const std::string& name, uint32_t durationMs, float from, float to, std::function<void()> onComplete) {
  EndFade(name);
  if (durationMs == 0) return {};
  auto playback = playingBgmDic[name].playback;
  auto fade =
    Tween::Value(from, to, static_cast<float>(durationMs) / 1000, [playback](float volume) mutable { playback.SetVolume(volume); });
  fade.SetEase(Ease::InOutQuad).OnComplete([onComplete] {
    if (onComplete) onComplete();
  });
  return fadeTweenDic[name] = fade;
}

// What its end would have done is done now. That may look at the list of fades again.
void AdvBgm::EndFade(const std::string& name) {
  if (auto fade = fadeTweenDic.extract(name); fade && !fade.mapped().IsComplete()) fade.mapped().Complete();
}

// Fades go first, as a fade-out's callback looks for its piece in the table. The destructor counts
// on this too: no callback holding `this` may outlive it.
void AdvBgm::StopAll() {
  while (!fadeTweenDic.empty()) EndFade(std::string(fadeTweenDic.begin()->first));
  playingBgmDic.clear();
  player.Stop();
}

// ---- all that a page sounds like

Task<> Sound::PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) {
  auto& sound = SoundManager::Instance();
  auto se = page.Sound ? page.Sound->Se : std::nullopt;
  if (se && se->IsStopSe) sound.StopSE();
  // A loop that the next page names again sounds on without a break; another name, or none, ends
  // it.
  if (auto loop = se ? se->LoopSeFileName : ""; loop != currentLoopSeFileName) {
    currentLoopSeFileName.clear();
    sound.StopSE();
  }
  // Music of an inline movie counts as well: it starts by the movie's clock, so what sounds now is
  // left alone until then.
  bool hasMusic = (page.Sound && !page.Sound->BgmFileName.empty()) || (page.InlineMovie && !page.InlineMovie->BgmInfo.empty());
  if (bgm && !hasMusic) bgm->StopAll();
  sound.StopVoice();
  co_return;
}

void Sound::Play(const AdvPageJsonModel& page, AdvOption& option) {
  if (!page.Sound) return;
  auto& sound = SoundManager::Instance();
  if (auto& se = page.Sound->Se) {
    for (auto& name : {se->SeFileName, se->Se2FileName})
      if (!name.empty()) sound.PlaySE(name);
    if (!se->LoopSeFileName.empty() && se->LoopSeFileName != currentLoopSeFileName) {
      currentLoopSeFileName = se->LoopSeFileName;
      sound.PlaySE(currentLoopSeFileName);
    }
  }
  if (bgm && !page.Sound->BgmFileName.empty()) bgm->PlayWithFade(page.Sound->BgmFileName, 0, AdvBgm::DefaultBgmFadeTimeMs, 0, 1);
}

void Sound::PlayVoice(const AdvPageJsonModel& page, const AdvOption& option) {
  if (page.Sound && !page.Sound->VoiceFileName.empty() && !option.CueSheetName.empty())
    SoundManager::Instance().PlayVoice(page.Sound->VoiceFileName, 0, {});
}

DEFINE_COMPONENT(Sound)

}
