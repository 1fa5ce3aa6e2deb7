/*
 * Holds the widgets of the gacha screen and the state that its event handlers and coroutines
 * share. The widgets are used from LoadAsync on, so they must be bound by then. LoadAsync fills
 * gachas, own and bgmName once, while currentGacha changes with each Select.
 */
#pragma once
// Where new idols are met: the gachas as banners at the left, the chosen one with all that can be drawn.
#include "DreamGauge.h"
#include "GachaButtons.h"
#include "GachaDrawModel.h"
#include "GachaInfoView.h"
#include "GachaTickets.h"
#include "info/GachaDetailPopup.h"
#include "roulette/BuffIcons.h"
#include "foundation/SceneBase.h"
#include "shop/ResourceOwnNumPresenter.h"
#include "ui/widgets/BackgroundChanger.h"

namespace ovo::Gacha {

class GachaScene : public SceneBase {
  DECLARE_COMPONENT(GachaScene, SceneBase)
  FIELD(background, Ref<CommonBackgroundView>);
  FIELD(bannerCarousel, Ref<BannerCarousel>);
  FIELD(resourceOwnNum, Ref<ovo::Component::ResourceOwnNumPresenter>);
  // Slots for what is owned besides the main resource; ShowResources hides those it has no use
  // for.
  FIELD(otherResourceOwnNums, std::vector<Ref<ovo::Component::ResourceOwnNumPresenter>>);
  FIELD(info, Ref<GachaInfoView>);
  FIELD(chancePanel, Ref<GachaChancePanel>);
  FIELD(dreamGauge, Ref<DreamGaugeView>);
  FIELD(buttons, Ref<GachaDrawButtonsView>);
  FIELD(buffs, Ref<Object>);                    // of a roulette gacha
  FIELD(buffList, Ref<BuffIconScrollList>);
  RECORD_END

protected:
  Task<> LoadAsync() override;
  std::optional<std::string> bgmByName() const override;

private:
  void Connect();
  void Select(int64_t gachaId);
  void ShowResources();
  Task<> PreLoadTexturesAsync();
  Task<> ShowDetailAsync(GachaDetailType tab);
  Task<> ConfirmAsync(GachaDrawButtonsView::Order order);
  Task<> ChooseTicketAsync(std::vector<GachaProductModel> tickets);
  Task<> ConfirmTicketAsync(GachaModelRef gacha, GachaTicketPopup::Decision decision);
  void Draw(GachaDrawModel draw);
  Task<> EndTermAsync();

  std::vector<GachaModelRef> gachas;
  // Null until the first Select, then one of gachas. A coroutine that needs the same gacha after a
  // wait must keep its own copy.
  GachaModelRef currentGacha;
  ovo::Component::OwnResourcesRef own;
  std::string bgmName;
  // Shared with each running draw, so that the counter lives as long as the last of them.
  std::shared_ptr<int> drawing = std::make_shared<int>(0);             // draws that are under way
  bool isDetailPopupOpening = false;
};

}
