#pragma once
// The buttons of the home screen and what is new behind each.
#include "HomeModel.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "ui/widgets/TweenAnimators.h"

// A mark, or a number in a bubble.
class NotifyBadgeIcon : public Component {
  DECLARE_COMPONENT(NotifyBadgeIcon, Component)
  FIELD(notifyMarkObject, OptionalRef<Object>);
  FIELD(amountObject, OptionalRef<Object>);
  FIELD(amountText, OptionalRef<Text>);
  RECORD_END
public:
  void RenderMark(bool isShow) {
    if (notifyMarkObject) notifyMarkObject->SetActive(isShow);
  }
  void RenderAmount(int32_t amount);
  void OnCreate() override;
};

// How many draws are free today, or that one is worth a look.
class GachaBadge : public Component {
  DECLARE_COMPONENT(GachaBadge, Component)
  FIELD(badges, std::vector<Ref<Object>>);      // by GachaBadgeType, from Free on
  FIELD(badgeText, Ref<Text>);
  RECORD_END
public:
  void Initialize(const GachaBadgeModel& model);
};

// A picture that the server chose.
class EpisodeBadge : public Component {
  DECLARE_COMPONENT(EpisodeBadge, Component)
  FIELD(image, Ref<RawImage>);
  FIELD(hoverTween, Ref<ovo::Component::Animation::TweenHovererLegacy>);
  FIELD(glitter, Ref<Object>);
  RECORD_END
public:
  enum class Style { None, Hover, Glitter };
  Task<> InitializeAsync(EpisodeBadgeModel model);
};

class HomeMenuButtonView : public Component {
  DECLARE_COMPONENT(HomeMenuButtonView, Component)
  FIELD(button, Ref<Button>);
  FIELD(notifyBadgeIcon, OptionalRef<NotifyBadgeIcon>);
  FIELD(notifyObj, OptionalRef<Object>);        // says only that there is something
  RECORD_END
public:
  void Render(const NotifyBadgeModel* badge);   // none: there is nothing new
  Stream<> OnClick();
};

class HomeLowerMenuPresenter : public Component {
  DECLARE_COMPONENT(HomeLowerMenuPresenter, Component)
public:
  FIELD(idolButtonView, Ref<HomeMenuButtonView>);
  FIELD(episodeButtonView, Ref<HomeMenuButtonView>);
  FIELD(shopButtonView, Ref<HomeMenuButtonView>);
  FIELD(gachaButtonView, Ref<HomeMenuButtonView>);
  FIELD(liveStageButtonView, Ref<HomeMenuButtonView>);
private:
  FIELD(gachaBadge, Ref<GachaBadge>);
  FIELD(episodeBadge, Ref<EpisodeBadge>);
  RECORD_END
public:
  Task<> InitializeAsync(const ovo::Home::HomeModel& model);
};

class HomeSideMenuPresenter : public Component {
  DECLARE_COMPONENT(HomeSideMenuPresenter, Component)
public:
  FIELD(infoButtonView, Ref<HomeMenuButtonView>);
  FIELD(presentButtonView, Ref<HomeMenuButtonView>);
  FIELD(missionButtonView, Ref<HomeMenuButtonView>);
private:
  FIELD(presentBoxFullObject, Ref<Object>);
  RECORD_END
public:
  void Initialize(const ovo::Home::HomeModel& model);
};

class HomeUpperMenuPresenter : public Component {
  DECLARE_COMPONENT(HomeUpperMenuPresenter, Component)
public:
  FIELD(customizeButtonView, Ref<HomeMenuButtonView>);
  FIELD(uiDisplayOffButtonView, Ref<HomeMenuButtonView>);
  FIELD(uiDisplayOnButton, Ref<Button>);
private:
  FIELD(subPopupButtonView, Ref<HomeMenuButtonView>);
  RECORD_END
public:
  static bool IsShowNotifyMark(const ovo::Home::HomeModel& model);       // something is new in the menu behind the button
  void Initialize(const ovo::Home::HomeModel& model);
  Stream<> OnShowUpdateInfo() { return onShowUpdateInfo; }
  Stream<> OnUpdateUserStatus() { return onUpdateUserStatus; }

private:
  void RenderMark(const ovo::Home::HomeModel& model);
  Task<> ShowSubMenuPopupAsync(std::shared_ptr<ovo::Home::HomeModel> model);
  Subject<> onShowUpdateInfo, onUpdateUserStatus;
};
