/*
 * Shows a song's credits and lyrics beside its achievements, and a popup about the artist. The two
 * pages of the song popup are both filled before it opens, and the toggles merely switch between
 * them. The artist popup opens from a button on the credits page and loads its pictures first, so
 * that it appears complete.
 */
#include "MusicInfoPopup.h"
#include "device/pages/WebView.h"
#include "foundation/Hooks.h"
#include "foundation/SceneManager.h"
#include "idols/characters/CharacterDetailScene.h"
#include "foundation/text/Format.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"
#include "ui/skin/Theme.h"

namespace LiveStage {

void MusicInfoView::Render(const ChartModel& chart) {
  auto& song = chart.MusicInfo;
  ResourceManager::Instance().LoadTexture(*jacket, song.JacketName());
  musicName->SetText(song.MusicName());
  artistName->SetText(song.ArtistName());
  lyricistName->SetText(song.MetaMaster->LyricistName);
  composer->SetText(song.MetaMaster->ComposerName);
  lyric->SetText("\n" + song.MetaMaster->Lyric + "\n\n");
  // Stays null when the song has no artist info or the master has no such row. The button is then
  // hidden, which keeps null from ArtistInfoPopup, where the artist is dereferenced unchecked.
  auto artist = song.HasArtistInfo() ? LiveArtistMaster::GetByPK(song.ArtistId()) : nullptr;
  unitButton->Host().SetActive(artist != nullptr);
  unitButton->Clicked().Subscribe(*this, [artist] { Forget(ArtistInfoPopup::ShowAndWaitHideAsync(artist)); });
  purchaseButton->Host().SetActive(!song.MetaMaster->PurchaseUrl.empty());
  // One without a host is a page of the game's own server.
  purchaseButton->Clicked().Subscribe(
    *this, [url = song.MetaMaster->PurchaseUrl] { Hooks::openBrowser(url.find("://") == url.npos ? Hooks::serverUrl() + url : url); });
  artistMessageButton->Host().SetActive(song.MetaMaster->ExistsMemberMessage);
  artistMessageButton->Clicked().Subscribe(*this, [id = song.MusicId] { WebViewOpener::OpenMusicIntroduction(id); });
}

Task<> LiveAchieveMusicInfoPopup::ShowAndWaitHideAsync(const ChartModel& chart, ViewType displayType) {
  LiveAchieveModel achieve(chart);
  // Copied before the first wait, so the caller's chart is not read after it.
  auto song = chart;
  auto popup = co_await PopupCreator::CreatePopupAsync<LiveAchieveMusicInfoPopup>();
  popup->achieveView->Render(achieve);
  popup->musicInfoView->Render(song);
  for (size_t i = 0; i < popup->toggle.size(); ++i)
    popup->toggle[i]->onValueChanged.Add(*popup, [popup = popup.Get(), i](bool isOn) {
      if (isOn) popup->Show(static_cast<ViewType>(i));
    });
  // Set silently, so the first page is shown by the direct call that follows.
  popup->toggle[static_cast<size_t>(displayType)]->SetSilently(true);
  popup->Show(displayType);
  co_await popup->ShowAndWaitHidePopupAsync();
}

void LiveAchieveMusicInfoPopup::Show(ViewType type) {
  achieveView->Host().SetActive(type == ViewType::Achieve);
  musicInfoView->Host().SetActive(type == ViewType::MusicInfo);
}

}

Task<> ArtistInfoPopup::ShowAndWaitHideAsync(const LiveArtistMaster* artist) {
  // Holds off input while the pictures load, and is ended by hand before the popup shows, since it
  // would otherwise last until the popup closes.
  InputBlock block;
  auto popup = co_await PopupCreator::CreatePopupAsync<ArtistInfoPopup>();
  // A negative id turns into a huge number when cast, so this one comparison catches both ends.
  // Outside the list the theme keeps its colour.
  if (auto color = static_cast<size_t>(artist->ArtistColorId); color < popup->colors.size())
    popup->Host().GetOrAdd<Theme>()->SetMain(popup->colors[color]);
  popup->artistNameText->SetText(artist->ArtistName);
  popup->descriptionText->SetText(artist->Description);
  auto& resources = ResourceManager::Instance();
  popup->visualImage->SetTexture(co_await resources.LoadTextureAsync(artist->VisualFileName()));
  popup->logoImage->SetTexture(co_await resources.LoadTextureAsync(artist->LogoFileName()));
  for (int32_t idol : artist->CharacterIds()) {
    auto icon = Layouts::Create<RawImage>("Artist/Member", popup->iconContainer.Get());
    icon->Host().name = "Member";
    // Idol 7 of artist 3 loads mail_icon_007_03.png. The icons load one after another, so they
    // stand in the order of CharacterIds.
    icon->SetTexture(co_await resources.LoadTextureAsync(Format("mail_icon_{0:D3}_{1:D2}.png", idol, artist->ArtistId)));
    icon->Get<Button>()->Clicked().Subscribe(*popup, [idol] {
      SceneManager::Instance().LoadScene(
        Scene::CharacterDetail, std::make_shared<CharacterDetailLoadParameter>(idol), {.forceReload = true});
    });
  }
  block.End();
  co_await popup->ShowAndWaitHidePopupAsync();
}

DEFINE_COMPONENT(LiveStage::MusicInfoView)
DEFINE_COMPONENT(LiveStage::LiveAchieveMusicInfoPopup)
DEFINE_COMPONENT(ArtistInfoPopup)
