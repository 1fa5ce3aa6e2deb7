#pragma once
// The buttons that draw. Each kind of gacha has its own; they glide in from the right, the last one first.
#include "GachaModel.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Sounds.h"
#include "ui/skin/Entrance.h"
#include "ui/skin/Theme.h"

namespace ovo::Gacha {

class GachaDrawButtonView : public Engine::Component {
  DECLARE_COMPONENT(GachaDrawButtonView, Engine::Component)
  FIELD(button, Ref<Button>);
  FIELD(label, Ref<Text>);
  FIELD(price, Ref<Object>);
  FIELD(resourceIcon, Ref<RawImage>);
  FIELD(resourceNum, Ref<Text>);
  FIELD(balloon, Ref<RawImage>);
  FIELD(bonuses, Ref<Object>);                  // seen and heard when it draws with all of them
  FIELD(theme, Ref<Theme>);
  FIELD(colors, std::vector<Color>);            // by GachaButtonType
  FIELD(entrance, Ref<Entrance>);
  RECORD_END
public:
  static constexpr float LargeButtonWidth = 308;
  static constexpr Vec2 IconSize{26, 26};
  void Render(const GachaDrawButtonModel& model, bool canDrawTime);
  void Render(std::string_view text, bool isEnabled);          // one without a price
  void Enter(float delay);
  bool IsOpen() const { return button->IsInteractable(); }
  void StandOut();
  void ShowAllBonuses();
  Stream<> OnClick() { return button->Clicked(); }

private:
  Task<> ShowPicturesAsync(RewardData resource, std::string addition);
};

class GachaDrawButtonsView : public Engine::Component {
  DECLARE_COMPONENT(GachaDrawButtonsView, Engine::Component)
  FIELD(drawButton, Ref<GachaDrawButtonView>);
  FIELD(nextDraw, Ref<Object>);                 // when the gacha rests
  FIELD(nextDrawText, Ref<Text>);
  RECORD_END
public:
  struct Order {
    GachaProductModel Product;
    int32_t DrawNum;
  };
  Subject<Order> OnTapDraw;
  Subject<std::vector<GachaProductModel>> OnTapTicket;
  Subject<> OnTapRoulette;                      // to see the wheel
  void Render(const GachaModel& gacha);
  void OnDestroy() override;

private:
  GachaDrawButtonView& Add();
  GachaDrawButtonView& AddDraw(const GachaDrawButtonModel& model, bool canDrawTime = true);
  void AddMost(const GachaProductModel& product, int32_t label, int32_t drawNum);
  void AddTickets(const std::vector<GachaProductModel>& tickets, bool canDrawTime = true);
  void Render(const NormalGachaModel& model);
  void Render(const CardSelectGachaModel& model);
  void Render(const RouletteGachaModel& model);
  void Render(const UpToMaxTimesGachaModel& model);
  std::vector<Ref<GachaDrawButtonView>> shown;
  bool isFirst = true;
};

}
