/*
 * Turns the result of a draw, handed over as the scene's parameter, into a screen and then plays
 * what came with it. LoadAsync fills the views and wires the buttons. On entry PlayEntryAsync
 * keeps a fixed order: the cards, then the wheel if a buff was won, then a queue of popups. The
 * button for the next draw decides by itself what a press means; outside the tutorial it publishes
 * a draw model, with which the scene starts the next draw.
 */
#include "GachaResultScene.h"
#include "TutorialRedraw.h"
#include "TweetCards.h"
#include "cards/CharacterData.h"
#include "cards/CharacterMaster.h"
#include "foundation/GameUtility.h"
#include "foundation/SceneManager.h"
#include "foundation/Utility.h"
#include "foundation/text/MessageManager.h"
#include "gacha/UnseenDraw.h"
#include "gacha/info/GachaDetailPopup.h"
#include "gacha/roulette/BuffRoulette.h"
#include "net/TutorialManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/DownloadedPictures.h"

namespace ovo::Gacha {

// ---- the way on

void GachaResultRepurchaseButtonPresenter::Initialize(const GachaResultModel& resultModel) {
  auto& model = resultModel.RepurchaseModel;
  // Keeps its own copy of the model, as the press comes long after this call. A press while an
  // earlier one is still being handled is dropped, so a running task is not overwritten.
  button->Clicked().Subscribe(*this, [this, model] {
    if (!repurchase.IsRunning()) repurchase = RepurchaseAsync(model);
  });
  cautionButton->Clicked().Subscribe(*this, [this, caution = model.CautionMessage] { textAlert->Show(caution, cautionButton->Host()); });
  bool isFirst = TutorialManager::Instance().InTutorial();
  buttonLabelText->SetText(isFirst ? MessageManager::GetMessage(MessageID::ButtonLabelNext) : model.ButtonLabel());
  // A type without an entry in looks leaves the layout's colour and icon as they are.
  if (auto look = std::ranges::find(looks, isFirst ? GachaResultButtonType::NextStep : model.ButtonType, &ResultButtonLook::type);
    look != looks.end()) {
    Host().GetOrAdd<Theme>()->SetMain(look->color);
    buttonIcon->SetName(look->icon);
  }
  button->SetInteractable(model.IsDrawableNextGacha);
  cautionButton->Host().SetActive(!model.IsDrawableNextGacha);
}

Task<> GachaResultRepurchaseButtonPresenter::RepurchaseAsync(GachaResultRepurchaseModel model) {
  if (TutorialManager::Instance().InTutorial()) {
    // Once the idols are hers, there is only the way on, however often it takes.
    if (!isKept) {
      // Redraw and ClosePopup leave isKept false, so the next press asks again. After GoNext,
      // later presses go straight to the change of scene.
      auto answer = co_await RedrawTutorialGachaUseCase::ConfirmAndRedrawAsync(model.GachaDrewModel);
      isKept = answer == Popup::TutorialGachaRedrawPopupReturnValue::GoNext;
    }
    if (isKept) TutorialManager::Instance().LoadSceneByCurrentTutorialId();
    co_return;
  }
  if (auto draw = co_await RepurchaseGachaUseCase::RepurchaseAsync(std::move(model))) OnRepurchase.Publish(*draw);
}

// ---- the scene

static std::vector<TweetTargetCardModel> TargetsOf(const GachaResultModel& model) {
  std::vector<TweetTargetCardModel> targets;
  for (auto card : model.TweetCards()) targets.push_back({card->Master, card->NewFlg});
  return targets;
}

void GachaResultScene::LightStage(const std::vector<GachaResultGetCardModel>& cards) {
  // Among cards of the same highest rarity the first one counts. With no cards, or no idol for the
  // best one, the stage stays as the layout has it.
  auto best = std::ranges::max_element(cards, {}, [](auto& card) { return card.Master->Rarity(); });
  auto idol = best != cards.end() ? best->Master->CharacterMaster() : nullptr;
  if (!idol) return;
  WearColorOf(idol->CharacterId, *stageScreen);
  if (cards.size() > 1) return;
  auto& name = idol->EnglishName;
  // "Jane Doe" has its space at 4, which gives "Jane" and, from 5 on, "Doe". Without a space find
  // returns npos; both min calls bring that down to the length, so the family name is empty and
  // substr doesn't throw.
  auto space = std::min(name.find(' '), name.size());
  givenName->SetText(name.substr(0, space));
  familyName->SetText(name.substr(std::min(space + 1, name.size())));
}

Task<> GachaResultScene::LoadAsync() {
  param = SceneManager::Instance().LoadParameter<GachaResultLoadParameter>();
  if (!param) co_return SceneManager::Instance().Redirect(Scene::Gacha);
  auto& model = *param->ResultModel;
  auto targets = TargetsOf(model);
  shareButton->Host().SetActive(!targets.empty());
  shareButton->Clicked().Subscribe(*this, [targets] { Forget(TweetCardsUseCase::TweetAsync(targets)); });
  detailButton->Host().SetActive(model.IsShowDetailButton());
  detailButton->Clicked().Subscribe(
    *this, [next = model.NextGachaModel] { Forget(ShowGachaDetailPopupUseCase::ShowAsync(next, GachaDetailType::Gacha)); });
  repurchaseButtonPresenter->OnRepurchase.Subscribe(
    *this, [](const GachaDrawModel& draw) { Forget(DrawGachaUseCase::StartGachaAsync(draw)); });

  titleText->SetText(model.GachaResultTitle);
  auto& logoName = model.DrawGachaModel.LogoImageName;
  logo->Host().SetActive(!logoName.empty());
  if (!logoName.empty()) ResourceManager::Instance().LoadTexture(*logo, logoName);
  LightStage(model.GetCards);
  acquiredCardsScrollList->Initialize(model.GetCards);
  constexpr float widestStage = 1082;
  // Rows 800 wide make the stage 800 wide, rows 1300 wide only 1082, and a width of 0 keeps that
  // of the layout. The list is given its cards first.
  if (auto width = acquiredCardsScrollList->RowsWidth(); width > 0) stageScreen->Host().SetWidth(std::min(width, widestStage));
  messageBar->Host().SetActive(model.ChanceEndTime.has_value());
  // Not awaited, or the countdown would hold up loading until the chance is over.
  if (model.ChanceEndTime) Forget(ShowChanceAsync(*model.ChanceEndTime));
  dreamGauge->Render(model.NextGachaModel ? model.NextGachaModel->DreamInfoModel : std::nullopt, true);
  repurchaseButtonPresenter->Initialize(model);
  co_await ImageReplacer::ReplaceAllAsync(this);
  co_await acquiredFreebiesView->RenderAsync(model.AcquiredItemList);
}

Task<> GachaResultScene::ShowChanceAsync(int64_t end) {
  messageBar->UpdateText("GachaChanceLeft"_text, end);
  co_await GameUtility::UpdateTimer(end - Orrery::Common::Utility::GetUnixTime(), [](int64_t) {});
  messageBar->Host().SetActive(false);
}

Task<> GachaResultScene::PlayEntryAsync() {
  co_await acquiredCardsScrollList->PlayCardAnimationAsync();
  auto& model = *param->ResultModel;
  // With bonus boxes this is left to ShowBonusBoxAsync, which does it once a box has been shown.
  if (model.BonusBoxInfo.empty()) UnseenDraw::HaveSeen();
  if (model.AcquiredBuffId)
    co_await BuffRouletteUseCase::PlayAsync(model.DrawGachaModel.RouletteGachaModel->RouletteBonusInfo, *model.AcquiredBuffId, &Host());
  QueuePopups();
  param->NoNews.End();
}

void GachaResultScene::QueuePopups() {
  if (auto targets = TargetsOf(*param->ResultModel); !targets.empty() && !TutorialManager::Instance().InTutorial())
    popups.EnqueueTask([targets] { return TweetCardsUseCase::TweetAsync(targets); });
  // Each task refers to the box inside the result model, which param keeps alive, and copies it
  // when it runs. Only the first box, told by its address, gets the stamp.
  for (auto& box : param->ResultModel->BonusBoxInfo)
    popups.EnqueueTask(
      [this, &box, isFirst = &box == &param->ResultModel->BonusBoxInfo.front()] { return ShowBonusBoxAsync(box, isFirst); });
  popups.Start();
}

Task<> GachaResultScene::ShowBonusBoxAsync(NetworkModel::BonusBoxInfoNetworkModel box, bool isStamped) {
  auto popup = co_await PopupCreator::CreatePopupAsync<GachaBonusItemBoxPopup>();
  popup->SetData(box);
  co_await popup->ShowAsync();
  UnseenDraw::HaveSeen();                       // the last of what the draw has brought
  if (isStamped) co_await popup->ShowStampAsync();
  co_await popup->WaitHidePopupAsync();
}

}

DEFINE_COMPONENT(ovo::Gacha::GachaResultRepurchaseButtonPresenter)
DEFINE_COMPONENT(ovo::Gacha::GachaResultScene)
