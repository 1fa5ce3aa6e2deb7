#pragma once
// What follows a lesson, over the whole screen. Its sprite animation is the clock: frames, thirty to the second.
//
//   co_await PlayAnimationAsync<GroupLessonAnimator>(*this, before, after, partners);
//
// A tap or the back key passes over how it begins; once the result is there, it leads away. What was passed over has happened.
#include "LessonPresenter.h"
#include "cards/detail/GrowthViews.h"
#include "engine/anim/SpriteAnimation.h"
#include "engine/anim/Tween.h"
#include "engine/scene/Layout.h"
#include "foundation/InputBlocker.h"
#include "player/RewardIcon.h"

namespace Lessons {

class LessonAnimation : public Component {
  ABSTRACT_COMPONENT(LessonAnimation, Component)
  FIELD(background, Ref<RawImage>);
protected:
  FIELD(touch, Ref<Button>);
  FIELD(basic, Ref<SpriteAnimation>);
  FIELD(beginning, int) = 0;                    // a tap before this frame leads to it
  FIELD(result, int) = 0;                       // one after this frame leads away
  RECORD_END
public:
  void OnCreate() override;
  void OnUpdate() override;
  void OnDestroy() override;

protected:
  void At(int frame, std::function<void()> action);            // later ones with the same frame come later
  Task<> RunAsync();                            // from the first frame until it is closed
  void Close() { closed.Set(); }
  // What a tap that leads past it has to bring to its end.
  virtual void OnSkip() {}
  static Task<TextureRef> LoadCardAsync(int64_t cardId);

private:
  void Tap();
  struct Step {
    int frame;
    std::function<void()> action;
  };
  std::vector<Step> steps;
  bool started = false;
  TaskSource<> closed;
};

struct ShownAnimation {
  Ref<Object> object;
  ~ShownAnimation() {
    if (object) object->Destroy();
  }
};
// Over the scene of whoever plays it.
template<class T, class... Arguments> Task<> PlayAnimationAsync(Component& player, Arguments... arguments) {
  auto animation = Layouts::Create<T>("LessonAnimation/" + std::string(FieldAccess::Name<T>()), &player.Host().Root());
  ShownAnimation shown{&animation->Host()};
  co_await animation->PlayAsync(std::move(arguments)...);
}

// ---- the card is fed: they fly to her one after the other, then she shows what has become of her

class FeedingAnimation : public LessonAnimation {
  ABSTRACT_COMPONENT(FeedingAnimation, LessonAnimation)
  FIELD(pieceBase, Ref<SpriteAnimation>);
  FIELD(flash, Ref<Graphic>);
  FIELD(panel, Ref<Object>);
  FIELD(risen, Ref<Object>);                    // the great letters
  FIELD(light, Ref<Object>);                    // behind her
  RECORD_END
public:
  static constexpr size_t PartnerMaxNum = 30;                       // shown at most

protected:
  Task<> PlayFeedingAsync(int64_t cardId, std::vector<int64_t> partners, SE riseSound, std::optional<int> riseFrame);
  virtual void OnArriving(float seconds) {}     // the first of them reaches her, the last one after so long

private:
  static constexpr int Aside = 152, Panel = 170;
  Task<> MakePiecesAsync(std::vector<int64_t> partners);
};

class GroupLessonAnimator : public FeedingAnimation {
  DECLARE_COMPONENT(GroupLessonAnimator, FeedingAnimation)
  FIELD(levelText, Ref<Text>);
  FIELD(gauge, Ref<ovo::Component::Gauge>);
  FIELD(lv, Ref<ChangeView>);
  FIELD(exp, Ref<ChangeView>);
  FIELD(hp, Ref<ChangeView>);
  FIELD(atk, Ref<ChangeView>);
  RECORD_END
public:
  Task<> PlayAsync(CardRef before, CardRef after, std::vector<int64_t> partners);

protected:
  void OnArriving(float seconds) override;
  void OnSkip() override { filling.Complete(); }

private:
  void Fill(float levels);
  Tween filling;
  float from = 0, to = 0;                       // levels, with how far it is to the next one
  float lastLevel = 0;                          // the highest one has a full bar
  float shownLevel = 0;
  double quietUntil = 0;                        // each level is heard, but not a hundred in a second
};

class IdolSparkleLessonAnimator : public FeedingAnimation {
  DECLARE_COMPONENT(IdolSparkleLessonAnimator, FeedingAnimation)
  FIELD(levelText, Ref<Text>);
  FIELD(levelCap, Ref<ChangeView>);
  FIELD(sparkleInfoView, Ref<ovo::Idol::SparkleInfoView>);
  RECORD_END
public:
  Task<> PlayAsync(CardRef before, CardRef after, std::vector<int64_t> partners);
};

// ---- she becomes another one

class SpecialLessonAnimator : public LessonAnimation {
  DECLARE_COMPONENT(SpecialLessonAnimator, LessonAnimation)
  RECORD_END
public:
  Task<> PlayAsync(const CardMaster* before, const CardMaster* after);
};

// ---- her potential grows

class ItemProduceLessonAnimator : public LessonAnimation {
  DECLARE_COMPONENT(ItemProduceLessonAnimator, LessonAnimation)
  FIELD(gaugeViews, std::vector<Ref<ovo::Idol::PotentialGaugeView>>);
  FIELD(lights, std::vector<Ref<Object>>);      // over those that are full now
  FIELD(itemIcon, Ref<RewardIcon>);             // flies to her
  FIELD(balloon, Ref<Object>);
  FIELD(commentText, Ref<Text>);
  RECORD_END
public:
  // The gauges with what they have gained.
  Task<> PlayAsync(CardRef card, std::vector<ovo::Idol::PotentialGaugeModel> gauges, int64_t itemId);

private:
  static constexpr int Appear = 12, Give = 30, Grow = 50, Finish = 95;
  void ShowGrowth(float part);
  std::string Comment() const;
  std::vector<ovo::Idol::PotentialGaugeModel> gauges;
  CardRef card;
};

}
