#pragma once
// A page of the developers' tools, written row by row:
//
//   auto name = page.Row("ムービー").Field("ファイル名");
//   page.Run("再生", [name] { Forget(PlayMovieAsync(name->GetText())); });
#include "engine/scene/text/TextField.h"
#include "foundation/Basics.h"
#include "ui/widgets/Dropdown.h"

class DebugDropdown : public Dropdown {
  DECLARE_COMPONENT(DebugDropdown, Dropdown)
  RECORD_END
protected:
  void ListOpened(Object& list) override;         // above everything
};

class DebugNote : public Engine::Component {
  DECLARE_COMPONENT(DebugNote, Component)
  RECORD_END
public:
  std::function<std::string()> Says;
  void OnUpdate() override { Host().Get<Text>()->SetText(Says()); }
};

class DebugPage {
public:
  explicit DebugPage(Object& column) : column(&column) {}

  void Heading(std::string_view text);
  DebugPage& Row(std::string_view label);         // what is added next stands in it
  Ref<TextField> Field(std::string_view hint, TextContent content = TextContent::Any);
  Ref<Dropdown> Choice(const std::vector<std::pair<int, std::string>>& options, int selected);
  Ref<Toggle> Switch(std::string_view label, bool& value);
  Ref<Button> Do(std::string_view label, std::function<void()> action);
  Ref<Button> Run(std::string_view label, std::function<void()> action);      // the window closes first
  void Follow(std::function<std::string()> text);           // what it says at every moment
  Ref<Text> Words();                              // a text of several lines
  template<class T> Ref<Dropdown> ChoiceOf(T selected) {
    std::vector<std::pair<int, std::string>> options;
    for (auto& item : EnumOf<T>().Items()) options.emplace_back(static_cast<int>(item.value), item.name);
    return Choice(options, static_cast<int>(selected));
  }

private:
  Object& Add(std::string_view xml, Object* parent);
  Ref<Object> column, row;
};
