/*
 * Runs the gacha screen from loading to the start of a draw. LoadAsync fetches the offers, turns
 * them into models and preloads their pictures; Select then makes one of them current and renders
 * the panels from it, and Connect hooks up the events last. Taps on the draw and ticket buttons
 * lead through a confirmation to Draw. The counter of running draws and the flag of the detail
 * popup are shared with EndTermAsync, which waits on both before it reloads the screen.
 */
#include "GachaScene.h"
#include "GachaConfirmer.h"
#include "info/IdolPickupPopup.h"
#include "roulette/BuffRoulette.h"
#include "device/analytics/AttributionUseCase.h"
#include "foundation/Hooks.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "net/SceneRequest.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Gacha {

Task<> GachaScene::LoadAsync() {
  auto reply = co_await Ask<NetworkModel::ResGachaTop>();
  bgmName = reply.bgm;
  for (auto& gacha : reply.gachaList) gachas.push_back(std::make_shared<GachaModel>(gacha, reply.resourceList));
  // Select falls back on gachas[0], so an empty list must not get past this point. The popup is
  // not awaited, because the exception ends the loading right after it.
  if (gachas.empty()) {
    Forget(DevuPopupCreator::OkPopupAsync(MessageID::GachaEndTerm));
    throw QuietEnd{};
  }
  own = std::make_shared<ovo::Component::OwnResourcesModel>(reply.resourceList);
  co_await PreLoadTexturesAsync();

  auto parameter = SceneManager::Instance().LoadParameter<GachaLoadParameter>();
  // Comes before the carousel, which is handed currentGacha->GachaId. Without a parameter the id
  // is 0, and Select decides what that means.
  Select(parameter ? parameter->FirstSelectGachaId : 0);
  std::vector<BannerCarouselModelRef> banners;
  for (auto& gacha : gachas) banners.push_back(gacha->GachaBannerModel);
  co_await bannerCarousel->InitializeAsync(std::move(banners), currentGacha->GachaId);
  // Connected only now, so that no handler runs before own and currentGacha are set.
  Connect();
}

std::optional<std::string> GachaScene::bgmByName() const { return bgmName.empty() ? std::nullopt : std::optional(bgmName); }

void GachaScene::Connect() {
  own->OnUpdateCoinResource.Subscribe(*this, [this] { ShowResources(); });
  // This handler only passes the number on to own; the redraw hangs on own's event above.
  resourceOwnNum->OnUpdateCoinNum().Subscribe(*this, [this](auto& coin) { own->UpdateCoinResource(coin); });
  bannerCarousel->OnPickup().Subscribe(*this, [this](auto& banner) {
    std::static_pointer_cast<GachaBannerModel>(banner)->SaveNewFlagChecked();
    // The flag is saved even if the banner is already the current one; only the rendering is
    // spared then.
    if (banner->Id != currentGacha->GachaId) Select(banner->Id);
  });
  bannerCarousel->OnElapsedTerm().Subscribe(*this, [this] { Forget(EndTermAsync()); });
  info->OnTapDetail().Subscribe(*this, [this] { Forget(ShowDetailAsync(GachaDetailType::Gacha)); });
  info->OnTapStepDetail().Subscribe(*this, [this] { Forget(ShowDetailAsync(GachaDetailType::Step)); });
  info->OnTapPickupIdol().Subscribe(*this, [this] { Forget(IdolPickupPopup::OpenAsync(currentGacha->PickupIdolInfos)); });
  buttons->OnTapRoulette.Subscribe(
    *this, [this] { Forget(BuffRouletteUseCase::PreviewAsync(currentGacha->RouletteGachaModel->RouletteBonusInfo, &Host())); });
  // The order is a mere reference here. ConfirmAsync takes it by value, so its copy lasts through
  // the waits.
  buttons->OnTapDraw.Subscribe(*this, [this](auto& order) { Forget(ConfirmAsync(order)); });
  buttons->OnTapTicket.Subscribe(*this, [this](auto& tickets) { Forget(ChooseTicketAsync(tickets)); });
}

// All at once. Whoever comes back finds the gacha that she left.
void GachaScene::Select(int64_t gachaId) {
  // Must be read before currentGacha is set: it is true only for the call from LoadAsync.
  bool isFirst = !currentGacha;
  auto found = std::ranges::find(gachas, gachaId, &GachaModel::GachaId);
  // With gachas 11, 12 and 13, the id 12 finds the second, while 0 or an id that is no longer
  // offered ends at 11.
  currentGacha = found == gachas.end() ? gachas[0] : *found;
  SceneManager::Instance().ChangeBackParameter(std::make_shared<GachaLoadParameter>(currentGacha->GachaId));
  Forget(background->RenderAsync(currentGacha->BackgroundName));
  info->Render(currentGacha);
  buttons->Render(*currentGacha);
  chancePanel->SetData(currentGacha->ChanceEndTime, isFirst);
  dreamGauge->Render(currentGacha->DreamInfoModel, false);
  auto& roulette = currentGacha->RouletteGachaModel;
  buffs->SetActive(roulette.has_value());
  if (roulette) buffList->Render(roulette->RouletteBonusInfo);
  ShowResources();
}

// What this gacha costs, and in any case the premium coin.
void GachaScene::ShowResources() {
  std::vector<ovo::Component::ResourceKey> wanted;
  for (auto& resource : currentGacha->GachaResources) wanted.emplace_back(resource.RewardData.Type, resource.RewardData.Id);
  // Also true for an empty list, so a gacha without resources of its own still shows the coin.
  if (std::ranges::none_of(wanted, [](auto& key) { return RewardTypeExtension::IsZenithCoin(key.first); }))
    wanted.emplace_back(RewardType::ZenithCoin, 0);
  ovo::Component::OwnResourceViewModel shown(*own, wanted);
  resourceOwnNum->Host().SetActive(shown.MainResourceModel.has_value());
  if (shown.MainResourceModel) resourceOwnNum->Render(*shown.MainResourceModel, shown.PaidCoinOwnNum);
  // The number of slots is fixed, that of the models is not: with three slots and one model, the
  // first is drawn and the other two are hidden. Models beyond the last slot are not shown.
  for (size_t i = 0; i < otherResourceOwnNums.size(); ++i) {
    bool isWanted = i < shown.OtherResourceModelList.size();
    otherResourceOwnNums[i]->Host().SetActive(isWanted);
    if (isWanted) otherResourceOwnNums[i]->Render(shown.OtherResourceModelList[i]);
  }
}

// Appends to the list, so that one list can serve all gachas. Buffs that BuffMaster does not know
// are left out.
static void AddPictures(std::vector<std::string>& names, const GachaModel& gacha) {
  for (auto& name : {gacha.GachaBannerModel->BannerImageName, gacha.LogoImageName, gacha.BackgroundName}) names.push_back(name);
  for (auto& product : gacha.GetGachaProductModels(true)) names.push_back(product.Addition);
  if (auto& normal = gacha.NormalGachaModel)
    for (auto& daily : normal->DailyDiscounts) names.push_back(daily.Product.Addition);
  for (auto& resource : gacha.GachaResources) names.push_back(resource.IconName());
  if (auto& roulette = gacha.RouletteGachaModel)
    for (auto id : roulette->RouletteBonusInfo.RouletteBonusIds)
      if (auto buff = BuffMaster::GetByPK(id)) names.push_back(buff->IconPath);
}

// Then the player turns from one gacha to the next without waiting.
Task<> GachaScene::PreLoadTexturesAsync() {
  auto& resources = ResourceManager::Instance();
  std::vector<std::string> names = own->IconNames();
  std::vector<Task<TextureRef>> figures;        // nothing stands in for those that are missing
  for (auto& gacha : gachas) {
    AddPictures(names, *gacha);
    for (auto& name : {gacha->CharacterImageName, gacha->SubInfoImageName})
      figures.push_back(resources.LoadTextureAsync(name, {.useDummy = false}));
  }
  std::erase(names, "");
  co_await resources.CacheTexturesAsync(std::move(names));
  // The textures themselves are dropped here. What counts is the wait, since LoadAsync renders
  // only after it.
  for (auto& figure : figures) co_await std::move(figure);
}

Task<> GachaScene::ShowDetailAsync(GachaDetailType tab) {
  // Raised before the popup is awaited, so that a term that ends while it is still opening is held
  // back by EndTermAsync too.
  isDetailPopupOpening = true;
  co_await ShowGachaDetailPopupUseCase::ShowAsync(currentGacha, tab);
  isDetailPopupOpening = false;
}

// ---- drawing

Task<> GachaScene::ConfirmAsync(GachaDrawButtonsView::Order order) {
  auto ask =
    currentGacha->GachaType == GachaType::CardSelect ? GachaConfirmer::ConfrimSelectGachaAsync : GachaConfirmer::ConfrimNormalGachaAsync;
  // The draw is built from the confirmer's answer and not from currentGacha, which may have
  // changed while the player was deciding. Without an answer nothing is drawn.
  if (auto draw = co_await ask(currentGacha, own, order.Product, order.DrawNum)) Draw(std::move(*draw));
}

Task<> GachaScene::ChooseTicketAsync(std::vector<GachaProductModel> tickets) {
  auto gacha = currentGacha;                    // the banners may still be rolling
  auto popup = co_await PopupCreator::CreatePopupAsync<GachaTicketPopup>();
  popup->Initialize(*own, tickets);
  // The popup may publish several decisions while it is open. Each gets a confirmation of its own,
  // for the gacha held above even if Select has moved on.
  popup->OnDecided().Subscribe(*this, [this, gacha](auto& decision) { Forget(ConfirmTicketAsync(gacha, decision)); });
  co_await popup->ShowAndWaitHidePopupAsync();
}

Task<> GachaScene::ConfirmTicketAsync(GachaModelRef gacha, GachaTicketPopup::Decision decision) {
  if (co_await GachaConfirmer::ShowTicketGachaPopupAsync(own, decision.Product, decision.ExecuteNum))
    Draw({*gacha, decision.Product, decision.ExecuteNum});
}

// Touches no member of the scene and holds its own share of the counter, so it can finish after
// the scene is gone.
static Task<> DrawAsync(GachaDrawModel draw, std::shared_ptr<int> drawing) {
  ++*drawing;
  co_await DrawGachaUseCase::StartGachaAsync(std::move(draw));
  // While a scene is loading the count stays up: a single draw leaves it at 1, and EndTermAsync
  // goes on waiting instead of opening its popup.
  if (!SceneManager::Instance().IsLoadingScene()) --*drawing;          // on the way to the show nothing else is said here
}

void GachaScene::Draw(GachaDrawModel draw) {
  // The scenes built on GachaSceneBase take their music from the draw model, so the name has to
  // travel with it.
  draw.SetResultBgmName(bgmName);
  Forget(DrawAsync(std::move(draw), drawing));
}

// The first gacha that ends closes the screen, but neither a draw nor the rates that the player reads.
Task<> GachaScene::EndTermAsync() {
  // Both conditions must hold at the same time: a draw that starts while the rates are open
  // prolongs the wait.
  co_await WaitUntil([this] { return *drawing == 0 && !isDetailPopupOpening; });
  co_await DevuPopupCreator::OkPopupAsync(MessageID::GachaEndTerm);
  // The target is the very scene that is open, hence the forced reload; LoadAsync then fetches the
  // list anew.
  SceneManager::Instance().LoadScene(Scene::Gacha, {}, {.forceReload = true});
}

// The integer of a callback becomes the id that LoadAsync hands to Select, so one that is not on
// offer leads to the first gacha.
AT_START {
  ServerCallbackAnalyzer::RegisterScene(
    Scene::Gacha, 1, [](ServerCallbackParameter& pieces) { return std::make_shared<GachaLoadParameter>(pieces.dequeueInt()); });
  Hooks::reportServerMove = [](Scene scene, const SceneParameter& parameter) {
    // Null if the parameter is of another kind; such moves are not reported.
    auto gacha = std::dynamic_pointer_cast<GachaLoadParameter>(parameter);
    if (gacha) AttributionUseCase::SendServerCallbackMoveToScene(scene, gacha->FirstSelectGachaId);
  };
}

DEFINE_COMPONENT(GachaScene)

}
