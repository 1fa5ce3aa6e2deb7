/*
 * Lets cards be dragged between the places of a unit and keeps icons, figures and leader skills in
 * step. A place passes its drag events to the shared carrier, which moves icons while the finger
 * is down but exchanges the cards only in `Drop`. Meanwhile the manager shows foreseen figures
 * against the stored ones, through `ForeseeSwap` and `Foresee`. A drop or new data ends in
 * `UpdateStatus`, which recomputes the figures from the places and, when asked, publishes that
 * there is something to save.
 */
#include "UnitEditCards.h"
#include "Hooks.h"
#include "events/core/EventDataStore.h"
#include "foundation/Sounds.h"
#include "storage/SaveManager.h"
#include "ui/widgets/Carrying.h"

// ---- a place

UnitEditCardManagerBase& UnitEditCard::Manager() const { return *GetAbove<UnitEditCardManagerBase>(); }

void UnitEditCard::OnStart() {
  button->Clicked().Subscribe(*this, [this] {
    // The end of a carry or of a long press must not count as a tap too.
    if (isCarried || longTapController->IsInvoked) return;
    if (!Manager().IsReadOnly) Manager().OnTapped.Publish(this);
    else if (UserCard) Forget(ShowPagesAsync());
  });
  longTapController->OnLongTap.Add([this] {
    if (UserCard && !isCarried) Forget(ShowPagesAsync());
  });
}

Task<> UnitEditCard::ShowPagesAsync() {
  auto cards = Manager().Cards();
  // Free places go before the search, so the index fits the pages: of A, none, B, the card B is
  // page 1. Callers have checked that `UserCard` is set.
  std::erase(cards, nullptr);
  auto first = std::ranges::find(cards, UserCard) - cards.begin();
  return ShowCardPagesAsync(std::move(cards), static_cast<int>(first), [this] { Manager().FetchCardAndUpdateView(); });
}

void UnitEditCard::setData() {
  icon->Host().SetActive(true);
  icon->SetData(UserCard);
}
// Just the icon is hidden; the place and its seat stay, so a card can be dropped here.
void UnitEditCard::Clear(std::string_view) { icon->Host().SetActive(false); }

void UnitEditCard::Tell(const Card::UserCard* card, UnitEditInfo info) {
  bool isFigures = info == UnitEditInfo::Figures, isSkill = info == UnitEditInfo::LiveSkills || info == UnitEditInfo::BattleSkills;
  hp->Host().SetActive(card && isFigures);
  atk->Host().SetActive(card && isFigures);
  skill->SetActive(card && isSkill);
  // The figures come from `card`, not from `UserCard`, since a foreseen swap passes the card that
  // would stand here.
  hp->Show(getHp(card));
  atk->Show(getAtk(card));
  if (!card || !isSkill) return;
  auto& skills = card->SkillModel();
  if (info == UnitEditInfo::LiveSkills) ShowSkill(*skillName, *skillDescription, skills.LiveMemberSkill);
  else ShowSkill(*skillName, *skillDescription, skills.BattleMemberSkill);
}

void UnitEditCard::OnDragBegin(const PointerEvent& event) {
  // The answer is kept for the whole drag: when it is refused here, `OnDrag` and `OnDragEnd` do
  // nothing, so a second finger cannot disturb the carrier.
  isCarried = UserCard && !Manager().IsReadOnly && !longTapController->IsInvoked && !Manager().Carrier().IsBusy();
  if (isCarried) Manager().Carrier().Lift(*this, event.position);
}
void UnitEditCard::OnDrag(const PointerEvent& event) {
  if (isCarried) Manager().Carrier().Move(event.position);
}
void UnitEditCard::OnDragEnd(const PointerEvent&) {
  if (std::exchange(isCarried, false)) Manager().Carrier().Drop();
}

// ---- between them

void UnitEditCardCarrier::Lift(UnitEditCard& card, Vec2 at) {
  carried = &card;
  finger = at;
  Carrying::Lift(card.icon->Host(), Host(), liftedScale);
  card.icon->SetLifted(true);
  PlaySE(SE::SelectCursor);
}

void UnitEditCardCarrier::OnUpdate() {
  if (carried) Carrying::Follow(carried->icon->Host(), finger);
}

// Distances stay squared, like the threshold, which saves the root: 100 across and 100 up make
// 20000 and still count, 101 and 100 make 20201 and do not. `carried` must be set.
UnitEditCard* UnitEditCardCarrier::Nearest() const {
  UnitEditCard* nearest = nullptr;
  float least = ContactThreshold;
  for (auto& place : carried->Manager().Places()) {
    auto way = place->Place() - finger;
    float distance = way.x * way.x + way.y * way.y;
    if (distance <= least) {
      least = distance;
      nearest = place.Get();
    }
  }
  return nearest;
}

void UnitEditCardCarrier::Move(Vec2 at) {
  if (!carried) return;                          // all were sent home under the finger
  finger = at;
  auto next = Nearest();
  if (next == carried.Get()) next = nullptr;
  // Animation, sound and foreseen figures run just when the target changes, not with every move of
  // the finger.
  if (next == above.Get()) return;
  if (above) {
    above->light->SetActive(false);
    Send(*above->icon, *above);
  }
  above = next;
  // With no target left, the figures return to those of the cards as they stand.
  if (!above) return carried->Manager().UpdateStatus(false);
  above->light->SetActive(true);
  // Only the icon moves to the carried card's seat; both places keep their `UserCard` until the
  // drop.
  Send(*above->icon, *carried);
  // `Send` has just put the other icon under the carrier, so the carried one is moved to the end
  // again.
  carried->icon->Host().MoveLast();
  PlaySE(SE::SelectCursor);
  carried->Manager().ForeseeSwap(*carried, *above);
}

void UnitEditCardCarrier::Drop() {
  if (!carried) return;
  auto& from = *std::exchange(carried, nullptr);
  from.icon->SetLifted(false);
  if (!above) return Send(*from.icon, from);
  auto& to = *std::exchange(above, nullptr);
  to.light->SetActive(false);
  // Card and icon are exchanged together, so each icon already shows its new place's card; without
  // the second swap, `to.icon` below would be the wrong one.
  std::swap(from.UserCard, to.UserCard);
  std::swap(from.icon, to.icon);
  Send(*to.icon, to);
  Send(*from.icon, from);
  from.Manager().UpdateStatus(true);
}

void UnitEditCardCarrier::Send(UnitEditCardIcon& icon, UnitEditCard& place) {
  auto& body = icon.Host();
  // The icon keeps its world placement under the new parent, so the glide starts where it is seen;
  // the goal is then given in the carrier's own coordinates.
  body.SetParent(&Host(), KeepWorldPlacement);
  Carrying::Land(body, place.seat->Scale().x);
  Tween::Position(body, Vec3(Host().ToLocal(place.Place()), 0), 0.22f)
    .SetEase(Ease::OutCubic)
    .OnComplete([this, moved = Ref(&icon), goal = Ref(&place)] { Settle(*moved, *goal); });
}

void UnitEditCardCarrier::Settle(UnitEditCardIcon& icon, UnitEditCard& place) {
  auto& body = icon.Host();
  // A tween still running would pull the icon away again. The parent comes before the position,
  // since zero is meant relative to the seat.
  Tween::KillAll(body);
  body.SetParent(place.seat.Get());
  body.SetAnchoredPosition(Vec2{});
  body.SetRotation(0);
  body.SetScale(1);
}

// Ends a carry at once without exchanging cards. Clearing `carried` makes `Move` and `Drop` of a
// finger still down return early.
void UnitEditCardCarrier::SettleAll(std::span<const Ref<UnitEditCard>> places) {
  if (above) above->light->SetActive(false);
  if (carried) carried->icon->SetLifted(false);
  carried = above = nullptr;
  for (auto& place : places) Settle(*place->icon, *place);
}

// ---- a group

void UnitEditGroup::SetGroupStatus(std::span<const std::shared_ptr<Card::UserCard>> shown, UnitEditInfo info) {
  UnitFigures figures(shown, IsAura());
  hp->Show(figures.Hp);
  atk->Show(figures.Atk);
  for (size_t i = 0; i < cards.size(); ++i) cards[i]->Tell(shown[i].get(), info);
}

void UnitEditLeaderSkill::Show(const Card::UserCard* leader) {
  auto skills = leader ? &leader->SkillModel() : nullptr;
  auto battle = skills ? skills->UserCardBattleLeaderSkill.CurrentSkill() : std::nullopt;
  battleSkillName->SetText(battle ? battle->SkillName() : "");
  battleSkillDescription->SetText(battle ? battle->SkillDescription() : "");
  // Without a leader nothing counts as locked: the texts are empty, in the released colours.
  bool isLocked = skills && !skills->UserCardBattleLeaderSkill.IsReleased;
  battleSkillLocked->SetActive(isLocked);
  battleSkillFrame->SetColor(isLocked ? lockedFrameColor : releasedFrameColor);
  for (auto text : {battleSkillName.Get(), battleSkillDescription.Get()}) text->SetColor(isLocked ? lockedTextColor : releasedTextColor);
  auto live = skills && skills->LiveLeaderSkill ? &*skills->LiveLeaderSkill : nullptr;
  liveSkillName->SetText(live ? live->SkillName() : "");
  liveSkillDescription->SetText(live ? live->SkillDescription() : "");
}

void UnitEditTypeAtk::OnCreate() {
  plate->SetColor(ovo::CardTypeUtility::ColorOf(type));
  sign->SetName(ovo::CardTypeUtility::SignOf(type));
  auto row = CardTypeMaster::GetByPK(static_cast<int64_t>(type));
  name->SetText(row ? row->TypeName : "");
}

// ---- all of them

void UnitEditCardManagerBase::OnCreate() {
  // The order, group after group with each leader first, is what `ShowFigures` relies on when it
  // cuts the cards into groups.
  for (auto& group : groups) std::ranges::copy(group->Cards(), std::back_inserter(places));
  auraToggle->SetSilently(SaveManager::GetBool(SaveKey::UnitEditIsAura, false));
  SetAura(auraToggle->IsOn());
}

void UnitEditCardManagerBase::OnStart() {
  auraToggle->onValueChanged.Add([this](bool on) {
    SaveManager::SetBool(SaveKey::UnitEditIsAura, on);
    SetAura(on);
    UpdateStatus(false);
  });
}

void UnitEditCardManagerBase::OnDestroy() {
  OnTapped.Complete();
  OnUpdatedShouldSave.Complete();
  OnAuraChanged.Complete();
}

void UnitEditCardManagerBase::onToggleAura() {
  UnitEditAuraToggleStatus::onToggleAura();
  for (auto& group : groups) group->SetAura(IsAura());
  for (auto& place : places) place->SetAura(IsAura());
  OnAuraChanged.Publish(IsAura());
}

UnitCards UnitEditCardManagerBase::Cards() const {
  UnitCards cards;
  for (auto& place : places) cards.push_back(place->UserCard);
  return cards;
}
bool UnitEditCardManagerBase::IsEmpty() const {
  return std::ranges::none_of(places, [](auto& place) { return place->UserCard != nullptr; });
}

void UnitEditCardManagerBase::SetData(const UnitCards& cards, bool shouldSave) {
  // A carry across the change would otherwise drop into the new unit and swap its cards.
  carrier->SettleAll(places);
  for (size_t i = 0; i < places.size(); ++i) places[i]->SetData(i < cards.size() ? cards[i] : nullptr);
  UpdateStatus(shouldSave);
}

void UnitEditCardManagerBase::FetchCardAndUpdateView() {
  for (auto& place : places) {
    if (!place->UserCard) continue;
    place->UserCard->FetchMyUserCardModel();
    place->UpdateView();
  }
  UpdateStatus(false);
}

void UnitEditCardManagerBase::ForeseeSwap(const UnitEditCard& a, const UnitEditCard& b) {
  // The swap is made in a copy; places and stored figures stay as they are.
  auto cards = Cards();
  auto indexOf = [this](auto& place) {
    return static_cast<size_t>(std::ranges::find(places, &place, &Ref<UnitEditCard>::Get) - places.begin());
  };
  std::swap(cards[indexOf(a)], cards[indexOf(b)]);
  Foresee(cards);
}

// ---- of a saved unit

void UnitEditCardManager::OnStart() {
  UnitEditCardManagerBase::OnStart();
  infoToggler->Info.Changes().Subscribe(*this, [this] { UpdateStatus(false); });
  eventStatusBonusInfoButton->Clicked().Subscribe(*this, [] { Forget(Hooks::showBonusIdols()); });
}

void UnitEditCardManager::OnDestroy() {
  UnitEditCardManagerBase::OnDestroy();
  OnShown.Complete();
}

void UnitEditCardManager::onToggleAura() {
  tension->SetColor(StatusColor());
  for (auto& type : typeAtkList) type->number->SetColor(StatusColor());
  UnitEditCardManagerBase::onToggleAura();
}

UnitFigures UnitEditCardManager::ShowFigures(const UnitCards& cards, const UnitFigures* before) {
  UnitFigures now(cards, IsAura());
  auto show = [&](RollingNumber& number, int64_t UnitFigures::* value) {
    number.Show(now.*value, before ? std::optional(before->*value) : std::nullopt);
  };
  show(*hp, &UnitFigures::Hp);
  show(*atk, &UnitFigures::Atk);
  show(*tension, &UnitFigures::Tension);
  // Slot 0 of `LiveAtk` is passed over: entry 0 of the list shows `LiveAtk[1]`.
  for (size_t i = 0; i < typeAtkList.size(); ++i)
    typeAtkList[i]->number->Show(now.LiveAtk[i + 1], before ? std::optional(before->LiveAtk[i + 1]) : std::nullopt);
  for (size_t i = 0; i < groups.size(); ++i) {
    // Group i starts at card i * GroupSize, so `cards` needs an entry for free places too, or the
    // span would run past the end.
    auto group = std::span(cards).subspan(i * UnitFigures::GroupSize, UnitFigures::GroupSize);
    groups[i]->SetGroupStatus(group, infoToggler->Info);
    leaderSkills[i]->Show(group.front().get());
  }
  return now;
}

void UnitEditCardManager::ShowEventBonus() {
  auto& bonus = EventDataStore::Instance().StatusBonus();
  eventStatusBonusObject->SetActive(bonus.IsExistsStatusBonus());
  eventAtkBonusObject->SetActive(bonus.IsExistsAtkBonus());
  eventHpBonusObject->SetActive(bonus.IsExistsHpBonus());
  eventAtkBonusText->Show(figures.EventAtkBonus);
  eventHpBonusText->Show(figures.EventHpBonus);
}

void UnitEditCardManager::UpdateStatus(bool shouldSave) {
  auto cards = Cards();
  // Stored first, because `ShowEventBonus` reads it and later foreseen swaps are compared with it.
  figures = ShowFigures(cards);
  ShowEventBonus();
  idol->Show(cards.front().get());
  OnShown.Publish(cards);
  noCardFader->SetActive(figures.IsEmpty);
  liveStageEditButton->SetInteractable(!figures.IsEmpty);
  if (shouldSave) OnUpdatedShouldSave.Publish();
}

DEFINE_COMPONENT(UnitEditCard)
DEFINE_COMPONENT(UnitEditCardCarrier)
DEFINE_COMPONENT(UnitEditGroup)
DEFINE_COMPONENT(UnitEditLeaderSkill)
DEFINE_COMPONENT(UnitEditTypeAtk)
DEFINE_COMPONENT(UnitEditCardManager)
