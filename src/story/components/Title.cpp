/*
 * Shows the opening cards of a page one after another, and the banner with its two shining
 * effects. PrepareAsync hides what the last page left standing and loads the pictures; PlayAsync
 * then shows pictures, texts and banner in this order, as far as the page has them. Nothing is
 * hidden at the end of PlayAsync: a card stays until the next PrepareAsync.
 */
#include "Title.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Adv {

// ---- the banner

Task<> SubTitleSingleView::ShowAsync(std::string title) {
  subTitleText->SetText(title);
  parentObject->SetActive(true);
  subTitleSingleTextTween->PlayAnimation();
  // Both are started before either is awaited, so that the frames open together; the text's own
  // move is not waited for.
  auto right = rightFrameTween->PlayAnimation(), left = leftFrameTween->PlayAnimation();
  co_await right;
  co_await left;
  effectParentObject->SetActive(true);
  auto first = ShineAsync(effect1RotationTween, effect1ScaleExpandTween, effect1ScaleReduceTween);
  co_await ShineAsync(effect2RotationTween, effect2ScaleExpandTween, effect2ScaleReduceTween);
  co_await first;
}

Task<> SubTitleSingleView::ShineAsync(Ref<TweenerRotation> turn, Ref<TweenerScale> grow, Ref<TweenerScale> shrink) {
  turn->PlayAnimation();
  // Growing must end before shrinking begins; the turn runs beside them and is not waited for.
  co_await grow->PlayAnimation();
  co_await shrink->PlayAnimation();
}

void SubTitleSingleView::Hide() {
  parentObject->SetActive(false);
  effectParentObject->SetActive(false);
}

// ---- the cards

Task<> Title::PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) {
  titleAnimation->Host().SetActive(false);
  subTitleAnimation->Host().SetActive(false);
  subTitleSingleView->Hide();
  if (!page.Title) co_return;
  episodeNumberTexture = co_await ResourceManager::Instance().LoadTextureAsync(page.Title->EpisodeNumberFileName);
  episodeNameTexture = co_await ResourceManager::Instance().LoadTextureAsync(page.Title->EpisodeNameFileName);
}

Task<> Title::ShowCardAsync(Ref<ClipPlayer> card) {
  card->Host().SetActive(true);
  card->Play();
  co_await card->WaitEnd();
}

Task<> Title::PlayAsync(const AdvPageJsonModel& page, const AdvOption& option) {
  // The rest follows each card: without a cue sheet, a page with pictures and texts rests 70
  // frames twice.
  int rest = option.CueSheetName.empty() ? DelayedFrameWhenNoVoice : 0;
  if (page.Title) {
    episodeNumberImage->SetTexture(episodeNumberTexture);
    episodeNumberImage->SetNativeSize();
    episodeNameImage->SetTexture(episodeNameTexture);
    episodeNameImage->SetNativeSize();
    co_await ShowCardAsync(titleAnimation);
    co_await DelayFrames(rest);
  }
  if (page.SubTitle) {
    episodeNumberText->SetText(page.SubTitle->EpisodeNumber);
    episodeNameText->SetText(page.SubTitle->EpisodeName);
    co_await ShowCardAsync(subTitleAnimation);
    co_await DelayFrames(rest);
  }
  if (page.SubTitleSingle) {
    co_await subTitleSingleView->ShowAsync(page.SubTitleSingle->EpisodeName);
    co_await DelayFrames(rest);
  }
}

DEFINE_COMPONENT(SubTitleSingleView)
DEFINE_COMPONENT(Title)

}
