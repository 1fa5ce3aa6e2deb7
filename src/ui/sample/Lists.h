#pragma once
// Ten thousand friends, a wall of stamps, cards that go round, banners, presents: every kind of list, in the game's dress.
// ./play --scene SampleLists
#include "ui/lists/BannerCarousel.h"
#include "ui/lists/GridScrollList.h"
#include "ui/lists/ListManagerBase.h"
#include "ui/lists/SceneTabScrollList.h"
#include "ui/lists/TappableScrollList.h"
#include "ui/skin/Icon.h"
#include "ui/widgets/TabListMenu.h"

class SampleLists : public Component, public ITabListManager {
  COMPONENT(SampleLists, Component)
  FIELD(menu, Ref<TabListMenu>);
  FIELD(pages, std::vector<Ref<Object>>);
  RECORD_END
public:
  void OnStart() override;
  void Activate(TabListMenuNode& node) override;
};

// ---- friends by the thousand, sorted by tabs

struct SampleFriend : IFlexibleSizeListData {
  std::string name, text, icon;
  int rank = 0;
};
class SampleFriendNode : public ScrollListNodeBase {
  COMPONENT(SampleFriendNode, ScrollListNodeBase)
  FIELD(title, Ref<Text>);
  FIELD(text, Ref<Text>);
  FIELD(icon, Ref<Icon>);
  FIELD(rank, Ref<Text>);
  RECORD_END
public:
  void UpdateData() override;
};
struct SampleTab : ISceneTabListData {
  explicit SampleTab(std::string label, int order) : label(std::move(label)), order(order) {}
  std::string ButtonLabel() const override { return label; }
  std::string HeaderLabel() const override { return label; }
  int Order() const override { return order; }
  std::string label;
  int order;
};
class SampleFriends : public Component {
  COMPONENT(SampleFriends, Component)
  FIELD(tabs, Ref<ovo::SceneTabScrollList>);
  FIELD(list, Ref<ovo::Component::TappableScrollList>);
  FIELD(toTop, Ref<Button>);
  FIELD(toEnd, Ref<Button>);
  FIELD(count, Ref<Text>);
  RECORD_END
public:
  void OnStart() override;

private:
  void Show(int tab);
  std::vector<std::shared_ptr<SampleFriend>> friends;
  std::vector<std::shared_ptr<SampleTab>> kinds;
};

// ---- a grid of which one is chosen

class SampleStampNode : public ScrollListNodeBase {
  COMPONENT(SampleStampNode, ScrollListNodeBase)
  FIELD(icon, Ref<Icon>);
  FIELD(frame, Ref<Object>);
  RECORD_END
public:
  static std::string_view IconOf(int index);
  static Color ColorOf(int index);
  void UpdateData() override;
};
class SampleStamps : public Component {
  COMPONENT(SampleStamps, Component)
  FIELD(list, Ref<SingleSelectableGridScrollList>);
  FIELD(icon, Ref<Icon>);
  FIELD(label, Ref<Text>);
  RECORD_END
public:
  void OnStart() override;

private:
  void Show(int index);
};

// ---- carousels

class SampleCardNode : public CarouselNode {
  COMPONENT(SampleCardNode, CarouselNode)
  FIELD(face, Ref<Object>);
  RECORD_END
public:
  void Pickup() override { Tween::Scale(*face, 1, 0.2f).SetEase(Ease::OutCubic); }
  void RemovePickup() override { Tween::Scale(*face, 0.82f, 0.2f).SetEase(Ease::OutCubic); }
};
class SampleCards : public Component {
  COMPONENT(SampleCards, Component)
  FIELD(carousel, Ref<Carousel>);
  FIELD(left, Ref<Button>);
  FIELD(right, Ref<Button>);
  RECORD_END
public:
  void OnStart() override;
};
class SampleBanners : public Component {
  COMPONENT(SampleBanners, Component)
  FIELD(banners, Ref<BannerCarousel>);
  RECORD_END
public:
  void OnStart() override;
};

// ---- a list of the older kind: one is picked up, several are selected

struct SamplePresent : IListData {
  std::string name, text, icon;
};
class SamplePresentScrollList : public ScrollListBase<SamplePresent> {
  COMPONENT(SamplePresentScrollList, ScrollListBase<SamplePresent>)
  RECORD_END
};
class SamplePresentListManager : public ListManagerBase<SamplePresent, SamplePresentScrollList> {
  COMPONENT(SamplePresentListManager, ListManagerBase<SamplePresent, SamplePresentScrollList>)
  FIELD(all, Ref<SelectAllButton>);
  FIELD(take, Ref<Button>);
  RECORD_END
public:
  void OnStart() override;
  void OnDecide(const std::shared_ptr<SamplePresent>& present) override;
};
class SamplePresentNode : public ListNodeBase<SamplePresent, SamplePresentListManager, SamplePresentScrollList> {
  COMPONENT(SamplePresentNode, ListNodeBase<SamplePresent, SamplePresentListManager, SamplePresentScrollList>)
  FIELD(title, Ref<Text>);
  FIELD(text, Ref<Text>);
  FIELD(icon, Ref<Icon>);
  FIELD(check, Ref<Object>);
  RECORD_END
public:
  void OnCreate() override {
    ListNodeBase::OnCreate();
    IsSelectable = true;
  }
  void UpdateData() override;
};
