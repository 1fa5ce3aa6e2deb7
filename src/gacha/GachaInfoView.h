/*
 * Declares the components that show the details of one gacha. GachaInfoView is given a whole
 * shared model and holds the step-up and partition views as fields, while GachaChancePanel stands
 * apart and needs only an optional end time. Taps leave as streams of the buttons themselves.
 * Loading pictures and counting down are tasks kept in members of their component.
 */
#pragma once
// What the gacha screen tells of the chosen gacha: who invites, until when, which step, and whether a chance is running.
#include "GachaModel.h"
#include "engine/anim/Tween.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Timers.h"

namespace ovo::Gacha {

class GachaStepUpInfoView : public Engine::Component {
  DECLARE_COMPONENT(GachaStepUpInfoView, Engine::Component)
  FIELD(stepDetailButton, Ref<Button>);
  FIELD(stepLabel, Ref<Text>);
  FIELD(description, Ref<Text>);
  FIELD(stepBaseImage, Ref<Graphic>);
  FIELD(stepBaseColors, std::vector<Color>);
  RECORD_END
public:
  static constexpr Color OtherColor{0, 1, 1, 1};
  void Render(const GachaStepInfoModel& model);
  Stream<> OnTapStepDetail() { return stepDetailButton->Clicked(); }
};

class GachaPartitionInfoView : public Engine::Component {
  DECLARE_COMPONENT(GachaPartitionInfoView, Engine::Component)
  FIELD(currentStepLabel, Ref<Text>);
  FIELD(headerLabel, Ref<Text>);
  FIELD(description, Ref<Text>);
  RECORD_END
public:
  // By pointer, where the step view takes a reference: the partition info of a normal gacha is
  // optional, whereas a step model is always there and says None when it has no steps.
  void Render(const GachaPartitionInfoModel* model);
};

// Slides in when the screen opens, and away when the time is up.
class GachaChancePanel : public Engine::Component {
  DECLARE_COMPONENT(GachaChancePanel, Engine::Component)
  FIELD(timeRemainText, Ref<Text>);
  RECORD_END
public:
  void SetData(std::optional<int64_t> chanceEndTime, bool useAnimation);

private:
  static constexpr float MoveToDistance = 100, MoveToDuration = 0.2f, MoveToDelay = 0.5f;
  // Takes a length in seconds, unlike SetData, which is given a point in time.
  Task<> CountDownAsync(int64_t seconds);
  void Move(float from, float to, float delay);
  Task<> counting;
  Tween moving;
};

class GachaInfoView : public Engine::Component {
  DECLARE_COMPONENT(GachaInfoView, Engine::Component)
  FIELD(logoImage, Ref<RawImage>);
  FIELD(characterImage, Ref<RawImage>);
  FIELD(subInfoImage, Ref<RawImage>);
  FIELD(endTime, Ref<Text>);
  FIELD(endTimeParent, Ref<Object>);
  FIELD(description, Ref<Text>);
  FIELD(detailAndPickupParent, Ref<Object>);
  FIELD(detailButton, Ref<Button>);
  FIELD(pickupIdolButton, Ref<Button>);
  FIELD(stepUpInfoView, Ref<GachaStepUpInfoView>);
  FIELD(partitionInfoView, Ref<GachaPartitionInfoView>);
  RECORD_END
public:
  // Asked for another gacha while pictures load, it shows that one.
  void Render(GachaModelRef gacha);
  Stream<> OnTapDetail() { return detailButton->Clicked(); }
  Stream<> OnTapPickupIdol() { return pickupIdolButton->Clicked(); }
  // Goes through the nested view, so both that view and its button must be bound before anyone
  // asks for the stream.
  Stream<> OnTapStepDetail() { return stepUpInfoView->OnTapStepDetail(); }

private:
  // Holds its own share of the gacha, which therefore stays alive while the load waits.
  Task<> ShowPicturesAsync(GachaModelRef gacha);
  Task<> pictures;
};

}
