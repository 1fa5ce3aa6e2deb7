/*
 * Shows the held amount of one resource and answers taps on its two buttons. Render keeps the
 * resource in targetResource, which the button handlers and the icon load read later, so a tap
 * before the first Render does nothing. Coins bought from here go out through onUpdateCoinNum; the
 * number on show changes with the next Render.
 */
#include "ResourceOwnNumPresenter.h"
#include "ShopModels.h"
#include "foundation/ImageExtensions.h"
#include "foundation/SceneManager.h"
#include "foundation/text/NumberExtension.h"
#include "player/Player.h"
#include "player/RewardPopups.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Component {

void ResourceOwnNumPresenter::OnStart() {
  infoButton->Clicked().Subscribe(*this, [this] {
    if (auto& shown = targetResource) Forget(RewardDetailPopupUseCase::ShowAsync({shown->Type, shown->Id, shown->Num}));
  });
  purchaseButton->Clicked().Subscribe(*this, [this] { Buy(); });
}

void ResourceOwnNumPresenter::Buy() {
  if (!targetResource) return;
  if (!RewardTypeExtension::IsZenithCoin(targetResource->Type))
    return SceneManager::Instance().LoadScene(
      Scene::Shop, std::make_shared<ShopLoadParameter>(targetResource->Type, targetResource->Id), {.forceReload = true});
  // The popup may still be open when this component is gone, so the callback tests its Ref before
  // it publishes.
  Forget(Popup::CoinPurchasePopup::OpenAsync([view = Ref<ResourceOwnNumPresenter>(this)](auto& coin) {
    if (view) view->onUpdateCoinNum.Publish(coin);
  }));
}

void ResourceOwnNumPresenter::Render(const OwnResourceModel& resource, std::optional<int64_t> paidCoinOwnNum) {
  targetResource = resource;
  ownNumText->SetText(NumberExtension::ToCommaString(resource.Num));
  purchaseButton->Host().SetActive(
    RewardTypeExtension::IsZenithCoin(resource.Type) || Player::Instance().ShopLineup.IsLineup(resource.Type, resource.Id));
  paidCoinBalloon->SetActive(paidCoinOwnNum.has_value());
  paidCoinOwnNumText->SetText(NumberExtension::ToCommaString(paidCoinOwnNum.value_or(0)));
  Forget(ShowIconAsync(resource.IconName()));
}

Task<> ResourceOwnNumPresenter::ShowIconAsync(std::string name) {
  auto texture = co_await ResourceManager::Instance().LoadTextureAsync(name);
  // Render may have run again during the load. A texture that no longer fits the current resource
  // is dropped, or a slow load would replace the newer icon.
  if (targetResource->IconName() != name) co_return;
  resourceIcon->SetTexture(std::move(texture));
  RawImageExtension::FixAspect(*resourceIcon, OriginalIconSize);
}

DEFINE_COMPONENT(ResourceOwnNumPresenter)

}
