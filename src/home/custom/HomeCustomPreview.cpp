/*
 * Shows the chosen background, and the idol's card when the choice is a character, as a small home
 * screen. Show switches the parts on or off at once, while the textures follow in a task.
 */
#include "HomeCustomPreview.h"
#include "cards/CardMaster.h"
#include "foundation/Ids.h"
#include "foundation/ImageExtensions.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Home {

void HomeCustomPreview::OnCreate() { ResourceManager::Instance().LoadTexture(*uiImage, "home_custom_preview_ui.png"); }

void HomeCustomPreview::Show(const CustomBackgroundInfoModel& info) {
  // Points into info, and is null for an illustration or a missing character. The task outlives
  // this call and therefore gets strings of its own.
  auto idol = info.IsBackgroundTypeChara() && info.CharaInfo ? &*info.CharaInfo : nullptr;
  bool hasCover = idol ? idol->IsShowCover : info.IllustInfo.IsShowIllustCover;
  cardImage->Host().SetActive(idol);
  coverObject->SetActive(hasCover);
  holoConObject->SetActive(idol && hasCover);
  balloonObject->SetActive(idol && idol->IsShowSpeech);

  auto card = idol ? CardMaster::GetByPK(idol->CardId) : nullptr;
  // No illustration chosen counts as id 0; an empty file name brings the warning instead of the
  // preview.
  auto background =
    BackgroundMaster::GetFileName(static_cast<BackgroundId>(idol ? idol->BackgroundId : info.IllustInfo.IllustId.value_or(0)));
  previewImageObject->SetActive(!background.empty());
  cannotPreviewWarningObject->SetActive(background.empty());
  pictures = background.empty() ? Task<>() : ShowPicturesAsync(card ? card->GetStandUpIllustFileName() : "", std::move(background));
}

Task<> HomeCustomPreview::ShowPicturesAsync(std::string card, std::string background) {
  auto& resources = ResourceManager::Instance();
  if (!card.empty()) cardImage->SetTexture(co_await resources.LoadTextureAsync(card));
  RawImageExtension::SetBackgroundTexture(*backgroundImage, co_await resources.LoadTextureAsync(background));
}

}

DEFINE_COMPONENT(ovo::Home::HomeCustomPreview)
