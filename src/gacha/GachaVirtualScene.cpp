/*
 * Starts one draw without any player: it fetches the offers and takes the product with the most
 * draws from the first gacha that fits. Without a reply or a fitting gacha it ends quietly.
 */
#include "GachaVirtualScene.h"
#include "GachaDrawModel.h"
#include "foundation/SequenceExtension.h"
#include "foundation/Sounds.h"
#include "net/SceneRequest.h"

Task<> GachaVirtualScene::SimulateAsync(SceneParameter) {
  using namespace ovo::Gacha;
  auto reply = co_await Orrery::Network::FetchAsync<NetworkModel::ResGachaTop>();
  if (!reply) co_return;
  for (auto& offered : reply->gachaList) {
    GachaModel gacha(offered, reply->resourceList);
    auto products = gacha.GetGachaProductModels(false);
    // Skipping gachas without products also keeps products[most] below within range.
    if (gacha.GachaType != GachaType::Normal || products.empty()) continue;
    auto most = SequenceExtension::MaxIndex(products, &GachaProductModel::DrawCount);
    GachaDrawModel draw(gacha, products[most], 1);
    draw.SetResultBgmName(std::string(BgmIDExtension::GetBgmName(BgmID::MyPage)));
    co_return co_await DrawGachaUseCase::StartGachaAsync(std::move(draw));
  }
}
