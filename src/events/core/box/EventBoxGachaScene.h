/*
 * Declares the two scenes of an event's box and the views they are made of. An EventBoxModel goes
 * from the scene to EventBoxInfoView and on to its button group, which keeps a copy to start draws
 * from. The result scene works from an EventBoxResultLoadParameter instead and reaches the same
 * info view through its repurchase popup. Views subscribe their buttons in OnStart and read their
 * stored state only at a tap, so a new Render changes what a button does without subscribing
 * again.
 */
#pragma once
// The screens of an event's box: what is in it, and what has been drawn.
#include "EventBox.h"
#include "cards/CardImage.h"
#include "engine/scene/ui/Groups.h"
#include "engine/scene/ui/ScrollView.h"
#include "events/core/top/EventTopReturner.h"
#include "foundation/SceneBase.h"
#include "player/HonorIcon.h"
#include "player/RewardIcon.h"
#include "shop/ResourceOwnNumPresenter.h"
#include "ui/popups/PopupBase.h"

namespace ovo::Event {

// The one that everybody hopes for, large. A tap tells more.
class ResetTargetView : public Engine::Component {
  DECLARE_COMPONENT(ResetTargetView, Engine::Component)
  FIELD(targetName, Ref<Text>);
  FIELD(card, Ref<CardImage>);
  FIELD(frame, Ref<Panel>);                     // of a card
  // Needs at least one entry. Rarities beyond the end take the last colour.
  FIELD(frameColors, std::vector<Color>);       // by rarity
  FIELD(reflect, Ref<Object>);                  // from gold on
  FIELD(particle, Ref<Object>);                 // from platinum on
  FIELD(honorIcon, Ref<HonorIcon>);
  FIELD(illustImage, Ref<RawImage>);
  FIELD(otherItemIcon, Ref<RewardIcon>);
  FIELD(detailButton, Ref<Button>);
  RECORD_END
public:
  void Render(RewardData target);
  void OnStart() override;

private:
  void RenderCard(const CardMaster& master);
  // What the detail button opens; replaced by each Render.
  RewardData shown;
};

// What can be drawn at once: one, or up to ten, or up to a hundred.
class EventBoxGachaButtonGroupView : public Engine::Component {
  // Keeps the box it was last given and passes it to the draw when a button is tapped.
  DECLARE_COMPONENT(EventBoxGachaButtonGroupView, Engine::Component)
  FIELD(buttons, std::vector<Ref<Button>>);
  FIELD(price, Ref<Text>);
  FIELD(eventPointIcon, Ref<RawImage>);
  RECORD_END
public:
  // Goes with buttons by index: the second button asks for 10. There may be no more buttons than
  // entries here, and their order must match.
  static constexpr int64_t RequestTimes[]{1, 10, 100};
  void Render(const EventBoxModel& box);
  void OnStart() override;

private:
  // A copy, so it does not follow changes to the caller's box; only Render brings it up to date.
  EventBoxModel box;
};

// The part that the box screen and the repurchase popup share: the banner, the link to a page and
// the draw buttons.
class EventBoxInfoView : public Engine::Component {
  DECLARE_COMPONENT(EventBoxInfoView, Engine::Component)
  FIELD(banner, Ref<RawImage>);
  FIELD(webViewButton, Ref<Button>);
  FIELD(buttonGroupView, Ref<EventBoxGachaButtonGroupView>);
  RECORD_END
public:
  void Render(const EventBoxModel& box);
  void OnStart() override;

private:
  // Taken from the last rendered box. While it is empty the button for it is hidden.
  std::string url;
};

class EventBoxGachaScene : public SceneBase {
  DECLARE_COMPONENT(EventBoxGachaScene, SceneBase)
  FIELD(infoView, Ref<EventBoxInfoView>);
  FIELD(targetView, Ref<ResetTargetView>);
  FIELD(loopCount, Ref<Text>);
  FIELD(boxNum, Ref<Text>);
  FIELD(endTime, Ref<Text>);
  FIELD(boxGauge, Ref<Slider>);
  FIELD(consumableEventPoint, Ref<ovo::Component::ResourceOwnNumPresenter>);
  FIELD(resetButton, Ref<Button>);
  FIELD(eventTopReturner, Ref<EventTopReturner>);
  RECORD_END

protected:
  Task<> LoadAsync() override;
  std::optional<std::string> bgmByName() const override { return box.BgmName; }
  bool hasCover() const override { return true; }

private:
  // Runs after loading and after each reset, so it may only set values, not subscribe.
  void Render();
  Task<> ResetAsync();
  // The scene's own state; views get it by reference and copy what they need later.
  EventBoxModel box;
};

// ---- what was drawn

class EventGachaResultIcon : public Engine::Component {
  DECLARE_COMPONENT(EventGachaResultIcon, Engine::Component)
  FIELD(rewardIcon, Ref<RewardIconWithAmount>);
  FIELD(featuredMark, Ref<Object>);
  FIELD(soldMark, Ref<Object>);
  RECORD_END
public:
  // Compared with reward.money, both for the sold mark and for adding up the proceeds.
  static constexpr int64_t NotSold = -1;
  void SetData(const NetworkModel::BoxRewardNetworkModel& reward, bool isMarked);
};

class EventGachaRepurchasePopup : public PopupBase<EventGachaRepurchasePopup> {
  DECLARE_COMPONENT(EventGachaRepurchasePopup, PopupBase<EventGachaRepurchasePopup>)
  FIELD(eventBoxGachaPanel, Ref<EventBoxInfoView>);
  RECORD_END
public:
  // To be called before the popup is shown, since the panel has no box until then.
  void Initialize(const EventBoxModel& box) { eventBoxGachaPanel->Render(box); }
};

class EventBoxGachaResultScene : public SceneBase {
  DECLARE_COMPONENT(EventBoxGachaResultScene, SceneBase)
  FIELD(itemContainer, Ref<GridLayout>);
  FIELD(iconBase, Ref<EventGachaResultIcon>);
  FIELD(scrollRect, Ref<ScrollView>);
  FIELD(arrowLeft, Ref<Object>);
  FIELD(arrowRight, Ref<Object>);
  FIELD(targetView, Ref<ResetTargetView>);
  FIELD(targetPlace, Ref<Object>);              // beside the list
  FIELD(resourceOwnNumPresenter, Ref<ovo::Component::ResourceOwnNumPresenter>);
  FIELD(repurchaseButton, Ref<Button>);
  FIELD(boxResetButton, Ref<Button>);
  FIELD(eventTopReturner, Ref<EventTopReturner>);
  RECORD_END

protected:
  Task<> LoadAsync() override;
  // Not awaited: the scene is entered at once and the popups follow by themselves.
  void OnEntered() override { Forget(RevealAsync(param)); }
  std::optional<std::string> bgmByName() const override { return param->Box.BgmName; }
  bool hasCover() const override { return true; }

private:
  void MakeIcons();
  Task<> ResetAsync();
  static Task<> RepurchaseAsync(EventBoxModel box);
  static Task<> RevealAsync(std::shared_ptr<EventBoxResultLoadParameter> param);
  // Shared with the running reveal, so either may end first.
  std::shared_ptr<EventBoxResultLoadParameter> param;
};

}
