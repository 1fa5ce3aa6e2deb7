/*
 * Lets the player choose gimmicks for a media jack battle and decide how its boost is paid. The
 * gimmick button opens the menu with its present Choice; there two groups, for attack and for HP,
 * report a new id to the popup, which works out the cost again. OK returns the choice to the
 * button, which shows the icons and tells its owner. The boost popup is separate and merely
 * returns the kind of start that was tapped.
 */
#include "JackGimmicks.h"
#include "foundation/text/Format.h"
#include "foundation/text/RichTextExtension.h"
#include "foundation/text/StringExtension.h"
#include "player/Player.h"
#include "ui/popups/PopupCreator.h"

// At least two digits: id 7 gives jack_gimmick_07.png and id 12 gives jack_gimmick_12.png.
static std::string FileNameOf(int32_t gimmickId) { return Format("jack_gimmick_{0:D2}.png", gimmickId); }

// An id without a row has no effect and, in PriceOf, no price, so callers need not check it first.
int64_t JackGimmickChoice::EffectOf(int32_t gimmickId) {
  auto row = JackBattleGimmickMaster::GetByPK(gimmickId);
  return row ? row->EffectValue : 0;
}
int64_t JackGimmickChoice::PriceOf(int32_t gimmickId) {
  auto row = JackBattleGimmickMaster::GetByPK(gimmickId);
  return row ? row->UseMoney : 0;
}

// ---- the menu

void JackBattleGimmickItem::SetData(const JackBattleGimmickMaster& row) {
  Forget(icon->LoadingIconAsync(FileNameOf(row.GimmickId)));
  label->SetText(row.Name);
  effect->SetText(Format("+{0}%UP", row.EffectValue));
  RichTextExtension::SetText(*money, int64_t{row.UseMoney}, {.hasComma = true});
}

void JackBattleGimmickButtonGroup::Initialize(
  JackBattleGimmickMaster::Kind kind, int32_t selectGimmickId, std::function<void(int32_t)> onChange) {
  // The mark is set silently and before listening, so opening the menu reports no change. The
  // handlers copy onChange and id because they outlive this call.
  auto listen = [&](Toggle& toggle, int32_t id) {
    toggle.SetSilently(id == selectGimmickId);
    toggle.onValueChanged.Add(*this, [onChange, id](bool isOn) {
      // A toggle that goes off is ignored: moving from one item to another reports just the new
      // id.
      if (isOn) onChange(id);
    });
  };
  itemNodeBase->Host().SetActive(false);
  listen(*noneButton, 0);
  for (auto& row : JackBattleGimmickMaster::Load()) {
    if (row.EffectType != static_cast<int32_t>(kind)) continue;
    auto& item = *itemNodeBase->Host().Clone(itemNodeBase->Host().Parent());
    item.SetActive(true);
    item.Get<JackBattleGimmickItem>()->SetData(row);
    listen(*item.Get<Toggle>(), row.GimmickId);
  }
}

void JackBattleGimmickMenuPopup::SetData(JackGimmickChoice selected) {
  choice = selected;
  // Has to happen before the groups are built, so that the toggle for none is marked and the cost
  // leaves the item out.
  for (auto id : {&choice.AtkId, &choice.HpId})
    if (!JackBattleGimmickMaster::GetByPK(*id)) *id = 0;       // is not sold any more
  atkGroup->Initialize(JackBattleGimmickMaster::Kind::Atk, choice.AtkId, [this](int32_t id) {
    choice.AtkId = id;
    UpdateCost();
  });
  hpGroup->Initialize(JackBattleGimmickMaster::Kind::Hp, choice.HpId, [this](int32_t id) {
    choice.HpId = id;
    UpdateCost();
  });
  okButton->Clicked().Subscribe(*this, [this] { setResultValue(choice); });
  // The groups mark their toggles silently, so the first cost must be asked for here.
  UpdateCost();
}

void JackBattleGimmickMenuPopup::UpdateCost() {
  auto money = Player::Instance().UserStatus.money;
  // Having exactly enough will do: 500 against a cost of 500 passes, while 499 turns the cost red,
  // shows the shortage and blocks OK.
  bool isShort = money < choice.Cost();
  RichTextExtension::SetText(*ownGold, money, {.hasComma = true});
  cost->SetText(StringExtension::ToRed(Format("{0:#,0}", choice.Cost()), isShort));
  shortage->SetActive(isShort);
  okButton->SetInteractable(!isShort);
}

void JackBattleGimmickButton::Initialize(std::function<void(const JackGimmickChoice&)> newOnDecide) {
  onDecide = std::move(newOnDecide);
  for (auto& image : {atkItemImage, hpItemImage}) image->Host().SetActive(false);
  button->Clicked().Subscribe(*this, [this] { Forget(ChooseAsync()); });
}

Task<> JackBattleGimmickButton::ChooseAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<JackBattleGimmickMenuPopup>();
  popup->SetData(Choice);
  auto chosen = co_await popup->ShowAndWaitHidePopupAsync(false);
  // Closed without a decision: the former Choice, its icons and the owner's display stay as they
  // are.
  if (!chosen) co_return;
  Choice = *chosen;
  for (auto& [image, id] : {std::pair(atkItemImage, Choice.AtkId), std::pair(hpItemImage, Choice.HpId)}) {
    image->Host().SetActive(id != 0);
    if (id != 0) Forget(image->LoadingIconAsync(FileNameOf(id)));
  }
  onDecide(Choice);
}

// ---- the boost

void JackBoostConsumeSelectPopup::SetData(int64_t currentBoost) {
  pointChangeText->SetText(Format("あと {0} 回", currentBoost));
  // These two conditions exclude each other: 0 points offer the refill, 1 or more offer to spend.
  // The free battle is not touched by either.
  consumeBattleButton->Host().SetActive(currentBoost > 0);
  recoveryButton->Host().SetActive(currentBoost < 1);
  freeBattleButton->Clicked().Subscribe(*this, [this] { setResultValue(JackBattleStart::Free); });
  consumeBattleButton->Clicked().Subscribe(*this, [this] { setResultValue(JackBattleStart::Consume); });
  recoveryButton->Clicked().Subscribe(*this, [this] { setResultValue(JackBattleStart::Recovery); });
}

DEFINE_COMPONENT(JackBattleGimmickItem)
DEFINE_COMPONENT(JackBattleGimmickButtonGroup)
DEFINE_COMPONENT(JackBattleGimmickMenuPopup)
DEFINE_COMPONENT(JackBattleGimmickButton)
DEFINE_COMPONENT(JackBoostConsumeSelectPopup)
