/*
 * Fills a list with storage places and carries out what the buttons of a row ask for. Initialize
 * makes one row for each place, and the rows point at the places themselves, so a purchase or a
 * new name is written straight into the opener's data. A node finds its popup above it and hands
 * over its row. After a successful change Changed works out all row states again, redraws the
 * nodes and tells the subscribers, in that order.
 */
#include "DormitoryInfoListPopup.h"
#include "foundation/text/NumberExtension.h"
#include "player/Player.h"

using ovo::Idol::DormitoryInfoModel;

// ---- the rows

void DormitoryInfoListPopup::Initialize(DormitoryPopupModel model) {
  selectedCardNum = model.SelectedCardNum;
  auto add = [&](DormitoryInfoModel& place) {
    auto row = std::make_shared<DormitoryInfoScrollListData>();
    // Rows keep a bare pointer. The opener's vector must therefore outlive the popup and must not
    // grow or shrink meanwhile; the main roster has its own place in the member tamsel for the
    // same reason.
    row->Info = &place;
    // No CurrentId means the main roster, so its fixed id is put in for the comparison.
    row->IsCurrentSelect = place.UserDormitoryId == model.CurrentId.value_or(DormitoryInfoModel::TamselDormitoryId);
    rows.push_back(std::move(row));
  };
  if (model.IncludeTamsel) add(tamsel.emplace());
  for (auto& place : model.Dormitories) add(place);
  UpdateSelectableState();
  dormitoryInfoScrollList->MakeList(rows);
}

void DormitoryInfoListPopup::UpdateSelectableState() {
  for (size_t i = 0; i < rows.size(); ++i) {
    auto& row = *rows[i];
    // Room is needed for the whole selection. The current place can't be chosen either, but it
    // gets no message, as nothing is wrong with it.
    bool hasRoom = row.Info->CanMoveCard(selectedCardNum);
    row.IsSelectable = hasRoom && !row.IsCurrentSelect;
    row.AttentionMessage = hasRoom || row.IsCurrentSelect ? "" : MessageManager::GetMessage(MessageID::DormitoryOverSelectCardNumWarning);
    // A place is on sale once the one before it is bought. With A and B bought and C and D not, C
    // can be bought and D can't; buying C opens D, which is why a change recalculates every row.
    row.CanBuy = i == 0 || rows[i - 1]->Info->IsBoughtDormitory();
  }
  // Shown while no dormitory is bought or can be bought in this list, which includes a list
  // without any dormitory. The main roster does not count.
  firstHint->SetActive(
    std::ranges::none_of(rows, [](auto& row) { return !row->Info->IsTamsel() && (row->CanBuy || row->Info->IsBoughtDormitory()); }));
}

void DormitoryInfoListPopup::Changed(const Row& row) {
  UpdateSelectableState();
  dormitoryInfoScrollList->UpdateAllNode();
  onUpdated.Publish(row->Info);
}

Task<> DormitoryInfoListPopup::BuyAsync(Row row) {
  auto& place = *row->Info;
  auto reply = co_await ovo::BuyDormitoryUseCase::BuyDormitoryAsync(place);
  if (!reply) co_return;
  // The reply goes into the place before Changed runs, since the row states are worked out from
  // it.
  place.UserDormitoryId = reply->userDormitoryId;
  place.Price = reply->price;
  if (reply->userStatus) Player::Instance().CopyUserStatus(*reply->userStatus);
  ovo::BuyDormitoryUseCase::ShowBuyDormitorySuccessPopup(place);
  Changed(row);
}

Task<> DormitoryInfoListPopup::ExtendAsync(Row row) {
  if (co_await ovo::ExtendDormitoryUseCase::ExtendAsync(row->Info)) Changed(row);
}

Task<> DormitoryInfoListPopup::RenameAsync(Row row, std::string newName) {
  if (co_await ovo::RenameDormitoryUseCase::RenameDormitoryAsync(row->Info, newName)) {
    row->Info->DormitoryName = newName;
    // On failure DormitoryName is still the old one, so redrawing puts it back into the input
    // field.
    Changed(row);
  } else dormitoryInfoScrollList->UpdateAllNode();
}

// ---- one of them

void DormitoryInfoScrollListNode::onCreate() {
  using Popup = DormitoryInfoListPopup;
  // Looked up at the moment of the click, because a node may show another row by then than at its
  // creation. The shared pointer keeps that row alive while the server is asked.
  auto row = [this] { return std::static_pointer_cast<DormitoryInfoScrollListData>(data()->shared_from_this()); };
  selectButton->Clicked().Subscribe(*this, [=, this] { GetAbove<Popup>()->Select(row()); });
  buyButton->Clicked().Subscribe(*this, [=, this] { Forget(GetAbove<Popup>()->BuyAsync(row())); });
  extendButton->Clicked().Subscribe(*this, [=, this] { Forget(GetAbove<Popup>()->ExtendAsync(row())); });
  dormitoryNameInputField->Initialize("");
  dormitoryNameInputField->onEndEdit.Add(*this, [=, this](const std::string&) {
    // Editing can also end when the node has no row any more; then there is nothing to rename.
    if (data()) Forget(GetAbove<Popup>()->RenameAsync(row(), dormitoryNameInputField->GetText()));
  });
}

void DormitoryInfoScrollListNode::UpdateData() {
  auto row = Data<DormitoryInfoScrollListData>();
  if (!row) return;
  auto& place = *row->Info;
  bool isBought = place.IsTamsel() || place.IsBoughtDormitory();
  icon->SetName(place.IsTamsel() ? "person" : "home");
  fixedName->SetText(place.IsBoughtDormitory() ? "" : place.DormitoryName);
  dormitoryNameInputField->Host().SetActive(place.IsBoughtDormitory());
  // A redraw caused by another row must not overwrite what the player is typing.
  if (!dormitoryNameInputField->IsEditing()) dormitoryNameInputField->SetText(place.DormitoryName);
  cardNumText->SetText(NumberExtension::ToStringWithColorTag(place.CardNum, place.IsCardMax(), OvoColor::TextOwnNumOverflow) + "/" +
    std::to_string(place.CardMaxNum));
  // A place with a maximum of 0 still gets the range 0 to 1, so that the slider's range is not
  // empty.
  room->SetRange(0, static_cast<float>(std::max<int64_t>(place.CardMaxNum, 1)));
  room->Set(static_cast<float>(place.CardNum));
  // Before the purchase the lack of room is no concern, so the message waits until the place can
  // be used.
  warningText->SetText(isBought ? row->AttentionMessage : "");

  disableCoverObject->SetActive(!isBought);
  priceText->SetText(NumberExtension::ToCommaString(place.Price));
  buyButton->SetInteractable(row->CanBuy);
  extendButton->Host().SetActive(place.CanExtend());
  selectButton->Host().SetActive(isBought);
  selectButton->SetInteractable(row->IsSelectable);
  selectButtonLabel->SetText(
    MessageManager::GetMessage(row->IsCurrentSelect ? MessageID::ButtonLabelCurrentSelect : MessageID::ButtonLabelSelect));
}

DEFINE_COMPONENT(DormitoryInfoScrollListNode)
DEFINE_COMPONENT(DormitoryInfoListPopup)
