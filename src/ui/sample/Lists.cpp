#include "Lists.h"
#include "foundation/Utility.h"
#include "foundation/text/Format.h"
#include "ui/skin/Toast.h"

void SampleLists::OnStart() {
  std::vector<TabListMenuDataRef> items;
  for (size_t i = 0; i < pages.size(); ++i) items.push_back(std::make_shared<TabListMenuData>());
  Forget(menu->Initialize({items}, this, 0));
}

void SampleLists::Activate(TabListMenuNode& node) {
  menu->OnPickup(node);
  for (int i = 0; i < static_cast<int>(pages.size()); ++i) pages[i]->SetActive(i == node.Index);
}

// ---- friends

void SampleFriendNode::UpdateData() {
  auto friendData = Data<SampleFriend>();
  title->SetText(friendData->name);
  text->SetText(friendData->text);
  icon->SetName(friendData->icon);
  rank->SetText(std::to_string(friendData->rank));
}

void SampleFriends::OnStart() {
  constexpr const char* families[]{
    "星野", "青葉", "小鳥遊", "七瀬", "水無月", "桜木", "風見", "白石", "夏目", "一ノ瀬", "朝比奈", "天音", "月岡"};
  constexpr const char* names[]{"ひかり", "そら", "みなと", "はるか", "りん", "あかね", "つばさ", "ゆい", "まひろ", "かなで", "しおん"};
  constexpr const char* texts[]{"新曲、もう聴いた？", "フルコンボまであと1つ！", "毎日ライブしてます", "いっしょに遊ぼうね",
    "イベントがんばろう！", "のんびりやってます"};
  constexpr const char* faces[]{"smile", "heart", "star", "note", "clover", "guitar", "microphone"};
  for (size_t i = 0; i < 10000; ++i) {
    auto made = std::make_shared<SampleFriend>();
    made->name = std::string(families[i % std::size(families)]) + " " + names[i % std::size(names)];
    made->text = texts[i * 7 / 3 % std::size(texts)];
    made->icon = faces[i % std::size(faces)];
    made->rank = 1 + static_cast<int>(i * 7919 % 300);
    friends.push_back(std::move(made));
  }
  for (auto label : {"みんな", "ランク100から", "はじめたばかり", "きょう遊んだ", "お気に入り", "おなじ推し"})
    kinds.push_back(std::make_shared<SampleTab>(label, static_cast<int>(kinds.size())));
  tabs->OnSelectTab().Subscribe(*this, [this](auto tab) { Show(tab->Order()); });
  list->OnTapNode().Subscribe(
    *this, [this](int index) { Toast::Show(static_cast<SampleFriend&>(list->ListData()[index]).name + "さんに手をふった", "friend"); });
  toTop->Clicked().Subscribe(*this, [this] { list->ScrollTo(0, 0.6f, Ease::OutQuart); });
  toEnd->Clicked().Subscribe(
    *this, [this] { Forget(list->ScrollTo(list->ListData().Count() - 1, 0.6f, Ease::OutQuart, ovo::ScrollList::AlignmentType::Bottom)); });
  Show(0);
}

void SampleFriends::Show(int tab) {
  for (auto& kind : kinds) kind->IsSelected = kind->order == tab;
  tabs->MakeList(kinds, 0, tabs->ListData().IsEmpty() ? 0 : tabs->RectPosition());
  std::vector<std::shared_ptr<SampleFriend>> chosen;
  for (size_t i = 0; i < friends.size(); ++i)
    if (tab == 0 || (tab == 1 ? friends[i]->rank >= 100 : tab == 2 ? friends[i]->rank < 10 : i % 97 == static_cast<size_t>(tab)))
      chosen.push_back(friends[i]);
  count->SetText(Format("{0:#,0}人", chosen.size()));
  list->MakeList(std::move(chosen));
}

// ---- stamps

std::string_view SampleStampNode::IconOf(int index) {
  static const auto names = Icon::Names();
  return names[index * 7 % names.size()];
}
Color SampleStampNode::ColorOf(int index) {
  constexpr uint32_t colors[]{0xff5a9d, 0x4aa8ff, 0xff9a2f, 0x39c08a, 0x9a6bff, 0xf0b400, 0xff6f61, 0x21b5c7};
  auto color = colors[index * 5 / 3 % std::size(colors)];
  return {static_cast<float>(color >> 16) / 255, static_cast<float>(color >> 8 & 255) / 255, static_cast<float>(color & 255) / 255, 1};
}
void SampleStampNode::UpdateData() {
  icon->SetName(IconOf(DataId));
  icon->SetColor(ColorOf(DataId));
  frame->SetActive(data()->IsSelected);
}

void SampleStamps::OnStart() {
  std::vector<std::shared_ptr<IListData>> stamps;
  for (int i = 0; i < 10000; ++i) stamps.push_back(std::make_shared<IListData>());
  list->MakeList(std::move(stamps));
  list->OnTapNode().Subscribe(*this, [this](int index) { Show(index); });
  Show(0);
}
void SampleStamps::Show(int index) {
  icon->SetName(SampleStampNode::IconOf(index));
  icon->SetColor(SampleStampNode::ColorOf(index));
  label->SetText(Format("No.{0:D5}", index + 1));
  icon->Host().SetScale(0.7f);
  Tween::Scale(icon->Host(), 1, 0.35f).SetEase(Ease::OutBack);
}

// ---- carousels

void SampleCards::OnStart() {
  constexpr const char* labels[]{"ボーカル", "ダンス", "ビジュアル", "トーク", "さくし", "ひとやすみ", "おでかけ"};
  constexpr const char* icons[]{"microphone", "shoe", "dress", "smile", "note", "clover", "camera"};
  std::vector<CarouselNode*> nodes;
  auto base = carousel->GetBelow<SampleCardNode>(InactiveToo);
  for (int i = 0; i < static_cast<int>(std::size(labels)); ++i) {
    auto card = base->Host().Clone(&carousel->Host());
    card->name = labels[i];
    card->SetActive(true);
    card->FindBelow("Icon")->Get<Icon>()->SetName(icons[i]);
    card->FindBelow("Icon")->Get<Icon>()->SetColor(SampleStampNode::ColorOf(i * 2));
    card->FindBelow("Label")->Get<Text>()->SetText(labels[i]);
    nodes.push_back(card->Get<SampleCardNode>());
  }
  base->Host().SetActive(false);
  carousel->Initialize(nodes, 0, true, Carousel::MoveDir::Right);
  left->Clicked().Subscribe(*this, [this] { carousel->MovePickup(Carousel::MoveDir::Left); });
  right->Clicked().Subscribe(*this, [this] { carousel->MovePickup(Carousel::MoveDir::Right); });
}

void SampleBanners::OnStart() {
  std::vector<BannerCarouselModelRef> models;
  int64_t now = Orrery::Common::Utility::GetUnixTime();
  for (auto left : {std::optional<int64_t>(11109), std::optional<int64_t>(86400 * 9), std::optional<int64_t>(),
         std::optional<int64_t>(86400 * 3), std::optional<int64_t>()}) {
    auto model = std::make_shared<BannerCarouselModel>();
    model->Id = static_cast<int64_t>(models.size()) + 1;
    model->BannerImageName = Format("aura_character_{0:D3}_l.png", model->Id);
    if (left) model->EndTime = now + *left;
    model->GachaBadge = static_cast<GachaBadgeType>(models.size() % 3);
    models.push_back(std::move(model));
  }
  Forget(banners->InitializeAsync(std::move(models), 2));
}

// ---- presents

void SamplePresentListManager::OnStart() {
  constexpr struct {
    const char *name, *text, *icon;
  } kinds[]{{"ジュエル ×250", "ログインボーナス 7日目", "jewel"}, {"スタミナドリンク", "おわびの品", "stamina"},
    {"コイン ×10,000", "ミッション達成", "coin"}, {"ライブチケット", "フレンドから", "pass"}};
  Items presents;
  for (size_t i = 0; i < 30; ++i) {
    auto made = std::make_shared<SamplePresent>();
    std::tie(made->name, made->text, made->icon) = std::tuple(kinds[i % 4].name, kinds[i % 4].text, kinds[i % 4].icon);
    presents.push_back(std::move(made));
  }
  OnAllSelectChange = [this](bool everything) { all->SetStateToCheck(!everything); };
  OnSelectChange = [this](bool some) { take->SetInteractable(some); };
  all->SetStateToCheck(true);
  take->SetInteractable(false);
  all->OnClickedSelectAllButton().Subscribe(*this, [this](bool check) {
    if (check) CheckAll(DataCount());
    else RemoveCheckAll();
  });
  take->Clicked().Subscribe(*this, [this] {
    auto left = GetAllData();
    auto taken = std::erase_if(left, [](auto& present) { return present->IsSelected; });
    Toast::Show(Format("{0}個うけとりました", taken), "gift");
    Reload(std::move(left));
    CheckSelectChange();
  });
  MakeList(std::move(presents));
}
void SamplePresentListManager::OnDecide(const std::shared_ptr<SamplePresent>& present) { Toast::Show(present->name, present->icon); }

void SamplePresentNode::UpdateData() {
  ListNodeBase::UpdateData();
  if (!Data) return;
  title->SetText(Data->name);
  text->SetText(Data->text);
  icon->SetName(Data->icon);
  check->SetActive(Data->IsSelected);
}
