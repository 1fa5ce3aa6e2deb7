/*
 * Makes a draw's outcome without asking the server and opens a scene on it. Drawn makes up a reply
 * together with the draw it answers and packs both into a load parameter. Show loads a scene with
 * that parameter and keeps it in the fixture, so that a test can compare it with what a later
 * scene was given.
 */
#pragma once
// A draw that has just been made, and what is shown of it.
#include "tests/support/AtScreen.h"
#include "gacha/GachaResultModel.h"

struct AtDraw : AtScreen {
  using Draws = std::shared_ptr<ovo::Gacha::GachaResultLoadParameter>;
  // Of these cards, all of them new; `change` adds to what the server has answered.
  static Draws Drawn(
    const std::vector<int64_t>& cards, bool isCaravan = false, const std::function<void(NetworkModel::ResGachaLottery&)>& change = {}) {
    using namespace NetworkModel;
    using namespace ovo::Gacha;
    GachaProductNetworkModel product{.productId = 7, .draws = 1};
    GachaInfoNetworkModel info{.gachaId = 1};
    if (isCaravan) info.caravan = UpToMaxTimesGachaInfoNetworkModel{.button = {product}, .campaignType = 1};
    else info.normal = NormalGachaInfoNetworkModel{.button = {product}};
    ResGachaLottery reply{.gachaInfo = info};
    // Money of -1 means the card was kept; 0 would already count as sold.
    for (auto card : cards) reply.winnings.push_back({.cardId = card, .amount = 1, .newFlg = true, .money = -1, .minRarity = 1});
    // It must run before the model is built from the reply, or its additions would not be seen.
    if (change) change(reply);
    GachaDrawModel draw(GachaModel(info, {}), GachaProductModel(product, {}, "", false), 1);
    draw.SetResultBgmName("bgm_008");
    auto parameter = std::make_shared<GachaResultLoadParameter>();
    parameter->ResultModel = std::make_shared<GachaResultModel>(reply, draw);
    return parameter;
  }
  void Show(Scene scene, Draws drawn) {
    // Without this a first call would have no scene to leave; later calls in the same test skip
    // it.
    if (SceneManager::Instance().IsCurrentScene(Scene::None)) ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
    parameter = std::move(drawn);
    // Forced, because tests show the same scene several times in a loop.
    SceneManager::Instance().LoadScene(scene, parameter, {.forceReload = true});
    ASSERT_TRUE(App::PlayUntil([scene] { return SceneManager::Instance().IsCurrentScene(scene); }, 20));
  }
  Draws parameter;
};
