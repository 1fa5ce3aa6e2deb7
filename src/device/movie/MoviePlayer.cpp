/*
 * Plays a movie above the scene and returns when the player is over or gone.
 * PlayAndWaitFinishAsync ties everything to its scope: its locals silence the game and own the
 * player, and their destructors undo this however the task ends. Meanwhile OnLateUpdate moves the
 * bar and takes up the movie's picture as soon as there is one, and a tap on the screen shows or
 * hides the menu.
 */
#include "MoviePlayer.h"
#include "device/Device.h"
#include "device/sound/SoundManager.h"
#include "engine/anim/Tween.h"
#include "engine/scene/graphics/Canvas.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/InputBlocker.h"
#include "foundation/SceneManager.h"
#include "storage/LocalPath.h"
#include "storage/resources/Loader.h"
#include "ui/widgets/Ticker.h"

using OvoSystem::Resource::LocalPath;

namespace {

// The game's own music and the home idol are silent while this lives, and the screen stays on.
class Silence {
public:
  // Remembered before the pause, so that music which was silent already is not started when the
  // movie ends.
  Silence() : wasPlaying(SoundManager::Instance().IsPlayingBgm()) {
    SoundManager::Instance().Pause();
    Hooks::stopHomeVoice();
    SleepTimeManager::NeverSleep();
  }
  ~Silence() {
    // The sound manager may be gone by now, so it is tested.
    if (auto sound = SoundManager::Existing(); sound && wasPlaying) sound->Unpause();
    Hooks::playHomeVoice();
    SleepTimeManager::SystemSetting();
  }
  // A copy would end the silence a second time.
  Silence(const Silence&) = delete;

private:
  bool wasPlaying;
};

struct Destroyed {
  // May already be empty if the player was destroyed from elsewhere.
  Ref<MoviePlayer> player;
  ~Destroyed() {
    if (player) player->Host().Destroy();
  }
};

}

Task<> MoviePlayer::PlayAndWaitFinishAsync(std::string fileName, MovieOptions options) {
  auto path = LocalPath::IsInitialized() ? LocalPath::Instance().GetResourceFilePath(fileName) : std::string();
  // A missing file, or paths not yet set up, returns at once, and the caller goes on as after a
  // movie.
  if (path.empty()) {
    LogWarning("no such movie: {}", fileName);
    co_return;
  }
  OvoSystem::Resource::Loader::MendForNextTime(fileName);
  Ticker::Close();
  Ticker::Pause noNews;
  // Locals end in reverse order: the sound comes back first, then the player goes, and the
  // ticker's pause ends last.
  Destroyed shown{Layouts::Create<MoviePlayer>("MoviePlayer")};
  shown.player->Get<Canvas>()->SetCamera(SceneManager::Instance().Over3dCamera());       // over a popup whose page asked for it
  Silence silence;
  auto player = shown.player;
  if (!options.withBar) player->bar->Host().Destroy();
  player->movie.SetFile(path);
  player->movie.SetSound(true);
  player->movie.SetVolume(SoundManager::Instance().NormalBgmVolume());
  player->movie.Play();
  co_await WaitUntil([player] { return !player || player->IsOver(); });
}

void MoviePlayer::OnCreate() {
  screenButton->Clicked().Subscribe(*this, [this] { Forget(ToggleMenu()); });
  skipButton->Clicked().Subscribe(*this, [this] { skipped = true; });
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*skipButton);
}

void MoviePlayer::OnLateUpdate() {
  if (bar) bar->UpdateSeekBar();
  // Passes only when the movie offers a texture that is not on the screen yet; before the first
  // picture there is no size to fit either.
  if (!movie.Screen() || screenImage->GetTexture() == movie.Screen()) return;
  if (bar) bar->SetMovie(&movie);
  // The whole picture, as large as it fits.
  Vec2 room = Host().Size(), size{static_cast<float>(movie.Info().width), static_cast<float>(movie.Info().height)};
  // The smaller ratio fits both sides: 1920 by 1080 in a room of 1000 by 1000 becomes 1000 by
  // 562.5.
  screenImage->Host().SetSize(size * std::min(room.x / size.x, room.y / size.y));
  screenImage->SetTexture(movie.Screen());
  Tween::Color(*screenImage, Color{}, 0.2f).SetUnscaled();
}

Task<> MoviePlayer::ToggleMenu() {
  // A second tap during the quarter second would take the shifted button's position for its real
  // place.
  InputBlock block;
  bool show = isDisplayingMenu = !isDisplayingMenu;
  auto& button = skipButton->Host();
  if (show) menu->Host().SetActive(true);
  Vec2 place = button.AnchoredPosition();
  if (show) button.SetAnchoredPosition(place + Vec2{24, 0});
  Tween::Anchored(button, place + Vec2{show ? 0.f : 24.f, 0}, 0.25f).SetEase(show ? Ease::OutBack : Ease::InCubic).SetUnscaled();
  co_await Tween::Alpha(*menu, show ? 1 : 0, 0.25f).SetUnscaled();
  // Hiding leaves the button 24 units to the right; it is put back because the next call reads its
  // place from here.
  button.SetAnchoredPosition(place);
  if (!show) menu->Host().SetActive(false);
}

DEFINE_COMPONENT(MoviePlayer)
