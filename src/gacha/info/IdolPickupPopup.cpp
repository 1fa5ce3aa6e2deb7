/*
 * Turns a list of featured cards into a popup with a strip of small cards and one large card. Both
 * OpenAsync calls filter the models, create the popup, run Initialize and wait until it is hidden;
 * the dream gauge one runs InitializeDreamGauge after Initialize, because it switches on again
 * what Initialize has hidden. Afterwards a pick in the strip leads to Select and the change button
 * to SwitchForm. Both change the shared state, selected and isShowEvolved, before anything is
 * drawn, since Card() and WriteStatus read it afresh.
 */
#include "IdolPickupPopup.h"
#include "cards/detail/CardDetailPopup.h"
#include "foundation/AndroidBackButton.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/DownloadedPictures.h"

namespace ovo::Gacha {

// ---- who they are

static const CardMaster* Or(const CardMaster* card, const CardMaster* otherwise) { return card ? card : otherwise; }

// Both pointers start at the given card and a failed lookup falls back to it, so GetCard has no
// null to dereference. Only pointers are kept, so the card must outlive this object.
IdolPickupInfo::IdolPickupInfo(const CardMaster& card, int64_t tags) : Card(&card), EvolvedCard(&card), HasEvolution(false), Tags(tags) {
  if (auto before = EvolutionMaster::GetByEvolutionCardId(card.CardId)) Card = Or(CardMaster::GetByPK(before->BaseCardId), &card);
  else if (auto after = EvolutionMaster::GetByBaseCardId(card.CardId)) {
    EvolvedCard = Or(CardMaster::GetByPK(after->EvolutionCardId), &card);
    // If the evolved card is not found, both pointers are equal and this stays false.
    HasEvolution = EvolvedCard != Card;
  }
}

// Cards without a master entry are dropped, so the result may be shorter than the input and its
// indexes need not match. The model's Type becomes the tag bits: 5 is binary 101, so Has(0) and
// Has(2) are true.
std::vector<IdolPickupInfo> PickupsFrom(const std::vector<GachaPickupInfoModel>& models) {
  std::vector<IdolPickupInfo> pickups;
  for (auto& model : models)
    if (auto card = CardMaster::GetByPK(model.CardId)) pickups.emplace_back(*card, model.Type);
  return pickups;
}

// ---- cards

static CardImageModel PictureOf(const CardMaster& card) { return {&card, {}, {}, false}; }

void PickupCardCarouselNode::SetData(const IdolPickupInfo& info) {
  newIcon->SetActive(info.Has(0));
  Forget(cardImage->LoadAndRenderAsync(PictureOf(info.GetCard(false))));
  Host().SetActive(true);
}

void PickupCardCarouselNode::Pickup() {
  SetWidth(PickupedWidth);
  OnPickup.Publish({});
}

Task<> PickedupCardView::ShowAsync(const CardMaster* card, bool isNew) {
  // Copied before RenderTextures replaces them; the fading card needs the old picture. Until the
  // new textures are loaded the old card simply stays.
  auto before = pickupCard->Textures();
  auto textures = co_await CardImageLoader::LoadCardTexturesAsync(PictureOf(*card));
  pickupCard->RenderTextures(textures);
  newIcon->SetActive(isNew);
  fadeOutCard->Host().SetActive(before.CardTexture != nullptr);
  // The very first card has nothing before it to fade out.
  if (!before.CardTexture) co_return;
  fadeOutCard->RenderTextures(before);
  fadeOutGroup->SetAlpha(1);
  co_await Tween::Alpha(*fadeOutGroup, 0, 0.3f).SetUnscaled();
  fadeOutCard->Host().SetActive(false);
}

// Dropping the running task keeps a late load from drawing over the flipped card. Its last line
// then no longer runs, so the fading card is hidden here.
void PickedupCardView::Flip(const CardMaster& card) {
  showing = {};
  fadeOutCard->Host().SetActive(false);
  Forget(pickupCard->FlipAnimationAsync(PictureOf(card)));
}

void GachaLogoScrollListNode::UpdateData() {
  ResourceManager::Instance().LoadTexture(*gachaLogo, Data<GachaLogoScrollListData>()->LogoName);
}

// ---- the popup

Task<> IdolPickupPopup::OpenAsync(std::vector<GachaPickupInfoModel> models) {
  auto pickups = PickupsFrom(models);
  // Without this an empty list would make Selected() index past the end.
  if (pickups.empty()) co_return;
  auto popup = co_await PopupCreator::CreatePopupAsync<IdolPickupPopup>();
  popup->Initialize(std::move(pickups));
  co_await popup->ShowAndWaitHidePopupAsync();
}

Task<> IdolPickupPopup::OpenAsync(DreamInfoModel dreamInfo) {
  auto pickups = PickupsFrom(dreamInfo.PickupIdolInfos);
  if (pickups.empty()) co_return;
  auto popup = co_await PopupCreator::CreatePopupAsync<IdolPickupPopup>();
  popup->Initialize(std::move(pickups));
  popup->InitializeDreamGauge(dreamInfo.Logos);
  co_await popup->ShowAndWaitHidePopupAsync();
}

void IdolPickupPopup::Initialize(std::vector<IdolPickupInfo> given) {
  pickups = std::move(given);
  Forget(ImageReplacer::ReplaceAllAsync(this));
  gachaLogos->SetActive(false);
  dreamGaugeHelpButton->Host().SetActive(false);
  changeButton->Host().SetActive(std::ranges::any_of(pickups, &IdolPickupInfo::HasEvolution));
  std::vector<CarouselNode*> nodes;
  for (size_t i = 0; i < pickups.size(); ++i) {
    auto node = nodeBase->Host().Clone(&carousel->Host())->Get<PickupCardCarouselNode>();
    node->SetData(pickups[i]);
    // Node i stands for pickups[i]; SwitchForm relies on the same order.
    node->OnPickup.Subscribe(*this, [this, i] { Select(i); });
    nodes.push_back(node);
  }
  nodeBase->Host().SetActive(false);
  carousel->Initialize(nodes, 0, false, Carousel::MoveDir::None);

  // The popup's base model turns the automatic back button off, so it is tied to the close button
  // here.
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*closeButtons[0]);
  changeButton->Clicked().Subscribe(*this, [this] { SwitchForm(); });
  infoButton->Clicked().Subscribe(*this, [this] { Popup::CardDetailPopup::Open({{Card(), false, false}}); });
  skills->OnClickedTab.Subscribe(*this, [this](int tab) {
    if (std::exchange(skillTab, tab) != tab) WriteStatus();
  });
  // Drawn directly, because Select(0) would return early: 0 is already the selected index.
  selected = 0;
  pickedupCardView->Show(Card(), Selected().Has(0));
  WriteStatus();
}

void IdolPickupPopup::InitializeDreamGauge(const std::vector<std::string>& logos) {
  titleText->SetText("ドリームゲージ交換対象");
  dreamGaugeHelpButton->Host().SetActive(true);
  dreamGaugeHelpButton->Clicked().Subscribe(*this, [] { Forget(DevuPopupCreator::OkPopupAsync("DreamGaugeHelp"_text)); });
  // Without logos only their area stays hidden; the title and the help button change all the same.
  gachaLogos->SetActive(!logos.empty());
  std::vector<std::shared_ptr<GachaLogoScrollListData>> list;
  for (auto& logo : logos) list.push_back(std::make_shared<GachaLogoScrollListData>(logo));
  gachaLogoList->MakeList(std::move(list));
}

void IdolPickupPopup::Select(size_t index) {
  if (std::exchange(selected, index) == index) return;
  pickedupCardView->Show(Card(), Selected().Has(0));
  refreshing = RefreshStatusAsync();
}

// The form is one setting for the whole strip and outlives a new pick. The label names the form
// that the next press leads to. Cards with a single form are not flipped, and if the picked one is
// such a card, the status is rewritten without a fade.
void IdolPickupPopup::SwitchForm() {
  isShowEvolved = !isShowEvolved;
  changeButtonText->SetText(isShowEvolved ? "スペシャルレッスン前" : "スペシャルレッスン後");
  for (size_t i = 0; i < pickups.size(); ++i)
    if (pickups[i].HasEvolution) static_cast<PickupCardCarouselNode&>(*carousel->Nodes()[i]).Flip(pickups[i].GetCard(isShowEvolved));
  if (!Selected().HasEvolution) return WriteStatus();
  pickedupCardView->Flip(Card());
  refreshing = RefreshStatusAsync();
}

// The texts are exchanged while they are invisible. WriteStatus reads the selection only after the
// first fade, so it shows whatever is picked by then.
Task<> IdolPickupPopup::RefreshStatusAsync() {
  co_await Tween::Alpha(*statusInfo, 0, 0.12f).SetUnscaled();
  WriteStatus();
  co_await Tween::Alpha(*statusInfo, 1, 0.18f).SetUnscaled();
}

void IdolPickupPopup::WriteStatus() {
  auto& card = Card();
  rarity->SetRarity(card.Rarity(), false);
  type->SetType(card.Type());
  idolName->SetText(card.CardName);
  maxHp->SetText(std::to_string(card.BreakMaxHp));
  maxAtk->SetText(std::to_string(card.BreakMaxAttack));
  skills->Show(Popup::CardDetail::OneCardModel(card, 0, card.MaxLevel).UserParameter().SkillModel, skillTab);
  skills->battleLeaderSkillSwitchButton->Host().SetActive(false);
  skills->skillDetailView->SetLockedStateLeaderSkill(false);    // she is not the player's yet
  // Button i stands for tag bit i: with Tags 9, binary 1001, buttons 0 and 3 are interactable.
  for (int i = 0; i < std::ssize(cardTags); ++i) cardTags[i]->SetInteractable(Selected().Has(i));
  using MessageManager::GetMessage;
  attention->SetText(
    GetMessage(MessageID::IdolPickupAttention, Selected().HasEvolution ? "" : GetMessage(MessageID::IdolPickupOnlyEvolved)));
}

DEFINE_COMPONENT(PickupCardCarouselNode)
DEFINE_COMPONENT(PickedupCardView)
DEFINE_COMPONENT(GachaLogoScrollListNode)
DEFINE_COMPONENT(IdolPickupPopup)

}
