/*
 * Builds the row of draw buttons anew at each render of a gacha: the old clones are destroyed, the
 * kinds of gacha that are present add their own, then one is made to stand out and all enter in
 * turn. A tap draws nothing here; it is published on one of three subjects, with the products
 * copied when the button was made. The vector shown keeps the buttons in the order they were
 * added, and both the highlight and the entrance delays rest on that order.
 */
#include "GachaButtons.h"
#include "foundation/ImageExtensions.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/MessageManager.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Gacha {

// ---- one button

void GachaDrawButtonView::Render(const GachaDrawButtonModel& model, bool canDrawTime) {
  auto& product = model.Product;
  auto& resource = product.Resource.RewardData;
  Render(model.Label(), canDrawTime && product.CanPressButton());
  if (model.IsLarge) Host().SetSizeDelta({LargeButtonWidth, Host().SizeDelta().y});
  theme->SetMain(colors[static_cast<size_t>(model.ButtonType())]);
  price->SetActive(true);
  resourceNum->SetText(std::to_string(resource.Num));
  Forget(ShowPicturesAsync(resource, canDrawTime ? product.Addition : ""));
}

void GachaDrawButtonView::Render(std::string_view text, bool isEnabled) {
  label->SetText(text);
  button->SetInteractable(isEnabled);
}

Task<> GachaDrawButtonView::ShowPicturesAsync(RewardData resource, std::string addition) {
  auto icon = ResourceManager::Instance().LoadTextureAsync(resource.MiniIconFileName());
  // A dummy may stand in only for a name that was given. When no texture comes, the balloon is
  // hidden below; otherwise it takes the size of the picture.
  auto word = ResourceManager::Instance().LoadTextureAsync(addition, {.useDummy = !addition.empty()});
  resourceIcon->SetTexture(co_await icon);
  RawImageExtension::FixAspect(*resourceIcon, IconSize);
  auto texture = co_await word;
  balloon->Host().SetActive(texture != nullptr);
  if (texture) balloon->Host().SetSizeDelta({static_cast<float>(texture->Width()), static_cast<float>(texture->Height())});
  balloon->SetTexture(std::move(texture));
}

void GachaDrawButtonView::Enter(float delay) {
  entrance->delay = delay;
  Host().SetActive(true);
}

void GachaDrawButtonView::StandOut() {
  button->Select(true);
  // This only ever widens: a button of 150 grows to 196, while a large one keeps its 308.
  Host().SetSizeDelta({std::max(Host().SizeDelta().x, 196.f), Host().SizeDelta().y});
}

void GachaDrawButtonView::ShowAllBonuses() {
  bonuses->SetActive(true);
  // The button's own sound is turned off so that a tap plays just the cue subscribed below.
  button->sound = ControlSound::None;
  OnClick().Subscribe(*this, [] { PlaySE(CueName::MaxBuffButton); });
}

// ---- all of a gacha

GachaDrawButtonView& GachaDrawButtonsView::Add() {
  auto button = drawButton->Host().Clone(&Host())->Get<GachaDrawButtonView>();
  shown.push_back(button);
  return *button;
}

GachaDrawButtonView& GachaDrawButtonsView::AddDraw(const GachaDrawButtonModel& model, bool canDrawTime) {
  auto& button = Add();
  button.Render(model, canDrawTime);
  // The product is copied into the handler, which can outlive the model passed in.
  button.OnClick().Subscribe(button, [this, product = model.Product] { OnTapDraw.Publish({product, 1}); });
  return button;
}

// The label and the order carry different numbers: label is only shown, while drawNum is what a
// tap publishes.
void GachaDrawButtonsView::AddMost(const GachaProductModel& product, int32_t label, int32_t drawNum) {
  auto& button = Add();
  button.Render(Format("最大\n{0}回ガチャ", label), product.DrawableCount > 0);
  button.OnClick().Subscribe(button, [=, this] { OnTapDraw.Publish({product, drawNum}); });
}

void GachaDrawButtonsView::AddTickets(const std::vector<GachaProductModel>& tickets, bool canDrawTime) {
  if (tickets.empty()) return;
  auto& button = Add();
  button.Render("チケットで引く", canDrawTime);
  button.OnClick().Subscribe(button, [=, this] { OnTapTicket.Publish(tickets); });
}

void GachaDrawButtonsView::Render(const NormalGachaModel& model) {
  bool canDrawTime = model.CanDrawTime();
  AddTickets(model.TicketProducts, canDrawTime);
  if (!model.DailyDiscounts.empty()) AddDraw(model.DailyDiscounts[0], canDrawTime);
  for (auto& button : model.DrawButtonModels) AddDraw(button, canDrawTime);
  nextDraw->SetActive(!canDrawTime);
  // Beyond this point PartitionInfo is read without a check, so a normal gacha outside its draw
  // time must have one.
  if (canDrawTime) return;
  auto remaining = TimeUtility::SecondsToTimeString(model.PartitionInfo->RemainingTime(), TimeFormatType::DaysHoursMinutesJapanese);
  nextDrawText->SetText(MessageManager::GetMessage(MessageID::GachaNextDrawTimeLabel, remaining));
}

void GachaDrawButtonsView::Render(const CardSelectGachaModel& model) {
  AddTickets(model.TicketProducts);
  if (!model.DrawButtonModels.empty()) AddDraw(model.DrawButtonModels[0]);
}

void GachaDrawButtonsView::Render(const RouletteGachaModel& model) {
  auto& wheel = Add();
  wheel.Render("ルーレットを見る", !model.RouletteBonusInfo.IsMaxRouletteBonus());
  wheel.OnClick().Subscribe(wheel, [this] { OnTapRoulette.Publish({}); });
  if (!model.DrawButtonModel) return;
  auto& draw = AddDraw(*model.DrawButtonModel);
  // At the maximum the wheel button above is closed, and the draw button shows the bonuses
  // instead.
  if (model.RouletteBonusInfo.IsMaxRouletteBonus()) draw.ShowAllBonuses();
}

void GachaDrawButtonsView::Render(const UpToMaxTimesGachaModel& model) {
  if (!model.DrawButtonModel) return;
  AddDraw(*model.DrawButtonModel);
  if (model.ShowsOneButtonOnly) return;
  AddMost(model.DrawButtonModel->Product, model.Button1MaxDrawNum, model.Button1DrawNum());
  AddMost(model.DrawButtonModel->Product, model.Button2MaxDrawNum, model.Button2DrawNum());
}

void GachaDrawButtonsView::Render(const GachaModel& gacha) {
  // The exchange empties shown before new buttons are added, so no destroyed one stays in it.
  for (auto& button : std::exchange(shown, {})) button->Host().Destroy();
  nextDraw->SetActive(false);
  if (auto& normal = gacha.NormalGachaModel) Render(*normal);
  if (auto& select = gacha.CardSelectGachaModel) Render(*select);
  if (auto& roulette = gacha.RouletteGachaModel) Render(*roulette);
  if (auto& caravan = gacha.UpToMaxTimesGachaModel) Render(*caravan);
  // One of them stands out.
  auto last = std::ranges::find_if(shown.rbegin(), shown.rend(), [](auto& button) { return button->IsOpen(); });
  // The search ran from the back, so the open button added last stands out; when all are closed,
  // none does.
  if (last != shown.rend()) (*last)->StandOut();
  // Only the first render waits half a second. With three buttons the third then enters at 0.5,
  // the second at 0.6 and the first at 0.7; on later renders they enter at 0, 0.1 and 0.2.
  float delay = std::exchange(isFirst, false) ? 0.5f : 0;
  for (size_t i = shown.size(); i-- > 0; delay += 0.1f) shown[i]->Enter(delay);
}

void GachaDrawButtonsView::OnDestroy() {
  OnTapDraw.Complete();
  OnTapTicket.Complete();
  OnTapRoulette.Complete();
}

DEFINE_COMPONENT(GachaDrawButtonView)
DEFINE_COMPONENT(GachaDrawButtonsView)

}
