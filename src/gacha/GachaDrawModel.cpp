/*
 * Takes a confirmed draw to the server and on to the scene that shows it. StartGachaAsync runs the
 * whole path: it notes the player's cards, sends the request, books the reply and the price, then
 * builds the result and loads the next scene. The GachaDrawModel copies what it needs from the
 * gacha. A refusal ends the path before anything is booked, while a failure to show comes after
 * the booking and leads back to the gacha.
 */
#include "GachaResultModel.h"
#include "UnseenDraw.h"
#include "foundation/SceneManager.h"
#include "net/ApiClient.h"
#include "net/TutorialManager.h"
#include "net/messages/Refusals.h"
#include "player/Player.h"
#include "ui/popups/DevuPopupCreator.h"

namespace ovo::Gacha {

// A chosen card stands alone; otherwise the pickups count. Cards that CardMaster does not find are
// left out, so the list may be empty, and an idol with two pickup cards is in it twice.
static std::vector<int32_t> IdolsOf(const GachaModel& gacha, std::optional<int64_t> selectedCardId) {
  std::vector<int32_t> idols;
  auto add = [&](int64_t cardId) {
    if (auto card = CardMaster::GetByPK(cardId)) idols.push_back(card->CharacterId);
  };
  if (selectedCardId) add(*selectedCardId);
  else
    for (auto& pickup : gacha.PickupIdolInfos) add(pickup.CardId);
  return idols;
}

// Members are set in the order they are declared, so GachaType already holds its value when
// CampaignType is chosen by it. A Caravan gacha must come with its UpToMaxTimesGachaModel.
GachaDrawModel::GachaDrawModel(
  const GachaModel& gacha, GachaProductModel product, int32_t productExecuteNum, std::optional<int64_t> selectedCardId)
  : GachaId(gacha.GachaId),
    GachaType(gacha.GachaType),
    LogoImageName(gacha.LogoImageName),
    Idols(IdolsOf(gacha, selectedCardId)),
    ProductModel(std::move(product)),
    ProductExecuteNum(productExecuteNum),
    StepInfoModel(gacha.StepInfoModel),
    RouletteGachaModel(gacha.RouletteGachaModel),
    SelectedCardId(selectedCardId),
    CampaignType(GachaType == GachaType::Caravan ? gacha.UpToMaxTimesGachaModel->CampaignType : CaravanCampaignType::Undefined),
    IsDreamGaugeGacha(gacha.IsDreamGaugeFull()) {}

std::string GachaDrawModel::ResultBgmName() const {
  return resultBgmName.empty() ? std::string(BgmIDExtension::GetBgmName(BgmID::MyPage)) : resultBgmName;
}

// ---- drawing

// Anew, from wherever she draws.
static void ReloadGacha() {
  auto& scenes = SceneManager::Instance();
  if (scenes.IsCurrentScene(Scene::Gacha)) scenes.LoadScene(Scene::Gacha, {}, {.forceReload = true});
  else scenes.BackTo(Scene::Gacha);
}

static Task<> TellItIsOverAsync(std::string reason) {
  co_await DevuPopupCreator::OkPopupAsync(reason);
  ReloadGacha();
}

// None when the server refuses: the player reads why.
static Task<std::optional<NetworkModel::ResGachaLottery>> ConnectAsync(GachaDrawModel draw) {
  auto request =
    Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResGachaLottery>({.gacha = static_cast<int32_t>(draw.GachaId),
      .step = static_cast<int32_t>(draw.StepInfoModel.CurrentStep),
      .button = static_cast<int32_t>(draw.ProductModel.ProductId),
      .amount = draw.ProductExecuteNum,
      .selected = static_cast<int32_t>(draw.SelectedCardId.value_or(0))});
  // The handler takes a plain pointer, as an owning one would let the request hold itself alive.
  // The local variable keeps it through the wait.
  request->OnRefusal([request = request.get()](const Orrery::Network::Error& error) {
    if (error.errorCode == NetworkModel::TimeOverExceptionCode) Forget(TellItIsOverAsync(error.errorMessage));
    else request->ShowError({error.errorCode, error.errorMessage});            // it leads nowhere
  });
  co_return (co_await request->ConnectAsync()).model;
}

// What the answer does not say: the item or the points that paid.
static void updateUserStatus(const GachaDrawModel& draw, const NetworkModel::ResGachaLottery& reply) {
  if (reply.acquisition) reply.acquisition->ReceiveData();
  auto& price = draw.ProductModel.Resource.RewardData;
  // Nothing is taken off here in the tutorial or for a user status resource. For the rest the
  // price counts once per execution: 2 drawn 5 times takes off 10.
  if (TutorialManager::Instance().InTutorial() || RewardTypeExtension::IsUserStatusResource(price.Type)) return;
  Player::Instance().ConsumeResource(price.Type, price.Id, price.Num * draw.ProductExecuteNum);
}

Scene DrawGachaUseCase::decideSceneToMove(ovo::Gacha::GachaType gachaType, int32_t productExecuteNum) {
  constexpr int32_t mostInCaravan = 10;
  if (gachaType != GachaType::Caravan) return Scene::ZenithAudition;
  // Up to 10 at once go to ScoutCaravan; 11 or more go straight to GachaResult.
  return productExecuteNum > mostInCaravan ? Scene::GachaResult : Scene::ScoutCaravan;
}

static Task<> ShowAsync(GachaDrawModel draw, NetworkModel::ResGachaLottery reply, std::shared_ptr<GachaResultLoadParameter> parameter) {
  // The scene is decided first, because draw is moved into the result model on the next line.
  auto scene = DrawGachaUseCase::decideSceneToMove(draw.GachaType, draw.ProductExecuteNum);
  parameter->ResultModel = std::make_shared<GachaResultModel>(reply, std::move(draw));
  // The textures are awaited before the gacha scene is given up, so a failure here reaches the
  // catch in StartGachaAsync with that scene still in place.
  co_await parameter->ResultModel->PreLoadTexturesAsync();
  auto& scenes = SceneManager::Instance();
  scenes.LeaveForGood(Scene::Gacha);            // its figures are those of before
  scenes.LoadScene(scene, std::move(parameter), {.forceReload = true});
}

Task<> DrawGachaUseCase::StartGachaAsync(GachaDrawModel drawModel) {
  InputBlock block;
  auto parameter = std::make_shared<GachaResultLoadParameter>();
  // This has to come before the reply is booked, since the result needs the cards as they were
  // before the draw.
  parameter->UserCardBeforeGacha = UserCardModelService::GetUserCards();
  auto reply = co_await ConnectAsync(drawModel);
  if (!reply) co_return;
  if (!TutorialManager::Instance().InTutorial()) UnseenDraw::Keep(*reply);
  block = InputBlock();                         // to ask once more ends all blocks
  // Both arguments are moved away in the call to ShowAsync, so the booking must be done before it.
  updateUserStatus(drawModel, *reply);
  bool isShown = false;
  try {
    co_await ShowAsync(std::move(drawModel), std::move(*reply), std::move(parameter));
    isShown = true;
  } catch (const std::exception& problem) { LogError("a draw cannot be shown: {}", problem.what()); }
  if (!isShown) ReloadGacha();                  // what was drawn is the player's all the same
}

}
