/*
 * Fills the panels that tell of cards in the editor: figures, event bonus, skills and the
 * difference between two cards. A card comes in through SetData, which leads to setData or,
 * without a card, to Clear; the comparable panel extends both and calls its base first. A change
 * of the aura switch reads the figures again and then the difference. The toggler holds two
 * independent choices, battle or live and figures or skills, and publishes what they amount to as
 * Info.
 */
#include "UnitEditStatus.h"
#include "UnitEditScene.h"
#include "cards/detail/CardDetailPopup.h"
#include "events/core/EventDataStore.h"
#include "foundation/InputBlocker.h"
#include "foundation/text/Format.h"

// ---- a card

void UnitEditCardIcon::SetData(std::shared_ptr<Card::UserCard> card) {
  // A blink left from the card before would go on writing its own percentages over the new ones.
  blink.Kill();
  bonus->Host().SetActive(false);
  auto row = card ? card->CardMaster() : nullptr;
  pointUpIcon->SetActive(row && row->HasPointUpBonus(UnitEditLoadParameter::Current()->JackTeamId));
  if (row) ShowBonus(*card);
  // Comes last because it gives the card away, while the lines above still read it. An empty card
  // goes the same way and clears the icon.
  Forget(cardIcon->SetDataAsync(std::move(card), true));
}

// Where the event gives her both, they take turns.
void UnitEditCardIcon::ShowBonus(const Card::UserCard& card) {
  auto& event = EventDataStore::Instance().StatusBonus();
  float atk = event.GetEventAtkBonusPercentage(*card.CardMaster(), card.IsStarRarity());
  float hp = event.GetEventHpBonusPercentage(*card.CardMaster(), card.IsStarRarity());
  // SetData has already hidden the panel, so there is nothing to undo here.
  if (atk == 0 && hp == 0) return;
  auto show = [this, atk, hp](bool isAtk) {
    bonusLabel->SetText(isAtk ? "ATK" : "HP");
    bonusText->SetText(Format("+{0:F1}%", isAtk ? atk : hp));
  };
  bonus->Host().SetActive(true);
  // A blink that was killed halfway may have left the panel half faded.
  bonus->SetAlpha(1);
  show(atk != 0);
  if (atk == 0 || hp == 0) return;
  // One turn takes 2 seconds: 1.6 shown, 0.2 fading out, 0.2 fading in. The text changes between
  // the fades, while nothing is visible.
  blink = Tween::Sequence().Wait(1.6f).Append(Tween::Alpha(*bonus, 0, 0.2f));
  // isAtk lives inside the lambda and survives the loops. It starts true since ATK is on show, so
  // the first change brings HP.
  blink.Append([show, isAtk = true]() mutable { show(isAtk = !isAtk); }).Append(Tween::Alpha(*bonus, 1, 0.2f));
  blink.SetLoops(-1).SetTarget(*this);
}

void UnitEditCardIcon::SetLifted(bool isLifted) {
  // Otherwise a quick lift and drop would leave two fades pulling at the same alpha.
  Tween::KillAll(*shadow);
  Tween::Alpha(*shadow, isLifted ? 1 : 0, 0.14f);
}

void UnitEditCardStatus::setData() {
  icon->SetData(UserCard);
  hp->Show(getHp(UserCard.get()));
  atk->Show(getAtk(UserCard.get()));
}

void UnitEditCardStatus::Clear(std::string_view fillString) {
  icon->Clear();
  hp->ShowNone(fillString);
  atk->ShowNone(fillString);
}

void UnitEditCardStatus::onToggleAura() {
  UnitEditAuraToggleStatus::onToggleAura();
  // A free place keeps its filler text; figures of 0 would replace it.
  if (!UserCard) return;
  hp->Show(getHp(UserCard.get()));
  atk->Show(getAtk(UserCard.get()));
}

// From there a way leads to the lessons, unless it would lose what is not saved.
Task<> ShowCardPagesAsync(std::vector<std::shared_ptr<Card::UserCard>> cards, int first, std::function<void()> onChange) {
  // Without an edit scene the way out is closed too, not only with unsaved edits.
  auto scene = ObjectWorld::Find<UnitEditScene>();
  Popup::CardDetailPopup::Cards pages;
  for (auto& card : cards) pages.emplace_back(std::move(card), false);
  return Popup::CardDetailPopup::ShowAndWaitHideAsync(std::move(pages), first,
    {.CannotMoveScene = !scene || scene->IsChanged(), .OnChanged = [onChange = std::move(onChange)](int) { onChange(); }});
}

// ---- beside another one

void UnitEditComparableCardStatus::OnStart() {
  longTapController->OnLongTap.Add([this] {
    if (UserCard) Forget(ShowCardPagesAsync({UserCard}, 0, [this] { updateModelAndView(); }));
  });
}

void UnitEditComparableCardStatus::updateModelAndView() {
  // Fetched first, so that both this panel and the listeners of the publish below see the changed
  // card.
  UserCard->FetchMyUserCardModel();
  setData();
  onSelectedCardStatusChanged.Publish(UserCard);
}

void UnitEditComparableCardStatus::showDiff(RollingNumber& number, Object& upIcon, Object& downIcon, int64_t diff) {
  number.SetColor(diff > 0 ? upColor : diff < 0 ? downColor : StatusColor());
  upIcon.SetActive(diff > 0);
  downIcon.SetActive(diff < 0);
}

void UnitEditComparableCardStatus::Compare() {
  if (!compareTarget) return;
  auto own = UserCard.get(), other = compareTarget->UserCard.get();
  // If either side is free the difference is 0, which takes away arrows and colors. With both, 500
  // against 450 gives 50: the up color and the up arrow. Only this panel is marked, not the
  // target.
  bool both = own && other;
  showDiff(*hp, *hpUpIcon, *hpDownIcon, both ? getHp(own) - getHp(other) : 0);
  showDiff(*atk, *atkUpIcon, *atkDownIcon, both ? getAtk(own) - getAtk(other) : 0);
}

void UnitEditComparableCardStatus::setData() {
  UnitEditCardStatus::setData();
  Compare();
  auto card = UserCard->CardMaster();
  cardName->SetText(card ? card->CardName : "");
  level->SetText(Format("Lv {0}", UserCard->BasicStatusModel().Level));
  auto& skills = UserCard->SkillModel();
  ShowSkill(*liveLeaderSkillName, *liveLeaderSkillDescription, skills.LiveLeaderSkill);
  ShowSkill(*liveSkillName, *liveSkillDescription, skills.LiveMemberSkill);
  ShowSkill(*battleLeaderSkillName, *battleLeaderSkillDescription, skills.UserCardBattleLeaderSkill.CurrentSkill());
  ShowSkill(*battleSkillName, *battleSkillDescription, skills.BattleMemberSkill);
  battleLeaderSkillLocked->SetActive(!skills.UserCardBattleLeaderSkill.IsReleased);
}

void UnitEditComparableCardStatus::Clear(std::string_view fillString) {
  UnitEditCardStatus::Clear(fillString);
  Compare();
  level->SetText(fillString);
  battleLeaderSkillLocked->SetActive(false);
  for (auto text : {&cardName, &liveLeaderSkillName, &liveLeaderSkillDescription, &liveSkillName, &liveSkillDescription,
         &battleLeaderSkillName, &battleLeaderSkillDescription, &battleSkillName, &battleSkillDescription})
    (*text)->SetText(std::string(fillString));
}

void UnitEditComparableCardStatus::onToggleAura() {
  UnitEditCardStatus::onToggleAura();
  // The base has just painted both figures in the plain status color, so the colors of the
  // difference have to be put back.
  Compare();
}

// ---- what is told of a unit

void UnitEditInfoToggler::Choose(std::vector<State>& states, size_t chosen) {
  for (size_t i = 0; i < states.size(); ++i) {
    // The button of the chosen state goes dead, so it cannot be chosen twice in a row.
    for (auto& button : states[i].Buttons) button->SetInteractable(i != chosen);
    for (auto& panel : states[i].Panels)
      if (i != chosen) panel->SetActive(false);
  }
  for (auto& panel : states[chosen].Panels) panel->SetActive(true);      // one may belong to several
}

// The handlers keep a reference to `states`, so it has to live as long as this component, as its
// own fields do.
void UnitEditInfoToggler::Connect(std::vector<State>& states, std::function<void(size_t)> onChosen) {
  for (size_t i = 0; i < states.size(); ++i)
    for (auto& button : states[i].Buttons)
      button->Clicked().Subscribe(*this, [&states, i, onChosen] {
        Choose(states, i);
        onChosen(i);
      });
}

void UnitEditInfoToggler::OnStart() {
  isBattle = UnitEditLoadParameter::Current()->EditType == UnitEditType::Battle;
  Choose(battleOrLive, isBattle ? 0 : 1);
  Choose(statusOrSkill, 0);
  Connect(battleOrLive, [this](size_t chosen) {
    isBattle = chosen == 0;
    Tell();
  });
  Connect(statusOrSkill, [this](size_t chosen) {
    // OpenAsync sets isOpen before its first wait, so Tell already sees the new value while the
    // area is still moving.
    Forget(OpenAsync(chosen != 0));
    Tell();
  });
}

void UnitEditInfoToggler::Tell() {
  Info = !isOpen ? UnitEditInfo::Figures : isBattle ? UnitEditInfo::BattleSkills : UnitEditInfo::LiveSkills;
}

Task<> UnitEditInfoToggler::OpenAsync(bool opens) {
  // Nothing is played if the area is already in the wanted state.
  if (std::exchange(isOpen, opens) == opens) co_return;
  InputBlock block;
  // Opening runs alpha and then size, closing the other way round. The sound goes with the size
  // both times, hence its two places below.
  auto& first = opens ? tweenAlpha : tweenSize;
  auto& second = opens ? tweenSize : tweenAlpha;
  if (!opens) PlaySE(SE::Flick);
  co_await first->PlayAnimation();
  if (opens) PlaySE(SE::Flick);
  co_await second->PlayAnimation();
}

DEFINE_COMPONENT(UnitEditCardIcon)
DEFINE_COMPONENT(UnitEditComparableCardStatus)
DEFINE_COMPONENT(UnitEditInfoToggler)
