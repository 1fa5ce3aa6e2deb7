#pragma once
// What moves in the game: menus, texts, motions, announcements. ./play --scene SampleWidgets
#include "ui/widgets/AnimationUtility.h"
#include "ui/widgets/ClearMessage.h"
#include "ui/widgets/FrameTween.h"
#include "ui/widgets/HighlightButton.h"
#include "ui/widgets/HyphenationJpn.h"
#include "ui/widgets/ImageString.h"
#include "ui/widgets/LockedButton.h"
#include "ui/widgets/LoopTexts.h"
#include "ui/widgets/Panels.h"
#include "ui/widgets/SelectionTabs.h"
#include "ui/widgets/SpecialTexts.h"
#include "ui/widgets/TabListMenu.h"

class SampleWidgets : public Component, public ITabListManager {
  COMPONENT(SampleWidgets, Component)
  FIELD(menu, Ref<TabListMenu>);
  FIELD(pages, std::vector<Ref<Object>>);
  RECORD_END
public:
  void OnStart() override;
  void Activate(TabListMenuNode& node) override;
};

class SampleTouches : public Component {
  COMPONENT(SampleTouches, Component)
  FIELD(field, Ref<ButtonWithEvent>);
  FIELD(star, Ref<Object>);                  // jumps to where the field is tapped
  FIELD(lights, Ref<ToggleGroup>);
  FIELD(chosen, Ref<Text>);
  FIELD(hold, Ref<HoldStateButton>);
  FIELD(holdLabel, Ref<Text>);
  FIELD(rows, std::vector<Ref<Object>>);     // of a scenery that one finger moves
  RECORD_END
public:
  void OnStart() override;
};

class SampleTexts : public Component {
  COMPONENT(SampleTexts, Component)
  FIELD(title, Ref<LoopRichText>);
  FIELD(bar, Ref<MessageBar>);
  FIELD(digits, std::vector<Ref<ImageString>>);
  FIELD(paragraph, Ref<HyphenationJpn>);
  FIELD(timer, Ref<ovo::Component::CountDownTimer>);
  RECORD_END
public:
  void OnEnable() override;

private:
  Task<> ShowAsync();
  Task<> showing;
};

class SampleMotions : public Component {
  COMPONENT(SampleMotions, Component)
  FIELD(cards, Ref<TweenAnimationResultPart>);
  FIELD(again, Ref<Button>);
  FIELD(back, Ref<Button>);
  FIELD(gauge, Ref<Slider>);
  FIELD(level, Ref<Text>);
  RECORD_END
public:
  void OnStart() override;

private:
  Task<> FillAsync();
  Task<> filling;
};

class SampleNews : public Component {
  COMPONENT(SampleNews, Component)
  FIELD(ticker, Ref<Button>);
  FIELD(banner, Ref<Button>);
  FIELD(menuButton, Ref<Button>);
  FIELD(slideMenu, Ref<MenuBase>);
  FIELD(warn, Ref<Button>);
  FIELD(alert, Ref<TextAlert>);
  FIELD(cover, Ref<LockedButton>);
  RECORD_END
public:
  void OnStart() override;

private:
  int shown = 0;
};

// Selects whatever is tapped.
class SampleTabs : public Component {
  COMPONENT(SampleTabs, Component)
  FIELD(tabs, Ref<ovo::SingleSelectableTabList>);
  RECORD_END
public:
  void OnStart() override {
    tabs->OnClickedTab().Subscribe(*this, [this](int index) { tabs->Select(index); });
    tabs->Select(0);
  }
};

class SamplePages : public SlidePanel {
  COMPONENT(SamplePages, SlidePanel)
  FIELD(icon, Ref<Component>);
  FIELD(title, Ref<Text>);
  FIELD(text, Ref<Text>);
  RECORD_END
public:
  void OnStart() override { SetData(0); }
  void SetData(int index) override { SlidePanel::SetData((index + 4) % 4); }

protected:
  Task<> loadAsync() override;
};
