/*
 * Shows the offers tab by tab, has an idol try dresses on, and buys through the server. LoadAsync
 * fills allData, ShowTab filters it into shown for the chosen tab, and ShowDresses sorts shown and
 * hands it to the list. The lists report an index that is looked up in shown, so shown must keep
 * the order with which the list was made. A purchase updates the player first and then builds
 * allData anew, since an entry counts its supply when it is made.
 */
#include "DressShopScene.h"
#include "DressMenus.h"
#include "cards/CardMaster.h"
#include "cards/lists/CharacterSelectPopup.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/NumberExtension.h"
#include "net/SceneRequest.h"
#include "net/messages/PrizeShop.h"
#include "player/Player.h"
#include "player/RewardPopups.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"
#include "ui/skin/Toast.h"

namespace DressShop {

using MessageManager::GetMessage;

// ---- an entry on the shelf

void DressShopNodeBase::onCreate() {
  // Sends the entry's index; the scene subscribes to this in SetUpLists and starts BuyAsync with
  // it.
  buyButton->Clicked().Subscribe(*this, [this] { Context->OnUpdateData.Publish(DataId); });
  ResourceManager::Instance().LoadTexture(*priceIcon, RewardTypeExtension::GetMiniIconFileName(RewardType::CostumeTicket));
}

void DressShopNodeBase::UpdateData() {
  auto& entry = *Data<DressShopListData>();
  attention->SetText(GetMessage(AttentionText(), entry.SupplyCount));
  priceText->SetText(NumberExtension::ToCommaString(entry.Price));
  // An entry that is sold out can still stand in the list beside others, but cannot be bought.
  buyButton->SetInteractable(entry.SupplyCount != 0);
}

void DressShopNode::UpdateData() {
  DressShopNodeBase::UpdateData();
  auto& entry = *Data<DressShopListData>();
  auto dress = entry.Reward.DressMaster();
  nameText->SetText(entry.Name);
  ownNum->SetText(std::to_string(entry.OwnNum()));
  maxNum->SetText(std::to_string(dress ? dress->LimitNum : 0));
  tryFitMark->SetActive(entry.IsSelected);
  until->SetActive(entry.IsIn(DressShopCategory::Limited));
  endTime->SetText(TimeUtility::UnixTimeToDateString(entry.Master.EndTime, DateFormatType::WithoutYearAndSeconds, {.isLimit = true}));
  if (dress) ResourceManager::Instance().LoadTexture(*dressImage, dress->GetImageFileName());
}

void DressSetNode::onCreate() {
  // The base connects the buy button and loads the price icon, so it has to be called here.
  DressShopNodeBase::onCreate();
  detailButton->Clicked().Subscribe(*this, [this] { Context->OnTapped.Invoke(DataId); });
}

void DressSetNode::UpdateData() {
  DressShopNodeBase::UpdateData();
  auto& entry = *Data<DressShopListData>();
  nameText->SetText(entry.Name);
  ResourceManager::Instance().LoadTexture(*banner, entry.Master.BannerPath);
}

Task<> DressSetDetailPopup::ShowAndWaitHideAsync(const ShopDressMaster& set) {
  auto popup = co_await PopupCreator::CreatePopupAsync<DressSetDetailPopup>();
  popup->Initialize(set);
  co_await popup->ShowAndWaitHidePopupAsync();
}

void DressSetDetailPopup::Initialize(const ShopDressMaster& set) {
  nameText->SetText(set.Name);
  description->SetText(set.Description);
  std::vector<int64_t> ids;
  for (auto* part : ShopDressDetailMaster::AllBy<&ShopDressDetailMaster::DetailId>(set.DetailId)) ids.push_back(part->DressId);
  ListDresses(*dresses, ids);
}

// ---- the screen

struct DressShopItem : TabListMenuData {
  explicit DressShopItem(DressShopCategory category) : Category(category) {
    // Without a row for the category the description stays empty.
    if (auto row = ShopDressTickerMaster::GetByPK(static_cast<int32_t>(category))) description = row->TickerText;
  }
  DressShopCategory Category;
  // The picture's name holds the category in lower case: Limited gives menu_cosshop_limited.png.
  std::string MenuPath() const override {
    std::string name(NameOf(Category));
    std::ranges::transform(name, name.begin(), [](char c) { return static_cast<char>(std::tolower(c)); });
    return "menu_cosshop_" + name + ".png";
  }
};

static const Session::Key<int32_t> chosenOrder = SessionKey::Sort["DressShop"];

Task<> DressShopScene::LoadAsync() {
  co_await Ask<NetworkModel::ResDressShop>();
  allData = EntriesAt(Orrery::Common::Utility::GetUnixTime());
  // Without a profile card idol stays 0, and WearerOf then takes the first idol whom the dress
  // fits.
  if (auto card = CardMaster::GetByPK(Player::Instance().UserStatus.profileCardId)) idol = card->CharacterId;
  SetUpOrder();
  SetUpLists();
  idolButton->Clicked().Subscribe(*this, [this] { Forget(ChooseIdolAsync()); });
  ShowTickets();
  Row tabs;
  for (auto tab : TabsFor(allData)) tabs.push_back(std::make_shared<DressShopItem>(tab));
  // The tabs come last, because Activate needs allData, the order box and the lists to be ready.
  co_await initialize(std::move(tabs), 0);
}

void DressShopScene::SetUpOrder() {
  using enum DressShopOrder;
  order->Initialize({{RarityDesc, "レア度高い順"}, {RarityAsc, "レア度低い順"}, {ReleaseDateDesc, "販売開始日新しい順"},
                      {ReleaseDateAsc, "販売開始日古い順"}, {NameDesc, "コスチューム名降順"}, {NameAsc, "コスチューム名昇順"},
                      {OwnNumDesc, "所持数多い順"}, {OwnNumAsc, "所持数少ない順"}, {PriceDesc, "価格高い順"}, {PriceAsc, "価格低い順"}},
    Session::GetValue(chosenOrder, static_cast<int32_t>(ReleaseDateDesc)));
  // Another order does not change which entries belong to the tab, so shown is sorted again but
  // not filtered again.
  order->OnItemChange().Subscribe(*this, [this](int32_t chosen) {
    Session::Set(chosenOrder, chosen);
    ShowDresses();
  });
}

void DressShopScene::SetUpLists() {
  for (auto& list : {dressList, setList}) {
    list->SetNoElementsMessage(MessageID::DressShopNoDressWarning);
    // One index serves both lists, since shown holds the entries of the list that is active.
    // BuyAsync gets its own reference to the entry, which keeps it alive when allData and shown
    // are replaced during the purchase.
    list->context().OnUpdateData.Subscribe(*this, [this](int index) { Forget(BuyAsync(shown.at(index))); });
  }
  dressList->AddNodeTapEvent([this](int index) { TryFit(shown.at(index)); });
  dressList->context().OnLongTapped.Add(
    [this](int index) { Forget(RewardDetailPopupUseCase::ShowAsync({RewardType::Dress, shown.at(index)->Reward.Id, 0})); });
  setList->AddNodeTapEvent([this](int index) { Forget(DressSetDetailPopup::ShowAndWaitHideAsync(shown.at(index)->Master)); });
}

void DressShopScene::ShowTickets() { resource->Render({RewardType::CostumeTicket, 0, Player::Instance().UserStatus.costumeTicket}); }

void DressShopScene::Activate(TabListMenuNode& node) {
  TabListSceneBase::Activate(node);
  category = node.DataAs<DressShopItem>()->Category;
  ShowTab();
}

void DressShopScene::ShowTab() {
  shown.clear();
  std::ranges::copy_if(allData, std::back_inserter(shown), [this](auto& entry) { return entry->IsIn(category); });
  // When nothing in the tab can be bought, the list is emptied and its message appears. With
  // supplies of 0 and 3 both entries stay; with 0 and 0 neither does.
  if (std::ranges::all_of(shown, [](auto& entry) { return entry->SupplyCount == 0; })) shown.clear();
  bool isSets = category == DressShopCategory::Set;
  setList->Host().SetActive(isSets);
  dressList->Host().SetActive(!isSets);
  order->Host().SetActive(!isSets);
  fitting->SetActive(!isSets && !shown.empty());
  if (isSets) setList->MakeList(shown);
  else ShowDresses();
}

void DressShopScene::ShowDresses() {
  // Sorting comes before MakeList, as the handlers find entries by their place in shown.
  Sort(shown, static_cast<DressShopOrder>(order->Item()));
  dressList->MakeList(shown);
  // Each time the list is made, the idol changes into its first dress.
  if (!shown.empty()) TryFit(shown.front());
}

// ---- trying on

// Whom it does not fit lets another one try.
int64_t DressShopScene::WearerOf(const LiveDressMaster& dress) const {
  auto fit = dress.FitMaster();
  if (!fit || fit->CharacterIds.empty()) return 0;
  // For idol 5, a dress that fits 2 and 5 is worn by 5, while one that fits 2 and 3 is worn by 2.
  return std::ranges::count(fit->CharacterIds, idol) ? idol : fit->CharacterIds.front();
}

void DressShopScene::TryFit(DressShopListDataRef entry) {
  auto dress = entry->Reward.DressMaster();
  if (!dress) return;
  // The old entry loses its mark before the new one gets it, so tapping the same dress twice
  // leaves it marked. The old entry may no longer be in allData after a purchase; tryFitData still
  // holds it.
  if (tryFitData) tryFitData->IsSelected = false;
  tryFitData = std::move(entry);
  tryFitData->IsSelected = true;
  // Redraws the nodes, so that the mark leaves the old one and appears on the new one.
  dressList->UpdateAllNode();
  room->TryOn(WearerOf(*dress), dress->DressId);
}

Task<> DressShopScene::ChooseIdolAsync() {
  auto chosen = co_await CharacterSelectPopupUseCase::GetSelectCharacterId(CharacterListType::All);
  if (!chosen) co_return;
  idol = *chosen;
  auto dress = tryFitData->Reward.DressMaster();
  // The choice is kept even if another idol has to show this dress, and the next dress that fits
  // the chosen idol is tried on by her.
  if (WearerOf(*dress) != idol) Toast::Show("この衣装は、その子には合わないみたい…", "dress");
  room->TryOn(WearerOf(*dress), dress->DressId);
}

// ---- buying

Task<> DressShopScene::BuyAsync(DressShopListDataRef entry) {
  RewardData tickets(RewardType::CostumeTicket, 0, Player::Instance().UserStatus.costumeTicket);
  // Whoever cannot pay for even one is told so before being asked to confirm.
  if (tickets.Num < entry->Price) co_return co_await DevuPopupCreator::OkPopupAsync(MessageID::DressShopShortage);
  bool isSet = entry->Master.IsSet();
  // A set is bought one at a time: the yes or no becomes 1 or 0. For a single dress the player
  // chooses the number, and 0 ends the purchase in either case.
  int64_t num = isSet ? co_await ConfirmSetAsync(entry) : co_await PrizeTradePopup::AskAsync(*entry, tickets, 1, true);
  if (!num) co_return;
  auto reply = co_await Ask<NetworkModel::ResDressShopResult>({.shopDressId = entry->Master.ShopDressId, .num = num});
  auto& player = Player::Instance();
  if (reply.userStatus) player.CopyUserStatus(*reply.userStatus);
  player.AddDress(reply.userDressList);
  // This has to follow the two updates of the player, or the new entries would count their supply
  // from the old number of dresses. Offers that have ended in the meantime drop out too.
  allData = EntriesAt(Orrery::Common::Utility::GetUnixTime());
  ShowTickets();
  // Fills shown from the new entries; if the last supply of the tab was just bought, it now
  // appears empty.
  ShowTab();
  auto text = GetMessage(MessageID::PrizeShopTraded, entry->Name) + "\n" + GetMessage("DressWhereToWear"_text);
  if (isSet) co_await DevuPopupCreator::OkPopupAsync(text);
  else
    co_await AcquiredRewardsPopup::ShowAndWaitHideAsync(
      {{RewardType::Dress, entry->Reward.Id, num}}, GetMessage(MessageID::ButtonLabelResult), text);
}

Task<bool> DressShopScene::ConfirmSetAsync(DressShopListDataRef set) {
  RewardData tickets(RewardType::CostumeTicket, 0, Player::Instance().UserStatus.costumeTicket);
  auto text =
    GetMessage(MessageID::PrizeShopTradeConfirm, set->Name) + "\n" + GetMessage(MessageID::GachaCostMedal, set->Price, tickets.Name());
  // With 500 tickets and a price of 120 this shows 500 becoming 380. BuyAsync has already turned
  // away whoever has too few, so the second number is not negative.
  DevuValueChangeModel change(tickets.Num, tickets.Num - set->Price, tickets.MiniIconFileName());
  co_return co_await DevuPopupCreator::ResourceUsePopupAsync(text, change, "確認", GetMessage(MessageID::DressSetBottomInformation));
}

DEFINE_COMPONENT(DressShopNode)
DEFINE_COMPONENT(DressSetNode)
DEFINE_COMPONENT(DressSetDetailPopup)
DEFINE_COMPONENT(DressShopScene)

}
