#include "LiveResultPhase.h"
#include "foundation/text/Format.h"

Task<> LiveResultPhasePresenterBase::PlayAsync(bool isAtOnce) {
  source.Renew();
  if (isAtOnce) source.Cancel();
  view->SetAlpha(1);
  SetActiveView(true);
  Reset();
  co_await ShowAsync();
}

Task<> LiveResultPhasePresenterBase::HideAsync() {
  co_await Tween::Alpha(*view, 0, 0.18f);
  SetActiveView(false);
}

Task<> LiveResultPhasePresenterBase::Wait(float seconds) {
  for (float left = seconds; left > 0 && !IsSkipped(); left -= Time::Delta()) co_await NextFrame();
}

Task<> LiveResultPhasePresenterBase::CountUp(Ref<Text> text, int64_t from, int64_t to, float seconds) {
  for (float time = 0; time < seconds && !IsSkipped(); time += Time::Delta()) {
    float share = 1 - std::pow(1 - time / seconds, 3.f);
    text->SetText(Format("{0:#,0}", from + static_cast<int64_t>(static_cast<double>(to - from) * share)));
    co_await NextFrame();
  }
  text->SetText(Format("{0:#,0}", to));
}

void LiveResultPhasePresenterBase::Appear(Object& object, float fromScale) {
  object.SetActive(true);
  if (IsSkipped()) return object.SetScale(1);
  object.SetScale(fromScale);
  Tween::Scale(object, 1, 0.3f).SetEase(Ease::OutBack);
}

