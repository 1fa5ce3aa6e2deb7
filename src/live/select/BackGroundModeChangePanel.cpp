/*
 * Keeps the songs picked at the moment, decides which backgrounds they can have, and saves and
 * shows the one in use. Both OnPickupChange overloads fill chosen, and medley if there is one, and
 * end in updateData, as does a tap on a mode button. Has says what is possible, Mode what is saved
 * and LookOf which button stands for it. Before a live IsMVPlayable may open the same download
 * popup as the buttons of the window.
 */
#include "BackGroundModeChangePanel.h"
#include "device/options/Option.h"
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
  // Hidden directly and not with SetShown, as no back button has been claimed yet.
  window->SetActive(false);
  bool isTutorial = Hooks::inTutorial();
  mvDownloadButton->Host().SetActive(!isTutorial);
  allDownloadButton->Host().SetActive(!isTutorial);
  if (isTutorial) return;
  mvDownloadButton->Clicked().Subscribe(*this, [this] {
    if (!chosen.empty()) Download(chosen, "");
  });
  allDownloadButton->Clicked().Subscribe(*this, [this] { Download(allMvDownloadMusicList, ""); });
}

void BackGroundModeChangePanel::SetShown(bool isShown) {
  window->SetActive(isShown);
  // While the window is open the back button acts on outside, whose tap closes it. Opening and
  // closing through SetShown keeps the two in step.
  if (isShown) ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*outside);
  else ButtonExtensionForAndroidBackButton::UnsetAndroidBackButton(*outside);
}

void BackGroundModeChangePanel::OnPickupChange(const LiveMusicMaster* musicMaster) {
  // Goes first, because Mode and Has look at medley before they look at chosen.
  medley.reset();
  chosen.clear();
  if (musicMaster) chosen.push_back(musicMaster);
  ShowChosen();
}
void BackGroundModeChangePanel::OnPickupChange(const NetworkModel::Chart& chart) {
  // The chart must carry its MedleyInfo: the loop below reads it unasked.
  medley = chart.MedleyInfo;
  chosen.clear();
  for (auto& song : medley->MedleyElements) chosen.push_back(&LiveMusicMaster::Of(song.MusicId));
  ShowChosen();
}
void BackGroundModeChangePanel::ShowChosen() {
  changeButton->Host().SetActive(!chosen.empty());
  // Passing the saved mode through updateData replaces it if this song lacks it. The check
  // matters, since Mode reads the first of chosen.
  if (!chosen.empty()) updateData(Mode());
}

// A medley has no dancers of its songs, and a video only where all of them have one.
bool BackGroundModeChangePanel::Has(LiveBackgroundMode mode) const {
  using enum LiveBackgroundMode;
  if (mode == MV) return std::ranges::all_of(chosen, &LiveMusicMaster::ExistsMvMode);
  // Light is there for any song, which makes it the last resort. For SD chosen must not be empty
  // unless there is a medley.
  return mode != SD || (!medley && chosen.front()->ExistsSdMode());
}

// In the lights of a medley its unit dances, unless the player wants no show.
LiveBackgroundMode BackGroundModeChangePanel::LookOf(LiveBackgroundMode mode) const {
  bool hasShow = medley && Option::Current().LiveStage.ContainsEffect(LiveStageOption::Effect::Live);
  return hasShow && mode == LiveBackgroundMode::Light ? LiveBackgroundMode::SD : mode;
}

// A mode that the song does not have gives way to the first that it has.
void BackGroundModeChangePanel::updateData(LiveBackgroundMode mode) {
  if (chosen.empty()) return;                    // the song went while the window was open
  using enum LiveBackgroundMode;
  constexpr std::string_view icons[]{"play", "pompom", "sparkle"};
  // In a medley the SD button can stand for Light. A tap on it arrives as SD, is saved as Light,
  // and LookOf turns it into SD again for the check mark.
  if (medley && mode == SD) mode = Light;
  // The mode also serves as an index into buttons, so a value out of range is replaced as well. A
  // song saved with MV that has only dancers gets SD.
  if (static_cast<size_t>(mode) >= buttons.size() || !Has(mode)) mode = Has(MV) ? MV : Has(SD) ? SD : Light;
  // For a single song, picking it up again writes nothing as long as its saved mode still holds.
  if (medley) medley->UpdateMedleyLiveBackgroundMode(mode);
  else if (mode != Mode()) chosen.front()->UpdateLiveBackgroundMode(mode);
  for (size_t i = 0; i < buttons.size(); ++i) {
    // All go off first and the possible ones come on in a second loop, because LookOf may send a
    // mode to another button than its own.
    buttons[i]->Host().SetActive(false);
    checkMarks[i]->SetActive(static_cast<size_t>(LookOf(mode)) == i);
  }
  for (auto offered : {MV, SD, Light})
    if (Has(offered)) buttons[static_cast<size_t>(LookOf(offered))]->Host().SetActive(true);
  buttons[static_cast<size_t>(SD)]->SetInteractable(!Hooks::inTutorial());
  comingSoon->SetActive(!medley && !Has(SD));
  changeIcon->SetName(std::string(icons[static_cast<size_t>(LookOf(mode))]));
}

// ---- videos

static bool NeedsVideo(const LiveMusicMaster* song) { return song->NeedDownloadMv(); }

void BackGroundModeChangePanel::ShowDownloads() {
  bool exists = std::ranges::any_of(chosen, &LiveMusicMaster::ExistsMvMode), isMissing = std::ranges::any_of(chosen, NeedsVideo);
  mvDownloadButton->SetInteractable(exists);
  // Offers deletion only when there is a video and none is missing. With three of four fetched it
  // still offers to fetch; with no video at all the button is disabled.
  mvDownloadText->SetText(std::string(medley ? "この4曲" : "この曲") + (exists && !isMissing ? "のMVを削除" : "のMVを取得"));
  allDownloadText->SetText(std::ranges::any_of(allMvDownloadMusicList, NeedsVideo) ? "すべてのMVを取得" : "すべてのMVを削除");
}

void BackGroundModeChangePanel::Download(const Songs& songs, std::string title, std::function<void()> onDeclined) {
  std::vector<AdditionalDownloader::Item> items;
  // Videos already on the device are in the list too; only songs that have none are left out.
  for (auto song : songs)
    if (song->ExistsMvMode()) items.push_back({song->MovieFileName(), song->MvSize});
  if (items.empty()) return;
  if (songs.size() == 1) title += "<color=#ff0066>" + songs[0]->MusicName + "</color>\nの";
  // The popup may answer after the panel is gone, so each callback that uses the panel asks for
  // self first.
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
  if (chosen.empty() || Mode() != LiveBackgroundMode::MV || std::ranges::none_of(chosen, NeedsVideo)) return true;
  // Who doesn't want the video sings without it: the next tap begins.
  Download(chosen, MessageManager::GetMessage(MessageID::ConfirmDownloadMvData), [self = Ref(this), songs = chosen] {
    // The player may have picked another song while the popup was open; its background must not be
    // changed by this answer.
    if (!self || self->chosen != songs) return;
    self->updateData(self->Has(LiveBackgroundMode::SD) ? LiveBackgroundMode::SD : LiveBackgroundMode::Light);
    // Asked after the update, because a medley saved as Light may still show its dancers, and the
    // message has to name what is seen.
    bool hasDancers = self->LookOf(self->Mode()) == LiveBackgroundMode::SD;
    Toast::Show(hasDancers ? "背景を「ダンス」にしました" : "背景を「ライト」にしました", hasDancers ? "pompom" : "sparkle");
  });
  return false;
}

DEFINE_COMPONENT(BackGroundModeChangePanel)
