/*
 * Declares the component that plays an episode's opening cards and the banner it uses for a
 * one-line title. Title is driven in two steps, PrepareAsync and then PlayAsync, and keeps the
 * loaded pictures in between. The banner has no step of its own to prepare: ShowAsync sets its
 * text and runs it, and Hide puts it away before another showing.
 */
#pragma once
// The cards at the beginning of an episode: its number and name as pictures or as texts, or one line on a banner.
#include "ComponentBase.h"
#include "engine/anim/Clip.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "ui/widgets/Tweeners.h"

namespace ovo::Adv {

class SubTitleSingleView : public Engine::Component {
  DECLARE_COMPONENT(SubTitleSingleView, Component)
  FIELD(subTitleText, Ref<Text>);
  FIELD(parentObject, Ref<Object>);
  FIELD(effectParentObject, Ref<Object>);        // comes when the banner has opened
  FIELD(rightFrameTween, Ref<TweenerPosition>);
  FIELD(leftFrameTween, Ref<TweenerPosition>);
  FIELD(subTitleSingleTextTween, Ref<TweenerPosition>);
  FIELD(effect1RotationTween, Ref<TweenerRotation>);
  FIELD(effect2RotationTween, Ref<TweenerRotation>);
  FIELD(effect1ScaleExpandTween, Ref<TweenerScale>);
  FIELD(effect2ScaleExpandTween, Ref<TweenerScale>);
  FIELD(effect1ScaleReduceTween, Ref<TweenerScale>);
  FIELD(effect2ScaleReduceTween, Ref<TweenerScale>);
  RECORD_END
public:
  Task<> ShowAsync(std::string title);
  void Hide();

private:
  // Called once for each of the two effects, with that effect's own three tweens.
  Task<> ShineAsync(Ref<TweenerRotation> turn, Ref<TweenerScale> grow, Ref<TweenerScale> shrink);
};

class Title : public ComponentBase {
  DECLARE_COMPONENT(Title, ComponentBase)
  FIELD(episodeNumberImage, Ref<RawImage>);
  FIELD(episodeNameImage, Ref<RawImage>);
  FIELD(titleAnimation, Ref<ClipPlayer>);
  FIELD(episodeNumberText, Ref<Text>);
  FIELD(episodeNameText, Ref<Text>);
  FIELD(subTitleAnimation, Ref<ClipPlayer>);
  FIELD(subTitleSingleView, Ref<SubTitleSingleView>);
  RECORD_END
public:
  static constexpr int DelayedFrameWhenNoVoice = 70;           // whoever hears nothing needs longer
  Task<> PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) override;
  Task<> PlayAsync(const AdvPageJsonModel& page, const AdvOption& option);

private:
  Task<> ShowCardAsync(Ref<ClipPlayer> card);
  // Filled by PrepareAsync when the page has a Title; otherwise they keep the last ones, which
  // PlayAsync then does not touch.
  TextureRef episodeNumberTexture, episodeNameTexture;
};

}
