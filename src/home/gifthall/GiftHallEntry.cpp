/*
 * Decides which gift hall the player enters and loads its scene. Without a popup or halls to list,
 * EntryAsync returns the given hall at once; otherwise it builds a button for each hall and waits
 * for a choice. No value means that no scene is loaded.
 */
#include "GiftHallEntry.h"
#include "foundation/SceneManager.h"
#include "home/Hooks.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

namespace ovo {

// With three columns, (852 - 48) / 3 leaves 268, so a picture of 400 x 200 shrinks to 268 x 134.
// With two there is room for 414, and it keeps its 400 x 200. Fewer than one column counts as one,
// and a width of 0 gives height 0 instead of a division by zero.
Vec2 GiftHallEntryPopup::ButtonSize(Vec2 picture, int columns) {
  auto count = static_cast<float>(std::max(columns, 1));
  float width = std::min(picture.x, (ListWidth - ButtonSpace * (count - 1)) / count);
  return {width, picture.x > 0 ? picture.y * width / picture.x : 0};
}

void GiftHallEntryPopup::Initialize(const NetworkModel::GiftHallEntryPopupNetworkModel& info, Vec2 picture) {
  titleText->SetText(info.title);
  attentionText->SetText(info.message);
  grid->cellSize = ButtonSize(picture, info.col);
  grid->constraintCount = std::max(info.col, 1);
  // Only a template: it stays hidden, and each clone is switched on by itself.
  buttonBase->Host().SetActive(false);
  for (auto& hall : info.hallInfos) {
    auto button = buttonBase->Host().Clone(&grid->Host())->Get<Button>();
    button->Host().SetActive(true);
    ResourceManager::Instance().LoadTexture(*button->GetBelow<RawImage>(InactiveToo), hall.buttonImage);
    button->Clicked().Subscribe(*this, [this, id = hall.hallId] { setResultValue(id); });
  }
}

Task<std::optional<uint64_t>> GiftHallEntryUseCase::EntryAsync(NetworkModel::GiftHallEntryInfoNetworkModel info) {
  if (!info.popupInfo || info.popupInfo->hallInfos.empty()) co_return info.hallId;
  InputBlock block;
  // The first hall's picture sets the size of all the buttons, so it has to be loaded before
  // Initialize.
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(info.popupInfo->hallInfos.front().buttonImage);
  auto popup = co_await PopupCreator::CreatePopupAsync<GiftHallEntryPopup>();
  popup->Initialize(*info.popupInfo, {static_cast<float>(picture->Width()), static_cast<float>(picture->Height())});
  block.End();
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

static Task<> EnterAsync(NetworkModel::GiftHallEntryInfoNetworkModel info) {
  if (auto hall = co_await GiftHallEntryUseCase::EntryAsync(std::move(info)))
    SceneManager::Instance().LoadScene(Scene::GiftHall, std::make_shared<GiftHallSceneLoadParameter>(*hall));
}

AT_START { Hooks::enterGiftHall = EnterAsync; }

DEFINE_COMPONENT(GiftHallEntryPopup)

}
