/*
 * Draws the featured prize, the draw buttons and the info panel of an event's box. Render stores
 * what the button handlers need and fills the widgets; the handlers from OnStart use the stored
 * values at a tap.
 */
#include "EventBoxViews.h"
#include "device/pages/WebView.h"
#include "foundation/text/Format.h"
#include "foundation/text/RichTextExtension.h"
#include "player/RewardPopups.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Event {

void ResetTargetView::OnStart() {
  detailButton->Clicked().Subscribe(*this, [this] { Forget(RewardDetailPopupUseCase::ShowAsync(shown)); });
}

void ResetTargetView::Render(RewardData target) {
  shown = target;
  // A single item shows its bare name, three of them the name followed by ×3.
  targetName->SetText(target.Num < 2 ? target.Name() : Format("{0}×{1}", target.Name(), target.Num));
  // Null also for a card whose master is not found; such a card falls through to the ordinary item
  // icon.
  auto master = target.Type == RewardType::Card ? target.CardMaster() : nullptr;
  bool isHonor = target.Type == RewardType::Honor, isPicture = target.Type == RewardType::Background || target.Type == RewardType::Illust;
  // All four are set each time, so exactly one is visible and nothing of an earlier target
  // remains.
  frame->Host().SetActive(master != nullptr);
  honorIcon->Host().SetActive(isHonor);
  illustImage->Host().SetActive(isPicture);
  otherItemIcon->Host().SetActive(!master && !isHonor && !isPicture);
  if (master) RenderCard(*master);
  else if (isHonor) honorIcon->SetData(HonorInfoModel(target.Id, 0, 0));
  else if (isPicture)
    ResourceManager::Instance().LoadTexture(*illustImage, BackgroundMaster::GetFileName(static_cast<BackgroundId>(target.Id)));
  else otherItemIcon->SetData(target);
}

void ResetTargetView::RenderCard(const CardMaster& master) {
  auto rarity = static_cast<Rarity>(master.RarityId);
  // Held to the last colour: with 5 colours, a rarity of 7 takes index 4.
  auto color = frameColors[std::min(static_cast<size_t>(rarity), frameColors.size() - 1)];
  frame->SetColor(color);
  // Relies on the rarities being declared in ascending order.
  reflect->SetActive(rarity > Rarity::SilverS);
  particle->SetActive(CardRarityExtention::IsPlatinumColor(rarity) || CardRarityExtention::IsBirthdayColor(rarity));
  // Not awaited, so the frame appears at once and the picture follows when it is loaded.
  Forget(card->LoadAndRenderAsync(CardImageModel(&master, {}, {}, false)));
}

void EventBoxGachaButtonGroupView::OnStart() {
  for (size_t i = 0; i < buttons.size(); ++i)
    buttons[i]->Clicked().Subscribe(*this, [this, i] { Forget(EventBoxGachaUseCase::PlayGachaAsync(box, RequestTimes[i])); });
}

void EventBoxGachaButtonGroupView::Render(const EventBoxModel& newBox) {
  box = newBox;
  RichTextExtension::SetText(*price, box.BoxDetail.unitPrice, {.hasComma = true});
  ResourceManager::Instance().LoadTexture(*eventPointIcon, box.Points().IconName());
  // One condition for all: if a single draw is possible, the button for 100 works too, because
  // PlayTime cuts the number down. With 7 left and enough points it draws 7.
  for (auto& button : buttons) button->SetInteractable(box.CanDraw());
}

void EventBoxInfoView::OnStart() {
  webViewButton->Clicked().Subscribe(*this, [this] { WebViewOpener::Open(url, ""); });
}

void EventBoxInfoView::Render(const EventBoxModel& box) {
  // Stored for the handler above, which reads it at the tap and not when it subscribes.
  url = box.BoxDetail.url;
  webViewButton->Host().SetActive(!url.empty());
  ResourceManager::Instance().LoadTexture(*banner, box.BoxDetail.banner);
  buttonGroupView->Render(box);
}

}

DEFINE_COMPONENT(ovo::Event::ResetTargetView)
DEFINE_COMPONENT(ovo::Event::EventBoxGachaButtonGroupView)
DEFINE_COMPONENT(ovo::Event::EventBoxInfoView)
