#include "LiveStageCutinDialog.h"
#include "device/sound/SoundManager.h"

namespace LiveStage::Main {

namespace {
constexpr float LeftCharaFarPositionX = 1500, LeftCharaTargetPositionX = -520, TotalMoveDistanceX = 100;     // the right one mirrored
constexpr float UpperBGFarPositionY = 1700, UpperBGTargetPositionY = 831, LowerBGFarPositionY = -1600, LowerBGTargetPositionY = -1000;
constexpr float CharaLargeScale = 0.9f, CharaLargePositionY = 0, CharaSmallScale = 0.7f, CharaSmallPositionY = 232, BlackBGAlpha = 0.75f;

void SetX(Object& object, float x) { object.SetAnchoredPosition(Vec2(x, object.AnchoredPosition().y)); }
void SetY(Object& object, float y) { object.SetAnchoredPosition(Vec2(object.AnchoredPosition().x, y)); }
Tween MoveX(Object& object, float x, float seconds) { return Tween::Anchored(object, {x, object.AnchoredPosition().y}, seconds); }
Tween MoveY(Object& object, float y, float seconds) { return Tween::Anchored(object, {object.AnchoredPosition().x, y}, seconds); }
Delay Seconds(float seconds, const CancelToken& token) { return Delay(std::floor(static_cast<double>(seconds) * 1000) / 1000, token); }
}

// ---- one of them

void DialogChara::Setup(const DialogCharaData& data, float x, float height, float scale, bool isSpeaking) {
  SetX(*SlideParent, x);
  SetX(*LongSlideParent, 0);
  SetY(*CharaParent, height);
  CharaParent->SetScale(scale);
  SetY(*UpperBackground, UpperBGFarPositionY);
  SetY(*LowerBackground, LowerBGFarPositionY);
  ShowSpeaking(isSpeaking);

  charaSprite->SetTexture(data.CharaSprite);
  charaName->SetTexture(data.CharaNameSprite);
  bool isBirthday = data.Rarity > Rarity::PlatinumS, isGold = data.Rarity >= Rarity::Gold;
  auto paint = [](Graphic& part, Color color) { part.SetColor(color.WithAlpha(part.GetAlpha())); };
  for (auto& part : backgrounds) paint(*part, isBirthday ? Color() : data.BackgroundColor);
  for (auto& part : stripes) paint(*part, data.SubColor);
  size_t place = isGold ? static_cast<size_t>(data.Rarity) - static_cast<size_t>(Rarity::Gold) : 0;
  for (auto& part : colorLines) {
    part->Host().SetActive(isGold);
    paint(*part, isBirthday ? data.BackgroundColor : rarityColors[std::min(place, rarityColors.size() - 1)]);
  }
  DefaultParticle->Host().SetActive(data.Rarity < Rarity::Platinum);
  KirakiraParticle->Host().SetActive(data.Rarity >= Rarity::Platinum);
  PaperParticle->Host().SetActive(isBirthday);
}

void DialogChara::ShowSpeaking(bool isSpeaking) {
  for (auto part : {UpperBackground.Get(), LowerBackground.Get(), namePlate.Get()}) part->SetActive(isSpeaking);
}

void DialogChara::PlayEffect() {
  for (auto sparks : {DefaultParticle.Get(), KirakiraParticle.Get(), PaperParticle.Get()}) if (sparks->Host().IsActive()) sparks->Restart();
}

// ---- both

float LiveStageCutinDialog::DurationOf(std::span<const DialogCharaData> lines) {
  float seconds = -TransitionDuration;
  for (auto& line : lines) seconds += TransitionDuration + line.voiceLength + AfterVoiceInterval;
  return seconds;
}

void LiveStageCutinDialog::KillTweens() {
  for (auto& tween : tweens) tween.Kill();
  tweens.clear();
}
void LiveStageCutinDialog::MoveBands(DialogChara& chara, bool isIn, Ease ease) {
  Move(MoveY(*chara.UpperBackground, isIn ? UpperBGTargetPositionY : UpperBGFarPositionY, TransitionDuration).SetEase(ease));
  Move(MoveY(*chara.LowerBackground, isIn ? LowerBGTargetPositionY : LowerBGFarPositionY, TransitionDuration).SetEase(ease));
}
void LiveStageCutinDialog::PlayVoice(const DialogCharaData& line) {
  if (canPlayVoice) SoundManager::Instance().PlayVoice(line.VoiceCueName, 0, {});
}

Task<> LiveStageCutinDialog::PlayAsync(DialogData data, CancelToken token) {
  playingCharaDatas = std::move(data.CharaDatas);
  tweens.clear();
  playingIndex = 0;
  auto& lines = playingCharaDatas;
  int32_t firstId = lines[0].CharacterId;
  for (auto& line : lines) line.RefChara = line.CharacterId == firstId ? leftChara : rightChara;
  auto answer = std::ranges::find_if(lines, [=](auto& line) { return line.CharacterId != firstId; });
  leftChara->Setup(lines[0], LeftCharaFarPositionX, CharaLargePositionY, CharaLargeScale, true);
  rightChara->Setup(*answer, -LeftCharaFarPositionX, CharaSmallPositionY, CharaSmallScale, false);
  blackBackground->SetAlpha(0);
  Host().SetActive(true);
  isPlaying = true;

  Move(MoveX(*leftChara->LongSlideParent, -TotalMoveDistanceX, data.LongSlideDuration).SetEase(Ease::Linear));
  Move(MoveX(*rightChara->LongSlideParent, TotalMoveDistanceX, data.LongSlideDuration).SetEase(Ease::Linear));
  Move(MoveX(*leftChara->SlideParent, LeftCharaTargetPositionX, SlideInDuration).SetEase(Ease::OutQuint));
  Move(MoveX(*rightChara->SlideParent, -LeftCharaTargetPositionX, SlideInDuration).SetEase(Ease::OutQuint));
  MoveBands(*leftChara, true, Ease::OutQuint);
  Move(Tween::Alpha(*blackBackground, BlackBGAlpha, SlideInDuration).SetEase(Ease::OutQuint));
  PlayVoice(lines[0]);
  leftChara->PlayEffect();
  co_await Seconds(lines[0].voiceLength + AfterVoiceInterval, token);
  while (++playingIndex < lines.size()) co_await SpeakAsync(playingIndex, token);
  co_await FinishAsync(lines.back().RefChara);
  Host().SetActive(false);
  isPlaying = false;
  KillTweens();
}

Task<> LiveStageCutinDialog::SpeakAsync(size_t index, CancelToken token) {
  auto& line = playingCharaDatas[index];
  auto& before = playingCharaDatas[index - 1];
  auto& speaker = *line.RefChara;
  PlayVoice(line);
  if (line.CharacterId != before.CharacterId) {
    auto& listener = *before.RefChara;
    speaker.ShowSpeaking(true);
    auto move = [&](DialogChara& chara, float scale, float height) {
      Move(Tween::Scale(*chara.CharaParent, scale, TransitionDuration).SetEase(Ease::OutQuint));
      Move(MoveY(*chara.CharaParent, height, TransitionDuration).SetEase(Ease::OutQuint));
    };
    move(listener, CharaSmallScale, CharaSmallPositionY);
    move(speaker, CharaLargeScale, CharaLargePositionY);
    MoveBands(listener, false, Ease::OutQuint);
    MoveBands(speaker, true, Ease::OutQuint);
    speaker.PlayEffect();
    co_await Seconds(TransitionDuration, token);
    listener.ShowSpeaking(false);
    co_await Seconds(line.voiceLength - TransitionDuration + AfterVoiceInterval, token);
  } else {
    speaker.PlayEffect();
    co_await Seconds(line.voiceLength + AfterVoiceInterval, token);
  }
}

Task<> LiveStageCutinDialog::FinishAsync(Ref<DialogChara> last) {
  isPlayingFinishAnimation = true;
  Move(MoveX(*leftChara->SlideParent, LeftCharaFarPositionX, SlideInDuration).SetEase(Ease::InQuint));
  Move(MoveX(*rightChara->SlideParent, -LeftCharaFarPositionX, SlideInDuration).SetEase(Ease::InQuint));
  MoveBands(*last, false, Ease::InQuint);
  Move(Tween::Alpha(*blackBackground, 0, SlideInDuration).SetEase(Ease::InQuint));
  co_await Delay(SlideInDuration);
  isPlayingFinishAnimation = false;
}

Task<> LiveStageCutinDialog::StopAsync() {
  if (!isPlaying || !canPlayVoice) co_return;
  canPlayVoice = false;
  if (!isPlayingFinishAnimation) {
    KillTweens();
    co_await FinishAsync(playingCharaDatas[std::min(playingIndex, playingCharaDatas.size() - 1)].RefChara);
  }
  Host().SetActive(false);
  isPlaying = false;
}

}

DEFINE_COMPONENT(LiveStage::Main::DialogChara)
DEFINE_COMPONENT(LiveStage::Main::LiveStageCutinDialog)
