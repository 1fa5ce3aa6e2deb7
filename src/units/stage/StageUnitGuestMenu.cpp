/*
 * Offers the faces of idols who may join as guests and hands the tapped one to the figure that
 * asked. Initialize has to come first, since it sets whom to leave out and hides the template
 * icon. The first opening asks the server for the known idols and builds the icons; later openings
 * only refresh which are seen and checked.
 */
#include "StageUnitGuestMenu.h"
#include "cards/CharacterMaster.h"
#include "net/ApiClient.h"
#include "net/messages/Home.h"
#include "storage/resources/ResourceManager.h"

void LiveStageUnitEditCharacterSelectMenu::Initialize(
  std::vector<int64_t> ignoreCharacterIds, std::vector<Ref<LiveStageUnitEditCharacter>> extraCharacters) {
  ignored = std::move(ignoreCharacterIds);
  extras = std::move(extraCharacters);
  iconBase->Host().SetActive(false);
}

Task<bool> LiveStageUnitEditCharacterSelectMenu::MakeIconsAsync() {
  auto answer = co_await Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResLibraryMain>()->ConnectAsync();
  if (answer.isError || !answer.model) co_return false;
  std::vector<const CharacterMaster*> idols;
  for (auto& known : answer.model->libraryCharacterList)
    if (auto row = CharacterMaster::GetByPK(known.characterId); row && !std::ranges::count(ignored, known.characterId))
      idols.push_back(row);
  // Rows with the same EpisodeSortId fall back to their addresses, so the order is settled.
  std::ranges::sort(idols, {}, [](auto row) { return std::pair(row->EpisodeSortId, row); });
  for (auto row : idols) {
    auto icon = icons.emplace_back(iconBase->Host().Clone(iconBase->Host().Parent())->Get<StageGuestIcon>());
    icon->characterId = row->CharacterId;
    ResourceManager::Instance().LoadTexture(*icon->icon, row->GetCharacterFaceWithNameFileName());
    icon->button->Clicked().Subscribe(*this, [this, id = icon->characterId] { Choose(id); });
  }
  co_return true;
}

Task<> LiveStageUnitEditCharacterSelectMenu::OpenAsync(Ref<LiveStageUnitEditCharacter> guest) {
  target = guest;
  // A failed request leaves icons empty, so the next opening tries again.
  if (icons.empty() && !co_await MakeIconsAsync()) co_return;
  for (auto& icon : icons) {
    // An idol taken by another guest is hidden, while the target's own stays seen with its check
    // mark.
    auto isShown = [&](auto& extra) { return !(extra == target) && extra->CharacterId == icon->characterId; };
    icon->Host().SetActive(std::ranges::none_of(extras, isShown));
    icon->checkMark->SetActive(target->CharacterId == icon->characterId);
  }
  Show();
}

void LiveStageUnitEditCharacterSelectMenu::Choose(int64_t characterId) {
  if (target->CharacterId != characterId) {
    // A new guest starts in her own dress, 0, and not as a twin.
    target->SetData(characterId, 0, false);
    target->Show();
  }
  Hide();
}

DEFINE_COMPONENT(StageGuestIcon)
DEFINE_COMPONENT(LiveStageUnitEditCharacterSelectMenu)
