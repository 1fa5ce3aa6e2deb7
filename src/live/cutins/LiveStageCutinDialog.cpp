/*
 * Plays a talk between two idols as a step machine that OnUpdate drives. Play sets up both sides,
 * starts the slide-in and the first voice, and Go notes the running step and when it is due to
 * end. From then on OnUpdate moves ahead: Speak takes the next line, with a Changing step if the
 * speaker changes, and Finish slides both out after the last one. Close ends the run and tells the
 * listener. The tweens decide no timing; they fit the steps through shared durations.
 */
#include "LiveStageCutinDialog.h"
#include "device/sound/SoundManager.h"

namespace LiveStage::Main {

namespace {
constexpr float LeftCharaFarPositionX = 1500, LeftCharaTargetPositionX = -520, TotalMoveDistanceX = 100;     // the right one mirrored
constexpr float UpperBGFarPositionY = 1700, UpperBGTargetPositionY = 831, LowerBGFarPositionY = -1600, LowerBGTargetPositionY = -1000;
constexpr float CharaLargeScale = 0.9f, CharaLargePositionY = 0, CharaSmallScale = 0.7f, CharaSmallPositionY = 232, BlackBGAlpha = 0.75f;

void SetX(Object& object, float x) { object.SetAnchoredPosition(Vec2(x, object.AnchoredPosition().y)); }
void SetY(Object& object, float y) { object.SetAnchoredPosition(Vec2(object.AnchoredPosition().x, y)); }
// The tween aims at a whole position, with the other coordinate as it is now. Slide and drift
// therefore need separate objects, or they would overwrite each other's x.
Tween MoveX(Object& object, float x, float seconds) { return Tween::Anchored(object, {x, object.AnchoredPosition().y}, seconds); }
Tween MoveY(Object& object, float y, float seconds) { return Tween::Anchored(object, {object.AnchoredPosition().x, y}, seconds); }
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
  // Gold gives place 0 and higher rarities count up; the min below holds them at the last colour,
  // so place 4 of three colours takes index 2. rarityColors needs at least one entry, or size() -
  // 1 wraps around.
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
  for (auto sparks : {DefaultParticle.Get(), KirakiraParticle.Get(), PaperParticle.Get()})
    if (sparks->Host().IsActive()) sparks->Restart();
}

// ---- both

float LiveStageCutinDialog::DurationOf(std::span<const DialogCharaData> lines) {
  // Starts one transition below zero, as there is one gap fewer than lines. Voices of 3 and 2
  // seconds give -0.8 + 4.3 + 3.3 = 6.8.
  float seconds = -TransitionDuration;
  for (auto& line : lines) seconds += TransitionDuration + line.voiceLength + AfterVoiceInterval;
  return seconds;
}

// Finished tweens stay listed until this is called. A run adds 7 at the start, 8 per change of
// speaker and 5 on leaving, so six changes make 60 of the 64 reserved.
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

void LiveStageCutinDialog::Play(DialogData& data, std::function<void()> whenOver) {
  playingCharaDatas = data.CharaDatas;
  over = std::move(whenOver);
  tweens.clear();
  playingIndex = 0;
  auto& lines = playingCharaDatas;
  // The first speaker gets the left side, anyone else the right. The lines must hold a second
  // CharacterId, because answer is dereferenced without a check.
  int32_t firstId = lines[0].CharacterId;
  for (auto& line : lines) line.RefChara = line.CharacterId == firstId ? leftChara : rightChara;
  auto answer = std::ranges::find_if(lines, [=](auto& line) { return line.CharacterId != firstId; });
  leftChara->Setup(lines[0], LeftCharaFarPositionX, CharaLargePositionY, CharaLargeScale, true);
  rightChara->Setup(*answer, -LeftCharaFarPositionX, CharaSmallPositionY, CharaSmallScale, false);
  blackBackground->SetAlpha(0);
  all->SetAlpha(1);
  Host().SetActive(true);

  Move(MoveX(*leftChara->LongSlideParent, -TotalMoveDistanceX, data.LongSlideDuration).SetEase(Ease::Linear));
  Move(MoveX(*rightChara->LongSlideParent, TotalMoveDistanceX, data.LongSlideDuration).SetEase(Ease::Linear));
  Move(MoveX(*leftChara->SlideParent, LeftCharaTargetPositionX, SlideInDuration).SetEase(Ease::OutQuint));
  Move(MoveX(*rightChara->SlideParent, -LeftCharaTargetPositionX, SlideInDuration).SetEase(Ease::OutQuint));
  MoveBands(*leftChara, true, Ease::OutQuint);
  Move(Tween::Alpha(*blackBackground, BlackBGAlpha, SlideInDuration).SetEase(Ease::OutQuint));
  PlayVoice(lines[0]);
  leftChara->PlayEffect();
  Go(Step::Speaking, lines[0].voiceLength + AfterVoiceInterval);
}

void LiveStageCutinDialog::Go(Step next, float seconds) {
  step = next;
  // Cut down to whole milliseconds: 2.3456 becomes 2.345. It counts from the current frame, so a
  // late frame shifts the steps after it.
  due = Time::ScaledSeconds() + std::floor(static_cast<double>(seconds) * 1000) / 1000;
}

// On her way to her side she is not seen before the lane.
void DialogChara::ShowBeside(float side) {
  // The left idol starts at x = 1500, on the far side, where side -1 gives -1500 and alpha 0. At x
  // = -360 the alpha is 60 / 120 = 0.5, and from -420 on it is 1, so she is fully seen at her
  // place at -520.
  float beside = side * SlideParent->AnchoredPosition().x;
  SlideParent->Get<CanvasGroup>()->SetAlpha(std::clamp((beside - 300) / 120, 0.f, 1.f));
}

void LiveStageCutinDialog::OnUpdate() {
  // Without this margin a frame that lands right on the due time could compare as a hair too early
  // and wait for another one.
  constexpr double rounding = 1e-6;
  if (!IsPlaying()) return;
  leftChara->ShowBeside(-1);
  rightChara->ShowBeside(1);
  if (Time::ScaledSeconds() < due - rounding) return;
  auto& lines = playingCharaDatas;
  if (step == Step::Leaving) Close();
  else if (step == Step::Changing) {
    // Her bands had to stay active while they moved out. The new voice began with the transition,
    // so that time comes off: 3 seconds leave 3 - 0.8 + 0.5 = 2.7.
    lines[playingIndex - 1].RefChara->ShowSpeaking(false);
    Go(Step::Speaking, lines[playingIndex].voiceLength - TransitionDuration + AfterVoiceInterval);
  } else if (++playingIndex < lines.size()) Speak();
  else Finish();
}

void LiveStageCutinDialog::Speak() {
  auto& line = playingCharaDatas[playingIndex];
  auto& before = playingCharaDatas[playingIndex - 1];
  auto& speaker = *line.RefChara;
  PlayVoice(line);
  speaker.PlayEffect();
  if (line.CharacterId == before.CharacterId) return Go(Step::Speaking, line.voiceLength + AfterVoiceInterval);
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
  Go(Step::Changing, TransitionDuration);
}

void LiveStageCutinDialog::Finish() {
  auto& last = *playingCharaDatas[std::min(playingIndex, playingCharaDatas.size() - 1)].RefChara;
  Move(MoveX(*leftChara->SlideParent, LeftCharaFarPositionX, SlideInDuration).SetEase(Ease::InQuint));
  Move(MoveX(*rightChara->SlideParent, -LeftCharaFarPositionX, SlideInDuration).SetEase(Ease::InQuint));
  MoveBands(last, false, Ease::InQuint);
  Move(Tween::Alpha(*blackBackground, 0, SlideInDuration).SetEase(Ease::InQuint));
  Go(Step::Leaving, SlideInDuration);
}

void LiveStageCutinDialog::Close() {
  Host().SetActive(false);
  // Idle is set, the tweens are killed and the listener is taken out before it is called, since it
  // may start the next dialog with Play at once.
  step = Step::Idle;
  KillTweens();
  if (auto tell = std::exchange(over, {})) tell();
}

void LiveStageCutinDialog::Stop() {
  // A second call does nothing, as canPlayVoice stays false. With the listener dropped, Close
  // reports to nobody, whether it comes now or after the fade.
  if (!IsPlaying() || !canPlayVoice) return;
  canPlayVoice = false;
  over = {};
  if (step == Step::Leaving) return Close();
  KillTweens();
  constexpr float fading = 0.35f;                // something else begins here
  Move(Tween::Alpha(*all, 0, fading));
  Go(Step::Leaving, fading);
}

}

DEFINE_COMPONENT(LiveStage::Main::DialogChara)
DEFINE_COMPONENT(LiveStage::Main::LiveStageCutinDialog)
