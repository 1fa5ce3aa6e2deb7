#pragma once
// Popups that are awaited. One that answers:
//
//   class NamePopup : public ValuePopupBase<NamePopup, std::string> {        // its template: Popup/Name
//     COMPONENT(NamePopup, ValuePopupBase<NamePopup, std::string>)
//     FIELD(ok, Ref<Button>);
//     RECORD_END
//     void initialize() override {
//       ok->Clicked().Subscribe(*this, [this] { setResultValue("…"); });
//     }
//   };
//
//   <NamePopup ok="OK" closeButtons="Cancel,CloseButton"/>
//
//   auto popup = co_await PopupCreator::CreatePopupAsync<NamePopup>();
//   auto name = co_await popup->ShowAndWaitHidePopupAsync();
//
// Its close buttons, a tap beside it and the back key answer with the popup's cancelValue. A popup whose scene goes ends the
// flow that waits for it.
#include "PopupBaseView.h"
#include "engine/scene/ui/Button.h"

// A popup in its frame.
class FramedPopup : public Component {
  ABSTRACT_COMPONENT(FramedPopup, Component)
protected:
  FIELD(closeButtons, std::vector<Ref<Button>>);   // do what a tap beside the popup does
  RECORD_END
public:
  void InitializePopupBaseView(std::optional<PopupBaseModel> model, PopupBaseView& view);

protected:
  virtual PopupBaseModel createPopupBaseModel() const { return {}; }
  virtual void onTapBackground() = 0;
  // Takes the popup away when the task that has it ends, unless it has been let go.
  struct FrameEnd {
    Ref<PopupBaseView> frame;
    ~FrameEnd() {
      if (frame) frame->Host().Destroy();
    }
  };
  Task<> HideAndDestroyAsync();
  PopupBaseModel baseModel;
  Ref<PopupBaseView> baseView;
};

// One that answers nothing.
template<class T> class PopupBase : public FramedPopup {
  ABSTRACT_COMPONENT(PopupBase, FramedPopup)
  RECORD_END
public:
  virtual Task<> ShowAsync() { return baseView->ShowAsync(baseModel); }
  // Once, however many want it gone; each of them waits until it is.
  virtual Task<> HideAsync() {
    if (!std::exchange(isHiding, true)) {
      co_await HideAndDestroyAsync();
      hidden.Set();
    } else co_await hidden;
  }
  Task<> WaitHidePopupAsync() { co_await hidden; }
  Task<> ShowAndWaitHidePopupAsync() {
    co_await ShowAsync();
    co_await hidden;
  }

protected:
  void onTapBackground() override { Forget(HideAsync()); }

private:
  TaskSource<> hidden;
  bool isHiding = false;
};

template<class TPopup, class TValue> class ValuePopupBase : public FramedPopup {
  ABSTRACT_COMPONENT(ValuePopupBase, FramedPopup)
  RECORD_END
public:
  using Value = TValue;
  // Without waiting for the hide the answer comes while the popup still slides out.
  Task<TValue> ShowAndWaitHidePopupAsync(bool isWaitHideAnimation = true) {
    if (!std::exchange(initialized, true)) initialize();
    FrameEnd end{baseView};                        // without its asker nobody else would ever close it
    co_await showAsync();
    TValue value = co_await waitAndHidePopupAsync(isWaitHideAnimation);
    end.frame = nullptr;                           // it may still be sliding out
    co_return value;
  }
  void Hide() { setResultValue(cancelValue()); }

protected:
  virtual TValue cancelValue() const { return {}; }
  virtual void initialize() {}                     // once, before it is first shown
  virtual Task<> showAsync() { return baseView->ShowAsync(baseModel); }
  virtual Task<TValue> waitAndHidePopupAsync(bool isWaitHideAnimation) {
    TaskSource<TValue> answer;
    source = answer;
    TValue value = co_await answer;
    source.reset();
    if (isWaitHideAnimation) co_await HideAndDestroyAsync();
    else Forget(HideAndDestroyAsync());
    co_return value;
  }
  void onTapBackground() override { setResultValue(cancelValue()); }
  // The first answer counts, and only while the popup waits for one.
  void setResultValue(TValue value) {
    if (auto waiting = source) waiting->Set(std::move(value));
  }

private:
  std::optional<TaskSource<TValue>> source;
  bool initialized = false;
};

// Yes; or no, by its close buttons.
template<class TPopup> class BooleanPopupBase : public ValuePopupBase<TPopup, bool> {
  ABSTRACT_COMPONENT(BooleanPopupBase, ValuePopupBase<TPopup, bool>)
protected:
  FIELD(truthyButtons, std::vector<Ref<Button>>);
  RECORD_END
  void initialize() override {
    for (auto& button : truthyButtons) button->Clicked().Subscribe(*this, [this] { this->setResultValue(true); });
  }
};
