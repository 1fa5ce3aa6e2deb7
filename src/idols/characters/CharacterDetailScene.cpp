/*
 * Runs an idol's own page: it loads the idols to page through, draws the chosen one, and leads on
 * to her episodes, letters and dresses. LoadAsync fetches the repository, settles the list and the
 * starting index, connects the buttons and draws once. From then on the arrows change the index
 * and call Render, which fills every panel from Shown(). Tabs and pictures have their own paths,
 * so a tap on a tab or card does not redraw the rest. After letters or dresses the data is fetched
 * again and the doors alone are redrawn.
 */
#include "CharacterDetailScene.h"
#include "Hooks.h"
#include "cards/AuraCharaPanelBackground.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "storage/resources/ResourceManager.h"
#include "story/browser/EpisodeTypes.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/sorting/SortModel.h"

using Character::CharacterRepository;

void CharacterDetailDoor::Render(int32_t reached, int32_t all, int32_t isNew, bool isOpen) {
  countText->SetText(Format("{0}/{1}", reached, all));
  badge->SetActive(isNew > 0);
  badgeText->SetText(std::to_string(isNew));
  button->SetInteractable(isOpen);
}

// ---- the way in

std::vector<CharacterDetailScene::Idol> CharacterDetailScene::Everybody() {
  std::vector<Idol> everybody;
  for (auto& idol : CharacterRepository::Instance().GetAll())
    if (idol->SegmentMaster()) everybody.push_back(idol);
  // The order of the segment decides first and the episode order within it second: (1, 9) comes
  // before (2, 1).
  SortByKey(everybody, true, [](auto& idol) { return std::pair(idol->SegmentMaster()->Order, idol->Master()->EpisodeSortId); });
  return everybody;
}

Task<> CharacterDetailScene::LoadAsync() {
  parameter = SceneManager::Instance().LoadParameter<CharacterDetailLoadParameter>();
  if (!parameter) parameter = std::make_shared<CharacterDetailLoadParameter>();
  if (!co_await CharacterRepository::Instance().FetchAsync()) throw QuietEnd();
  // Keeps the order the caller gave, but leaves out ids that are unknown or have no segment. If
  // nothing remains, the arrows lead through everybody.
  for (auto id : parameter->Characters)
    if (auto idol = CharacterRepository::Instance().Get(id); idol && idol->SegmentMaster()) idols.push_back(idol);
  if (idols.empty()) idols = Everybody();
  if (idols.empty()) throw std::runtime_error("there are no idols");
  auto found = std::ranges::find(idols, parameter->CharacterId, [](auto& idol) { return int64_t{idol->CharacterId}; });
  // An idol who is not in the list, as with the default id 0, makes the page begin with the first
  // one.
  index = found == idols.end() ? 0 : static_cast<size_t>(found - idols.begin());

  leftButton->Clicked().Subscribe(*this, [this] { Select(-1); });
  rightButton->Clicked().Subscribe(*this, [this] { Select(1); });
  episodes->button->Clicked().Subscribe(*this, [this] {
    SceneManager::Instance().LoadScene(Scene::Episode, std::make_shared<ovo::Episode::EpisodeSceneLoadParameter>(Shown()->CharacterId));
  });
  mails->button->Clicked().Subscribe(*this, [this] { Forget(ShowLettersAsync()); });
  dresses->button->Clicked().Subscribe(*this, [this] { Forget(ShowDressesAsync()); });
  for (size_t i = 0; i < tabs.size(); ++i)
    tabs[i]->onValueChanged.Add([this, i](bool isOn) {
      if (isOn) ShowTab(static_cast<Tab>(i));
    });
  cardPanel->OnCardSelected.Subscribe(*this, [this](auto* card) { ShowPicture(card->FacialImageId); });
  Render();
  // Render has started the picture; loading ends only when that is done, so the page does not open
  // before it.
  co_await picture;
}

// ---- whom it shows

void CharacterDetailScene::Select(int addIndex) {
  auto next = static_cast<int64_t>(index) + addIndex;
  // Signed arithmetic is needed here: a step of -1 from index 0 has to give -1 and not a huge
  // size_t. The ends do not wrap round.
  if (next < 0 || next >= std::ssize(idols)) return;
  index = static_cast<size_t>(next);
  Render();
}

void CharacterDetailScene::Render() {
  auto& idol = *Shown();
  auto& master = *idol.Master();
  parameter->CharacterId = idol.CharacterId;
  leftButton->Host().SetActive(index > 0);
  rightButton->Host().SetActive(index + 1 < idols.size());
  // While the scene is still loading the colour is set at once; later changes of idol take 0.3.
  WearColorOf(idol.CharacterId, *theme, DidFinishLoad() ? 0.3f : 0);
  GetBelow<AuraCharaPanelBackground>(InactiveToo)->SetView(master);
  characterName->SetText(master.CharacterName);
  auto latin = master.EnglishName;
  std::ranges::transform(latin, latin.begin(), [](unsigned char letter) { return static_cast<char>(std::toupper(letter)); });
  englishName->SetText(latin);
  auraPanel->Render(idol, true);
  cardPanel->Initialize(idol, parameter->IsProfileIdolSelect);
  profilePanel->Initialize(master);
  // Has to follow cardPanel->Initialize, because the door to the letters asks HasGPlusCard, which
  // is worked out there.
  RenderDoors();
  ShowTab(tab);
  ShowPicture(master.CharaNormalImageId);
}

void CharacterDetailScene::RenderDoors() {
  auto& idol = *Shown();
  episodes->Render(idol.ReleasedEpisodes, idol.Episodes, idol.NewReleasedEpisodes, idol.Episodes != 0);
  mails->Render(idol.AcquiredMails, idol.Mails, idol.NewAcquiredMails, idol.HasAuraStatus() || cardPanel->HasGPlusCard());
  dresses->Render(idol.AcquiredFitDresses, idol.FitDresses, 0, idol.Master()->IsDressable());
}

void CharacterDetailScene::ShowPicture(int32_t wanted) {
  // The same face is not loaded twice, for instance when the selected card is tapped again. A new
  // one replaces the task of the one before.
  if (std::exchange(faceId, wanted) != wanted) picture = ShowPictureAsync();
}

Task<> CharacterDetailScene::ShowPictureAsync() {
  auto file = CardMaster::GetStandUpIllustFileName(faceId);
  // File and idol are taken before the wait, since the arrows may change both while the texture
  // loads.
  auto characterId = Shown()->CharacterId;
  auto texture = co_await ResourceManager::Instance().LoadTextureAsync(file);
  if (!texture) co_return;
  auto& host = charImage->Host();
  // The height stays and the width follows the picture: at a height of 800, a texture of 600 by
  // 1200 gives a width of 400. The max keeps a height of 0 from dividing.
  host.SetWidth(host.Size().y * static_cast<float>(texture->Width()) / static_cast<float>(std::max(texture->Height(), 1)));
  charImage->SetPicture(std::move(texture), file, characterId);
}

// ---- her pages

bool CharacterDetailScene::Offers(Tab offered) const {
  // When a card for the profile is being chosen, the other pages are closed whatever the idol has.
  if (parameter->IsProfileIdolSelect) return offered == Tab::Card;
  if (offered == Tab::Status) return Shown()->HasAuraStatus();
  return offered == Tab::Profile || Shown()->ExistCard();
}

// The same one for each idol, as long as she has it.
void CharacterDetailScene::ShowTab(Tab wanted) {
  // Remembers the wish and not the page that is shown. With Status wanted, an idol without an aura
  // level shows her first offered page, and the next one who has it shows Status again.
  tab = wanted;
  size_t first = tabs.size();
  for (size_t i = 0; i < tabs.size(); ++i) {
    bool isOffered = Offers(static_cast<Tab>(i));
    tabs[i]->Host().SetActive(isOffered);
    if (isOffered) first = std::min(first, i);
  }
  auto shown = Offers(wanted) ? static_cast<size_t>(wanted) : first;
  for (size_t i = 0; i < tabs.size(); ++i) {
    // Set silently, because a reported change would call ShowTab again from inside itself.
    tabs[i]->SetSilently(i == shown);
    pages[i]->SetActive(i == shown);
  }
}

// ---- where it leads

Task<> CharacterDetailScene::ShowLettersAsync() {
  co_await Hooks::showLetters(Host(), Shown()->CharacterId);
  co_await RecountAsync();
}

Task<> CharacterDetailScene::ShowDressesAsync() {
  auto form = co_await AskForFormAsync();
  if (form < 0) co_return;
  co_await Hooks::showDresses(Host(), Shown()->CharacterId, form);
  co_await RecountAsync();
}

// Some have a twin who wears other things. Below 0: the player thought better of it.
Task<int32_t> CharacterDetailScene::AskForFormAsync() {
  auto forms = CharacterClientMaster::AllBy<&CharacterClientMaster::CharacterId>(Shown()->CharacterId);
  // With fewer than two forms there is nothing to ask: the only one is taken, or 0 if there is
  // none.
  if (forms.size() < 2) co_return forms.empty() ? 0 : forms.front()->CharacterSubId;
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
  popup->UpdateTitle(MessageID::ButtonLabelSelect);
  for (size_t i = 0; i < forms.size(); ++i)
    popup->AddDevuButton(
      forms[i]->FirstName, {.designType = DevuPopup::Design::DefaultBlue, .buttonType = static_cast<DevuPopup::ButtonType>(i + 1)});
  popup->AddCommonButton(DevuCommonButtonType::Cancel);
  auto answer = static_cast<size_t>(co_await popup->ShowAndWaitHidePopupAsync());
  // The buttons were numbered from 1, so that 0 is left for no choice; an answer of 2 means
  // forms[1].
  co_return answer == 0 ? -1 : forms[answer - 1]->CharacterSubId;
}

Task<> CharacterDetailScene::RecountAsync() {
  // If the fetch fails, the doors keep the counts they had.
  if (co_await CharacterRepository::Instance().FetchAsync()) RenderDoors();
}

DEFINE_COMPONENT(CharacterDetailDoor)
DEFINE_COMPONENT(CharacterDetailScene)
