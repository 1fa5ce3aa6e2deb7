/*
 * Rolls the credits. OnStart queues the pictures and the text, and when the opening tween has
 * finished, the names begin to slide and the pictures to take turns. StartSilde measures the text
 * area, so the text has to be set by then. The scroller keeps its movement in a single task, which
 * a finger drops and its release replaces.
 */
#include "CreditScene.h"
#include "engine/anim/Tween.h"
#include "foundation/ButtonExtension.h"
#include "foundation/SceneManager.h"
#include "foundation/ScreenUtility.h"

// ---- the names

void CreditScroller::StartSilde() {
  // The target grows by the height of the text, and SlideAsync takes just that growth as its way:
  // 800 with a text of 3000 becomes 3800, and the slide ends at 3000.
  defaultSizeY = target->Size().y;
  target->SetHeight(defaultSizeY + textArea->Size().y);
  moving = SlideAsync();
}

Task<> CreditScroller::SlideAsync() {
  while (true) {
    auto place = target->AnchoredPosition();
    float end = target->Size().y - defaultSizeY;
    if (place.y >= end) co_return;
    // A frame of 1/60 second moves the names by 1 / 60 / 0.01, about 1.67 units; the minimum keeps
    // the last step from going past the end.
    place.y = std::min(place.y + MoveDelta * Time::Delta() / Speed, end);
    target->SetAnchoredPosition(place);
    co_await NextFrame();
  }
}

void CreditScroller::OnPointerDown(const PointerEvent&) {
  moving = {};
  scrollRect->StopMovement();
}

// The slide goes on from where the push has led.
Task<> CreditScroller::SettleAsync() {
  // The speed is squared, and its change per frame is what ElasticBorder limits: from 10 to 9 it
  // changes by 19 and the wait goes on, from 5 to 4 by 9 and the slide takes over.
  auto speed = [this] { auto velocity = scrollRect->Velocity(); return velocity.x * velocity.x + velocity.y * velocity.y; };
  for (float before = speed();; ) {
    co_await NextFrame();
    if (float now = speed(); scrollRect->IsEnabled() && std::abs(now - std::exchange(before, now)) > ElasticBorder) continue;
    break;
  }
  scrollRect->StopMovement();
  co_await SlideAsync();
}

// ---- the pictures

static constexpr const char* ImageFileNames[] = {"ss_scout_001_01.jpg.enc", "ss_scout_002_03.jpg.enc", "ss_scout_003_01.jpg.enc", "ss_scout_004_01.jpg.enc",
  "ss_scout_005_02.jpg.enc", "ss_scout_006_03.jpg.enc", "ss_scout_007_02.jpg.enc", "ss_scout_008_01.jpg.enc", "ss_scout_009_01.jpg.enc", "ss_scout_010_01.jpg.enc",
  "ss_legend_001.jpg.enc"};

void CreditScene::OnStart() {
  creditText->SetFontSize(std::trunc(ScreenUtility::GetFloatFilteredByAspectRatio(StandardAspectFontSize, creditText->FontSize())));
  for (auto& image : images) image->SetAlpha(0);
  EventCallbackExtension::AddListenerWithCancelSE(backButton->onClick, [] { SceneManager::Instance().Back(); });
  // A picture that could not be loaded is left out, and with none at all ShowPicturesAsync ends at
  // once.
  for (auto name : ImageFileNames) initTask.EnqueueLoadTexture(name, [this](TextureRef texture) { if (texture) textures.push_back(std::move(texture)); });
  initTask.EnqueueLoadText("credit.txt", [this](std::string text) { creditText->SetText(text); });
  creditTween->OnFinish.Add([this] {
    Forget(ShowPicturesAsync());
    creditScroller->StartSilde();
  }, this);
  startTask();
}

Task<> CreditScene::ShowPicturesAsync() {
  if (textures.empty()) co_return;
  for (size_t shown = 0;; shown = (shown + 1) % images.size()) {
    auto& image = *images[shown];
    image.SetTexture(textures.front());
    textures.push_back(std::move(textures.front()));
    textures.pop_front();
    Tween::Alpha(image, 1, FadeDuration);
    // The fade out below is not waited for, so it overlaps the next image's fade in. Each picture
    // has 5 seconds, so all 11 take 55 seconds to come round.
    co_await Delay(FadeDuration + WaitTime);
    Tween::Alpha(image, 0, FadeDuration);
  }
}

DEFINE_COMPONENT(CreditScroller)
DEFINE_COMPONENT(CreditScene)
