#include "BackGroundModeChangePanel.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/Hooks.h"
#include "foundation/text/MessageManager.h"
#include "ui/skin/Toast.h"

void BackGroundModeChangePanel::Initialize(Songs songs) {
  allMvDownloadMusicList = std::move(songs);
  changeButton->Clicked().Subscribe(*this, [this] {
    ShowDownloads();
    SetShown(true);
  });
  for (size_t i = 0; i < buttons.size(); ++i)
    buttons[i]->Clicked().Subscribe(*this, [this, i] {
      SetShown(false);
      updateData(static_cast<LiveBackgroundMode>(i));
    });
  outside->Clicked().Subscribe(*this, [this] { SetShown(false); });
  window->SetActive(false);
  bool isTutorial = Hooks::inTutorial();
  mvDownloadButton->Host().SetActive(!isTutorial);
  allDownloadButton->Host().SetActive(!isTutorial);
  if (isTutorial) return;
  mvDownloadButton->Clicked().Subscribe(*this, [this] {
    if (musicMaster) Download({musicMaster}, "");
  });
  allDownloadButton->Clicked().Subscribe(*this, [this] { Download(allMvDownloadMusicList, ""); });
}

void BackGroundModeChangePanel::SetShown(bool isShown) {
  window->SetActive(isShown);
  if (isShown) ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*outside);
  else ButtonExtensionForAndroidBackButton::UnsetAndroidBackButton(*outside);
}

void BackGroundModeChangePanel::OnPickupChange(const LiveMusicMaster* newMusicMaster) {
  musicMaster = newMusicMaster;
  changeButton->Host().SetActive(musicMaster != nullptr);
  if (musicMaster) updateData(musicMaster->LiveBackgroundMode());
}

// A mode that the song does not have gives way to the first that it has.
void BackGroundModeChangePanel::updateData(LiveBackgroundMode mode) {
  if (!musicMaster) return;                      // the song went while the window was open
  using enum LiveBackgroundMode;
  constexpr std::string_view icons[]{"play", "pompom", "sparkle"};
  auto has = [&](
               LiveBackgroundMode other) { return other == MV ? musicMaster->ExistsMvMode() : other != SD || musicMaster->ExistsSdMode(); };
  if (!has(mode) || static_cast<size_t>(mode) >= buttons.size()) mode = has(MV) ? MV : has(SD) ? SD : Light;
  if (mode != musicMaster->LiveBackgroundMode()) musicMaster->UpdateLiveBackgroundMode(mode);
  for (size_t i = 0; i < buttons.size(); ++i) {
    buttons[i]->Host().SetActive(has(static_cast<LiveBackgroundMode>(i)));
    checkMarks[i]->SetActive(static_cast<size_t>(mode) == i);
  }
  buttons[static_cast<size_t>(SD)]->SetInteractable(!Hooks::inTutorial());
  comingSoon->SetActive(!has(SD));
  changeIcon->SetName(std::string(icons[static_cast<size_t>(mode)]));
}

// ---- videos

void BackGroundModeChangePanel::ShowDownloads() {
  auto needs = [](const LiveMusicMaster* song) { return song->NeedDownloadMv(); };
  mvDownloadButton->SetInteractable(musicMaster && musicMaster->ExistsMvMode());
  mvDownloadText->SetText(musicMaster && musicMaster->ExistsMvMode() && !needs(musicMaster) ? "この曲のMVを削除" : "この曲のMVを取得");
  allDownloadText->SetText(std::ranges::any_of(allMvDownloadMusicList, needs) ? "すべてのMVを取得" : "すべてのMVを削除");
}

void BackGroundModeChangePanel::Download(const Songs& songs, std::string title, std::function<void()> onDeclined) {
  std::vector<AdditionalDownloader::Item> items;
  for (auto song : songs)
    if (song->ExistsMvMode()) items.push_back({song->MovieFileName(), song->MvSize});
  if (items.empty()) return;
  if (songs.size() == 1) title += "<color=#ff0066>" + songs[0]->MusicName + "</color>\nの";
  auto refresh = [self = Ref(this)] {
    if (self) self->ShowDownloads();
  };
  AdditionalDownloader::ShowConfirmPopup(AdditionalDownloader::ResourceType::MV, items, std::move(title),
    {.onDelete = refresh,
      .willDelete =
        [self = Ref(this)] {
          if (self) self->WillDelete.Publish();
        },
      .onDownloaded =
        [self = Ref(this), refresh] {
          refresh();
          if (self) self->OnCompleted.Publish();
        },
      .onDeclined = std::move(onDeclined)});
}

bool BackGroundModeChangePanel::IsMVPlayable() {
  if (Hooks::inTutorial()) return true;         // the first song begins at once, with its video or without
  if (!musicMaster || musicMaster->LiveBackgroundMode() != LiveBackgroundMode::MV || !musicMaster->NeedDownloadMv()) return true;
  // Who doesn't want the video sings without it: the next tap begins.
  Download({musicMaster}, MessageManager::GetMessage(MessageID::ConfirmDownloadMvData), [self = Ref(this), song = musicMaster] {
    if (!self || self->musicMaster != song) return;
    bool hasDancers = song->ExistsSdMode();
    self->updateData(hasDancers ? LiveBackgroundMode::SD : LiveBackgroundMode::Light);
    Toast::Show(hasDancers ? "背景を「ダンス」にしました" : "背景を「ライト」にしました", hasDancers ? "pompom" : "sparkle");
  });
  return false;
}

DEFINE_COMPONENT(BackGroundModeChangePanel)
