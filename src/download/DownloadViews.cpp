/*
 * Shows the download's progress beside one character's page or the list of all. DownloadViewModel
 * keeps the page type and number and publishes each update; TogglePage reads them, shows one of
 * the two views and passes the number to the detail view. SetData brings it into range as
 * currentIndex, from which the voice, texts and pictures of the page are chosen. Buttons of the
 * list publish nothing until OnCreate has called Initialize.
 */
#include "DownloadViews.h"
#include "foundation/text/MessageManager.h"
#include "storage/download/DownloadModel.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/SceneManager.h"
#include "storage/LocalPath.h"
#include "storage/Hooks.h"
#include "storage/resources/ResourceManager.h"
#include "engine/files/Files.h"

// Both values are set before publishing, so subscribers read the new page. Without an index the
// old number stays, which is how opening the list keeps the character chosen last.
void DownloadViewModel::UpdatePageType(DownloadPageType type, std::optional<int> index) {
  CurrentPageType = type;
  if (index) CurrentPageIndex = *index;
  onUpdatePageType.Publish();
}

// ---- one idol

void DownloadCharacterDetailView::OnCreate() {
  SlidePanel::OnCreate();
  playVoiceButton->Clicked().Subscribe(*this, [this] { PlayVoice(); });
}

void DownloadCharacterDetailView::SetData(int index) {
  startIndex = 0;
  endIndex = CharacterPanelNum() - 1;
  // Out of range wraps round: with 59 characters the pages are 0 to 58, so 59 gives 0 and -1 gives
  // 58. There must be at least one character, or CurrentCharacter throws.
  currentIndex = index < startIndex ? endIndex : index > endIndex ? startIndex : index;
  SlidePanel::SetData(currentIndex);
}

// The id is padded to three digits: 7 plays vo_download_007.
void DownloadCharacterDetailView::PlayVoice() { Hooks::playVoice(fmt::format("vo_download_{:03}", CurrentCharacter().CharacterId)); }

// All is there at once: behind the message the page is seen as it was when that came.
void DownloadCharacterDetailView::PresentMessage(bool isShown) {
  constexpr float seconds = 0.3f;
  constexpr Vec2 atHome{-256, 0}, besideMessage{-396, -50};
  for (auto& group : aroundHer) {
    // A fade still running from the previous message would go on changing the alpha set here.
    Tween::KillAll(*group);
    if (isShown) group->SetAlpha(0);
    else Tween::Alpha(*group, 1, seconds);
  }
  for (auto& canvas : {figure, progress}) {
    canvas->SetOverrideSorting(isShown);
    canvas->SetCamera(isShown ? SceneManager::Instance().Over3dCamera() : nullptr);
  }
  auto& her = figure->Host();
  Tween::KillAll(her);
  if (isShown) {
    her.SetAnchoredPosition(besideMessage);
    // With a message she jumps to her new place at 0.84 and grows to 0.93, a little beyond it on
    // the way because of OutBack. Afterwards she glides home and back to 1 from wherever she is.
    her.SetScale(0.84f);
  } else Tween::Anchored(her, atHome, seconds).SetEase(Ease::OutCubic);
  Tween::Scale(her, isShown ? 0.93f : 1, seconds).SetEase(isShown ? Ease::OutBack : Ease::OutCubic);
}

// Without a picture the page has its pattern.
Task<> DownloadCharacterDetailView::ShowPlaceAsync(int group) {
  // The group is noted before the wait, so a second call for it returns at once. Groups count from
  // 1, so the initial 0 lets the first one load.
  if (std::exchange(shownGroup, group) == group) co_return;
  auto texture = co_await ResourceManager::Instance().LoadShippedTextureAsync(fmt::format("title_{:02}.jpg", group));
  // The page may have moved on during the load. If group 3 was asked for while 2 was loading, the
  // texture of 2 is dropped when it arrives.
  if (shownGroup != group) co_return;
  place->SetTexture(texture);
  place->SetEnabled(texture != nullptr);
}

Task<> DownloadCharacterDetailView::loadAsync() {
  constexpr float loweredProfile = -40;
  auto& character = CurrentCharacter();
  theme->SetMain(character.Color, MoveTime);
  constexpr int membersOfGroup = 4;
  // Four ids share a place: 1 to 4 give group 1, and 5 gives (5 - 1) / 4 + 1 = 2. It is not
  // awaited, so the texts need not wait for the background.
  Forget(ShowPlaceAsync((character.CharacterId - 1) / membersOfGroup + 1));
  nameText->SetText(character.Name);
  englishName->SetText(character.EnglishName);
  cv->SetText("CV: " + character.CV);
  description->SetText(character.Description);
  // A name with a line break takes two lines, so the profile moves down by 40 to make room.
  profile->SetAnchoredPosition(Vec2{profile->AnchoredPosition().x, character.Name.contains('\n') ? loweredProfile : 0});
  playVoiceButton->Host().SetActive(character.ExistsVoice);
  // Before the first download there may be none: the page does without.
  TextureRef texture;
  try {
    texture = co_await ResourceManager::Instance().LoadTextureAsync(
      DownloadModel::GetDownloadCharaImageFileName(character.IllustIndex), {.useDummy = false});
  } catch (const std::runtime_error& error) { LogWarning("no picture for the download screen: {}", error.what()); }
  // An empty texture is set too, so the previous character's picture does not linger when this one
  // has none.
  charaImage->SetTexture(texture);
  rider->SetTexture(texture);
  rider->Host().Parent()->SetActive(texture != nullptr);
  charaImage->Host().SetActive(texture != nullptr);
  if (texture) charaImage->SetNativeSize();
}

// ---- all idols

void DownloadCharacterSelectListView::Initialize() {
  // A missing button is skipped but keeps its number, so those after it still open their own
  // pages.
  for (size_t i = 0; i < characterButtons.size(); ++i)
    if (characterButtons[i])
      characterButtons[i]->Clicked().Subscribe(*this, [this, i] { onTapCharacterButton.Publish(static_cast<int>(i)); });
  for (size_t i = 0; i < std::min(tabs.size(), segments.size()); ++i) {
    // The handler below hears only of changes, so the state at the start is applied by hand.
    segments[i]->SetActive(tabs[i]->IsOn());
    tabs[i]->onValueChanged.Add(*this, [this, i](bool isOn) { segments[i]->SetActive(isOn); });
  }
}

void DownloadCharacterSelectListView::ShowPictures(const std::vector<DownloadCharacter>& characters) {
  auto& manager = ResourceManager::Instance();
  auto& shipped = OvoSystem::Resource::LocalPath::Instance().StreamingAssetsPath();
  for (size_t i = 0; i < std::min(characterButtons.size(), characters.size()); ++i) {
    auto name = DownloadModel::GetDownloadCharaImageFileName(characters[i].IllustIndex);
    auto portrait = characterButtons[i] ? characterButtons[i]->GetBelow<RawImage>(InactiveToo) : nullptr;
    // Portraits that already have a texture are left alone, so this can run each time the list
    // opens and fill in only what has arrived since.
    if (portrait && !portrait->GetTexture() && (manager.FileExists(name) || Files::Exists(shipped + name)))
      manager.LoadTexture(*portrait, name);
  }
}

// ---- the screen

void DownloadView::OnCreate() {
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*androidBackButton);
  characterSelectListView->Initialize();
}

void DownloadView::UpdateProgress(float progress, bool isFinish) {
  // Without the cap 0.99996 would be rounded to 100.00 in the text; with it the player sees 99.99
  // until the finish.
  if (!isFinish) progress = std::min(progress, UncompletedMaxPercent);
  if (isFinish) titleText->SetText(MessageManager::GetMessage(MessageID::DownloadCompletePopup));
  wait->SetActive(!isFinish);
  sparks->SetActive(isFinish);
  barCoverTransform->SetWidth(progress * BarCoverMaxSize);
  // The rider sits at the end of the bar: at 0.5 the bar is 251 wide, and the rider stands 251 to
  // the right of the parent's x.
  rider->SetAnchoredPosition(
    Vec2{barCoverTransform->Parent()->AnchoredPosition().x + progress * BarCoverMaxSize, rider->AnchoredPosition().y});
  percentText->SetText(fmt::format("{:.2f}<size=26>%</size>", progress * 100));
}

void DownloadView::TogglePage(const DownloadViewModel& viewModel) {
  bool isList = viewModel.CurrentPageType == DownloadPageType::CharacterList;
  characterSelectListView->Host().SetActive(isList);
  charaDetail->Host().SetActive(!isList);
  characterListButton->Host().SetActive(!isList);
  charaDetail->SetData(viewModel.CurrentPageIndex);
  if (isList) characterSelectListView->ShowPictures(charaDetail->Characters());
}

Stream<> DownloadView::OnTapFinishButton() { return finishButton->Clicked(); }
Stream<> DownloadView::OnTapCharacterListButton() { return characterListButton->Clicked(); }
Stream<> DownloadView::OnTapAndroidBackButton() { return androidBackButton->Clicked(); }
Stream<> DownloadView::OnTapNewsButton() { return newsButton->Clicked(); }
Stream<> DownloadView::OnTapComicButton() { return comicButton->Clicked(); }
