/*
 * Fills in what the player reads about a gacha: its texts and end date, the step and partition
 * strips, the pictures, and a panel that counts down a passing chance. Texts are set at once,
 * while pictures and countdown run as coroutines kept in members, where a newer one takes the
 * place of the last.
 */
#include "GachaInfoView.h"
#include "foundation/GameUtility.h"
#include "foundation/TimeUtility.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Gacha {

void GachaStepUpInfoView::Render(const GachaStepInfoModel& model) {
  Host().SetActive(model.HasStepUp());
  stepLabel->SetText(model.CurrentStepString());
  description->SetText(model.Description);
  // A color counts only as an index into stepBaseColors: with 4 of them 0 to 3 are known, while 4,
  // -1 or none gives OtherColor.
  bool isKnown = model.Color && *model.Color >= 0 && *model.Color < std::ssize(stepBaseColors);
  stepBaseImage->SetColor(isKnown ? stepBaseColors[*model.Color] : OtherColor);
}

void GachaPartitionInfoView::Render(const GachaPartitionInfoModel* model) {
  Host().SetActive(model);
  if (!model) return;
  currentStepLabel->SetText(std::to_string(model->CurrentStep));
  headerLabel->SetText(model->HeaderLabel);
  description->SetText(model->Description);
}

// ---- a chance that passes

void GachaChancePanel::SetData(std::optional<int64_t> chanceEndTime, bool useAnimation) {
  // No end time counts as 0, so the rest is negative and the panel is hidden as if the chance had
  // passed.
  auto remaining = chanceEndTime.value_or(0) - Orrery::Common::Utility::GetUnixTime();
  // The former countdown and slide are dropped first, even if the panel is to be hidden, so that
  // they do not act on the new state.
  counting = {};
  moving.Kill();
  Host().SetActive(remaining > 0);
  if (remaining <= 0) return;
  if (useAnimation) Move(MoveToDistance, 0, MoveToDelay);
  else Host().SetLocalPosition({});
  counting = CountDownAsync(remaining);
}

void GachaChancePanel::Move(float from, float to, float delay) {
  // The start is set at once, so the panel waits there during the delay.
  Host().SetLocalPosition({0, from, 0});
  moving = Tween::Position(Host(), {0, to, 0}, MoveToDuration);
  moving.SetDelay(delay).SetEase(Ease::OutCubic).SetUnscaled(true);
}

Task<> GachaChancePanel::CountDownAsync(int64_t seconds) {
  co_await GameUtility::UpdateTimer(seconds, [this](int64_t remaining) {
    // At 3599 seconds the short form without the first part is used, at 3600 the long one.
    timeRemainText->SetText(TimeUtility::SecondsToTimeString(remaining, remaining < 3600 ? "残り{1:D2}:{2:D2}" : "残り{0}:{1:D2}:{2:D2}"));
  });
  // The panel is hidden only after the slide out has been awaited; hiding it sooner would cut the
  // slide off.
  Move(0, MoveToDistance, 0);
  co_await moving;
  Host().SetActive(false);
}

// ---- all of it

void GachaInfoView::Render(GachaModelRef gacha) {
  description->SetText(gacha->Description);
  endTimeParent->SetActive(gacha->EndTime.has_value());
  if (gacha->EndTime) endTime->SetText(TimeUtility::UnixTimeToDateString(*gacha->EndTime) + "まで");
  bool hasPickups = !gacha->PickupIdolInfos.empty();
  detailButton->Host().SetActive(!gacha->HideGachaDetailButton);
  pickupIdolButton->Host().SetActive(hasPickups);
  detailAndPickupParent->SetActive(!gacha->HideGachaDetailButton || hasPickups);
  stepUpInfoView->Render(gacha->StepInfoModel);
  auto& normal = gacha->NormalGachaModel;
  partitionInfoView->Render(normal && normal->PartitionInfo ? &*normal->PartitionInfo : nullptr);
  // This must stay last: gacha is moved away here, and normal refers into it.
  pictures = ShowPicturesAsync(std::move(gacha));
}

static void Show(RawImage& image, TextureRef texture) {
  // The test must come before the move on the next line.
  image.Host().SetActive(texture != nullptr);
  image.SetTexture(std::move(texture));
}

Task<> GachaInfoView::ShowPicturesAsync(GachaModelRef gacha) {
  auto& resources = ResourceManager::Instance();
  // Either strip takes the place of the sub picture, whose name is then left blank.
  bool hasStrip = gacha->StepInfoModel.HasStepUp() || (gacha->NormalGachaModel && gacha->NormalGachaModel->PartitionInfo);
  auto logo = resources.LoadTextureAsync(gacha->LogoImageName);
  auto character = resources.LoadTextureAsync(gacha->CharacterImageName, {.useDummy = false});
  auto subInfo = resources.LoadTextureAsync(hasStrip ? "" : gacha->SubInfoImageName, {.useDummy = false});
  Show(*logoImage, co_await logo);
  Show(*characterImage, co_await character);
  Show(*subInfoImage, co_await subInfo);
}

DEFINE_COMPONENT(GachaStepUpInfoView)
DEFINE_COMPONENT(GachaPartitionInfoView)
DEFINE_COMPONENT(GachaChancePanel)
DEFINE_COMPONENT(GachaInfoView)

}
