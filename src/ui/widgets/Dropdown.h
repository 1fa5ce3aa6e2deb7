#pragma once
// One of several, chosen from a list that opens below.
//
//   <use template="Menu/Dropdown" name="Song"/>
//
//   DropdownExtension::SetOptionsByIdAndLabelList(*songs, {{12, "きらきらデイズ"}, {15, "ほしぞら"}});
#include "foundation/Buttons.h"

class Dropdown : public Button {
  DECLARE_COMPONENT(Dropdown, Button)
protected:
  FIELD(caption, Ref<Text>);
  FIELD(list, Ref<Object>);                  // hidden until it opens
  FIELD(frame, Ref<Object>);                 // of the list; above the field where there is no room below
  FIELD(outside, Ref<Button>);               // around it: closes it
  FIELD(item, Ref<Button>);                  // hidden template with a text
  FIELD(options, std::vector<std::string>);
  FIELD(value, int) = 0;
  RECORD_END
public:
  EventList<int> onValueChanged;             // only when it really changes
  const std::vector<std::string>& Options() const { return options; }
  void AddOptions(const std::vector<std::string>& more);
  int Value() const { return value; }
  void SetValue(int index);
  const std::string& CaptionText() const { return caption->GetText(); }
  void Open();
  void Close();
  void OnCreate() override;

protected:
  virtual void ListOpened(Object&) {}

private:
  void ShowCaption();
  void PlaceFrame();
  std::vector<Ref<Object>> items;
};

// Options that carry a number: "12 きらきらデイズ".
namespace DropdownExtension {
void SetOptionsByIdAndLabelList(Dropdown& dropdown, const std::vector<std::pair<int, std::string>>& pairs);    // behind those there are
int getIdByCaption(std::string_view caption);                // -1 when it begins with no number
inline int GetSelectedOptionId(const Dropdown& dropdown) { return getIdByCaption(dropdown.CaptionText()); }
void SetSelectedOptionId(Dropdown& dropdown, int id);
}
