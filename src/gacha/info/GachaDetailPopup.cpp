/*
 * Fetches the rates of a gacha and shows them in a popup with tabs for a web page, the list of
 * rates and the pictures of the steps. A tap on a caption changes a flag in the model, and
 * MakeRateList builds the rows again from it, while the nodes on the screen slide according to
 * their distance from that caption. The web page opens only when the popup has finished showing,
 * and closes before it hides.
 */
#include "GachaDetailPopup.h"
#include "cards/detail/CardDetailPopup.h"
#include "foundation/ButtonExtension.h"
#include "net/ApiClient.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/Ticker.h"

namespace ovo::Gacha {

Task<> ShowGachaDetailPopupUseCase::ShowAsync(GachaModelRef gacha, GachaDetailType startTabType) {
  Ticker::Close();
  // Held by the coroutine's frame, so the pause lasts until the popup has hidden.
  Ticker::Pause noNews;
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResGachaDetail>({.gacha = gacha->GachaId});
  auto answer = co_await request->ConnectAsync();
  if (answer.isError || !answer.model) co_return;
  auto popup = co_await PopupCreator::CreatePopupAsync<GachaDetailPopup>();
  popup->Initialize(GachaDetailModel(*answer.model, *gacha), gacha->StepInfoModel, startTabType);
  co_await popup->ShowAndWaitHidePopupAsync();
}

// ---- a card and its chance

void GachaDetailScrollListNodeCard::OnCreate() {
  // A tap and a press of 500 ms do the same. SetData can give the node another card, so cardId is
  // read only at the tap.
  cardDetailButton->Clicked().Merge(ButtonExtension::OnLongTapAsObservable(*cardDetailButton, 500)).Subscribe(*this, [this] {
    if (auto card = CardMaster::GetByPK(cardId)) Popup::CardDetailPopup::Open({{*card, false, false}});
  });
}

void GachaDetailScrollListNodeCard::SetData(const DetailCardData& cardData, bool isChanceUp) {
  cardId = cardData.CardId;
  auto card = CardMaster::GetByPK(cardId);
  if (card) cardIcon->SetData(card);
  cardNameText->SetText(card ? card->CardName : "");
  cardRateText->SetText(ToRateText(isChanceUp ? cardData.ChanceRate : cardData.Rate));
  cardRateText->SetColor(fontColors[cardData.IsPickup]);
  // The order has to match that of tagObjects.
  bool tags[]{cardData.IsNew, cardData.IsLimited, cardData.IsEventBuff, cardData.IsPickup};
  for (size_t i = 0; i < std::size(tags); ++i) tagObjects[i]->SetActive(tags[i]);
  acquiredStateView->Render(CardAcquiredStateModel(cardId));
}

// ---- rows

void GachaDetailScrollListNode::UpdateData() {
  auto row = Data<GachaDetailListData>();
  // A node is filled again for other rows and may be in the middle of a slide, so its tweens,
  // place and alpha are set back first.
  sliding.Kill();
  fading.Kill();
  face->SetAnchoredPosition(Vec2{});
  canvasGroup->SetAlpha(1);
  for (size_t i = 0; i < nodeTypeObjects.size(); ++i) nodeTypeObjects[i]->SetActive(static_cast<size_t>(row->Type) == i);
  for (auto& text : {captionText, categoryCaptionText, rarityCaptionText, cautionText}) text->SetText(row->Text);
  for (auto& arrow : openArrows) arrow->SetRotation(row->IsOpened ? 0.f : 90.f);
  if (row->Rarity != Rarity::None) rarityMark->SetRarity(row->Rarity, false);
  rarityTotalRateText->SetText(row->Rate);
  rarityCaptionBase->SetColor(rarityColors[row->DisplayedChanceUpRate]);
  for (size_t i = 0; i < nodeCards.size(); ++i) {
    nodeCards[i]->Host().SetActive(i < row->CardRateList.size());
    if (i < row->CardRateList.size()) nodeCards[i]->SetData(row->CardRateList[i], row->DisplayedChanceUpRate);
  }
  // The labels name what a tap would switch to, not what is displayed now.
  chanceUpRateObject->SetActive(!row->DisplayedChanceUpRate);
  normalRateObject->SetActive(row->DisplayedChanceUpRate);
}

void GachaDetailScrollListNode::Slide(float fromY, float toY, bool fadesIn, bool fadesOut) {
  face->SetAnchoredPosition(Vec2{0, fromY});
  sliding = Tween::Anchored(*face, {0, toY}, 0.3f).SetEase(Ease::OutCubic).SetUnscaled();
  // A row that only moves keeps its full alpha.
  if (!fadesIn && !fadesOut) return;
  canvasGroup->SetAlpha(fadesIn ? 0 : 1);
  fading = Tween::Alpha(*canvasGroup, fadesIn ? 1 : 0, 0.2f).SetUnscaled();
}

void GachaDetailStepUpListNode::UpdateData() { ResourceManager::Instance().LoadTexture(*stepUpImage, Data<GachaDetailListData>()->Text); }

// ---- the popup

std::vector<GachaDetailType> GachaDetailPopup::Types() const {
  using enum GachaDetailType;
  if (model->IsMaxDreamGauge) return {Gacha};
  return model->IsStepGacha() ? std::vector{Gacha, Rate, Step} : std::vector{Gacha, Rate};
}

void GachaDetailPopup::Initialize(GachaDetailModel givenModel, const GachaStepInfoModel& step, GachaDetailType firstView) {
  model = std::move(givenModel);
  // A gacha without steps is read at step 1.
  currentStepId = model->IsStepGacha() ? step.CurrentStep : 1;
  auto types = Types();
  if (!std::ranges::count(types, firstView)) firstView = GachaDetailType::Gacha;
  for (size_t i = 0; i < tabs.size(); ++i) {
    // Tab i and view i belong to the type with the value i + 1.
    auto type = static_cast<GachaDetailType>(i + 1);
    tabs[i]->Host().SetActive(std::ranges::count(types, type) > 0);
    // Silent, since SwitchTab shows the first view below, once everything is set up.
    tabs[i]->SetSilently(type == firstView);
    tabs[i]->onValueChanged.Add(*this, [=, this](bool isOn) {
      if (isOn) SwitchTab(type);
    });
  }
  if (model->IsStepGacha()) MakeStepMenu(step);
  // The pattern goes off only after MakeStepMenu has cloned it, so that the copies are not made
  // from a hidden one.
  stepTab->Host().SetActive(false);
  rateScrollList->AddNodeTapEvent([this](int index) { TapRow(*rows[index]); });
  SwitchTab(firstView);
}

void GachaDetailPopup::MakeStepMenu(const GachaStepInfoModel& step) {
  for (int64_t count = 1; auto& [id, categories] : model->StepInfoList) {
    auto tab = stepTab->Host().Clone(stepMenu.Get())->Get<Toggle>();
    // If there is an extra step, it is the last: with three steps, count is 3 at the third.
    // Without one, count stays at 1 and isn't needed.
    bool isExtra = step.HasExStep && count++ == std::ssize(model->StepInfoList);
    tab->GetBelow<Text>(InactiveToo)->SetText(isExtra ? "StepEX" : Format("Step{0}", id));
    tab->SetSilently(id == currentStepId);
    tab->onValueChanged.Add(*this, [this, id](bool isOn) {
      if (!isOn) return;
      currentStepId = id;
      MakeRateList(false);
    });
  }
}

void GachaDetailPopup::SwitchTab(GachaDetailType type) {
  shown = type;
  for (size_t i = 0; i < views.size(); ++i) views[i]->SetActive(static_cast<size_t>(type) == i + 1);
  stepMenu->SetActive(type == GachaDetailType::Rate && model->IsStepGacha());
  if (type == GachaDetailType::Rate) MakeRateList(false);
  if (type == GachaDetailType::Step) {
    GachaDetailRows pictures;
    for (auto& name : model->StepImages) pictures.push_back(std::make_shared<GachaDetailListData>(GachaDetailRow{.Text = name + ".png"}));
    stepUpScrollList->MakeList(std::move(pictures));
  }
  ShowPage();
}

// A page lies over everything: it comes when the popup stands.
void GachaDetailPopup::ShowPage() {
  webView->Close();
  // Initialize gets here before the popup stands and is turned away; ShowAsync asks again once it
  // does.
  if (!isShown || shown != GachaDetailType::Gacha) return;
  webView->Initialize();
  webView->Open(WebViewModel(WebViewID::GachaDescription, static_cast<int32_t>(model->GachaId)).Url());
}

Task<> GachaDetailPopup::ShowAsync() {
  co_await PopupBase::ShowAsync();
  isShown = true;
  ShowPage();
}

Task<> GachaDetailPopup::HideAsync() {
  webView->Close();
  return PopupBase::HideAsync();
}

// ---- the rates

void GachaDetailPopup::MakeRateList(bool keepsPosition) {
  closing = {};
  // Opening and shutting keep the place in the list; a new step, tab or kind of rate starts at the
  // top, with the nodes' own animation.
  float position = keepsPosition ? rateScrollList->RectPosition() : 0;
  rows = MakeDetailRows(*model, currentStepId);
  rateScrollList->SetDoNodeAnimation(!keepsPosition);
  rateScrollList->MakeList(rows, 0, position);
}

void GachaDetailPopup::TapRow(const GachaDetailListData& row) {
  switch (row.Type) {
    case GachaDetailListNodeType::CategoryCaption:
    case GachaDetailListNodeType::RarityCaption: return SwitchRows(row);
    case GachaDetailListNodeType::SwitchChanceUp: model->DisplayedChanceUpRate = !model->DisplayedChanceUpRate; return MakeRateList(false);
    default: return;
  }
}

void GachaDetailPopup::SwitchRows(const GachaDetailListData& caption) {
  auto& category = model->StepInfoList[currentStepId][caption.CategoryIndex];
  // The caption of a category carries Rarity::None, so the search is meant to fail for it, and the
  // flag and the lines of the whole category are taken instead.
  auto rarity = std::ranges::find(category.RarityRateList, caption.Rarity, &DetailRarityData::Rarity);
  bool isRarity = rarity != category.RarityRateList.end();
  auto& isOpen = isRarity ? rarity->IsShowCardRate : category.IsShowCategoryCard;
  int lines = isRarity ? rarity->CardListLineCount() : category.GetAllListLineCount();
  isOpen = !isOpen;
  // Compares what the rows say and not their addresses, as MakeRateList replaces the row objects.
  auto at = [&] {
    auto same = [&](auto& row) {
      return row->Type == caption.Type && row->CategoryIndex == caption.CategoryIndex && row->Rarity == caption.Rarity;
    };
    return static_cast<int>(std::ranges::find_if(rows, same) - rows.begin());
  };
  // Shutting slides the old rows and rebuilds afterwards; opening rebuilds first, as the new rows
  // have to exist before they can slide.
  if (!isOpen) {
    closing = CloseRowsAsync(at(), lines);
    return;
  }
  // MakeRateList lets go of the old rows, but at() still reads `caption` after it.
  auto held = rows;                             // `caption` is one of them
  MakeRateList(true);
  SlideRows(at(), lines, true);
}

void GachaDetailPopup::SlideRows(int caption, int lines, bool opens) {
  for (auto& node : rateScrollList->NodeList()) {
    int behind = node->DataId - caption;
    if (behind <= 0) continue;
    bool belongs = behind <= lines;
    // With the caption at 4 and 3 lines, rows 5 to 7 belong to it and gather just short of its
    // place, while row 8 and those after it shift by all 3 lines.
    float away = belongs ? NodeSize * static_cast<float>(behind) - PositionAnimationOffset : NodeSize * static_cast<float>(lines);
    static_cast<GachaDetailScrollListNode&>(*node).Slide(opens ? away : 0, opens ? 0 : away, belongs && opens, belongs && !opens);
  }
}

Task<> GachaDetailPopup::CloseRowsAsync(int caption, int lines) {
  SlideRows(caption, lines, false);
  // Rows behind the shut ones will count `lines` less: if the last node had 12 and 3 go, seen is
  // 9, and only nodes from 10 on are new to the screen.
  int seen = -lines;                            // the last one that has been on the screen, as it will be counted
  for (auto& node : rateScrollList->NodeList()) seen = std::max(seen, node->DataId - lines);
  co_await Delay(PositionAnimationSec);
  MakeRateList(true);
  // Rows that had no node before the rebuild come up from below with a fade, to fill the gap.
  for (auto& node : rateScrollList->NodeList())
    if (node->DataId > seen) static_cast<GachaDetailScrollListNode&>(*node).Slide(-PositionAnimationOffset, 0, true, false);
}

DEFINE_COMPONENT(GachaDetailScrollListNodeCard)
DEFINE_COMPONENT(GachaDetailScrollListNode)
DEFINE_COMPONENT(GachaDetailStepUpListNode)
DEFINE_COMPONENT(GachaDetailPopup)

}
