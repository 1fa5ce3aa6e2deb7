/*
 * Shows the unit that fights and lets the player choose another. The frame draws Player's battle
 * unit and on a tap opens the popup, which lists all units of the player. A tapped node sends the
 * choice to the server and then calls OnDecide, which hides the popup. That lets the waiting frame
 * go on, read the battle unit anew and tell its owner.
 */
#include "UnitChange.h"
#include "events/core/EventDataStore.h"
#include "foundation/SceneManager.h"
#include "foundation/text/RichTextExtension.h"
#include "net/SceneRequest.h"
#include "net/messages/UnitEdit.h"
#include "player/Player.h"
#include "ui/popups/PopupCreator.h"
#include "units/Types.h"
#include "units/edit/UnitEditLoadParameter.h"

// The unit is taken by value because the icons are awaited one by one, and the caller's may be
// gone by then.
Task<> BattleUnitView::RenderAsync(NetworkModel::UserUnitNetworkModel unit, BattleStageType type) {
  unitName->SetText(unit.unitName);
  RichTextExtension::SetText(*totalAtk, unit.GetTotalAtk(true));
  RichTextExtension::SetText(*totalHp, unit.GetTotalHp(true));
  auto& bonus = EventDataStore::Instance().StatusBonus();
  bool hasBonus = type == BattleStageType::Raid || type == BattleStageType::DmgraceBattle;
  // The parent is switched, so that whatever stands around the number disappears with it.
  bonusAtk->Host().Parent()->SetActive(hasBonus && bonus.IsExistsAtkBonus());
  bonusHp->Host().Parent()->SetActive(hasBonus && bonus.IsExistsHpBonus());
  if (hasBonus) {
    RichTextExtension::SetText(*bonusAtk, unit.GetTotalBonusATK());
    RichTextExtension::SetText(*bonusHp, unit.GetTotalBonusHp());
  }
  for (size_t i = 0; i < cardIcons.size(); ++i) {
    // Icon 0 is position 1, the leader. An empty place is cleared, or the card of an earlier
    // rendering would stay.
    auto place = unit.GetCardFromPosition(static_cast<int32_t>(UnitGroupId::First), static_cast<int32_t>(i) + 1);
    auto card = place ? place->UserCard() : nullptr;
    if (card) co_await cardIcons[i]->SetDataAsync(card);
    else cardIcons[i]->Clear();
  }
}

// ---- on the screen before a battle

Task<> UnitChangeFrame::InitializeAsync(BattleStageType newType) {
  type = newType;
  unitChangeButton->Clicked().Subscribe(*this, [this] { Forget(ChangeAsync()); });
  if (unitEditButton)
    unitEditButton->Clicked().Subscribe(
      *this, [] { SceneManager::Instance().LoadScene(Scene::UnitEdit, std::make_shared<UnitEditLoadParameter>(UnitEditType::Battle)); });
  co_await view->RenderAsync(Player::Instance().GetBattleUnit(), type);
}

Task<> UnitChangeFrame::ChangeAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<UnitChangePopup>();
  popup->MakeUnitList(type);
  co_await popup->ShowAndWaitHidePopupAsync();
  // This also runs when the popup was closed without a choice. It isn't awaited, so OnUnitChange
  // may be called before the icons are there.
  Forget(view->RenderAsync(Player::Instance().GetBattleUnit(), type));
  if (OnUnitChange) OnUnitChange();
}

// ---- the list

void UnitChangeNode::onCreate() {
  button->Clicked().Subscribe(*this, [this] { Forget(DecideAsync()); });
}

void UnitChangeNode::UpdateData() {
  auto& data = *Data<UnitChangeListData>();
  bool isFighting = data.Data.IsBattle();
  selectedObj->SetActive(isFighting);
  // Neither the unit that fights already nor an empty one can be chosen.
  button->SetInteractable(!isFighting && !data.Data.ActiveList().empty());
  Forget(view->RenderAsync(data.Data, data.BattleType));
}

Task<> UnitChangeNode::DecideAsync() {
  // Held across the request, because the node may show another entry by the time the answer comes.
  auto chosen = std::static_pointer_cast<UnitChangeListData>(Data<UnitChangeListData>()->shared_from_this());
  co_await Ask<NetworkModel::ResMainUnitChange>({.userUnitId = chosen->Data.userUnitId});
  chosen->Data.SetFlag(NetworkModel::UnitFlag::Battle);
  chosen->OnDecide();
}

void UnitChangePopup::MakeUnitList(BattleStageType type) {
  std::vector<std::shared_ptr<UnitChangeListData>> units;
  // Each entry has its own copy of the unit, and its callback closes this popup.
  for (auto& unit : Player::Instance().UserUnitList)
    units.push_back(std::make_shared<UnitChangeListData>(unit, type, [this] { Forget(HideAsync()); }));
  list->MakeList(std::move(units));
}

DEFINE_COMPONENT(BattleUnitView)
DEFINE_COMPONENT(UnitChangeFrame)
DEFINE_COMPONENT(UnitChangeNode)
DEFINE_COMPONENT(UnitChangePopup)
