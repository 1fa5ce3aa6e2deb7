/*
 * Lists dresses, lets an idol try them on and settles who gives one up when no copy is free.
 * DressListMenu starts from SetTarget, which sets the target and the chosen dress before MakeList
 * reads both; a tap then changes only the choice and what the fitting room shows. DressChangeMenu
 * puts the choice on the target with its OK button, and asks DressDetachMenu first when every copy
 * is worn.
 */
#include "DressMenus.h"
#include "engine/scene/Layout.h"
#include "foundation/SceneManager.h"
#include "idols/characters/Hooks.h"
#include "player/Player.h"
#include "player/RewardPopups.h"
#include "storage/resources/ResourceManager.h"

// ---- a dress in the list

void LiveStageUnitEditDressIcon::UpdateData() {
  auto item = Data<DressListData>();
  // A node may be handed another item, so the picture is loaded only when the dress differs from
  // the one last seen.
  if (auto dress = &item->Master; std::exchange(seen, dress) != dress)
    ResourceManager::Instance().LoadTexture(*image, item->Master.GetImageFileName());
  countFrame->SetActive(item->Master.DressId);
  text->SetText(fmt::format("{}/{}", item->Num, item->All));
  checkMark->SetActive(item->IsSelected);
  if (dressName) dressName->SetText(item->Master.DressName);
  if (!own) return;
  own->Host().Parent()->SetActive(item->Owner != nullptr);
  if (item->Owner && (own->CharacterId != item->Owner->CharacterId || own->IsVavada != item->Owner->IsVavada))
    own->SetData(item->Owner->CharacterId, 0, item->Owner->IsVavada);
}

void ListDresses(GridScrollList& list, const std::vector<int64_t>& dressIds) {
  std::vector<std::shared_ptr<DressListData>> items;
  for (auto id : dressIds)
    if (auto row = LiveDressMaster::GetByPK(id))
      items.push_back(std::make_shared<DressListData>(*row, Player::Instance().GetDressNum(id), row->LimitNum));
  // The handler keeps its own copy of items, since the local list is gone once this returns.
  list.AddNodeTapEvent(
    [items](int index) { Forget(RewardDetailPopupUseCase::ShowAsync(RewardData(RewardType::Dress, items[index]->Master.DressId, 0))); });
  list.MakeList(items);
}

// ---- trying them on

void DressListMenu::OnCreate() {
  dressList->AddNodeTapEvent([this](int index) { ChangeDress(items[index]->Master.DressId); });
  shopButton->Host().SetActive(Scenes::Exists(NameOf(Scene::DressShop)));
  shopButton->Clicked().Subscribe(*this, [this] {
    auto leave = [] { SceneManager::Instance().LoadScene(Scene::DressShop); };
    if (askFirst) askFirst(leave);
    else leave();
  });
}

// Figures without an idol are left out, or they would count as wearers of dress 0.
std::vector<Ref<DressCharacter>> DressListMenu::WearersOf(int64_t dressId) const {
  std::vector<Ref<DressCharacter>> wearers;
  std::ranges::copy_if(characters, std::back_inserter(wearers), [=](auto& one) { return one->CharacterId && one->DressId == dressId; });
  return wearers;
}

void DressListMenu::SetTarget(DressCharacter& target) {
  Target = &target;
  chosen = target.DressId;
  room->Enter(target.CharacterId, target.DressId, target.IsVavada);
  MakeList();
}

void DressListMenu::SetTarget(int64_t characterId, bool isVavada) {
  // Enter has to come first: the target taken next is the room's own idol.
  room->Enter(characterId, 0, isVavada);
  SetTarget(room->Idol());
}

void DressListMenu::MakeList() {
  items.clear();
  auto add = [this](int64_t dressId, int64_t num) {
    auto row = LiveDressMaster::GetByPK(dressId);
    if (!row || !Target->CanWear(*row)) return;
    // The icon shows worn over owned: two wearers of three copies read 2/3.
    auto& item = items.emplace_back(std::make_shared<DressListData>(*row, std::ssize(WearersOf(dressId)), num));
    item->IsSelected = dressId == chosen;
    if (!dressId) item->Owner = Target;
  };
  // Dress 0, her own, leads the list, and its icon hides the count.
  add(0, 0);
  for (auto& dress : Player::Instance().UserDressList) add(dress.dressId, dress.num);
  dressList->MakeList(items);
}

void DressListMenu::ChangeDress(int64_t dressId) {
  // The exchange gives the old choice, so tapping the same dress again does nothing.
  if (std::exchange(chosen, dressId) == dressId) return;
  for (auto& item : items) item->IsSelected = item->Master.DressId == dressId;
  dressList->UpdateAllNode();
  room->TryOn(dressId);
}

static Task<> ShowDressesAsync(Object& page, int64_t characterId, int32_t characterSubId) {
  Ref layer = Layouts::Create("Dress/ListMenu", &page);
  auto menu = layer->GetBelow<DressListMenu>(InactiveToo);
  menu->SetTarget(characterId, characterSubId > 0);
  co_await menu->ShowAndWaitHideAsync();
  layer->Destroy();
}

AT_START { Hooks::showDresses = ShowDressesAsync; }

// ---- putting one on for good

void DressChangeMenu::OnCreate() {
  DressListMenu::OnCreate();
  okButton->Clicked().Subscribe(*this, [this] { Apply(); });
}

void DressChangeMenu::Apply() {
  auto finish = [this] {
    Target->ChangeDress(chosen);
    Hide();
  };
  if (chosen == Target->DressId) return Hide();
  auto wearers = WearersOf(chosen);
  // With 2 copies and 1 wearer the dress is free; with 2 wearers one has to give it up. Her own
  // dress, 0, has no limit.
  if (!chosen || std::ssize(wearers) < Player::Instance().GetDressNum(chosen)) return finish();
  detachMenu->Open(*LiveDressMaster::GetByPK(chosen), wearers, [finish](auto& wearer) {
    // The wearer goes back to her own dress before the target takes the copy, so the change adds
    // no wearer.
    wearer.ChangeDress(0);
    finish();
  });
}

// ---- who gives it up

void DressDetachMenu::OnCreate() {
  iconBase->Host().SetActive(false);
  okButton->Clicked().Subscribe(*this, [this] {
    for (size_t i = 0; i < characters.size(); ++i)
      if (icons[i]->toggle->IsOn()) {
        // The icon at i belongs to the wearer at i, as Open fills them.
        decide(*characters[i]);
        break;
      }
    Hide();
  });
}

void DressDetachMenu::Open(const LiveDressMaster& dress, Wearers wearers, std::function<void(DressCharacter&)> onDecide) {
  characters = std::move(wearers);
  decide = std::move(onDecide);
  dressName->SetText(dress.DressName);
  ResourceManager::Instance().LoadTexture(*dressIcon, dress.GetImageFileName());
  // Icons are only ever added: after 3 wearers, an opening with 2 hides the third and uses the
  // first two again.
  while (icons.size() < characters.size()) {
    auto icon = icons.emplace_back(iconBase->Host().Clone(iconBase->Host().Parent())->Get<DressWearer>());
    icon->toggle->onValueChanged.Add([this](bool) { okButton->SetInteractable(true); }, this);
  }
  for (size_t i = 0; i < icons.size(); ++i) icons[i]->Host().SetActive(i < characters.size());
  group->AllOff();
  for (size_t i = 0; i < characters.size(); ++i)
    if (auto row = characters[i]->Master())
      ResourceManager::Instance().LoadTexture(*icons[i]->icon, row->GetCharacterFaceWithNameFileName());
  // Has to follow AllOff, since a toggle that changes, even to off, may switch the button on.
  okButton->SetInteractable(false);
  Show();
}

DEFINE_COMPONENT(LiveStageUnitEditDressIcon)
DEFINE_COMPONENT(DressListMenu)
DEFINE_COMPONENT(DressChangeMenu)
DEFINE_COMPONENT(DressWearer)
DEFINE_COMPONENT(DressDetachMenu)
