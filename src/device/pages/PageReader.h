#pragma once
// Reads pages of the game server in the game's own dress: texts, links, forms. Pages of others open in the device's browser.
#include "PageText.h"
#include "PageView.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/TextField.h"
#include "engine/scene/ui/ScrollView.h"
#include "foundation/Basics.h"

class PageReader : public Component {
  DECLARE_COMPONENT(PageReader, Component)
  FIELD(column, Ref<Object>);
  FIELD(scroll, Ref<ScrollView>);
  RECORD_END
public:
  static std::unique_ptr<PageView> Create(Object& area, PageEvents events);
  void SetEvents(PageEvents value) { events = std::move(value); }
  void Load(std::string url);
  void LoadText(const std::string& html);
  bool CanGoBack() const { return visited.size() > (isOwnText ? 0 : 1); }
  void GoBack();

private:
  Task<> LoadAsync(std::string url, bool isAnswer);
  void Show(std::string_view html);
  void Add(const PageBlock& block);
  Task<> ShowPictureAsync(Ref<RawImage> image, std::string address);
  void AddIdols(size_t number);
  void Follow(std::string target, bool isAnswer = false);            // to what has been filled in
  void Send(const std::string& action);
  PageEvents events;
  Task<> loading;                                    // the last address asked for is the one that is shown
  std::vector<std::string> visited;
  bool isOwnText = false;                            // stands in place of a page, over the last one visited
  struct Field {
    std::string form, name;
    Ref<TextField> field;
  };
  std::vector<Field> fields;
};
