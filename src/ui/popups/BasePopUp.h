#pragma once
// Older; new popups derive from PopupBase. These slide in from below and tell when they have been shown and closed:
//
//   auto popup = co_await CoinDetailPopup::CreateInstanceFromTemplateRootComponentAsync(PopUpAlphaType::Dark);
//   popup->OnClose.Add([] { ShowNextReward(); });
//   popup->Show();
//
// Touches are blocked from the creation until the popup has been shown, and while it leaves.
#include "PopupCreator.h"
#include "foundation/text/MessageManager.h"
#include "ui/widgets/UnitButton.h"
#include "engine/anim/Tween.h"
#include "engine/scene/text/Text.h"

ENUMERATION(PopupButtonType, int32_t, OK = 0, Decide = 1, Change = 2, Cancel = 3)

// What all of them share: the dimmed background, the movements, and that everything held is given back once, whichever
// way the popup goes.
class SlidingPopup : public Component {
  ABSTRACT_COMPONENT(SlidingPopup, Component)
  RECORD_END
public:
  static constexpr float FadeTime = PopupBaseModel::FadeTime, FadeAlphaLight = PopupBaseModel::FadeAlphaLight,
                         FadeAlphaDark = PopupBaseModel::FadeAlphaDark, HideY = -640;

  EventList<> OnShow;
  EventList<> OnClose;                           // once for each close, then its listeners are gone

  void ShowImmediately(bool isHideImmediately);
  virtual void Hide();
  void HideImmediately();
  void DisableBackgroundTap(bool isDeleteCloseButton = false);
  void OnDestroy() override;

protected:
  float FadeAlpha() const { return alphaType == PopUpAlphaType::Dark ? FadeAlphaDark : FadeAlphaLight; }
  virtual void initialize() {}
  virtual void fade(float from, float to);       // of the background
  void SlideIn(Vec3 place);                      // nothing while it is on its way there or out
  Task<> WaitShownAsync();
  // Runs when the popup has closed and everybody has been told, while it can still be read.
  void AfterClose(std::function<void()> action) { closeActions.push_back(std::move(action)); }
  Task<> WaitClosedAsync(CancelToken token = {});

  Object& FindChild(std::string_view name) const;
  template<class C> C& getChild(std::string_view name) const {
    if (auto found = FindChild(name).Get<C>()) return *found;
    throw std::logic_error(std::string(name) + " of " + main->name + " is not what it should be");
  }
  void setCloseButton(bool isHideImmediately);
  Button& setOKButton();
  void setLiveStageCloseButton();
  void setUnderAdvOrder();                       // the whole popup lies below the story player
  void releaseShowBlock() { showBlock.reset(); } // it takes touches before it stands

  Ref<Graphic> backgroundImage;
  Ref<Button> backgroundButton;
  Ref<Object> main;                              // the panel that moves
  Ref<Object> rootObject;
  PopUpAlphaType alphaType = PopUpAlphaType::Dark;
  bool destroyOnHide = true;
  bool isHiding = false;

  // Base and panel on their way into the world; their end takes them back.
  struct Making {
    explicit Making(const std::string& templateName, std::string_view name);
    ~Making() {
      if (root) root->Destroy();
    }
    Making(const Making&) = delete;
    InputBlock block;
    Ref<Object> root, main;
  };
  void Begin(Making& making, PopUpAlphaType alphaType);

private:
  enum class State { Created, Showing, Shown, Hiding, Closed };
  void FinishShow();
  void TellClosed();
  void TellWaiting();
  Task<> EndAsync();
  [[nodiscard]] Subscription HideOnTap(Button& button, bool immediately);

  State state = State::Created;
  Vec3 place;
  Tween movement;
  Subscription backgroundTap;
  std::optional<InputBlock> showBlock;
  std::vector<InputBlock> hideBlocks;
  std::vector<TaskSource<>> showWaits;
  std::vector<std::function<void()>> closeActions;
  bool isOnBackKey = false;
};

template<class T> class BasePopUp : public SlidingPopup {
  ABSTRACT_COMPONENT(BasePopUp, SlidingPopup)
  RECORD_END
public:
  // The component is added to the base, or stands already on the root of the popup's own template.
  static Task<Ref<T>> CreateInstanceAsync(PopUpAlphaType alphaType = PopUpAlphaType::Dark) { return createInstanceAsync(false, alphaType); }
  static Task<Ref<T>> CreateInstanceFromTemplateRootComponentAsync(PopUpAlphaType alphaType = PopUpAlphaType::Dark) {
    return createInstanceAsync(true, alphaType);
  }
  static void CreateInstance(std::function<void(T&)> callback, PopUpAlphaType alphaType = PopUpAlphaType::Dark) {
    Forget(CallWhenCreated(CreateInstanceAsync(alphaType), std::move(callback)));
  }
  static void CreateInstanceFromTemplateRootComponent(std::function<void(T&)> callback, PopUpAlphaType alphaType = PopUpAlphaType::Dark) {
    Forget(CallWhenCreated(CreateInstanceFromTemplateRootComponentAsync(alphaType), std::move(callback)));
  }

  virtual void Show(float x, float y, float z) { SlideIn({x, y, z}); }
  virtual void Show() { Show(0, 0, 0); }
  Task<> ShowAsync() {
    Show();
    co_await WaitShownAsync();
  }
  // Shows only the buttons named here; true when the popup was closed with one of the first ones.
  Task<bool> ShowAsync(std::vector<PopupButtonType> truthyTypes, std::vector<PopupButtonType> falsyTypes, CancelToken token = {}) {
    auto chosen = std::make_shared<std::optional<PopupButtonType>>();
    for (auto type : getExistButtonTypes()) {
      auto found = this->main->FindBelow(NameOf(type));
      auto button = found ? found->template Get<Button>() : nullptr;
      if (!button) continue;
      button->Clicked().Subscribe(*this, [this, chosen, type] {
        *chosen = type;
        this->Hide();
      });
      found->SetActive(IsAmong(truthyTypes, type) || IsAmong(falsyTypes, type));
    }
    this->setCloseButton(false);
    Show();
    co_await this->WaitClosedAsync(token);
    co_return *chosen&& IsAmong(truthyTypes, **chosen);
  }
  Task<> WaitHidePopupAsync(CancelToken token = {}) { return WaitClosedAsync(std::move(token)); }

protected:
  virtual std::vector<PopupButtonType> getExistButtonTypes() const { return {}; }
  virtual Task<> initializeAsync() { return {}; }

private:
  static bool IsAmong(const std::vector<PopupButtonType>& types, PopupButtonType type) {
    return std::ranges::find(types, type) != types.end();
  }
  static Task<Ref<T>> createInstanceAsync(bool fromTemplateRoot, PopUpAlphaType alphaType) {
    Making making(PopupTemplateName<T>(), T::ThisType().name);
    Ref<T> popup = fromTemplateRoot ? making.main->template Get<T>() : making.root->template Add<T>();
    if (!popup) throw LayoutError(PopupTemplateName<T>() + " has no " + making.main->name);
    BasePopUp& base = *popup;
    base.Begin(making, alphaType);
    base.initialize();
    co_await base.initializeAsync();
    making.root = nullptr;
    co_return popup;
  }
  static Task<> CallWhenCreated(Task<Ref<T>> creation, std::function<void(T&)> callback) {
    auto popup = co_await creation;
    if (callback) callback(*popup);
  }
};

// With a title.
template<class T> class FlatPopup : public BasePopUp<T> {
  ABSTRACT_COMPONENT(FlatPopup, BasePopUp<T>)
  RECORD_END
public:
  void UpdateTitle(std::string_view title) { this->template getChild<Text>("Title").SetText(title); }
  void UpdateTitle(MessageID messageId) { UpdateTitle(MessageManager::GetMessage(messageId)); }
};

// The same for whoever awaits: create, fill, await ShowAsync, await WaitHidePopupAsync.
template<class T> class AsyncPopupBase : public SlidingPopup {
  ABSTRACT_COMPONENT(AsyncPopupBase, SlidingPopup)
  RECORD_END
public:
  static Task<Ref<T>> CreateInstanceFromTemplateRootComponentAsync(PopUpAlphaType alphaType = PopUpAlphaType::Dark) {
    Making making(PopupTemplateName<T>(), T::ThisType().name);
    Ref<T> popup = making.main->template Get<T>();
    if (!popup) throw LayoutError(PopupTemplateName<T>() + " has no " + making.main->name);
    AsyncPopupBase& base = *popup;
    base.Begin(making, alphaType);
    base.initialize();
    making.root = nullptr;
    co_return popup;
  }
  virtual Task<> ShowAsync() {
    SlideIn({});
    return WaitShownAsync();
  }

protected:
  // Stands still together with the game.
  void fade(float from, float to) override {
    backgroundImage->SetAlpha(from);
    Tween::Alpha(*backgroundImage, to, FadeTime);
  }
};

// A close answers the latest wait; the popup itself may do so before. Waits that were replaced end quietly.
template<class T> class AwaitablePopupBase : public AsyncPopupBase<T> {
  ABSTRACT_COMPONENT(AwaitablePopupBase, AsyncPopupBase<T>)
  RECORD_END
public:
  Task<> WaitHidePopupAsync() {
    this->AfterClose([this] { source.Set(); });
    return WaitInPopupTaskAsync();
  }
  Task<> WaitInPopupTaskAsync() {
    source.Cancel();
    source = {};
    co_await source;
  }

protected:
  TaskSource<> source;
};

template<class T, class U> class GetValuePopupBase : public AsyncPopupBase<T> {
  ABSTRACT_COMPONENT(GetValuePopupBase, AsyncPopupBase<T>)
  RECORD_END
public:
  Task<U> WaitHidePopupAsync() {
    this->AfterClose([this] { source.Set(result); });
    return WaitInPopupTaskAsync();
  }
  Task<U> WaitInPopupTaskAsync() {
    source.Cancel();
    source = {};
    co_return co_await source;
  }

protected:
  TaskSource<U> source;
  U result{};                                    // what the popup's buttons chose before they hide it
};
