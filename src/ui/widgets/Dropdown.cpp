/*
 * Runs a list of options that opens on a click. Open clones the hidden item once for each option,
 * a click on a clone goes through Close to SetValue, and Close destroys the clones again.
 * DropdownExtension adds ids by writing them at the front of the option texts and reading them
 * back from there.
 */
#include "Dropdown.h"
#include "foundation/SequenceExtension.h"
#include "foundation/text/Format.h"
#include "foundation/text/StringExtension.h"

void Dropdown::OnCreate() {
  Clicked().Subscribe(*this, [this] { Open(); });
  outside->Clicked().Subscribe(*this, [this] { Close(); });
  list->SetActive(false);
  ShowCaption();
}

void Dropdown::ShowCaption() { caption->SetText(value >= 0 && value < static_cast<int>(options.size()) ? options[value] : std::string()); }

void Dropdown::AddOptions(const std::vector<std::string>& more) {
  options.insert(options.end(), more.begin(), more.end());
  ShowCaption();
}

void Dropdown::SetValue(int index) {
  // With no options the upper limit is held at 0, so the index becomes 0 and the caption stays
  // empty.
  index = std::clamp(index, 0, std::max(static_cast<int>(options.size()) - 1, 0));
  if (index == value) return;
  value = index;
  ShowCaption();
  onValueChanged.Invoke(value);
}

void Dropdown::Open() {
  for (int i = 0; i < static_cast<int>(options.size()); ++i) {
    auto made = item->Host().Clone(item->Host().Parent());
    made->GetBelow<Text>(InactiveToo)->SetText(options[i]);
    made->SetActive(true);
    auto button = made->Get<Button>();
    button->Select(i == value);
    button->Clicked().Subscribe(*this, [this, i] {
      // Listeners of onValueChanged thus run after the list has been closed.
      Close();
      SetValue(i);
    });
    items.push_back(made);
  }
  list->SetActive(true);
  PlaceFrame();
  ListOpened(*list);
}

void Dropdown::PlaceFrame() {
  // Contents of 200 make a frame of 212; from 268 on it stays at 280.
  frame->SetHeight(std::min(item->Host().Parent()->Size().y + 12, 280.f));
  frame->SetAnchoredPosition(Vec2{});
  auto bounds = frame->Bounds();
  // Measured only after the height is set and the position reset. If the lower edge falls below
  // the screen, the frame goes up by its own height, the field's and 12: 212 + 40 + 12 = 264.
  if (Pointer::ToPixel(frame->ToWorld({bounds.x, bounds.y, 0}), frame.Get()).y < 0)
    frame->SetAnchoredPosition(Vec2{0, bounds.height + Host().Size().y + 12});
}

void Dropdown::Close() {
  for (auto& made : std::exchange(items, {}))
    if (made) made->Destroy();
  list->SetActive(false);
}

void DropdownExtension::SetOptionsByIdAndLabelList(Dropdown& dropdown, const std::vector<std::pair<int, std::string>>& pairs) {
  std::vector<std::string> options;
  for (auto& [id, label] : pairs) options.push_back(Format("{0} {1}", id, label));
  dropdown.AddOptions(options);
}

int DropdownExtension::getIdByCaption(std::string_view caption) {
  // Without a space find returns npos, and the whole caption is parsed.
  return StringExtension::ToInt(caption.substr(0, caption.find(' '))).value_or(-1);
}

void DropdownExtension::SetSelectedOptionId(Dropdown& dropdown, int id) {
  // Of equal ids the first wins; an unknown one leaves the selection as it is.
  int index = SequenceExtension::FirstIndexOf(dropdown.Options(), [id](auto& option) { return getIdByCaption(option) == id; });
  if (index >= 0) dropdown.SetValue(index);
}

DEFINE_COMPONENT(Dropdown)
