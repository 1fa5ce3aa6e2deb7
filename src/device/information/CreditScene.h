/*
 * Declares the two halves of the credits: the scene loads the text and fades the pictures, and the
 * scroller moves the names and gives way to a finger. The scene starts the scroller when its
 * opening tween is over.
 */
#pragma once
// Who made the game: names that rise over pictures that come and go. The player may push the names along.
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/ScrollView.h"
#include "foundation/SceneBase.h"
#include "ui/widgets/FrameTween.h"
#include <deque>

class CreditScroller : public Component, public IPointerDown, public IPointerUp, public IDragHandler {
  DECLARE_COMPONENT(CreditScroller, Component)
  FIELD(target, Ref<Object>);
  FIELD(textArea, Ref<Object>);
  FIELD(scrollRect, Ref<ScrollView>);
  RECORD_END
public:
  // Speed is the time one step takes, so a smaller value is faster: 1 unit in 0.01 seconds makes
  // 100 a second.
  static constexpr float Speed = 0.01f, MoveDelta = 1, ElasticBorder = 10;        // seconds and units of a step
  void StartSilde();
  void OnPointerDown(const PointerEvent&) override;
  void OnPointerUp(const PointerEvent&) override { moving = SettleAsync(); }
  void OnDragEnd(const PointerEvent&) override { moving = SettleAsync(); }

private:
  Task<> SlideAsync();
  Task<> SettleAsync();
  // The target's height before the text was added to it; what it has beyond this is the way to
  // slide.
  float defaultSizeY = 0;
  // Either the slide or the wait for a push to settle; a new one takes the place of the old, so
  // two never move the names at once.
  Task<> moving;
};

class CreditScene : public SceneBase {
  DECLARE_COMPONENT(CreditScene, SceneBase)
  FIELD(images, std::vector<Ref<RawImage>>);
  FIELD(creditText, Ref<Text>);
  FIELD(creditScroller, Ref<CreditScroller>);
  FIELD(creditTween, Ref<ovo::tween::Tween>);
  FIELD(backButton, Ref<Button>);
  RECORD_END
public:
  static constexpr float StandardAspectFontSize = 23, FadeDuration = 1, WaitTime = 4;
  void OnStart() override;

protected:
  BgmID bgm() const override { return BgmID::Credit; }

private:
  Task<> ShowPicturesAsync();
  // A ring: the front is shown next and then goes to the back.
  std::deque<TextureRef> textures;
};
