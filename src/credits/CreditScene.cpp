/*
 * Rolls the credit text upward while two images fade in and out over the loaded pictures.
 * LoadAsync prepares text and pictures, and the end of creditTween starts both the roll and the
 * slides. Whatever moves the text holds a number taken from `turn` and gives up once that has
 * changed, so rolling, touching and settling don't pull against each other.
 */
#include "CreditScene.h"
#include "engine/anim/Tween.h"
#include "foundation/ScreenUtility.h"
#include "storage/resources/ResourceManager.h"

// ---- the roll

void CreditScroller::StartSilde() {
  // Kept before the target grows, since SlideAsync takes the difference as its end: 600 high with
  // a text of 3000 becomes 3600, and the roll ends at 3000.
  defaultSizeY = target->Size().y;
  target->SetHeight(defaultSizeY + textArea->Size().y);
  textArea->SetAnchoredPosition(Vec2{0, -defaultSizeY});       // comes in from below
  Forget(SlideAsync(++turn));
}

Task<> CreditScroller::SlideAsync(int own) {
  while (own == turn) {
    auto place = target->AnchoredPosition();
    float end = target->Size().y - defaultSizeY;
    if (place.y >= end) co_return;
    // 1 / 0.01 makes 100 units a second, so a frame of 0.02 s moves 2; std::min keeps the last
    // step from passing the end.
    target->SetAnchoredPosition(Vec2{place.x, std::min(place.y + MoveDelta * Time::Delta() / Speed, end)});
    co_await NextFrame();
  }
}

void CreditScroller::OnPointerDown(const PointerEvent&) {
  ++turn;
  scrollRect->StopMovement();
}

Task<> CreditScroller::SettleAsync(int own) {
  auto speed = [this] {
    auto velocity = scrollRect->Velocity();
    return velocity.x * velocity.x + velocity.y * velocity.y;
  };
  // The speeds are squares, compared from frame to frame. `before` starts at 0, so a release
  // almost at rest skips the wait.
  for (float before = 0, now = speed(); scrollRect->IsEnabled() && std::abs(now - before) > ElasticBorder; now = speed()) {
    before = now;
    co_await NextFrame();
    if (own != turn) co_return;
  }
  scrollRect->StopMovement();
  co_await SlideAsync(own);
}

// ---- the scene

static constexpr const char* ImageFileNames[] = {"ss_scout_001_01.jpg.enc", "ss_scout_002_03.jpg.enc", "ss_scout_003_01.jpg.enc",
  "ss_scout_004_01.jpg.enc", "ss_scout_005_02.jpg.enc", "ss_scout_006_03.jpg.enc", "ss_scout_007_02.jpg.enc", "ss_scout_008_01.jpg.enc",
  "ss_scout_009_01.jpg.enc", "ss_scout_010_01.jpg.enc", "ss_legend_001.jpg.enc"};

Task<> CreditScene::LoadAsync() {
  creditText->SetFontSize(std::floor(ScreenUtility::GetFloatFilteredByAspectRatio(StandardAspectFontSize, creditText->FontSize())));
  for (auto& image : images) image->SetAlpha(0);
  creditTween->OnFinish.Add(*this, [this] {
    Forget(ShowSlidesAsync());
    creditScroller->StartSilde();
  });

  auto& resources = ResourceManager::Instance();
  for (auto name : ImageFileNames)
    if (auto picture = co_await resources.LoadTextureAsync(name)) textures.push_back(std::move(picture));
  creditText->SetText((co_await resources.LoadTextAsync("credit.txt")).value_or(""));
  creditText->Host().SetHeight(creditText->PreferredHeight() + Host().Size().y * 0.4f);      // the last words come to rest in the middle
}

Task<> CreditScene::ShowSlidesAsync() {
  // `i` swaps between 0 and 1, and the front picture goes to the back, so the show repeats without
  // end; with no pictures it never starts.
  for (size_t i = 0; !textures.empty(); i = 1 - i) {
    auto& image = *images[i];
    image.SetTexture(textures.front());
    textures.push_back(std::move(textures.front()));
    textures.pop_front();
    co_await Tween::Alpha(image, 1, FadeDuration);
    co_await Delay(WaitTime);
    Tween::Alpha(image, 0, FadeDuration);                      // while the next one appears
  }
}

DEFINE_COMPONENT(CreditScroller)
DEFINE_COMPONENT(CreditScene)
