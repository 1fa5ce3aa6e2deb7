/*
 * Declares the two ways in and the components behind them. BuffRouletteManager is the screen: it
 * holds the board and a BuffRouletteCarousel, whose nodes carry one buff each. The carousel
 * reports back through OnLanded, and the manager's hidden ends the caller's wait.
 */
#pragma once
// The wheel of a roulette gacha. The player sets it going; where it stops, the server has decided.
//
//   co_await BuffRouletteUseCase::PlayAsync(bonusInfo, acquiredBuffId, &Host());      // ends when it has been closed
#include "BuffIcons.h"
#include "engine/anim/ParticleSystem.h"
#include "foundation/Sounds.h"
#include "ui/lists/Carousel.h"

namespace ovo::Gacha {

namespace BuffRouletteUseCase {
Task<> PlayAsync(RouletteBonusInfoModel bonusInfo, int32_t acquiredBuffId, Ref<Object> parent);
Task<> PreviewAsync(RouletteBonusInfoModel bonusInfo, Ref<Object> parent);       // it can only be looked at
}

class BuffRouletteCarouselNode : public CarouselNode {
  DECLARE_COMPONENT(BuffRouletteCarouselNode, CarouselNode)
  FIELD(image, Ref<RawImage>);
  FIELD(body, Ref<Object>);
  RECORD_END
public:
  // Compared with the carousel's target. Several nodes can have the same id, as a short lineup is
  // repeated.
  int32_t BuffId = 0;
  Task<> SetDataAsync(const BuffMaster* buff);
  void SetPositionXFromY(float targetY);        // the wheel bulges where it passes the target
};

class BuffRouletteCarousel : public Carousel {
  DECLARE_COMPONENT(BuffRouletteCarousel, Carousel)
  FIELD(nodeBase, Ref<BuffRouletteCarouselNode>);
  FIELD(number, Ref<Text>);
  FIELD(rouletteInputBlocker, Ref<Object>);
  FIELD(skip, Ref<Button>);
  FIELD(playRoulette, Ref<Button>);
  FIELD(particles, std::vector<Ref<ParticleSystem>>);
  FIELD(specular, Ref<TweenerPosition>);
  FIELD(disc, Ref<Graphic>);                    // turns with what stands on it
  RECORD_END
public:
  static constexpr int minNodeNum = 30;
  // The speed is the way covered in a thirtieth of a second, and also the least at which letting
  // go of a drag starts the roulette.
  static constexpr float RouletteStartSpeed = 70, MoveTargetTime = 0.5f;
  // Without a target it only scrolls.
  Task<> InitializeAsync(std::vector<int32_t> lineup, std::optional<int32_t> targetBuffId);
  // Published when the target has reached the centre, so not at all in a preview.
  Subject<> OnLanded;
  // Brakes with 0.6 instead of 0.99: 70 falls to 42 and then to 25.2, a thirtieth of a second
  // apart.
  void Stop() { Run(BrakeAsync()); }
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;

protected:
  float Inertia() const override { return 0.99f; }
  Vec2 moveFirstOffset() const override { return {0, -3 * NodeHeight()}; }
  std::string PickupSE() const override { return std::string(NameOf(CueName::RoulettePickup)); }
  Task<> inertiaScrollAsync() override { return ScrollAsync(Inertia()); }
  void ChangePickup(CarouselNode& next) override;
  void setPosition(Vec2 position) override;

private:
  // What the layout has set. UpdateEffects scales from these each time, so its factors don't pile
  // up from frame to frame.
  struct ParticleSetting {
    MinMax StartSpeed, EmissionRateOverTime;
  };
  float NodeHeight() const { return nodeBase->Host().SizeDelta().y; }
  // Needs a picked-up node, so it is only for a wheel that has been set up.
  bool IsAtTarget() const { return static_cast<BuffRouletteCarouselNode*>(PickupNode())->BuffId == target; }
  Task<> ScrollAsync(float inertia);
  Task<> BrakeAsync() { return ScrollAsync(0.6f); }
  void StartRoulette();
  Task<> RouletteAsync();
  void PickupTarget();
  void MoveOn(float inertia);
  void UpdateEffects();
  std::optional<int32_t> target;
  // How many buffs there are before the lineup is repeated; the divisor for the number shown.
  int linupBuffNum = 0;
  std::vector<ParticleSetting> defaultSettings;
  float defaultSpecularDuration = 1;
  // Set by the skip button; RouletteAsync looks at it before each step.
  bool isSkipped = false;
};

class BuffRouletteManager : public Engine::Component {
  DECLARE_COMPONENT(BuffRouletteManager, Engine::Component)
  FIELD(carousel, Ref<BuffRouletteCarousel>);
  FIELD(wheel, Ref<Object>);                    // all that belongs to it
  FIELD(horizontalGroupBase, Ref<Object>);
  FIELD(boardIconBase, Ref<BuffIconNode>);
  FIELD(gachaLogo, Ref<RawImage>);
  FIELD(stepNum, Ref<Text>);
  FIELD(tapToNext, Ref<Button>);
  FIELD(overlay, Ref<Button>);
  FIELD(closeButton, Ref<Button>);
  FIELD(targetFrame, Ref<TweenerAlpha>);
  FIELD(targetFrameBG, Ref<Object>);
  FIELD(hideAnimation, Ref<TweenerAlpha>);
  RECORD_END
public:
  static constexpr int MaxIconNumInRow = 4;
  static constexpr float FrameFlashingDuration = 0.25f;
  Task<> InitializeAsync(RouletteBonusInfoModel bonus, std::optional<int32_t> acquiredBuffId);
  Task<> WaitHideAsync() { co_await hidden; }

private:
  void MakeBoard(const RouletteBonusInfoModel& bonus, std::optional<int32_t> acquiredBuffId);
  Task<> PlayGetEffect();
  Task<> HideAsync();
  // Stays null in a preview and for an id without a master; PlayGetEffect then leaves out the
  // show.
  const BuffMaster* master = nullptr;           // what it brings
  // Set by MakeBoard whenever a buff was won, so it is there if master is.
  Ref<BuffIconNode> getBuffIcon;
  TaskSource<> hidden;
  bool isHiding = false;
};

}
