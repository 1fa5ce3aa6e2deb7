#pragma once
// News of the server that run over every screen, one line after another. The bar comes with the first and goes with the last.
//
//   Ticker::ShowMessage("もうすぐイベントが終わるよ！");
//   Ticker::Pause noNews;               // new ones wait as long as anybody has one of these: nothing may cover the screen
#include "FrameTween.h"
#include "LoopTexts.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/ui/Button.h"
#include <deque>

namespace Orrery::Network {
struct TickerInfo;
}

class Ticker : public Component {
  DECLARE_COMPONENT(Ticker, Component)
  FIELD(tween, Ref<ovo::tween::Tween>);
  FIELD(image, Ref<Image>);
  FIELD(skipButton, Ref<Button>);
  FIELD(messageBar, Ref<MessageBar>);
  RECORD_END
public:
  struct Data {
    std::string Text;
    SpriteRef Sprite;                        // none: no icon
    std::optional<MessageBar::Config> Config;
  };
  class Pause {
  public:
    Pause() { ++pauses; }
    Pause(Pause&& other) noexcept : counts(std::exchange(other.counts, false)) {}
    Pause& operator=(Pause&& other) noexcept {
      std::swap(counts, other.counts);
      return *this;
    }
    ~Pause() { End(); }
    void End() { pauses -= std::exchange(counts, false); }

  private:
    bool counts = true;
  };
  static bool IsEnabled() { return pauses == 0; }
  static void ShowMessage(std::string text, TextureRef texture = {}, std::optional<MessageBar::Config> config = {});
  static void ShowMessage(const std::vector<Orrery::Network::TickerInfo>& infoList);
  static void Close();                       // and what waits in the bar is dropped

private:
  static Task<> ShowAsync(Data data);
  static Task<> ShowAllAsync(std::vector<Orrery::Network::TickerInfo> infoList);
  static Ticker* Make();
  void moveNext();
  static inline int pauses = 0;
  static inline Ref<Ticker> currentInstance;
  std::deque<Data> queue;
  Task<> next;
};
