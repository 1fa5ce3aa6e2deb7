/*
 * Builds a column of tabs from templates and keeps pick and scroll position in step. A tap goes
 * from the node to the owner's Activate, and the owner has to call OnPickup, which marks the node
 * and moves the column. Scrolling by hand takes the same way through OnScroll, with picksBySelf
 * set so that the column is not moved in return. TabManager is separate: it switches its buttons
 * and contents itself and then tells its callback.
 */
#include "TabListMenu.h"
#include "foundation/ButtonExtension.h"
#include "foundation/GameUtility.h"
#include "foundation/ImageExtensions.h"
#include "foundation/Sounds.h"
#include "engine/scene/Setting.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/ResourceManager.h"

// ---- nodes

void TabListMenuNode::Connect(ITabListManager& owner, int index) {
  // Only tells the owner of a tap; the node's look does not change until OnPickup. The node is
  // switched on here because it is cloned from a hidden template.
  manager = &owner;
  Index = index;
  Host().SetActive(true);
  menuButton->Clicked().Subscribe(*this, [this] { manager->Activate(*this); });
}

void TabListMenuNode::SetData(ITabListManager& owner, TabListMenuDataRef data, int index) {
  Connect(owner, index);
  Data = std::move(data);
}

Task<> TabListMenuNode::LoadPicturesAsync() {
  // Nodes without data end here, such as CircleTabListMenuNode, whose SetData does not store any.
  if (!Data || Data->MenuPath().empty()) co_return;
  auto path = Data->MenuPath(), active = path;
  // Inserted before the first dot, or at the end if there is none: "shop.png" gives
  // "shop_active.png".
  active.insert(std::min(path.find('.'), path.size()), "_active");
  auto& resources = ResourceManager::Instance();
  auto texture = co_await resources.LoadTextureAsync(GameUtility::ConvertToNewEncFileName(path));
  if (auto image = dynamic_cast<Image*>(menuButton->Target()); image && texture)
    image->SetSprite(Texture2DExtension::ToSprite(std::move(texture)));
  texture = co_await resources.LoadTextureAsync(GameUtility::ConvertToNewEncFileName(active));
  ButtonExtension::ChangeSpriteState(*menuButton, {}, Texture2DExtension::ToSprite(std::move(texture)));
}

void TabListMenuNode::SetActive(bool isActive) {
  if (menuFrame) menuFrame->SetEnabled(isActive);
  // A picked tab cannot be tapped again.
  menuButton->SetInteractable(!isActive);
}

void CircleTabListMenuNode::SetActive(bool isActive) {
  TabListMenuNode::SetActive(isActive);
  if (auto image = dynamic_cast<Image*>(menuButton->Target()); image && image->GetType() == ImageType::Simple && image->GetSprite())
    image->SetNativeSize();
  activeText->Host().SetActive(isActive);
  deactiveText->Host().SetActive(!isActive);
}

void SimpleMenuNode::ShowLabel(const std::vector<SpriteRef>& labels) {
  // at() throws if the category has no label, so both label lists need an entry for each category
  // in use.
  label->SetSprite(labels.at(categoryNumber));
  label->SetNativeSize();
}

void SimpleMenuNode::SetData(ITabListManager& owner, TabListMenuDataRef data, int index) {
  TabListMenuNode::SetData(owner, data, index);
  // Has to come before the labels are looked up, as it may set categoryNumber. The base version
  // leaves it at 0.
  setCategory(data);
  // A picture label takes precedence over a text label.
  if (label) return ShowLabel(normalLabels);
  if (!labelText) return;
  LabelTextContainer = labelStrings.at(categoryNumber);
  labelText->SetText(LabelTextContainer);
}

void SimpleMenuNode::SetActive(bool isActive) {
  TabListMenuNode::SetActive(isActive);
  if (label) ShowLabel(isActive ? activeLabels : normalLabels);
  else if (labelText)
    for (auto& outline : labelOutlines) outline->SetColor(isActive ? activeOutlineColor : inactiveOutlineColor);
}

// ---- the column

TabListMenuNode& TabListMenu::AddNode(TabListMenuDataRef data, int nodeBaseIndex) {
  auto& source = nodeBaseList.at(nodeBaseIndex)->Host();
  // The clone joins its template's parent, so it lies in the same content.
  auto node = source.Clone(source.Parent())->Get<TabListMenuNode>();
  // Counted over all rows, before the node is added. With rows of two and one, the third node
  // comes from template 1 but takes labels[2].
  if (auto index = Nodes.size(); index < labels.size()) Settings{{{"Face/Label.text", labels[index]}}}.Apply(node->Host());
  if (auto index = Nodes.size(); index < icons.size()) Settings{{{"Face/Icon.name", icons[index]}}}.Apply(node->Host());
  node->SetData(*manager, std::move(data), static_cast<int>(Nodes.size()));
  Nodes.push_back(node);
  return *node;
}

Task<> TabListMenu::Initialize(std::vector<std::vector<TabListMenuDataRef>> items, Ref<ITabListManager> owner, int firstSelectIndex) {
  manager = owner;
  originalPosition = viewRectTransform->AnchoredPosition();
  scrollRect = Get<ScrollView>();
  scrollRect->onValueChanged.Add([this](Vec2) { OnScroll(); }, this);
  Nodes.clear();
  std::vector<Task<>> loading;
  // Every node is made before the first wait; the pictures then load side by side. Each row uses
  // the template of the same number.
  for (int row = 0; row < static_cast<int>(items.size()); ++row)
    for (auto& data : items[row]) loading.push_back(AddNode(data, row).LoadPicturesAsync());
  co_await WhenAll(std::move(loading));

  int first = firstSelectIndex >= 0 && firstSelectIndex < static_cast<int>(Nodes.size()) ? firstSelectIndex : 0;
  // Must come before PlaceFor, which leaves the column at the top while scrolling is disabled.
  AllowScrolling();
  // Keeps OnPickup from easing towards the first tab; PlaceFor sets the position at once.
  picksBySelf = true;
  if (!Nodes.empty()) manager->Activate(*Nodes[first]);
  picksBySelf = false;
  PlaceFor(first);
}

// The picked tab at the top, as far as the column reaches.
void TabListMenu::PlaceFor(int index) {
  // With ten tabs of 100 in a window of 450 the limit is 550. From an original y of 0, tab 3 is
  // placed at 300, while tab 8 would need 800 and gets 550.
  float most = scrollRect->IsEnabled() ? std::max(Length() - Window(), 0.f) : 0;
  viewRectTransform->SetAnchoredPosition(
    Vec2{std::max(originalPosition.x, 0.f), std::clamp(originalPosition.y + Pitch() * static_cast<float>(index), 0.f, most)});
}

void TabListMenu::AddData(TabListMenuDataRef item, int nodeBaseIndex) {
  auto& node = AddNode(std::move(item), nodeBaseIndex);
  // A new tab starts unpicked, whatever state its template has.
  node.SetActive(false);
  Forget(node.LoadPicturesAsync());
  AllowScrolling();
}

TabListMenuNode* TabListMenu::SelectedNode() const {
  return SelectedIndex >= 0 && SelectedIndex < static_cast<int>(Nodes.size()) ? Nodes[SelectedIndex].Get() : nullptr;
}

void TabListMenu::OnScroll() {
  // The easing in OnPickup moves the content too; without this check, passing tabs would take the
  // pick from the tapped one.
  if (isMoving || Nodes.empty()) return;
  float y = viewRectTransform->AnchoredPosition().y, end = static_cast<float>(Nodes.size() - 1);
  // Rounding counts a tab as seen when more than half of it shows. With a pitch of 100, a window
  // of 450 and y at 220, these are tabs 2 to 6: a pick of 1 moves to 2, a pick of 4 stays.
  float first = std::clamp(std::nearbyint(y / Pitch()), 0.f, end);
  float last = std::clamp(std::nearbyint((y + Window() - Pitch()) / Pitch()), first, end);
  int target = std::clamp(SelectedIndex, static_cast<int>(first), static_cast<int>(last));
  if (target == SelectedIndex || !manager->LetsPickFollow()) return;
  PlaySE(SE::SelectCursor);
  picksBySelf = true;
  manager->Activate(*Nodes[target]);
  picksBySelf = false;
}

void TabListMenu::OnPickup(TabListMenuNode& picked) {
  // Also sets the unpicked nodes, so exactly the picked one ends up active.
  for (auto& node : Nodes) node->SetActive(node.Get() == &picked);
  SelectedIndex = picked.Index;
  if (picksBySelf) return;

  // Just so far that the whole tab is seen.
  auto& content = *viewRectTransform;
  // Distance from the content's top edge down to the tab's top edge.
  float top = content.Bounds().Top() - (picked.Host().LocalPosition().y + picked.Host().Bounds().Top());
  // Zero when the tab is fully in view. With a window of 450, a pitch of 100 and start at 0, a tab
  // at 500 gives 150, which brings its lower edge to the window's; one above the window gives a
  // negative delta.
  float start = content.AnchoredPosition().y, delta = top - std::clamp(top, start, start + std::max(Window() - Pitch(), 0.f));
  if (delta == 0) return;
  scrollRect->StopMovement();
  // Ends an earlier easing, so that two do not pull the content at once.
  StopRoutines();
  isMoving = true;
  StartRoutine(GameUtility::Easing(
    AnimationTime,
    [this, start, delta](float part) {
      auto& moved = *viewRectTransform;
      moved.SetAnchoredPosition(Vec2{moved.AnchoredPosition().x, start + delta * part});
    },
    [this] { isMoving = false; }));
}

// ---- a plain row of tabs

void TabManager::Initialize(std::function<void(int)> callback, int defaultTab) {
  onToggle = std::move(callback);
  labels.clear();
  for (int i = 0; i < static_cast<int>(buttons.size()); ++i) {
    auto& button = *buttons[i];
    // Kept in step with buttons, since Toggle uses one index for both. An entry may be empty if a
    // button has no text below it.
    labels.push_back(button.GetBelow<Text>());
    button.Clicked().Subscribe(*this, [this, i] { Toggle(i); });
  }
  // Comes last because it needs the labels; it also runs the callback for the default tab.
  Toggle(defaultTab);
}

void TabManager::Toggle(int index) {
  for (int i = 0; i < static_cast<int>(buttons.size()); ++i) {
    buttons[i]->SetInteractable(i != index);
    if (auto& label = labels[i]) label->SetColor(i == index ? activeColor : deactiveColor);
  }
  // All are hidden before one is shown, so an object listed for two tabs still ends up visible.
  // The index needs an entry in contents, or at() throws.
  for (auto& content : contents) content->SetActive(false);
  contents.at(index)->SetActive(true);
  // Called last, when buttons and contents already show the new tab.
  if (onToggle) onToggle(index);
}

DEFINE_COMPONENT(TabListMenuNode)
DEFINE_COMPONENT(CircleTabListMenuNode)
DEFINE_COMPONENT(SimpleMenuNode)
DEFINE_COMPONENT(TabListMenu)
DEFINE_COMPONENT(TabManager)
