/*
 * Lets the player pick an idol from groups sorted under category tabs. GetSelectCharacterId
 * fetches the characters, creates the popup and waits for its result. Initialize collects the
 * listed idols by segment and sets up the tabs, and ShowCategory rebuilds the group views at each
 * change of tab. A click on an idol travels through onSelect to setResultValue, which gives the
 * popup its result.
 */
#include "CharacterSelectPopup.h"
#include "cards/CharacterData.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

void CharacterSelectCharacterView::SetData(const CharacterMaster& character) {
  if (auto colors = CharacterData::Load()) frame->SetColor(colors->GetLiveDialogCutinColor(character.CharacterId));
  ResourceManager::Instance().LoadTexture(*characterImage, character.GetCharacterIconWithNameFileName());
}

void CharacterSelectSegmentView::SetData(
  const CharacterSegmentMaster& segment, const Characters& characters, std::function<void(int64_t)> onSelect) {
  captionText->SetText(segment.Name);
  captionImage->SetColor(IdolSegmentTheme::Get(static_cast<IdolSegmentType>(segment.SegmentId)));
  for (auto character : characters) {
    auto view = characterViewBase->Host().Clone(characterViewBase->Host().Parent())->Get<CharacterSelectCharacterView>();
    view->Host().SetActive(true);
    view->SetData(*character);
    // Captures copies of onSelect and of the row pointer, since the click comes after SetData has
    // returned.
    view->characterButton->Clicked().Subscribe(*this, [=] { onSelect(character->CharacterId); });
  }
}

static bool IsListed(const Character::CharacterModel& character, CharacterListType type) {
  switch (type) {
    case CharacterListType::ExistsCard: return character.ExistCard();
    case CharacterListType::ExistsEpisode: return character.Episodes != 0;
    default: return true;
  }
}

void CharacterSelectPopup::Initialize(CharacterListType type) {
  // A segment gets an entry only once an idol is listed in it, and ShowCategory relies on that to
  // skip empty groups. Idols without a segment are left out.
  for (auto& character : Character::CharacterRepository::Instance().GetAll())
    if (auto segment = character->SegmentMaster(); segment && IsListed(*character, type))
      segments[segment->SegmentId].push_back(character->Master());
  for (auto& [id, characters] : segments)
    std::ranges::sort(characters, {}, [](auto* character) { return std::pair(character->EpisodeSortId, character); });

  // The same test as above, so that a tab exists just where there are idols to show.
  categories.emplace(SegmentTabs([=](auto& character) { return IsListed(character, type); }));
  segmentBase->Host().SetActive(false);
  toggleMenu->Show(*categories);
  toggleMenu->OnValueChanged().Subscribe(*this, [this] { ShowCategory(); });
  // The subscription covers later changes only, so the first category is drawn here.
  ShowCategory();
}

void CharacterSelectPopup::ShowCategory() {
  // shown holds just the copies; segmentBase stays, as the next copies are made from it.
  for (auto& segment : shown) segment->Destroy();
  shown.clear();
  for (auto segment : SegmentsOf(static_cast<IdolSegmentCategoryType>(categories->SelectedValue()))) {
    // Also keeps the lookup below from adding an empty entry, as operator[] does for an unknown
    // key.
    if (!segments.contains(segment->SegmentId)) continue;
    auto view = segmentBase->Host().Clone(segmentBase->Host().Parent())->Get<CharacterSelectSegmentView>();
    view->Host().SetActive(true);
    view->SetData(*segment, segments[segment->SegmentId], [this](int64_t characterId) { setResultValue(characterId); });
    shown.push_back(&view->Host());
  }
}

Task<std::optional<int64_t>> CharacterSelectPopupUseCase::GetSelectCharacterId(CharacterListType type) {
  // Initialize reads the repository, so it has to be fetched first. If that fails, no popup opens
  // and the result is empty.
  if (!co_await Character::CharacterRepository::Instance().FetchAsync()) co_return std::nullopt;
  auto popup = co_await PopupCreator::CreatePopupAsync<CharacterSelectPopup>();
  popup->Initialize(type);
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

DEFINE_COMPONENT(CharacterSelectCharacterView)
DEFINE_COMPONENT(CharacterSelectSegmentView)
DEFINE_COMPONENT(CharacterSelectPopup)
