/*
 * Shows a titled popup with the faces of the given idols, copying one frame for each and loading
 * every texture before the popup appears.
 */
#include "CharacterIconPopup.h"
#include "cards/CharacterMaster.h"
#include "foundation/InputBlocker.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

Task<> CharacterIconPopup::ShowAndWaitHideAsync(std::vector<int32_t> characterIds, std::string title) {
  auto popup = co_await PopupCreator::CreatePopupAsync<CharacterIconPopup>();
  co_await popup->InitializeAsync(std::move(characterIds), std::move(title));
  co_await popup->ShowAndWaitHidePopupAsync();
}

Task<> CharacterIconPopup::InitializeAsync(std::vector<int32_t> characterIds, std::string title) {
  // Lives in the coroutine's frame, so it is held across the awaited loads until the last face is
  // set.
  InputBlock block;
  titleText->SetText(title);
  std::vector<const CharacterMaster*> idols;
  // Ids without a row are left out.
  for (auto id : characterIds)
    if (auto row = CharacterMaster::GetByPK(id)) idols.push_back(row);
  std::ranges::sort(idols, {}, [](auto row) { return std::pair(row->EpisodeSortId, row); });
  auto& frame = *iconBase->Host().Parent();
  for (auto row : idols) {
    auto icon = frame.Clone(frame.Parent())->GetBelow<RawImage>(InactiveToo);
    icon->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(row->GetCharacterFaceWithNameFileName()));
  }
  // Nothing here turns the copies on, so the model is hidden only after the last one is made.
  frame.SetActive(false);
}

DEFINE_COMPONENT(CharacterIconPopup)
