/*
 * Lists the player's ornaments, either to fill a slot or, with character 0, just to browse. Fill
 * wraps the repository's ornaments in items, MakeList sorts them for the scroll list, and Render
 * derives buttons and counter from their marks. A tap puts the ornament on, opens its details or,
 * in sell mode, marks it for sale. Wearing and detaching set the flag that ChooseAsync returns
 * once the popup is hidden; a sale doesn't, because only unworn ornaments can be marked.
 */
#include "OrnamentSelectPopup.h"
#include "OrnamentDetailPopup.h"
#include "foundation/text/StringExtension.h"
#include "player/Player.h"
#include "storage/SaveManager.h"
#include "storage/SystemConfigMaster.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"
#include "ui/popups/SimplePopup.h"
#include "ui/sorting/SortModel.h"

// ---- one of them

void OrnamentSelectListNode::UpdateData() {
  auto item = Data<OrnamentListData>();
  auto master = item->Data->Master();
  // The texture is loaded only when the node gets another kind: from ornament 5 to 8 it loads,
  // while a redraw after a mark on the same one does not.
  if (auto id = item->Data->OrnamentId; std::exchange(shown, id) != id && master)
    ResourceManager::Instance().LoadTexture(*image, master->GetImageFileName());
  auto wearer = item->Data->CharacterMaster();
  owner->SetActive(wearer);
  if (auto id = item->Data->CharacterId; std::exchange(shownOwner, id) != id && wearer)
    ResourceManager::Instance().LoadTexture(*ownerFace, wearer->GetSquareFaceFileName());
  // While selling, worn ornaments are locked; otherwise only the one that already lies in the slot
  // is.
  bool isSelling = GetAbove<OrnamentSelectPopup>()->IsSellMode(), canTap = isSelling ? item->CanSelectForSelling() : !item->IsThere;
  selectionMark->SetActive(isSelling && item->IsSelected);
  lockImage->SetActive(!canTap);
  Get<Button>()->SetInteractable(canTap);
}

void Ornament::Sort(std::vector<std::shared_ptr<OrnamentListData>>& items, OrnamentOrder order) {
  using enum OrnamentOrder;
  // The sign lets one sort serve both directions: rarities 3 and 5 become the keys -3 and -5 for
  // RarityDesc but stay 3 and 5 for RarityAsc.
  int direction = order == RarityAsc || order == AtkAsc || order == HpAsc ? 1 : -1;
  auto value = [order](auto& ornament) -> int64_t {
    auto master = ornament.Master();
    // GetDateDesc needs no master, as it goes by UserOrnamentId; the other orders count a missing
    // master as 0.
    if (order != GetDateDesc && !master) return 0;
    switch (order) {
      case RarityDesc:
      case RarityAsc: return master->Rarity;
      case AtkDesc:
      case AtkAsc: return master->Atk;
      case HpDesc:
      case HpAsc: return master->Hp;
      default: return ornament.UserOrnamentId;
    }
  };
  SortByKey(items, true, [=](auto& item) {
    auto wearer = item->Data->CharacterMaster();
    // Equal values are split by kind, then by the wearer's EpisodeSortId, which keeps its sign in
    // both directions; unworn ones count as 0 there.
    return std::tuple(direction * value(*item->Data), direction * item->Data->OrnamentId, wearer ? wearer->EpisodeSortId : 0);
  });
}

// ---- all of them

void OrnamentSelectPopup::OnCreate() {
  using enum OrnamentOrder;
  order->Initialize({{GetDateDesc, "最近入手順", true}, {RarityDesc, "レア度高い順"}, {RarityAsc, "レア度低い順"},
                      {AtkDesc, "ATKアップ高い順"}, {AtkAsc, "ATKアップ低い順"}, {HpDesc, "HPアップ高い順"}, {HpAsc, "HPアップ低い順"}},
    SaveManager::GetInt(SaveKey::OrnamentSelectFilter, 0));
  order->OnItemChange().Subscribe(*this, [this](int32_t type) {
    SaveManager::SetInt(SaveKey::OrnamentSelectFilter, type);
    SaveManager::Save();
    MakeList();
  });
  list->AddNodeTapEvent([this](int index) { Forget(TapAsync(items[static_cast<size_t>(index)])); });
  list->context().OnLongTapped.Add([this](int index) {
    auto& ornament = *items[static_cast<size_t>(index)]->Data;
    PlaySE(SE::ButtonTap);
    Forget(OrnamentDetailPopup::ShowAsync(ornament.Master(), ornament.CharacterId));
  });
  sellModeButton->Clicked().Subscribe(*this, [this] {
    isSellMode = !isSellMode;
    // Marks don't outlive a switch of the mode; this also renders the new mode.
    SelectAll(false);
  });
  checkAllButton->Clicked().Subscribe(*this, [this] { SelectAll(true); });
  uncheckAllButton->Clicked().Subscribe(*this, [this] { SelectAll(false); });
  sellButton->Clicked().Subscribe(*this, [this] { Forget(SellAsync()); });
  detachAllButton->Clicked().Subscribe(*this, [this] { Forget(DetachAllAsync()); });
}

Task<bool> OrnamentSelectPopup::ChooseAsync(int64_t characterId, int64_t slot) {
  auto popup = co_await PopupCreator::CreatePopupAsync<OrnamentSelectPopup>();
  auto hasChanged = popup->hasChanged = std::make_shared<bool>();
  popup->Fill(characterId, slot);
  co_await popup->ShowAndWaitHidePopupAsync();
  co_return *hasChanged;
}

void OrnamentSelectPopup::Fill(int64_t id, int64_t position) {
  characterId = id;
  slot = position;
  items.clear();
  // Without the check of characterId, browsing would lock the ornaments that were taken off: they
  // carry character 0 and slot -1, just what BrowseAsync passes.
  for (auto& ornament : Ornament::OrnamentRepository::Instance().Get())
    items.push_back(
      std::make_shared<OrnamentListData>(ornament, characterId && ornament->CharacterId == characterId && ornament->SlotPosition == slot));
  MakeList();
}

void OrnamentSelectPopup::MakeList() {
  Ornament::Sort(items, static_cast<OrnamentOrder>(order->Item()));
  list->MakeList(items);
  Render();
}

void OrnamentSelectPopup::Render() {
  auto selected = std::ranges::count(items, true, &OrnamentListData::IsSelected);
  sellModeButton->Select(isSellMode);
  sellModeText->SetText(isSellMode ? "やめる" : "売却する");
  sellButtons->SetActive(isSellMode);
  detachAllButton->Host().SetActive(!isSellMode);
  checkAllButton->Host().SetActive(selected == 0);
  uncheckAllButton->Host().SetActive(selected > 0);
  sellButton->SetInteractable(selected > 0);
  detachAllButton->SetInteractable(std::ranges::any_of(items, [](auto& item) { return item->Data->CharacterId > 0; }));
  count->SetText(
    isSellMode ? fmt::format("{}個選択中", selected) : fmt::format("{}/{}", items.size(), GetValue(ConfigDefinition::MaxOwnOrnamentNum)));
  list->UpdateAllNode();
}

void OrnamentSelectPopup::SelectAll(bool isSelected) {
  for (auto& item : items) item->IsSelected = isSelected && item->CanSelectForSelling();
  Render();
}

// The item is taken by value, so it lives through the waits below even if the list is filled anew.
Task<> OrnamentSelectPopup::TapAsync(std::shared_ptr<OrnamentListData> item) {
  auto& ornament = *item->Data;
  if (isSellMode) {
    item->IsSelected = !item->IsSelected;
    co_return Render();
  }
  if (!characterId) co_return co_await OrnamentDetailPopup::ShowAsync(ornament.Master(), ornament.CharacterId);
  // Only taking it from another idol needs a yes; moving it between slots of the same idol
  // doesn't.
  if (auto wearer = ornament.CharacterMaster(); wearer && ornament.CharacterId != characterId)
    if (!co_await DevuPopupCreator::YesNoPopupAsync(
          MessageManager::GetMessage(MessageID::OrnamentHasAlreadyAttachCharacter, wearer->CharacterName)))
      co_return;
  co_await Ornament::WearAsync(Ornament::Swap(ornament, characterId, slot));
  *hasChanged = true;
  co_await HideAsync();
}

// Expects at least one ornament, since it reads the first; the sell button is enabled only with a
// mark. The kind is named when all are the same, otherwise the question uses a general word.
static Task<bool> ConfirmSaleAsync(const std::vector<Ornament::View>& sold, int64_t money) {
  auto master = sold.front()->Master();
  bool areSame = master && std::ranges::all_of(sold, [&](auto& one) { return one->OrnamentId == sold.front()->OrnamentId; });
  auto question = fmt::format(
    "{} {}個を、{}", areSame ? master->Name : "コーデアイテム", sold.size(), MessageManager::GetMessage(MessageID::SellConfirm));
  // With a maximum of 1000 and 990 in hand, a sale for 20 brings the warning, one for 10 doesn't.
  if (Player::Instance().UserStatus.money + money > GetValue(ConfigDefinition::MaxGold))
    question = StringExtension::ToRed(question + "\n" + MessageManager::GetMessage(MessageID::SellWarningMax), RedType::ExceptFirst);
  auto popup = co_await SimplePopup::CreateInstanceAsync();
  popup->AddTitle();
  popup->AddTopInformation(question);
  popup->AddSellArea(money);
  auto isSure = std::make_shared<bool>();
  popup->AddButton(MessageID::ButtonLabelYes, [isSure] { *isSure = true; }, MessageID::ButtonLabelNo);
  co_await popup->WaitHidePopupAsync();
  co_return *isSure;
}

Task<> OrnamentSelectPopup::SellAsync() {
  std::vector<Ornament::View> sold;
  int64_t money = 0;
  for (auto& item : items)
    if (item->IsSelected) {
      sold.push_back(item->Data);
      if (auto master = item->Data->Master()) money += master->SellNum;
    }
  if (!co_await ConfirmSaleAsync(sold, money)) co_return;
  co_await Ornament::SellAsync(sold);
  // Reached only after the server agreed, so a refused sale leaves list and marks alone.
  std::erase_if(items, [](auto& item) { return item->IsSelected; });
  MakeList();
}

Task<> OrnamentSelectPopup::DetachAllAsync() {
  if (!co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::OrnamentDetachAllConfirm))) co_return;
  std::vector<Ornament::View> worn;
  for (auto& ornament : Ornament::OrnamentRepository::Instance().Get())
    if (ornament->CharacterId > 0) worn.push_back(ornament);
  co_await Ornament::DetachAsync(std::move(worn));
  *hasChanged = true;
  // Comes after the update, because the slot row reads the repository again at once.
  OnDetachedAll.Publish();
  // The items still hold the ornaments as they were worn, so the list is built anew.
  Fill(characterId, slot);
}

DEFINE_COMPONENT(OrnamentSelectListNode)
DEFINE_COMPONENT(OrnamentSelectPopup)
