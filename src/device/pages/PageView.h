#pragma once
// Whatever shows a web page over the game. The game's own reader is always there; a full browser takes its place where the
// machine has one.
//
// A page speaks to the game with links and forms whose address begins with "game:", one text of key, colon and value:
//
//   <a href="game:sceneto:Gacha">     <form action="game:inherit"><input name="id"><input name="password">…</form>
//
// Of a form the values follow, separated by commas: "inherit:123,secret".
#include "engine/scene/Object.h"
#include <functional>
#include <memory>
#include <string>

inline constexpr std::string_view PageBridge = "game:";

struct PageEvents {
  std::function<void(const std::string& page, const std::string& message)> onMessage;      // with the page that sent it
  std::function<void(const std::string& url, const std::string& error)> onError;           // of the page that was wanted
  std::function<void(const std::string& url)> onLoaded;
};

class PageView {
public:
  virtual ~PageView() = default;
  virtual void Load(const std::string& url) = 0;
  virtual void LoadText(const std::string& html) = 0;          // a page of the game's own
  virtual void SetVisible(bool visible) = 0;
  virtual bool CanGoBack() const = 0;
  virtual void GoBack() = 0;

  // Over the given area. The page goes with the view.
  static inline std::function<std::unique_ptr<PageView>(Engine::Object& area, PageEvents events)> Create;
};
