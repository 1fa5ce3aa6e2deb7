/*
 * Shows queued lines one by one in a bar that is made for the first line and destroyed when the
 * queue runs out. ShowMessage starts ShowAsync, which waits while a Pause counts, then finds or
 * makes the bar and queues the line. From there moveNext drives it: the end of the opening tween,
 * the end of a message and a click on the skip button each call it, and it takes one line per
 * call.
 */
#include "Ticker.h"
#include "engine/scene/graphics/Canvas.h"
#include "foundation/ImageExtensions.h"
#include "foundation/SceneManager.h"
#include "foundation/Hooks.h"
#include "net/messages/TickerInfo.h"

void Ticker::ShowMessage(std::string text, TextureRef texture, std::optional<MessageBar::Config> config) {
  Forget(ShowAsync({std::move(text), Texture2DExtension::ToSprite(std::move(texture)), config}));
}

Task<> Ticker::ShowAsync(Data data) {
  co_await WaitUntil(IsEnabled);
  // The bar is looked up after the wait, since it may have come or gone meanwhile. Without a
  // layout Make gives null and the line is dropped.
  if (auto bar = currentInstance ? currentInstance.Get() : Make()) bar->queue.push_back(std::move(data));
}

Ticker* Ticker::Make() {
  if (!Layouts::Has("Ticker")) return nullptr;
  // The bar is created in scene 0, then the former current scene is put back for whatever is
  // created next.
  int scene = ObjectWorld::SetCurrentScene(0);
  auto bar = Layouts::Create<Ticker>("Ticker");
  ObjectWorld::SetCurrentScene(scene);
  bar->Host().KeepAcrossScenes();
  if (auto canvas = bar->Get<Canvas>()) canvas->SetCamera(SceneManager::Instance().Over3dCamera());
  currentInstance = bar;
  bar->skipButton->Clicked().Subscribe(*bar, [bar] { bar->moveNext(); });
  bar->tween->OnFinish.Add([bar] { bar->moveNext(); });
  bar->messageBar->OnFinish.Add([bar] { bar->moveNext(); });
  bar->tween->StartTween();
  return bar;
}

static Task<> ShowNext(Ref<MessageBar> bar, std::string text, std::optional<MessageBar::Config> config) {
  co_await NextFrame();                      // the line's room depends on the icon
  bar->UpdateText(std::move(text), 0, config);
}

void Ticker::moveNext() {
  if (queue.empty()) {
    // A newer bar may already be the current one and must keep its place.
    if (currentInstance == this) currentInstance = nullptr;
    Host().Destroy();
    return;
  }
  auto data = std::move(queue.front());
  queue.pop_front();
  image->Host().SetActive(data.Sprite != nullptr);
  image->SetSprite(std::move(data.Sprite));
  next = ShowNext(messageBar, std::move(data.Text), data.Config);
}

void Ticker::ShowMessage(const std::vector<Orrery::Network::TickerInfo>& infoList) { Forget(ShowAllAsync(infoList)); }

// In their order, each with its icon.
Task<> Ticker::ShowAllAsync(std::vector<Orrery::Network::TickerInfo> infoList) {
  // The list is the coroutine's own copy, because the caller's vector may be gone by the time an
  // icon has loaded.
  for (auto& info : infoList) {
    TextureRef icon;
    if (!info.iconFileName.empty()) icon = co_await Hooks::loadTexture(info.iconFileName, {});
    ShowMessage(info.message, icon);
  }
}

void Ticker::Close() {
  if (!currentInstance) return;
  currentInstance->queue.clear();
  currentInstance->Host().Destroy();
  currentInstance = nullptr;
}

AT_START {
  Hooks::showTicker = [](const std::string& message, const std::string& icon) {
    Orrery::Network::TickerInfo news;
    news.message = message;
    news.iconFileName = icon;
    Ticker::ShowMessage({news});
  };
}

DEFINE_COMPONENT(Ticker)
