/*
 * Plays a rare boss's entrance above a parent object. PlayAsync builds the layout and hands over
 * to PlayAnimationAsync, which fills in text and picture, sets the sound going on its own and
 * waits for AppearAsync, the visible timeline. A tap reaches that timeline through the
 * CancelSource made for each showing.
 */
#include "EncounterRareBoss.h"
#include "device/sound/SoundManager.h"
#include "foundation/TaskExtensions.h"
#include "foundation/text/MessageManager.h"
#include "live/result/LiveResultPhase.h"
#include "storage/resources/ResourceManager.h"

ovo::Event::RareBossInfoModel::RareBossInfoModel(const NetworkModel::EncounterBossInfoNetworkModel& data, OpenEventType type)
  : Score(static_cast<int32_t>(data.score)), BossFileName(data.bossImage) {
  // For other event types the text stays empty and is shown that way.
  if (type == OpenEventType::Vslive) RewardScoreText = MessageManager::GetMessage(MessageID::RareBossRewardScoreInfo, Score);
}

// The warning sounds twice, then her music begins, also when the player has long gone on.
static Task<> SoundWarningAsync() {
  auto& sound = SoundManager::Instance();
  sound.StopBGM();
  // Counted from the start, the warning sounds at 0.1 s and 0.9 s, and the music follows at 1.7 s.
  for (float pause : {0.1f, 0.8f}) {
    co_await Delay(pause);
    sound.StopSE();
    PlaySE(SE::TitleBack);
  }
  co_await Delay(0.8f);
  sound.PlayBGM(BgmID::RareBoss);
}

Task<> EncounterRareBoss::PlayAsync(ovo::Event::RareBossInfoModel model, Object& parent, bool canSkip) {
  return Layouts::Create<EncounterRareBoss>("Event/EncounterRareBoss", &parent)->PlayAnimationAsync(std::move(model), canSkip);
}

Task<> EncounterRareBoss::PlayAnimationAsync(ovo::Event::RareBossInfoModel model, bool canSkip) {
  scoreText->SetText(model.RewardScoreText);
  // Hidden before the load below suspends, or they would show while the picture is still on its
  // way.
  for (auto& part : late) part->SetActive(false);
  cardImage->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(model.BossFileName));
  // Not awaited, and started only after the load, so that sound and timeline begin together.
  Forget(SoundWarningAsync());
  CancelSource hurry;
  // Nothing cancels the source on this path, so the full time is waited out.
  if (!canSkip) co_return co_await AppearAsync(hurry);
  co_await TaskExtensions::ToCanForceCompleteByTap(AppearAsync(hurry), hurry);
  if (hurry.IsCanceled()) co_await WaitForInputOrSeconds(RareBossSkipDelay);
}

Task<> EncounterRareBoss::AppearAsync(CancelToken hurry) {
  constexpr float warned = 1.4f;
  co_await ResultParts::WaitAsync(warned, hurry);
  warning->SetActive(false);
  for (auto& part : late) part->SetActive(true);
  // 5 - 1.4 leaves 3.6 s, so both waits together make RareBossWaitSec.
  co_await ResultParts::WaitAsync(ovo::Event::RareBossInfoModel::RareBossWaitSec - warned, hurry);
}

DEFINE_COMPONENT(EncounterRareBoss)
