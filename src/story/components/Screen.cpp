/*
 * Loads a page's pictures, lays them in layers with blurred copies beside the background, moves
 * these with the speaker, and decides when the page may end. PrepareAsync must have finished
 * before Play, which uses the textures it stored. Play sets the background's colour, which Follow
 * then hands on to the blurred layers, so Follow belongs after it. WaitAsync works apart from the
 * pictures, by voice, mode, frame count and DidTap.
 */
#include "Screen.h"
#include "device/sound/SoundManager.h"
#include "engine/anim/Tween.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/ImageExtensions.h"
#include "foundation/ScreenUtility.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Adv {

static Task<TextureRef> LoadPictureAsync(std::string fileName, std::string_view extension = {}) {
  // Asked before the extension is added, or a page without an item would look for a file named
  // just ".png.enc".
  if (fileName.empty()) co_return nullptr;
  co_return co_await ResourceManager::Instance().LoadTextureAsync(fileName.append(extension));
}

Task<> Screen::PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) {
  additionalAutoWaitFrames = option.GetAdditionalAutoFrames();
  auto background = page.BackGround.value_or(AdvBackgroundJsonModel());
  auto back = co_await LoadPictureAsync(background.FileName), next = co_await LoadPictureAsync(background.CrossFadeToFileName);
  itemTexture = co_await LoadPictureAsync(page.Item ? page.Item->FileName : "", ".png.enc");
  backgroundTexture = back;
  crossFadeTexture = next;
}

void Screen::Play(const AdvPageJsonModel& page, AdvOption& option) {
  ShowBackground(page);
  Color color;
  if (page.IsInlineMovieLog) color = {0, 0, 0, 1};
  else if (!page.BackGround || !Color::FromText(color, page.BackGround->Color)) color = Color();
  backImage->SetColor(color);

  auto& item = itemImage->Host();
  item.SetActive(itemTexture != nullptr);
  if (!itemTexture) return;
  itemImage->SetTexture(itemTexture);
  itemImage->SetNativeSize();
  item.SetLocalPosition({page.Item->PositionX, item.LocalPosition().y, item.LocalPosition().z});
}

void Screen::ShowBackground(const AdvPageJsonModel& page) {
  frontImage->Host().SetActive(crossFadeTexture && !page.IsInlineMovieLog);
  if (page.IsInlineMovieLog) return backImage->SetTexture(nullptr);
  // In a cross-fade the new picture lies behind from the start; the old one covers it in front
  // until the clip has faded it.
  auto back = crossFadeTexture ? crossFadeTexture : backgroundTexture;
  if (back) RawImageExtension::SetBackgroundTexture(*backImage, back);
  else {
    backImage->SetTexture(nullptr);
    backImage->Host().SetSize(ScreenConst::OldBackgroundSize);
  }
  if (surroundingsOf != back) {
    surroundingsOf = back;
    surroundings = back ? TextureRef(GaussianBlurTexture(back, 1000, 2, 24).BluredTexture()) : nullptr;
    softPicture = back ? TextureRef(GaussianBlurTexture(back, 80, 1, 2).BluredTexture()) : nullptr;
  }
  softImage->SetTexture(softPicture);
  softImage->Host().SetSize(backImage->Host().Size());
  airImage->SetTexture(surroundings);
  if (!crossFadeTexture) return;
  frontImage->SetColor({});
  RawImageExtension::SetBackgroundTexture(*frontImage, backgroundTexture);
  crossFadeAnimation->Play();
}

void Screen::Follow(float speakerX, bool isSomebodyHere) {
  bool isNear = isSomebodyHere && surroundings;
  auto light = backImage->GetColor();
  for (auto image : {backImage, softImage}) {
    auto& view = image->Host();
    // A move still under way is dropped, so that the next starts from where the picture is. A
    // speaker at 200 shifts it by 200 * -0.045 = -9, against her side.
    Tween::KillAll(view);
    Tween::Scale(view, isNear ? 1.09f : 1, 0.9f).SetEase(Ease::OutCubic);
    Tween::Anchored(view, Vec2{isNear ? speakerX * -0.045f : 0, 0}, 0.9f).SetEase(Ease::OutCubic);
  }
  softImage->SetColor(light.WithAlpha(softImage->GetColor().a));
  Tween::Color(*softImage, light.WithAlpha(isNear ? light.a : 0), 0.5f);
  airImage->SetColor(light);
  airImage->Host().SetActive(surroundings != nullptr);
}

int Screen::WaitFrames(int32_t autoMoveFrame, int32_t dialogueRow, bool hasVoice) const {
  if (Mode == AdvPlayMode::FastForward) return FastForwardWaitFrame;
  if (Mode == AdvPlayMode::Normal) return autoMoveFrame;
  if (hasVoice || dialogueRow <= 0) return AutoWaitFrame;
  // Two lines take entry 1; more lines than the table has take its last entry.
  return AutoWaitFrame + additionalAutoWaitFrames[std::min<size_t>(static_cast<size_t>(dialogueRow), additionalAutoWaitFrames.size()) - 1];
}

Task<> Screen::WaitAsync(int32_t autoMoveFrame, int32_t dialogueRow) {
  // The touch that completed the text must not end the page too.
  DidTap = false;
  auto& sound = SoundManager::Instance();
  bool hasVoice = sound.IsPlayingVoice(), isVoicePassedOver = hasVoice && Mode == AdvPlayMode::FastForward;
  co_await WaitUntil([&] { return !sound.IsPlayingVoice() || Mode == AdvPlayMode::FastForward || DidTap; });
  // After a voice that was heard there is no further pause. A voice passed over by fast forward
  // still gets the few frames.
  if (isVoicePassedOver || (!hasVoice && (Mode != AdvPlayMode::Normal || autoMoveFrame > 0))) {
    auto end = Time::Frame() + WaitFrames(autoMoveFrame, dialogueRow, hasVoice);
    co_await WaitUntil([&] { return Time::Frame() >= end || DidTap; });
  }
  // Normal mode without AutoMoveFrame holds until a touch; one made during the voice still counts
  // here, as DidTap is cleared just below.
  co_await WaitUntil([&] { return Mode != AdvPlayMode::Normal || autoMoveFrame > 0 || DidTap; });
  DidTap = false;
}

DEFINE_COMPONENT(Screen)

}
