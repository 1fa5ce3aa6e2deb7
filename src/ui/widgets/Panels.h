#pragma once
// Menus and panels that come and go: sliding up over the screen, opening in height, moving along an axis, page by page.
#include "Tweeners.h"
#include "foundation/Buttons.h"
#include "foundation/InputBlocker.h"
#include "foundation/ScreenUtility.h"

// Slides up over a dimmed screen. A tap beside it, its close button and the back key close it.
class MenuBase : public Component {
  DECLARE_COMPONENT(MenuBase, Component)
protected:
  FIELD(outside, Ref<Button>);
  FIELD(close, Ref<Button>);
  FIELD(fadeAlpha, float) = 0.2f;
  RECORD_END
public:
  static constexpr float MoveTime = 0.3f, HideY = -ScreenConst::MaxTabletCanvasSize.y;
  EventList<> OnShow, OnHide, OnShowComplete, OnHideComplete;
  virtual void Show();
  virtual void Hide();
  Task<> ShowAndWaitHideAsync();
  void HideImmediately();
  void DisableBackgroundTap() { outside->SetEnabled(false); }      // the back key still presses it
  void OnStart() override;
  void OnDestroy() override { move.Kill(); }

protected:
  void Fade(float from, float to, std::function<void()> onFinish = {});       // of what lies behind
  InputBlock block{nullptr};                 // the menu's own, so that touches come back even when it goes on the way

private:
  void MoveTo(float y, Ease ease);
  void MoveEnded();
  Tween move;
  bool isHiding = false, isStarted = false;
};

// A section whose content opens and closes.
class AccordionMenu : public Component {
  DECLARE_COMPONENT(AccordionMenu, Component)
protected:
  FIELD(button, Ref<Button>);
  FIELD(content, Ref<Object>);
  FIELD(sizeTween, Ref<TweenerSize>);
  RECORD_END
public:
  bool IsOn() const { return isOn; }
  void OnStart() override;

protected:
  virtual void open() {
    Play(defaultHeight, PreferredHeight());
    isOn = true;
  }
  virtual void close() {
    Play(PreferredHeight(), defaultHeight);
    isOn = false;
  }

private:
  float PreferredHeight() const { return MeasureLayout(*content).preferred.y; }
  void Play(float from, float to);
  float defaultHeight = 0;
  bool isOn = false;
};

// Shows and hides a panel by moving or growing it along one axis.
class PanelDisplayer : public Component {
public:
  MEMBER_ENUMERATION(Direction, int32_t, Horizontal = 0, Vertical = 1)
  DECLARE_COMPONENT(PanelDisplayer, Component)
  FIELD(direction, Direction) = Direction::Horizontal;
  RECORD_END
public:
  bool IsShowed = false;
  virtual void Initialize(Object& target);
  virtual void Initialize() { Initialize(Host()); }

protected:
  void showPanel(float DiffPos, float moveTime, std::function<void()> callback = {});
  void hidePanel(float DiffPos, float moveTime, std::function<void()> callback = {});
  void expandPanel(float diffScale, float expandTime, std::function<void()> callback = {});

private:
  float On(Vec2 value) const { return direction == Direction::Horizontal ? value.x : value.y; }
  void Place(float position);
  void Fade(float opacity) {
    for (auto& renderer : canvasRenderers)
      if (renderer) renderer->SetOpacity(opacity);
  }
  void Move(float from, float to, float time, std::function<void()> callback);
  Ref<Object> target;
  Vec2 targetDefaultPos, targetDefaultScale{1, 1};
  std::vector<Ref<Graphic>> canvasRenderers;
};

// Pages that change by arrows or a swipe; each is loaded while nothing is seen.
class SlidePanel : public Component, public IDragHandler {
  ABSTRACT_COMPONENT(SlidePanel, Component)
protected:
  FIELD(panel, Ref<Object>);
  FIELD(leftArrow, Ref<Button>);
  FIELD(rightArrow, Ref<Button>);
  RECORD_END
public:
  static constexpr float MoveX = 300, MoveTime = 0.2f;
  virtual void SetData(int index);           // whoever needs limits sets them before
  void OnCreate() override;
  void OnDragEnd(const PointerEvent& event) override { SetData(currentIndex + (event.press.x > event.position.x ? 1 : -1)); }

protected:
  virtual Task<> loadAsync() = 0;            // the page of currentIndex
  int startIndex = 0, endIndex = 0, currentIndex = -1;

private:
  Task<> ChangePageAsync(int change);
  Task<> SlideAsync(float side, bool reversed);
  void Show(float x, float opacity);
  std::vector<Ref<Graphic>> renderers;
  Task<> changing;
};
