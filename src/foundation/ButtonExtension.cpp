/*
 * Builds streams for double clicks and held presses from a button's plain clicks and pointer
 * events. The long tap is the first count of the repeating one, so both share its timing and
 * clean-up.
 */
#include "ButtonExtension.h"
#include "PointerTrigger.h"

namespace ButtonExtension {

Stream<> OnDoubleClickAsObservable(Button& button, float limit) {
  double until = -1;                                     // while a second click counts
  return button.Clicked().Where([until, limit]() mutable {
    if (Time::Seconds() < until) {
      // The reset keeps a third quick click from counting as another second one. With a limit of
      // 0.3, clicks at 1.0, 1.2 and 1.3 report just the second; the third starts a new pair.
      until = -1;
      return true;
    }
    until = Time::Seconds() + limit;
    return false;
  });
}

Stream<int> OnLongTapRepeatAsObservable(Button& button, int longTapTimeMs, int timeSpanMs) {
  int skipped = timeSpanMs > 0 ? longTapTimeMs / timeSpanMs : 0;
  return Stream<int>([held = Ref<Button>(&button), skipped, span = timeSpanMs / 1000.0](Observer<int> to) {
    struct Press {
      Subscription down, up, exit, ticks;
    };
    auto press = std::make_shared<Press>();
    auto& pointer = PointerTrigger::Of(*held);
    // The handlers hold press weakly, because press owns their subscriptions and a strong pointer
    // would keep it alive in a circle.
    press->down = pointer.Down.Subscribe([weak = std::weak_ptr(press), held, skipped, span, next = to.next] {
      // Counting starts below zero to swallow the first ticks. For 500 and 50 it starts at -10, so
      // the eleventh tick, after 550 ms, gives 1.
      auto count = std::make_shared<int>(-skipped);
      if (auto kept = weak.lock())
        kept->ticks = Interval(span).Subscribe([=] {
          if (!held || !held->IsActive()) {
            if (auto open = weak.lock()) open->ticks.End();
            return;
          }
          if (++*count > 0) next(*count);
        });
    });
    press->up = pointer.Up.Subscribe([weak = std::weak_ptr(press)] {
      if (auto kept = weak.lock()) kept->ticks.End();
    });
    press->exit = pointer.Exit.Subscribe([weak = std::weak_ptr(press)] {
      if (auto kept = weak.lock()) kept->ticks.End();
    });
    return Subscription([press] { *press = {}; });
  });
}

Stream<> OnLongTapAsObservable(Button& button, int longTapTimeMs) {
  return OnLongTapRepeatAsObservable(button, longTapTimeMs, 50).Where([](int count) { return count == 1; }).Select([](int) {
    return Nothing();
  });
}

void ChangeSpriteState(Selectable& button, SpriteRef pressed, SpriteRef disabled, SpriteRef highlighted) {
  if (pressed) button.pressedSprite = std::move(pressed);
  if (disabled) button.disabledSprite = std::move(disabled);
  if (highlighted) button.highlightedSprite = std::move(highlighted);
  button.FieldsChanged();
}

}
