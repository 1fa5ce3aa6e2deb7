#pragma once
// Who made all this: names roll by over pictures of the idols' days.
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/ScrollView.h"
#include "foundation/SceneBase.h"
#include "ui/widgets/FrameTween.h"
#include <deque>

// Rolls by itself, until a finger takes it; then on from wherever it was let go.
class CreditScroller : public Component, public IPointerDown, public IPointerUp, public IDragHandler {
  DECLARE_COMPONENT(CreditScroller, Component)
  FIELD(target, Ref<Object>);
  FIELD(textArea, Ref<Object>);
  FIELD(scrollRect, Ref<ScrollView>);
  RECORD_END
public:
  static constexpr float Speed = 0.01f, MoveDelta = 1;         // so many units in so many seconds
  static constexpr float ElasticBorder = 10;                   // a throw that loses less speed than this has come to rest
  void StartSilde();
  void OnPointerDown(const PointerEvent&) override;
  void OnPointerUp(const PointerEvent&) override { Settle(); }
  void OnDragEnd(const PointerEvent&) override { Settle(); }

private:
  Task<> SlideAsync(int turn);
  Task<> SettleAsync(int turn);
  void Settle() { Forget(SettleAsync(++turn)); }
  float defaultSizeY = 0;
  int turn = 0;                                                // whoever moves the text now; the former one stops
};

class CreditScene : public SceneBase {
  DECLARE_COMPONENT(CreditScene, SceneBase)
  FIELD(images, std::vector<Ref<RawImage>>);                   // two that take turns
  FIELD(creditText, Ref<Text>);
  FIELD(creditScroller, Ref<CreditScroller>);
  FIELD(creditTween, Ref<ovo::tween::Tween>);
  RECORD_END
  Task<> LoadAsync() override;
  BgmID bgm() const override { return BgmID::Credit; }

public:
  static constexpr float StandardAspectFontSize = 23, FadeDuration = 1, WaitTime = 4;

private:
  Task<> ShowSlidesAsync();
  std::deque<TextureRef> textures;
};
